#pragma once
#include "platform/Component.h"

class QuestBase;

// All quests that can be given.
class QuestHolder : public Component {
    DESCRIBED(QuestHolder)
    FIELD(List<Ref<QuestBase>>, myQuests, newList);
};
