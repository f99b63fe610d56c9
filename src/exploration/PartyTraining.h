#pragma once
#include "exploration/PartyMonsters.h"

class KioskBase;

// Heroes who stay behind at a post to train one skill or spell while the party travels on.
class PartyTraining : public PartyMonsters {
    DESCRIBED(PartyTraining, PartyMonsters)
    // Whose picture was pressed makes room for a newcomer, comes into the battle, or trains at the present post: whichever the
    // panel was opened for.
    void AssignCharacterToKiosk(Handle<Object> picture);

    // How long the training lasts until the next level
    void SetNeededForSkill(const std::vector<std::string>& nameParts, const Handle<EntityStats>& stats) const;
    void AdvanceNeededForSkill(const Ref<HeroBase>& hero, KioskBase& post, bool isSkill) const;

private:
    void Train(const std::vector<std::string>& nameParts, EntityStats& stats);
    void BeginLesson(const std::vector<std::string>& nameParts, EntityStats& stats) const;
    void EndChoice();
};
