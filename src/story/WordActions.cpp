#include "core/GameVariables.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementController.h"
#include "platform/NumberText.h"
#include "presentation/SoundNames.h"
#include "story/ActionFamily.h"
#include "story/AlertController.h"
#include "story/CharacterChatChooser.h"
#include "story/InputController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/KeystoneController.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"

// ---- What both carriers do

namespace {

InputController& Typed() { return *Shown().inputScroll->Get<InputController>(); }

// Flags of the progress, by their names. A name that is none changes nothing.
void SetFlag(const std::string& name, bool value) { if (bool* flag = FieldOf<bool>(Progress(), name)) *flag = value; }

// A counter is a text, "name/count". One is meant as soon as the name is a part of it; without any there is none.
struct Counter {
    std::string* text = nullptr;
    int count = 0;
    bool isBroken = false;                                  // it stays as it is
    explicit Counter(const std::string& name) {
        const List<std::string>& all = Progress().numberCounters;
        for (int i = 0; i < all.Count() && !text; ++i) if (all[i].find(name) != std::string::npos) text = &all[i];
        if (!text) return;
        const std::vector<std::string_view> parts = Parts(*text);
        const std::optional<int> number = parts.size() > 1 ? ReadWhole(parts[1]) : std::nullopt;
        isBroken = !number;
        count = number.value_or(0);
    }
    void Set(int newCount) const { *text = std::string(Parts(*text)[0]) + "/" + NumberText(newCount); }
};
void BeginCounter(const std::string& name, float count) { Progress().numberCounters.Add(name + "/" + NumberText(count)); }

} // namespace

// ---- Triggers

class WordTriggers : public TriggerActions {
    DESCRIBED(WordTriggers, TriggerActions)

    // ---- What the player reads
    // inputName is the text, inputName2 its title. genericBool: with buttons at its sides, genericBool2: with the title,
    // genericBool3: with one that closes it.
    void OpenAlert() {
        const TriggerController& t = Trigger();
        const std::string text = LocalizationHelper::GetLocalizedStringOrFallback("PopUps_Main", t.inputName, t.inputName);
        Shown().alertController->OpenAlert(text, t.amount, t.genericBool, t.inputName2, t.genericBool2, t.genericBool3,
            false, nullptr, true);
    }
    void Remark() { Variables().WarnParty(Trigger().inputName); }           // over the leader
    void TitlePopUp() { if (Scene().withinFirstSecond) TitlePopUpAlways(); }
    void TitlePopUpAlways() { Scene().AnimateSceneFromHere(Trigger().inputName); }
    void ChooseChatter() {                                  // members remark on the spot that this trigger is
        const Handle<CharacterChatChooser> spot = Trigger().object.Get<CharacterChatChooser>();
        if (spot) spot->ChooseChatters(Trigger().listOfStrings, Trigger().inputInt);
    }

    // ---- Flags and counters
    void SetBool() { SetFlag(Trigger().inputName, Trigger().genericBool); }
    void CheckBool() {
        const bool* flag = FieldOf<bool>(Progress(), Trigger().inputName);
        if (flag && *flag == Trigger().genericBool) Trigger().Complete();
    }
    void AddNonGoldCounter() {                              // what was typed last
        const Counter counter(Trigger().inputName);
        if (counter.isBroken) return;
        if (counter.text) counter.Set(std::clamp(counter.count, 0, 999999) + int(HalfEven(Typed().inputNum)));
        else BeginCounter(Trigger().inputName, Typed().inputNum);
        CheckCounter();
    }
    void CheckCounter() {                                   // whether it has come to the first of listOfInts
        TriggerController& t = Trigger();
        const Counter counter(t.inputName);
        if (!counter.text || counter.isBroken || counter.count < t.listOfInts[0]) return;
        if (t.invokeSecondaryFunction != "AddNonGoldCounter") t.SendAMessage(t.invokeSecondaryFunction);
        t.activateOtherTrigger = true;
        t.Complete();
    }
    void AddCounterForLater() { if (!Counter(Trigger().inputName).text) BeginCounter(Trigger().inputName, float(Trigger().inputInt)); }

