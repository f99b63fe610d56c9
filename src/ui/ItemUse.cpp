/*
 * Carries out what the player does with the chosen item: using it up, identifying it, reading it,
 * giving it away or destroying it. The methods share currentItem, the object that lies in a slot,
 * and currentItemBase, its record; after ConsumeItem or TrashItem has put a blank in the slot, the
 * record is read again so that both speak of the same thing. The hero concerned is the one in
 * characterStats of the UI. Destroying takes two steps, TrashPrep for the question and TrashItem
 * for the deed. Each change to the inventory is followed by fresh slots, card or bonuses, since
 * these do not follow the records by themselves.
 */
#include "ui/Bag.h"
#include "combat/CombatCycler.h"
#include "core/GFLookups.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserInventory.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/Goods.h"
#include "economy/Naming.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "input/Navigation.h"
#include "magic/SpellDetails.h"
#include "platform/Label.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemUseController.h"
#include "rules/Leveler.h"
#include "story/BookController.h"
#include "story/NoteController.h"
#include "story/Invoker.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "rules/Things.h"
#include "ui/UIController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

using namespace Things;

// ---- Using it up

static std::vector<std::string> Words(const std::string& name, char mark) {
    // The list starts with one empty word, so even an empty name gives a first and a last word,
    // and callers may read both without a check. Two marks side by side give an empty word between
    // them.
    std::vector<std::string> words(1);
    for (const char letter : name) if (letter == mark) words.emplace_back(); else words.back() += letter;
    return words;
}

// In a battle it is for the hero whose turn it is, and works at once.
void Bag::ConsumeItemProxy() {
    UIController& shown = UI();
    const Handle<Object> button = Interface::Selected();
    const std::vector<std::string> words = Words(button ? button->name : "", '/');
    // "12/Potion/2" means place 12 and hero 2; what stands between is not looked at. A name
    // without a mark would serve as place and hero at once, so fewer than two words are refused
    // below, before the place is used as an index.
    const std::optional<int> place = ReadWhole(words[0]), hero = ReadWhole(words.back());
    PartyController& party = Party();
    if (words.size() < 2 || !place || *place < 0 || *place >= party.inventoryHolder->ChildCount()) return;
    currentItem = party.inventoryHolder->Child(*place);
    currentItemBase = RecordOf(currentItem);
    if (shown.combatCycler) {
        shown.currentCharacter = shown.combatCycler->currentEntity;
        shown.characterStats = shown.currentCharacter->Get<EntityStats>();
        ConsumeItemWithChar();
        Variables().FinishBinaryChoice();
        Variables().FinishSelectionActive();
        return;
    }
    // If the last word is no number, or no such hero is in the party, whoever was on show before
    // stays on show.
    if (hero && *hero >= 0 && *hero < party.partyMembers.Count()) {
        shown.currentCharacter = party.partyMembers[*hero];
        shown.characterStats = party.allCharacterStats[*hero];
    }
    // Nothing is used up on this path yet. Both flags stay set while a hero is being chosen, and
    // ConsumeItemWithChar clears them.
    shown.consuming = party.usingOptionOnCharacter = true;
    shown.HighLightAllCharacters(party.allCharacterStats);
    PlaceItemHighlighter(button);
    const List<Handle<Object>> portraits = GF::AddValidPlayerButtons();
    // The share of health that is left: 30 of 60 gives 0.5. The maximum counts as at least 1, so a
    // zero never divides. A hero of stone counts as unhurt, because ConsumeItem would refuse him
    // and he should not be the one offered first.
    const auto health = [&](int place) {
        const EntityStats& stats = *party.allCharacterStats[place];
        return stats.IsStone() ? 1 : stats.totalHitPoints / std::max(stats.totalMaxHP, 1.f);
    };
    // The hero worst off gets the focus, and among equals the first. The same number picks a
    // portrait and its stats, so both lists have to keep the same order.
    int weakest = 0;
    for (int i = 1; i < portraits.Count(); ++i) if (health(i) < health(weakest)) weakest = i;
    if (!portraits.IsEmpty()) Navigation::Offer(portraits, portraits[weakest]);
}

