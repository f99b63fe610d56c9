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

    void EnableCard();                              // whose button was pressed
    void TellAbout(const Object& button) override;
    void Enabled() override;

private:
    void ShowCard(int card);
};
