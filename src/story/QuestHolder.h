#pragma once
#include "platform/Component.h"

class QuestBase;

// All quests that can be given.
class QuestHolder : public Component {
    DESCRIBED(QuestHolder)
    FIELD(List<Ref<QuestBase>>, myQuests, newList);

    // For content that names quests, also before a game runs. None: there is no such quest.
    static Ref<QuestBase> Catalogue(std::string_view questName);
};
