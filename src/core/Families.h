#pragma once
#include <string>

class ClassInfo;
class Component;
class Object;

// Abilities, traits and scripted actions are families: classes of one kind in a source file each, found by the names of the
// operations that they describe. Whoever adds one tells nobody else.
namespace Families {

bool Has(const ClassInfo& kind, const std::string& operation);

// The member of the kind that has the operation, on that object, which gets it if need be. None: no family has it.
Component* Find(const ClassInfo& kind, Object& host, const std::string& operation);

} // namespace Families
