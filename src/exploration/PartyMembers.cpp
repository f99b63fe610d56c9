/*
 * Takes heroes into the party, sends them away and keeps the party in order. A joining hero gets a
 * body, is raised to the party's level, regains its effects and traits, is recorded in the
 * database and then follows. A dismissed hero gives up camp duties and passing effects, is
 * recorded, leaves the lists and is spawned anew to walk to its waiting place. One slot number
 * means the same hero in partyMembers, the allCharacter lists and the database's _heroBase, so
 * these have to change together. Further methods deal with deaths, the choice of a leader and
 * remarks.
 */
#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/GFLookups.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "input/ButtonLists.h"
#include "input/DismissController.h"
#include "input/Navigation.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/FollowBobController.h"
#include "presentation/SoundNames.h"
#include "presentation/SwappedTextures.h"
#include "presentation/ToggleLight.h"
#include "rules/Attributes.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "story/AlertController.h"
#include "story/CommentBase.h"
#include "story/CommentController.h"
#include "text/LocalizationHelper.h"
#include "tutorial/TutorialManager.h"
#include "ui/Bag.h"
#include "ui/CampRoles.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/SpawnEntites.h"

// Larger than any slot, so code that shifts these indexes must leave it out first: lowered by one
// like a slot, it would become 9998 and no longer mean nobody.
static constexpr int nobody = 9999;                 // has that duty in camp

static void TellAboveLeader(const std::string& text, int kind) {
    PopUp{.text = text, .over = Tracker::ST->player, .size = 2, .scale = 0.5f, .color = {1, 235 / 255.f, 4 / 255.f, 1},
        .kind = PopUp::Kind(kind)}.Show();
}

// ---- Joining

void PartyController::AddNewMemberToParty(const std::string& memberToAdd, bool popUp, const std::string& subName, bool renameOnJoin) {
    const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, memberToAdd);
    if (!hero || !IsKnown(*hero) || Parser::GetHeroIndex(memberToAdd) >= 0) return;
    Log::Line("Joining: ", memberToAdd, " ", subName);
    database->_heroBase.Add(hero);
    // Read before hasJoined is set below; otherwise a new hero would pass for one who comes back
    // and would not be raised to the party's level.
    const bool isBack = hero->hasJoined;
    const float mana = float(hero->manaPoints);
    EntityStats& stats = *GeneratePlayer(hero);
    // Kept before the starting level is raised. With a start at 3 and a party level of 6,
    // startingLVL becomes 6, while LevelCharacter is still handed 3. A hero who comes back keeps
    // its starting level.
    const int levelToStopSkillsAt = stats.startingLVL;
    if (!isBack) stats.startingLVL = std::max(stats.startingLVL, AssessPartyLevel(true));
    Shown().CreateStatSliders();
    if (renameOnJoin) SetHeroName(partyMembers.Count() - 1);
    else if (popUp) Announce(*hero);

    hero->waiting = hero->atKiosk = false;
    hero->canJoinParty = hero->hasJoined = true;
    GrowIntoParty(stats, levelToStopSkillsAt);
    MakeReady(stats);
    database->RegisterHero(hero, stats);
    WalkAlong(stats);
    if (!isBack) return;
    stats.manaPoints = mana;                        // what it wears and can do makes room for more than it could hold at first
    stats.CalculateEquipmentBonuses();
}

void PartyController::TakeBack(const std::string& hero) {
    if (partyMembers.Count() >= 6) {
        // Six is the limit here. DismissCharacter removes whoever is the current talker, so the
        // first hero is made the talker to free a place before the other one joins.
        Shown().currentTalker = partyMembers[0];
        DismissCharacter();
    }
    AddNewMemberToParty(hero, false, "", false);
    LeaveTraining(hero);
    RemoveCharacterFromScene(hero);
}

