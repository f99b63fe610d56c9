#include "story/QuestHolder.h"
#include "story/QuestBase.h"

DESCRIBE(QuestHolder);
