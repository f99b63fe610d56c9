#include "story/DialogueGraph.h"

DESCRIBE(DialogueGraph);
