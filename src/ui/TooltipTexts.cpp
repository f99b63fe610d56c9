/*
 * Works out what a tooltip says from what its element shows at the moment. GetTextFromIcon chooses
 * one describer by the element's flags, and that one finds the record behind the element's name,
 * picture or contents and leaves its text in tooltipNote. For a press, the describers of skills,
 * things and talents put the title in titleText; for a resting pointer it leads the note instead.
 * A describer that cannot make sense of the element's name returns early and leaves both fields as
 * they were.
 */
#include "combat/CombatCycler.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "exploration/PartyController.h"
#include "economy/Goods.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/Things.h"
#include "story/AlertController.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/DeedFacts.h"
#include "ui/ListPage.h"
#include "ui/TooltipController.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

// What tooltips say about skills, things and talents.

static constexpr Color black{0, 0, 0, 1}, white{1, 1, 1, 1};

static std::string Golden(const std::string& text) { return "<color=#FFE017>" + text + "</color>"; }

// The first flag that is set decides, in the order below, and without one the authored note stays.
// The alert window gets back its white parchment and black text on each call, even when only the
// small box is to open.
void TooltipController::GetTextFromIcon(bool fromPress) {
    const AlertController& alert = *Shown().alertController;
    if (alert.parchment) alert.parchment->color = white;
    if (alert.displayText) alert.displayText->color = black;
    if (isAbilityOrSpell) DescribeSkill(fromPress);
    else if (isItem) DescribeItem(fromPress);
    else if (isTalent) DescribeTalent(fromPress);
    else if (isSlot) DescribeSlot();
}

// With oneLevelDown set, the element must have a first child, since it is dereferenced without a
// test.
Handle<Image> TooltipController::Icon() const { return (oneLevelDown ? *object.Child(0) : object).Get<Image>(); }

// ---- Skills

// "2/FireBall" and "slot_2" belong to the third hero; other names to nobody.
static std::string OwnerIn(const std::string& name) {
    // A slash is looked for first, so an underscore in the skill's own name does no harm:
    // "2/Fire_Ball" still gives "2".
    if (const std::size_t slash = name.find('/'); slash != name.npos) return name.substr(0, slash);
    const std::size_t line = name.find('_');
    // Takes what lies between the first underscore and the second: "slot_2_b" has them at 4 and 6,
    // so 6 - 4 - 1 = 1 character, "2". Without a second one the count becomes huge and substr
    // stops at the end of the name. "-1" stands for nobody, and DescribeSkill then leaves the note
    // alone.
    return line == name.npos ? "-1" : name.substr(line + 1, name.find('_', line + 1) - line - 1);
}

void TooltipController::DescribeSkill(bool fromPress) {
    const std::optional<int> owner = ReadWhole(OwnerIn(object.name));
    if (!owner) {
        Log::Line("Invalid Parse");
        return CancelPressHover();
    }
    if (*owner == -1) return;
    const Ref<Sprite> picture = Icon()->sprite;
    // Keeps what follows the last slash. Without a slash, npos + 1 wraps to 0 and the whole name
    // remains.
    const std::string name = picture ? picture->name.substr(picture->name.rfind('/') + 1) : "";
    const SkillsHolder& catalogue = *Saved().defaultSkillsHolder;
    const Ref<SpellBase> spell = Parser::GetSpellBase(catalogue.mySpells, name);
    // The catalogue is asked, not the hero, so a skill that the hero has not learned can be
    // described too. Spells come first; abilities are searched only when no spell has the name.
    const Ref<AbilityBase> skill = spell ? Ref<AbilityBase>(spell) : Parser::GetAbilityBase(catalogue.myAbilities, name);
    if (!skill) {
        constexpr const char* emptySlot = "Use a Spell or Ability in this slot.";
        tooltipNote = LocalizationHelper::Say(emptySlot);
        return;
    }
    const bool inCombat = SceneController::sceneController->inCombat;
    // In combat the combatant whose stats the cycler holds counts, whatever number the name gave.
    // Elsewhere that number is used as an index and has to be a place in allCharacterStats.
    const EntityStats& hero = *(inCombat ? Shown().combatCycler->currentEntityStats : Party().allCharacterStats[*owner]);
    // Stays null for an ability and for a spell that the hero lacks; strengths and the full test
    // of what bars casting depend on it.
    const Ref<SpellBase> own = spell ? Parser::GetSpellBase(hero.skillsHolder->mySpells, name) : nullptr;
    const float cost = spell ? Parser::GetSpellCost(hero, hero.skillsHolder->mySpells, name, false) : Parser::GetAbilityCost(hero, hero.skillsHolder->myAbilities, name, false);

    using enum LocalizationHelper::SkillTextType;
    const std::string head = Golden(LocalizationHelper::GetSkillInfo(skill, Text, "Skills_Main") + ": ") + "<color=#00BFFF>   " +
                             LocalizationHelper::Say("Cost") + ":  " + NumberText(cost) + "</color>";
    std::string description = LocalizationHelper::GetSkillInfo(skill, Description, "Skills_Main");
    if (own) {
        std::string strengths;
        // The first strength starts a new line and the others follow on it after commas.
        for (const DeedStrength& it : DeedStrengths(*own, hero)) strengths += (strengths.empty() ? "\n" : ", ") + it.text;
        description += strengths;
    }
    // The hero's own record goes before the catalogue's, so the facts below are those of the skill
    // as this hero has it.
    const Ref<AbilityBase> known = spell ? Ref<AbilityBase>(own) : Parser::GetAbilityBase(hero.skillsHolder->myAbilities, name);
    for (const std::string& fact : DeedFacts(known ? *known : *skill, hero)) description += "\n" + fact;
    // Outside combat nothing bars a skill. In combat WhatBars judges a spell that the hero has,
    // and for the rest only mana counts: a cost of 5 is too much for 4 points but not for 5.
    const char* why = !inCombat ? nullptr : own ? SpellDetails::WhatBars(hero, *own) : cost > hero.totalManaPoints ? "Not enough mana!" : nullptr;
    if (why) description += "\n<color=#FF5800>" + LocalizationHelper::GetPopUp(why, "PopUps_Main") + "</color>";
    if (fromPress) titleText = head;
    tooltipNote = fromPress ? description : head + "\n" + description;
}

