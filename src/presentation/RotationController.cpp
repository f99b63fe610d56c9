/*
 * Reads the mark's place on the dial each frame and acts when it crosses a border. LookAround
 * keeps the direction flags and shows a picture on entering a zone; Rise runs when the mark passes
 * the centre's height, and updates the gem, the heroes' moon bonuses and their traits. In the
 * simpler UI the gem also depends on open panels, which is why SetVisibility exists.
 */
#include "presentation/RotationController.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/SettingsController.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "ui/UIState.h"

DESCRIBE(RotationController);

static bool IsSimple() { return Tracker::ST->settingsController->simplerUI; }

// The panels that show the moons beside them
static bool IsPanelOpen() {
    // These are looked up by name; one that yields no number counts as closed.
    for (const char* panel : {"inventoryToggle", "creditsToggle", "settingsToggle", "monsterStatisticsToggle", "recipesToggle", "questsToggle"})
        if (GetNumber(Shown(), panel).value_or(0) != 0) return true;
    return false;
}

// A missing image or too short a list leaves the present picture.
static void Show(const Handle<Image>& image, const List<Ref<Sprite>>& sprites, int which) { if (image && which < sprites.Count()) image->sprite = sprites[which]; }

float RotationController::Height() const { return rotaterImagePos->anchoredPosition.y - rotaterRotationAxis.y; }

void RotationController::Update() {
    LookAround();
    if (Height() > 0 != risen) Rise(!risen);
}

void RotationController::LookAround() {
    // With the defaults a moonstone counts 0.045: ten make 0.45, and the border moves from 0.9 to
    // 0.9 * 0.55 = 0.495.
    const float stones = Clamp(moonstoneScaler * 0.05f * float(Progress().moonstoneCount), 0.f, 3.f);
    const float far = percentToDist * (fixer - stones);
    const float across = rotaterImagePos->anchoredPosition.x - rotaterRotationAxis.x, up = Height();
    const bool isNorth = up > far, isSouth = up < -far, isEast = across > far, isWest = across < -far;
    // The order must match directionSprites. In a corner two zones hold at once, such as north and
    // east; if both are entered in one frame, the later in this list is shown.
    const std::pair<bool*, bool> zones[] = {{&north, isNorth}, {&south, isSouth}, {&east, isEast}, {&west, isWest}, {&neutral, !isNorth && !isSouth && !isEast && !isWest}};
    for (int i = 0; i < 5; ++i) if (!std::exchange(*zones[i].first, zones[i].second) && zones[i].second) Show(rotaterImage, directionSprites, i);
}

void RotationController::Rise(bool up) {
    // The flags change first, so that whatever the calls below run finds the new state.
    risen = up;
    set = !up;
    if (const Handle<Object> gem = Gem(); gem && (!IsSimple() || IsPanelOpen())) gem->SetActive(up);
    Show(rotaterImage, riseFallSprites, up ? 0 : 1);
    DetermineMoonEffects();
    for (const Handle<CombatController>& member : Party().allCharacterCC) if (member->featController) member->featController->RunTraits("moonRiseFall");
}

Handle<Object> RotationController::Gem() const {
    const List<Handle<Object>>& gems = Clock().moonGems;
    static constexpr const char* moons[] = {"Miala", "Gammon", "Tethrys"};
    // The gems must lie in the order of these names. A dial whose name ends in none of them has no
    // gem.
    for (int i = 0; i < std::min(3, gems.Count()); ++i) if (object.name.ends_with(moons[i])) return gems[i];
    return {};
}

void RotationController::SetVisibility() { if (const Handle<Object> gem = Gem(); gem && IsSimple()) gem->SetActive(IsPanelOpen() && Height() > 0); }

void RotationController::DetermineMoonEffects() {
    const auto wearsMoons = [](const EntityStats& hero) {
        // One bonus tied to a moon, whichever it is, is enough to have the hero's equipment
        // counted anew.
        for (const Ref<ItemBase>& item : hero.myWornEquipmentIB)
            if (item) for (const Ref<ItemAttributeModifier>& bonus : item->itemAttributeModifiers) if (bonus->miala || bonus->gammon || bonus->tethrys) return true;
        return false;
    };
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) if (wearsMoons(*hero)) hero->CalculateEquipmentBonuses();
}
