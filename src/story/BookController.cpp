#include "story/BookController.h"
#include "platform/NotBuilt.h"
#include "platform/Sprite.h"
#include "story/DialogueGraph.h"

DESCRIBE(BookController);

void BookController::DialogueButtonSetup(bool) { notBuilt("BookController::DialogueButtonSetup"); }
void BookController::OpenBook(Handle<Object>, const Ref<DialogueGraph>&, const Ref<Sprite>&, bool) { notBuilt("BookController::OpenBook"); }
void BookController::CloseBook() { notBuilt("BookController::CloseBook"); }
void BookController::TranscribeBook() { notBuilt("BookController::TranscribeBook"); }
void BookController::TranscribeBookReverse() { notBuilt("BookController::TranscribeBookReverse"); }
