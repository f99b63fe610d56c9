/*
 * Runs a training post: ties it to its saved record, places its slider, opens the choice of heroes
 * and turns trained time into progress. Created finds or adds the record in Progress().allKiosks,
 * and the slider and the menu then read from it who trains here. A press within reach opens the
 * menu, and a release is handed to the leader's WalkUpTo. The payout is static and works on a
 * record alone, so the post itself need not stand in the present scene.
 */
#include "world/KioskController.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "ui/UIState.h"
#include "world/KioskBase.h"
#include "world/SceneController.h"

DESCRIBE(KioskController);

KioskController::KioskController() : kioskBase(New<KioskBase>()) {}

bool KioskController::MayBeThere() const {
    const VariableBase& progress = Progress();
    return (!needsWeaponApproval || progress.canTrainWeapons) && (!needsSpellApproval || progress.canTrainSpells) && (!needsBrewApproval || progress.canTrainBrew);
}

void KioskController::Created() {
    if (!MayBeThere()) object.SetActive(false);
    myLocation = object.Position();
    if (!Scene().allKiosks.Contains(*this)) Scene().allKiosks.Add(*this);
    const List<Ref<KioskBase>>& posts = Progress().allKiosks;
    // The object's name is the key to the record. Renaming the object in the scene cuts the post
    // off from what was saved, and two posts of one name would share a record.
    if (const Ref<KioskBase> known = Named::Last(posts, &KioskBase::myKioskName, object.name)) {
        kioskBase = known;
        // Where the hero chose a spell, the record knows the choice and the scene does not, so the
        // saved name wins.
        if (setSpell) skillToAdvance = known->mySkillName;
        // Whoever walks with the party cannot also train here. This has to come before
        // AssignToKiosk, which would otherwise still find the name.
        if (Parser::GetHeroGameObject(Party().partyMembers, known->characterAssigned)) known->characterAssigned.clear();
        Scene().AssignToKiosk(*this);
        return;
    }
    kioskBase->myKioskName = object.name;
    kioskBase->mySkillName = skillToAdvance;
    kioskBase->mySkillDisplayName = mySkillDisplayName;
    posts.Add(kioskBase);
}

// ---- Its slider

void KioskController::UpdatePos() {
    if (!mySlider) return;
    // An inactive post hides its slider even while somebody is assigned, and the camera is not
    // needed then.
    const bool isShown = !kioskBase->characterAssigned.empty() && object.IsActiveInScene();
    mySlider->object.SetActive(isShown);
    if (!isShown) return;
    const CameraController& camera = *Tracker::ST->cameraController;
    mySlider->object.SetPosition(camera.thisCamera->WorldToScreen((sliderPos ? *sliderPos : object).Position() - camera.projectedFromPos));
}

// ---- Pressed

float KioskController::DistanceToLeader() const { return Distance(Vec2(Tracker::ST->player->Position()), Vec2(object.Position())); }

void KioskController::OnMouseDown() {
    UIState& shown = Shown();
    if (!Scene().TakesClicks() || shown.aMenuIsOpen() || DistanceToLeader() > rangeToReach) return;
    PartyController& party = Party();
    PlayerController& leader = Leader();
    Tracker::ST->spellDetails->ClearSpell("Etherwalk");
    shown.ToggleJoystick(false);
    // Noted before the menu opens, so that the menu's choice can be traced back to this post.
    party.currentKiosk = *this;
    Show(shown.charSelectMenu, true);
    leader.StopPlayerMovement(false, false);
    leader.upClickDamper = 2;
    if (summonMonsters) party.PopulateMonsterChoices();
    else party.PopulateCharacterChocies(kioskBase->characterAssigned);
}

void KioskController::OnMouseUp() { Leader().WalkUpTo(*this, rangeToReach); }

// ---- What the hero takes along

void KioskController::CheckForSkillAdvancement(KioskBase& post) {
    Log::Line("Checking Skill");
    Log::Line("Kiosk to check: ", post.myKioskName);
    // Less than one whole unit pays nothing and stays on the timer; 9999 marks time that does not
    // count.
    if (post.growthTimerRealtime < 1 || post.growthTimerRealtime == 9999) return;
    const Handle<EntityStats> hero = Party().GetHeroFromPartyOrHeroContainer(post.characterAssigned);
    if (!hero) return;
    const float whole = std::floor(post.growthTimerRealtime);
    Log::Line("Skill Growth Timer: ", whole);
    // Only whole units are taken off: 3.7 pays 3 and leaves 0.7 for next time. It comes after the
    // search for the hero, so a hero who is not found loses nothing.
    post.growthTimerRealtime -= whole;
    // The payment is capped at the time for one level. The lower bound on totalMND keeps the
    // divisor at 0.1 or more.
    const float paid = Clamp(whole, 0.f, std::max(post.neededForAdvancement, 0.f)), mind = std::max(hero->totalMND, 1.f) / 10;
    Leveler& leveler = *Tracker::ST->leveler;
    const SkillsHolder& known = *hero->skillsHolder;
    const int skill = Named::LastIndex(known.mySkills, &SkillBase::skillName, post.mySkillName), spell = Named::LastIndex(known.mySpells, &SpellBase::skillName, post.mySkillName);
    // With 3 units paid and a totalMND of 20, mind is 2: a skill gets 3 * 5 / 2 = 7.5. A spell
    // gets 1.5, and its percentLearned rises by 3 * 3 * 2 / 100 = 0.18.
    if (skill >= 0) leveler.UpdateSkillLVL(hero->object, post.mySkillName, true, paid * 5 / mind, skill, false);
    else if (spell >= 0) {
        leveler.UpdateAbilityLVL(hero->object, post.mySkillName, true, paid / mind, spell, true);
        known.mySpells[spell]->percentLearned += paid * 3 * mind / 100;
    }
}
