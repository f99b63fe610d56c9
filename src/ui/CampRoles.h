#pragma once
#include "platform/Component.h"

// Who does what while the party camps.
class CampRoles : public virtual Component {
    DESCRIBED(CampRoles)
    void RemoveCampActor(std::string_view whichRoleToRemove);       // nobody is "Tender", "Watcher" or "MusicPlayer" any more, unless time flies
};
