#include "story/BookController.h"
#include "platform/NotBuilt.h"

DESCRIBE(BookController);

void BookController::DialogueButtonSetup(bool) { notBuilt("BookController::DialogueButtonSetup"); }
