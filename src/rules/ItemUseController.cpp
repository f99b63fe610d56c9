/*
 * Carries out the use of an item. InvokeItemUse stores the item, the user and the targets, then
 * calls the method that the item names in onConsume. Such methods take no arguments and read those
 * three fields, so InvokeItemUse must come first. Healing, freeing, lasting growth and timed
 * effects have methods of their own, and each of these leaves the item's replacement, if it names
 * one.
 */
#include "rules/ItemUseController.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/GFPools.h"
#include "combat/GFStatusIcons.h"
#include "core/GFText.h"
#include "core/GameVariables.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "platform/Log.h"
#include "presentation/SoundController.h"
#include "rules/Attributes.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/Bag.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(ItemUseController, HealCharacters, HealAndCureCharacters, UnrootAndUnsilence, PermanentStatGain, ApplyStatChangeToCurrentCharacter);

// Who has fallen is out of the battle until it is over.
static List<Handle<EntityStats>> WholeParty() {
    // A copy, since the fallen are removed from it below and must stay in the party's own list.
    const List<Handle<EntityStats>> party = Party().allCharacterStats.Copy();
    const Handle<CombatCycler> battle = SceneController::sceneController->combatCycler;
    if (battle && !battle->roundOver) party.RemoveIf([](const Handle<EntityStats>& hero) { return !hero->Stands(); });
    return party;
}

void ItemUseController::InvokeItemUse(const Ref<ItemBase>& itemBase, EntityStats& whoUsesIt) {
    itemToUse = itemBase;
    user = whoUsesIt;
    // Targets are chosen when the use begins, before any delay, so later changes to the party do
    // not alter them.
    if (itemToUse->allCharacters) entitiesToEffect = WholeParty();
    else entitiesToEffect.Add(user);

    // Acting at once needs no delay and an object active in the scene; otherwise CallLater takes
    // over, even with a delay of 0. Only the immediate call reports a name that leads nowhere.
    if (invokeDelay != 0 || !object.IsActiveInScene()) CallLater(itemToUse->onConsume, invokeDelay);
    else if (!Call(itemToUse->onConsume)) Log::Error("Nothing happens with a consumed item: ", itemToUse->onConsume);
    Run(DestroyInvoker(0.1f));
}

Routine ItemUseController::DestroyInvoker(float waitTime) {
    co_await Seconds(waitTime);
    object.Destroy();
}

// ---- What is seen and heard of it

static void Flash(const EntityController& hero, Color color) {
    OutlineFlash{.fighter = hero.combatController, .outline = Party().FigureOf(*hero.entityStats).outlinerSpriteRenderer, .color = color, .size = 15, .seconds = 1.75f}.Start();
}

static void FlashPortrait(const EntityStats& hero, Color color, float speed) {
    // A negative place means the hero is not among partyMembers, and there may be fewer slots than
    // members; in both cases nothing flashes.
    const int place = Party().partyMembers.IndexOf(hero.object);
    if (place >= 0 && place < UI().ui_playerSlots.Count()) UI().BeginFlashCharacterIcon(UI().ui_playerSlots[place], color, speed);
}

void ItemUseController::PlaySound() const {
    SoundController& sounds = Sounds();
    sounds.Play(sounds.foodSounds, itemToUse->consumeSoundIndex);
}

// An empty itemToReplace means that nothing is left behind.
void ItemUseController::LeaveReplacement() { if (!itemToUse->itemToReplace.empty()) GenerateReplacement(itemToUse->itemToReplace); }

void ItemUseController::GenerateReplacement(const std::string& itemName) {
    Log::Line("GENERATING: ", itemName);
    GF::AddWeakItem(itemName);
}

// ---- Healing

void ItemUseController::Heal(EntityStats& target, bool tell) {
    // Stone takes no healing, and the sound is skipped as well.
    if (target.IsStone()) return;
    const EntityStats& drinker = *user;
    for (const Ref<ItemAttributeModifier>& bonuses : itemToUse->itemAttributeModifiers) {
        // Rounded before the multiplier and cut after it: 10 hit points at a multiplier of 1.25
        // make 12.5, so 12. The multiplier is that of the user, not of the target.
        const float plain = HalfEven(bonuses->modHitPoints);
        const float life = TowardZero(drinker.modItemMultiplier * plain);
        const float mana = TowardZero(drinker.modItemMultiplier * HalfEven(bonuses->modManaPoints));
        if (tell) Log::Line("amountToHeal: ", plain, " ", life);
        GF::GainLifeAndMana(target, life, mana, true, true);
        // Cyan if life outweighs mana, blue otherwise, also when both are equal.
        Flash(*drinker.entityController, life > mana ? Color{0, 1, 1, 0.85f} : Color{0, 0, 1, 0.85f});
    }
    PlaySound();
}

// Over a copy: whatever ends leaves the list.
template <class Test> static void End(const EntityStats& bearer, Test&& test) {
    // The handle is tested because an earlier end in this loop may have taken the change away.
    for (const Handle<StatChange>& change : bearer.statChange.Copy()) if (change && test(*change->SB)) change->ReturnStatsToNormal();
}

void ItemUseController::HealCharacters() {
    Log::Line("Entities to Effect: ", entitiesToEffect.Count());
    for (const Handle<EntityStats>& target : entitiesToEffect) Heal(*target, true);
    LeaveReplacement();
}

