/*
 * Lays out buttons for the spells and abilities of the fighter whose turn it is; a second call
 * during combat cancels the casting instead. GenerateSpellsAbilitiesCombat checks that nothing
 * else is going on, lets Open set the scale and block other clicks, then has ListSpells and
 * ListAbilities copy a pattern button for what they list. Both share one Layout, which AddButton
 * moves on from button to button. RaiseOverBar then shifts the buttons as a block and FrameFirst
 * offers them to navigation; both need at least one button, so an empty list ends in CloseEmpty
 * before them.
 */
#include "ui/BattleControls.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/Navigation.h"
#include "input/ButtonLists.h"
#include "magic/SpellDetails.h"
#include "platform/Content.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "ui/QuickSlotButton.h"
#include "ui/SkillBar.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- What belongs into it

static bool IsListed(const SpellBase& spell) { return spell.quickSlottable && spell.IsAtHand(); }

// ---- Opening and closing

void BattleControls::GenerateSpellsAbilitiesCombat() {
    UIState& shown = Shown();
    SceneController& scene = **SceneController::sceneController;
    // Must come before the check of `disableAllClicking`: Open sets that flag, and it would
    // otherwise keep a second call from closing the list.
    if (shown.skillAbilitySpellButtonHolder->ChildCount() > 0) {
        if (scene.inCombat) Tracker::ST->spellDetails->CancelSpellsCasting();
        return;
    }
    CombatCycler& battle = *scene.combatCycler;
    const CombatController& fighter = *battle.currentEntityController;
    if (scene.disableAllClicking || battle.combatAbilities->executingAbilityOrSpell || fighter.isMoving || fighter.isAttacking) return;
    Open(battle);

    const EntityStats& caster = *battle.currentEntityStats;
    const QuickSlotButton& pattern = *battle.quickSlots->Child(8)->Get<QuickSlotButton>();
    const Object& template_ = pattern.object;
    const float height = std::abs(template_.Child(0)->Position().y - template_.Child(1)->Position().y);
    // The step needs the scale that Open has just set. It comes to 1.1 times scale times height:
    // for a height of 50 that is 55 at scale 1 and 41.25 at 0.75.
    Layout layout{shown.charSelectMenu->Child(0)->Position(), shown.skillAbilitySpellButtonHolder->LocalScale().x / 1.25f * 1.375f * height, shown.buttonLineUp[FieldRow::Camp]->Position().x};
    ListSpells(caster, pattern, layout);
    // Abilities begin on a row of their own, even if the last row of spells has room. Without
    // spells the first row stays empty, which RaiseOverBar evens out, since it measures only the
    // buttons.
    layout.y -= layout.step;
    layout.x = 0;
    ListAbilities(caster, pattern, layout);
    if (shown.skillAbilitySpellButtonHolder->ChildCount() == 0) return CloseEmpty(battle);
    if (!shown.campingUIElements.IsEmpty()) Show(shown.campingUIElements[0]->Child(0), false);
    Show(Tracker::ST->spellDetails->cancelCastingButton, true);
    RaiseOverBar(layout.step);
    FrameFirst();
}

void BattleControls::Open(CombatCycler& battle) {
    UIState& shown = Shown();
    const SkillsHolder& skills = *battle.currentEntityStats->skillsHolder;
    int spells = 0, locked = 0;
    for (const Ref<SpellBase>& spell : skills.mySpells) spells += IsListed(*spell);
    for (const Ref<AbilityBase>& ability : skills.myAbilities) locked += !ability->lockedBy.empty();
    constexpr int row = 10, roomFor = 40;
    // Spells are rounded up to full rows, as abilities start a new one. 23 spells count as 30;
    // with 10 abilities that have a `lockedBy` name this makes 40 and full size, with 11 it makes
    // 41 and the buttons shrink to three quarters. The ten to a row is only for this reckoning;
    // AddButton breaks rows by position.
    const float scale = spellAbilityButtonScale * ((spells + row - 1) / row * row + locked > roomFor ? 0.75f : 1);
    shown.skillAbilitySpellButtonHolder->SetLocalScale({scale, scale, 1});

    if (shown.loreDropdown) shown.loreDropdown->interactable = false;
    battle.combatAbilities->ResetMods();
    battle.combatAbilities->ResetButton(true);
    battle.selectionActive = SceneController::sceneController->disableAllClicking = true;
    Show(battle.quickSlots, false);
    const Handle<Object> cancel = Tracker::ST->spellDetails->cancelCastingButton;
    for (int i = 0; cancel && i < std::min(2, cancel->ChildCount()); ++i) cancel->Child(i)->SetActive(false);
}

void BattleControls::CloseEmpty(CombatCycler& battle) {
    Shown().SetWorldSpeed();
    battle.combatAbilities->ResetMods();
    battle.combatAbilities->ResetButton(true);
}

