#pragma once
#include "platform/Component.h"

// Makes the magic words of a game. Texts name them by their index; which word that is, each game decides for itself when such
// a text is first read.
class MagicWordGenerator : public Component {
    DESCRIBED(MagicWordGenerator)
    FIELD(List<std::string>, prefixWord);       // syllables to begin and to end with: at first all that can be translated
    FIELD(List<std::string>, suffixWord);

    MagicWordGenerator();
    void AddNewMagicWord(int newWordIndex);     // unless there is one
    List<std::string> GenerateMagicWordsList(); // ten, for no game
};
