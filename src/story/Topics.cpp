/*
 * Keeps the saved dictionary of topic words and clears away what was waiting for a word. A new
 * word plays the book's sound, tests the achievement and has the scene's creatures check their
 * words again.
 */
#include "story/Topics.h"
#include "core/HeroBase.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "presentation/SoundController.h"
#include "story/BookController.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

void Topics::AskAgain() {
    for (const List<Handle<EntityController>>& all : {Scene().allEntities, Scene().allTownsfolk})
        for (const Handle<EntityController>& creature : all) if (creature) creature->wordsChecked = false;
}

void Topics::Learn(const std::string& word) {
    Log::Line("Adding ", word, " to Dictionary");
    const Database& saved = Saved();
    if (!saved._knownTopicWords.Contains(word)) {
        saved._knownTopicWords.Add(word);
        const Handle<BookController> book = Shown().bookController;
        if (book && book->learns) Sounds().Play(book->learns);
        Tracker::ST->achievementController->TestAchivement("ACH_LEARN_ALL_TOPIC_WORDS");
        AskAgain();
    }
    const List<Handle<EntityController>>& members = Party().allCharacterControllers;
    // Runs for known words too. Heroes and members share an index; a hero beyond the members still
    // loses the unmet word, but has no alert to remove.
    for (int i = 0; i < saved._heroBase.Count(); ++i) {
        const HeroBase& hero = *saved._heroBase[i];
        if (!hero.unmetKeywords || !hero.unmetKeywords.Contains(word)) continue;
        hero.unmetKeywords.RemoveIf([&](const std::string& unmet) { return unmet == word; });
        if (i < members.Count() && members[i]->actionAlert) members[i]->actionAlert->Destroy();
    }
}

void Topics::LearnAll(std::string_view words) {
    for (const std::string_view word : Parts(words)) if (!word.empty()) Learn(std::string(word));
}

std::string Topics::CheckWordForVariants(const std::string& word, std::string_view wanted) {
    // Otherwise an empty word, asked against "s", would come back as "s".
    if (word.empty()) return word;
    // "fogs" with "fog" wanted passes the first test, "fog" with "fogs" wanted the second; both
    // give the wanted form.
    if (word.substr(0, word.size() - 1) == wanted || word + "s" == wanted) return std::string(wanted);
    return word;
}
