/*
 * Leads the party from the road to a camp or an inn and back again, one press of the camp button
 * at a time. GoOnTo sets the present step, and the flags that other code reads follow from it.
 * MakeCamp and BreakCamp do what must happen at once and leave the rest to a routine,
 * EngageCampfire or DisengageCampfire, which waits while the members walk; StandUp then gives the
 * leader back to the player. Torch and stealth are noted before the camp and restored after it.
 */
#include "presentation/ToggleLight.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/InteractionJoystick.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Content.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/FadeToNothing.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/LightFlicker.h"
#include "presentation/MusicController.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "presentation/TimeController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "story/AlertController.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "tutorial/ButtonBlinker.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

static constexpr const char* fire = "Prefabs/Effects/campfire_1-1";

// Where the scene has no description of its own, a tent is allowed.
static SceneBase::CampStatus Rule() { return Scene().thisScene ? Scene().thisScene->m_CampStatus : SceneBase::CampStatus::Tent; }
// Compares squares, so the two may be about 0.00001 units apart; height is ignored.
static bool IsAt(Vec3 a, Vec3 b) { const float x = a.x - b.x, y = a.y - b.y; return x * x + y * y < 1e-10f; }

// ---- The field's buttons

namespace {

constexpr int handInCamp = FieldRow::Stealth;       // nobody sneaks there

Handle<Object> Button(int place) { return place < Shown().buttonLineUp.Count() ? Shown().buttonLineUp[place] : Handle<Object>(); }
// The hand is one button that moves: in camp it takes the place of a button not used there, and
// afterwards it returns to ActionOutside. The button at `place` has to exist.
void PutHand(int place) { if (Button(FieldRow::Action) && Button(FieldRow::ActionOutside)) Button(FieldRow::Action)->SetPosition(Button(place)->Position()); }

// The camp button has a switch of its own because it must stay away while the party settles,
// although the hand and the map are there already. What the player has not gained yet stays hidden
// in any case.
void ShowFieldButtons(bool areShown, bool campToo) {
    Show(Button(FieldRow::Camp), areShown && campToo && Progress().campEnabled);
    Show(Button(FieldRow::Action), areShown && Progress().handEnabled);
    Show(Button(FieldRow::Map), areShown && Progress().mapEnabled);
}

void ShowSticks(bool areShown) {
    UIController& shown = UI();
    Show(shown.joyStick, areShown);
    Show(shown.iaJoyStick, areShown);
    if (shown.interactionJoystick) Show(shown.interactionJoystick->buttonDisc, areShown);
}

// Takes away the pictures alone. torchStatus stays as it is, so the torch still counts as lit
// during the camp.
void HideTorch() {
    if (Tracker::ST->torchImage) Tracker::ST->torchImage->SetEnabled(false);
    if (const Handle<SpriteRenderer> flame = Tracker::ST->toggleLight->torchAnimation) flame->object.SetActive(false);
}

} // namespace

// Where one is in reach of another, the party stays on that which it has reached.
static bool StandsOnRestSpot() {
    const Handle<Object> others = Scene().containerDataHandler ? Scene().containerDataHandler->otherObjectsTransform : nullptr;
    if (others) for (const Handle<Object>& spot : others->Children()) if (spot->name.find("RestSpot") != std::string::npos && IsAt(spot->Position(), Leader().object.Position())) return true;
    return false;
}

// ---- How far the evening is

void ToggleLight::GoOnTo(Rest step) {
    rest = step;
    // Read from the order of the steps: a new one has to be put on the right side of OnTheWay, or
    // the party counts as camping when it is not.
    camping = step > Rest::OnTheWay;
    // These are the steps in which somebody walks. ToggleCampFire refuses a press during them, so
    // a camp cannot be broken while it is still being made.
    Party().spreading = step == Rest::OnTheWay || step == Rest::Settling || step == Rest::GettingUp;
    if (const Handle<TimeController> clock = Tracker::ST->timeController) clock->timeAdvancing = step == Rest::TimeFlies;
    // A spell that waits for somebody holds the time, which all other steps take.
    if (SpellDetails& spells = *Tracker::ST->spellDetails; spells.castingSpell && step != Rest::None && step != Rest::Resting) spells.CancelSpellsCasting();
}

