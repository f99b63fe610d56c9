#pragma once
#include "platform/Component.h"

class QuestBase;

// A thing or place that is the goal of a step: reaching or pressing it is all that is asked for.
class QuestTrigger : public Component {
    DESCRIBED(QuestTrigger)
    FIELD(bool, enterExitTrigger);                  // a press does it
    FIELD(bool, locationalTrigger);                 // the firing of the trigger that carries it does it
    FIELD(std::string, questLink);                  // names of the quest and of its step
    FIELD(std::string, phaseLink);

    void LocationTrigger();                         // called when that trigger fires
    void OnMouseDown() override;

private:
    void Complete() const;
};
