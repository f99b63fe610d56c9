/*
 * Shows the text of the inventory's current item and closes it again. OpenScroll teaches the
 * item's keyword, fills in magic words through MagicWordGenerator and may fire the note's trigger;
 * Update calls CloseScroll once the inventory is no longer shown.
 */
#include "story/NoteController.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/MagicWordGenerator.h"
#include "story/Topics.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/UIState.h"

DESCRIBE(NoteController, CloseScroll);

// "The word is @3." names the magic word of that number.
std::string NoteController::WithMagicWords(const std::string& text) {
    const std::vector<std::string_view> parts = Parts(text, '@');
    std::string whole(parts[0]);
    for (std::size_t i = 1; i < parts.size(); ++i) {
        // Only one digit counts: "The word is @3." splits into "The word is " and "3.", so word 3
        // is put in and "." follows; "@12" gives word 1 and then "2".
        const int number = parts[i].empty() ? -1 : parts[i][0] - '0';
        if (number < 0 || number > 9) { whole += parts[i]; continue; }
        // Makes the word first if there is none, or the lookup below would find the "unlearned"
        // mark.
        Saved().Get<MagicWordGenerator>()->AddNewMagicWord(number);
        whole += LocalizationHelper::GetMagicWord(Progress().magicWords[number]);
        whole += parts[i].substr(1);
    }
    return whole;
}

void NoteController::OpenScroll() {
    const Handle<Object> note = Shown().Bags().currentItem;
    ItemBase& item = *note->Get<ItemHolder>()->itemBase;
    Topics::LearnAll(item.keyword);
    displayText->text = WithMagicWords(LocalizationHelper::GetLoreNotes(item.prefabName, "LoreNotes_Main"));
    object.SetActive(true);
    Shown().FixCJKWrapping(displayText);
    const Handle<TriggerController> trigger = note->Get<TriggerController>();
    // The item's used flag still has its old value here, so the trigger goes off at the first
    // reading only; setting the flag earlier would stop that one too.
    if (item.activateTriggerOnRead && trigger && !item.used) trigger->TriggerInitiate();
    item.used = true;
}

void NoteController::CloseScroll() {
    if (!object.IsActiveInScene()) return;
    object.SetActive(false);
    if (Shown().displayInventory) Shown().Bags().SetUpInventoryButtons();
}

void NoteController::Update() { if (!UIState::IsShown(Shown().inventoryUIElements)) CloseScroll(); }
