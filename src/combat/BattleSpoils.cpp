/*
 * Fills and shows the window after a battle. OpenResults clears what the fight left on the screen
 * and, after a victory only, has GatherSpoils make an icon for each of the fallen, collect loot
 * and gold and hand the stash to the window. CloseFight adds the blanks, undoes the changes on the
 * monsters, restores the heroes and writes the report. ParadeFallen uncovers the icons one by one
 * and relies on their standing in the order of `deadEnemiesList`. All of it works on the lists and
 * the stash that CombatCycler holds, which OpenResults has to prepare first.
 */
#include "combat/BattleEnd.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "combat/ShieldController.h"
#include "combat/WardMasterController.h"
#include "combat/WeaponController.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "input/UIJoystickController.h"
#include "lifecycle/AchievementController.h"
#include "platform/Animator.h"
#include "platform/Element.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/MatchSprites.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "rules/StatChange.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

static bool IsVictory() { return !Variables().justFled && !Variables().allDied; }
static void Clear(const Handle<Object>& holder) { if (holder) holder->DestroyChildren(); }
static void ShowParent(const Handle<TextGraphic>& text, bool isShown) { if (text) Show(text->object.Parent(), isShown); }

// ---- The spoils

// Where the next of the fallen stands: in rows that lean to the right, each a little higher.
struct Cascade {
    float right;                // the end of a row
    Vec2 offset;
    int column = -1;

    // The first call steps from -1 to column 0. At a `unit` of 1.5 the columns are 48 apart; a
    // place that would pass `right` starts a new row instead, 15 further right and 18 higher. The
    // offset stays and counts in the test, so later rows can hold fewer.
    Vec3 Next(Vec3 start, float unit) {
        constexpr float step = 32;
        if (offset.x + start.x + float(column + 1) * step * unit > right) {
            offset += Vec2{10, 12} * unit;
            column = 0;
        } else ++column;
        return {offset.x + start.x + float(column) * step * unit, start.y - 14 * unit + offset.y, 0};
    }
};

void BattleEnd::ShowInCascade(const Handle<Object>& fallen, Cascade& cascade) const {
    CombatCycler& battle = Battle();
    const EntityStats& enemy = *fallen->Get<EntityStats>();
    const bool isStill = enemy.frozen || enemy.permanentFreeze;
    Object& icon = *battle.cascader->Copy(battle.cascader->Position(), Shown().InBattle().cascadingEnemiesHolder);
    icon.name = fallen->Get<FeatController>()->myPrefabName;
    icon.SetActive(true);
    MatchSprites& match = *icon.Add<MatchSprites>();
    match.canvasImageToMatch = icon.Get<Image>();
    match.imageToMatch = enemy.entityController->myShadowSpriteRenderer;
    match.MatchLayers();
    match.SetEnabled(!isStill);
    icon.SetPosition(cascade.Next(battle.cascader->Position(), 1.5f * Shown().canvasScale));
    Element& place = *icon.Get<Element>();
    place.MovePivot({0, 0});                        // however large, it lies on the ground, within the window
    icon.SetLocalScale(enemy.pixel64 ? Vec3{2, 2, 1} : Vec3{enemy.iconSize, enemy.iconSize, 1});
    place.MovePivot({0.5f, 0.5f});
    if (enemy.frozen) return;
    Animator& body = *enemy.entityController->anim;
    body.SetBool(ParameterIds::inCombatStance, true);
    body.SetBool(ParameterIds::isDead, true);           // its picture falls here once more
}

void BattleEnd::ShowGold(int trainingValue) const {
    CombatCycler& battle = Battle();
    float luck = 1;
    for (const Handle<EntityStats>& hero : battle.partyController->allCharacterStats) if (hero->Stands()) luck += hero->findGold / 100;
    int& gold = battle.combatStash->goldCoins;
    // `gold` refers to the stash itself, so the sum shown is also the sum stored, and a second
    // call would scale it again. The division drops its remainder before luck counts: 103 coins at
    // a `trainingValue` of 4 are 25, and a luck of 1.5 makes 37.5, rounded up to 38.
    gold = int(std::ceil(luck * float(gold / trainingValue)));
    Shown().Bags().stashGoldText->text = NumberText(gold);
    ShowParent(Shown().Bags().stashGoldText, gold > 0);
}

