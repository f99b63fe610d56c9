/*
 * Makes magic words with the generator and checks the list saved with the game: a word once made
 * stays, beginnings differ while there are enough of them, and each word passes through the
 * translation unchanged.
 */
#include "platform/Random.h"
#include "story/MagicWordGenerator.h"
#include "tests/Game.h"
#include "text/LocalizationHelper.h"
#include <set>

namespace {

TEST(MagicWords, EveryGameHasItsOwn) {
    Game game;
    MagicWordGenerator& generator = *game.database.object.Add<MagicWordGenerator>();
    VariableBase& saved = *game.variables.myVariables;
    // A reference to the saved list, so it shows what the generator writes later.
    const List<std::string>& words = saved.magicWords = newList;
    for (int i = 0; i < 10; ++i) words.Add("unlearned");

    // The numbers queued here settle the next choice of syllables, which makes the word
    // predictable.
    Random::Next({0, 0, 2});
    generator.AddNewMagicWord(3);
    EXPECT_EQ(words[3], "Car'Donis");
    Random::Next({0, 0, 0});
    generator.AddNewMagicWord(0);
    EXPECT_EQ(words[0], "Mardonis") << "no two begin alike";
    // Asks again for places 0 and 3, which already have their words.
    for (int i = 0; i < 10; ++i) generator.AddNewMagicWord(i);
    EXPECT_EQ(words[3], "Car'Donis") << "it stays what it is";

    for (const std::string& word : words) EXPECT_EQ(LocalizationHelper::GetMagicWord(word), word) << "every syllable can be translated";
    std::set<std::string> beginnings;
    for (const std::string& prefix : saved.usedPrefix) beginnings.insert(prefix);
    EXPECT_EQ(beginnings.size(), 10u);
}

TEST(MagicWords, SyllablesComeAgainWhenAllAreUsed) {
    Game game;
    MagicWordGenerator& generator = *game.database.object.Add<MagicWordGenerator>();
    // With one beginning for two words, the second has to use it again.
    generator.prefixWord = {"Yok"};
    game.variables.myVariables->magicWords = {"unlearned", "unlearned"};
    for (int i = 0; i < 2; ++i) {
        generator.AddNewMagicWord(i);
        EXPECT_TRUE(game.variables.myVariables->magicWords[i].starts_with("Yok"));
    }
    EXPECT_EQ(generator.GenerateMagicWordsList().Count(), 10);
}

} // namespace