// ---- One press

bool ToggleLight::MayCamp() const { return !Scene().dialogueOpen && !Scene().searching && !Scene().disableAllClicking && !Shown().stashIsOpen; }

void ToggleLight::ToggleCampFire() {
    if (!MayCamp() || Party().spreading) { Log::Line("No camp now."); return; }
    UIController& shown = UI();
    // An open choice takes the press for itself: it is closed, and the camp stays as it is.
    if (shown.playerButtonHolder && shown.playerButtonHolder->ChildCount() > 0) return CloseChoice();
    ComeToRest();
    // Whoever camps already, or stands on a resting place, needs no walk. In a camp SettleHere
    // then breaks it up, so the same button serves both ways.
    const Handle<Object> spot = camping || StandsOnRestSpot() ? nullptr : Party().FindRestSpot();
    if (!spot) return SettleHere();
    GoOnTo(Rest::OnTheWay);
    Leader().TimelineMove(spot->Position());
    settling = Run(RestOnceInPlace(spot->Position()));
    shown.ClearPlayerButtons();
}

void ToggleLight::ComeToRest() {
    if (const Handle<Dropdown> lore = Shown().loreDropdown) lore->Hide();           // its button stays, and the world waits for a list that is open
    const bool isHidden = Leader().myEntityController->entityState->hidden;
    // Noted on the way in and left alone on the way out. Otherwise the press that ends the camp
    // would record the torch lit for it, and StandUp would leave that burning.
    if (!camping) {
        stealthStatusBeforeCamp = isHidden;
        lightStatusBeforeCamp = torchStatus;
    }
    if (isHidden) Leader().StealthBypass(false);
}

// Somebody was to be chosen for a duty: that comes first.
void ToggleLight::CloseChoice() const {
    Shown().ClearPlayerButtons();
    Tracker::ST->toggleLight->SetCampingHighlightButtons();
}

Routine ToggleLight::RestOnceInPlace(Vec3 placeToRest) {
    PlayerController& leader = Leader();
    Held hands = Scene().disableAllClicking.Hold();
    if (leader.walkCounter == -1 && leader.movementList.Count() == 1) leader.walkCounter = 0;
    while (!IsAt(leader.object.Position(), placeToRest) && leader.currentlyMoving) co_await EndOfFrame;
    // Let go before MayCamp is asked below: it refuses while clicking is disabled, and this hold
    // would count against the party itself.
    hands.reset();
    // Holds for an interrupted walk, too. If the leader was stopped short of the place, the party
    // is simply free again and no camp follows.
    GoOnTo(Rest::None);
    if (IsAt(leader.object.Position(), placeToRest) && MayCamp()) SettleHere();         // nothing was in the way
}

void ToggleLight::Refuse(std::string_view reason) const {
    static constexpr Color yellow{1, 235 / 255.f, 4 / 255.f, 1};
    PopUp{.text = LocalizationHelper::GetPopUp(std::string(reason), "PopUps_Main"), .over = Tracker::ST->player, .color = yellow, .isAboveMenus = false, .kind = PopUp::News}.Show();
    Shown().ClearPlayerButtons();
}

