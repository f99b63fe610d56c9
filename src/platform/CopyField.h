#pragma once
#include "platform/Describe.h"

// One field of a described thing for another's, found by their names. Lists and records are shared then. False: one of them has no
// such field, or it is of another type.
bool CopyField(const Described& from, std::string_view field, Described& to, std::string_view as);
inline bool CopyField(const Described& from, Described& to, std::string_view field) { return CopyField(from, field, to, field); }
