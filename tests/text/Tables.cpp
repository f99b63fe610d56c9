/*
 * Compares the translation tables with the English texts, which partly stand in a table and partly
 * in the game's content. The TextsOf functions walk through talks, quests, prefabs and scenes and
 * return maps from key to English text. The main test looks up each translated key in the English
 * table and then in those maps, compares the placeholders and lists what is lacking. The other
 * tests look after the names of things, the words that teach topics and the templates of messages.
 */
#include "tests/text/Translations.h"
#include "combat/TraitHolder.h"
#include "core/GameVariables.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "exploration/LoadNewArea.h"
#include "platform/NumberText.h"
#include "rules/AttributeNames.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/Things.h"
#include "story/CharacterChatChooser.h"
#include "story/CommentController.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "story/TriggerController.h"
#include "tests/Stage.h"
#include "text/KeywordAliasHighlighter.h"
#include "text/LocalizationHelper.h"
#include "text/LocalizedUIText.h"
#include "text/MessageQueuer.h"
#include "tutorial/TutorialObject.h"
#include "ui/TooltipController.h"
#include "world/SceneController.h"
#include <filesystem>
#include <fstream>
#include <set>

namespace {

// TranslationsFitTheEnglishTexts goes through these names alone, so a new table is checked only
// once it stands here. English must have each of them, while another language may lack one and is
// then merely listed.
constexpr const char* tables[] = {
    "UI_Main", "PopUps_Main", "Skills_Main", "ItemInfo_Main", "ItemNotes_Main", "EntityNames_Main", "Quests_Main", "Tutorial_Main", "Dialogue_Main", "Books_Main",
    "Cutscenes_Main", "Keyword_Main", "KeywordAliases_Main", "LoreNotes_Main", "Plaque_Main", "Chatter_Main", "Achievements_Main", "Tooltips_Main", "MessageQueue_Main",
};

// The numbers of its placeholders; none if it cannot be composed.
std::optional<std::set<int>> PlaceholdersOf(const std::string& text) {
    std::vector<Insert> inserts;
    // Each insert is a marker followed by its own number, so the composed text tells which ones
    // were used: a text with the placeholders 0 and 2 gives the set {0, 2}. One digit is read back
    // after the marker, so 0 to 9 is as far as this goes.
    for (int i = 0; i < 10; ++i) inserts.push_back("\x01" + std::to_string(i));
    const Composed composed = Compose(text, inserts);
    // No result is something else than an empty set: a text without placeholders gives the empty
    // set, and the two compare as different.
    if (!composed) return {};
    std::set<int> numbers;
    // A set forgets order and repetition, so a translation may use 1 before 0, or 0 twice, and
    // still fit.
    for (std::size_t at = composed.text.find('\x01'); at != composed.text.npos; at = composed.text.find('\x01', at + 1)) numbers.insert(composed.text[at + 1] - '0');
    return numbers;
}

// What people say and what quests are about stands in their own files, in English.
std::map<std::string, std::string> TextsOfStory() {
    using namespace LocalizationHelper;
    std::map<std::string, std::string> texts;
    for (const std::string& path : Content::Paths("talks")) {
        const Ref<DialogueGraph> talk = Content::Load<DialogueGraph>(path);
        // In conversations the answers are topics, and what the story asks itself: only the topics are seen.
        bool isConversation = false;
        // The whole talk is searched before a text is taken, because the node called "topics" may
        // come after others whose answers depend on it. The cast is unchecked: the nodes of a talk
        // have to be DialogueNodes.
        for (const Ref<GraphNode>& node : talk->nodes) isConversation |= static_cast<DialogueNode&>(*node).nodeName == "topics";
        for (const Ref<GraphNode>& node : talk->nodes) {
            const DialogueNode& speech = static_cast<DialogueNode&>(*node);
            const std::string key = SanitizeKeyPart(talk->name) + "_" + SanitizeKeyPart(speech.nodeName) + "_";
            // A line is known by talk, node and position, so the second line of a node ends in
            // "_1". A line put in before others shifts the keys of those that follow.
            for (int i = 0; i < speech.whatIHaveToSay.Count(); ++i) texts[key + std::to_string(i)] = speech.whatIHaveToSay[i];
            // Outside conversations an answer is known by its own words alone, in a conversation
            // by "Keyword_" and its words. Answers that read alike share one entry, wherever they
            // are given.
            if (!isConversation || speech.nodeName == "topics")
                for (const Ref<DialogueOption>& answer : speech.options) texts[(isConversation ? "Keyword_" : "") + SanitizeKeyPart(answer->text)] = answer->text;
        }
    }
    for (const Ref<QuestBase>& quest : Content::Template("Prefabs/Game/quests")->Get<QuestHolder>()->myQuests) {
        // The English names are part of the keys. Renaming a quest changes the keys of its phases
        // too, and rows under the old name no longer find their English text here.
        const std::string key = "Quests_" + SanitizeKeyPart(quest->questName);
        texts[key + "_Name"] = quest->questName;
        texts[key + "_Description"] = quest->description;
        for (const Ref<QuestPhaseBase>& step : quest->phases) {
            const std::string ofStep = key + "_Phase_" + SanitizeKeyPart(step->phaseName);
            texts[ofStep + "_Name"] = step->phaseName;
            texts[ofStep + "_Description"] = step->description;
            texts[ofStep + "_Details"] = step->phaseDetails;
        }
    }
    return texts;
}

// So does what labels say, and what everybody and every place is called.
std::map<std::string, std::string> TextsOfNames() {
    // The English words are mostly their own key here, neither prefixed nor sanitized, so a person
    // and a place of the same name share one entry.
    std::map<std::string, std::string> texts;
    for (const char* folder : {"Prefabs/Monsters", "Prefabs/Townsfolk", "Prefabs/Characters"}) for (const Handle<Object>& one : Content::Templates(folder))
        if (const Handle<EntityStats> body = one->Get<EntityStats>()) texts[body->displayName] = body->displayName;
    World::Apart([&] {
        // A label without a fallback text counts as saying its key. Labels are read from the start
        // menu alone, which is why the loop below leaves that scene out.
        for (const Handle<Object>& root : Content::BuildScene("menu_start")) for (const Handle<LocalizedUIText>& label : root->GetAll<LocalizedUIText>(true))
            texts[label->localizationKey] = label->fallbackText.empty() ? label->localizationKey : label->fallbackText;
    });
    for (const std::string& place : Content::SceneNames()) if (place != "menu_start" && !SceneController::IsBattlefield(place)) World::Apart([&] {
        for (const Handle<Object>& root : Content::BuildScene(place)) {
            // A place without a title or an inn leaves an entry with an empty key and an empty
            // text. It does no harm to the list, which passes over records without text.
            for (const Handle<SceneController>& scene : root->GetAll<SceneController>(true)) for (const std::string& text : {scene->sceneTitle, scene->innText}) texts[text] = text;
            for (const Handle<LoadNewArea>& way : root->GetAll<LoadNewArea>(true)) texts[way->question] = way->question;
        }
    });
    return texts;
}

// What hints and lessons say, and what heroes remark, stands where it is said.
std::map<std::string, std::string> TextsOfPlaces() {
    using LocalizationHelper::SanitizeKeyPart;
    std::map<std::string, std::string> texts;
    for (const std::string& place : Content::SceneNames()) World::Apart([&] {
        // The place is part of these keys, so objects of one name in two scenes keep their own
        // texts. Hints use the whole path of their object, lessons and remarks only its name. The
        // words of a trigger are the exception: they are their own key, whatever the place.
        const std::string key = SanitizeKeyPart(place) + "_";
        for (const Handle<Object>& root : Content::BuildScene(place)) {
            for (const Handle<TooltipController>& hint : root->GetAll<TooltipController>(true))
                texts["Tooltip_" + key + SanitizeKeyPart(LocalizationHelper::GetGameObjectPath(hint->object))] = hint->tooltipNote;
            for (const Handle<TutorialObject>& step : root->GetAll<TutorialObject>(true)) {
                const std::string ofStep = key + SanitizeKeyPart(step->object.name);
                texts[ofStep + "_dialogue"] = step->dialogue;
                texts[ofStep + "_android"] = step->androidDialogue;
                texts[ofStep + "_controller"] = step->controllerDialogue;
            }
            // What a trigger passes on counts as text only if the function it calls is one of
            // these two.
            for (const Handle<TriggerController>& trigger : root->GetAll<TriggerController>(true))
                if (trigger->invokeFunction == "Remark" || trigger->invokeFunction == "OpenAlert") texts[trigger->inputName] = trigger->inputName;
            // The ending "_0" stands for the first of the feelings, the only one taken here. An
            // entry without feelings has to be skipped before that index is used.
            for (const Handle<CharacterChatChooser>& spot : root->GetAll<CharacterChatChooser>(true)) for (const Ref<CharacaterText>& remark : spot->characterList->characterList)
                if (!remark->myFeelings.IsEmpty()) texts[key + SanitizeKeyPart(spot->object.name) + "_" + NameOf(remark->m_CharacterChoice) + "_0"] = remark->myFeelings[0];
        }
    });
    // Hero, character and reason make up the key. If one hero has two remarks for the same pair,
    // the later one stays in the map.
    for (const Handle<Object>& hero : Content::Templates("Prefabs/Characters")) if (const Handle<CommentController> all = hero->Get<CommentController>()) for (const Ref<CommentBase>& remark : all->myComments)
        texts["Comment_" + hero->name + "_" + NameOf(remark->m_CharacterChoice) + "_" + NameOf(remark->m_ReacReason)] = remark->reaction;
    return texts;
}

// What one can do stands in the records of skills and traits, in English. Monsters bring their own.
std::map<std::string, std::string> TextsOfSkills() {
    using LocalizationHelper::SanitizeKeyPart;
    std::map<std::string, std::string> texts;
    // Any list will do whose records have the four fields read here, so one lambda serves skills,
    // abilities and spells. The kind in the key keeps a skill and a spell of the same name apart.
    const auto add = [&](const char* kind, const auto& records) {
        for (const auto& skill : records) {
            const std::string key = "Skills_" + std::string(kind) + "_" + SanitizeKeyPart(skill->skillName);
            texts[key + "_Text"] = skill->skill_Text;
            texts[key + "_Description"] = skill->skill_Description;
            texts[key + "_Detail"] = skill->skill_Detail;
        }
    };
    const auto addTraits = [&](const List<Ref<TraitBase>>& traits) {
        for (const Ref<TraitBase>& trait : traits) {
            // The first name that is not empty decides, in this order. A trait without an
            // actualName, with the assignmentIdentifier "Stout" and the displayName "Sturdy", gets
            // keys that begin with "Skills_Trait_Stout", though its shown name is "Sturdy".
            const std::string& name = !trait->actualName.empty() ? trait->actualName : !trait->assignmentIdentifier.empty() ? trait->assignmentIdentifier : trait->displayName;
            const std::string key = "Skills_Trait_" + SanitizeKeyPart(name);
            texts[key + "_DisplayName"] = trait->displayName;
            texts[key + "_Info"] = trait->traitInfo;
            texts[key + "_Detail"] = trait->traitDetail;
        }
    };
    // Several prefabs may hold a record of the same name. Each writes to the same key, and the one
    // read last stays.
    for (const Handle<Object>& one : Content::Templates("Prefabs")) {
        if (const Handle<SkillsHolder> all = one->Get<SkillsHolder>()) {
            add("Skill", all->mySkills);
            add("Ability", all->myAbilities);
            add("Spell", all->mySpells);
            addTraits(all->myTraits);
        }
        if (const Handle<TraitHolder> kinds = one->Get<TraitHolder>()) for (const auto& traits : {kinds->typeTraits, kinds->bodyTraits, kinds->speciesTraits}) addTraits(traits);
    }
    return texts;
}

// Without a row of its own, a thing has an English name in every language.
TEST(Tables, ThingsCanBeNamedInEveryLanguage) {
    Stage stage;
    Content::Open(contentFolder);
    Content::Complaints();
    const Locales::Table& table = *Locales::LoadTable("ItemInfo_Main", Locales::All().front());
    const std::map<std::string, std::string> names(table.begin(), table.end());
    for (const Handle<Object>& thing : Content::Templates("Prefabs/Items")) {
        const Handle<ItemHolder> holder = thing->Get<ItemHolder>();
        if (!holder || Things::IsBlank(thing)) continue;
        // An empty name passes, so a thing may do with one of the two.
        for (const std::string& name : {holder->itemBase->identifiedName, holder->itemBase->unidentifiedName})
            EXPECT_TRUE(name.empty() || names.contains("ItemInfo_" + LocalizationHelper::SanitizeKeyPart(name))) << name;
    }
    // Endings have "of_" in their key: an ending and a thing that read alike need two rows.
    for (const Ref<AttributeNames>& bonus : Content::Template("Prefabs/Game/items")->Get<GameVariables>()->attributeNames)
        for (const std::string& ending : bonus->progressiveNames)
            EXPECT_TRUE(names.contains("ItemInfo_of_" + LocalizationHelper::SanitizeKeyPart(ending))) << ending;
}

// What is missing in a translation appears in English: it is listed beside the tests, in "untranslated.txt", and no fault.
TEST(Tables, TranslationsFitTheEnglishTexts) {
    Stage stage;
    Content::Open(contentFolder);
    // The result is dropped on purpose. What was complained about before must not count in the
    // comparison that ends this test.
    Content::Complaints();
    const std::map<std::string, std::string> story = TextsOfStory(), skills = TextsOfSkills(), names = TextsOfNames(), places = TextsOfPlaces();
    std::map<std::string, std::set<std::string>> translated;                    // by language
    // The link leads to the running program, so the list lands in its folder whatever the working
    // directory is. This needs the /proc of Linux. Opening the stream empties the list of the run
    // before.
    std::ofstream list(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "untranslated.txt");
    const Locales::Locale& english = Locales::All().front();
    ASSERT_EQ(english.code, "en");
    // With too few languages the loops below would find little to compare and pass all the same.
    ASSERT_GE(Locales::All().size(), 3u);
    for (const char* name : tables) {
        const Locales::Table* source = Locales::LoadTable(name, english);
        ASSERT_TRUE(source) << name;
        const std::map<std::string, std::string> texts(source->begin(), source->end());
        // English takes part as well: its own rows are checked for doubles and empty texts, and
        // its keys are needed for the last list.
        for (const Locales::Locale& locale : Locales::All()) {
            SCOPED_TRACE(locale.code + "/" + name);
            const Locales::Table* table = Locales::LoadTable(name, locale);
            if (!table) { list << locale.code << " has no " << name << "\n"; continue; }
            std::set<std::string> keys;
            for (const auto& [key, text] : *table) {
                // The second part of what insert returns is false if the key was there already.
                // The copy in texts could not tell, since a map keeps one entry for a key.
                EXPECT_TRUE(keys.insert(key).second) << key << " stands there twice";
                EXPECT_FALSE(text.empty()) << key;
                // The English table goes before the content, so a row there decides if both know
                // the key. The skills come last and also stand in for "nowhere": a key that none
                // of the maps has is searched in them in vain and reported below.
                const auto& home = texts.contains(key) ? texts : story.contains(key) ? story : names.contains(key) ? names : places.contains(key) ? places : skills;
                const auto original = home.find(key);
                // An English text that can't be composed is not compared. If it can, a translation
                // that can't be composed fails, because no result differs from any set.
                if (original == home.end()) ADD_FAILURE() << key << " is unknown in English";
                else if (const auto placeholders = PlaceholdersOf(original->second)) EXPECT_EQ(PlaceholdersOf(text), placeholders) << key;
            }
            for (const auto& [key, text] : texts) if (!keys.contains(key)) list << locale.code << "/" << name << " lacks " << key << ": " << text << "\n";
            // Merging moves the keys out of the set, so it has to come after the loop above, which
            // still asks for them.
            translated[locale.code].merge(keys);
        }
    }
    // These texts have no table of their own to be missed in, so they are compared with the keys a
    // language has in any of its tables. What an English table holds was dealt with above and is
    // left out, as are empty texts.
    for (const auto* records : {&story, &skills, &names, &places})
        for (const auto& [code, keys] : translated)
            for (const auto& [key, text] : *records)
                if (code != english.code && !text.empty() && !keys.contains(key) && !translated[english.code].contains(key)) list << code << " lacks " << key << ": " << text << "\n";
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>());
}

