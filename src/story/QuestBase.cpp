#include "story/QuestBase.h"

DESCRIBE(QuestPhaseBase);
DESCRIBE(QuestBase);
