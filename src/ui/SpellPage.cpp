/*
 * Fills a hero's page of spells: the list with level, progress and a note for each spell, then the
 * card of the chosen one, and starts or cancels a casting outside combat. Which spells are locked
 * is worked out when the list is filled and kept in the spells themselves, where the notes and the
 * brightness of the entries read it. Whether a casting is going on is asked of the tracker's spell
 * details; the page keeps the answer from its last filling to notice that it has gone stale.
 */
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "magic/FieldMagic.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"
#include "ui/DeedFacts.h"
#include "ui/HeroPages.h"
#include "world/SceneController.h"

using LocalizationHelper::Say;

DESCRIBE(SpellPage, Cast, PlaceSkillInQuickBar, ChangeCastLevel);

static bool IsCasting() {
    if (!Tracker::ST) return false;                                 // the game ends
    const Handle<SpellDetails> spells = Tracker::ST->spellDetails;
    return spells && spells->castingSpell;
}

void SpellPage::Disabled() {
    // IsCasting comes first because it also covers the end of the game, when Tracker::ST is null
    // already.
    if (IsCasting()) Tracker::ST->spellDetails->CancelSpellsCasting();
}

// isCasting_ is what ListFor saw last. A casting that has begun or ended since changes the button
// between Cast and Cancel, so the page has to be filled again.
bool SpellPage::IsStale() const { return isCasting_ != IsCasting() || HeroPage::IsStale(); }

Ref<AbilityBase> SpellPage::Find(const std::string& name) const { return Parser::GetSpellBase(Hero().skillsHolder->mySpells, name); }

// The seeking missile is always as good as the plain one.
int SpellPage::HighestLevel(const AbilityBase& deed) const {
    const EntityStats& hero = Hero();
    const SpellBase& spell = static_cast<const SpellBase&>(deed);
    const Ref<SpellBase> plain = spell.skillName == "SeekingMissile" ? Parser::GetSpellBase(hero.skillsHolder->mySpells, "MagicMissile") : nullptr;
    const SpellBase& learned = plain ? *plain : spell;
    // The bonus is added to the level and to its cap, so it still counts for a spell at its
    // maximum. With skill_Lvl 7.4, max_Level 5, a bonus of 2 and modMaxSpellLvl 1, level is 9,
    // most is 8 and the result 8. For the seeking missile, level and maximum come from the plain
    // one, the bonus from itself.
    const int level = int(learned.skill_Lvl) + spell.bonusLevels, most = learned.max_Level + spell.bonusLevels + int(hero.modMaxSpellLvl);
    return std::max(1, std::min(level, most));
}

// ---- The list

// The first spell of a book is open, the others open one after the other.
static void OpenPages(const EntityStats& hero) {
    using Place = EntityStats::Place;
    const auto worn = [&](int place) { return Things::RecordOf(hero.equipmentHolder->Child(place)); };
    const List<std::string>& pages = worn(Place::SpellBook)->attributeList;
    const List<Ref<SpellBase>>& known = hero.skillsHolder->mySpells;
    if (!pages) return;
    for (const Ref<SpellBase>& spell : known) {
        // Spells that are skipped here keep the isLocked they had.
        if (spell->isLearned || spell->lockedBy.empty() || pages.IndexOf(spell->skillName) < 1) continue;
        const Ref<SpellBase> lock = Parser::GetSpellBase(known, spell->lockedBy);
        const bool isLent = Parser::CheckForSpellOnItems(*spell, {worn(Place::Weapon), worn(Place::Finger), worn(Place::Trinket)});
        // Half of the locking spell is enough: at 0.49 this one stays locked, at 0.5 it opens. It
        // is open as well if a worn weapon, ring or trinket has it, or if the hero's spells do not
        // contain the lock.
        spell->isLocked = !isLent && lock && !lock->isLearned && lock->percentLearned < 0.5f;
    }
}

static bool IsLocked(const SpellBase& spell) { return spell.isLocked && !spell.isLearned; }
// A tier equal to the spell's is enough.
static bool IsTooHard(const SpellBase& spell, const EntityStats& hero) { return PartyController::HighestTier(hero) < float(spell.spellTier); }

std::string SpellPage::NoteOn(const SpellBase& spell, const EntityStats& hero) {
    // The first thing that applies is told, lock before tier before progress. ListFor dims an
    // entry by the same two tests, so the note on a dim entry gives the reason.
    if (IsLocked(spell)) return Say("Half learn first") + ": " + Named(Parser::GetSpellBase(Catalogue().mySpells, spell.lockedBy));
    if (IsTooHard(spell, hero)) return "<color=#ff9a80>" + Say("Tier") + " " + NumberText(spell.spellTier) + "</color>";
    if (spell.isLearned || spell.percentLearned >= 1) return Say("Learned");
    // Rings and staffs lend spells, too.
    const Ref<ItemBase> book = Things::RecordOf(hero.equipmentHolder->Child(EntityStats::Place::SpellBook));
    // The cast cuts the fraction off, so 0.996 reads as 99%; a finished spell has been answered
    // above.
    return (Parser::CheckForSpellOnItems(spell, {book}) ? Say("From a book") + ", " : "") + Say("Learned") + ": " + NumberText(int(spell.percentLearned * 100)) + "%";
}

