#pragma once
#include "platform/Describe.h"

// An info page that the player has seen, row by row. Its lists come with its first rows.
class InfoBase : public Record {
    DESCRIBED(InfoBase)
    FIELD(List<std::string>, pathOfSprites);    // "sheet_frame"
    FIELD(List<bool>, bools);                   // with the background picture
    FIELD(List<std::string>, strings);          // English
};
