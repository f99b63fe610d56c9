/*
 * Fills the exchange window and carries out what is chosen there. SetButtonStates resets what the
 * last opening left, takes hold of the scene's clicks and, for a creature, lets OfferGift choose
 * giveIndex and the bag's currentItem, on which GiveItem later relies. One index serves three
 * lists: giveReactors for the wish, giveReactions for the outcome, recieveReactors for the token.
 * UseHarvestTool works on the creature or else on lastToggle, which has to be set after
 * SetButtonStates, as that clears it.
 */
#include "world/ExchangeController.h"
#include "core/GameVariables.h"
#include "core/ParserInventory.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonLists.h"
#include "input/Navigation.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemHolder.h"
#include "story/QuestBase.h"
#include "story/QuestListener.h"
#include "text/LocalizationHelper.h"
#include "text/LocalizedUIText.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/ToggleController.h"

DESCRIBE(ExchangeController, GiveItem, UseHarvestTool, CloseExchangeController);

static Handle<Object> Pattern(const std::string& item) { return Content::Template("Prefabs/Items/" + item); }
static const std::string& NameOfItem(const Object& thing) { return thing.Get<ItemHolder>()->itemBase->identifiedName; }
static Handle<Object> Bucket() { return Parser::FindItemInGroupInv("Bucket", 1); }

bool ExchangeController::IsPet() const { return entityController && entityController->object.name == Progress().petName; }

// ---- Open

void ExchangeController::Open(Handle<EntityController> eC) {
    SetButtonStates(eC, LocalizationHelper::Say("Interact"));
    const List<Handle<Object>>& buttons = Tracker::ST->buttonLists->exchangeButtons;
    Navigation::Offer(buttons, buttons.IsEmpty() ? Handle<Object>() : buttons[0]);
}

void ExchangeController::SetButtonStates(Handle<EntityController> eC, const std::string& titleTextTX) {
    lastToggle = {};
    entityController = eC;
    UIState& shown = Shown();
    object.SetActive(true);
    // Set before SetWorldSpeed, as the closing does too, so that the speed is worked out from the
    // window's present state.
    shown.aFloatingMenuIsOpen = true;
    shown.SetWorldSpeed();
    shown.ToggleJoystick(false);
    Show(shown.Bags().itemStatsDisplay, false);
    Show(shown.Bags().markForSaleButton, false);
    // Held until CloseExchangeController resets it; a way out that skipped this would leave the
    // scene without clicks.
    hands_ = Scene().disableAllClicking.Hold();
    Leader().StopPlayerMovement(false, false);

    titleText->text = titleTextTX;
    // Both start out disabled and are enabled only once something fits, so the early return in
    // OfferGift leaves no gift to press for.
    giveButton->interactable = toolButton->interactable = false;
    if (givePicture) givePicture->sprite = exchangeDefaultSprite;
    giveButton->object.SetActive(entityController && (IsPet() || !entityController->giveReactors.IsEmpty()));
    LocalizedUIText::Write(giveButton->object.Child("Text"), IsPet() ? "Dismiss" : "Give");
    toolButton->object.SetActive(false);
    if (!entityController) return;
    OfferGift();
    if (entityController->harvestMethod == "Bucket" && !entityController->harvestItem.empty())
        SetToggleTakes("Bucket", entityController->harvestItem, toolSprites.Count() > 1 ? toolSprites[1] : nullptr);
}

// Of several things that it would like, only the last is offered.
void ExchangeController::OfferGift() {
    UIState& shown = Shown();
    Bag& bags = shown.Bags();
    const List<std::string>& wishes = entityController->giveReactors;
    if (IsPet()) giveButton->interactable = true;
    else if (!wishes.IsEmpty()) {
        // Three wishes give giveIndex 2. A pet skips this and keeps the old index, which GiveItem
        // does not use for a pet.
        giveIndex = wishes.Count() - 1;
        const Handle<Object> wish = Pattern(wishes[giveIndex]);
        if (!wish) return;
        // Searched by the item's identifiedName, not by the name of its prefab. When the party has
        // none, the picture still shows what is wanted, but the button stays disabled.
        bags.currentItem = Parser::FindItemInGroupInv(NameOfItem(*wish), 1);
        bags.currentItemBase = bags.currentItem ? bags.currentItem->Get<ItemHolder>()->itemBase : nullptr;
        if (givePicture) givePicture->sprite = wish->Get<SpriteRenderer>()->sprite;
        giveButton->interactable = bool(bags.currentItem);
    }
}

// A method other than Bucket, or an empty harvestItem, hides the tool. When only the bucket is
// missing, the button stays visible but disabled and the title says why. Without a takeSprite the
// picture is left as it was.
void ExchangeController::SetToggleTakes(const std::string& harvestMethod, const std::string& harvestItem, const Ref<Sprite>& takeSprite) {
    const bool isOffered = harvestMethod == "Bucket" && !harvestItem.empty();
    toolButton->object.SetActive(isOffered);
    toolButton->interactable = isOffered && Bucket();
    if (isOffered && !Bucket()) titleText->text = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Needs_a_bucket", "Needs an empty bucket");
    if (toolPicture && takeSprite) toolPicture->sprite = takeSprite;
}

