#include "input/ButtonHighlighter.h"

DESCRIBE(ButtonHighlighter);
