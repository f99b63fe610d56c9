/*
 * Turns a table of calls into the examples that the tester plays. A row names a caller, how often
 * it makes the same call, and how the pop-up looks; BuildExamples unrolls it into that many
 * examples, in the order of the table. Each gets a label made of the caller, a running number and
 * a few words from About. The number runs on through neighbouring rows of one caller, so those
 * rows have to stay together. The table itself is constant, and each call of BuildExamples returns
 * a fresh list.
 */
#include "tutorial/PopupExampleTester.h"

// The calls that raise something over somebody's head. Where the game works out a value, a usual one stands here.

static constexpr Color white{1, 1, 1, 1}, red{1, 0, 0, 1}, green{0, 1, 0, 1}, cyan{0, 1, 1, 1}, violet{1, 0, 1, 1}, pink{1, 0, 0.9f, 1}, mana{0, 1, 0.75f, 1},
    lemon{1, 1, 0, 1}, yellow{1, 0.92156863f, 0.015686275f, 1};

// A row is filled by position, so a field put in the middle would shift the values of the rows
// below. The last four fields have defaults; a row that sets a later one must write out those
// before it, as the violet number does with true, false and {} to reach its red outline.
struct Source {
    const char* caller;
    int times;                                      // so many calls are alike
    // A plain pointer to a literal, so that the table can be constexpr; BuildExamples makes
    // strings of it. The forms with "KEY:" and "RANDOM" are resolved only when the pop-up is
    // shown.
    const char* text;
    PopUp::Kind kind;
    // The delay is in seconds: the tester adds it to its own wait when it keeps the original
    // delays.
    float size, scale, delay;
    Color color;
    bool isAboveMenus = false, isOverInterface = false;
    // A row may give only x and y, as {0, 0.25f} does, and leave z at its default.
    Vec3 offset = {};
    // Opaque black unless the row says otherwise; the fourth number is the alpha.
    Color outline = {0, 0, 0, 1};
};
// Texts must be spelled exactly, capitals included, since the words after "KEY:" are what is
// looked up. "Not enough gold!" and "Not Enough Gold!" agree in all else, yet count as two
// different examples. A row with times above 1 yields equal examples, so the 17 of the first row
// shrink to one while identical ones are skipped.
static constexpr Source sources[] = {
    {"CombatAbilities", 17, "KEY:Resisted", PopUp::Word, 1, 1, 0.375f, white},
    {"CombatAbilities", 9, "KEY:Rooted", PopUp::Word, 1, 1, 0, pink},
    {"CombatAbilities", 1, "KEY:Cannot Land", PopUp::Word, 1, 1, 0.375f, yellow},
    {"CombatAbilities", 1, "KEY:Not Piercing", PopUp::Word, 1, 1, 0.375f, yellow},
    {"CombatAbilities", 1, "KEY:No Room!", PopUp::Word, 1, 1, 0, lemon},
    {"CombatAbilities", 1, "KEY:Cannot use with a Bow", PopUp::Word, 1, 1, 0, lemon},
    {"CombatAbilities", 1, "KEY:Need an Orb", PopUp::Word, 1, 1, 0, lemon},
    {"CombatAbilities", 1, "KEY:No Temporary Effect", PopUp::Word, 1, 1, 0.375f, yellow},
    {"CombatAbilities", 1, "KEY:Need a slashing weapon", PopUp::Word, 1, 1, 0.375f, yellow},
    {"CombatAbilities", 1, "KEY:No Shield", PopUp::Word, 1, 1, 0, lemon},
    {"CombatAbilities", 1, "KEY:Too Many Rodents!", PopUp::Word, 1, 1, 0, lemon},
    {"CombatAbilities", 1, "KEY:Too Many Summons", PopUp::Word, 1, 1, 0, lemon},
    {"CombatAbilities", 1, "KEY:No Targets", PopUp::Word, 1, 1, 0, lemon},
    {"CombatAbilities", 1, "RANDOM_NEG", PopUp::Number, 1, 1, 0, pink},
    {"CombatAbilities", 2, "RANDOM", PopUp::Number, 1, 1, 0, mana, true},
    {"CombatAbilities", 7, "RANDOM", PopUp::Number, 1, 1, 0.375f, red, true},
    {"CombatAbilities", 6, "RANDOM", PopUp::Number, 1, 1, 0.375f, green, true},
    {"CombatAbilities", 2, "Dynamic popup sample", PopUp::Word, 1, 1, 0, white},
    {"CombatAbilities", 1, "", PopUp::Picture, 1, 1, 0.375f, white, true},
    {"CombatCalculator", 2, "KEY:miss", PopUp::Word, 1, 1, 0.825f, white, true},
    {"CombatCalculator", 3, "RANDOM", PopUp::Number, 2, 1, 0.375f, red, true},
    {"CombatCalculator", 1, "RANDOM", PopUp::Number, 1, 1, 0, violet, true, false, {}, red},
    {"CombatCalculator", 2, "RANDOM", PopUp::Number, 2, 1, 0.375f, green, true},
    {"CombatCalculator", 1, "RANDOM", PopUp::Number, 2, 1, 1, red, true},
    {"CombatCalculator", 1, "RANDOM", PopUp::Number, 1, 1, 0.2f, red, true},
    {"CombatCalculator", 1, "Dynamic popup sample", PopUp::Word, 1, 1, 0.375f, white, true},
    {"CombatCycler", 1, "KEY:Ambush!", PopUp::News, 3, 1, 0.375f, red, false, false, {}, {0, 0, 0, 0.95f}},
    {"CombatCycler", 1, "KEY:Level Up!", PopUp::Word, 1, 1, 1.5f, green, false, false, {0, 0.25f}, {0, 0, 0, 0.99f}},
    {"CombatCycler", 1, "RANDOM", PopUp::Number, 1, 1, 0.375f, cyan, false, true},
    {"FeatController", 3, "RANDOM", PopUp::Number, 1, 1, 0.825f, cyan, true, false, {0, 0.15f}},
    {"FeatController", 2, "RANDOM", PopUp::Number, 1, 1, 0.825f, red, true, false, {0, 0.15f}},
    {"FeatController", 2, "RANDOM", PopUp::Number, 1, 1, 0.825f, green, true, false, {0, 0.15f}},
    {"TimeController", 1, "KEY:Not enough gold!", PopUp::News, 2, 0.75f, 0, yellow},
    {"BookController", 1, "Dynamic popup sample", PopUp::News, 2, 0.75f, 0.375f, green, true},
    {"DoorController", 1, "KEY:Unlocked", PopUp::Word, 1, 1, 0, green},
    {"SecretController", 2, "KEY:Secret", PopUp::Word, 1, 1, 0, green},
    {"ExchangeController", 2, "RANDOM", PopUp::Number, 1, 1, 0, yellow, true},
    {"ToggleController", 1, "RANDOM", PopUp::Number, 1, 1, 0, yellow, true, false, {0.5f, 0.5f}},
    {"ToggleController", 1, "RANDOM", PopUp::Number, 1, 1, 0, cyan, true, false, {0.5f, 0.5f}},
    {"Leveler", 3, "", PopUp::Picture, 1, 1, 0, white, true, true},
    {"Leveler", 2, "", PopUp::Word, 1, 1, 0.5f, white, true, false, {0, 0.75f}},
    {"Leveler", 1, "RANDOM", PopUp::Number, 1, 1, 0.5f, cyan, true},
    {"Leveler", 1, "KEY:Level Up!", PopUp::Word, 1, 1, 0, green},
    {"LoadNewArea", 1, "KEY:Something Prevents You From Passing Through", PopUp::News, 2, 0.75f, 0, yellow},
    {"PartyController", 1, "KEY:Not Enough Gold!", PopUp::News, 2, 0.75f, 0, yellow},
    {"PartyController", 1, "KEY:But I need you!", PopUp::News, 2, 0.75f, 0, yellow},
    {"PartyController", 1, "KEY:Don't abandon your party!", PopUp::News, 2, 0.75f, 0, yellow},
    {"PartyController", 1, "KEY:Character or spell not available", PopUp::News, 2, 0.75f, 0, yellow},
    {"PartyController", 2, "KEY:Party is Full", PopUp::News, 2, 0.75f, 0, yellow},
    {"SpellDetails", 1, "RANDOM", PopUp::Number, 1, 1, 0.375f, mana, true},
    {"SpellDetails", 1, "RANDOM", PopUp::Number, 1, 1, 0, red},
    {"SpellDetails", 1, "Dynamic popup sample", PopUp::News, 2, 0.75f, 0, white},
    {"StatChange", 1, "RANDOM", PopUp::Number, 1, 1, 0, red, true},
    {"StatChange", 1, "RANDOM", PopUp::Number, 1, 1, 0, green, true},
    {"StatChange", 1, "Dynamic popup sample", PopUp::Word, 1, 1, 0, red},
    {"StatChange", 1, "Dynamic popup sample", PopUp::Word, 1, 1, 0, green},
    {"Invoker", 1, "Dynamic popup sample", PopUp::News, 2, 1, 0, white},
    {"ToggleLight", 2, "", PopUp::Picture, 1, 1.5f, 0, white, true, false, {0, 0.75f, -1}},
    {"ToggleLight", 1, "KEY:Too Wet", PopUp::News, 2, 0.75f, 0, yellow},
    {"ToggleLight", 1, "KEY:Not Enough Room", PopUp::News, 2, 0.75f, 0, yellow},
    {"UIController", 1, "KEY:Not Working", PopUp::News, 2, 0.75f, 0, yellow},
    {"UIController", 1, "KEY:Focusing on Ore", PopUp::News, 2, 0.75f, 0, yellow},
    {"UIController", 1, "KEY:Focusing on Ingredients", PopUp::News, 2, 0.75f, 0, yellow},
    {"UIController", 1, "KEY:Focusing on Monsters", PopUp::News, 2, 0.75f, 0, yellow},
    {"UIController", 1, "KEY:Focusing on Secrets", PopUp::News, 2, 0.75f, 0, yellow},
    {"UIController", 1, "KEY:Focusing on Items", PopUp::News, 2, 0.75f, 0, yellow},
    {"UIController", 1, "KEY:Focusing on Traps", PopUp::News, 2, 0.75f, 0, yellow},
    {"UIController", 1, "RANDOM", PopUp::Number, 1, 1, 0, yellow, true, true},
    {"UIController", 1, "", PopUp::Picture, 1, 1, 0, white, true, false, {0, 0.5f}},
    {"RandomEffectController", 1, "+", PopUp::Number, 1, 1, 0.375f, green},
};