void ToggleLight::SettleHere() {
    UIController& shown = UI();
    // Tested before any group is shown or any step taken, so a refusal leaves everything as it
    // was.
    if (Leader().myEntityController->IsInWaterAt(Leader().object.Position())) return Refuse("Too Wet");

    if (IsOn(shown.alertScroll) && shown.alertController) shown.alertController->ClickCycle();
    if (shown.skillAbilitySpellButtonHolder) shown.skillAbilitySpellButtonHolder->DestroyChildren();
    if (Rule() == SceneBase::CampStatus::None) return shown.ClearPlayerButtons();

    const bool isInn = Rule() == SceneBase::CampStatus::Inn;
    // An inn shows its own group and hides the rest; elsewhere it is the other way round.
    for (int i = 0; i < campGroups.Count(); ++i) Show(campGroups[i], (i == Inn) == isInn);
    // An inn has its own routines in the party controller for coming and going, so neither a fire
    // nor seats are made here.
    if (isInn && camping) {
        Party().Run(Party().ReturnToGroupFromInnRest());
        Saved().ResetHighlightButtons();
    } else if (isInn) Party().StayAtInn(Progress().savedInCamp);
    else {
        sceneController = Scene();
        sceneController->campingTimeSpeed = 1;
        for (const Handle<Object>& choice : fireToggles) Show(choice, Progress().dozedevudiFire);
        // The speed was set to 1 above and is applied below, so both ways begin at the normal
        // pace, whatever the player had chosen during the rest.
        camping ? BreakCamp() : MakeCamp();
        shown.SetWorldSpeed();
    }
    shown.ClearPlayerButtons();
}

// ---- To the fire

static bool IsTakenByStranger(Vec3 place) {
    // Anyone outside the party whose centre is less than 0.75 units away counts. Members do not,
    // since they are about to move anyway.
    for (const Handle<EntityController>& body : Scene().nearbyEntityController)
        if (body && !Party().partyMembers.Contains(body->object) && Distance(Vec2(body->object.Position()), Vec2(place)) < 0.75f) return true;
    return false;
}

// Around the fire, one for each member, as long as there are any. Who flies may sit on water. Nobody sits down on a stranger while
// another place is free, even one behind the corner of something.
std::vector<Vec3> ToggleLight::FindSeats(Vec3 centre) const {
    std::vector<Vec3> free(GF::surroundingTiles.begin() + 1, GF::surroundingTiles.end()), seats;
    // Places without a stranger come first, and within both groups the order stays. The searches
    // below take the first match, so a stranger's place is chosen when nothing else is in sight.
    std::ranges::stable_partition(free, [&](Vec3 offset) { return !IsTakenByStranger(centre + offset); });
    const auto isOpen = [&](Vec3 from, Vec3 to) { return !Physics::IsBlocked(centre + from, centre + to, ignoreMask); };
    // A seat at (1, 1) may be hidden from the fire by a corner and still be reached by way of (1,
    // 0) or (0, 1); both legs have to be open.
    const auto leadsBy = [&](Vec3 corner, Vec3 seat) { return isOpen({}, corner) && isOpen(corner, seat); };
    for (const Handle<EntityController>& member : Party().allCharacterControllers) {
        const auto find = [&](const auto& isGood) { return std::ranges::find_if(free, [&](Vec3 offset) { return !member->IsInWaterAt(centre + offset) && isGood(offset); }); };
        auto seat = find([&](Vec3 offset) { return isOpen({}, offset); });
        // A member without a seat is passed over. The list is then shorter than the party, by
        // which MakeCamp knows that there is not enough room.
        if (seat == free.end()) continue;
        // The first match being a stranger's means that no free place can be seen directly, so now
        // the ways around a corner are tried. If these fail as well, the stranger's place is used.
        if (IsTakenByStranger(centre + *seat)) {
            const auto other = find([&](Vec3 offset) { return !IsTakenByStranger(centre + offset) && (leadsBy({offset.x, 0}, offset) || leadsBy({0, offset.y}, offset)); });
            if (other != free.end()) seat = other;
        }
        seats.push_back(*seat);
        // Taken out so that no two members get the same seat; the place has to be copied to the
        // result before.
        free.erase(seat);
    }
    return seats;
}