void PartyController::Announce(const HeroBase& hero) const {
    const std::string news = LocalizationHelper::GetPopUpMessage("JoinedParty", "{0} has joined the party!", {hero.ShownName()});
    Shown().alertController->OpenAlert(news, 0, false, hero.ShownName(), true, true, false, nullptr, true);
    Sounds().Play(Cues::heroJoins, 0.5f);
}

void PartyController::GrowIntoParty(EntityStats& stats, int levelToStopSkillsAt) {
    HeroBase& hero = *stats.heroBase;
    // Levelling comes first, because the skill points below are reckoned from the level reached
    // here.
    if (stats.LVL < float(stats.startingLVL)) stats.LevelCharacter(levelToStopSkillsAt);
    // The list of known names makes the points a single gift: a hero who was dismissed and joins
    // again is already on it. A level of 2.5 is rounded up to 3 and gives 5 * 3 * 2 = 30 points.
    if (!database->_knownCharacters.Contains(hero.originalName)) {
        database->_knownCharacters.Add(hero.originalName);
        // What it would have earned on the way here: 10 points at level 2, 20 more at level 3 and so on. The first hero has them already.
        const int level = int(std::ceil(stats.LVL));
        if (level > 0 && hero.originalName != "Reziri") stats.skillPoints += 5 * level * (level - 1);
    }
    const List<Ref<SkillBase>>& skills = stats.skillsHolder->mySkills;
    for (int i = 0; i < skills.Count(); ++i) {
        Tracker::ST->leveler->SetSkillLvl(stats, stats.object, *skills[i]);
        Tracker::ST->leveler->UpdatePartySkills(stats, *skills[i], i);
    }
    hero.experiencePoints = std::max(hero.experiencePoints, 1);
    stats.experiencePoints = std::max(stats.experiencePoints, 1.f);
}

// Its traits come after what worked on it: what is told twice counts once.
void PartyController::MakeReady(EntityStats& hero) {
    EntityController& body = *hero.entityController;
    BringBackEffects(hero);
    for (int place = 0; place < EntityStats::Place::count; ++place) {
        BringBackEffects(hero.Worn(place));
        UI().CreateItemFollower(body, *hero.Worn(place));
    }
    body.combatController->featController->CatchUp();
    SetEmptyWeapon(hero);
    // Reckoned last, when the effects, the worn things, the traits and the empty weapon are all in
    // place.
    hero.CalculateEquipmentBonuses();
}

void PartyController::WalkAlong(EntityStats& stats) {
    if (const Handle<EntityShadow> shadow = stats.entityController->entityShadows; shadow && shadow->fakeRimLighting) shadow->fakeRimLighting->instant = true;
    Shown().Bags().TriggerLvlTabs();
    SingleFollow(stats.object);
    Shown().Bags().ResolveMissingOrExtra(stats);
    SetVisibleCharButtons();
    if (const Handle<SwappedTextures> palette = stats.object.Get<SwappedTextures>()) palette->Start();
    if (Tracker::ST->spellDetails->etherwalkTimer < 1) Tracker::ST->spellDetails->SetFadeOn();
}

// ---- Leaving

bool PartyController::AllButOneDead(Handle<Object> currentChar) const {
    // Also true when nobody stands at all, since the loop then finds no one to object. If only the
    // second hero stands, the answer is true for the second and false for the others.
    for (const Handle<Object>& member : Standing()) if (member != currentChar) return false;
    return true;
}

void PartyController::DismissPopUp() {
    if (Scene().inCombat) return;
    const Handle<DismissController> dialog = Shown().dismissController;
    const Handle<Object> hero = Shown().currentTalker;
    const int slot = hero ? partyMembers.IndexOf(hero) : -1;
    // A talker who is missing or not in the party gives slot -1 and counts as needed, so the
    // dialog stays closed and allCharacterStats is not read with a bad index further down.
    const bool isNeeded = slot < 0 || AllButOneDead(hero);
    if (isNeeded) TellAboveLeader(LocalizationHelper::GetPopUp("But I need you!", "PopUps_Main"), 1);
    if (dialog) dialog->object.SetActive(!isNeeded);
    if (isNeeded) return;
    currentCharacter = hero;
    if (dialog) dialog->titleText->text = LocalizationHelper::Say("Dismiss") + " " + allCharacterStats[slot]->displayName + "?";
    SetDismissButtons();
}

