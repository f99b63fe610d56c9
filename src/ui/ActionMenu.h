#pragma once
#include "platform/Component.h"

class Clip;

// What the party can do with its hands: the list on the button of the field.
class ActionMenu : public Component {
    DESCRIBED(ActionMenu)
    FIELD(List<Ref<Clip>>, digsSoft, newList);      // in earth
    FIELD(Ref<Clip>, digsWood);
    FIELD(Ref<Clip>, digsStone);

    void ActionOption();                            // what was chosen; it rests at the value behind its last command

private:
    void Dig() const;
    void Whisper() const;
};

// The magic words that the party has learned, under the window in which it speaks them.
class SpokenWords : public Component {
    DESCRIBED(SpokenWords)
    NEEDED(Handle<Object>, words);
    NEEDED(Handle<Object>, wordButton);             // to be copied
    void Enabled() override;
};
