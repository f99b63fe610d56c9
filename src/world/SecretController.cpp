/*
 * Runs a hidden thing from entering the scene until it is found. Created ties it to its saved
 * record and silently replays what was found or destroyed earlier. SecretFound then fades the
 * thing out or passes it to Discover, which rewards the party once, announces the news and opens
 * up the linked door or stash. What lasts is in the record shared with the scene; the flag for
 * initializing keeps the replay quiet.
 */
#include "world/SecretController.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementController.h"
#include "lifecycle/StatTracker.h"
#include "platform/Collider.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"
#include "world/Nearby.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/TrapController.h"

DESCRIBE(SecretController, SecretFound);

// A fresh record, so that Created has somewhere to write the name before it looks for a saved one.
SecretController::SecretController() : thisSecret(New<SecretBase>()) {}

Handle<TrapController> SecretController::Trap() const { return triggerController ? triggerController->trapLink : nullptr; }

// ---- Coming into the scene

void SecretController::Created() {
    const Handle<SceneController> scene = SceneController::sceneController;
    // The scene is tested first, so a call that comes before there is one does not use up the
    // single run.
    if (!scene || std::exchange(hasRun, true)) return;
    // An object "Lever" in a scene with the abbreviation "cav" becomes "Lever/cav". Two objects of
    // one name in a scene would share a record.
    thisSecret->secretName = object.name + "/" + scene->sceneAbbrev;
    if (const Ref<SceneBase> place = scene->thisScene) {
        // A saved record replaces the fresh one; otherwise the fresh one joins the scene's list,
        // and later changes to it are kept there.
        if (const Ref<SecretBase> known = Named::Last(place->sceneSecrets, &SecretBase::secretName, thisSecret->secretName)) thisSecret = known;
        else place->sceneSecrets.Add(thisSecret);
    }
    if (thisSecret->found) {
        if (triggerController && triggerController->neverDisable) Show(highlighter, true);
        SecretFound();
    }
    if (thisSecret->destroyed || thisSecret->disabled) {
        // The trap is switched off as well, and Start reads this when it decides about the area.
        if (const Handle<TrapController> trap = Trap()) trap->disabled = true;
        object.SetActive(false);
        SwitchOthers();
    }
    // Cleared after the replay above, since Discover announces nothing while it is set.
    initializing = false;
    thisSecret->secretType = NameOf(m_SecretType);
}

// A trap is dealt with by its own area.
void SecretController::Start() {
    const Handle<TrapController> trap = Trap();
    const Handle<BoxCollider> area = Get<BoxCollider>();
    if (area && trap && !trap->disabled && !thisSecret->disabled) area->SetEnabled(false);
}

// Both lists of the scene, objects and controllers, are entered and left together through this.
static constexpr Nearby<SecretController> inView{&SceneController::nearbySecrets, &SceneController::nearbySecretController};

void SecretController::BecameVisible() {
    inView.Enter(*this);
    SetEnabled(true);
}

void SecretController::BecameInvisible() {
    inView.Leave(*this);
    SetEnabled(false);
}

void SecretController::Update() {
    // After a failed try the wait lasts as long as difficulty says: at 5 it counts down from 5,
    // then allows a new try and is set to 5 again. Without a try it stands still.
    if (thisSecret->attempted) recheckTime -= Time::frame;
    if (recheckTime <= 0) {
        thisSecret->attempted = false;
        recheckTime = difficulty;
    }
    if (fadeMeOut) Fade();
}

void SecretController::Fade() {
    // From full opacity this takes about 1.5 seconds (1 / 0.65). One colour is shared by all
    // pictures, so they fade in step.
    fadeColor.a -= 0.65f * Time::frame;
    for (const Handle<SpriteRenderer>& picture : mySecretSpriteRs) if (picture) picture->color = fadeColor;
    if (fadeColor.a <= 0) object.SetActive(false);
}

// ---- Found

void SecretController::SecretFound() {
    // The two fading kinds do not pass through Discover, so they bring no reward or message here.
    if (m_SecretType == SecretType::FadeOut) fadeMeOut = true;
    else if (m_SecretType != SecretType::FadeIn) Discover();
    SwitchOthers();
}

void SecretController::SwitchOthers() const {
    for (const Handle<Object>& thing : setActives) Show(thing, true);
    // Hiding comes second, so a thing in both lists ends up hidden.
    for (const Handle<Object>& thing : setInactives) Show(thing, false);
}

void SecretController::Discover() {
    SecretBase& record = *thisSecret;
    // Marks it found and learns from it in one step; a record loaded as found gives no second
    // reward.
    if (!std::exchange(record.found, true)) Learn();
    const Handle<TrapController> trap = Trap();
    // Must be worked out before the highlighter is shown below, because a danger already
    // highlighted is no longer news. A danger whose trap is disabled or which is destroyed is not
    // announced either.
    const bool isNews = !IsDanger() || (!IsOn(highlighter) && !(trap && trap->disabled) && !record.destroyed);
    if (!initializing && isNews) Announce();
    if (!IsDanger() || !record.disabled) Show(highlighter, true);
    if (!IsDanger() && gateLink) record.hidden = false;
    Reveal();
}

// The first time only
void SecretController::Learn() const {
    const PartyController& party = Party();
    Tracker::ST->leveler->IncreasePartySkill(party.partyMembers, 0, "Awareness", difficulty);
    const MessageQueuer& messages = *Tracker::ST->messageQueuer;
    // The first member is named as the finder, so the party must not be empty.
    messages.logBook.Add(messages.GetMessage(MessageQueuer::MessageType::SpottedSecret, party.allCharacterStats[0]->displayName, "", "", ""));
    // Counted before the achievement is tested, so that the test can see the new total.
    ++Progress().statTracker->secretsFound;
    if (const Handle<AchievementController> achievements = Tracker::ST->achievementController) achievements->TestAchivement("ACH_FIND_ALL_SECRETS");
}

void SecretController::Announce() const {
    SoundController& sounds = Sounds();
    // These settings serve both kinds; a danger adds its own delay and offset below.
    PopUp sign{.over = Tracker::ST->player, .size = 2, .isAboveMenus = false, .kind = PopUp::News};
    if (IsDanger()) {
        const bool isTrap = m_SecretType == SecretType::Trap;
        sign.text = LocalizationHelper::GetPopUpMessage(isTrap ? "TrapAlert" : "HazardAlert", isTrap ? "TRAP!" : "HAZARD!");
        sign.color = {1, 0, 0, 1};
        sign.delay = 0.375f;
        sign.offset = {0, 0.8f};                            // above "Secret": both may be found at once
    } else {
        sign.text = LocalizationHelper::GetPopUp("Secret", "PopUps_Main");
        sign.color = {1, 235 / 255.f, 4 / 255.f, 1};
    }
    sign.Show();
    sounds.Play(IsDanger() ? Cues::trapIsSeen : Cues::warns, 0.5f);
}

void SecretController::Reveal() const {
    // The door's record is opened even when the secret was found on an earlier visit, as the
    // replay comes through here too.
    if (const Handle<DoorController> door = gateLink ? gateLink->Get<DoorController>() : nullptr) door->doorBase->hidden = false;
    if (!stashLink) return;
    // The record is changed first, so that SetVisiblity finds the new state.
    stashLink->stashBase->found = true;
    stashLink->stashBase->hidden = false;
    stashLink->SetVisiblity();
}