    // ---- What the player types
    void ResetInput() { Typed().inputEntry.clear(); }
    void ChangeInputNumber() {
        TriggerController& t = Trigger();
        Typed().inputNum = float(t.inputInt);
        t.SendAMessage(t.invokeSecondaryFunction);
        if (t.inputName == "SentinelWingsOpen") Tracker::ST->achievementController->TestAchivement("ACH_ACTIVATE_ALL_ANGELS");
    }
    // Whether it is inputName, or the magic word of number inputInt once the party has learned that; 9999 is none.
    void TestInputEntry() {
        const TriggerController& t = Trigger();
        std::string magicWord;
        if (t.inputInt != 9999) {
            const List<std::string>& words = Progress().magicWords;
            if (!words || t.inputInt < 0 || t.inputInt >= words.Count()) return;
            magicWord = words[t.inputInt];
            if (LocalizationHelper::NormalizeMagicWord(magicWord) == "unlearned") return;
        }
        const std::string& typed = Typed().inputEntry;
        if (!LocalizationHelper::MatchesMagicWord(typed, magicWord) && !LocalizationHelper::MatchesMagicWord(typed, t.inputName)) return;
        Typed().isHeard = true;
        if (t.secretLink && t.secretLink->gateLink) Trigger().SendAMessage("OpenSecretDoor");
        if (t.secretLink && !t.secretLink->thisSecret->found) t.secretLink->SecretFound();
        t.SetOthers(true);
    }
};
DESCRIBE(WordTriggers, OpenAlert, Remark, TitlePopUp, TitlePopUpAlways, ChooseChatter, SetBool, CheckBool, AddNonGoldCounter, CheckCounter,
         AddCounterForLater, ResetInput, ChangeInputNumber, TestInputEntry);

// ---- Invokers

class WordInvokers : public InvokerActions {
    DESCRIBED(WordInvokers, InvokerActions)

    // ---- What the player reads
    void OpenAlert() {                                      // genericBool: with buttons at its sides, genericBool2: with the title
        const Invoker& a = Action();
        Shown().alertController->OpenAlert(a.entityName + a.otherName, a.amount, a.genericBool, a.substituteName, a.genericBool2, false,
            false, nullptr, true);
        Done();
    }
    void PopUpEffect() {
        const Invoker& a = Action();
        PopUp{.text = a.substituteName, .over = a.entities[int(a.amount)], .color = a.invokeColor,
            .delay = 0.375f, .isAboveMenus = false}.Show();
    }
    void OpenInput() {                                      // a number
        Typed().OpenInput(Action().otherName, false, {}, "makeInt", 0, false);
        Done();
    }

    // ---- Flags and counters
    void SetBool() {
        SetFlag(Action().otherName, Action().genericBool);
        Done();
    }
    void LearnMagicWord() {                                 // one that is the same in every game; indexNum is its place among the others
        if (Action().indexNum < Progress().magicWords.Count()) Progress().magicWords[Action().indexNum] = Action().otherName;
        Progress().whisperEnabled = true;
        Done();
    }
    void SetFinalCodexKey() {                               // the ninth keystone is a page of the codex
        Keystones::Wake(8);
        Keystones::Tell();
    }
    void AddCounter() {                                     // the party gives as much gold as was typed last
        const float gold = std::max(Typed().inputNum, 0.f);
        const Counter counter(Action().otherName);
        if (gold > float(Party().goldCoins)) return Variables().WarnParty("Not enough gold!");
        if (counter.isBroken) return;
        if (counter.text) counter.Set(counter.count + int(HalfEven(gold)));
        else BeginCounter(Action().otherName, gold);
        if (gold > 0) {
            Sounds().Play(Cues::wordIsGained);
            Party().goldCoins -= int(gold);
            const std::string sum = NumberText(counter.text ? counter.count + int(gold) : int(gold));
            Variables().ShowOverTopText(LocalizationHelper::GetPopUpMessage("GoldSoFar", "{0} gold so far", {sum}), {1, 0.8f, 0.35f, 1}, 3);
        }
        Done();
    }
};
DESCRIBE(WordInvokers, OpenAlert, PopUpEffect, OpenInput, SetBool, LearnMagicWord, SetFinalCodexKey, AddCounter);
