/*
 * Works out who says the present line, dresses the scroll for that speaker and writes the words
 * letter by letter. SetUpSpeaker is the way in: it picks the text box, then finds the speaker in
 * the world, then sets the portrait, and last starts AnimateText. The order counts, because
 * portrait and voice read speakerObj and thisEC, and the writing goes into displayText. The
 * routine shares interruptTyping and closeScroll with the rest of the controller and looks at them
 * between letters, so a line can be cut short at any point.
 */
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "platform/Meanwhile.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Unicode.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "story/DialogueGraph.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// Values of charInt: up to 98 it is a place in _heroBaseCollection, 100 has neither name nor
// portrait, and 999 takes a painted portrait even if the speaker stands in the scene. Above 98,
// names come from the speech itself.
static constexpr int narrator = 100, onlyPortrait = 999, lastHero = 98;

// ---- Who speaks

void ScrollController::CheckSpeakerBoxSize() {
    const bool isTold = Speech().characterInt == narrator;
    displayText = isTold ? displayTextNoSpeaker : displayTextSpeaker;
    displayTextSpeaker->object.SetActive(!isTold);
    displayTextNoSpeaker->object.SetActive(isTold);
}

// The latest match counts: creatures before townsfolk, those before members.
Handle<Object> ScrollController::GetSpeaker() {
    const std::string& name = Speech().trueSpeaker;
    speakerObj = {};
    for (const Handle<Object>& member : Party().partyMembers) if (member->name == name) speakerObj = member;
    // An empty name would be found inside every creature's name, and the last creature would
    // become the speaker.
    if (const Handle<ContainerDataHandler> containers = Scene().containerDataHandler; containers && !name.empty()) {
        for (const Handle<Object>& person : containers->townsfolkContainerTransform->Children())
            if (person->name == name) speakerObj = person;
        for (const Handle<Object>& creature : containers->entityContainerTransform->Children())
            if (creature->name.find(name) != std::string::npos) speakerObj = creature;
    }
    // Null when nobody was found; the portrait then comes from the painted sheets and the voice
    // from the speech.
    thisEC = speakerObj ? speakerObj->Get<EntityController>() : nullptr;
    return speakerObj;
}

static Ref<Sprite> FirstPicture(const std::string& name) {
    // "farmer_1-1" is painted in "farmer_1_atlas_1", whose first picture is "…_0".
    const std::string sheet = "Characters/" + name.substr(0, name.find('-')) + "_atlas_1";
    const Ref<Sprite> first = Content::Load<Sprite>(sheet + "_0");
    return first ? first : Content::Load<Sprite>(sheet);
}

Ref<Sprite> ScrollController::Portrait() const {
    const DialogueNode& speech = Speech();
    const List<Ref<HeroBase>>& heroes = Saved()._heroBaseCollection;
    const std::string name = charInt <= lastHero && charInt < heroes.Count() ? heroes[charInt]->originalName : speech.trueSpeaker;
    // A speaker present in the world lends its own first sprite; the sheets serve only when there
    // is none, or for 999.
    if (charInt != onlyPortrait && thisEC && !thisEC->mySprites.IsEmpty()) return thisEC->mySprites[0];
    const Ref<Sprite> painted = FirstPicture(name);
    return painted ? painted : FirstPicture(speech.trueSpeaker);
}

void ScrollController::SetUpSpeaker() {
    Log::Line("Setting Up Speaker");
    if (speakerPointer) speakerPointer->Destroy();
    CheckSpeakerBoxSize();
    GetSpeaker();
    ShowSpeaker(charInt != narrator && !doNotShowScroll);
    // Must follow CheckSpeakerBoxSize, which has just switched one of the boxes on.
    if (doNotShowScroll) displayText->object.SetActive(false);
    if (charInt != narrator) {
        speakerImage->sprite = Portrait();
        const float size = speakerObj ? speakerObj->Get<EntityStats>()->iconSize : 0;
        // A negative width mirrors the portrait, so it faces the same way as the figure in the
        // world.
        const bool isTurned = thisEC && thisEC->mySpriteRenderer && thisEC->mySpriteRenderer->flipX;
        speakerImage->object.SetLocalScale(speakerObj ? Vec3{isTurned ? -size : size, size, 1} : Speech().speakerSize);
    }
    if (!closeScroll && currentDialogueNum < Speech().whatIHaveToSay.Count()) Run(AnimateText());
}

// ---- The words

