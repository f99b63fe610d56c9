/*
 * Writes a dialogue or a note as plain text into a file named after its speaker or item.
 * OutPutCharacterSpeechToFile picks the name and the source; for a dialogue, Transcript walks the
 * graph by really stepping through it, so dialogue.current moves along and has to be set back
 * before another option is tried.
 */
#include "core/GameVariables.h"
#include "platform/Files.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "story/DialogueGraph.h"

// Names are free text, and a file's name must not lead out of its folder.
static std::string FileNameFor(std::string name) {
    // Compared as unsigned, because a byte above 127 may be negative as a plain char and would
    // then count as a control character. With both loops "../x" first becomes ".._x" and then
    // "___x".
    for (char& c : name) if (static_cast<unsigned char>(c) < ' ' || c == 127 || c == '/' || c == '\\' || c == ':') c = '_';
    for (std::size_t at; (at = name.find("..")) != name.npos;) name.replace(at, 2, "__");
    return name + ".txt";
}

static void WriteLines(std::string& text, const DialogueNode& speech, std::string_view before, std::string_view after) {
    if (!speech.whatIHaveToSay) return;
    for (const std::string& line : speech.whatIHaveToSay) text.append(before).append(line).append(after);
}

// What follows on each option, and on the options after that unless they lead back.
static void WriteBranches(std::string& text, DialogueGraph& dialogue, const Ref<DialogueNode>& from) {
    // Goes two steps deep and no further, so a dialogue that runs in circles still comes to an
    // end.
    for (int i = 0; i < from->options.Count(); ++i) {
        dialogue.current = from;
        from->Step(i);
        const Ref<DialogueNode> answer = dialogue.current;
        text += "\nNodeName: " + from->options[i]->text + "\n\n";
        WriteLines(text, *answer, "-   ", "\n");

        for (int j = 0; j < answer->options.Count(); ++j) {
            dialogue.current = answer;
            answer->Step(j);
            if (dialogue.current->nodeName == answer->nodeName) continue;
            text += "\nNodeName2: \n";
            WriteLines(text, *dialogue.current, "Text2: \n\"   ", "\"\n");
        }
    }
}

static std::string Transcript(DialogueGraph& dialogue) {
    std::string text;
    dialogue.current = dialogue.startingNode;
    WriteLines(text, *dialogue.startingNode, "Text: \n\"   ", "\"\n");
    WriteBranches(text, dialogue, dialogue.startingNode);
    // Of the keywords node just the branches are written, not its own lines.
    if (dialogue.keywordsNode) {
        dialogue.current = dialogue.keywordsNode;
        WriteBranches(text, dialogue, dialogue.keywordsNode);
    }
    return text;
}

void GameVariables::OutPutCharacterSpeechToFile(Handle<EntityStats> thisEntity, Ref<ItemBase> thisItem, Handle<TextGraphic> thisText, Ref<DialogueGraph> myDialogue) {
    // "Mara Venn" gives "Mara", and a name without a space is taken whole. Without an entity there
    // must be an item, and without a text there must be a dialogue.
    const std::string name = thisEntity ? thisEntity->displayName.substr(0, thisEntity->displayName.find(' ')) : "Item - " + thisItem->identifiedName;
    const std::string text = thisText ? thisText->text : Transcript(*myDialogue);

    const Files::Path folder = Files::DataFolder() / "Dialogues";
    Files::MakeFolder(folder);
    if (const Files::Result written = Files::Write(folder / FileNameFor(name), "\n\n" + text + "\n"); !written) Log::Warning("What is said was not written: ", written.whyNot);
}
