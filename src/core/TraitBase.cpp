/*
 * Checks a trait's data by name: both operations must exist and assignmentIdentifier must fit a
 * known creature, character or body type. The answer is the first problem as a sentence, or an
 * empty string.
 */
#include "core/TraitBase.h"
#include "combat/FeatController.h"
#include "combat/TraitFamily.h"
#include "platform/Content.h"

DESCRIBE(TraitBase);

std::string TraitBase::Problem(const Object*) const {
    for (const std::string& operation : {invokeFunction, altInvokeFunction})
        if (!operation.empty() && !TraitFamily::Exists(operation)) return actualName + ": there is no trait operation " + operation;
    const std::string& kind = assignmentIdentifier;                         // of creature or body, or one creature alone
    // One match is enough; kind "X" passes if the template "Prefabs/Monsters/X_1-1" exists.
    const bool isMet = individualTrait || kind.empty() || Content::HasTemplate("Prefabs/Monsters/" + kind + "_1-1") || Content::HasTemplate("Prefabs/Characters/" + kind)
        || ValueOf<FeatController::CreatureType>(kind) || ValueOf<FeatController::BodyType>(kind);
    return isMet ? "" : actualName + ": nobody is a " + kind;
}
