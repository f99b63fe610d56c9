/*
 * Keeps the portraits beside the field in step with the party and lets two heroes change places.
 * Most of it goes by slot: one index picks a portrait, its bars and the hero's entry in the
 * party's parallel lists, so CreateStatSliders has to run again when members come or go. A change
 * of life or mana enters through UpdateStatSlider, which refreshes bars and icons before the party
 * looks to its leader. A swap enters through PerformCharacterSwap, which checks it, exchanges the
 * records and then redraws what is read by slot. Flashes run over several frames and share
 * flashes_ with Tint.
 */
#include "ui/UIController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "ui/Asked.h"
#include "ui/Bag.h"
#include "ui/PickList.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

static bool IsInBattle() { return SceneController::sceneController->inCombat; }

// ---- Life and mana

void UIController::CreateStatSliders() {
    // Bars are added in slot order, because UpdateSliders pairs statSliders[i] with the member at
    // i. Members beyond the last portrait get none.
    statSliders.Clear();
    createdStatSliders->DestroyChildren();
    for (int i = 0; i < partyController->partyMembers.Count() && i < ui_playerSlots.Count(); ++i) {
        const Handle<Object> bars = statSlider->Copy(createdStatSliders);
        bars->SetPosition(ui_playerSlots[i]->Position());
        bars->SetActive(true);
        statSliders.Add(bars);
    }
    UpdateSliders();
}

void UIController::UpdateSliders() {
    const List<Handle<EntityStats>>& members = partyController->allCharacterStats;
    for (int i = 0; i < std::min(members.Count(), statSliders.Count()); ++i) {
        if (!members[i] || !statSliders[i]) continue;
        const EntityStats& hero = *members[i];
        // Child 0 is the life bar and child 1 the mana bar, so the template must keep that order.
        // A maximum of 0 gives an empty bar instead of a division by zero.
        statSliders[i]->Child(0)->Get<Slider>()->SetValue(hero.totalMaxHP > 0 ? hero.totalHitPoints / hero.totalMaxHP : 0);
        statSliders[i]->Child(1)->Get<Slider>()->SetValue(hero.totalMaxMP > 0 ? hero.totalManaPoints / hero.totalMaxMP : 0);
    }
}

void UIController::UpdateStatSlider() {
    if (!partyController->partyMembers.IsEmpty()) {
        UpdateSliders();
        UpdateIconColors();
    }
    partyController->PromoteLeader();
    // While a battle has its cycler, the party's death is not looked for from here.
    if (!combatCycler) partyController->CheckForPartyDeath();
}

void UIController::UpdateIconColors() {
    const PartyController& party = *partyController;
    for (int i = 0; i < std::min(party.partyMembers.Count(), ui_SlotImages.Count()); ++i) {
        CombatController& fighter = *party.allCharacterCC[i];
        EntityController& hero = *party.allCharacterControllers[i];
        EntityState& state = *hero.entityState;
        // wasDown is read before SetDead below, so it holds the state in which the hero came into
        // this pass.
        const bool wasDown = fighter.isDead || state.petrified, stands = party.allCharacterStats[i]->Stands();
        if (stands) {
            hero.SetDead(false);
            // RejoinLeader moves a follower, so slots after the first go there only when they were
            // down and now stand, outside a battle. Without that test each refresh would throw
            // walking heroes back onto the trail. Slot 0 is not moved by it and may go there each
            // time.
            if (!Camps() && !party.partySpread && (i == 0 || (wasDown && !IsInBattle()))) RejoinLeader(i);
        }
        // If the hero has no sprite at this index, the portrait keeps the picture it had.
        const int face = state.petrified ? 239 : 0;
        if (face < hero.mySprites.Count()) ui_SlotImages[i]->sprite = hero.mySprites[face];
        // The first match wins: dead, then poisoned, then chilled. A petrified hero who does not
        // stand falls through to the live tint, as the stone face already tells its state.
        Tint(ui_SlotImages[i], !stands && !state.petrified ? party.deadTint : fighter.poisoned && stands ? party.poisonedTint : fighter.chilled && stands ? party.frostTint : party.liveTint);
        ui_SlotImages[i]->object.SetLocalScale(scaleFixer * party.allCharacterStats[i]->iconSize);
    }
}