static std::string PresentName(const std::string& hero) {
    const Ref<HeroBase> known = Parser::GetHeroBase(Saved()._heroBaseCollection, hero);
    return known ? known->ShownName() : "";
}

std::string ScrollController::WithNames(std::string line) const {
    const DialogueNode& speech = Speech();
    const std::string& meant = speech.referencedCharacterName.empty() ? speech.NIPreferencedName : speech.referencedCharacterName;
    if (meant.empty()) return line;
    const std::string name = PresentName(meant);
    // Going on behind the inserted name keeps an @ within it from being replaced again. With
    // "Ann", "Hi @, @!" is changed at 3, searched on from 6 and changed again at 8. An empty name
    // just removes the sign.
    for (std::size_t at = 0; (at = line.find('@', at)) != line.npos; at += name.size()) line.replace(at, 1, name);
    return line;
}

std::string ScrollController::SpeakerName() const {
    const DialogueNode& speech = Speech();
    if (charInt == narrator) return "";
    if (charInt <= lastHero) {
        const List<Ref<HeroBase>>& heroes = Saved()._heroBaseCollection;
        return charInt < heroes.Count() ? heroes[charInt]->ShownName() : "";
    }
    if (!speech.displaySpeaker.empty()) return LocalizationHelper::GetEntityNames(speech.displaySpeaker, "EntityNames_Main");
    return PresentName(speech.trueSpeaker);
}

void ScrollController::PlayVoice(int sound, float volume) const {
    SoundController& sounds = Sounds();
    sounds.Play(sounds.dialogueSounds, sound, volume);
}

static std::string Coloured(const char* color, const std::string& text) {
    return text.empty() ? "" : Log::Joined("<color=", color, ">", text, "</color>");
}

Routine ScrollController::AnimateText() {
    if (alreadyRunning) co_return;
    const Meanwhile works(*this, &ScrollController::alreadyRunning), writes(*this, &ScrollController::animatingText);
    interruptTyping = false;
    // Held for the whole routine, so the waits below cannot swap the node under it.
    const Ref<DialogueNode> speech = currentDialogue->current;
    const std::string line = WithNames(LocalizationHelper::GetDialogueLine(currentDialogue, speech, currentDialogueNum, "Cutscenes_Main", ""));
    displayText->text.clear();
    if (currentDialogueNum == 0 && speech->delay > 0) co_await Seconds(speech->delay);
    if (speech->playDialogueSound) PlayVoice(speech->soundIndexToPlay, 0.25f);

    const std::string name = SpeakerName(), code = Locales::Selected().code;
    const std::string prefix = name.empty() ? "" : name + (code.starts_with("zh") || code.starts_with("ja") ? ":" : ": ");
    displayText->text = Coloured("#003954", prefix) + Coloured(charInt == narrator ? "#002972" : "#323232", line);
    FixCJKWrapping();
    if (speech->instantTyping) interruptTyping = true;

    // The whole line takes its place at once, so that no word jumps into the next row while it is written.
    bool isVoiced = false;
    // Colour tags are not counted: after "Ann: " this is 5, and the first letter of the line makes
    // it 6.
    int written = Unicode::Count(prefix);
    for (std::size_t at = 0; at < line.size() && !interruptTyping;) {
        const char32_t letter = Unicode::Next(line, at);
        displayText->shownLetters = ++written;
        const double rest = letter == ',' ? 0.45 : letter == '.' || letter == '!' ? 0.25 : 0;
        // Every other letter sounds, and a pause starts the alternation afresh: in "ab,cd" a and c
        // are heard.
        isVoiced = !isVoiced && rest == 0;
        if (isVoiced && !speech->playDialogueSound) PlayVoice(thisEC ? thisEC->dialogueSoundIndex : speech->soundIndexToPlay, 0.15f);
        // With frames of 1/60 second a plain letter takes one frame, a comma 28 (0.4625 seconds).
        for (double waited = 0; waited < 0.0125 + rest && !interruptTyping && !closeScroll; waited += Time::realFrame) co_await NextFrame;
        if (closeScroll) break;
    }
    // Lifts the limit, so an interrupted line stands there whole. Answers are looked for only now,
    // and not at all when the scroll is closing.
    displayText->shownLetters = -1;
    if (closeScroll) displayText->text.clear();
    else CheckForOptions();
}

void ScrollController::FixCJKWrapping() { Shown().FixCJKWrapping(displayText); }
