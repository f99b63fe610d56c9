#pragma once
#include "platform/Component.h"

// Hands achievements to the platform of a phone.
class SocialController : public Component {
    DESCRIBED(SocialController)
};