// Whoever gets up again comes back on the leader's trail, as far behind as its place in the party.
void UIController::RejoinLeader(int slot) const {
    // Slot 2 takes point 6 of the trail; if the trail has only six points or fewer, the hero
    // appears on the leader itself. Slot 0 is not placed or shown, because the leader's object
    // stands for it.
    if (slot > 0) {
        const PlayerController& leader = Leader();
        const Handle<Object> hero = partyController->partyMembers[slot];
        const int point = 3 * slot;
        hero->SetPosition(point < leader.followList.Count() ? Vec3(leader.followList[point], -1) : leader.object.Position());
        hero->SetActive(true);
        Log::Line("FP: 8: ", slot);
    }
    partyController->allCharacterControllers[slot]->followingPlayer = true;
}

// ---- Two heroes change places

int UIController::SlotOf(const Handle<Object>& portrait) const { return portrait ? ui_playerSlots.IndexOf(portrait) : -1; }

// A portrait that was not found arrives as -1 and is refused by the smaller of the two; one
// without a hero is refused by the larger. In a party of four, 2 and 5 fail because 5 is not below
// 4.
bool UIController::MaySwap(int source, int target) const {
    const bool isChoosing = pickList->IsOpen() || WhatIsAsked() == Asked::Target;       // what is offered stands beside the heroes
    // During a battle, heroes may change places only between rounds, once the cycler says that the
    // round is over.
    if (isChoosing || (IsInBattle() && combatCycler && !combatCycler->roundOver)) return false;
    return std::min(source, target) >= 0 && std::max(source, target) < partyController->partyMembers.Count();
}

void UIController::PerformCharacterSwap() {
    const int source = SlotOf(itemToSwap1), target = SlotOf(itemToSwap2);
    Log::Line("Swapping ", source, " and ", target);
    if (!MaySwap(source, target)) return;
    PartyController& party = *partyController;
    PlayerController& leader = Leader();
    // Looked up before the exchange, since characterStats stays with its hero while the panel is
    // to stay with the slot.
    const int shownSlot = characterStats ? party.allCharacterStats.IndexOf(characterStats) : -1;
    const bool bothStand = party.allCharacterStats[source]->Stands() && party.allCharacterStats[target]->Stands();
    RestTalent();
    if (Tracker::ST->cameraController->cameraIsZoomed) Tracker::ST->abilityDetails->TalentReziri();      // nobody else could end it
    // The first member is hidden behind the leader's object and may have been left elsewhere. It
    // has to be brought here before the exchange, while slot 0 still means the old leader, who may
    // walk as a follower afterwards.
    if (!Camps()) party.partyMembers[0]->SetPosition(leader.object.Position());
    ExchangeHeroes(source, target);
    if (!Camps()) party.partyMembers[0]->SetActive(false);              // it is seen as the leader now, and may have been about to fade

    // Must be set before ToggleAllTabs, which would otherwise treat this as a change of panels.
    // After the exchange, the target slot holds the hero who was dragged.
    swappingCharacters = true;
    currentCharacter = party.partyMembers[target];
    ToggleAllTabs();
    party.SwapPlayerSprites();
    if (leader.myEntityController->entityState->hidden) leader.StealthBypass(true);        // the new leader walks upright
    else leader.myEntityController->CalulateHideValue(true);
    leader.ActivateConstantIdling();
    // Bars and portraits belong to slots, so they show the former heroes until both of these have
    // run.
    UpdateSliders();
    UpdateIconColors();
    if (source == 0 || target == 0) Tracker::ST->abilityDetails->ResetTalents();
    currentCharacterName = currentCharacter->name;
    party.PromoteLeader();
    if (!Camps()) WalkOn();
    // The controllers have moved with their heroes, but pos belongs to the slot. If slots 1 and 3
    // had pos 1 and 3, the exchange left 3 and 1, and this turns them back to 1 and 3.
    std::swap(party.allCharacterControllers[source]->pos, party.allCharacterControllers[target]->pos);
    if (shownSlot >= 0 && aMenuIsOpen()) KeepShowing(shownSlot);
    if (bothStand && !aMenuIsOpen()) Remark(source, target);

    party.SetCharacterBuffPositions(true);
    if (Tracker::ST->spellDetails->etherwalkTimer < 1) Tracker::ST->spellDetails->SetFadeOn();
    Sounds().Play(Cues::bagOpens, 0.35f);
}

