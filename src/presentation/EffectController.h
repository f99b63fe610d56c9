#pragma once
#include "platform/Component.h"

// What is seen of something that works on a character: flames, frost, a coloured outline.
class EffectController : public Component {
    DESCRIBED(EffectController)
    enum class EffectType { None, Earth, Fire, Ice, Shock, Poison, Magic, Acid };
    NEEDED(Handle<class LayerPositionMatcher>, layerPositionMatcher);
    FIELD(Handle<class SwappedTextures>, swappedTextures);          // may be missing
    FIELD(Handle<class StatChange>, statChange);
    NEEDED(Handle<class SpriteRenderer>, entityOutlineRenderer);
    FIELD(EffectType, m_EffectType);
    FIELD(Color, effectColor);
    FIELD(bool, onPlayer);

    void SetEffectType(const std::string& effectName);              // "Ice" also draws the outline
    void AfterUpdate() override;                                    // the outline moves as its bearer does

    // Nobody asks for these.
    FIELD(Handle<class SpriteRenderer>, effectRenderer);
};