// An empty list offers no first choice, because reading entry 0 would fail.
static void OfferFirst(const List<Handle<Object>>& buttons) { Navigation::Offer(buttons, buttons.IsEmpty() ? nullptr : buttons[0]); }
void PartyController::SetDismissButtons() { OfferFirst(Tracker::ST->buttonLists->dismissButtons); }

void PartyController::SetDisarmButtons() {
    // The portraits are added to a copy. Added to the shared list itself, they would pile up there
    // with each call.
    const List<Handle<Object>> buttons = Tracker::ST->buttonLists->disarmButtons.Copy();
    buttons.AddAll(GF::AddValidPlayerButtons());
    OfferFirst(buttons);
}

void PartyController::ShowDismissButtons(bool showThem) {
    const UIController& shown = UI();
    // All the buttons are hidden before the checks, so each early return below leaves none
    // showing, and at most the talker's button comes back.
    for (const Handle<Object>& portrait : shown.ui_playerSlots) if (portrait->ChildCount() > 0) portrait->Child(0)->SetActive(false);
    const int slot = shown.currentTalker ? partyMembers.IndexOf(shown.currentTalker) : -1;
    if (slot < 0 || !showThem || Scene().inCombat || !UIState::IsShown(shown.inventoryUIElements)) return;
    const EntityStats& hero = *allCharacterStats[slot];
    if (!database->_heroBase[slot]->canBeDismissed || !hero.Stands()) return;
    // As large as on every other portrait, and in the same corner
    Object& button = *shown.ui_playerSlots[slot]->Child(0);
    const float aside = 16 * shown.canvasScale * Tracker::ST->settingsController->dpiValue;
    // The portrait is drawn at iconSize, so the button is scaled by the inverse: 0.8 on the
    // portrait and 1.25 on the button make 1 together. The distance from the corner grows with
    // canvas and dpi instead.
    button.SetLocalScale({1 / hero.iconSize, 1 / hero.iconSize, 1});
    button.SetPosition(shown.ui_playerSlots[slot]->Position() + Vec3(aside, aside));
    button.SetActive(true);
}

// The order of steps matters. Camp duties are looked up by slot and have to go while the hero
// still holds it; passing effects end before RegisterHero records the stats; RemoveMember then
// destroys the body, so stats must not be used after it. A party of one refuses to let its last
// hero go.
void PartyController::DismissCharacter() {
    UIController& shown = UI();
    if (shown.dismissController) shown.dismissController->object.SetActive(false);
    const int slot = shown.currentTalker ? partyMembers.IndexOf(shown.currentTalker) : -1;
    if (slot < 0 || partyMembers.Count() < 2) return;
    currentCharacter = partyMembers[slot];
    EntityStats& stats = *allCharacterStats[slot];
    // Kept in a Ref of its own, since RemoveMember takes the hero off the list and its name is
    // still needed for the waiting place and the formation.
    const Ref<HeroBase> hero = database->_heroBase[slot];
    LeaveCampDuties(slot);
    ForgetBelongings(stats);
    hero->waiting = true;
    database->RegisterHero(hero, stats);
    if (!UIState::IsShown(shown.combatResolutionUIElements))
        TellAboveLeader(LocalizationHelper::GetPopUpMessage("LeftParty", "{0} has left the party", {stats.displayName}), 2);

    RemoveMember(slot);
    if (slot == 0) {                                // what its talent let the party see goes with it
        if (Tracker::ST->cameraController->cameraIsZoomed) Tracker::ST->abilityDetails->TalentReziri();
        Tracker::ST->abilityDetails->ResetTalents();
    }
    ReturnToPlace(hero->originalName);
    CloseConversation();
    // The following hero has moved into the free slot and is shown next. If the last of four
    // leaves, slot 3 no longer exists and min(3, 2) picks the new last hero.
    ShowNextHero(std::min(slot, partyMembers.Count() - 1));
    SetCharacterBuffPositions(true);
    Variables().RemoveCharacterFromFormation(hero->originalName);
    Sounds().Play(Cues::isRefused);
    SetVisibleCharButtons();
    if (shown.inventoryToggle) shown.Bags().SetUpInventoryButtons();
    if (Tracker::ST->spellDetails->etherwalkTimer < 1) Tracker::ST->spellDetails->SetFadeOn();
}