// The new leader needs a moment before its talent works.
void UIController::RestTalent() {
    // A swap can lengthen the wait but not shorten it: 2 becomes 6, while 9 stays 9 and the button
    // keeps its picture.
    float& ticker = Leader().abilityTicker;
    if (ticker >= 6) return;
    ticker = 6;
    if (abilityButtonImage && specialWaiting) abilityButtonImage->sprite = specialWaiting;
}

// What belongs to a hero goes with it: its records, and its duty in camp.
void UIController::ExchangeHeroes(int source, int target) const {
    // Duties are stored as slots and must be renumbered along with the lists. For a swap of 1 and
    // 3, a watchIndex of 1 becomes 3, 3 becomes 1 and 2 stays. The five lists below run parallel,
    // so leaving one out would give a hero somebody else's records.
    VariableBase& progress = Progress();
    for (int* duty : {&progress.firstAidIndex, &progress.musicIndex, &progress.watchIndex}) *duty = *duty == source ? target : *duty == target ? source : *duty;
    const auto exchange = [&](const auto& list) { std::swap(list[source], list[target]); };
    exchange(partyController->partyMembers);
    exchange(partyController->allCharacterStats);
    exchange(partyController->allCharacterCC);
    exchange(partyController->allCharacterControllers);
    exchange(Saved()._heroBase);
}

// The leader's object stands for the first member; the others follow it, but for those who have fallen.
void UIController::WalkOn() const {
    const PartyController& party = *partyController;
    // The test for the fallen comes last in the loop because it takes back the activation above
    // it.
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        party.partyMembers[i]->SetActive(i > 0);
        if (i > 0) party.allCharacterControllers[i]->SetEnabled(true);
        party.allCharacterControllers[i]->followingPlayer = true;
        if (!party.allCharacterStats[i]->Stands()) party.partyMembers[i]->SetActive(false);
    }
}

// Open panels stay with the place in the party, and so show another hero now.
void UIController::KeepShowing(int slot) {
    // Needs a valid slot and a finished exchange. With slot 1 on show and a swap of 0 and 2, the
    // same hero stays on show, and currentCharacter, which the swap had set to the dragged hero,
    // is put back.
    UIController& shown = *this;
    Bag& bags = shown.Bags();
    currentCharacter = currentTalker = partyController->partyMembers[slot];
    currentCharacterName = currentCharacter->name;
    characterStats = partyController->allCharacterStats[slot];
    partyController->ShowDismissButtons(displayInventory);
    if (inventoryToggle) {
        ShowInventoryView();
        if (bags.characterNameBoxText) bags.characterNameBoxText->text = Saved()._heroBase[slot]->ShownName();
        if (displayInventory) bags.ToggleShowStats();
    }
    bags.TriggerLvlTabs();
}

// Marks stay until the player has seen the points.
void UIController::ShowNewPoints() const {
    // Marks beyond the party's size are hidden, and testing the size first keeps the lists from
    // being read past their end. The pointers to members let one loop serve all three kinds of
    // points.
    const PartyController& party = *partyController;
    const auto mark = [&](const List<Handle<Object>>& marks, int EntityStats::*points, bool HeroBase::*areSeen) {
        for (int i = 0; i < marks.Count(); ++i)
            Show(marks[i], i < party.partyMembers.Count() && *party.allCharacterStats[i].*points > 0 && !(*Saved()._heroBase[i].*areSeen));
    };
    mark(ui_skillIndicators, &EntityStats::skillPoints, &HeroBase::sawSkillPoints);
    mark(ui_abilityIndicators, &EntityStats::abilityPoints, &HeroBase::sawAbilityPoints);
    mark(ui_traitIndicators, &EntityStats::traitPoints, &HeroBase::sawTraitPoints);
}