// Runs its course whether or not ConsumeItem did anything: a refused item also ends the choosing,
// hides the cancel button and brings clicking back. Highlights and joystick are left alone while
// the inventory is open, as it still needs them.
void Bag::ConsumeItemWithChar() {
    UIController& shown = UI();
    ConsumeItem();
    shown.sceneController->disableAllClicking = false;
    if (shown.skillAbilitySpellButtonHolder) shown.skillAbilitySpellButtonHolder->DestroyChildren();
    shown.SetWorldSpeed();
    if (!shown.campingUIElements.IsEmpty()) Show(shown.campingUIElements[0]->Child(0), true);
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    shown.UpdateStatSlider();
    if (shown.combatCycler) shown.combatCycler->CheckButtonAvailability();
    Party().usingOptionOnCharacter = shown.consuming = false;
    if (shown.highlightHolder && !shown.IsShown(shown.inventoryUIElements)) shown.highlightHolder->DestroyChildren();
    if (!shown.combatCycler && !shown.IsShown(shown.inventoryUIElements)) shown.ToggleJoystick(Progress().joystickUse);
}

// Works on currentItem and on the hero in characterStats, and returns without using anything up if
// hands are not free, the slot is empty or blank, the item is not consumable or the hero is stone.
// The effect comes before the count goes down, so the item is still whole while it works.
void Bag::ConsumeItem() {
    UIController& shown = UI();
    if (!MayHandleItems() || !currentItem || IsBlank(currentItem)) return;
    const Ref<ItemBase> item = currentItemBase = RecordOf(currentItem);
    if (!item->consumable) return;
    if (shown.characterStats->IsStone()) return Variables().WarnParty("Stone from hat to heel. Nobody answers.");
    for (const Ref<ItemAttributeModifier>& block : item->itemAttributeModifiers) block->CheckForBonuses(item);      // notes what it gives
    const Handle<Object> invoker = Tracker::ST->itemInvoker->Copy(Vec3());
    invoker->SetActive(true);
    invoker->Get<ItemUseController>()->InvokeItemUse(item, *shown.characterStats);
    if (shown.loreDropdown) shown.loreDropdown->interactable = true;

    // A stack of 3 becomes 2 and its object stays. The last one gives way to a blank, which
    // becomes currentItem, and that is why the record is read again below.
    if (item->numberInStack >= 2) --item->numberInStack;
    else currentItem = ReplaceItemWithBlank(currentItem, Party().inventoryHolder, currentItem->SiblingIndex(), true);
    currentItemBase = RecordOf(currentItem);
    PopulateSharedInventory();
    Show(itemDisplayBox, false);
    // With nothing left to describe, or with the inventory closed, the view goes back to the
    // stats.
    if (IsBlank(currentItem) || !shown.IsShown(shown.inventoryUIElements)) ToggleShowStats();
    else FillItemBoxes();                                           // there is more of it
    Variables().tutorialObject = consumeButton;
}

// ---- Finding out what it is

void Bag::IdentifyItem() {
    if (!currentItem || IsBlank(currentItem)) return;
    const Ref<ItemBase> item = RecordOf(currentItem);
    if (!item->needsIdentification || item->identified) return;
    Invoker& signs = *Tracker::ST->invoker;
    const Handle<Object> picture = itemIcon->object;
    // The answer only picks the sign over the picture, a red one for a failure. The refills below
    // come in both cases.
    if (IdentifyPanel::Identify(*item)) signs.Run(signs.InitializeSingleItemSignal(item, picture));
    else signs.Run(signs.InitializeSingleItemSignal2(item, picture, {1, 0, 0, 1}));
    PopulateSharedInventory();
    PopulatePersonalInventory();
    FillStatBoxes();                                                // what is worn helps from now on
    FillItemBoxes();
}

// ---- Reading

// "LearnSkill_MonsterLore_20": so much progress. From a book it comes to every hero who can read and has not read it yet, from anything
// else only to the one who uses it. False: nobody has learned anything.
bool Bag::Teach(ItemBase& item) {
    UIController& shown = UI();
    const std::vector<std::string> lesson = Words(item.invokeOnGenerate, '_');
    // The example above splits into three words: the mark of a lesson, the skill and the amount.
    // Anything but a book is spent after one lesson. A book is not refused here even if used,
    // because charactersWhoUsed decides for each hero.
    if (lesson.size() < 3 || lesson[0] != "LearnSkill" || (!item.canBeBookRead && item.used)) return false;
    if (!item.charactersWhoUsed) item.charactersWhoUsed = newList;
    bool hasTaught = false;
    for (int i = 0; i < Party().partyMembers.Count(); ++i) {
        const Handle<EntityStats> hero = Party().allCharacterStats[i];
        const Ref<SkillBase> skill = Parser::GetSkillBase(hero->skillsHolder->mySkills, lesson[1]);
        const bool mayLearn = item.canBeBookRead ? !hero->isAnimal && !item.charactersWhoUsed.Contains(hero->object.name) : hero == shown.characterStats;
        // A hero without the skill is passed over and not noted as a reader, so the same book can
        // still teach him once he has it.
        if (!mayLearn || !skill || !skill->doIHaveThisSkill) continue;
        skill->skill_Progress += ReadFloat(lesson[2]).value_or(0);
        // The level is worked out from the progress, so this has to follow the addition.
        Tracker::ST->leveler->SetSkillLvl(hero, hero->object, *skill);
        item.charactersWhoUsed.Add(hero->object.name);
        if (i < shown.ui_playerSlots.Count()) shown.BeginFlashCharacterIcon(shown.ui_playerSlots[i], {0, 1, 1, 1}, 3);
        hasTaught = true;
    }
    // Adds to the mark and does not overwrite it: a later reading that teaches nobody must not
    // make a used item look unused.
    item.used |= hasTaught;
    return hasTaught;
}