void PartyController::LeaveCampDuties(int slot) {
    UIController& shown = UI();
    VariableBase& progress = Progress();
    const std::pair<Handle<Object>, const char*> duties[] = {{shown.firstAider, "Tender"}, {shown.keepWatcher, "Watcher"}, {shown.musicPlayer, "MusicPlayer"}};
    for (const auto& [holder, duty] : duties) if (holder == partyMembers[slot]) CampRoles::RemoveCampActor(duty);
    // The indexes have to follow the heroes who move up. If slot 2 leaves, an index of 2 becomes
    // nobody, 3 becomes 2, and 1 stays as it is.
    for (int* index : {&progress.firstAidIndex, &progress.watchIndex, &progress.musicIndex}) {
        if (*index == slot) *index = nobody;
        else if (*index > slot && *index != nobody) --*index;
    }
}

void PartyController::PutBack(int slot, EntityStats& hero) {
    // The hero goes back to the same slot among the children and in each parallel list. A
    // different slot in one of them would pair one hero's body with another's stats.
    hero.object.SetParent(object);
    hero.object.SetSiblingIndex(slot);
    partyMembers.Insert(slot, hero.object);
    allCharacterCC.Insert(slot, hero.entityController->combatController);
    allCharacterControllers.Insert(slot, hero.entityController);
    allCharacterStats.Insert(slot, hero);
    database->_heroBase.Insert(slot, hero.heroBase);
    VariableBase& progress = Progress();
    for (int* index : {&progress.firstAidIndex, &progress.watchIndex, &progress.musicIndex}) if (*index > slot && *index != nobody) ++*index;
}

// What floats along with it, the spell that it cast last, and what it owes to this place and this hour
void PartyController::ForgetBelongings(EntityStats& stats) const {
    // The loop runs over a copy, so that an effect may leave the hero's list while it is being
    // ended.
    for (const Handle<StatChange>& effect : stats.statChange.Copy())
        if (effect && (effect->SB->clearAfterEachScene || effect->SB->clearAtDayNightChange)) effect->ReturnStatsToNormal();
    const List<Handle<FollowBobController>>& followers = stats.entityController->followers;
    for (const Handle<FollowBobController>& follower : followers) if (follower) follower->object.Parent()->Destroy();
    followers.Clear();
    UIController& shown = UI();
    // The picture of the last spell is cleared only if this hero cast it; another caster's picture
    // stays.
    if (!shown.lastSpellImage || Tracker::ST->spellDetails->casterStats != Handle<EntityStats>(stats)) return;
    shown.lastSpellImage = nullptr;
}

