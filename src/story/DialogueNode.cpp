#include "story/DialogueNode.h"

DESCRIBE(DialogueOption);
DESCRIBE(DialogueNode);