void BattleEnd::GatherSpoils(int trainingValue) {
    CombatCycler& battle = Battle();
    UIController& shown = UI();
    Bag& bags = shown.Bags();
    Show(battle.quickSlots, false);
    // ShowInCascade copies this blank and measures from its place, so it has to be set before the
    // loop.
    battle.cascader = shown.InBattle().cascadingEnemiesBlank;
    const Element& end = *bags.combatInventorySlots[3]->Get<Element>();
    Cascade cascade{end.object.Position().x - end.Width() / 2};
    for (const Handle<Object>& fallen : battle.deadEnemiesList) {
        // Even one that leaves nothing behind gets an icon: ParadeFallen finds the icons by their
        // index, so none may be left out.
        ShowInCascade(fallen, cascade);
        if (fallen->Get<EntityStats>()->entityController->combatController->dropItems) GenerateLootDrop(fallen, trainingValue);
    }
    // Only now is the sum complete: GenerateLootDrop adds to it with each monster, and ShowGold
    // scales it once.
    ShowGold(trainingValue);
    TallyMonsterKills();
    battle.combatStashC = battle.combatStashObj->Get<StashController>();
    battle.combatStashC->stashBase = battle.combatStash;
    bags.currentStashC = battle.combatStashC;
    bags.stash = battle.combatStash;
}

void BattleEnd::OpenResults(int trainingValue) {
    CombatCycler& battle = Battle();
    UIController& shown = UI();
    BattleControls& controls = shown.InBattle();
    Bag& bags = shown.Bags();
    bags.SetUpCombatEndButtons();
    for (const Handle<Object>& thing : {Tracker::ST->floatingToolTip, Tracker::ST->floatingToolTip2, controls.combatSummonButton}) Show(thing, false);
    if (const Handle<Object> mark = Tracker::ST->toolTipItemHighlighter) mark->Destroy();
    if (shown.loreDropdown) shown.loreDropdown->interactable = true;
    Clear(controls.combatStatSlidersGroup);
    controls.allEntitiesID.Clear();
    controls.combatStatSliders.Clear();
    shown.sliderHPIndicators.Clear();
    Wards().RemoveCombatWards();
    SceneController::sceneController->disableAllClicking = false;
    shown.ToggleCombatResolution();
    ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
    if (!frame.mySprites.IsEmpty()) frame.myImage->sprite = frame.mySprites[0];
    if (battle.dummyLightObj) battle.dummyLightObj->Destroy();
    // Old icons must go before GatherSpoils adds new ones, or the indexes in ParadeFallen would
    // point at those of an earlier battle.
    Clear(controls.cascadingEnemiesHolder);

    // Both have to be set before GatherSpoils: loot is hung below `combatItems`, and the gold of
    // each monster is added to what the stash holds.
    battle.combatItems = bags.combatItemsHolder;
    battle.combatStash->goldCoins = 0;
    bags.stashGoldText->text = "0";
    ShowParent(bags.stashGoldText, false);
    // This has to come before GatherSpoils, whose CountSpoils switches the button off again when a
    // unique item lies in the pile.
    bags.combatContinue->interactable = true;           // it may have been waiting for spoils before which another game was loaded
    if (IsVictory()) GatherSpoils(trainingValue);
    for (const char* lore : {"ACH_LEARN_ALL_TRAITS", "ACH_LEARN_ALL_CHARACTERISTICS"}) Tracker::ST->achievementController->TestAchivement(lore);
}

// ---- The party as it was

void BattleEnd::ShowLeader() const {
    CombatCycler& battle = Battle();
    PlayerController& leader = *battle.thePlayer->Get<PlayerController>();
    leader.mySpriteRenderer->SetEnabled(true);
    if (leader.myEntityController->myShadowSpriteRenderer) leader.myEntityController->myShadowSpriteRenderer->SetEnabled(true);
    if (const Handle<SpriteMask> mask = leader.object.Get<SpriteMask>()) mask->SetEnabled(true);
    leader.myCollider->SetSize({0.95f, 0.95f});
    battle.toggleLight->GoOnTo(ToggleLight::Rest::None);
    if (battle.toggleLight->torchStatus && Tracker::ST->torchImage) Tracker::ST->torchImage->SetEnabled(true);
}

// What was held goes back among the things worn.
void BattleEnd::Disarm(CombatController& fighter) {
    if (fighter.weaponController) fighter.weaponController->iveBeenActivatedBefore = true;
    Show(fighter.myWeapon, false);
    fighter.SetEnabled(false);
    if (!fighter.myShield) return;
    // A `myShield` without a ShieldController is only hidden; one that has it first gets back the
    // first of its pictures.
    if (const Handle<ShieldController> shield = fighter.myShield->Get<ShieldController>()) {
        shield->iveBeenActivatedBefore = true;
        if (!shield->thisWeaponSprite.IsEmpty()) fighter.myShield->Get<SpriteRenderer>()->sprite = shield->thisWeaponSprite[0];
    }
    fighter.myShield->SetActive(false);
}