void PartyController::RemoveMember(int slot) {
    // The handle is taken first because the list entry is gone by the time the body is destroyed,
    // which is the last step.
    const Handle<Object> member = partyMembers[slot];
    database->_heroBase.RemoveAt(slot);
    if (const List<Vec3>& seats = Tracker::ST->toggleLight->sittingTiles; slot < seats.Count()) seats.RemoveAt(slot);
    partyMembers.RemoveAt(slot);
    allCharacterCC.RemoveAt(slot);
    allCharacterControllers.RemoveAt(slot);
    allCharacterStats.RemoveAt(slot);
    const UIController& shown = UI();
    // The count is already the new one: when four become three, this starts at 3 and blanks the
    // images of that slot and those after it.
    for (int i = partyMembers.Count(); i < shown.ui_SlotImages.Count(); ++i) {
        const Handle<SpriteRenderer> blank = shown.Bags().blankItem ? shown.Bags().blankItem->Get<SpriteRenderer>() : nullptr;
        shown.ui_SlotImages[i]->sprite = blank ? blank->sprite : nullptr;
        shown.ui_SlotImages[i]->object.SetLocalScale(shown.scaleFixer);
    }
    SwapPlayerSprites();
    member->Destroy();
}

void PartyController::ReturnToPlace(const std::string& hero) {
    const SceneController& scene = Scene();
    if (!scene.spawnEntities) return;
    for (const Handle<Object>& place : scene.characterLocations) {
        if (place->name != hero) continue;
        // The hero is spawned at its waiting place and recorded there, and only then moved to the
        // player to walk back. The scene's record thus names the goal and not the point where the
        // walk begins. Without a place of that name nothing is spawned.
        const Handle<Object> body = scene.spawnEntities->SpawnCharacter(hero, place->Position());
        if (!body) return;
        scene.thisScene->AddHero(hero, body->Get<EntityController>()->entityState, HalfEven(Vec2(place->Position())));
        body->SetPosition(Tracker::ST->player->Position());
        return SendToWaitPos(*body);
    }
}

// By way of a place that can be reached from everywhere. The way is walked from its end.
static bool GoAround(EntityController& hero, Vec3 meetingPoint, Vec3 goal) {
    // Each leg is planned from where the body stands, so the body is set on the meeting point for
    // the second leg and put back before the result is looked at. A failure therefore leaves it
    // where it was.
    const Vec3 start = hero.object.Position();
    if (!hero.GoToLocation(meetingPoint)) return false;
    const List<Vec2> first = hero.movementList;
    hero.object.SetPosition(meetingPoint);
    const bool arrives = hero.GoToLocation(goal);
    hero.object.SetPosition(start);
    if (!arrives) return false;
    const List<Vec2> way(newList);
    // The second leg goes in first, because the goal has to be at the front. With G, g, M for the
    // second leg and M, a for the first, the way is G, g, M, a: M is kept once, and walkCounter
    // starts at 3, on a.
    for (const List<Vec2>& part : {hero.movementList, first}) for (const Vec2 point : part) if (!way.Contains(point)) way.Add(point);
    hero.movementList = way;
    hero.walkCounter = way.Count() - 1;
    hero.pos = {way.Last(), -1};
    return true;
}

void PartyController::SendToWaitPos(Object& hero) {
    EntityController& walker = *hero.Get<EntityController>();
    for (const Handle<Object>& place : Scene().characterLocations) {
        if (place->name != hero.name) continue;
        hero.SetActive(true);
        walker.entityStats->heroBase->atKiosk = false;
        // The direct way is tried first, then the one by the meeting point. If both fail, the walk
        // is stopped and the hero is set down at its place, with pos brought into line with the
        // body.
        if (walker.GoToLocation(place->Position()) || GoAround(walker, Scene().waitMidPoint, place->Position())) return;
        walker.StopMovement();
        hero.SetPosition(place->Position());
        walker.pos = place->Position();
        return;
    }
}

void PartyController::ShowNextHero(int slot) {
    UIController& shown = UI();
    Bag& bags = shown.Bags();
    // The slot must be a valid one, as it is used unchecked. The shown character, its stats and
    // its name are set together, before the bags are filled, so that they don't speak of different
    // heroes.
    shown.currentCharacter = partyMembers[slot];
    shown.characterStats = allCharacterStats[slot];
    shown.currentCharacterName = partyMembers[slot]->name;
    if (shown.inventoryToggle) {
        bags.PopulatePersonalInventory();
        bags.PopulateSharedInventory();
        bags.FillStatBoxes();
        shown.PlaceCharacterHighlighter();
    }
    shown.UpdateStatSlider();
}