void ItemUseController::HealAndCureCharacters() {
    Log::Line("Entities to Effect: ", entitiesToEffect.Count());
    for (const Handle<EntityStats>& target : entitiesToEffect) {
        Heal(*target, false);
        // The title must match exactly; changes with other titles stay.
        End(*target, [](const StatChangeBase& change) { return change.statChangeTitle == "Poisoned"; });
    }
    LeaveReplacement();
}

// ---- Freeing

static bool Binds(const StatChangeBase& change) {
    // Three titles bind by name; a change with another title counts if its rooted is above 0.
    const std::string& title = change.statChangeTitle;
    return title == "Silence" || title == "Constricted" || title == "Chilled" || change.rooted > 0;
}

// Whoever was held may walk again in this very turn.
static void GiveSteps(EntityStats& freed, CombatController& user, CombatCycler& battle) {
    // The fraction is cut off: a rate of 5.9 gives 5 steps.
    freed.entityController->combatController->moveLimit = int(freed.movementRate);
    // The old moves and their highlights go first, so that AssessAvailablePositions does not add
    // to what was worked out while the hero was held.
    battle.availableMoves.Clear();
    battle.showAvailableMovesNum = 0;
    battle.combatAbilities->EmptyHighlightHolder();
    battle.AssessAvailablePositions(user, 0);
    battle.showAvailableMoves = false;
}

void ItemUseController::UnrootAndUnsilence() {
    Log::Line("Entities to Effect: ", entitiesToEffect.Count());
    for (const Handle<EntityStats>& target : entitiesToEffect) {
        // The bonds end before GiveSteps, which reads movementRate and would otherwise see the
        // rate from while they still held.
        End(*target, Binds);
        if (const Handle<CombatCycler> battle = SceneController::sceneController->combatCycler) GiveSteps(*target, *user->entityController->combatController, *battle);
        PlaySound();
        FlashPortrait(*target, {1, 0.6f, 0, 1}, 10);
        Flash(*target->entityController, {1, 0.6f, 1, 1});
    }
    UI().UpdateStatSlider();
    PlaySound();
    LeaveReplacement();
}

// ---- Growing

void ItemUseController::Taste() const {
    PlaySound();
    FlashPortrait(*user, {1, 0, 1, 1}, 5);
    Flash(*user->entityController, {1, 0, 1, 0.85f});
}

void ItemUseController::PermanentStatGain() {
    Log::Line("Applying Permanent Effect");
    EntityStats& hero = *user;
    // Each bonus is added to the hero's enhanced figure, with no StatChange that could end it.
    // Several modifiers add up: 1 and 2 make 3.
    for (const Ref<ItemAttributeModifier>& bonuses : itemToUse->itemAttributeModifiers)
        for (const HeroAttribute& a : heroAttributes) hero.*a.enhanced += (*bonuses).*a.ofItem;
    // Called once, after all the figures have grown.
    hero.CalculateEquipmentBonuses();
    LeaveReplacement();
    Taste();
    UI().UpdateStatSlider();
}

// One effect for each bonus, as long as the hero knows how to brew.
void ItemUseController::ApplyStatChangeToCurrentCharacter() {
    Log::Line("Applying Stat Effect");
    // The two lists run side by side: place i of one names the bonus, place i of the other gives
    // its amount, so there must be an amount for every name.
    for (const Ref<ItemAttributeModifier>& bonuses : itemToUse->itemAttributeModifiers)
        for (int i = 0; i < bonuses->attributesModifiedSoFar.Count(); ++i)
            Begin(bonuses->attributesModifiedSoFar[i], bonuses->attributeValuesModifiedSoFar[i]);
    user->CalculateEquipmentBonuses();              // one that was stacked upon another has not been counted yet
    LeaveReplacement();
    Taste();
    UI().UpdateStatSlider();
    UI().Bags().WriteStatBoxes();
}

void ItemUseController::Begin(const std::string& bonus, float amount) {
    Log::Line("LIST OF ATTRIBUTES: ", bonus);
    Log::Line("LIST OF ATTRIBUTES: ", amount);
    const EntityStats& hero = *user;
    // The change sits on the hero's object, not on this one, which is destroyed soon after.
    StatChange& change = *hero.object.Add<StatChange>();
    change.Created();
    change.attachedTo = hero.object;
    change.buffController = Tracker::ST->buffController;
    change.icons.Add(GF::GenerateBuffDebuff(bonus, hero.entityController->combatController));
    change.canStack = itemToUse->consumeStack;
    StatChangeBase& numbers = *change.SB;
    // The bonus name says which number of the change is set. An amount of 3 at a multiplier of 1.5
    // is 4.5 and becomes 4, as halves go to the even number.
    SetNumber(numbers, bonus, HalfEven(amount * hero.modItemMultiplier));
    // Five for each level of Brew, rounded down, but at least 10 and at most 9999: level 1 gives
    // 10, level 3 gives 15.
    numbers.statTimer = Clamp(Down(Parser::GetSkillLvl(hero, hero.skillsHolder->mySkills, "Brew") * 5), 10.f, 9999.f);
    // A name of fewer than three letters would make substr throw.
    numbers.statChangeTitle = GF::FirstCharToUpper(bonus.substr(3));            // "modSTR": "STR"
    // Judged by the amount before rounding; zero counts as a buff.
    numbers.statModType = amount < 0 ? "debuff_effect_1-1" : "buff_effect_1-1";

    // Goes into the list before Initiate, since a change that ended there would otherwise be added
    // after its end.
    Variables().globalStatChangesList.Add(change);
    change.Initiate();      // this may be its end: a stronger one works already
}