void ToggleLight::MakeCamp() {
    UIController& shown = UI();
    PartyController& party = Party();
    PlayerController& leader = Leader();
    VariableBase& progress = Progress();
    // The fire stands on whole coordinates: 3.4 becomes 3. The seats are offsets from this point.
    const Vec3 centre{HalfEven(leader.object.Position().x), HalfEven(leader.object.Position().y), -1};
    sittingTiles.Clear();
    if (party.instantSpread) {                          // as the game was saved
        lightStatusBeforeCamp = progress._torchStatus;
        // The save holds places in the world, and taking the centre away turns them into offsets
        // like those of FindSeats: a saved 12 with the centre at 10 becomes 2. The shorter of the
        // two lists sets the limit, should the party have changed in size.
        for (int i = 0; i < std::min(progress.sittingIndexX.Count(), party.partyMembers.Count()); ++i)
            sittingTiles.Add(Vec3(progress.sittingIndexX[i] - centre.x, progress.sittingIndexY[i] - centre.y));
    } else {
        progress.sittingIndexX = newList;
        progress.sittingIndexY = newList;
        for (const Vec3 seat : FindSeats(centre)) sittingTiles.Add(seat);
        // The last chance to refuse. From here on the step, the collider, the music and the camera
        // change, and it would take BreakCamp to undo them.
        if (sittingTiles.Count() != party.partyMembers.Count()) return Refuse("Not Enough Room");
    }
    // A copy, because StandUp empties sittingTiles.
    party.campPlacement = sittingTiles.Copy();
    GoOnTo(Rest::Settling);
    shown.aFloatingMenuIsOpen = true;
    // Nobody can run into the leader while the party settles. EngageCampfire opens the collider
    // wide and ends the safety once all sit.
    leader.myCollider->SetSize({0, 0});
    leader.combatSafety = 20;
    if (!shadowingLight) shadowingLight = Tracker::ST->shadowingLightObj;
    if (Scene().musicController) Scene().musicController->PlayCampingMusic();
    campFire = Content::Template(fire)->Copy({centre.x, centre.y, 0.05f});
    Tracker::ST->cameraController->cameraMoveSpeed = 3;
    // The routine waits for the end of the frame before it looks at the members, and by then
    // SendToSeats has given them their places.
    settling = Run(EngageCampfire());
    SendToSeats(centre);
    PartyController::ShowLeader(false);
    Show(leader.tempLight, false);
    if (const Handle<LightFlicker> flicker = Tracker::ST->shadowLightFlicker) {
        flicker->smoothing = 4;
        flicker->minIntensity = 0.5f;
        flicker->maxIntensity = 5;
    }
    if (shadowingLight) shadowingLight->SetLocalPosition({0, 0, -0.3f});
    shown.ToggleButtonLineup();
    ShowFieldButtons(true, false);
    HideTorch();
    Scene().ToggleEnemiesWithinDistance(30, true);
    Variables().tutorialObject = shown.campCenter;
}

void ToggleLight::SendToSeats(Vec3 centre) {
    PartyController& party = Party();
    // The lists of members, controllers and fighters run side by side: one index means the same
    // person in all three.
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        Object& hero = *party.partyMembers[i];
        EntityController& member = *party.allCharacterControllers[i];
        CombatController& fighter = *party.allCharacterCC[i];
        if (member.actionAlert) member.actionAlert->Destroy();
        fighter.SetEnabled(false);
        Show(fighter.myWeapon, false);
        // Whoever was not walking with the party, or cannot stand, starts from the fire. This has
        // to come before the speed is worked out from the distance.
        if (!member.followingPlayer || !member.entityStats->Stands()) hero.SetPosition(centre);
        // A restored camp may hold fewer seats than there are members; those left over get no
        // place to walk to.
        if (i >= sittingTiles.Count()) continue;

        const Vec3 seat = centre + sittingTiles[i];
        member.followingPlayer = false;
        hero.SetActive(true);
        member.SetEnabled(true);
        member.movementList.Clear();
        member.walkCounter = -2;
        member.pos = seat;
        member.waitCounter = 500000;                    // it does nothing of its own meanwhile
        member.animDelay = 1;
        if (!member.entityState->petrified) {
            member.anim->SetFloat("MoveX", 1);
            member.anim->SetFloat("AnimalWalkSpeed", member.walkAnimSpeed);
            member.anim->SetBool("Constantly_Idling", false);
        }
        // The speed grows with the way: one unit away gives 0.75 of the walking speed, two units
        // give 1.5, and both take equally long at the same walking speed.
        member.animalMoveSpeed = member.walkSpeed * Distance(Vec2(hero.Position()), Vec2(seat)) * 0.75f;      // all sit down together
        member.CheckFlip(seat.x, hero.Position().x);
        member.currentlyMoving = true;
        member.FeelGround(seat);
        // In a restored camp nobody is seen walking: the member is put on the seat straight away.
        if (party.instantSpread) hero.SetPosition(seat);
    }
}

