#include "input/ButtonHighlighter.h"
#include "platform/Graphic.h"
#include "platform/NotBuilt.h"

DESCRIBE(ButtonHighlighter);

void ButtonHighlighter::AdaptToObjectSize(Handle<Object>, bool) { notBuilt("ButtonHighlighter::AdaptToObjectSize"); }
