#pragma once
#include "platform/Component.h"

// The title menu; saving and loading; the records of the game in play.
class Database : public Component {
    DESCRIBED(Database)
};
