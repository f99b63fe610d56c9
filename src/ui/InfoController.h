#pragma once
#include "platform/Component.h"

class Image;
class InfoBase;
class Sprite;
class TextGraphic;

// Pages with pictures and short texts that the story shows once. The player can leaf through them again: they are part of the saved
// game, as UIController's place in them is.
class InfoController : public Component {
    DESCRIBED(InfoController)
    NEEDED(Handle<Object>, infoHolder);
    NEEDED(Handle<Object>, infoTemplate);           // a row, to be copied: frame, picture and text
    NEEDED(Handle<TextGraphic>, pageNumber);

    // A page of so many rows: "sheet_frame", whether it is framed, and what it says in English. The same page is kept only once.
    void CreateInfoBoxes(const List<std::string>& spritePaths, const List<bool>& framed, const List<std::string>& texts);
    void OpenFromMemory(int openIndex);             // the nearest one there is
    void CycleLeft();
    void CycleRight();
    bool IsEmpty() const;
};
