#pragma once
#include "platform/Component.h"

// One deep copy under way. While it lasts, everything copied knows its twin, so that references find it without a search.
struct Copying {
    ~Copying();

    Object* Tree(const Object& source);             // the same objects and components, with their fields still empty
    void FillComponents();                          // takes over the values; call when the whole tree stands
    Record* Twin(Record& source);

private:
    void CopyFields(const ClassInfo& info, const void* from, void* to);
    void Renew(const FieldType& type, void* field); // gives a field its own lists, records and references
    std::vector<Mortal*> mortals_;
    std::vector<std::pair<Component*, Component*>> components_;
    std::vector<Record*> records_;
    std::vector<ListBody*> lists_;
};
