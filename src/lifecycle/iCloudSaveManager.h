#pragma once
#include "platform/Component.h"

// Copies saved games to a phone's cloud and back.
class iCloudSaveManager : public Component {
    DESCRIBED(iCloudSaveManager)
};