// ---- The order of the party

void PartyController::SetVisibleCharButtons() {
    const UIController& shown = UI();
    for (int i = 0; i < shown.ui_playerSlots.Count(); ++i) shown.ui_playerSlots[i]->SetActive(i < partyMembers.Count());
    for (int i = 0; i < shown.statSliders.Count(); ++i) if (shown.statSliders[i]) shown.statSliders[i]->SetActive(i < partyMembers.Count());
}

void PartyController::CheckForPartyDeath() {
    GameVariables& game = Variables();
    // Once everybody has died, later calls do nothing, so death mode isn't started again from
    // here. In camp the fallen stay visible, but they still count as fallen for the test at the
    // end.
    if (game.allDied) return;
    if (!Camps())
        for (int i = 0; i < partyMembers.Count(); ++i) if (!allCharacterStats[i]->Stands()) partyMembers[i]->SetActive(false);
    if (Standing().IsEmpty()) game.ActivateDeathMode();
}

void PartyController::PromoteLeader() {
    if (partyMembers.IsEmpty()) return;
    // Looks for the first hero who stands and swaps it with slot 0. If slots 0 and 1 have fallen,
    // slot 2 changes places with slot 0. The loop has to end after the swap, since the order has
    // changed; if nobody stands, nothing is swapped.
    for (int i = 0; i < allCharacterStats.Count(); ++i) {
        if (!allCharacterStats[i]->Stands()) continue;
        if (i == 0) break;
        Shown().itemToSwap1 = Shown().ui_playerSlots[0];
        Shown().itemToSwap2 = Shown().ui_playerSlots[i];
        UI().PerformCharacterSwap();
        break;
    }
    // In camp, in combat or with a game saved in camp, the first member's own body is left as it
    // is; otherwise it is hidden.
    const bool isItself = Camps() || Progress().savedInCamp || Scene().inCombat;
    if (!isItself) partyMembers[0]->SetActive(false);
}

void PartyController::ProduceComment(const std::string& actionTaken, const std::string& inReferenceTo) {
    if (const Handle<TutorialManager> tutorials = Tracker::ST->tutorialManager; tutorials && tutorials->object.IsActiveInScene()) return;
    // The remarks of all standing heroes go into one pool, so a hero with three fitting remarks is
    // three times as likely to speak as a hero with one.
    std::vector<std::pair<int, Ref<CommentBase>>> remarks;          // and whose they are
    for (int i = 0; i < allCharacterStats.Count(); ++i) {
        const Handle<CommentController> hero = allCharacterStats[i]->commentController;
        if (!hero || !allCharacterStats[i]->Stands()) continue;
        for (const Ref<CommentBase>& remark : hero->myComments)
            if (!remark->hasBeenUsed && NameOf(remark->m_CharacterChoice) == inReferenceTo && NameOf(remark->m_ReacReason) == actionTaken) remarks.emplace_back(i, remark);
    }
    if (remarks.empty()) return;
    const auto& [hero, remark] = remarks[std::size_t(Random::Whole(0, int(remarks.size())))];
    // Marked on the shared record, so this remark is not picked again.
    remark->hasBeenUsed = true;
    // The key joins speaker, subject and action: owner A, reference B and action Left give
    // Comment_A_B_Left. The remark's own text is handed along as the fallback.
    const std::string key = "Comment_" + remark->ownerName + "_" + inReferenceTo + "_" + actionTaken;
    Variables().StartChatter(hero, LocalizationHelper::GetLocalizedStringOrFallback("Chatter_Main", key, remark->reaction), 1);
}