void SpellPage::ListFor(EntityStats& hero) {
    isCasting_ = IsCasting();
    points->text = Say("Mana") + ": " + NumberText(HalfEven(hero.totalManaPoints));
    // Has to run before the loop, since both isBright and NoteOn read the locks it sets.
    OpenPages(hero);
    for (const Ref<SpellBase>& spell : hero.skillsHolder->mySpells) {
        // A learned spell stays in the list without a book; one that is not learned needs to be in
        // it.
        if (!spell->doIHaveThisSkill || !(spell->inSpellBook || spell->isLearned)) continue;
        // The learned level is held between 1 and its cap before the bonus is added: skill_Lvl 0
        // with a bonus of 2 shows as 3.
        const int level = spell->bonusLevels + Clamp(int(spell->skill_Lvl), 1, std::max(1, spell->max_Level + int(hero.modMaxSpellLvl)));
        Add({.name = spell->skillName, .title = Named(spell), .level = NumberText(level), .text = About(spell), .icon = SkillPicture(spell->skillName),
             .isBright = !IsLocked(*spell) && !IsTooHard(*spell, hero), .note = NoteOn(*spell, hero),
             .part = Tracker::ST->leveler->AmountToNextSkillLVL(hero, *spell, int(spell->skill_Lvl))});
    }
}

// ---- The card

void SpellPage::Chosen(const Entry& card) {
    const Ref<SpellBase> spell = Slot() < 0 ? nullptr : As<SpellBase>(Find(card.name));
    // A locked spell or one of too high a tier can be looked at but not cast, as its entry is not
    // bright. Spells that FieldMagic does not have cannot be cast from here either.
    const bool worksHere = spell && card.isBright && !Scene().inCombat && FieldMagic::Has(card.name);
    OfferUse(spell, bool(spell));
    OfferAct(isCasting_ ? "Cancel" : "Cast", worksHere, true);
    if (spell) Describe(spell);
}

static std::string Red(const std::string& text) { return "<color=#FF0000>" + text + "</color>"; }

// Level and bonus, cost and tier
std::string SpellPage::StateOf(const SpellBase& spell, const EntityStats& hero) {
    // Splits the capped level into the hero's own part and the bonus: 5 with a bonus of 2 shows as
    // 3 + 2. The own part is at least 1, so 2 with a bonus of 3 shows as 1 + 1.
    const int used = spell.cappedLevel, own = std::max(used - spell.bonusLevels, 1);
    const std::string lent = used > own ? " + <color=#00FFFF>" + NumberText(used - own) + "</color>" : "", tier = NumberText(spell.spellTier);
    const float cost = Parser::GetSpellCost(hero, hero.skillsHolder->mySpells, spell.skillName, false);
    // The smaller of the two matters when cappedLevel is 0: own is then 1, but 0 is shown.
    return Fact(Say("Skill Level"), NumberText(std::min(own, used))) + lent + "\n" + Fact(Say("Cost"), NumberText(cost)) + " / " +
           (IsTooHard(spell, hero) ? Red(Say("Tier") + ": " + tier) : Fact(Say("Tier"), tier));
}

void SpellPage::Describe(const Ref<SpellBase>& spell) {
    const EntityStats& hero = Hero();
    stateText->text = StateOf(*spell, hero);
    // The attribute asked for grows by 2 with each tier: 10 for the first, 14 for the third.
    if (IsTooHard(*spell, hero))
        AddLine(Say("SpellTierRequirement", "You do not meet the required spell tier.\nYou need {0} or {1} {2} to use this spell.",
                    {Red(Say("Spirit")), Red(Say("Mind")), "<color=#FAC960>" + NumberText(2 * spell->spellTier + 8) + "</color>"}));
    for (const DeedStrength& it : DeedStrengths(*spell, hero)) AddLine(it.text, SkillPicture(it.picture));
    for (const std::string& fact : DeedFacts(*spell, hero)) AddLine(fact);
    AddLine(Say("SpellSchoolDescription", "This spell belongs to the {0} school of magic",
                {LocalizationHelper::GetSkillInfo(spell, LocalizationHelper::SkillTextType::School, "Skills_Main")}));
    AddLine(Fact(Say("Max Level"), NumberText(hero.modMaxSpellLvl + float(spell->bonusLevels + spell->max_Level))));
    AddLine(MissingPoints(*spell));
}

void SpellPage::Cast() {
    SpellDetails& spells = *Tracker::ST->spellDetails;
    // One button does both: while a casting goes on, a further press ends it, which fits the label
    // Chosen gives.
    if (spells.castingSpell) return spells.CancelSpellsCasting();
    if (Slot() < 0 || !Present()) return;
    // SpellOutOfCombat takes no arguments, so caster and spell must be in place before it is
    // called.
    spells.casterStats = Hero();
    spells.thisSpell = As<SpellBase>(Find(Present()->name));
    spells.SpellOutOfCombat();
}
