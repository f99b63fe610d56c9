#pragma once
#include "platform/World.h"

// Where everything finds what serves the whole game: Tracker::ST->soundController. The scenes fill it; the first one to
// start is the one in use, and an object that brings a second one is destroyed.
class Tracker : public Component {
    DESCRIBED(Tracker)
    static constexpr int callOrder = -1000;     // others look around in their own first steps
    static ClassWide<Handle<Tracker>> ST;

    // The game
    NEEDED(Handle<Object>, gameManager);        // carries most of these
    NEEDED(Handle<class GameVariables>, gameVariables);
    NEEDED(Handle<class Database>, database);
    NEEDED(Handle<class SettingsController>, settingsController);
    NEEDED(Handle<class DayNightController>, dayNightController);
    NEEDED(Handle<class TimeController>, timeController);
    NEEDED(Handle<class SoundController>, soundController);
    NEEDED(Handle<class Leveler>, leveler);
    NEEDED(Handle<class BuffController>, buffController);
    NEEDED(Handle<class GenerateMonsterRoster>, generateMonsterRoster);
    NEEDED(Handle<class WardMasterController>, wardMasterController);
    NEEDED(Handle<class AchievementController>, achievementController);
    FIELD(Handle<class RandomEffectController>, randomEffectController);
    NEEDED(Handle<class FindPathing>, testPather);          // belongs to no walker

    // The party and its light
    FIELD(Handle<Object>, partyManager);
    NEEDED(Handle<class PartyController>, partyController);
    NEEDED(Handle<Object>, player);                         // the leader
    NEEDED(Handle<class PlayerController>, playerController);
    FIELD(Handle<class SpriteRenderer>, playerFakeRimLighterRenedrer);
    FIELD(Handle<class SpriteRenderer>, playerOverlay);
    NEEDED(Handle<class ToggleLight>, toggleLight);
    FIELD(Handle<class SpriteRenderer>, torchImage);
    FIELD(Handle<Object>, combatTorch);                     // the torch now burning: in a battle it is another one
    FIELD(Handle<Object>, shadowingLightObj);
    FIELD(Handle<class PointLight>, shadowingLight);
    FIELD(Handle<class LightFlicker>, shadowLightFlicker);

    // What is seen
    NEEDED(Handle<Object>, camera);
    NEEDED(Handle<class CameraController>, cameraController);
    NEEDED(Handle<class ShadowController>, shadowController);
    NEEDED(Handle<class ScreenFade>, screenFade);
    NEEDED(Handle<class SpriteCollections>, spriteCollections);
    NEEDED(Handle<class RingSprites>, ringSprites);
    NEEDED(Handle<class NecklaceSprites>, necklaceSprites);
    NEEDED(Handle<class StashSprites>, stashSprites);

    // Actions, magic and services
    NEEDED(Handle<Object>, universalInvoker);               // its children are actions that every scene may run
    NEEDED(Handle<class Invoker>, invoker);                 // to be copied
    NEEDED(Handle<class TriggerController>, floatingTrigger);       // takes what the interface sets off
    FIELD(List<Handle<Object>>, acts, newList);             // triggers choose one by its index
    NEEDED(Handle<class SpellDetails>, spellDetails);
    NEEDED(Handle<class AbilityDetails>, abilityDetails);
    FIELD(Handle<class ItemUseController>, itemUseController);
    NEEDED(Handle<Object>, itemInvoker);                    // to be copied for every item used
    FIELD(Handle<class ForgeController>, forgeController);
    FIELD(Handle<class SharpenController>, sharpenController);
    FIELD(Handle<class EnchantController>, enchantController);
    FIELD(Handle<class RespecController>, respecMenu);

    // Panels and dialogs
    NEEDED(Handle<class UIController>, uiController);
    NEEDED(Handle<class MessageQueuer>, messageQueuer);
    NEEDED(Handle<class QuickSlotButton>, quickSlotButton);
    NEEDED(Handle<class MapController>, mapController);
    FIELD(Handle<class InfoController>, infoController);
    FIELD(Handle<class CardController>, cardController);
    NEEDED(Handle<class BinaryChoiceController>, binaryChoiceController);
    FIELD(Handle<class ConfirmationController>, confirmationController);
    FIELD(Handle<class StatTrackerController>, messageBoard);
    FIELD(Handle<Object>, sellMenu);
    NEEDED(Handle<Object>, deathScreen);
    FIELD(Handle<Object>, fullScreenBlocker);               // keeps every press from what lies behind
    NEEDED(Handle<Object>, speakingLine);                   // to be copied: a line from one point to another
    NEEDED(Handle<class TutorialManager>, tutorialManager);
    FIELD(Handle<Object>, GMTutorialHolder);                // the tutorials are its children

    // Single texts and tooltips
    NEEDED(Handle<class TextGraphic>, saveText);
    NEEDED(Handle<class TextGraphic>, alertText);
    NEEDED(Handle<class TextGraphic>, overTopText);
    NEEDED(Handle<class TextGraphic>, endingText);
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
    NEEDED(Handle<class KeyMapperController>, keyMapperController);
    NEEDED(Handle<class UIJoystickController>, uiJoystickController);
    NEEDED(Handle<class ButtonHighlighter>, buttonHighlighter);
    NEEDED(Handle<class ButtonLists>, buttonLists);
    FIELD(Handle<class RadialController>, radialControllerOutside);
    FIELD(Handle<class OnScreenKeyboard>, OSK);
    FIELD(Handle<class ButtonLocationManager>, buttonLocManager);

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