Routine ToggleLight::EngageCampfire() {
    UIController& shown = UI();
    PartyController& party = Party();
    PlayerController& leader = Leader();
    EntityController& body = *leader.myEntityController;
    // Noted at the start, since the flag belongs to the party and may change during the waits.
    const bool restores = party.instantSpread;
    for (const Handle<SpriteRenderer>& outline : body.extraOutliners) if (outline) outline->object.Destroy();
    body.extraOutliners.Clear();
    if (body.outlinerSpriteRenderer) body.outlinerSpriteRenderer->SetEnabled(false);
    party.SetCharacterBuffPositions(false);
    shown.ToggleJoystick(false);
    ShowSticks(false);
    Held hands = Scene().disableAllClicking.Hold();     // nothing else begins until all sit
    co_await EndOfFrame;

    const Vec3 here = leader.object.Position();
    // The fire may have gone during the wait, and the steps below build on it.
    if (!campFire) campFire = Content::Template(fire)->Copy({HalfEven(here.x), HalfEven(here.y), 0.05f});
    // The flag is down for this one call, which brings back the stored state of the fire; later
    // changes find it up.
    campPopUp = false;
    ChangeCampfireState(Progress().campfireState);
    campPopUp = true;
    for (const Handle<EntityController>& member : party.allCharacterControllers) member->CheckFlip(member->pos.x, member->object.Position().x);
    PutHand(handInCamp);
    if (leader.myRimLighting) leader.myRimLighting->object.SetActive(false);
    leader.StopPlayerMovement(true, false);
    party.survivalBonus = party.GetSharedSkill({}, "Survival", false, false);
    // Practice counts once the timer has run out, and each gain sets it again, so camps made in
    // quick succession do not all raise the skill.
    if (gainSurvivalTimer <= 0) {
        Tracker::ST->leveler->IncreasePartySkill(party.partyMembers, float(party.AssessPartyLevel(false)), "Survival", 1);
        gainSurvivalTimer = 20;
    }
    MessageQueuer& log = *Tracker::ST->messageQueuer;
    log.logBook.Add(log.GetMessage(MessageQueuer::MessageType::PreparedCamp, party.allCharacterStats[0]->displayName, "", "", ""));
    Scene().campingTimeSpeed = 1;
    if (!restores) co_await Seconds(1);

    LightFire();
    TimeController& clock = *Tracker::ST->timeController;
    clock.SetEnabled(true);
    clock.sceneController = Scene();
    clock.ToggleTimeButtons(true, -1);
    if (Rule() == SceneBase::CampStatus::Inn && campGroups.Count() > Inn) Show(campGroups[Inn], true);
    SpringTraps();
    if (!restores) co_await Seconds(1);

    // The hold has lasted through both waits. From here the player may click again, though the
    // step becomes Resting a little further down, within the same run of the routine.
    hands.reset();
    for (const Handle<EntityController>& member : party.allCharacterControllers) {
        // On the way they faced their seats; now that they sit, they turn to the fire.
        if (campFire) member->CheckFlip(campFire->Position().x, member->object.Position().x);
        Show(member->entityStats->myBuffer, false);
        member->ClearDeadCampRoles();
    }
    SetCampValues();
    clock.SitCharacters();
    party.GenerateInterest();
    // The call switches to and fro, so the present state has to be asked first; BreakCamp does the
    // same in reverse.
    if (!shown.campingToggle) shown.ToggleCampingUI();
    ShowSticks(false);
    // The camp button returns here, and its next press breaks the camp. Where the scene allows no
    // camp it stays hidden.
    ShowFieldButtons(true, Rule() != SceneBase::CampStatus::None);
    ExplainCamp();
    leader.myCollider->SetSize({3, 3});                 // whoever comes near attacks
    leader.combatSafety = 0;
    GoOnTo(Rest::Resting);
    // Cleared at the very end, because MakeCamp, SendToSeats and this routine all go by
    // instantSpread. Left standing, it would make the next camp take its seats from the save.
    party.instantSpread = Progress().savedInCamp = false;
    ShowRecovery();
    SetCampingHighlightButtons();
}

