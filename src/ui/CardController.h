#pragma once
#include "input/Teller.h"
#include "platform/Component.h"

class TextGraphic;

// The help cards: how everything is played, one thing to a card.
class CardController : public Component, public Teller {
    DESCRIBED(CardController)
    NEEDED(Handle<TextGraphic>, titleText);
    NEEDED(Handle<TextGraphic>, cardText);
    FIELD(List<Handle<TextGraphic>>, allCards, newList);        // the names on their buttons

    NEEDED(Handle<Object>, signs);                              // only that card has them on which they are explained
    NEEDED(Handle<Object>, markKnowledge);                      // one child for each mark that a plaque explains: what stands for an unknown one, and its picture
    NEEDED(Handle<Object>, runeKnowledge);

    void EnableCard();                              // whose button was pressed
    void TellAbout(const Object& button) override;
    void Enabled() override;

    void CheckMarkAndRuneKnowledge() const;

private:
    void ShowCard(int card);
};
