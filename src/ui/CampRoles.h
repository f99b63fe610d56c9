#pragma once
#include "platform/Component.h"

class Image;

// Who tends the wounded, keeps watch and plays music while the party camps. A duty is pressed, and then one of the heroes beside it;
// whoever takes it gives up the duty it had.
class CampRoles : public Component {
    DESCRIBED(CampRoles)
    NEEDED(Handle<Object>, playerButton);           // to be copied for each hero; its first child is the portrait, "2/Watch"
    FIELD(List<Handle<Image>>, faces, newList);     // of those who have the duties: aid, watch, music
    FIELD(List<Handle<Object>>, buttons, newList);  // of the duties

    void GeneratePlayerButtons(const std::string& duty);        // "Aid", "Watch" or "Music": the heroes who could take it; again: they go
    static void RemoveCampActor(std::string_view whichRoleToRemove);        // nobody is "Tender", "Watcher" or "MusicPlayer" any more, unless time flies
    void SetPlayerRole();                           // the hero that was pressed takes it, or lets it go
    void Update() override;
    void Disabled() override;

private:
    std::string open_;
};
