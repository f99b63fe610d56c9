/*
 * Checks how table keys are built from the names of spells, quests, dialogue and other things, and
 * how the found entries become finished text. A test usually fills tables, opens French and calls
 * the helpers; where no entry is found or its placeholders do not work out, the English text must
 * come back. Expected warnings are counted in the shared log. Some tests call the helpers before
 * opening French as well, to see the English result first.
 */
#include "text/LocalizationHelper.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "economy/RecipeList.h"
#include "story/DialogueGraph.h"
#include "story/DialogueNode.h"
#include "story/QuestBase.h"
#include "tests/text/Translations.h"
#include "text/MessageQueuer.h"
#include "tutorial/TutorialObject.h"
#include "ui/TooltipController.h"

namespace {

using namespace LocalizationHelper;

struct LookupTest : Translations {};

TEST_F(LookupTest, KeysAreMadeOfLettersAndDigitsOfAnyScript) {
    struct Case { const char *text, *key; };
    // A run of other characters becomes one underscore, and none is left at either end: in "Hero's
    // Sword (II)" the two spaces give one, and the closing bracket gives none. An empty text
    // becomes Unnamed, but one made up of signs or blanks gives an empty key.
    for (const Case& c : {
        Case{"Potion of Healing", "Potion_of_Healing"},
        Case{"Hero's  Sword (II)", "Hero_s_Sword_II"},
        Case{"Élan -- vital!", "Élan_vital"},
        Case{"__x__", "x"},
        Case{"  ", ""},
        Case{"?!", ""},
        Case{"", "Unnamed"},
    }) EXPECT_EQ(SanitizeKeyPart(c.text), c.key) << c.text;
}

TEST_F(LookupTest, ATextIsComposedAndEnglishStandsInWhereItFails) {
    Table("fr", "UI_Main", {{"price", "{x} pièces pour {1}"}, {"blank", "  "}, {"tooMany", "{1} trouvés"}, {"brace", "{0 trouvés"}, {"wide", "{0,999999999}"}});
    Open("fr");
    struct Case { const char *key, *english; std::vector<Insert> inserts; const char* text; int warnings; };
    // {x} is filled with the first value, just like {0}. Without values the text is returned with
    // its braces untouched, and a blank entry counts as none. {1} with a single value, an open
    // brace or a huge width makes the entry fail: one warning, then the English text is filled in.
    // If that fails as well, it comes back unfilled, still with one warning.
    for (const Case& c : {
        Case{"price",   "{0} coins for {1}",  {5, "Zezu"},  "5 pièces pour Zezu",   0},
        Case{"price",   "{0} coins for {1}",  {},           "{x} pièces pour {1}",  0},
        Case{"blank",   "Found",              {},           "Found",                0},
        Case{"unknown", "{x} found",          {2},          "2 found",              0},
        Case{"unknown", "{0} found",          {},           "{0} found",            0},
        Case{"tooMany", "{0} found",          {2},          "2 found",              1},
        Case{"brace",   "{0} found",          {2},          "2 found",              1},
        Case{"wide",    "{0} found",          {2},          "2 found",              1},
        Case{"tooMany", "{7} found",          {2},          "{7} found",            1},
        Case{"unknown", "{7} found",          {2},          "{7} found",            1},
    }) {
        SCOPED_TRACE(std::string(c.key) + " / " + c.english);
        // Cleared for each row, because the log is shared and the count and the first entry are
        // checked below.
        log.warnings.clear();
        EXPECT_EQ(GetLocalizedStringOrFallback("UI_Main", c.key, c.english, c.inserts), c.text);
        // This has to stop the test on a mismatch, as the next line reads the first warning and
        // there might be none.
        ASSERT_EQ(int(log.warnings.size()), c.warnings);
        if (c.warnings) EXPECT_TRUE(log.warnings[0].starts_with("[LocalizationHelper] Format failed for UI_Main / " + std::string(c.key) + ": ")) << log.warnings[0];
    }
    EXPECT_EQ(GetLocalizedStringOrFallback("", "price", "Price"), "Price");
}

TEST_F(LookupTest, EachThingHasItsKey) {
    Ref<SpellBase> spell = New<SpellBase>();
    spell->skillName = "Fire Ball";
    spell->skill_Detail = "Burns.";
    spell->m_MagicType = SpellBase::MagicType::Destruction;
    Ref<AbilityBase> ability = New<AbilityBase>();
    ability->skillName = "Kick";
    Ref<TraitBase> trait = New<TraitBase>();
    // The name is blank, so the key has to come from assignmentIdentifier, whose hyphen becomes an
    // underscore.
    trait->actualName = " ";
    trait->assignmentIdentifier = "Night-Eyed";
    Ref<QuestBase> quest = New<QuestBase>();
    quest->questName = "The Old Mill";
    Ref<QuestPhaseBase> phase = New<QuestPhaseBase>();
    phase->phaseName = "Find it";
    Ref<DialogueGraph> graph = New<DialogueGraph>();
    graph->name = "Old Man";
    Ref<DialogueNode> node = New<DialogueNode>();
    node->nodeName = "Greeting";
    node->whatIHaveToSay = {"Hm?", "Oh.", "Good day."};
    Ref<RecipeList> recipe = New<RecipeList>();
    recipe->recipeName = "Calm Mind";
    // Food gets its name from the item table, under ItemInfo_Calm_Mind. A recipe without a
    // category is named as a potion in a later test.
    recipe->category = "Food";

    const Handle<Object> canvas = Object::Make("Canvas");
    TooltipController& tooltip = stage.Add<TooltipController>("Button", Object::Make("Panel", canvas));
    tooltip.tooltipNote = "Opens";
    TutorialObject& tutorial = stage.Add<TutorialObject>("First Step");
    // Keeping an object across scenes takes it out of the scene it was made in. The keys must
    // still begin with menu_start, or their entries would no longer be found.
    tutorial.object.KeepAcrossScenes();
    canvas->KeepAcrossScenes();

    // Every entry says "ok": what comes back otherwise was looked up under another key.
    Table("fr", "T", {
        {"ItemInfo_Iron_Sword", "ok"}, {"Skills_Spell_Fire_Ball_Detail", "ok"}, {"Skills_Ability_Kick_Text", "ok"}, {"Destruction", "ok"}, {"Skills_Trait_Night_Eyed_Info", "ok"},
        {"Quests_The_Old_Mill_Description", "ok"}, {"Quests_The_Old_Mill_Phase_Find_it_Details", "ok"}, {"Old_Man_Greeting_2", "ok"}, {"Good_day", "ok"},
        {"Tooltip_menu_start_Canvas_Panel_Button", "ok"}, {"menu_start_First_Step_Text 1", "ok"}, {"But I need you!", "ok"}, {"LoreNotes_Note_note_1_1", "ok"}, {"Keyword_Red_Wolf", "ok"}});
    Table("fr", "Chatter_Main", {{"town_1_Bridge_Zezu_0", "ok"}});
    Table("fr", "ItemInfo_Main", {{"ItemInfo_Calm_Mind", "ok"}});
    Open("fr");

    EXPECT_EQ(GetItemInfo("Iron Sword", "T"), "ok");
    EXPECT_EQ(GetSkillInfo(spell, SkillTextType::Detail, "T"), "ok");
    EXPECT_EQ(GetSkillInfo(ability, SkillTextType::Text, "T"), "ok");
    // The school is looked up under its bare name, Destruction, without the Skills prefix or the
    // name of the spell.
    EXPECT_EQ(GetSkillInfo(spell, SkillTextType::School, "T"), "ok");
    EXPECT_EQ(GetTraitInfo(trait, TraitTextType::Info, "T"), "ok");
    EXPECT_EQ(GetQuestInfo(quest, QuestTextType::Description, "T"), "ok");
    EXPECT_EQ(GetQuestPhaseInfo(quest, phase, QuestPhaseTextType::Details, "T"), "ok");
    EXPECT_EQ(GetDialogueLine(graph, node, 2, "T", ""), "ok");
    // A line that is passed in is its own key: "Good day!" becomes Good_day, and the graph, the
    // node and the number 0 play no part.
    EXPECT_EQ(GetDialogueLine(graph, node, 0, "T", "Good day!"), "ok");
    EXPECT_EQ(GetTutorialLine(tutorial, "Look here.", "Text 1", "T"), "ok");
    EXPECT_EQ(GetTooltip(tooltip, "T"), "ok") << "the real name of the kept scene never gets into a key";
    // The text of a pop-up is the key as it stands, with its spaces and exclamation mark.
    EXPECT_EQ(GetPopUp("But I need you!", "T"), "ok");
    EXPECT_EQ(GetLoreNotes("note_1-1", "T"), "ok");
    EXPECT_EQ(GetKeyword("Red Wolf", "T"), "ok");
    EXPECT_EQ(GetChatter("town_1", "Bridge", "Zezu", 0, "Look!"), "ok");
    EXPECT_EQ(GetRecipeName(recipe), "ok");

    // English where there is no entry, nothing where there is nothing to tell of.
    EXPECT_EQ(GetDialogueLine(graph, node, 1, "T", ""), "Oh.");
    EXPECT_EQ(GetDialogueLine(graph, node, 3, "T", ""), "");
    EXPECT_EQ(GetSkillInfo(spell, SkillTextType::Detail, "U"), "Burns.");
    EXPECT_EQ(GetSkillInfo(ability, SkillTextType::School, "T"), "");
    EXPECT_EQ(GetQuestPhaseInfo(quest, {}, QuestPhaseTextType::Name, "T"), "");
    EXPECT_EQ(GetTraitInfo({}, TraitTextType::Info, "T"), "");
}

// ---- Put together from several

TEST_F(LookupTest, ItemNamesKeepTheirPiecesInTheOrderOfTheLanguage) {
    struct Case { const char *english, *shown; };
    // French is not open yet, so these are the English rules: Superior goes before Fine, a
    // lower-case fine is not taken for a prefix, and blanks around the name are cut off.
    for (const Case& c : {
        Case{"Fine Superior Sword of Fire", "Superior Fine Sword of Fire"},
        Case{"fine Sword", "fine Sword"},
        Case{" Honed Axe ", "Honed Axe"},
        Case{"", ""},
    }) EXPECT_EQ(GetComplexItemName(c.english, "ItemInfo_Main"), c.shown);

    Table("fr", "ItemInfo_Main", {{"ItemInfo_Sword", "Épée"}, {"ItemInfo_of_Fire", "de feu"}, {"ItemInfo_Tome_of_Ice", "Tome de glace"}, {"ItemInfo_Fine_Ring", "Alliance"},
        {"ItemInfo_NamePrefix_Fine", "de choix"}, {"ItemInfo_NamePrefix_Superior", "supérieure"}, {"ItemInfo_NamePrefixPairFormat", "{0} et {1}"},
        {"ItemInfo_NameWithPrefixFormat", "{1} {0}"}, {"ItemInfo_NameWithPrefixAndSuffixFormat", "{1} {2}, {0}"}, {"ItemInfo_Staff", "No translation found"}});
    Open("fr");
    // In the first row the prefixes are joined to "supérieure et de choix", which is {0}; Épée is
    // {1} and "de feu" is {2}, and the format puts them in French order. Without a prefix, base
    // and suffix are simply joined by a space. The entry for Staff reads like a failure but is
    // shown like any other text.
    for (const Case& c : {
        Case{"Fine Superior Sword of Fire", "Épée de feu, supérieure et de choix"},
        Case{"Fine Sword", "Épée de choix"},
        Case{"Sword of Fire", "Épée de feu"},
        Case{"Fine Tome of Ice", "Tome de glace de choix"},         // a base with an entry of its own is not taken apart
        Case{"Fine Ring", "Alliance"},                              // neither is a whole name with one
        Case{"Staff", "No translation found"},
    }) EXPECT_EQ(GetComplexItemName(c.english, "ItemInfo_Main"), c.shown);
}

TEST_F(LookupTest, ShopsAskBeforeTheySell) {
    // Known kinds are put in the plural, Staff as Staves, and empty ones are left out before the
    // commas and the "and" are set. The lower-case staff and Ore below are not among them and stay
    // as they are.
    const std::string kinds = GetSellTypeList({"Sword", "Axe", "", "Bow", "Staff"});
    EXPECT_EQ(GetSellQuestion(kinds, true, true), "Sell all Swords, Axes, Bows, and Staves, excluding magical, that this Vendor accepts?");
    EXPECT_EQ(GetSellQuestion(GetSellTypeList({"staff", "Ore"}), false, false), "Sell all staff and Ore?");
    EXPECT_EQ(GetSellTypeList({"", " "}), "");
}

TEST_F(LookupTest, ABadPlaceholderNeverBreaksALine) {
    // SellAll_Format asks for {1} but is given one value, and badTime asks for {4} although the
    // four values are 0 to 3. Together with the open brace and {9} that makes the four warnings
    // counted below, each with the English text in place of the entry.
    Table("fr", "UI_Main", {{"SellAll_Format", "Vendre {1}?"}, {"time", "Jours {0}\\nHeures {1}"}, {"badTime", "{4}"}, {"Recipe_PotionOf", "Potion {"}});
    Table("fr", "MessageQueue_Main", {{"AttackHit", "{9}"}, {"Fled", "{0} s'est enfui"}});
    Open("fr");
    const MessageQueuer& messages = stage.Add<MessageQueuer>();
    using enum MessageQueuer::MessageType;
    Ref<RecipeList> recipe = New<RecipeList>();
    recipe->recipeName = "Speed";

    EXPECT_EQ(GetSellQuestion("Ore", false, false), "Sell all Ore?");
    EXPECT_EQ(GetLocalizedTime("badTime", 1, 2, 3, 4), "Days: 1\nHours: 2\nMinutes: 3\nSeconds: 4");
    EXPECT_EQ(GetRecipeName(recipe), "Potion of Speed");
    EXPECT_EQ(messages.GetMessage(AttackHit, "Brak", "", "Goblin", "7"), "<color=#fff4c2>Brak</color> attacked <color=#fff4c2>Goblin</color> and hit for 7.");
    EXPECT_EQ(log.warnings.size(), 4u) << "the log says which entries are wrong";

    // The entry uses two of the four values; leaving some out is no error.
    EXPECT_EQ(GetLocalizedTime("time", 1, 2, 3, 4), "Jours 1\nHeures 2") << "a written line end is one";
    EXPECT_EQ(messages.GetMessage(Fled, "Brak", "", "", ""), "<color=#fff4c2>Brak</color> s'est enfui");
    // An empty name gets no colour tags, so the sentence begins with the space that would follow
    // it.
    EXPECT_EQ(messages.GetMessage(Mastered, "", "Kick", "", ""), " has mastered <color=#AFFBFF>Kick</color>");
}

TEST_F(LookupTest, MagicWordsAreTranslatedSyllableBySyllable) {
    struct Case { const char *english, *shown, *translated; };
    // The parts around a hyphen or apostrophe each get a capital, and Ð shows that this holds
    // beyond A to Z. Carzzz stays whole although Car has an entry, because the rest is no known
    // syllable. FUNDAS becomes lower case and is translated as one word.
    const std::vector<Case> cases{
        {"car-donis", "Car-Donis", "Kar-Ðonis"},
        {"MARTURIN",  "Marturin",  "Marturin"},
        {"So'quas",   "So'Quas",   "So'Quas"},
        {"Soquas",    "Soquas",    "Soquas"},
        {"Carzzz",    "Carzzz",    "Carzzz"},
        {"unlearned", "unlearned", "unlearned"},
        {"FUNDAS",    "fundas",    "fondas"},
    };
    // The same words are run before and after French is opened: first the English spelling, then
    // the translated one.
    for (const Case& c : cases) EXPECT_EQ(GetMagicWord(c.english), c.shown);
    Table("fr", "LoreNotes_Main", {{"MagicWord_Prefix_Car", "Kar"}, {"MagicWord_Suffix_donis", "ðonis"}, {"MagicWord_Fundas", "fondas"}});
    Open("fr");
    for (const Case& c : cases) EXPECT_EQ(GetMagicWord(c.english), c.translated);

    // Case, full-width letters, outer blanks and the sign between the syllables make no
    // difference, so this equals Kar-Ðonis. A different letter does, as z for ð shows, and a blank
    // matches nothing, not even another blank.
    EXPECT_TRUE(MatchesMagicWord(" ＫＡＲðonis", "car-donis"));
    EXPECT_TRUE(MatchesMagicWord("car·donis", "Car-Donis")) << "the English word works too";
    EXPECT_FALSE(MatchesMagicWord("karzonis", "car-donis"));
    EXPECT_FALSE(MatchesMagicWord(" ", " "));
}

} // namespace
