/*
 * Carries out what the player picks from a drop-down list of actions: choosing a spell or an item,
 * digging, speaking a magic word, or casting again. ActionOption first resets the list and lets
 * the world go on, and only then asks whether anything may open, so a refusal leaves neither the
 * list nor the world waiting. Whisper opens a prompt for typing, and SpokenWords adds a button for
 * each learnt word when that prompt is there for speaking.
 */
#include "ui/ActionMenu.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "input/UIJoystickController.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Clip.h"
#include "platform/Content.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "exploration/PartyController.h"
#include "story/InputController.h"
#include "text/LocalizationHelper.h"
#include "ui/Asked.h"
#include "ui/PickList.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

DESCRIBE(ActionMenu, ActionOption);
DESCRIBE(SpokenWords);

// The values are compared with the index of the chosen option, so their order must be that of the
// list: 0 is UseSpell, 4 is CastAgain.
enum Command { UseSpell, UseItem, DigHere, Speak, CastAgain };

void ActionMenu::ActionOption() {
    Dropdown& menu = *Get<Dropdown>();
    const int choice = menu.value;
    // One past the last option means that none is chosen, so the same action can be picked again.
    // The choice has to be read before this.
    menu.SetValueQuietly(menu.options.Count());
    UIState& shown = Shown();
    // The list is closed: the sticks come back with the guide, which closes now, and the world goes on.
    Tracker::ST->uiJoystickController->dropDownOpen = false;
    shown.SetWorldSpeed();
    if (!MayOpen(false, {Asked::Notice})) return;
    // A lesson's step with completesOnPointer compares this with what it points at, so using the
    // menu can complete it.
    Variables().tutorialObject = object;
    if (choice == UseSpell || choice == UseItem) Sounds().Play(Cues::spellsOpen, 0.5f);
    switch (choice) {
        case UseSpell: return shown.pickList->ShowSpells();
        case UseItem: return shown.pickList->ShowItems();
        case DigHere: return Dig();
        case Speak: return Whisper();
        case CastAgain: return Tracker::ST->spellDetails->RepeatSpell();
        default: return;
    }
}

// ---- Digging

// Opens what lies buried under the leader. Where nothing does, one dig in a hundred turns something up.
static bool DigUp() {
    AbilityDetails& talents = *Tracker::ST->abilityDetails;
    // Both are called before either result is tested, so finding a stash does not keep a toggle
    // from being looked for.
    const bool hasStash = talents.CheckForBuriedStash(), hasToggle = talents.CheckForBuriedToggle();
    if (!hasStash && !hasToggle && Party().allCharacterStats[0]->modDigChance + float(Random::Whole(0, 100)) < 1) {
        talents.CreateBuriedStash(Leader().object.Position(), talents.GenerateBuriedStashName());
        Shown().Run(talents.CheckForStashDelayed());
    }
    // Only the toggle is reported, because Dig then leaves no hole behind.
    return hasToggle;
}

void ActionMenu::Dig() const {
    if (!Belongings::Find("Shovel")) return Variables().WarnParty("Digging takes a shovel");
    Log::Line("Use Shovel");
    const std::string& ground = Leader().myEntityController->surfaceType;
    const bool isToggle = DigUp();
    SoundController& sounds = Sounds();
    if (ground == "wood") sounds.Play(digsWood);
    else if (ground == "stone" || ground == "carpet") sounds.Play(digsStone);
    else if (!digsSoft.IsEmpty()) sounds.Play(digsSoft[Random::Whole(0, digsSoft.Count())]);
    if (isToggle) return;
    // Carpet shares the hole of stone, as it shares its sound. A ground without a template simply
    // gets no hole.
    const Handle<Object> spot = Content::Template("Prefabs/Effects/dig_spot_" + (ground == "carpet" ? "stone" : ground) + "_1-1");
    if (spot) spot->Copy(Leader().object.Position() - Vec3(0, 0.4f))->SetActive(true);
}

// ---- Magic words

void ActionMenu::Whisper() const {
    UIState& shown = Shown();
    if (Camps() || !shown.inputScroll) return;
    shown.DisableButtons();
    Show(shown.tooltipButton, false);
    InputController& prompt = *shown.inputScroll->Get<InputController>();
    prompt.OpenInput(LocalizationHelper::Say("Speak"), false, {}, "speak", 0, false);
    Interface::Select(prompt.inputField->object);
    prompt.inputField->Activate();
    Sounds().Play(Cues::listOpens);
}

void SpokenWords::Enabled() {
    // The old buttons go before the purpose is tested, so that no words are left under a prompt
    // that asks for something else.
    for (const Handle<Object>& old : words->Children()) old->Destroy();
    const Handle<InputController> prompt = Get<InputController>();
    if (!prompt || prompt->purpose != InputController::Purpose::Speak || !Tracker::ST || !Variables().myVariables) return;
    for (const std::string& word : Progress().magicWords) {
        // This entry marks a word the player does not have yet, so it gets no button.
        if (word == "unlearned") continue;
        const Handle<Object> button = wordButton->Copy(words);
        // The button is named after the stored word, while its label shows the text that
        // LocalizationHelper gives for it.
        button->name = word;
        button->Child(0)->Get<TextGraphic>()->text = LocalizationHelper::GetMagicWord(word);
        button->SetActive(true);
    }
}
