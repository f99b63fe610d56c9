/*
 * Lets members of the party make remarks at a spot, one after the other. ChooseChatters first sees
 * whether the spot has been quiet long enough, then collects speakers with their lines, either in
 * the given order or from those standing. Talk then starts the remarks with pauses between them,
 * and gives up as soon as something else has taken over the chat.
 */
#include "story/CharacterChatChooser.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/Unicode.h"
#include "presentation/DayNightController.h"
#include "text/LocalizationHelper.h"

DESCRIBE(CharacaterText);
DESCRIBE(CharacterList);
DESCRIBE(CharacterChatChooser);

namespace {

struct Remark { std::string speaker, line; };

// Seconds until somebody else may speak. A long remark has to be typed, and read.
float PauseAfter(const std::string& line) { return Clamp(0.05f * float(Unicode::Count(line)), 2.f, 5.f); }

// One after the other. Whatever cuts a remark short, a battle, a tutorial or another remark, ends the talk.
Routine Talk(GameVariables& game, Handle<Object> spot, std::vector<Remark> remarks) {
    Routine last;
    float pause = 0;
    for (const Remark& remark : remarks) {
        if (last) {
            co_await Seconds(pause);
            if (!last.IsRunning() || !(game.chatIE == last)) co_return;
        }
        const int member = Parser::GetHeroIndex(remark.speaker);
        // Whoever is skipped leaves last and pause untouched, so the next speaker waits as if
        // nobody had been in between.
        if (member < 0 || remark.line.empty()) continue;        // not here, or lost for words
        game.StartChatter(member, remark.line, last ? 0 : 0.5f);
        last = game.chatIE;
        game.chatSpot = spot;
        // A line of 60 characters gives 3 seconds. One of 20 would give 1 and is raised to 2; one
        // of 200 would give 10 and is held at 5.
        pause = PauseAfter(remark.line);
    }
}

} // namespace

std::string CharacterChatChooser::LineOf(const std::string& hero) const {
    // If a hero has several entries with words, the last one counts. With none the line is empty,
    // and Talk passes over it.
    std::string english;
    for (const Ref<CharacaterText>& text : characterList->characterList)
        if (NameOf(text->m_CharacterChoice) == hero && !text->myFeelings.IsEmpty()) english = text->myFeelings[0];
    return english.empty() ? "" : LocalizationHelper::GetChatter(object.SceneName(), object.name, hero, 0, english);
}

void CharacterChatChooser::ChooseChatters(const List<std::string>& orderToSpeak, int numOfChatters) {
    const double now = Clock().globalTime;
    // The clock counts days, so 0.01 is a little over 14 minutes.
    if (now == recheckTimer || now - 0.01 < recheckTimer) return;
    // Set before anybody is chosen, so the wait also begins when nobody has anything left to say.
    recheckTimer = now;
    for (const Handle<CharacterChatChooser>& other : linkedChatters) if (other) other->recheckTimer = now;

    std::vector<Remark> remarks;
    if (orderToSpeak && !orderToSpeak.IsEmpty())
        for (const std::string& hero : orderToSpeak) remarks.push_back({hero, LineOf(hero)});
    else {
        const List<Handle<Object>> party = Party().Standing();
        // The party comes by again, and nobody says the same once more.
        const auto speak = [&](const std::string& hero) {
            const std::string said = Log::Joined("said at ", object.SceneName(), " ", object.name, " by ", hero);
            if (GF::GetNumberCounter(said) > 0) return;
            // Choosing a hero uses up the turn, even if there turns out to be no line.
            Progress().numberCounters.Add(said + "/1");
            remarks.push_back({hero, LineOf(hero)});
        };
        if (party.IsEmpty()) return;
        const int members = party.Count(), first = numOfChatters > 1 || randomChar ? Random::Whole(0, members) : 0;
        speak(party[first]->name);
        // The offset is at least 1 and less than the number of members, so the first speaker never
        // answers itself: with four members, first 3 and offset 2 give 5 % 4 = 1.
        if (members > 1 && numOfChatters > 1) speak(party[(first + Random::Whole(1, members)) % members]->name);
    }
    GameVariables& game = Variables();
    game.Run(Talk(game, object, std::move(remarks)));
}
