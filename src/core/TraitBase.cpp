#include "core/TraitBase.h"
#include "combat/TraitFamily.h"

DESCRIBE(TraitBase);

std::string TraitBase::Problem(const Object*) const {
    for (const std::string& operation : {invokeFunction, altInvokeFunction})
        if (!operation.empty() && !TraitFamily::Exists(operation)) return actualName + ": there is no trait operation " + operation;
    return {};
}