static constexpr float crackles = 0.4f;             // so loud, next to other sounds

// For a change of the player's volume during the camp: at 0.5 the fire goes to 0.2 at once.
// Without a camp, a fire or a working source nothing happens.
void ToggleLight::MatchFireVolume() const {
    const Handle<AudioSource> crackling = camping && campFire ? campFire->Get<AudioSource>() : nullptr;
    if (!crackling || !crackling->IsEnabled()) return;
    Sounds().newFadeTriggered = true;               // it may still be growing louder
    crackling->volume = crackles * Tracker::ST->settingsController->masterSoundVolume;
}

void ToggleLight::LightFire() {
    // The party counts as carrying light as long as it camps. StandUp puts the torch out again if
    // it was not lit before, and HideTorch below removes its picture next to the fire.
    if (!torchStatus) SetTorch(true, false);
    SoundController& sounds = Sounds();
    sounds.Play(Cues::fireIsLit, 0.3f);
    HideTorch();
    if (!campFire) return;
    // The fire's parts are known by their order: the glow is child 0, the flames are child 3, and
    // StandUp fades child 1. A template with fewer children is allowed for, one in another order
    // is not.
    if (campFire->ChildCount() > 3) if (const Handle<SpriteRenderer> flames = campFire->Child(3)->Get<SpriteRenderer>()) flames->SetEnabled(true);
    if (const Handle<PointLight> glow = campFire->ChildCount() > 0 ? campFire->Child(0)->Get<PointLight>() : nullptr) glow->SetEnabled(true);
    const Handle<AudioSource> crackling = campFire->Get<AudioSource>();
    if (!crackling) return;
    const float wanted = Tracker::ST->settingsController->masterSoundVolume;
    // The authored volume is scaled first and is where the fade begins; it ends at 0.4 of the
    // player's volume.
    crackling->volume *= wanted;
    crackling->Play();
    sounds.newFadeTriggered = true;
    Run(sounds.FadeOutSound(crackling, crackles * wanted, 0.25f, false, false));
}

// A camp on top of a trap is noticed by whoever sits on it.
void ToggleLight::SpringTraps() const {
    // Goes through a copy, since a trap that springs may change the scene's own list.
    const List<Handle<TriggerController>> triggers = Scene().nearbyTriggerController.Copy();
    for (int i = triggers.Count() - 1; i >= 0; --i) {
        if (!triggers[i] || !triggers[i]->trapLink) continue;
        // The first member to set a trap off ends the search, so one trap does not spring for
        // several of them.
        for (const Handle<Object>& member : Party().partyMembers) if (Leader().CheckTrigger(*triggers[i], member->Position())) break;
    }
}

void ToggleLight::ExplainCamp() const {
    // Reads the flag and clears it in one step, so the hint and the pulsing buttons come with the
    // first camp alone.
    if (!std::exchange(Progress().firstCamping, false)) return;
    UIController& shown = UI();
    const List<std::string>& hints = Tracker::ST->messageQueuer->tooltipAlerts;
    hints.Add("While camping, Tap on Characters to speak to them.");
    shown.tooltipNum = Clamp(shown.tooltipNum + 1, 0, hints.Count() - 1);
    for (const Handle<Object>& duty : {shown.aidGroup, shown.watchGroup}) {
        const Handle<Image> button = duty ? duty->GetInChildren<Image>() : nullptr;
        if (!button) continue;
        ButtonBlinker& pulse = *button->object.Add<ButtonBlinker>();
        pulse.imageToBlink = button;
        pulse.bigSize = {1.05f, 1.05f, 1};          // larger, they would cover each other's words
    }
}

