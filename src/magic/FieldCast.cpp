/*
 * Casts spells outside battle, from choosing a target to paying for the result. SpellOutOfCombat
 * checks the caster and either works at once, for spells on everybody, or gathers targets and
 * waits with castingSpell set. A chosen hero, creature or rune then comes in through one of the
 * two Initate methods, which run Work and EndCast. Work performs the spell by its name and charges
 * for it only if the spell reports success through spellConditionsMet. ForgetTargets clears what
 * aiming has gathered, both before a new cast and after it.
 */
#include "combat/GFPools.h"
#include "core/GameVariables.h"
#include "core/GFLookups.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/Navigation.h"
#include "lifecycle/AchievementController.h"
#include "magic/BattleCast.h"
#include "magic/FieldMagic.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Element.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/MoonCycleController.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"
#include "text/MessageQueuer.h"
#include "ui/Bag.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

static void Refuse(const EntityStats& hero, const char* english) { SayBesidePortrait(hero, LocalizationHelper::GetPopUp(english, "PopUps_Main")); }

static float Cost(const EntityStats& caster, const SpellBase& spell) {
    return Parser::GetSpellCost(caster, caster.skillsHolder->mySpells, spell.skillName, false);
}

// ---- Aiming

const char* SpellDetails::WhatBars(const EntityStats& caster, const SpellBase& spell) {
    // The first reason that applies is the one told; null means that nothing bars the spell. Mana
    // is asked about last, and having exactly the cost is enough.
    if (!caster.Stands()) return "Too weak to cast!";
    if (caster.silenced) return "Silenced!";
    if (float(spell.spellTier) > PartyController::HighestTier(caster)) return "Too difficult!";
    return caster.totalManaPoints < Cost(caster, spell) ? "Not enough mana!" : nullptr;
}

// By keys and pads it is pressed through an unseen button as large as its tile. That hangs beside the red cross, as anywhere else it would
// count as a window.
static Handle<Object> ButtonBefore(const Object& thing, std::function<void()> press) {
    const Camera& camera = *Tracker::ST->cameraController->thisCamera;
    // The corner lies half a unit from the middle, so twice the difference is a whole tile on the
    // screen.
    const Vec2 place = camera.WorldToScreen(thing.Position()), corner = camera.WorldToScreen(thing.Position() + Vec3{0.5f, 0.5f});
    const Handle<Object> button = Object::Make("Target", Tracker::ST->spellDetails->cancelCastingButton->Parent());
    Element& area = *button->Add<Element>();
    // Divided by the button's own scale: a tile 64 pixels wide under a scale of 2 needs a size of
    // 32.
    area.SetSize((corner - place) * 2 / button->Scale().x);
    button->SetPosition(place);
    button->Add<Button>()->listeners.push_back(std::move(press));
    return button;
}

List<Handle<Object>> SpellDetails::ButtonsOfTargets() {
    const List<Handle<Object>> buttons(newList);
    // The rune may be gone by the time the button is pressed, so the handle is tested then.
    for (const Handle<MoonCycleController>& rune : interactableRunes) buttons.Add(ButtonBefore(rune->object, [rune] { if (rune) rune->OnMouseUp(); }));
    for (const Handle<EntityController>& creature : interactableEntities)
        buttons.Add(ButtonBefore(creature->object, [this, creature] { if (creature) InitateSpellOCharacter({creature->entityStats}); }));
    // Added before the heroes' buttons join the list: ForgetTargets destroys only those made here
    // and leaves the portraits' buttons alone.
    thingsToDestroy.AddAll(buttons);
    if (!confirmedCharacters.IsEmpty()) buttons.AddAll(GF::AddValidPlayerButtons());
    return buttons;
}

void SpellDetails::SpellOutOfCombat() {
    if (!thisSpell || !casterStats) return Variables().WarnParty("Character or spell not available");
    EntityStats& caster = *casterStats;
    if (const char* reason = WhatBars(caster, *thisSpell)) return Refuse(caster, reason);
    UIController& shown = UI();
    shown.lastSpellImage = Content::Load<Sprite>("Abilities/" + thisSpell->skillName);
    // The lists must be empty before the conditions run, or targets of an earlier spell would
    // still be offered.
    ForgetTargets();
    if (thisSpell->allTarget) {
        if (shown.inventoryToggle) shown.Bags().CloseInventory();          // there is something to see
        // A copy, so that later changes to the targets leave the party's own list as it is.
        confirmedCharacters = Party().allCharacterStats.Copy();
        // No target is chosen here, so castingSpell was not set and EndCast is not needed.
        return Work();
    }
    // Each spell has an operation of its own for this, named after the skill with "Conditions"
    // behind it. What it leaves in the three lists of targets decides how aiming goes on.
    FieldMagic::Perform(object, thisSpell->skillName + "Conditions");
    const bool isForThings = !interactableEntities.IsEmpty() || !interactableRunes.IsEmpty();
    if (confirmedCharacters.IsEmpty() && !isForThings) return Refuse(caster, thisSpell->singleTarget ? "Nobody needs it!" : "Nothing in reach!");
    if (isForThings && shown.inventoryToggle) shown.Bags().CloseInventory();           // they stand behind it
    castingSpell = Party().usingOptionOnCharacter = true;
    shown.HighLightAllCharacters(confirmedCharacters);
    shown.SetButtonLineup(false);
    // With the bag open the red cross stays hidden.
    Show(cancelCastingButton, !shown.inventoryToggle);
    shown.ShowCampPanels();
    shown.SetWorldSpeed();
    const List<Handle<Object>> targets = ButtonsOfTargets();
    // The first hero who needs the spell is offered first. If that is the third in the party, it
    // is 2, and so the third button, as the portraits are then the only targets. For things it
    // starts at the first button.
    const int needy = isForThings || confirmedCharacters.IsEmpty() ? 0 : Party().allCharacterStats.IndexOf(confirmedCharacters[0]);
    if (targets.IsEmpty()) return;
    // Clamped, as the hero's index may lie outside the list of buttons.
    const Handle<Object> first = targets[std::clamp(needy, 0, targets.Count() - 1)];
    Navigation::Offer(targets, first);
    if (shown.inventoryToggle) Navigation::GoOnAt(first);           // from the spell's card
}

