/*
 * Puts magic words together from a list of prefixes and one of suffixes, which the constructor
 * fills from LocalizationHelper. AddNewMagicWord stores a word for one index in the game's
 * progress and remembers its syllables there, so that Draw can avoid them next time.
 * GenerateMagicWordsList makes words without touching that progress.
 */
#include "story/MagicWordGenerator.h"
#include "core/GFText.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "text/LocalizationHelper.h"

DESCRIBE(MagicWordGenerator);

MagicWordGenerator::MagicWordGenerator() {
    prefixWord = newList;
    suffixWord = newList;
    for (std::string_view syllable : LocalizationHelper::magicWordPrefixes) prefixWord.Add(std::string(syllable));
    for (std::string_view syllable : LocalizationHelper::magicWordSuffixes) suffixWord.Add(std::string(syllable));
}

// One that is not in use yet. When all are, they come again.
static std::string Draw(const List<std::string>& syllables, const List<std::string>& used) {
    // RemoveIf works on a copy, since the caller's syllables must stay whole for later draws.
    List<std::string> choice = syllables.Copy();
    choice.RemoveIf([&](const std::string& syllable) { return used.Contains(syllable); });
    if (choice.IsEmpty()) choice = syllables;
    return choice[Random::Whole(0, choice.Count())];
}

void MagicWordGenerator::AddNewMagicWord(int newWordIndex) {
    VariableBase& game = Progress();
    Log::Line("Attempting to make magic word at: ", newWordIndex);
    game.whisperEnabled = true;                     // whoever has been told a word can say it
    // An index that has its word keeps it, so a text reads the same each time.
    if (game.magicWords[newWordIndex] != "unlearned") return;
    for (List<std::string>* used : {&game.usedPrefix, &game.usedSuffix}) if (!*used) *used = newList;

    const std::string prefix = Draw(prefixWord, game.usedPrefix);
    std::string suffix = Draw(suffixWord, game.usedSuffix);
    // With "Ab" and "ra" the result is "Abra", "Ab-Ra" or "Ab'Ra": only a visible joiner gives the
    // suffix a capital.
    const std::string joiner = std::array{"", "-", "'"}[std::size_t(Random::Whole(0, 3))];
    if (!joiner.empty()) suffix = GF::FirstCharToUpper(suffix);
    game.usedPrefix.Add(prefix);
    game.usedSuffix.Add(suffix);
    game.magicWords[newWordIndex] = prefix + joiner + suffix;
    Log::Line("Added Magic Word: ", game.magicWords[newWordIndex]);
}

List<std::string> MagicWordGenerator::GenerateMagicWordsList() {
    const List<std::string> words(newList), used(newList);
    for (int i = 0; i < 10; ++i) {
        // Both draws share one used list, so a syllable that stands in both lists is held back
        // from either once it is taken.
        const std::string prefix = Draw(prefixWord, used), suffix = Draw(suffixWord, used);
        used.Add(prefix);
        used.Add(suffix);
        words.Add(prefix + suffix);
    }
    return words;
}
