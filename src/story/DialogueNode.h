#pragma once
#include "platform/NodeGraph.h"

// An answer, a branch or a topic.
class DialogueOption : public Record {
    DESCRIBED(DialogueOption)
    FIELD(std::string, text);                           // English
    bool IsOffered() const;                             // now, by the next three
    FIELD(bool, hidden);
    FIELD(std::string, questPhaseCondition);            // shown once that phase is done; empty: always
    FIELD(std::string, itemCondition);                  // also shown while the party holds that item
    FIELD(bool, extendButton);
    FIELD(bool, affirmative);                           // how it is coloured
    FIELD(bool, negative);
    FIELD(bool, neutral, true);
    FIELD(bool, showInMainTopicArea, true);
    FIELD(bool, hasQuest);
    FIELD(bool, subInfoWord);
};

// One speech of a dialogue graph. Its ports are "enter", "exit" and one for each option: "options 0", "options 1" ...
class DialogueNode : public GraphNode {
    DESCRIBED(DialogueNode, GraphNode)
    FIELD(std::string, nodeName);                       // translations of its lines are found by it
    FIELD(List<std::string>, whatIHaveToSay);           // English, a click or a page each

    // Who speaks
    FIELD(int, characterInt, 99);                       // a hero by number; 99: trueSpeaker, 100: the narrator, 999: only a portrait, 9999: nobody, passed at once
    FIELD(int, dialogueCharInt, 99);
    FIELD(std::string, trueSpeaker);
    FIELD(std::string, displaySpeaker);
    FIELD(Vec3, speakerSize, Vec3{1.1f, 1.1f, 1});
    FIELD(std::string, referencedCharacterName);        // a member whose present name the lines mention
    FIELD(std::string, NIPreferencedName);              // the same for one who need not be there
    FIELD(bool, skipIfCharMissing);
    FIELD(bool, showCharacterIfJoined);

    // How it goes on
    FIELD(bool, clickableProgression, true);
    FIELD(bool, semiPauseTime, true);
    FIELD(bool, pauseTimeline, true);
    FIELD(float, inchTimeForward);                      // of the cutscene, after each click
    FIELD(bool, instantTyping);
    FIELD(bool, autoClose);
    FIELD(float, delay);
    FIELD(bool, playDialogueSound);
    FIELD(int, soundIndexToPlay);
    FIELD(bool, showInviteButton);
    FIELD(bool, attachedInvokeNode);
    FIELD(List<Ref<DialogueOption>>, options, newList);

    // What comes of it
    FIELD(List<std::string>, highlightWords, newList);
    FIELD(bool, subInfoWord);
    FIELD(List<std::string>, subInfoWords, newList);
    FIELD(List<std::string>, itemsToGive);
    FIELD(List<std::string>, giveOnSpeak);
    FIELD(List<std::string>, questsToAdd, newList);
    FIELD(List<std::string>, questsToCheck, newList);
    FIELD(List<std::string>, phasesToComplete, newList);
    FIELD(List<std::string>, boolsToCheck, newList);

    // Other ways on than the options, by their numbers
    static constexpr int wayOn = 99, nextChapter = 9991, wayBack = 9990;

    static std::string PortOf(int option) { return "options " + std::to_string(option); }

    // Leads the graph on from here, if it stands here: along an option by its place, or another way. Where nothing follows it
    // stays, and a talk in the scroll is over. An option that is not there changes nothing.
    void Step(int pathToTake);
    void OnEnter();                                     // the graph stands here now

    // Nobody asks for these.
    FIELD(bool, pauseTime);
};

// A fork in a talk: option 0 if the party's answer to the question is no, 1 if it is yes.
class BoolNode : public DialogueNode {
    DESCRIBED(BoolNode, DialogueNode)
    FIELD(std::string, invokeFunction);                 // an operation of the party
    std::string Problem(const Object* bearer) const override;
};

// Something that happens in a talk: whoever shows it fills an Invoker from these.
class InvokerNode : public DialogueNode {
    DESCRIBED(InvokerNode, DialogueNode)
    FIELD(std::string, invokeFunction);                 // the action
    FIELD(std::string, invokeString);
    FIELD(std::string, substituteName);
    FIELD(float, amount);
    FIELD(int, indexNum);
    FIELD(bool, invokeBool);
    FIELD(bool, invokeBool2);
    FIELD(bool, invokeBool3);
    FIELD(float, invokeDelay);
    FIELD(float, pauseDelay);                           // the scroll closes for so many seconds
    FIELD(List<std::string>, listOfThings, newList);

    // Lets a copy of the template invoker do it. The walker, which shows the dialogue, removes the copy when that is done.
    void Act(Component& walker, bool inScroll) const;
    std::string Problem(const Object* bearer) const override;
};