// A healthy hero tends one wounded friend: the last who lets himself be helped.
void BattleEnd::TendWounds(const List<Handle<EntityStats>>& healthy, const List<Handle<EntityStats>>& wounded) const {
    CombatCycler& battle = Battle();
    for (const Handle<EntityStats>& healer : healthy) {
        // It runs from the end of the list. A failed check moves on to the next patient, so a
        // healer may try them all, but the first success ends his turn. The patient then leaves
        // the list, and no later healer can tend him again.
        for (int i = wounded.Count() - 1; i >= 0; --i) {
            if (!wounded[i] || !healer) continue;
            EntityStats& patient = *wounded[i];
            if (!battle.leveler->SkillCheck(healer->object, patient.LVL, "FirstAid", 1, false, true)) continue;
            // A maximum of 52 gives 5.2, rounded to 5. The maximum cannot be passed, because only
            // heroes below half of it come into the list.
            patient.hitPoints += HalfEven(patient.totalMaxHP * 0.1f);
            const std::string news = battle.messageQueuer->GetMessage(MessageQueuer::MessageType::TendedWounds, healer->displayName, "", patient.displayName, "");
            GF::AddMessage(news);
            // WriteMessages reads this queue, so the heroes have to be restored before the report
            // is written.
            battle.messageQueuer->messageQueue.Add(news);
            wounded.RemoveAt(i);
            break;
        }
    }
}

void BattleEnd::RestoreHeroes() {
    CombatCycler& battle = Battle();
    const List<Handle<EntityStats>> healthy(newList), wounded(newList);
    for (const Handle<Object>& member : battle.partyController->partyMembers) {
        if (battle.heoroesStartedDead.Contains(member)) continue;
        EntityStats& hero = *member->Get<EntityStats>();
        CombatController& fighter = *hero.entityController->combatController;
        fighter.iveBeenActivatedAlready = true;
        fighter.checkedIn = false;
        fighter.moveLimit = 100;
        fighter.numberOfActionsLeft = hero.numberOfActions;
        member->SetParent(battle.partyManager);
        fighter.TurnOffAllAnimations();
        battle.partyController->RegenerateEquipSetup(hero);
        Disarm(fighter);
        // The dead too have been disarmed and put back below `partyManager` by now, but they
        // neither tend others nor are tended.
        if (fighter.isDead) continue;
        const float life = hero.hitPoints / hero.totalMaxHP;
        // From one half to three quarters of the maximum a hero is in neither list: too well to be
        // tended, not well enough to tend somebody.
        if (life > 0.75f) healthy.Add(hero);
        if (life < 0.5f) wounded.Add(hero);
    }
    battle.partyController->RefillMIssingItems();
    TendWounds(healthy, wounded);
}

// Brutes that came as such are listed by their size, those that chance made by their kind alone.
static std::string RosterEntryOf(const Object& monster) {
    const std::string kind = monster.Get<FeatController>()->myPrefabName;
    // A kind "Rat" with a `brute` of 3 is looked up as "Rat/Brute/2"; if the roster has no such
    // entry, plain "Rat" is returned.
    const std::string ofBrute = kind + "/Brute/" + NumberText(monster.Get<CombatController>()->brute - 1);
    return Tracker::ST->generateMonsterRoster->monsterRoster.Contains(ofBrute) ? ofBrute : kind;
}

// The queue holds plain text without its type, so the line is compared with the message that a new
// level of each member would give. It matches only while GetMessage builds the same text as when
// the line was queued.
static bool IsNewLevel(const std::string& line) {
    const MessageQueuer& log = *Tracker::ST->messageQueuer;
    for (const Handle<EntityStats>& member : Party().allCharacterStats)
        if (line == log.GetMessage(MessageQueuer::MessageType::GainedLevel, member->displayName, "", "", "")) return true;
    return false;
}

void BattleEnd::WriteMessages(float experience) const {
    Bag& bags = Shown().Bags();
    CombatCycler& battle = Battle();
    GameVariables& game = Variables();
    std::string levels, rest;
    const std::string lineBreak = bags.newLineTextBox ? bags.newLineTextBox->Get<TextGraphic>()->text : "\n";
    const List<std::string>& news = battle.messageQueuer->messageQueue;
    battle.messageQueuer->logBook.AddAll(news);
    for (int i = 0; i < news.Count(); ++i) {                // what happened ten times is told once
        // Only the first occurrence is written, with the count of all: A, B, A becomes "A ×2" and
        // then "B".
        if (news.IndexOf(news[i]) < i) continue;
        int times = 0;
        for (const std::string& other : news) times += other == news[i];
        const bool isLevel = IsNewLevel(news[i]);
        (isLevel ? levels : rest) += (isLevel ? "<color=#FFD97A>" + news[i] + "</color>" : news[i]) + (times > 1 ? "\u00a0×" + std::to_string(times) : "") + lineBreak;
    }
    std::string report = levels + rest;                     // nobody has to look for the levels among the skills
    if (experience > 0)
        report = "<color=#FFD97A>" + LocalizationHelper::GetLocalizedStringOrFallback("PopUps_Main", "ExperienceOfEach", "Each hero gained {0} EXP", {NumberText(experience)}) + "</color>" + lineBreak + report;
    if (game.justFled) {
        // GatherSpoils, and with it TallyMonsterKills, runs only after a victory, so those who
        // fell before a flight are entered here.
        for (const Handle<Object>& fallen : battle.deadEnemiesList) game.monstersKilled.Add(RosterEntryOf(*fallen));
        report += LocalizationHelper::GetPopUp("Heroes fled", "PopUps_Main");
    }
    bags.combatResolutionTextBox->Get<TextGraphic>()->text = report;
    if (const Handle<ScrollView> list = bags.combatResolutionTextBox->GetInParents<ScrollView>()) list->SetVerticalPosition(1);
}

