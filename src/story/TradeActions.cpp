/*
 * Actions, called by name, for shops, gifts, saved games and the way out of the ending.
 * TradeTriggers take their values from Trigger(), TradeInvokers from Action(). Changes to a
 * keeper's goods go through WithShop, which hands each active shop of that name to the given
 * change and tells whether there was one; only then do those actions report Done. Both ways out of
 * the ending call LeaveEnding first and KeepHandsOff last.
 */
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "economy/ShopSign.h"
#include "exploration/Gifts.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "lifecycle/StatTracker.h"
#include "input/UIJoystickController.h"
#include "presentation/SoundNames.h"
#include "rules/Belongings.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/ActionFamily.h"
#include "story/AlertController.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/ScreenFade.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

namespace {

// The mode is set first, so that SetSaveIndex already finds "Save" there. AutoSave and SaveGame
// both come through here.
void SaveInto(int slot) {
    Saved()._savingOrLoading = "Save";
    Saved().SetSaveIndex(slot);
}

} // namespace

// ---- Triggers

class TradeTriggers : public TriggerActions {
    DESCRIBED(TradeTriggers, TriggerActions)

    void CheckForItem() { if (Belongings::Find(Trigger().inputName)) Trigger().SetOthers(true); }     // the party has inputName
    void DropShopButton() { if (Shown().shopTab) Shown().shopTab->Get<ShopSign>()->Drop(Trigger().inputName, Trigger().inputInt); }      // of the keeper named there
    void StopShopButton() { ShopSign::Raise(); }
    // One missing thing ends it without touching the object. Empty names are passed over, so a
    // list without names counts as complete. genericBool is the state that the object gets: false
    // hides it.
    void ToggleObjectWithItems() {                          // if the party has all of listOfStrings, wherever it carries them
        for (const std::string& name : Trigger().listOfStrings)
            if (!name.empty() && !Belongings::Find(name)) return;
        Show(Trigger().inputGameObject, Trigger().genericBool);
    }
    void AutoSave() {                                       // genericBool: whatever the player's settings say
        if (!SettingsController::IsOn("AutoSave") && !Trigger().genericBool) return;
        Show(Shown().loadingScreen, false);
        // Set before SaveInto, so that the flag already stands when the slot is chosen.
        Saved().autoSaving = true;
        SaveInto(Database::autosave);
    }
};
DESCRIBE(TradeTriggers, DropShopButton, StopShopButton, CheckForItem, ToggleObjectWithItems, AutoSave);

// ---- Invokers

class TradeInvokers : public InvokerActions {
    DESCRIBED(TradeInvokers, InvokerActions)

    // ---- Keepers. substituteName is whose shop it is.
    void AddItemToShop() { Offer({Action().otherName}); }
    void AddItemsToShop() { Offer(Action().listOfThings); }
    // The refusal is struck from each active shop of that name and, where it stood there, from the
    // shop of the keeper found among the townsfolk. If no such keeper or shop of his is found,
    // only the active ones change. Without an active shop nothing is struck and Done is not
    // called.
    void RemoveItemsFromDNG() {                             // what the keeper refused to have
        const Handle<Object> keeper = Scene().containerDataHandler->townsfolkContainerTransform->Child(Action().substituteName);
        const Handle<ShopController> own = keeper ? keeper->Get<EntityController>()->shopController : nullptr;
        if (keeper) Action().entity = keeper;
        const bool isFound = WithShop([&](const ShopBase& shop) {
            for (const std::string& item : Action().listOfThings)
                if (shop.doNotGenerate.Remove(item) && own) own->shopBase->doNotGenerate.Remove(item);
        });
        if (isFound) Done();
    }
    void ReconcileCharms() {                                // of listOfThings, those that the hero on show wears as charms go back into the bags
        // The worn things are walked as a copy, since taking one off may change the holder's
        // children. Done comes in any case, also when no hero is on show or nothing matches.
        Bag& bags = Shown().Bags();
        if (const Handle<EntityStats> hero = Shown().characterStats)
            for (const Handle<Object>& worn : hero->equipmentHolder->Children().Copy()) {
                // Both must hold: "charm" in small letters somewhere in the object's name, and
                // that whole name in listOfThings.
                if (!worn || worn->name.find("charm") == std::string::npos || !Action().listOfThings.Contains(worn->name)) continue;
                Log::Line("Found Extra Charm");
                // UnequipItem takes no argument; currentItem tells it what to take off.
                bags.currentItem = worn;
                bags.UnequipItem();
            }
        Done();
    }
    void GiveItem() {                                       // the second of listOfThings, from whom this time's entry names
        Log::Line("Giving item/s to Player");
        const Handle<Object> giver = Named();
        const EntityStats* stats = giver ? giver->Get<EntityStats>().OrNull() : nullptr;
        const Handle<Object> thing = stats && stats->myCarriedHolder ? stats->myCarriedHolder->Child(Text(1)) : nullptr;
        // If the giver, his bag or the thing is not there, it ends here, before any news, sound or
        // shaking.
        if (!thing) return;
        // The name is read before the thing changes hands, so nothing after TakeFrom has to touch
        // the object again.
        const std::string name = LocalizationHelper::GetItemInfo(thing->Get<ItemHolder>()->itemBase->identifiedName, "ItemInfo_Main");
        Gifts::TakeFrom(*stats->heroBase, thing, 1);
        const std::string news = LocalizationHelper::GetLocalizedStringOrFallback("Quests_Main", "New_Item_Recieved", "New Item Recieved");
        Shown().alertController->OpenAlert(news, 0, false, name, true, true, false, {}, true);
        Sounds().Play(Cues::skillIsLearned);
        if (const Handle<UIJoystickController> pad = Tracker::ST->uiJoystickController) pad->ShakeGamePad(0.1f, 0.5f, 0.5f);
    }
    void DestroyHeldObject() {                              // what was given to whom it belongs
        const Handle<ItemHolder> hand = Action().object.GetInParents<EntityController>()->givenItemHolder;
        // Only the first thing in the hand goes. An empty hand is no hindrance: Done follows
        // either way.
        if (hand && hand->object.ChildCount() > 0) hand->object.Child(0)->Destroy();
        Done();
    }