// ---- Things

static void Replace(std::string& text, std::string_view what, std::string_view with) {
    // The search goes on behind the inserted text, so replacements are not searched again and the
    // loop ends even if the new text contains the old. The text looked for must not be empty.
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) text.replace(at, what.size(), with);
}

// Each bonus text begins with a line break: the first bonus follows the name directly, the others a comma.
static void AppendBonuses(std::string& note, const Ref<ItemBase>& item) {
    // Counts pieces between line breaks, including empty ones. "\n+1 A\n+2 B" splits into "", "+1
    // A" and "+2 B"; only the third gets a comma, which gives "+1 A, +2 B".
    int pieces = 0;
    for (const Ref<ItemAttributeModifier>& block : item->itemAttributeModifiers) {
        const std::string lines = block->CheckForBonuses(item);
        for (std::size_t start = 0, end; start <= lines.size(); start = end + 1) {
            end = std::min(lines.find('\n', start), lines.size());
            if (++pieces > 2) note += ", ";
            note += lines.substr(start, end - start);
        }
    }
    Replace(note, "    ", " ");
    // A later block starts with an empty piece too, which by then gets a comma of its own: "+1 A"
    // followed by a block "\n+3 C" reads "+1 A, , +3 C" until this joins the two commas.
    Replace(note, ", , ", ", ");
}

void TooltipController::DescribeItem(bool fromPress) {
    // "7/Sword" gives place 7; a name without a slash is read whole. The place must hold an item,
    // as it is used without a test.
    const std::optional<int> place = ReadWhole(object.name.substr(0, object.name.find('/')));
    if (!place) return Log::Line("Invalid Parse 2");
    const Ref<ItemBase> item = Party().inventoryItems[*place];
    const std::string name = LocalizationHelper::GetComplexItemName(item->unidentifiedName, "ItemInfo_Main");
    if (fromPress) titleText = Golden(name);
    tooltipNote = fromPress ? "" : Golden(name + ": ");
    AppendBonuses(tooltipNote, item);
    // Applies to a press alone, when no bonus was found; for a resting pointer the note already
    // holds the name.
    if (tooltipNote.empty()) tooltipNote = item->itemNotes;
}

// An element inside a ListPage takes its words from the card there, and any other from the thing
// that lies in it. The note is cleared first, so an empty slot ends with an empty note and not
// with that of a thing that has left.
void TooltipController::DescribeSlot() {
    tooltipNote.clear();
    Goods::Words words;
    if (const Handle<ListPage> list = object.GetInParents<ListPage>()) std::tie(words.name, words.text) = list->CardOf(object);
    else if (const Handle<Object> thing = Shown().Bags().ThingIn(object)) {
        words = Goods::Describe(thing);
        if (const std::string unread = Bag::InsteadOfText(*Things::RecordOf(thing)); !unread.empty()) words.text = unread;
    }
    if (!words.name.empty()) tooltipNote = Golden(words.name) + (words.text.empty() ? "" : "\n" + words.text);
}

// ---- Talents

void TooltipController::DescribeTalent(bool fromPress) {
    const EntityStats& leader = *Party().allCharacterStats[0];
    const auto text = [](const std::string& key) { return LocalizationHelper::GetSkillsInfo(LocalizationHelper::SanitizeKeyPart(key), "Skills_Main"); };
    const std::string name = text(leader.specialAbilityName);
    if (fromPress) titleText = Golden(name);
    // The hero's own specialAbilityText is handed over as the fallback for the key, which is built
    // from the sanitized name between "Skills_" and "_Text".
    const std::string what = LocalizationHelper::GetLocalizedStringOrFallback("Skills_Main", "Skills_" + LocalizationHelper::SanitizeKeyPart(leader.specialAbilityName) + "_Text", leader.specialAbilityText);
    tooltipNote = fromPress ? what : Golden(name + ": ") + what;
}