void ExchangeController::CloseExchangeController() {
    object.SetActive(false);
    UIState& shown = Shown();
    hands_.reset();
    shown.aFloatingMenuIsOpen = false;
    shown.ToggleJoystick(Progress().joystickUse);
    shown.SetWorldSpeed();
    Leader().upClickDamper = 2;
    Saved().ResetHighlightButtons();
}

// ---- Giving

void ExchangeController::GiveItem() {
    if (!entityController) return;
    const List<std::string>& reactions = entityController->giveReactions;
    // Apart from sending the pet away, only the reaction Follow goes on from here. The range check
    // covers a giveReactions list shorter than giveReactors, and the starting value 99. The window
    // then stays open.
    if (!IsPet() && (giveIndex >= reactions.Count() || reactions[giveIndex] != "Follow")) return;
    CloseExchangeController();                      // it would cover what comes of it
    if (IsPet()) return SendAway();
    // A quest that asks for this gift takes it itself.
    bool isGiven = false;
    // Walks a copy, since an answer may change the list. The |= does not stop at the first
    // success, so each listener in a Give phase is asked.
    for (const Handle<QuestListener>& watcher : Variables().questListeners.Copy())
        if (watcher && watcher->thisPhase->solveMethod == "Give") isGiven |= watcher->TestOnCommand(*entityController);
    if (!isGiven) {
        UIState& shown = Shown();
        const Handle<Object> gift = shown.Bags().currentItem;
        // Leaves before Adopt, so without a gift in hand the creature does not become a pet.
        if (!gift) return;
        shown.currentTalker = entityController->object;
        shown.Bags().GiveItem(gift->Parent(), 1);
        const std::string name = LocalizationHelper::GetEntityNames(entityController->entityStats->displayName, "EntityNames_Main");
        PopUp{.text = LocalizationHelper::GetPopUpMessage("FollowingPet", "{0} is Following!", {name}), .over = Tracker::ST->player, .size = 2,
            .scale = 0.75f, .color = {1, 0.65f, 0, 1}, .kind = PopUp::News}.Show();
    }
    Adopt();
    entityController->WakeUp();
}

// The party receives a token. Whoever throws that away lets the animal go.
void ExchangeController::Adopt() {
    entityController->MakePet();
    const List<std::string>& tokens = entityController->recieveReactors;
    // A creature with no entry at giveIndex in recieveReactors becomes a pet without a token.
    const Handle<Object> pattern = giveIndex < tokens.Count() ? Pattern(tokens[giveIndex]) : nullptr;
    if (!pattern) return;
    const Handle<Object> token = pattern->Copy(entityController->object);
    token->SetActive(false);
    token->name = pattern->name;
    const Ref<ItemBase> item = token->Get<ItemHolder>()->itemBase;
    item->setName = entityController->object.name;
    UIState& shown = Shown();
    const Handle<Object> freePlace = shown.Bags().FindBlankSlotInSharedInv(Party().inventoryHolder);
    shown.Bags().SendItemToSharedInventory(freePlace, token, item);
    freePlace->Destroy();
    if (!item->itemToReplace.empty()) GF::AddWeakItem(item->itemToReplace);
}

void ExchangeController::SendAway() {
    Parser::DestroyAllSharedItemsWithName("_follow");
    Leader().LeavePet();
}

// ---- Harvesting

void ExchangeController::UseHarvestTool() {
    const Handle<ToggleController> plant = lastToggle;
    SoundController& sounds = Sounds();
    // Disabled at once, so that a second press cannot harvest again from the same opening.
    toolButton->interactable = false;
    if (entityController) {
        Harvest(entityController->harvestItem);
        if (entityController->harvestSound) sounds.Play(entityController->harvestSound);
    } else if (plant) {
        // Takes only the first yield, so the plant must have at least one.
        Harvest(plant->harvestItem[0]);
        CloseExchangeController();
        // Cleared before Throw, which thus finds the exchange already over.
        plant->activatesExchange = false;
        plant->Throw();
        if (plant->harvestSound) sounds.Play(plant->harvestSound);
        lastToggle = {};
    }
}

void ExchangeController::Harvest(const std::string& harvestItem) {
    const Handle<Object> bucket = Bucket(), product = Pattern(harvestItem);
    // Both are checked before the bucket is taken, so a yield without a prefab costs the party
    // nothing.
    if (!bucket || !product) return;
    Belongings::Take(bucket, 1);
    // Joins a stack the party already holds, so 2 become 3; only when there is none does
    // AddWeakItem bring in a new one.
    if (const Handle<Object> held = Parser::FindItemInGroupInv(NameOfItem(*product), 1)) ++held->Get<ItemHolder>()->itemBase->numberInStack;
    else GF::AddWeakItem(harvestItem);
    if (product->name != "nutritious_gel_1-1") return;
    if (const Ref<AchievementBase> goal = Parser::GetAchievementBase(Progress().allAchievements, "ACH_MILK_NON_BOVINE")) goal->CompleteAchievement();
}
