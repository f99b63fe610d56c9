#pragma once
#include "platform/Component.h"

class DialogueGraph;
class EntityStats;
class ItemBase;
class TextGraphic;

// For writers: what people say and what books and notes tell, in text files to read outside the game.
class GameVariablesExport : public virtual Component {
    DESCRIBED(GameVariablesExport)

    // Replaces the file of this speaker or else of this item, in the folder "Dialogues" among the player's files. Speakers with
    // the same first name share one. A note has its text, everything else its dialogue, which is left where the reading ended.
    void OutPutCharacterSpeechToFile(Handle<EntityStats> thisEntity, Ref<ItemBase> thisItem, Handle<TextGraphic> thisText, Ref<DialogueGraph> myDialogue);
};