void BattleEnd::CloseFight(float experience) {
    CombatCycler& battle = Battle();
    UIController& shown = UI();
    Bag& bags = shown.Bags();
    GenerateItemFill();
    for (const Handle<Object>& enemy : battle.allEnemiesList) {
        if (!enemy) continue;
        // A copy, so that the loop holds even if a change leaves `statChange` while it is being
        // undone. It goes from the last entry to the first.
        const List<Handle<StatChange>> changes = enemy->Get<EntityStats>()->statChange.Copy();
        for (int i = changes.Count() - 1; i >= 0; --i) if (changes[i]) changes[i]->ReturnStatsToNormal();
    }
    ShowLeader();
    bags.combatSlotStartNum = 0;
    bags.combatSlotFillStart = true;
    bags.PopulateCombatInventory(!IsVictory());
    Show(bags.combatResolutionTextBox->Parent()->Parent()->Parent(), true);
    // With nothing to take, the highlight goes straight to the button that continues.
    if (IsVictory() && battle.combatStash->myItems.IsEmpty() && battle.combatStash->goldCoins < 1) Tracker::ST->uiJoystickController->SetNewHighlightTarget(bags.combatContinue->object);
    Tracker::ST->cameraController->inCombat = false;
    battle.roundOver = true;

    const bool wasSwapped = battle.swappedCharacter && battle.originalSwap;
    if (wasSwapped) {
        // The swapped hero stands in the list only while RestoreHeroes walks through it, so that
        // he is restored like the others, and is taken out again right after.
        battle.partyController->partyMembers.Add(battle.originalSwap);
        battle.originalSwap->SetLocalScale({1, 1, 1});
    }
    RestoreHeroes();
    if (wasSwapped) battle.partyController->partyMembers.Remove(battle.originalSwap);
    WriteMessages(experience);
}

// ---- The fallen

Routine BattleEnd::ParadeFallen(float experience) {
    CombatCycler& battle = Battle();
    for (int i = 0; i < battle.deadEnemiesList.Count(); ++i) {
        co_await Seconds(0.5f);
        // Fetched only after the wait, because monster or icon may be gone by then. Without a
        // victory no icons were made: each of the fallen then costs its half second and is passed
        // over.
        const Handle<Object> fallen = battle.deadEnemiesList[i], holder = Shown().InBattle().cascadingEnemiesHolder;
        if (!fallen || i >= holder->ChildCount()) continue;
        const Handle<Object> icon = holder->Child(i);
        icon->Get<Image>()->SetEnabled(true);
        if (icon->ChildCount() > 0) if (const Handle<Image> more = icon->Child(0)->Get<Image>()) more->SetEnabled(true);

        const EntityStats& enemy = *fallen->Get<EntityStats>();
        const bool isStone = enemy.entityController->entityState->petrified;
        Animator& body = *enemy.entityController->anim;
        body.Restart();
        body.SetBool(ParameterIds::inCombatStance, true);
        body.SetBool(ParameterIds::isDead, true);
        if (isStone) body.SetBool(ParameterIds::petrified, true);
        body.Play(isStone ? ParameterIds::petrified : ParameterIds::combatDeathNormal);
        // `experience` only decides whether a number rises at all. The number itself is the
        // monster's own: an `experienceValue` of 12 at `LVL` 3 shows 36. Summoned monsters show
        // none.
        if (enemy.entityController->combatController->summoned || experience == 0) continue;
        Run(PopUp{.text = NumberText(enemy.experienceValue * enemy.LVL), .over = icon, .color = {0, 1, 1, 1},
            .isOverInterface = true, .delay = 0.375f, .isAboveMenus = false}.Rise());
    }
}

void BattleEnd::PutOutTorch() const { if (!Battle().torchStatusStStart) Battle().toggleLight->SetTorch(false, false); }
