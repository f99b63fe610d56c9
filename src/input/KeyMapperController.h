#pragma once
#include "platform/Component.h"
#include "platform/Keys.h"

// The player's keys, and the pad as it is in this frame.
class KeyMapperController : public Component {
    DESCRIBED(KeyMapperController)
    FIELD(bool, isMapping);                         // the player is choosing keys
    FIELD(KeyCode, upKey, KeyCode::W);
    FIELD(KeyCode, downKey, KeyCode::S);
    FIELD(KeyCode, leftKey, KeyCode::A);
    FIELD(KeyCode, rightKey, KeyCode::D);
    FIELD(KeyCode, mapKey, KeyCode::M);
    FIELD(KeyCode, inventoryKey, KeyCode::I);
    FIELD(KeyCode, questsKey, KeyCode::J);
    FIELD(KeyCode, repeatSpellKey, KeyCode::R);
    FIELD(KeyCode, stealthKey, KeyCode::H);
    FIELD(KeyCode, torchKey, KeyCode::T);
    FIELD(KeyCode, talentKey, KeyCode::G);
    FIELD(KeyCode, campKey, KeyCode::C);
    FIELD(KeyCode, searchKey, KeyCode::F);
    FIELD(KeyCode, actionKey, KeyCode::Q);
    FIELD(KeyCode, loreKey, KeyCode::L);
};