// Expects the skill's key in setName and the hero on show in characterStats, whose name goes into
// the log. The line is put into the log in any case, and during a battle also among the messages
// there.
void Bag::TellOfLore(const ItemBase& source) const {
    const std::string lore = LocalizationHelper::GetSkillsInfo(source.setName, "Skills_Main");
    const std::string news = LocalizationHelper::GetPopUpMessage("LearnedLore", "Learned {0} Lore!", {lore});
    GameVariables& game = Variables();
    if (source.canBeBookRead) game.ShowOverTopText(news, {0, 0.45f, 1, 1}, 1);
    else game.TriggerPopUp(news, Tracker::ST->player, {}, 2, 0.75f, {0, 1, 0, 1}, {0, 0, 0, 1}, true, false, 0.375f, true, 2, false);
    MessageQueuer& log = *Tracker::ST->messageQueuer;
    const std::string line = log.GetMessage(MessageQueuer::MessageType::IncreasedLore, Shown().characterStats->displayName, lore, "", "");
    log.messageQueue.Add(line);
    if (Shown().sceneController->inCombat) GF::AddMessage(line);
}

// Each fires once, when the window is closed.
void Bag::QueueTriggers(ItemBase& item) const {
    if (!item.activateTriggersOnTake) return;
    // Taking a name leaves an empty string in its place, so the list keeps its length during the
    // loop, and another reading finds nothing to add.
    for (int i = 0; i < item.activateTriggersOnTake.Count(); ++i)
        if (const std::string name = std::exchange(item.activateTriggersOnTake[i], {}); !name.empty()) Shown().sceneController->builtUpTriggers.Add(GF::GetTriggerByName(name));
}

void Bag::ReadNote() {
    UIController& shown = UI();
    if (!currentItem || IsBlank(currentItem)) return;
    const Ref<ItemBase> item = RecordOf(currentItem);
    if (item->canBeBookRead && shown.bookController) shown.bookController->OpenBook(currentItem, currentItem->Get<ItemHolder>()->thisBook, currentItem->Get<SpriteRenderer>()->sprite, true);
    // The else belongs to this outer condition. A pure note opens the scroll and teaches nothing;
    // a book, or an item that is neither, goes on to Teach. The triggers below are queued for all
    // of them.
    if (item->canBeNoteRead && !item->canBeBookRead) { if (shown.noteController) shown.noteController->OpenScroll(); }
    else if (Teach(*item)) TellOfLore(*item);
    QueueTriggers(*item);
    FillItemBoxes();
}

// ---- Giving

// A pet follows whoever has what belongs to it.
static void LetGo(const ItemBase& item) {
    if (item.m_ItemType == ItemBase::ItemType::FollowIcon && Progress().hasPet) Leader().LeavePet();
}

// Needs a talker with stats and a chosen item with its record; none of these is checked here. The
// gift ends up twice with the receiver, as an inactive object under the holder and as a record in
// myCarriedItems, and the two belong together.
void Bag::GiveItem(Handle<Object> itemLocation, int numberToGive) {
    EntityStats& receiver = *Shown().currentTalker->Get<EntityStats>();
    const Ref<ItemBase> item = currentItemBase;
    const auto leaveReplacement = [&] {
        if (item->itemToReplace.empty()) return;
        const Handle<Object> invoker = Tracker::ST->itemInvoker->Copy(Vec3());
        invoker->Get<ItemUseController>()->GenerateReplacement(item->itemToReplace);
        invoker->Destroy();
    };
    const int place = currentItem->SiblingIndex();
    Handle<Object> gift = currentItem;
    // Giving 2 of 5 makes a new object with 2 and leaves 3 in the slot. Giving 5 of 5 hands over
    // the object itself.
    if (item->numberInStack > numberToGive) {
        gift = Party().GenerateItem(item->prefabName, "Items/" + NameOf(item->m_ItemType));
        RecordOf(gift)->numberInStack = numberToGive;
        item->numberInStack -= numberToGive;
    } else {
        // The last argument is false here, whereas using up and destroying pass true: this object
        // lives on as the gift and is moved to the receiver below.
        ReplaceItemWithBlank(currentItem, itemLocation, place, false);
    }
    leaveReplacement();
    LetGo(*item);
    gift->SetActive(false);
    gift->SetParent(receiver.myCarriedHolder);
    receiver.heroBase->myCarriedItems.Add(RecordOf(gift));
    // Comes last, when the gift has already left the party's things.
    Party().CalculateAllEquipmentBonuses();
}

