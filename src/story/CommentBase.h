#pragma once
#include "platform/Describe.h"

// A remark of one hero about another.
class CommentBase : public Record {
    DESCRIBED(CommentBase)
    enum class CharacterChoice { Reziri, Zezu, Veriviv, Vevura, Voduraze, Duvivizir, Zudero, Rezuzov, Varur, Divaza };
    enum class ReacReason { Leader, Rear, Join, Dismiss, Res };

    FIELD(std::string, myTag);                  // "hero/reason"
    FIELD(CharacterChoice, m_CharacterChoice);  // whom it is about
    FIELD(ReacReason, m_ReacReason);            // when it is made
    FIELD(std::string, reaction);               // the words
    FIELD(bool, hasBeenUsed);                   // once is enough
    FIELD(std::string, ownerName);              // who makes it

    void GenerateTag() { myTag = NameOf(m_CharacterChoice) + "/" + NameOf(m_ReacReason); }
};
