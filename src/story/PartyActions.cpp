/*
 * Carries out the party changes that a story asks for: who may join or leave, what heroes are
 * called, and how they rest, gather and heal. PartyTriggers reads its arguments from Trigger(),
 * PartyInvokers from Action(). Both work on the hero records in Saved(), the live party in Party()
 * and the screen in Shown(). Some methods have the same name in both classes, such as SpreadParty,
 * but take their arguments from different fields, so a change to one does not carry over to the
 * other.
 */
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/ShopBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/Database.h"
#include "presentation/ToggleLight.h"
#include "story/ActionFamily.h"
#include "story/InputController.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- What both carriers do

namespace {

const List<Ref<HeroBase>>& AllHeroes() { return Saved()._heroBaseCollection; }

// Sets one flag, picked by member pointer, for each named hero. A hero can have a record in both
// lists, so both are searched; a name that neither knows changes nothing.
void Allow(const List<std::string>& heroes, bool HeroBase::*what, bool isAllowed) {
    for (const List<Ref<HeroBase>>& records : {AllHeroes(), Saved()._heroBase})
        for (const std::string& name : heroes) if (const Ref<HeroBase> hero = Parser::GetHeroBase(records, name)) (*hero).*what = isAllowed;
}

// Nothing in these classes shows the buttons again; ForgetSpread leaves them hidden as well.
void HideCornerButtons() { for (const Handle<Object>& button : Shown().upperLeftButtons) Show(button, false); }

void ForgetSpread() { Party().partySpread = Party().spreading = false; }

} // namespace

// ---- Triggers

class PartyTriggers : public TriggerActions {
    DESCRIBED(PartyTriggers, TriggerActions)
    void HeroCanLeaveParty() { Allow(Trigger().listOfStrings, &HeroBase::canBeDismissed, Trigger().genericBool); }
    void HeroCanJoinParty() { Allow(Trigger().listOfStrings, &HeroBase::canJoinParty, Trigger().genericBool); }
    void AddAlwaysMakeToCharacter() {                       // inputName always has inputName2 for sale
        const Ref<HeroBase> hero = Parser::GetHeroBase(AllHeroes(), Trigger().inputName);
        // The test keeps a ware from being listed twice when the trigger fires again.
        if (hero && !hero->shopBase->alwaysMakeOne.Contains(Trigger().inputName2)) hero->shopBase->alwaysMakeOne.Add(Trigger().inputName2);
    }

    // Everybody sits down, or gets up again. listOfInts: where they look, and the x that they face.
    void SpreadParty() {
        const TriggerController& t = Trigger();
        Party().SpreadParty(t.listOfInts[0], Text(0), t.listOfInts[1], t.genericBool);
        HideCornerButtons();
    }
    void RestoreSpreadSettings() { ForgetSpread(); }
    void SetFollowingPlayerForAll() {
        for (const Handle<EntityController>& member : Party().allCharacterControllers) member->followingPlayer = Trigger().genericBool;
    }

    // Whoever may join walks to the nearest spot that is free: the trigger's children.
    void GatherAllHeroes() {
        const List<Vec3> spots(newList);
        for (const Handle<Object>& spot : Trigger().object.Children()) spots.Add({Vec2(spot->Position()), -1});
        float delay = 0.01f;
        for (const Ref<HeroBase>& record : AllHeroes()) {
            const Handle<Object> hero = record->canJoinParty ? Trigger().GetEntity(record->originalName) : nullptr;
            if (!hero || Party().partyMembers.Contains(hero)) continue;
            const Vec3 spot = GF::GetNearestTileV2Distance(spots, hero->Position());
            EntityController& walker = *hero->Get<EntityController>();
            walker.SetEnabled(true);
            walker.BeginMoveSpecialized(spot, delay, false);
            // A spot that is given away leaves the list, so the next hero is offered only the
            // others. The delay grows by 0.01 for each walker: the first gets 0.01, the third
            // 0.03.
            spots.Remove(spot);
            delay += 0.01f;
        }
    }

    // amount: the part of its most that each regains; genericBool: mana too, genericBool2: and whatever works on it ends
    void SetPartyHealthAndMana() { Heal(true); }
    void SetPartyHealthAndManaNoFlash() { Heal(false); }

private:
    void Heal(bool flashes) const { Party().SetPartyHealth(Trigger().amount, Trigger().genericBool, Trigger().genericBool2, flashes); }
};
DESCRIBE(PartyTriggers, HeroCanLeaveParty, HeroCanJoinParty, AddAlwaysMakeToCharacter, SpreadParty, RestoreSpreadSettings,
         SetFollowingPlayerForAll, GatherAllHeroes, SetPartyHealthAndMana, SetPartyHealthAndManaNoFlash);

// ---- Invokers

class PartyInvokers : public InvokerActions {
    DESCRIBED(PartyInvokers, InvokerActions)

