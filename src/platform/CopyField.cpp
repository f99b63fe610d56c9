/*
 * Finds both fields by name and copies through their common FieldType, with offsets counted from
 * the complete object that dynamic_cast to void gives.
 */
#include "platform/CopyField.h"

bool CopyField(const Described& from, std::string_view field, Described& to, std::string_view as) {
    const Field* source = from.Info().Find(field);
    const Field* goal = to.Info().Find(as);
    if (!source || !goal || source->type != goal->type) return false;
    source->type->copy(static_cast<const char*>(dynamic_cast<const void*>(&from)) + source->offset, static_cast<char*>(dynamic_cast<void*>(&to)) + goal->offset);
    return true;
}
