#pragma once
#include "platform/Describe.h"
#include <source_location>

// A flag that takes the player's hands away. It keeps the line that raised it last: whoever forgets to give them back can be named.
struct Claim {
    bool isRaised = false;
    std::source_location by;
    Claim(bool isRaised = false, std::source_location by = std::source_location::current()) : isRaised(isRaised), by(by) {}
    operator bool() const { return isRaised; }
};
template <> struct TypeOf<Claim> { static constexpr FieldType type = describing::Plain<Claim>(Kind::Flag); };
