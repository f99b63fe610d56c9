#include "core/Tracker.h"
#include "combat/GenerateMonsterRoster.h"
#include "combat/WardMasterController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "economy/EnchantController.h"
#include "economy/ForgeController.h"
#include "economy/RespecController.h"
#include "economy/SharpenController.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "exploration/RandomEffectController.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/ButtonLocationManager.h"
#include "input/ConfirmationController.h"
#include "input/KeyMapperController.h"
#include "input/OnScreenKeyboard.h"
#include "input/RadialController.h"
#include "input/UIJoystickController.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "lifecycle/StatTrackerController.h"
#include "lifecycle/Stores.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Label.h"
#include "platform/SpriteRenderer.h"
#include "platform/Unicode.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/LightFlicker.h"
#include "presentation/ShadowController.h"
#include "presentation/SoundController.h"
#include "presentation/TimeController.h"
#include "presentation/ToggleLight.h"
#include "rules/BuffController.h"
#include "rules/ItemUseController.h"
#include "rules/Leveler.h"
#include "rules/NecklaceSprites.h"
#include "rules/RingSprites.h"
#include "rules/StashSprites.h"
#include "story/Invoker.h"
#include "story/TriggerController.h"
#include "tutorial/RuntimeLogCollector.h"
#include "tutorial/TutorialManager.h"
#include "ui/CardController.h"
#include "ui/InfoController.h"
#include "ui/MapController.h"
#include "ui/QuickSlotButton.h"
#include "ui/ScreenFade.h"
#include "ui/SpriteCollections.h"
#include "ui/UIController.h"

DESCRIBE(Tracker);

ClassWide<Handle<Tracker>> Tracker::ST;

void Tracker::Created() {
    const Handle<Tracker> me = *this;
    if (!ST) ST = me;
    else if (*ST != me) object.Destroy();
}

bool Tracker::IsAllLower(std::string_view text) {
    for (std::size_t at = 0; at < text.size();) if (Unicode::IsUpper(Unicode::Next(text, at))) return false;
    return true;
}