// Somebody may have a word to say about who leads now, or who was sent to the rear.
void UIController::Remark(int source, int target) const {
    // Runs after the exchange, so members[0] is the new leader. In a party of four, 0 with 2 lets
    // the leader speak and 1 with 3 the one now in the rear; 0 with 3, or 1 with 2, passes in
    // silence.
    const List<Handle<Object>>& members = partyController->partyMembers;
    const int last = members.Count() - 1, first = std::min(source, target), second = std::max(source, target);
    if (first == 0 && second != last) partyController->ProduceComment("Leader", members[0]->name);
    else if (first != 0 && second == last) partyController->ProduceComment("Rear", members[last]->name);
}

// ---- Frames around portraits

Handle<Object> UIController::Frame(int slot) const {
    // The slot must be one that has a portrait; both callers take it from a lookup in the party
    // and leave out -1.
    const Handle<Object> frame = Content::Template("Prefabs/Highlighters/character_highlighter")->Copy(highlightHolder);
    frame->SetPosition(ui_playerSlots[slot]->Position());
    frame->SetActive(true);
    return frame;
}

void UIController::RemoveCharacterHighlighter() const { if (characterHighlighter) characterHighlighter->Destroy(); }

// The old frame goes first, so none is left when the current character is not in the party.
void UIController::PlaceCharacterHighlighter() {
    RemoveCharacterHighlighter();
    const int slot = currentCharacter ? partyController->partyMembers.IndexOf(currentCharacter) : -1;
    if (slot >= 0 && highlightHolder) characterHighlighter = Frame(slot);
}

// Empties the whole holder, and with it the frame of PlaceCharacterHighlighter, which lies there
// too. An empty list therefore just clears the frames.
void UIController::HighLightAllCharacters(const List<Handle<EntityStats>>& confirmedCharacters) {
    highlightHolder->DestroyChildren();
    for (const Handle<EntityStats>& hero : confirmedCharacters)
        if (const int slot = partyController->allCharacterStats.IndexOf(hero); slot >= 0) Frame(slot);
}

// ---- Flashes

std::vector<UIController::Flash>::iterator UIController::FlashOf(const Handle<Image>& icon) {
    return std::ranges::find_if(flashes_, [&](const Flash& flash) { return flash.icon == icon; });
}

// A flash ends in the colour that the icon should have by then.
void UIController::Tint(const Handle<Image>& icon, Color color) {
    if (const auto flash = FlashOf(icon); flash != flashes_.end()) flash->rest = color;
    else icon->color = color;
}

// Gives each icon its resting colour at once. The routines still running find their entry gone
// when they wake, and end without touching the icon.
void UIController::EndFlashes() {
    for (const Flash& flash : flashes_) if (flash.icon) flash.icon->color = flash.rest;
    flashes_.clear();
}

void UIController::BeginFlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed) {
    Run(FlashCharacterIcon(iconToFlashGO, colorToFlash, flashSpeed));
}

Routine UIController::FlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed) {
    // Lets tints set during the rest of this frame reach the icon before its colour is stored as
    // the one to return to.
    co_await EndOfFrame;
    const Handle<Image> icon = iconToFlashGO ? iconToFlashGO->Get<Image>() : nullptr;
    if (!icon) co_return;
    // A second flash on the same icon takes over the entry with a new number and keeps its resting
    // colour. Reading the icon again would store a half-faded flash colour as the one to end in.
    const int number = ++flashNumber_;
    if (const auto running = FlashOf(icon); running != flashes_.end()) running->number = number;      // that one ends
    else flashes_.push_back({icon, icon->color, number});
    icon->color = colorToFlash;
    co_await RealSeconds(0.25f);
    // After a quarter second in full colour, the fade takes 1 / flashSpeed seconds: half a second
    // at a speed of 2. The speed must be above 0, or part never reaches 1.
    for (float part = 0;; part += Time::realFrame * flashSpeed) {
        // Looked up anew after each wait, because other flashes may have changed the vector
        // meanwhile and made an older iterator invalid.
        const auto flash = FlashOf(icon);
        if (flash == flashes_.end() || flash->number != number) co_return;
        if (icon) icon->color = Blend(colorToFlash, flash->rest, part);
        if (!icon || part >= 1) {
            flashes_.erase(flash);
            co_return;
        }
        co_await NextFrame;
    }
}