    // otherName joins. genericBool: it is announced, genericBool2: the player names it, unless that has happened before.
    void AddNewMemberToParty() {
        Invoker& a = Action();
        // Checked before anything else, so a full party leaves the hero's record and the action's
        // own flags as they were.
        if (Party().partyMembers.Count() >= 6) {
            PopUp{.text = LocalizationHelper::GetPopUp("Party is Full", "PopUps_Main"), .over = Tracker::ST->player, .color = {1, 0, 0, 1},
                  .kind = PopUp::News}.Show();
            return;
        }
        const Ref<HeroBase> hero = Parser::GetHeroBase(AllHeroes(), a.otherName);
        // A hero who was renamed without having joined is not named again. The flag is switched
        // off in the action itself, so it stays off if the action runs once more.
        if (hero && hero->renamedName != hero->originalName && !hero->hasJoined) a.genericBool2 = false;
        Party().AddNewMemberToParty(a.otherName, a.genericBool, a.substituteName, a.genericBool2);
        Party().AssignTrueNames();
    }
    void SwapHeroIntoParty() {                              // the player chooses who leaves for the first of listOfThings
        const Handle<Object> hero = Action().GetEntity(0);
        // PopulateSwapChocies runs with both flags already on, but before tempInvited points to
        // the new hero, so it must not rely on that.
        Party().inviteReplace = Shown().scrollController->pickingCharacterToSwap = true;
        Party().PopulateSwapChocies();
        Party().tempInvited = hero;
    }
    void RemoveCharacter() {
        const std::string& name = Action().otherName;
        // Every object of that name under the container goes, since the loop does not stop at the
        // first.
        for (const Handle<Object>& hero : Scene().containerDataHandler->heroContainerTransform->Children())
            if (hero->name == name) hero->Destroy();
        Scene().thisScene->RemoveHero(name);
        Done();
    }
    void HeroCanLeaveParty() { Allow(Action().listOfThings, &HeroBase::canBeDismissed, Action().genericBool); }
    void SetCharToWaiting() { if (const Ref<HeroBase> hero = Parser::GetHeroBase(AllHeroes(), Text(0))) hero->waiting = true; }

    // ---- Names. indexNum is the hero's place; genericBool2: its joining is announced afterwards.
    void RenameHero() {
        // Here indexNum counts in _heroBase, while the methods that ask for a name count in the
        // party's own lists.
        Saved()._heroBase[Action().indexNum]->renamedName = Action().otherName;
        Done();
    }
    void TellHeroName() {                                   // otherName's own; whoever had a name in an earlier game keeps it
        const Ref<HeroBase> hero = Parser::GetHeroBase(AllHeroes(), Action().otherName);
        if (hero && !Progress().newGamePlus) hero->renamedName = hero->originalName;
        Done();
    }
    void SetHeroNameFromParty() { AskForName(Party().partyMembers[Action().indexNum], Action().indexNum); }
    void SetHeroNameFromCollection() { AskForName(Party().partyCollection[Action().indexNum], Action().indexNum); }
    void SetHeroName() {                                    // a member, by its place among all heroes
        const int place = Parser::GetHeroIndex(Party().partyCollection[Action().indexNum]->name);
        if (place >= 0) AskForName(Party().partyMembers[place], place);
    }

    // ---- Rest
    void SpreadParty() {                                    // genericBool3: they get up
        Invoker& a = Action();
        // Written before the call, so SpreadParty begins from the state the action asks for and
        // not from what an earlier one left.
        Party().partySpread = a.genericBool3;
        // A first entry in listOfInts goes before indexNum: with listOfInts {2} and indexNum 0 the
        // call gets 2. Only without that list are the corner buttons hidden.
        const bool hasWay = !a.listOfInts.IsEmpty();
        Party().SpreadParty(hasWay ? a.listOfInts[0] : a.indexNum, a.otherName, a.indexNum2, a.genericBool);
        if (!hasWay) HideCornerButtons();
        Done();
    }
    void RestoreSpreadSettings() {
        ForgetSpread();
        Done();
    }
    void SuggestInnStay() {                                 // once the talk is over
        // The method is called by its name, so renaming it in UIState means changing this text as
        // well.
        Shown().CallLater("SuggestInnStay", 0);
        Done();
    }
    void StayAtInn() {
        Tracker::ST->toggleLight->ComeToRest();
        Party().StayAtInn(false);
        Done();
    }
    void SetLevelTabs() { for (const Handle<Object>& tab : Shown().levelUpTabs) Show(tab, Action().genericBool); }

private:
    // The shared end of the naming actions. The hero is kept as the action's entity, and its place
    // goes to the input along with the question. Done() follows as soon as OpenInput returns; the
    // new name is not read here.
    void AskForName(const Handle<Object>& hero, int place) const {
        Action().entity = hero;
        const std::string question = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Please_enter_a_name",
            "Please enter a name:\n");
        Shown().inputScroll->Get<InputController>()->OpenInput(question, true, hero, "character", place, Action().genericBool2);
        Done();
    }
};
DESCRIBE(PartyInvokers, AddNewMemberToParty, SwapHeroIntoParty, RemoveCharacter, HeroCanLeaveParty, SetCharToWaiting, RenameHero, TellHeroName,
         SetHeroNameFromParty, SetHeroNameFromCollection, SetHeroName, SpreadParty, RestoreSpreadSettings, SuggestInnStay, StayAtInn, SetLevelTabs);