// A book that was put away lends it no longer.
bool SpellDetails::KnowsLastSpell() const { return thisSpell && casterStats && thisSpell->IsAtHand(); }

void SpellDetails::RepeatSpell() {
    // The same key both starts and gives up a spell.
    if (castingSpell) return CancelSpellsCasting();
    // Too little mana is passed over in silence here, while SpellOutOfCombat would have said so.
    if (KnowsLastSpell() && casterStats->totalManaPoints >= Cost(*casterStats, *thisSpell)) SpellOutOfCombat();
}

void SpellDetails::CancelSpellsCasting() {
    // In battle the aim belongs to the combat cycler, so it is given up there; EndCast is only for
    // the field.
    if (SceneController::sceneController->inCombat && SceneController::sceneController->combatCycler) CancelBattleCast();
    else if (castingSpell) EndCast();
}

void SpellDetails::ForgetTargets() {
    confirmedCharacters = newList;
    interactableEntities.Clear();
    interactableRunes.Clear();
    // Some marks may already be gone, so each handle is tested.
    for (const Handle<Object>& mark : thingsToDestroy) if (mark) mark->Destroy();
    thingsToDestroy.Clear();
    if (newRing) newRing->Destroy();
    newRing = {};
}

void SpellDetails::EndCast() {
    UIController& shown = UI();
    // Cleared first: from here on a late press on a target is turned away by both Initate methods.
    castingSpell = Party().usingOptionOnCharacter = false;
    ForgetTargets();
    Navigation::Forget();                                           // nobody is to be chosen any more
    if (shown.highlightHolder) shown.highlightHolder->DestroyChildren();
    if (shown.inventoryToggle) shown.PlaceCharacterHighlighter();   // whose spells these are
    Show(cancelCastingButton, false);
    shown.ShowCampPanels();
    shown.ToggleButtonLineup();
    shown.SetWorldSpeed();
    Leader().upClickDamper = 2;                                     // the same press is no order to walk
}

// ---- Casting

// Whoever needs no help is told so, and the spell goes on waiting.
void SpellDetails::InitateSpellOCharacter(List<Handle<EntityStats>> spellTheseCharacter) {
    if (!castingSpell) return;
    // Each target has to be among the heroes or creatures that the conditions found. One who is
    // not stops the whole cast before anything is spent, and castingSpell stays set.
    for (const Handle<EntityStats>& target : spellTheseCharacter) {
        if (confirmedCharacters.Contains(target) || interactableEntities.Contains(target->entityController)) continue;
        UI().HighLightAllCharacters(confirmedCharacters);
        return Refuse(*target, "No need of it!");
    }
    // The candidates give way to the chosen ones before Work, so the spell finds only these in the
    // list.
    confirmedCharacters = spellTheseCharacter;
    Work();
    EndCast();
}

void SpellDetails::InitateSpellOnObject(Handle<Object> spellThisObject) {
    // Only runes gathered while aiming are accepted; a press on another one changes nothing.
    if (!castingSpell || !interactableRunes.Contains(spellThisObject->Get<MoonCycleController>())) return;
    Work();
    EndCast();
}

void SpellDetails::Work() {
    // Cleared before each try, so the success of an earlier cast cannot charge for this one. The
    // spell's operation has to set it.
    spellConditionsMet = false;
    const float cost = Cost(*casterStats, *thisSpell);          // as the card says: casting it may raise its level
    FieldMagic::Perform(object, thisSpell->skillName);
    if (spellConditionsMet) PayAndLearn(cost);
    else if (thisSpell->allTarget) Refuse(*casterStats, "No need of it!");
}

void SpellDetails::PayAndLearn(float cost) {
    EntityStats& caster = *casterStats;
    SpellBase& spell = *thisSpell;
    // The fraction of the cost is dropped: 7.9 takes 7 points.
    GF::CalcualteMPLoss(caster, int(cost));
    // A MND of 20 adds 0.2, a fifth of the way to learning the spell.
    spell.percentLearned += caster.totalMND / 10 * 0.1f;
    // The flag is read and set in one step, so the message is written only when the spell is first
    // learned, though casting goes on adding to the percentage.
    if (spell.percentLearned >= 1 && !std::exchange(spell.isLearned, true)) {
        const MessageQueuer& log = *Tracker::ST->messageQueuer;
        const std::string name = LocalizationHelper::GetSkillInfo(thisSpell, LocalizationHelper::SkillTextType::Text, "Skills_Main");
        const std::string line = log.GetMessage(MessageQueuer::MessageType::Memorized, caster.displayName, name, "", "");
        log.messageQueue.Add(line);
        log.logBook.Add(line);
    }
    Tracker::ST->achievementController->TestAchivement("ACH_MEMORIZE_ALL_SPELLBOOK_SPELLS");
    // Comes after the progress is added, so that the locks are judged by the new state.
    Tracker::ST->leveler->ReassessLocks(caster, caster.skillsHolder->mySpells);
    // Mana has been spent, so the slider and the boxes in the bag are written anew.
    Shown().UpdateStatSlider();
    Shown().Bags().WriteStatBoxes();
}