void ToggleLight::ShowRecovery() const {
    if (!tiredText) return;
    // A tiredness of 0.734 reads as 73%; values outside 0 to 1 are cut to 0% or 100%.
    const int rate = Clamp(int(HalfEven(Progress().tiredness * 100)), 0, 100);
    tiredText->text = LocalizationHelper::Say("Recovery Rate") + ": " + std::to_string(rate) + "%";
    tiredText->object.Parent()->SetActive(Tracker::ST->settingsController->tiredValue > 0 && Rule() != SceneBase::CampStatus::Inn);
}

// ---- And away from it

void ToggleLight::BreakCamp() {
    UIController& shown = UI();
    PartyController& party = Party();
    TimeController& clock = *Tracker::ST->timeController;
    // The clock is stopped before the step changes, so no more hours pass while the party gets up.
    clock.StopAdvance();
    GoOnTo(Rest::GettingUp);
    HideTorch();
    Tracker::ST->cameraController->cameraMoveSpeed = 10;
    PutHand(FieldRow::ActionOutside);
    if (shown.campingToggle) shown.ToggleCampingUI();
    if (const Handle<Object> musician = shown.musicPlayer) {
        musician->Get<Animator>()->SetBool("Sitting", true);
        clock.PlayMusicCharacter(musician, false);
    }
    // Without a fire the members gather where the leader stands.
    const Vec3 centre = campFire ? campFire->Position() : Leader().object.Position();
    for (const Handle<EntityController>& member : party.allCharacterControllers) {
        member->SetEnabled(true);
        member->pos = {Vec2(centre), -1};
        member->waitCounter = 500000;
        member->animDelay = 1;
        member->anim->SetFloat("MoveX", 1);
        member->anim->SetBool("Sitting", false);
        member->anim->SetBool("Sleeping", false);
        member->currentlyMoving = true;
        // Unlike on the way to the seats, the speed does not depend on the distance: whoever sat
        // closer arrives sooner.
        member->animalMoveSpeed = member->walkSpeed;
        member->FeelGround(member->pos);
        EntityState& state = *member->entityState;
        // All duties end with the camp; the next one begins with nobody on watch, tending, asleep
        // or playing.
        state.tending = state.watching = state.sleeping = state.playingMusic = false;
    }
    // The fire goes dark and quiet here, but its object stays until StandUp lets it fade, so the
    // members still have something to gather at.
    if (campFire) {
        if (campFire->ChildCount() > 3) if (const Handle<SpriteRenderer> flames = campFire->Child(3)->Get<SpriteRenderer>()) flames->SetEnabled(false);
        if (const Handle<PointLight> glow = campFire->ChildCount() > 0 ? campFire->Child(0)->Get<PointLight>() : nullptr) glow->SetEnabled(false);
        SoundController& sounds = Sounds();
        sounds.newFadeTriggered = true;
        if (const Handle<AudioSource> crackling = campFire->Get<AudioSource>()) Run(sounds.FadeOutSound(crackling, 0, 0.3f, true, false));
    }
    ShowFieldButtons(false, true);
    if (tiredText) tiredText->object.Parent()->SetActive(false);
    // What is left waits for a second, in which the members walk in; StandUp then takes them off
    // the map.
    settling = Run(DisengageCampfire());
    Saved().ResetHighlightButtons();
}

Routine ToggleLight::DisengageCampfire() {
    UIController& shown = UI();
    PartyController& party = Party();
    PlayerController& leader = Leader();
    if (const Handle<Object> panel = shown.campCenter ? shown.campCenter->Parent() : nullptr; panel && panel->ChildCount() > 2) panel->Child(2)->SetActive(false);
    HideTorch();
    if (torchImage) torchImage->SetPosition(Vec3(Vec2(leader.object.Position())) + Vec3(leader.mySpriteRenderer->flipX ? -0.3f : 0.3f, 0.3f));
    party.DeleteInterest();
    Scene().campingTimeSpeed = 1;
    if (Scene().musicController) Scene().musicController->ChooseDayOrNightTrack(true);
    if (leader.myShadowSpriteRenderer) leader.myShadowSpriteRenderer->SetEnabled(false);
    Progress().savedInCamp = false;
    Held hands = Scene().disableAllClicking.Hold();
    co_await Seconds(1);

    hands.reset();
    // A battle may have begun during the wait. It has its own use for the members, whom StandUp
    // would switch off.
    if (!Scene().inCombat && !leader.enteringBattle) StandUp();
}

