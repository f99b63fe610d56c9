/*
 * Decides each frame whether an object is present, and fades and switches what hangs on it.
 * RunConditionTest reads the sky into currentConditions, compares that with myConditions, and
 * passes the outcome to EnableObject for the visible side and to ToggleSwitch for the linked
 * toggle. Objects with childRunes run after the others' Update, so they see the children's results
 * of the same frame. A click during the spell writes the place into the saved list of bound runes.
 */
#include "presentation/MoonCycleController.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "magic/SpellDetails.h"
#include "platform/Collider.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/RotationController.h"
#include "presentation/ToggleLight.h"
#include "world/SceneController.h"
#include "world/ToggleBase.h"
#include "world/ToggleController.h"

DESCRIBE(MoonCycleController);

void MoonCycleController::Created() {
    setColor.a = 0;
    if (mySpriteRenderer) mySpriteRenderer->color = setColor;
}

void MoonCycleController::Start() {
    currentConditions = newList;
    currentConditions.Resize(10);
    // The order is shared with LookAtSky: the sun and three moons up at 0 to 3, the same four down
    // at 4 to 7, then the two Fae entries.
    myConditions = {sunUp, tethrysUp, gammonUp, mialaUp, sunDown, tethrysDown, gammonDown, mialaDown, hasFaeOnTeam, noFaeOnTeam};
    dnController = Tracker::ST->dayNightController;
    for (const Handle<CombatController>& member : Party().allCharacterCC)
        earlyFaeCheck |= member->featController && member->featController->m_CreatureType == FeatController::CreatureType::Fae;
}

// ---- Whether it is there

void MoonCycleController::RunConditionTest() {
    LookAtSky();
    if (myCollider && Time::scale > 0) myCollider->SetEnabled(false);          // only a spell that is being aimed makes it a target
    conditionsMet = IsMet() || bindObject;
    EnableObject(conditionsMet);
    ToggleSwitch(conditionsMet);
}

void MoonCycleController::LookAtSky() {
    const List<Handle<RotationController>>& dials = dnController->rotationControllers;
    for (int i = 0; i < std::min(4, dials.Count()); ++i) {
        const RotationController& dial = *dials[i];
        // The sun also counts as up while lightTimer differs from 1, whatever the dial shows; sun
        // up and sun down can then both hold.
        currentConditions[i] = i == 0 ? dial.risen || Tracker::ST->spellDetails->lightTimer != 1 : dial.north;
        currentConditions[i + 4] = i == 0 ? dial.set : dial.south;
    }
    currentConditions[8] = earlyFaeCheck && !Party().partyMembers.IsEmpty();
    currentConditions[9] = !currentConditions[8];
}

// Conditions that aren't asked for are ignored, so with none set it is met under every sky. Empty
// child handles are passed over.
bool MoonCycleController::IsMet() const {
    if (!childRunes.IsEmpty()) {
        for (const Handle<MoonCycleController>& child : childRunes) if (child && !child->conditionsMet) return false;
        return true;
    }
    for (int i = 0; i < myConditions.Count(); ++i) if (myConditions[i] && !currentConditions[i]) return false;
    return true;
}

bool MoonCycleController::IsBlocked() const { return blockedByToggle && blockedByToggle->toggleBase->buried; }

// Covers only a part of the remaining way at each call, so the fade slows down as it nears its
// end.
void MoonCycleController::MoveColor(bool isShown, float part) {
    setColor.a = isShown ? 1 : 0;
    if (mySpriteRenderer) mySpriteRenderer->color = Blend(mySpriteRenderer->color, setColor, part);
}

void MoonCycleController::EnableObject(bool enabled) {
    const bool isShown = enabled && !IsBlocked();
    // From here the moons' height alone rules the picture and the objects; the conditions and the
    // block have no say in them.
    if (fadeWithMoon) return FadeWithMoons();
    MoveColor(isShown, Time::realFrame);
    for (int i = 0; i < toggleObjects.Count(); ++i) {
        if (!toggleObjects[i]) continue;
        if (objectsNowPerm) { toggleObjects[i]->SetActive(true); continue; }
        if (i < toggleObjectSRs.Count() && toggleObjectSRs[i]) {
            SpriteRenderer& picture = *toggleObjectSRs[i];
            if (mySpriteRenderer) picture.color = mySpriteRenderer->color;
            // The object stays active until its alpha is down to 0.01, or the fade out would be
            // cut short.
            if (!isShown && picture.color.a > 0.01f) continue;                  // it leaves when it has faded
        }
        toggleObjects[i]->SetActive(isShown);
    }
}

