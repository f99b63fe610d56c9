#include "presentation/EffectController.h"
#include "platform/SpriteRenderer.h"
#include "presentation/LayerPositionMatcher.h"
#include "presentation/SwappedTextures.h"
#include "rules/StatChange.h"

DESCRIBE(EffectController);

void EffectController::SetEffectType(const std::string& effectName) {
    if (const auto type = ValueOf<EffectType>(effectName)) m_EffectType = *type;
    if (effectName == "Ice") SetEnabled(true);
}
