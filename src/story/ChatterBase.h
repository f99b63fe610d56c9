#pragma once
#include "platform/Describe.h"

// What has been said at one spot of banter.
class ChatterBase : public Record {
    DESCRIBED(ChatterBase)
    FIELD(std::string, chatName);           // no rule asks for it
    FIELD(List<std::string>, alreadySaid, newList); // no rule asks for it
};