void MoonCycleController::FadeWithMoons() {
    const auto height = [&](int dial) { return dnController->rotationControllers[dial]->Height() / 20; };
    // 1 with the sun at height 0 or above, 0.5 at -10 and 0 from -20 down.
    const float daylight = Clamp(height(0), -1.f, 0.f) + 1;
    float moonlight = 1;
    const bool moons[] = {tethrysUp, gammonUp, mialaUp};
    // If several moons are set, the last one counts; with none, moonlight stays 1. A moon at 10
    // with the sun at -20 gives 0.5, and an alphaMultiplier of 0.5 makes that an alpha of 0.25
    // without torchlight.
    for (int i = 0; i < 3; ++i) if (moons[i]) moonlight = Clamp(height(i + 1), 0.f, 1.f) - daylight;
    const ToggleLight& torch = *Tracker::ST->toggleLight;
    const float distance = Distance(Vec2(object.Position()), Vec2(Tracker::ST->player->Position()));
    // The torch takes away 2.4 right beside the leader and 0.3 at a distance of 14, so close by it
    // drowns the glow.
    const float torchlight = (torch.torchStatus ? 15 / (distance + 1) * 0.15f + 0.15f : 0) + (torch.alternateLightStatus ? 0.35f : 0);
    const float alpha = alwaysActive ? alphaMultiplier : moonlight * alphaMultiplier - torchlight;
    if (mySpriteRenderer) mySpriteRenderer->color = {1, 1, 1, alpha};
    for (const Handle<Object>& thing : toggleObjects) if (thing) thing->SetActive(alpha > 0);
}

void MoonCycleController::ToggleSwitch(bool enabled) {
    if (IsBlocked()) return;
    if (!fadeWithMoon) MoveColor(enabled, Time::frame);
    // The exact comparison works because the timer is reset to this very value. A throw can thus
    // come only in the first frame of each quarter second, which gives the toggle time to change
    // its state. The initial 1 delays the first throw by a second.
    if (toggleController && toggleController->toggleBase->toggleState != enabled && retryTimer == 0.25f) toggleController->Throw();
    retryTimer -= Time::frame;
    if (retryTimer <= 0) retryTimer = 0.25f;
}

// ---- Bound

void MoonCycleController::OnMouseUp() {
    SpellDetails& spells = *Tracker::ST->spellDetails;
    if (!spells.interactableRunes.Contains(*this)) return;
    PlayerController& leader = Leader();
    leader.StopPlayerMovement(false, false);
    leader.upClickDamper = 2;
    Bind();
    if (bindObject) bindObject->DestroyNow();
    spells.InitateSpellOnObject(object);
    Saved().ResetHighlightButtons();
}

// The newest comes first. Whoever knows the spell better may have more bound at a time.
void MoonCycleController::Bind() {
    List<std::string>& bound = Progress().boundRunes;
    if (!bound) bound = newList;
    const SpellBase& spell = *Tracker::ST->spellDetails->thisSpell;
    // A skill of 7 under a cap of 10 allows 1 + 2 = 3 places. Up to 999, the list's present length
    // is kept even if the skill allows less.
    const int allowed = std::min(999, std::max(bound.Count(), 1 + int(std::min(spell.skill_Lvl, float(spell.cappedLevel)) / 3)));
    while (bound.Count() < allowed) bound.Add("_");
    const Vec3 place = object.Position();
    // There is at least one entry by now. The last is a "_" while places are free, and otherwise
    // the oldest rune, which is forgotten.
    bound.RemoveAt(bound.Count() - 1);
    bound.Insert(0, SceneController::sceneController->sceneName + "/" + NumberText(place.x) + "/" + NumberText(place.y) + "/" + NumberText(place.z));
}
