/*
 * Lists the monsters in Saved()._knownMonsters and shows a card for the chosen one: its numbers,
 * what it may teach, and its traits as strengths and weaknesses. Gather adds the entries in the
 * order of Pages(), and Chosen relies on that when it uses chosen_ as an index into the same list.
 * The card is read from a specimen made out of the monster's template and destroyed once the lines
 * are written. The last page looked at is kept in Progress().monsterLoreIndex, and opens_ tells
 * Gather when to go back to it.
 */
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/MonsterBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"
#include "ui/Journal.h"

using LocalizationHelper::Say;

DESCRIBE(BestiaryPage, SetMonsterSortType);

static const List<Ref<MonsterBase>>& Pages() { return Saved()._knownMonsters; }
static std::string ItemWord(const std::string& english) { return LocalizationHelper::GetItemInfo(english, "ItemInfo_Main"); }
// Callers have to reckon with null here: Gather and Chosen both go on without a template.
static Handle<Object> ModelOf(const MonsterBase& page) { return Content::Template("Prefabs/Monsters/" + page.monsterName); }

// ---- The list

static std::string KindsOf(const FeatController& feats) {
    const auto word = [](const std::string& kind) { return LocalizationHelper::GetSkillsInfo(LocalizationHelper::SanitizeKeyPart(kind), "Skills_Main"); };
    // A second kind of None leaves one word; otherwise the two are joined as "A / B".
    const bool isOne = feats.m_CreatureTypeSecondary == FeatController::CreatureTypeSecondary::None;
    return word(NameOf(feats.m_CreatureType)) + (isOne ? "" : " / " + word(NameOf(feats.m_CreatureTypeSecondary)));
}

// A monster without a template still gets its entry, with its raw name, no kinds and no picture.
// Leaving it out would shift the later entries against Pages().
void BestiaryPage::Gather() {
    for (const Ref<MonsterBase>& page : Pages()) {
        const Handle<Object> model = ModelOf(*page);
        Add({.name = page->monsterName, .title = LocalizationHelper::GetEntityNames(model ? model->Get<EntityStats>()->displayName : page->monsterName, "EntityNames_Main"),
             .level = NumberText(page->kills), .state = model ? KindsOf(*model->Get<FeatController>()) : "", .icon = model ? model->Get<SpriteRenderer>()->sprite : nullptr,
             .isBright = true, .note = model ? KindsOf(*model->Get<FeatController>()) : ""});
    }
    // The flag is used up here, so only the first Gather after opening returns to the stored page,
    // and later ones keep chosen_. A stored 12 with five pages becomes 4; with no pages the upper
    // bound would be -1, and std::max lifts it to 0.
    if (std::exchange(opens_, false)) chosen_ = Clamp(Progress().monsterLoreIndex, 0, std::max(Pages().Count() - 1, 0));
}

// The flag comes before Fill, so that a Gather that follows starts from the stored page.
void BestiaryPage::FillMonsterStatBoxes() {
    opens_ = true;
    Fill();
}

void BestiaryPage::Enabled() {
    opens_ = true;
    object.Parent()->Child("Title")->SetActive(true);           // a game may have been loaded while the portraits hid it
    ListPage::Enabled();
}

// Only showMonsterAll stays on, which lets ShowTraits through to species, type and body alike.
void BestiaryPage::Forget() {
    for (const Handle<Toggle>& filter : {showMonsterAll, showMonsterSpecies, showMonsterType, showMonsterBody}) filter->SetOnQuietly(filter == showMonsterAll);
    ListPage::Forget();
}

// ---- The card

// Each kind once: "cave_rat_1-1/Brute/0.5" is a cave rat, too.
static std::string CompanionsOf(const FeatController& feats) {
    // Kinds are compared by the part before the slash, not by the name shown. Without a slash,
    // find gives npos and substr takes the whole string.
    List<std::string> kinds(newList);
    std::string names;
    for (const std::string& companion : feats.monsterCompanions) {
        const std::string kind = companion.substr(0, companion.find('/'));
        if (kinds.Contains(kind)) continue;
        kinds.Add(kind);
        const EntityStats& stats = *Content::Template("Prefabs/Monsters/" + kind)->Get<EntityStats>();
        names += (names.empty() ? "" : ", ") + LocalizationHelper::GetEntityNames(stats.displayName, "EntityNames_Main");
    }
    return names.empty() ? Say("None") : names;
}

