#pragma once
#include "platform/Describe.h"

// What has been said at one spot of banter.
class ChatterBase : public Record {
    DESCRIBED(ChatterBase)
    FIELD(std::string, chatName);           // saved, and read by nobody
    FIELD(List<std::string>, alreadySaid, newList); // saved, and read by nobody
};