// A topic is learned by hearing its word: a translation that says it in other words would keep it from the player.
TEST(Tables, TopicsAreTaughtInEveryLanguage) {
    using namespace LocalizationHelper;
    Stage stage;
    Content::Open(contentFolder);
    for (const Locales::Locale& locale : Locales::All()) {
        // This comes before the lookups, since they are not told a language and go by the selected
        // one. Only Highlight is handed the code.
        Locales::Select(locale);
        const auto keyword = [](const std::string& word) { return GetKeyword(word, "Keyword_Main"); };
        const auto aliases = [](const std::string& word) { return GetLocalizedStringOrFallback("KeywordAliases_Main", "Keyword_" + SanitizeKeyPart(word), ""); };
        for (const std::string& path : Content::Paths("talks")) {
            const Ref<DialogueGraph> talk = Content::Load<DialogueGraph>(path);
            for (const Ref<GraphNode>& node : talk->nodes) {
                const DialogueNode& speech = static_cast<DialogueNode&>(*node);
                // The list may be absent as well as empty, and is tested for that first.
                if (!speech.highlightWords || speech.highlightWords.IsEmpty()) continue;
                std::vector<std::string> words;
                for (const std::string& word : speech.highlightWords) words.push_back(word);
                // One set is filled from all lines of the node and from both tables, and judged
                // only afterwards: it is enough if a word is heard once, anywhere in the node.
                std::set<std::string> found;
                for (int line = 0; line < speech.whatIHaveToSay.Count(); ++line)
                    for (const char* table : {"Dialogue_Main", "Books_Main"}) KeywordAliasHighlighter::Highlight(GetDialogueLine(talk, As<DialogueNode>(node), line, table, ""), words, keyword, aliases, locale.code, found);
                for (const std::string& word : words) EXPECT_TRUE(found.contains(word)) << locale.code << ": " << path << ", " << speech.nodeName << " does not say " << word;
            }
        }
    }
    // The selection outlasts the test, so the first language is put back. The checks above are
    // expectations and not assertions, so this line is reached even if a word is missing.
    Locales::Select(Locales::All().front());
}

TEST(Tables, EveryMessageHasItsTemplate) {
    Content::Open(contentFolder);
    // The kinds are counted up by number, so AllHeroesDefeated has to remain the last one and the
    // values must have no gaps. A kind added after it would not be checked.
    for (int kind = 0; kind <= int(MessageQueuer::MessageType::AllHeroesDefeated); ++kind)
        EXPECT_TRUE(Locales::Entry("MessageQueue_Main", NameOf(MessageQueuer::MessageType(kind)))) << kind;
}

} // namespace