// A card without a name means that nothing is chosen: old facts go, the filters hide and the count
// is emptied. This has to return before Pages() is indexed, as there may be no page at all.
void BestiaryPage::Chosen(const Entry& card) {
    Clear(*facts);
    for (const Handle<Toggle>& filter : {showMonsterAll, showMonsterSpecies, showMonsterType, showMonsterBody}) filter->object.SetActive(!card.name.empty());
    count->text = card.name.empty() ? "" : NumberText(chosen_ + 1) + " / " + NumberText(Pages().Count());
    if (card.name.empty()) return;
    // Gather reads this when the page is opened again.
    Progress().monsterLoreIndex = chosen_;
    const Ref<MonsterBase> page = Pages()[chosen_];
    const Handle<Object> model = ModelOf(*page);
    // Without a template the count and the filters remain, but no facts follow.
    if (!model) return;
    const Handle<Object> monster = GenerateMonsterRoster::Specimen(*model);
    ShowNumbers(*page, *monster);
    ShowLesson(*page);
    AddLine("<color=#ffacad>" + Say("Strengths") + ":</color>");
    ShowTraits(*page, *monster, 1);
    AddLine("<color=#dfacff>" + Say("Weaknesses") + ":</color>");
    ShowTraits(*page, *monster, 0);
    // The specimen goes with its parent, so nothing below may use monster any more.
    monster->Parent()->DestroyNow();
}

void BestiaryPage::AddFact(const char* name, bool isKnown, const std::string& value) {
    const Handle<Object> fact = factTemplate->Copy(facts);
    fact->SetActive(true);
    fact->Get<TextGraphic>()->text = Say(name) + ": <color=#FAC960>" + (isKnown ? value : "???") + "</color>";
}

void BestiaryPage::ShowNumbers(const MonsterBase& page, Object& monster) {
    const EntityStats& stats = *monster.Get<EntityStats>();
    const FeatController& feats = *monster.Get<FeatController>();
    // Whoever chooses from a list of weapons has no single one to name. Then weapon stays null,
    // and both Weapon and Damage show the word for "Random".
    const bool isArmed = stats.weaponSelection && !stats.weaponSelection.IsEmpty();
    const Handle<Object> weapon = isArmed ? nullptr : Content::Template("Prefabs/Items/Weapon/" + stats.naturalWeapon);
    const std::string chance = ItemWord("Random");
    AddFact("Life", page.knowHP, NumberText(stats.totalHitPoints));
    AddFact("Mana", page.knowMP, NumberText(stats.totalManaPoints));
    AddFact("Initiative", page.knowInitiative, NumberText(stats.initiative));
    AddFact("Steps", true, NumberText(stats.movementRate));
    AddFact("Weapon", page.knowWeaponInfo, weapon ? LocalizationHelper::GetComplexItemName(Things::RecordOf(weapon)->unidentifiedName, "ItemInfo_Main") : chance);
    AddFact("Damage", page.knowWeaponInfo, weapon ? ItemWord(NameOf(Things::RecordOf(weapon)->m_DamageType)) : chance);
    AddFact("Range", page.knowRange, NumberText(stats.naturalRange));
    AddFact("Defense", page.knowDefense, NumberText(HalfEven(stats.defense)));
    AddFact("Defeated", true, NumberText(page.kills));
    const std::string kind = NameOf(feats.m_CreatureType), secondKind = NameOf(feats.m_CreatureTypeSecondary), body = NameOf(feats.m_BodyType);
    // The lore bonus depends on the name, both kinds and the body; the second kind is passed on
    // even if it is None. Steps, Defeated and Lore need no study and are shown from the start.
    const float bonus = Tracker::ST->generateMonsterRoster->GetLoreBonus(page.monsterName, kind, secondKind, body);
    AddFact("Lore", true, Say("DamageAmountFormat", "{0} Damage", {"+" + NumberText(bonus)}));
    AddFact("Companions", page.knowCompanions, CompanionsOf(feats));
}

