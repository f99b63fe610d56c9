#pragma once
#include "platform/Component.h"

class DialogueGraph;
class Sprite;

// The book in which conversations are held and books are read.
class BookController : public Component {
    DESCRIBED(BookController)
    FIELD(Handle<Object>, lastWordClicked);         // the topic asked about last
    FIELD(Handle<Object>, inviteButton);            // what else one may ask of a hero
    FIELD(Handle<Object>, renameButton);
    FIELD(Handle<Object>, dismissButton);
    void OpenBook(Handle<Object> speaker, const Ref<DialogueGraph>& dialogue, const Ref<Sprite>& speakerImage, bool isBook);
    void CloseBook();
    void TranscribeBook();                          // for writers: the editor's pages into the book
    void TranscribeBookReverse();                   // and back
    void DialogueButtonSetup(bool changeTarget);    // keys and pads reach its buttons
};
