/*
 * Shows and edits the quick choices of the hero on show, directly in that hero's own list, where
 * index i belongs to `places[i]` and "Blank" marks an empty one. Drags and AddOrRemove end in
 * PlaceSkillInQuickBar, SwapQuickBarSlots or Clear, which change the list and then call Changed to
 * redraw the bar and, in combat, the battle's icons. SkillPiece keeps the skill being dragged in
 * `skill_`; an empty one means that no drag is under way.
 */
#include "ui/SkillBar.h"
#include "combat/CombatCycler.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "exploration/PartyController.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Sprite.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "ui/HeroGrowth.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(SkillBar, Press);
DESCRIBE(SkillPiece);

static const std::string nothing = "Blank";

// ---- What stands on it

const List<std::string>& SkillBar::Choices() const { return Shown().characterStats->myQuickChoices; }
bool SkillBar::Holds(const std::string& skill) const { return Choices().Contains(skill); }

bool SkillBar::CanThisBeDragged(const std::string& skill) const {
    const SkillsHolder& known = *Shown().characterStats->skillsHolder;
    const Ref<AbilityBase> ability = Parser::GetAbilityBase(known.myAbilities, skill);
    // An ability of that name decides alone, even with a no; spells are searched only if there is
    // none.
    if (ability) return ability->quickSlottable && ability->doIHaveThisSkill && !IsLocked(*ability, known.myAbilities);
    const Ref<SpellBase> spell = Parser::GetSpellBase(known.mySpells, skill);
    return spell && spell->quickSlottable && spell->IsAtHand();
}

// Some heroes never had to learn the one before it.
bool SkillBar::IsLocked(const AbilityBase& ability, const List<Ref<AbilityBase>>& known) {
    const Ref<AbilityBase> lock = ability.lockedBy.empty() ? nullptr : Parser::GetAbilityBase(known, ability.lockedBy);
    return lock && lock->mastery < 1;
}

void SkillBar::Update() {
    if (shown_ != Shown().characterStats) CheckQuickSlotStatus();
}

void SkillBar::CheckQuickSlotStatus() {
    // Noted before the early return, so that Update does not call again each frame for a hero
    // without skills.
    shown_ = Shown().characterStats;
    if (!shown_ || !shown_->skillsHolder || !Choices()) return;
    while (Choices().Count() < places.Count()) Choices().Add(nothing);
    for (int i = 0; i < places.Count(); ++i) {
        Image& icon = *places[i]->Child("Icon")->Get<Image>();
        icon.sprite = Content::Load<Sprite>("Abilities/" + Choices()[i]);
        const Ref<SpellBase> spell = Parser::GetSpellBase(shown_->skillsHolder->mySpells, Choices()[i]);
        const bool isTooHard = spell && float(spell->spellTier) > PartyController::HighestTier(*shown_);
        // Red wins over pale: a spell of tier 3 is red for a hero whose highest tier is 2, learned
        // or not. Where no spell is found, as for an ability, the picture stays white.
        icon.color = isTooHard ? Color{1, 0, 0, 1} : spell && !spell->inSpellBook && !spell->isLearned ? Color{1, 0.5f, 0.5f, 0.25f} : Color{1, 1, 1, 1};
    }
}

// ---- Changes

void SkillBar::Changed() {
    CheckQuickSlotStatus();
    Sounds().Play(Cues::pageIsTurned, 0.25f);
    if (Scene().inCombat && Scene().combatCycler) Battle().PopulateQuickBarIcons();
}

void SkillBar::SwapQuickBarSlots(int one, int other) {
    std::swap(Choices()[one], Choices()[other]);
    Changed();
}

void SkillBar::PlaceSkillInQuickBar(const std::string& skill, int place) {
    if (!CanThisBeDragged(skill)) return;
    // Swapping instead of writing keeps a skill from standing on the bar twice. A skill that is
    // new to the bar overwrites what stood at the place.
    if (const int before = Choices().IndexOf(skill); before >= 0) return SwapQuickBarSlots(before, place);
    Choices()[place] = skill;
    Changed();
}

void SkillBar::Clear(int place) {
    Choices()[place] = nothing;
    Changed();
}

void SkillBar::AddOrRemove(const std::string& skill) {
    if (const int place = Choices().IndexOf(skill); place >= 0) Clear(place);
    else if (const int free = Choices().IndexOf(nothing); free >= 0) PlaceSkillInQuickBar(skill, free);
}

int SkillBar::PlaceAt(Handle<Object> element) const {
    // Climbs the parents, as the element may be the Icon inside a place rather than the place
    // itself.
    for (; element; element = element->Parent()) if (const int place = places.IndexOf(element); place >= 0) return place;
    return -1;
}

void SkillBar::Press() {
    const int place = PlaceAt(Interface::Selected());
    if (place < 0) return;
    HeroGrowth& growth = *object.GetInParents<HeroGrowth>();
    if (Choices()[place] == nothing) PlaceSkillInQuickBar(growth.PresentSkill(), place);
    else growth.ShowSkill(Choices()[place]);
}

// ---- Drags

void SkillPiece::OnBeginDrag(PointerEvent& event) {
    const Ref<Sprite> look = Get<Image>()->sprite;
    // From the bar anything but a blank may be dragged, even a spell that can no longer be cast,
    // so that it can still be moved or taken off. From elsewhere CanThisBeDragged decides.
    skill_ = look && (bar->PlaceAt(object) >= 0 ? look->name != nothing : bar->CanThisBeDragged(look->name)) ? look->name : "";
    if (skill_.empty()) return;
    bar->carried->sprite = look;
    bar->carried->object.SetActive(true);
    OnDrag(event);
}

void SkillPiece::OnDrag(PointerEvent& event) { bar->carried->object.SetPosition(event.position); }

void SkillPiece::OnEndDrag(PointerEvent& event) {
    bar->carried->object.SetActive(false);
    if (skill_.empty()) return;
    const int from = bar->PlaceAt(object), to = bar->PlaceAt(event.under);
    // From a list to place 3 the skill is placed; from 3 to nowhere it is cleared; from 3 to 5 the
    // two are swapped. Dropped where it began, or from a list beside the bar, it changes nothing.
    if (from < 0 && to >= 0) bar->PlaceSkillInQuickBar(skill_, to);
    else if (from >= 0 && to < 0) bar->Clear(from);
    else if (from >= 0 && from != to) bar->SwapQuickBarSlots(from, to);
    skill_.clear();
}

void SkillPiece::Disabled() {
    // If the piece is disabled in mid-drag, the carried picture goes too, and a later OnEndDrag
    // finds nothing to place.
    if (!skill_.empty() && bar) bar->carried->object.SetActive(false);
    skill_.clear();
}