void ToggleLight::StandUp() {
    UIController& shown = UI();
    PartyController& party = Party();
    PlayerController& leader = Leader();
    GoOnTo(Rest::None);
    TimeController& clock = *Tracker::ST->timeController;
    // The clock's own updates are for the camp alone: EngageCampfire switched them on.
    clock.SetEnabled(false);
    clock.ToggleTimeButtons(false, -1);
    for (int i = 0; i < party.partyMembers.Count(); ++i) {
        EntityController& member = *party.allCharacterControllers[i];
        member.SetEnabled(false);
        // On the road the leader's figure stands for the party, so the others vanish here before
        // PartyFollow takes over.
        party.partyMembers[i]->SetActive(false);
        member.currentlyMoving = false;
        if (member.actionAlert) member.actionAlert->Destroy();
    }
    party.PartyFollow();
    BecomeLeaderAgain();
    if (campFire && campFire->ChildCount() > 1) {
        const Handle<FadeToNothing> end = campFire->Child(1)->Add<FadeToNothing>();
        end->fadeSpeed = 0.25f;
        // The fade sits on a child, so it is told to take the parent, the whole fire, with it.
        end->destroyOnFade = end->destroyParent = true;
    }
    Scene().ToggleEnemiesWithinDistance(9, false);
    shown.aFloatingMenuIsOpen = false;
    sittingTiles.Clear();
    PutHand(FieldRow::ActionOutside);
    shown.ToggleButtonLineup();
    ShowSticks(Progress().joystickUse);
    // Puts out a torch that was lit for the camp and leaves one that burned before. Sneaking, too,
    // is taken up again if ComeToRest had ended it.
    if (torchStatus && !lightStatusBeforeCamp) SetTorch(false, false);
    if (stealthStatusBeforeCamp) leader.StealthBypass(true);
    shown.ToggleJoystick(true);
    shown.JoyStickButton(true);
}

// Undoes what MakeCamp and EngageCampfire did to the leader: the figure, its light and its rim are
// seen again, and the collider returns from the wide one of the camp to a size just under one
// unit.
void ToggleLight::BecomeLeaderAgain() {
    PlayerController& leader = Leader();
    PartyController::ShowLeader(true);
    Show(leader.tempLight, true);
    if (leader.myRimLighting) leader.myRimLighting->object.SetActive(true);
    if (leader.myFakeRimLighterRenedrer) leader.myFakeRimLighterRenedrer->SetEnabled(true);
    leader.myCollider->SetSize({0.95f, 0.95f});
    leader.combatSafety = 0;
    if (torchStatus && torchAnimation) torchAnimation->object.SetActive(true);
    Party().SetCharacterBuffPositions(true);
}

// Another game begins: whoever sits, or is on the way to the fire or back, is up at once.
void ToggleLight::ForgetCamp() {
    if (!camping && !Party().spreading) return;
    // Routines are stopped in all three places first, so that none of them wakes up later and goes
    // on with a camp that is gone.
    StopAll();
    Party().StopAll();
    Tracker::ST->timeController->StopAll();             // the nights at an inn
    if (camping) {
        BreakCamp();
        // BreakCamp has just started routines of its own, the fading sound and the wait before
        // standing up. They are stopped as well, and StandUp is called directly instead.
        StopAll();
        // Cleared before StandUp, which would otherwise send the leader sneaking into the next
        // game.
        stealthStatusBeforeCamp = false;
        for (const Handle<EntityController>& member : Party().allCharacterControllers) PartyController::SetEntityLayers(*member, "Characters");
        StandUp();
    }
    // Needed for a party that was still on its way to the resting place: it had no camp to break,
    // yet its step has to be taken back.
    GoOnTo(Rest::None);
    Party().instantSpread = false;
}