// The field stays free: the rows stand in the middle, over the bar in whose place they came.
void BattleControls::RaiseOverBar(float step) const {
    const Handle<Object> cancel = Tracker::ST->spellDetails->cancelCastingButton;
    if (!cancel) return;
    const Object& list = *Shown().skillAbilitySpellButtonHolder;
    Box places{list.Child(0)->Position(), list.Child(0)->Position()};
    for (const Handle<Object>& button : list.Children()) {
        const Vec2 place = button->Position();
        places = {{std::min(places.low.x, place.x), std::min(places.low.y, place.y)}, {std::max(places.high.x, place.x), std::max(places.high.y, place.y)}};
    }
    // Centres the block on the cancel button, with its lowest row 1.6 steps above it. With a step
    // of 50, the button at (500, 100), the block's centre at x 400 and its lowest row at y 300,
    // the shift is (100, -120).
    const Vec3 way = Vec3(Vec2(cancel->Position()) + Vec2{0, 1.6f * step} - Vec2{places.Centre().x, places.low.y});
    for (const Handle<Object>& button : list.Children()) button->SetPosition(button->Position() + way);
}

void BattleControls::FrameFirst() const {
    const List<Handle<Object>> buttons = Tracker::ST->buttonLists->GetListFromGeneratedList(Shown().skillAbilitySpellButtonHolder, false, 0, 0);
    Navigation::Offer(buttons, buttons[0]);
}

// ---- Its buttons

static void Offer(Object& entry, bool isUsable) {
    entry.Get<Button>()->interactable = isUsable;
    // The grey is a material, so the colour that ListSpells has set is kept beside it.
    if (!isUsable) entry.Get<Image>()->material = Content::Load<Material>("Materials/grey");
}

void BattleControls::ListSpells(const EntityStats& caster, const QuickSlotButton& pattern, Layout& layout) const {
    const float gate = PartyController::HighestTier(caster);
    const Handle<Object> mark = spellButton && spellButton->ChildCount() > 1 ? spellButton->Child(1) : nullptr;
    for (const Ref<SpellBase>& spell : caster.skillsHolder->mySpells) {
        if (!IsListed(*spell)) continue;
        const bool isTooHard = gate < float(spell->spellTier);
        // Switched before AddButton makes its copy, so that where `spellButton` is the button
        // being copied, the copy takes the right state. After the loop the mark is hidden again,
        // and abilities are listed without it.
        Show(mark, isTooHard);
        Object& entry = AddButton(caster, *spell, pattern, layout);
        Color& color = entry.Get<Image>()->color;
        if (isTooHard) color = {1, 0, 0, 1};
        // On a white picture silence gives (1, 0, 1). A spell that has just been made red gives
        // the same, so silence covers the red.
        if (caster.silenced) color = {color.r, 0, 1, color.a};
        const bool isAffordable = caster.totalManaPoints >= Parser::GetSpellCost(caster, caster.skillsHolder->mySpells, spell->skillName, caster.isMonster);
        Offer(entry, !isTooHard && !caster.silenced && isAffordable && !(spell->usableOncePerTurn && spell->usedThisTurn));
    }
    Show(mark, false);
}

void BattleControls::ListAbilities(const EntityStats& caster, const QuickSlotButton& pattern, Layout& layout) const {
    using Kind = ItemBase::WeaponType;
    const Ref<ItemBase> weapon = caster.entityController->combatController->weaponIB;
    // No weapon counts as melee, so `usableWithMelee` decides then.
    const bool isRanged = weapon && (weapon->m_WeaponType == Kind::Ranged || weapon->m_WeaponType == Kind::Suck);
    const List<Ref<AbilityBase>>& abilities = caster.skillsHolder->myAbilities;
    for (const Ref<AbilityBase>& ability : abilities) {
        if (SkillBar::IsLocked(*ability, abilities)) continue;
        const bool isAffordable = caster.totalManaPoints >= Parser::GetAbilityCost(caster, abilities, ability->skillName, caster.isMonster);
        const bool fits = isRanged ? ability->usableWithRanged : ability->usableWithMelee;
        Offer(AddButton(caster, *ability, pattern, layout), isAffordable && fits && !(ability->usableOncePerTurn && ability->usedThisTurn));
    }
}

// Named "party place/skill_9". A row ends above the third button of the screen.
Object& BattleControls::AddButton(const EntityStats& caster, const AbilityBase& skill, const QuickSlotButton& pattern, Layout& layout) const {
    const Handle<Object> holder = Shown().skillAbilitySpellButtonHolder;
    Object& entry = *pattern.object.Copy(holder);
    entry.name = NumberText(Parser::GetHeroIndex(caster.object.name)) + "/" + skill.skillName + "_9";
    // The holder carries the scale, so the copy itself stays at 1, or a smaller scale would count
    // twice.
    entry.SetLocalScale({1, 1, 1});
    entry.Get<Image>()->sprite = Content::Load<Sprite>("Abilities/" + skill.skillName);
    entry.SetActive(true);
    GF::SetPivot(entry.Get<Element>(), {0.5f, 0.5f});
    // The row breaks before a button is placed. With the corner at 100, the end at 300 and a step
    // of 55, buttons stand at 100, 155, 210 and 265; the next, due at 320, opens a new row.
    if (layout.corner.x + layout.x > layout.rightEnd) {
        layout.x = 0;
        layout.y -= layout.step;
    }
    entry.SetPosition(layout.corner + Vec3{layout.x, layout.y});
    layout.x += layout.step;
    return entry;
}
