/*
 * Turns what a trap leaves behind into a StatChange on its victim. The type's text picks a row of
 * the table; that row and the trap's own numbers fill the change, and a line for each type then
 * adds what sets it apart. Only after that is the change listed in globalStatChangesList, created
 * and initiated, in that order. A type that the table does not know leaves the victim untouched.
 */
#include "combat/GFTrapEffects.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/GFStatusIcons.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/UIState.h"
#include "world/SceneController.h"
#include "world/TrapController.h"

namespace {
// The two member pointers let one piece of code read the right resistance and the right tint for
// each row. A null tint leaves the portrait as it is.
struct TrapEffect {
    std::string_view type;
    const char* effectName;
    const char* title;
    const char* damageType;
    float EntityStats::*resistance;
    Color PartyController::*tint;                                   // of the victim's portrait
    bool isVisible;
};
}
static constexpr TrapEffect effects[] = {
    {"Ice", "chilled_1-1", "Chilled", "Ice", &EntityStats::resistIce, &PartyController::frostTint, true},
    {"Poison", "poisoned_1-1", "Poisoned", "Poison", &EntityStats::resistPoison, &PartyController::poisonedTint, true},
    {"Silence", "silenced_1-1", "Silence", "Magic", &EntityStats::resistMind, nullptr, false},
    {"Blind", "blinded_1-1", "Blind", "Magic", &EntityStats::resistMind, nullptr, false},
};

static void TintPortrait(const Object& hero, Color tint) {
    const List<Handle<Image>>& portraits = Shown().ui_SlotImages;
    const int place = Parser::GetHeroIndex(hero.name);
    // Somebody without a portrait, whose index falls outside the list, is passed over.
    if (place >= 0 && place < portraits.Count()) portraits[place]->color = tint;
}

// Bodies of fire don't feel the cold.
static void Chill(CombatController& fighter, StatChange& change) {
    const FeatController::BodyType body = fighter.featController->m_BodyType;
    // Such a victim still gets the change with its timer, and the tint, but no penalties, no
    // slower pace and no chilled flag.
    if (body == FeatController::BodyType::Fire || body == FeatController::BodyType::Lava) return;
    change.clearAtEndOfCombat = true;
    change.SB->modMovementRate = change.SB->modDodge = change.SB->modInitiative = -1;
    fighter.speedModifier = 0.5f;
    // Halved from whatever pace the animator had, so 1.2 becomes 0.6, while speedModifier is set
    // outright.
    fighter.anim->speed *= 0.5f;
    fighter.chilled = true;
}

void GF::AttachEffectOutsideCombat(const std::string& effectType, Object& effectDefender, const TrapController& thisTrap) {
    // The text has to match a row exactly, capital letter included. The search comes before Add,
    // so an unknown type adds no component.
    const TrapEffect* const effect = std::ranges::find(effects, effectType, &TrapEffect::type);
    if (effect == std::end(effects)) return;
    Log::Line("Attaching ", effectType, " Effect");
    CombatController& fighter = *effectDefender.Get<CombatController>();
    StatChange& change = *effectDefender.Add<StatChange>();
    change.attachedTo = effectDefender;
    change.buffController = Tracker::ST->buffController;
    change.icons.Add(GF::GenerateBuffDebuff("buff_null", fighter));
    StatChangeBase& numbers = *change.SB;
    // A scene of level 3 gives a timer of 3.
    numbers.statTimer = float(SceneController::sceneController->sceneLevel);
    numbers.visibleEffect = effect->isVisible;
    numbers.effectName = effect->effectName;
    numbers.statChangeTitle = effect->title;
    numbers.damageType = effect->damageType;
    numbers.statModType = "debuff_spell_1-1";
    numbers.ongoingEffect = true;
    numbers.minDamagePerTurn = float(thisTrap.dmgMin);
    numbers.maxDamagePerTurn = float(thisTrap.dmgMax);
    // Read once, at this moment: a resistance that changes later does not alter the number stored
    // here.
    numbers.vulnerabilityToDmg = (*effectDefender.Get<EntityStats>()).*effect->resistance;
    numbers.difficultyToBreak = float(thisTrap.difficulty);

    if (effectType == "Ice") Chill(fighter, change);
    // The damage range above is filled in for each type, but ongoingDamage is set here for poison
    // alone.
    if (effectType == "Poison") numbers.ongoingDamage = numbers.cycleEveryTurn = fighter.poisoned = true;
    if (effectType == "Silence") numbers.silenced = 1;
    if (effectType == "Blind") numbers.blind = 1;
    // By the table that is Silence and Blind. Chill has seen to Ice itself, and Poison does not
    // get the flag here.
    if (!effect->isVisible) change.clearAtEndOfCombat = true;
    if (effect->tint) TintPortrait(effectDefender, Party().*effect->tint);
    Variables().globalStatChangesList.Add(change);
    change.Created();                                   // the first of a walking party is not in the scene, and has not heard of it yet
    change.Initiate();
}