// ---- What it can do, and what it cannot bear

void BestiaryPage::ShowTraits(const MonsterBase& page, const Object& monster, int goodOrBad) {
    const Database& known = Saved();
    const FeatController& feats = *monster.Get<FeatController>();
    // A trait passes three tests: its own filter or showMonsterAll is on, it is on the wanted side
    // (1 for strengths, 0 for weaknesses), and isMeant says that it belongs to this monster.
    const auto show = [&](const Handle<Toggle>& filter, const List<Ref<TraitBase>>& traits, const char* color, const auto& isMeant) {
        if (showMonsterAll->isOn || filter->isOn) for (const Ref<TraitBase>& trait : traits) if (trait->goodOrBad == goodOrBad && isMeant(*trait)) ShowTrait(trait, color);
    };
    show(showMonsterType, known._knownMonsterTypes, "#fac960", [&](const TraitBase& trait) {
        // Either of the two kinds is enough.
        return trait.assignmentIdentifier == NameOf(feats.m_CreatureType) || trait.assignmentIdentifier == NameOf(feats.m_CreatureTypeSecondary);
    });
    show(showMonsterBody, known._knownMonsterBodies, "#ff62ef", [&](const TraitBase& trait) { return trait.assignmentIdentifier == NameOf(feats.m_BodyType); });
    // These come from the page itself, so only the mark of a species trait is asked for, not an
    // identifier.
    if (page.monsterTraits) show(showMonsterSpecies, page.monsterTraits, "#fff4c2", [](const TraitBase& trait) { return trait.speciesTrait; });
}

// What is still being studied shows how far that is.
void BestiaryPage::ShowTrait(const Ref<TraitBase>& trait, const char* color) {
    // Below 1 only the amount is handed on, say 0.4, with an empty text, so that neither name nor
    // effect is told too early.
    if (trait->amountKnown < 1) return AddLine("", nullptr, trait->amountKnown);
    using Words = LocalizationHelper::TraitTextType;
    const auto text = [&](Words which) { return LocalizationHelper::GetTraitInfo(trait, which, "Skills_Main"); };
    const std::string detail = text(Words::Detail), more = detail.empty() ? "" : "\n<size=19>" + detail + "</size>";
    AddLine("<color=" + std::string(color) + ">" + text(Words::DisplayName) + "</color>  " + text(Words::Info) + more);
}

// Who knows all about one of its kind may learn from it.
void BestiaryPage::ShowLesson(const MonsterBase& page) {
    for (const Ref<TraitBase>& trait : Saved().defaultSkillsHolder->myTraits) {
        const std::string& teacher = trait->lockedByMonster;
        // The teacher's name must occur in the monster's, which may be at most four characters
        // longer: "cave_rat" fits "cave_rat_1-1" (12 - 8 = 4) but not "cave_rat_10-1" (5). The
        // sizes are unsigned, so find has to come first: once it succeeds, the difference cannot
        // fall below zero. The loop goes on after a match, as one monster may teach several
        // traits.
        if (teacher.empty() || page.monsterName.find(teacher) == page.monsterName.npos || page.monsterName.size() - teacher.size() > 4) continue;
        const bool isFree = Tracker::ST->generateMonsterRoster->GetSpeciesKnown(page.monsterName);
        const std::string name = LocalizationHelper::GetTraitInfo(trait, LocalizationHelper::TraitTextType::DisplayName, "Skills_Main");
        // Before the species is known the line is a grey promise. The picture goes by iconName, or
        // by actualName where that is empty.
        AddLine(isFree ? Say("Teaches") + ": <color=#FAC960>" + name + "</color>" : "<color=#9a9080>" + Say("Will teach, once it is studied") + ": " + name + "</color>",
                SkillPicture(trait->iconName.empty() ? trait->actualName : trait->iconName));
    }
}
