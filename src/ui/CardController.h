#pragma once
#include "platform/Component.h"

class TextGraphic;

// The help cards: how everything is played, one thing to a card.
class CardController : public Component {
    DESCRIBED(CardController)
    NEEDED(Handle<TextGraphic>, titleText);
    NEEDED(Handle<TextGraphic>, cardText);
    FIELD(List<Handle<TextGraphic>>, allCards, newList);        // the names on their buttons

    void EnableCard();                              // whose button was pressed
    void Enabled() override;

private:
    void ShowCard(int card);
};
