/*
 * Remembers the names already told, and warns only when one is new.
 */
#include "platform/NotBuilt.h"
#include "platform/Log.h"
#include <set>

void notBuilt(const char* operation) {
    static std::set<std::string> told;
    if (told.insert(operation).second) Log::Warning("not built yet: ", operation);
}
