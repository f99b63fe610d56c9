#pragma once
#include "platform/World.h"

// Where everything finds what serves the whole game: Tracker::ST->soundController. The scenes fill it; the first one to
// start is the one in use, and an object that brings a second one is destroyed.
class Tracker : public Component {
    DESCRIBED(Tracker)
    static constexpr int callOrder = -1000;     // others look around in their own first steps
    static ClassWide<Handle<Tracker>> ST;

    // The game
    FIELD(Handle<Object>, gameManager);         // carries most of these
    FIELD(Handle<class GameVariables>, gameVariables);
    FIELD(Handle<class Database>, database);
    FIELD(Handle<class SettingsController>, settingsController);
    FIELD(Handle<class DayNightController>, dayNightController);
    FIELD(Handle<class TimeController>, timeController);
    FIELD(Handle<class SoundController>, soundController);
    FIELD(Handle<class Leveler>, leveler);
    FIELD(Handle<class BuffController>, buffController);
    FIELD(Handle<class GenerateMonsterRoster>, generateMonsterRoster);
    FIELD(Handle<class WardMasterController>, wardMasterController);
    FIELD(Handle<class AchievementController>, achievementController);
    FIELD(Handle<class RandomEffectController>, randomEffectController);
    FIELD(Handle<class FindPathing>, testPather);           // belongs to no walker

    // The party and its light
    FIELD(Handle<Object>, partyManager);
    FIELD(Handle<class PartyController>, partyController);
    FIELD(Handle<Object>, player);                          // the leader
    FIELD(Handle<class PlayerController>, playerController);
    FIELD(Handle<class Collider>, playerCollider);
    FIELD(Handle<class SpriteRenderer>, playerFakeRimLighterRenedrer);
    FIELD(Handle<class SpriteRenderer>, playerOverlay);
    FIELD(Handle<class ToggleLight>, toggleLight);
    FIELD(Handle<class SpriteRenderer>, torchImage);
    FIELD(Handle<Object>, combatTorch);                     // the torch now burning: in a battle it is another one
    FIELD(Handle<Object>, shadowingLightObj);
    FIELD(Handle<class PointLight>, shadowingLight);
    FIELD(Handle<class LightFlicker>, shadowLightFlicker);

    // What is seen
    FIELD(Handle<Object>, camera);
    FIELD(Handle<class CameraController>, cameraController);
    FIELD(Handle<class ShadowController>, shadowController);
    FIELD(Handle<Object>, shadowFader);
    FIELD(Handle<class ScreenFade>, screenFade);
    FIELD(Handle<class SpriteCollections>, spriteCollections);
    FIELD(Handle<class RingSprites>, ringSprites);
    FIELD(Handle<class NecklaceSprites>, necklaceSprites);
    FIELD(Handle<class StashSprites>, stashSprites);

    // Actions, magic and services
    FIELD(Handle<Object>, universalInvoker);                // its children are actions that every scene may run
    FIELD(Handle<class Invoker>, invoker);                  // to be copied
    FIELD(Handle<class TriggerController>, floatingTrigger);        // takes what the interface sets off
    FIELD(List<Handle<Object>>, acts, newList);             // triggers choose one by its index
    FIELD(Handle<class SpellDetails>, spellDetails);
    FIELD(Handle<class AbilityDetails>, abilityDetails);
    FIELD(Handle<class ItemUseController>, itemUseController);
    FIELD(Handle<Object>, itemInvoker);                     // to be copied for every item used
    FIELD(Handle<class ForgeController>, forgeController);
    FIELD(Handle<class SharpenController>, sharpenController);
    FIELD(Handle<class EnchantController>, enchantController);
    FIELD(Handle<class RespecController>, respecMenu);

    // Panels and dialogs
    FIELD(Handle<class UIController>, uiController);
    FIELD(Handle<class MessageQueuer>, messageQueuer);
    FIELD(Handle<class QuickSlotButton>, quickSlotButton);
    FIELD(Handle<class MapController>, mapController);
    FIELD(Handle<class InfoController>, infoController);
    FIELD(Handle<class Button>, infoButton);
    FIELD(Handle<class CardController>, cardController);
    FIELD(Handle<class BinaryChoiceController>, binaryChoiceController);
    FIELD(Handle<class ConfirmationController>, confirmationController);
    FIELD(Handle<class StatTrackerController>, messageBoard);
    FIELD(Handle<Object>, sellMenu);
    FIELD(Handle<Object>, deathScreen);
    FIELD(Handle<Object>, fullScreenBlocker);               // keeps every press from what lies behind
    FIELD(Handle<class Image>, settingsCover);
    FIELD(Handle<class LineDrawer>, lineDrawer);
    FIELD(Handle<Object>, speakingLine);                    // to be copied: a line from one point to another
    FIELD(Handle<class TutorialManager>, tutorialManager);
    FIELD(Handle<Object>, GMTutorialHolder);                // the tutorials are its children

    // Single texts and tooltips
    FIELD(Handle<class TextGraphic>, saveText);
    FIELD(Handle<class TextGraphic>, alertText);
    FIELD(Handle<class TextGraphic>, overTopText);
    FIELD(Handle<class TextGraphic>, endingText);
    FIELD(Handle<class TextGraphic>, leaveReviewRequest);
    FIELD(Handle<Object>, floatingToolTip);
    FIELD(Handle<class TextGraphic>, floatingText);
    FIELD(Handle<Object>, floatingToolTip2);
    FIELD(Handle<class TextGraphic>, floatingText2);
    FIELD(Handle<Object>, leftTooltip);
    FIELD(Handle<class TextGraphic>, leftTooltipText);
    FIELD(Handle<Object>, mapTooltip);
    FIELD(Handle<class TextGraphic>, mapTooltipText);
    FIELD(Handle<Object>, toolTipItemHighlighter);          // the first of those made last

    // Keys, pads and touch
    FIELD(Handle<class KeyMapperController>, keyMapperController);
    FIELD(Handle<class UIJoystickController>, uiJoystickController);
    FIELD(Handle<class ButtonHighlighter>, buttonHighlighter);
    FIELD(Handle<class ButtonLists>, buttonLists);
    FIELD(Handle<class RadialController>, radialControllerOutside);
    FIELD(Handle<class RadialLoadController>, radialLoadController);
    FIELD(Handle<class OnScreenKeyboard>, OSK);
    FIELD(Handle<class ButtonLocationManager>, buttonLocManager);
    FIELD(Handle<class RebindSaveLoad>, rebindSaveLoad);

    // Stores and platforms
    FIELD(Handle<class SteamAchievements>, steamAchievements);
    FIELD(Handle<class SteamManager>, steamManager);
    FIELD(Handle<class SteamChecker>, steamChecker);
    FIELD(Handle<class SocialController>, iOSAchievements);
    FIELD(Handle<class iCloudSaveManager>, iCloudSaveManager);

    // For developers
    FIELD(Handle<Object>, testRunner);
    FIELD(Handle<Object>, bugCatcher);
    FIELD(Handle<Object>, fpsDispaly);
    FIELD(Handle<class RuntimeLogCollector>, runtimeLogCollector);

    void Created() override;

    static bool IsAllLower(std::string_view text);          // no upper-case letter is in it
};