// ---- Throwing away

// With the names of all that is in it. Nobody knows what is behind a lock.
static std::string AskAboutChest(const StashController& chest) {
    std::string question = LocalizationHelper::Say("Destroy this, and all that is in it?");
    if (chest.stashBase->locked) return question;
    // The first name goes on a new line and each later one after a comma, as in "Sword, Bow, Gold
    // (30)": the exchange hands out the line break once and the comma from then on.
    const char* joint = "\n";
    const auto add = [&](const std::string& name) { question += std::exchange(joint, ", ") + name; };
    for (const Handle<Object>& inside : chest.itemsInContainer) if (inside && !IsBlank(inside)) add(Goods::Describe(inside).name);
    if (const int gold = chest.stashBase->goldCoins; gold > 0) add(LocalizationHelper::Say("Gold") + " (" + NumberText(gold) + ")");
    return question;
}

void Bag::TrashPrep() {
    if (!IsOn(trashIcon) || !trashOptions) return;
    const bool isMany = amountToImpliment > 1 && currentItemBase->numberInStack > 1;
    const Handle<StashController> chest = currentItem->Get<StashController>();
    // A locked chest, or one for which IsFull holds, gets the question of its own, and this goes
    // before the amount. The plural is used only if both the amount and the stack are above 1.
    const std::string question = chest && (chest->stashBase->locked || ShopController::IsFull(*chest->stashBase)) ? AskAboutChest(*chest)
                               : isMany ? LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "DestroyItemsQuestionFormat", "Destroy these {0} items?", {amountToImpliment})
                                        : LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "DestroyItemQuestion", "Destroy this item?");
    if (trashText) trashText->text = question;
    trashOptions->SetActive(true);
    currentlyClickedItem = {};
}

void Bag::SetHightlightTrash() {
    Show(trashOptions, false);
    SetUpInventoryButtons();
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    // The assignment inside the call makes the picture the frame's lasting target and at once
    // passes it on for the size.
    if (frame && itemIcon) frame->AdaptToObjectSize(frame->myTarget = itemIcon->object, true);
}

void Bag::TrashItem() {
    Show(trashOptions, false);
    // The question is already hidden by now, so it also goes away when the item may not be
    // discarded.
    if (!currentItem || IsBlank(currentItem) || !currentItemBase->canBeDiscarded) return;
    if (Shown().stashIsOpen) CloseStash();
    // Holds on to the old record. After the replacement below currentItemBase belongs to the
    // blank, yet the name is still needed for the moonstones.
    const Ref<ItemBase> item = currentItemBase;
    VariableBase& progress = Progress();
    LetGo(*item);
    // Destroying 2 of 5 leaves 3. An amount that reaches the whole stack, or a single thing
    // whatever the amount, empties the slot.
    if (item->numberInStack >= 2 && amountToImpliment < item->numberInStack) {
        item->numberInStack -= amountToImpliment;
        FillItemBoxes();
        PopulateSharedInventory();
    } else {
        // The blank goes to the item's own parent and not simply to the shared inventory, so this
        // also serves things that lie elsewhere.
        currentItem = ReplaceItemWithBlank(currentItem, currentItem->Parent(), currentItem->SiblingIndex(), true);
        currentItemBase = RecordOf(currentItem);
        Variables().CheckReduceInventorySize();
        PopulatePersonalInventory();
        PopulateSharedInventory();
        FillItemBoxes();
    }
    // Counted anew and not reduced by the amount, so it has to wait until the stones are gone.
    if (item->prefabName == "moonstones_1-1") progress.moonstoneCount = Parser::GetItemNumberInGroupInvAndChests("Moonstones");
    SetUpInventoryButtons();
}