// "KEY:Resisted" shows "Resisted".
static std::string About(const Source& call) {
    const std::string text = call.text;
    if (text.starts_with("KEY:")) return text.substr(4);
    // "RANDOM" and "RANDOM_NEG" share their beginning, so both read "number". Other texts stand in
    // the label as they are.
    return text.starts_with("RANDOM") ? "number" : text.empty() ? "image" : text;
}

std::vector<PopupExampleTester::Example> PopupExampleTester::BuildExamples() {
    std::vector<Example> all;
    // Compared by its characters, not by its address, so the same name in two rows counts as one
    // caller. It is empty at first, so the first row starts a new count. It points into the
    // literals of the table, which outlive it.
    std::string_view caller;
    int number = 0;                                 // of the call, among those of its class
    for (const Source& call : sources)
        for (int i = 0; i < call.times; ++i) {
            // Compared before caller is updated in the next line; the other way round the number
            // would never go back to 1. The first row gives CombatAbilities the numbers 1 to 17,
            // the second goes on with 18 to 26, and CombatCalculator starts again at 1.
            number = caller == call.caller ? number + 1 : 1;
            caller = call.caller;
            // SourceLocation cuts this label at the first colon and the space that follows it, so
            // a caller must not contain a colon, and the space after the number has to stay. The
            // eighteenth becomes "CombatAbilities:18 Rooted". The named fields of the pop-up must
            // keep the order in which PopUp declares them, or this does not compile. Whom it rises
            // over is left open here and is set by ShowSelectedPopup.
            all.push_back({std::string(caller) + ":" + std::to_string(number) + " " + About(call),
                {.text = call.text, .offset = call.offset, .size = call.size, .scale = call.scale, .color = call.color, .outline = call.outline,
                 .isOverInterface = call.isOverInterface, .delay = call.delay, .isAboveMenus = call.isAboveMenus, .kind = call.kind}});
        }
    return all;
}
