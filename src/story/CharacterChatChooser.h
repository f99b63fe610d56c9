#pragma once
#include "platform/Component.h"
#include "story/CommentBase.h"

// What one hero has to say at a spot.
class CharacaterText : public Record {
    DESCRIBED(CharacaterText)
    using CharacterChoice = CommentBase::CharacterChoice;
    FIELD(CharacterChoice, m_CharacterChoice);
    FIELD(List<std::string>, myFeelings, newList);          // English; only the first is said
};

class CharacterList : public Record {
    DESCRIBED(CharacterList)
    FIELD(List<Ref<CharacaterText>>, characterList, newList);
};

// A spot at which members of the party make remarks.
class CharacterChatChooser : public Component {
    DESCRIBED(CharacterChatChooser)
    FIELD(Ref<CharacterList>, characterList, New<CharacterList>());
    FIELD(double, recheckTimer, -1);                        // when somebody last spoke here, in days of the world; -1: never
    FIELD(bool, randomChar);                                // not always the leader begins
    FIELD(List<Handle<CharacterChatChooser>>, linkedChatters, newList);     // spots that fall silent together with this one

    // Those named speak in this order. Without names, the leader or somebody speaks, and somebody else answers if more than one
    // may; each of them once in a game. Nobody speaks twice within a quarter of an hour.
    void ChooseChatters(const List<std::string>& orderToSpeak, int numOfChatters);

private:
    std::string LineOf(const std::string& hero) const;
};
