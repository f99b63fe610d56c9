/*
 * Turns a press on a hero's picture into a swap, a summons to the battle, a spell choice or a
 * training assignment. Train does the main work: it frees the newcomer, settles whoever held the
 * post before, writes the new name into the kiosk's record and lets BeginLesson set the skill and
 * the amount needed. These steps read currentKiosk without a test, so it has to be set before a
 * picture is pressed for training.
 */
#include "exploration/PartyController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/KioskBase.h"
#include "world/KioskController.h"
#include "world/SceneController.h"
#include "world/SpawnEntites.h"

void PartyController::AssignCharacterToKiosk(Handle<Object> picture) {
    // A pending replacement takes the whole press: nothing below runs, not even EndChoice.
    if (inviteReplace) return ReplaceCharacter(picture);
    PreventUpClick();
    std::vector<std::string> parts;                 // "Veriviv", or "Veriviv/Spell/FireBall"
    for (const std::string_view part : Parts(picture->name)) parts.emplace_back(part);
    const std::string hero = parts[0];
    if (Scene().inCombat) {
        ClosePanel();
        Shown().InBattle().SummonHeroProxy(hero);
    } else if (AllButOneDead(Parser::GetHeroGameObject(partyMembers, hero))) {
        ClosePanel();
        Variables().WarnParty("Don't abandon your party!");
    } else if (currentKiosk->setSpell && parts.size() < 3) {
        // Leaves without EndChoice, because the choice isn't over. "Veriviv" has one part and
        // stops here at a post for spells; "Veriviv/Spell/FireBall" has three and goes on to
        // Train.
        return PopulateSpellChoices(picture);       // nobody moves before the spell is chosen
    } else if (const Handle<EntityStats> stats = Summon(hero)) Train(parts, *stats);
    else ClosePanel();
    EndChoice();
}

static bool WaitsHere(const std::string& hero) {
    for (const Handle<Object>& place : Scene().characterLocations) if (place->name == hero) return true;
    return false;
}

// Whoever waits in another place comes.
Handle<EntityStats> PartyController::Summon(const std::string& hero) const {
    // Looks before spawning, so that a hero who is already here doesn't get a second body. The
    // second search may still find nobody; the caller then closes the panel and nothing is
    // assigned.
    if (const Handle<EntityStats> here = GetHeroFromPartyOrHeroContainer(hero)) return here;
    if (Scene().spawnEntities) Scene().spawnEntities->SpawnCharacter(hero, currentKiosk->object.Position());
    return GetHeroFromPartyOrHeroContainer(hero);
}

// Nobody trains at two posts; and whoever trained at this one goes home, be that here or elsewhere. But the party never travels on
// without Reziri, whose story it is.
void PartyController::Train(const std::vector<std::string>& nameParts, EntityStats& stats) {
    const std::string& name = nameParts[0];
    // Taken before anybody is moved, since the same answer decides on the removal here and on the
    // dismissal near the end.
    const bool isMember = Parser::GetHeroIndex(name) >= 0;
    LeaveTraining(name);
    if (isMember) RemoveCharacterFromScene(name);
    KioskController& post = *currentKiosk;
    // A copy, because characterAssigned is overwritten below while TakeBack still needs the old
    // name.
    const std::string former = post.kioskBase->characterAssigned;
    const bool comesBack = former == "Reziri" && !WaitsHere(former);
    if (!former.empty()) {
        // Must come while the record still names the former trainee and holds that lesson's timer,
        // which BeginLesson sets back to 0.
        KioskController::CheckForSkillAdvancement(*post.kioskBase);
        const Handle<Object> holder = Scene().containerDataHandler->heroContainerTransform;
        const Handle<Object> body = holder ? holder->Child(former) : nullptr;
        // Whoever has a waiting place in this scene walks back to it. Others are taken out of the
        // scene and marked as free, except Reziri, who is left for TakeBack.
        if (body && WaitsHere(former)) SendToWaitPos(*body);
        else if (body && !comesBack) {
            Parser::GetHeroBase(database->_heroBaseCollection, former)->atKiosk = false;
            RemoveCharacterFromScene(former);
        }
    }
    post.kioskBase->characterAssigned = name;
    currentCharacter = Shown().currentTalker = Shown().currentCharacter = stats.object;
    const Vec2 place = post.object.Position();
    Scene().thisScene->AddHero(name, stats.entityController->entityState, {TowardZero(place.x), TowardZero(place.y)});
    BeginLesson(nameParts, stats);
    ClosePanel();
    if (isMember) DismissCharacter();
    if (comesBack) TakeBack(former);

    // Without a matching sprite the post keeps the picture it had.
    if (const List<Ref<Sprite>> pictures = SpritesOf("Characters/" + name + "_atlas_1"); post.charImage && !pictures.IsEmpty()) post.charImage->sprite = pictures[0];
    if (post.trainingImage) post.trainingImage->SetLocalPosition({0, -1, 0});
    Scene().AssignToKiosk(post);
}

// The order matters: the skills go from the hero's record to the stats first, because
// SetNeededForSkill looks the spell up there.
void PartyController::BeginLesson(const std::vector<std::string>& nameParts, EntityStats& stats) const {
    const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, nameParts[0]);
    stats.skillsHolder->mySkills = hero->mySkills;
    stats.skillsHolder->myAbilities = hero->myAbilities;
    stats.skillsHolder->mySpells = hero->mySpells;
    Log::Line("Current Character Name: ", nameParts[0]);
    SetNeededForSkill(nameParts, stats);
    KioskBase& record = *currentKiosk->kioskBase;
    record.growthTimerRealtime = 0;
    record.lastRecordedGlobalTime = Clock().WorldTime();
    // Read after SetNeededForSkill, which may just have changed skillToAdvance to the chosen
    // spell.
    if (currentKiosk->mySlider) currentKiosk->mySlider->SetValue(Tracker::ST->leveler->AmountToNexAbilitytLVL_HB(*hero, currentKiosk->skillToAdvance)[3]);
}

void PartyController::EndChoice() {
    PreventUpClick();
    Shown().ToggleJoystick(Progress().joystickUse);
    ClearChoices();
    Log::Line("Resetting Buttons from Kiosk");
    database->ResetHighlightButtons();
    if (Scene().inCombat) ReturnToField();
}

void PartyController::SetNeededForSkill(const std::vector<std::string>& nameParts, const Handle<EntityStats>& stats) const {
    KioskController& post = *currentKiosk;
    const bool isSpell = nameParts.size() > 2;
    if (isSpell) {
        post.skillToAdvance = post.kioskBase->mySkillName = nameParts[2];
        const Ref<SpellBase> spell = Parser::GetSpellBase(stats->skillsHolder->mySpells, nameParts[2]);
        post.mySkillDisplayName = post.kioskBase->mySkillDisplayName = LocalizationHelper::GetSkillInfo(spell, LocalizationHelper::SkillTextType::Text, "Skills_Main");
    }
    post.kioskBase->neededForAdvancement = std::ceil(Tracker::ST->leveler->AmountToNextSkillLVL2(nullptr, stats, post.skillToAdvance, false, isSpell));
}

// The same reckoning from the hero's record instead of live stats, so it needs no body in the
// scene. The skill comes from the kiosk's record too, not from the controller.
void PartyController::AdvanceNeededForSkill(const Ref<HeroBase>& hero, KioskBase& post, bool isSkill) const {
    post.neededForAdvancement = std::ceil(Tracker::ST->leveler->AmountToNextSkillLVL2(hero, {}, post.mySkillName, false, !isSkill));
}
