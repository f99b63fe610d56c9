#pragma once
#include <vector>

class ClassInfo;

// All described classes that are of a kind, but not the kind itself: so anybody may add one without telling anybody else.
std::vector<const ClassInfo*> ClassesOf(const ClassInfo& kind);
