#include "story/QuestListener.h"

DESCRIBE(QuestListener);