    // ---- Saved games and chapters
    void SaveGame() {                                       // into slot indexNum
        // The end of a chapter has a number among the slots but its own way of saving, so it must
        // not reach SaveInto.
        if (Action().indexNum == Database::chapterEnd) Saved().SaveChapterEnd();
        else SaveInto(Action().indexNum);
    }
    void CompleteChapter() { Progress().completedChapter1 = true; }
    void PopEndingAchievement() {
        const VariableBase& progress = Progress();
        const std::pair<const char*, bool> feats[] = {
            {"ACH_WIN_ON_NIGHTMARE",    progress.nightmareUninterrupted},
            {"ACH_WIN_WITHOUT_DYING",   progress.statTracker->deaths == 0},
            {"ACH_DONT_USE_RESPECC",    !progress.usedRespecc}};
        // A feat that was not achieved becomes null without a search, and null is skipped. With
        // one death and no respec, for example, ACH_WIN_WITHOUT_DYING is passed over and
        // ACH_DONT_USE_RESPECC is looked up.
        for (const auto& [name, isDone] : feats)
            if (const Ref<AchievementBase> feat = isDone ? Parser::GetAchievementBase(progress.allAchievements, name) : nullptr)
                feat->CompleteAchievement();
    }

    // ---- Out of the ending
    void ToggleSettings() {
        // LeaveEnding frees the clicks and KeepHandsOff blocks them again, so the two must stay on
        // either side of the toggle; the other way round the block would be undone at once.
        LeaveEnding();
        Shown().scrollController->allowSettings = true;
        UI().ToggleSettings();
        KeepHandsOff();
    }
    void ToggleCredits() {
        LeaveEnding();
        UI().ToggleCredits();
        KeepHandsOff();
    }

private:
    // The keeper offers things now, also if the scene says otherwise. Whoever has no record yet gets one.
    template <class Change> bool WithShop(const Change& change) const {
        bool isFound = false;
        // A copy is walked, so that the scene's list may change while records are made and shops
        // altered. The walk does not stop at the first match: each shop of that name gets the
        // change.
        for (const Handle<ShopController>& shop : Scene().activeShops.Copy()) {
            if (!shop || shop->object.name != Action().substituteName) continue;
            if (Parser::GetHero(Saved()._heroBaseCollection, Action().substituteName)) shop->shopBase->offersGoodsNow = true;
            else Party().AddHeroToDatabase(shop->object);
            // Comes after the record is seen to, so the change works on the shop as it is once the
            // keeper is known.
            change(*shop->shopBase);
            isFound = true;
        }
        return isFound;
    }
    // What is on the list already is not added twice, so the same talk may offer a thing again and
    // leave one entry.
    void Offer(const List<std::string>& items) const {
        const bool isFound = WithShop([&](const ShopBase& shop) {
            for (const std::string& item : items)
                if (!shop.additionalItemsICanGenerate.Contains(item)) shop.additionalItemsICanGenerate.Add(item);
        });
        if (isFound) Done();
    }
    static void LeaveEnding() {
        Scene().dialogueOpen = Scene().disableAllClicking = Party().spreading = false;
        Tracker::ST->screenFade->object.SetActive(false);
        for (const Handle<Object>& act : Tracker::ST->acts) Show(act, false);
    }
    static void KeepHandsOff() {
        Scene().disableAllClicking = true;
        for (const Handle<Object>& button : Shown().upperLeftButtons) Show(button, false);
    }
};
DESCRIBE(TradeInvokers, AddItemToShop, AddItemsToShop, RemoveItemsFromDNG, ReconcileCharms, GiveItem, DestroyHeldObject, SaveGame, CompleteChapter,
         PopEndingAchievement, ToggleSettings, ToggleCredits);
