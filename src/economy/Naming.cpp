/*
 * Runs two workbench pages: one tries to identify things, the other gives them a name. A failed
 * try stores the play time in the item, which makes the next try harder while the wait lasts, and
 * IsStale notices when it is over. Engraving only opens the input; the page learns of a new name
 * by comparing it with the one that Prepare remembered.
 */
#include "economy/Naming.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/Leveler.h"
#include "story/InputController.h"
#include "ui/ButtonTimer.h"
#include "ui/UIState.h"

DESCRIBE(IdentifyPanel);
DESCRIBE(EngravePanel);

// ---- What is it?

float IdentifyPanel::DifficultyOf(const ItemBase& item) {
    // With 2 left of the wait, an identifyDifficulty of 4, a block of 3 and sight at 2.7 under a
    // higher cap, this gives 9 - 2 = 7. Known sight takes off at least 1, and the inner max keeps
    // the upper bound from falling below the lower.
    float difficulty = ButtonTimer::Left(item.identifyTimeLog) + float(item.identifyDifficulty);
    for (const Ref<ItemAttributeModifier>& block : item.itemAttributeModifiers) difficulty += block->GetIdentificationDifficulty();
    const Ref<SpellBase> sight = Parser::GetSpellBase(Shown().characterStats->skillsHolder->mySpells, "ArcaneSight");
    if (sight) difficulty -= std::floor(Clamp(sight->skill_Lvl, 1.f, std::max(float(sight->cappedLevel), 1.f)));
    return Clamp(difficulty, 0.f, 9999.f);
}

bool IdentifyPanel::Identify(ItemBase& item) {
    const float difficulty = DifficultyOf(item);
    item.identified = Tracker::ST->leveler->SkillCheck(Shown().currentCharacter, difficulty, "Identify", difficulty, false, true);
    if (item.identified) item.generateFromScratch = false;          // it no longer is as its template
    else item.identifyTimeLog = float(Clock().playTime);
    return item.identified;
}

void IdentifyPanel::Enabled() {
    revealed_ = nullptr;
    Workbench::Enabled();
}

// Without the second case a thing would drop out of the list at the moment it is revealed.
bool IdentifyPanel::Takes(const ItemBase& item) const { return item.needsIdentification && (!item.identified || (revealed_ && &*revealed_ == &item)); }

bool IdentifyPanel::IsStale() const { return (isWeary_ && ButtonTimer::Left(Picked()->item->identifyTimeLog) == 0) || Workbench::IsStale(); }

void IdentifyPanel::Chosen(const Entry& card) {
    isWeary_ = Picked() && ButtonTimer::Left(Picked()->item->identifyTimeLog) > 0;
    Workbench::Chosen(card);
}

void IdentifyPanel::Prepare(const Piece& piece) {
    if (piece.item->identified) return;
    offer->text = Line("Difficulty", "Difficulty") + ": " + NumberText(HalfEven(DifficultyOf(*piece.item)));
    // The wait only warns and adds to the difficulty; trying again remains possible.
    if (isWeary_) offer->text += "\n" + Line("It keeps its secret for now", "It keeps its secret for now");
    workButton->interactable = true;
}

void IdentifyPanel::Do(const Piece& piece) { if (Identify(*piece.item)) revealed_ = piece.item; }
Color IdentifyPanel::Glow(const ItemBase& item) const { return {1, 1, 1, item.identified ? 1.f : 0.f}; }

// ---- What shall it be called?

bool EngravePanel::IsStale() const { return (Picked() && Picked()->item->engravedName != name_) || Workbench::IsStale(); }

void EngravePanel::Prepare(const Piece& piece) {
    name_ = piece.item->engravedName;
    // Do follows inputScroll without a check of its own, so the button depends on it.
    workButton->interactable = bool(Shown().inputScroll);
}

void EngravePanel::Do(const Piece& piece) {
    Shown().inputScroll->Get<InputController>()->OpenInput(Line("Rename_your_item", "Rename your item") + ":", true, piece.thing, "item", 0, false);
}
