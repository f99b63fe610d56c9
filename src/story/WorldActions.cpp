/*
 * Carries out scripted changes to the scene: things switched on and off, doors, levers, traps,
 * stones, fog, sky and the records of creatures. Two classes offer them by name, one fed by the
 * fields of a trigger, the other by those of an Invoker, and the helpers in the unnamed namespace
 * serve both. Work that takes time, such as the darkening of the sky, comes back as a Routine.
 * Some changes touch both a saved record and a living object, as when a hero is strengthened or a
 * creature is forgotten, and the two must stay in step.
 */
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Parts.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "lifecycle/StatTracker.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraShake.h"
#include "presentation/DayNightController.h"
#include "presentation/MoonCycleController.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "story/ActionFamily.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/DoorBase.h"
#include "world/DoorController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/ToggleBase.h"
#include "world/ToggleController.h"
#include "world/TrapController.h"

// ---- What both carriers do

namespace {

// Turns round the thing's own active flag, so a second call undoes the first; an empty handle is
// passed over.
void Flip(const Handle<Object>& thing) { if (thing) thing->SetActive(!thing->IsActive()); }

// Whoever is called that has something to say about the word, unless it has been said.
void AddInterest(const std::string& name, const std::string& word) {
    // Heroes are matched by originalName, the townsfolk below by the name of their object. A hero
    // without a list of asked words counts as never asked.
    for (const Ref<HeroBase>& hero : Saved()._heroBaseCollection)
        if (hero->originalName == name && !(hero->beenAskedTheseWords && hero->beenAskedTheseWords.Contains(word))) hero->unmetKeywords.Add(word);
    // Goes through a copy, so the loop holds even if GenerateInterest changes allTownsfolk.
    for (const Handle<EntityController>& one : Scene().allTownsfolk.Copy()) if (one && one->object.name == name) one->GenerateInterest();
}

// The sky goes dark within so many seconds.
Routine GoUnder(const std::string& kindOfPlace, float seconds) {
    DayNightController& sky = Clock();
    // A name that is no LocationState yields an empty Routine, and this is tested before the scene
    // type or the sun is touched.
    if (!ValueOf<DayNightController::LocationState>(kindOfPlace)) return {};
    sky.SetSceneType(kindOfPlace);
    return sky.TransitionSunColor({0, 0, 0, 1}, seconds);
}

// An empty handle is passed over, but a creature that is given must carry an EntityController with
// its entityState.
void SetLevelOf(const Handle<Object>& creature, const std::string& level) {
    if (creature) creature->Get<EntityController>()->entityState->overrideLevel = level;
}

} // namespace

// ---- Triggers

// inputGameObject is the thing, and genericBool what it shall be.
class WorldTriggers : public TriggerActions {
    DESCRIBED(WorldTriggers, TriggerActions)

    // ---- Things
    void ToggleObject() { Show(Trigger().inputGameObject, Trigger().genericBool); }
    // ToggleObject sets the state that genericBool gives; this one turns the present state round
    // and ignores genericBool.
    void ToggleObjectActive() { Flip(Trigger().inputGameObject); }
    void SetObjectActive() { SetAll(Trigger().genericBool); }
    void SetObjectActive2() { SetAll(Trigger().genericBool2); }
    // Goes by inputGameObject alone, even where multipleObjects is filled; the two above prefer
    // the list.
    void SetObjectActive3() { Show(Trigger().inputGameObject, Trigger().genericBool2); }
    void ToggleOtherObjects() { Show(Trigger().GetEntity(Trigger().inputName), Trigger().genericBool); }
    void DisableObject() { Show(Trigger().inputGameObject, false); }

    // ---- Doors, secrets, levers
    void OpenDoor() {
        // OpenCloseDoor is called for opening and closing alike, so the test of open is what keeps
        // an open door from being shut here.
        if (const Handle<DoorController> door = Given<DoorController>(); door && !door->doorBase->open) Unbar(*door);
    }
    void CloseDoor() {                                      // genericBool: and locks it, genericBool2: and hides it
        const Handle<DoorController> door = Given<DoorController>();
        if (!door || !door->doorBase->open) return;
        // Both flags are assigned, so with genericBool false a locked door ends up unlocked. A
        // door that is already shut has returned above and keeps its flags.
        door->doorBase->locked = Trigger().genericBool;
        door->doorBase->hidden = Trigger().genericBool2;
        door->OpenCloseDoor();
    }
    void OpenSecretDoor() {                                 // the one that secretLink is about
        const Handle<Object> gate = Trigger().secretLink ? Trigger().secretLink->gateLink : nullptr;
        const Handle<DoorController> door = gate ? gate->Get<DoorController>() : nullptr;
        if (!door || door->doorBase->open) return;
        // Reached only with a shut door at hand; otherwise the trigger stays on. TestInputEntry in
        // WordActions.cpp runs this action by name, then reports the secret itself if it is still
        // not found.
        Trigger().object.SetActive(false);
        door->SecretFound();
        door->doorBase->hidden = false;
        door->OpenCloseDoor();
    }
    void ActivateSecret() {
        const Handle<SecretController> secret = Trigger().secretLink;
        if (secret && !secret->thisSecret->found) secret->SecretFound();
    }
    void ActivateThisTrap() {                               // removeOnThisAfterTriggered: it may spring again at once
        TriggerController& t = Trigger();
        if (t.secretLink && !t.neverDisable) Show(t.secretLink->highlighter, false);
        if (t.trapLink) t.trapLink->ActivateTrap(true);
        if (t.removeOnThisAfterTriggered) t.onThisTrigger = false;
    }
    void CountSpentToggles() {                              // inputInt of those with inputName in their names: then invokeSecondaryFunction runs, once
        const auto isMeant = [this](const ToggleBase& one) { return one.used && one.toggleName.find(Trigger().inputName) != std::string::npos; };
        int spent = 0;
        // Each match adds one. With inputInt 3 and inputName "Lever", used toggles "Lever_A",
        // "Lever_B" and "Gate" make 2, so nothing happens until another used one has "Lever" in
        // its name.
        for (const Ref<ToggleBase>& one : Scene().thisScene->toggleBases) spent += isMeant(*one);
        if (spent < Trigger().inputInt) return;
        Trigger().SendAMessage(Trigger().invokeSecondaryFunction);
        Trigger().object.SetActive(false);
    }
    void SetToggleObjectOn() { Throw(true); }
    void SetToggleObjectOff() { Throw(false); }

    // ---- Stones, and what people want to hear
    void ActivateStone() { Scene().ActivateStone(Trigger().inputName); }
    void ActivateKeyStone() {
        Leader().combatSafety = Leader().closeRanks = 5;
        Scene().ActivateKeyStone(Trigger().inputGameObject);
    }
    void AddInterestMarker() { AddInterest(Trigger().inputName, Text(0)); }

    // ---- The place itself
    void DetectFogAt() {                                    // inputInt times, after amount2 seconds, then every `amount`
        const TriggerController& t = Trigger();
        // Cuts the fraction off: 3.7 becomes 3 and -3.7 becomes -3. DestroyFogInArea rounds to the
        // nearest whole number instead, which would give 4 and -4.
        const Vec3 place{TowardZero(t.locationPos.x), TowardZero(t.locationPos.y), TowardZero(t.locationPos.z)};
        Variables().StartFogDetectionFromSecure(t.inputInt, t.amount2, t.amount, place);
    }
    void SetMoonObjectPerm() {
        if (const Handle<MoonCycleController> rune = Given<MoonCycleController>()) rune->objectsNowPerm = Trigger().genericBool;
    }
    void SetTentCampingForScene() {                         // inputInt: tent, inn, neither
        const int kind = Trigger().inputInt;
        Scene().thisScene->SetCampType(kind);
        const List<Ref<Sprite>>& pictures = Tracker::ST->toggleLight->campSprites;
        const Handle<Image> button = Shown().buttonLineUp[FieldRow::Camp]->Get<Image>();
        // The camp type is recorded in any case, but the button changes only if there is a picture
        // for it: with two pictures, inputInt 2 keeps the old one.
        if (button && kind < pictures.Count()) button->sprite = pictures[kind];
    }
    Routine MakeUnderground() { return GoUnder(Trigger().inputName, Trigger().amount); }
    void SetLevelElevation() {
        // The type is set before the sun colour, and no transition is started, unlike in
        // MakeUnderground.
        Clock().SetSceneType(Trigger().inputName);
        Clock().SetSunColor();
    }
    void SetScene() { Scene().sceneName = Trigger().inputName; }
    void SetSceneOverride() { SetLevelOf(Trigger().GetEntity(Trigger().inputName), Trigger().inputName2); }

private:
    // Gives null when no inputGameObject is set, so callers test the result before they use it.
    template <class T> Handle<T> Given() const { return Trigger().inputGameObject ? Trigger().inputGameObject->Get<T>() : nullptr; }
    void SetAll(bool areActive) const {
        // inputGameObject is only the fallback for an empty list. Otherwise the loop runs over a
        // copy, since switching a thing may set off code that changes multipleObjects.
        if (Trigger().multipleObjects.IsEmpty()) return Show(Trigger().inputGameObject, areActive);
        for (const Handle<Object>& thing : Trigger().multipleObjects.Copy()) Show(thing, areActive);
    }
    static void Unbar(DoorController& door) {
        door.doorBase->locked = door.doorBase->hidden = false;
        door.OpenCloseDoor();
    }
    void Throw(bool isOn) const {
        // A lever that already stands at isOn, or is inactive, is left alone, so asking for the
        // same position again does not throw it back.
        const Handle<ToggleController> lever = Given<ToggleController>();
        if (lever && lever->object.IsActive() && lever->toggleBase->toggleState != isOn) lever->Throw();
    }
};
DESCRIBE(WorldTriggers, ToggleObject, ToggleObjectActive, SetObjectActive, SetObjectActive2, SetObjectActive3, ToggleOtherObjects,
         DisableObject, OpenDoor, CloseDoor, OpenSecretDoor,
         ActivateSecret, ActivateThisTrap, CountSpentToggles, SetToggleObjectOn, SetToggleObjectOff, ActivateStone, ActivateKeyStone,
         AddInterestMarker, DetectFogAt, SetMoonObjectPerm, SetTentCampingForScene, MakeUnderground, SetLevelElevation, SetScene,
         SetSceneOverride);

// ---- Invokers

class WorldInvokers : public InvokerActions {
    DESCRIBED(WorldInvokers, InvokerActions)

    // ---- Things, by their names
    void DisableObject() { Show(Named(), false); }
    void DisableAnObject() { DisableObject(); }
    void ActivateObject() {
        // An entity that is already set is used again; only without one is GetEntity(0) called to
        // supply it.
        if (!Action().entity) Action().GetEntity(0);
        Flip(Action().entity);
        Done();
    }
    void ToggleGameObject() {
        Flip(Known());
        Done();
    }
    void ToggleGameObjectDisableSR() {                      // genericBool: it is seen
        ToggleGameObject();
        // Being active and being seen are separate: with genericBool false the object can be
        // switched on while its sprite stays hidden. Done() has already been called by now.
        Action().entity->Get<SpriteRenderer>()->SetEnabled(Action().genericBool);
    }
    void ToggleObjectsChild() {                             // those at the places that follow the name
        const Handle<Object> thing = Action().GetEntity(0);
        // Text 0 is the name, the rest are child indices: "Gate", "0", "2" flips the first and
        // third child. A text that is no whole number counts as 0.
        for (int i = 1; i < Action().listOfThings.Count(); ++i) Flip(thing->Child(ReadWhole(Text(i)).value_or(0)));
    }
    void DestroyGameObject() {                              // amount 9999: for good
        const Handle<Object> thing = Known();
        if (!thing) return;
        // Copied now, because the object and its name are gone after DestroyNow.
        const std::string name = thing->name;
        thing->DestroyNow();
        // Must follow DestroyNow, since ForgetCreature clears out the handles in allEntities that
        // have become empty.
        if (Action().amount == 9999) ForgetCreature(name);
        Done();
    }

    // ---- Stones, wells of magic, and what people want to hear
    Routine ActivateStone() { return WakeStone(Action(), Action().otherName); }
    void AddObelisk() {
        const List<std::string>& found = Progress().statTracker->obelisksFound;
        // A name is entered once, so running this again at the same obelisk does not count it
        // twice.
        if (!found.Contains(Action().otherName)) found.Add(Action().otherName);
    }
    void AddArcaneLeak();
    void AddInterestMarker() {
        AddInterest(Action().otherName, Text(0));
        Done();
    }

    // ---- The place itself
    void DestroyFogInArea() {                               // where the thing's children stand
        SceneController& scene = Scene();
        const Handle<Object> thing = Named();
        for (const Handle<Object>& mark : thing->Children()) {
            // Each child uncovers one cell. Halves go to the even neighbour: a child at (2.5, 3.5)
            // stands for cell (2, 4).
            const Vec2 place = HalfEven(Vec2(mark->Position()));
            scene.Uncover({int(place.x), int(place.y)});
        }
    }
    // activationCount picks the text that names the kind of place, 0 the first and 1 the second;
    // speed serves as the number of seconds.
    Routine MakeUnderground() { return GoUnder(Text(Action().activationCount), Action().speed); }
    void SetScene() {
        Scene().sceneName = Action().otherName;
        Done();
    }
    void SetSceneOverride() { SetLevelOf(Named(), Text(1)); }

private:
    // The name comes by value so that the coroutine owns it across its wait. The action is only
    // referred to and must outlive the Routine.
    static Routine WakeStone(Invoker& action, std::string stone);
    static void ForgetCreature(const std::string& name);
    bool Strengthen(HeroBase& hero, const std::string& attribute) const;
};
DESCRIBE(WorldInvokers, DisableObject, DisableAnObject, ActivateObject, ToggleGameObject, ToggleGameObjectDisableSR, ToggleObjectsChild,
         DestroyGameObject, ActivateStone, AddObelisk, AddArcaneLeak, AddInterestMarker, DestroyFogInArea, MakeUnderground, SetScene,
         SetSceneOverride);

// Whoever was made during this visit leaves no trace; the others are remembered as gone.
void WorldInvokers::ForgetCreature(const std::string& name) {
    const SceneBase& record = *Scene().thisScene;
    // The name's place in _lookup_entityNames is also the place of its record in _lookup_entities.
    // A name without a record skips this block, but the clean-up below still runs.
    if (const int place = record._lookup_entityNames.IndexOf(name); place >= 0) {
        record._lookup_entities[place]->removedAfterCombat = true;
        if (record._lookup_entities[place]->_lookup_entityName.find("Spawned") != std::string::npos) {
            // Both lists lose the same place; if only one did, every later name would lead to its
            // neighbour's record.
            record._lookup_entities.RemoveAt(place);
            record._lookup_entityNames.RemoveAt(place);
        }
    }
    Saved()._enemyToRemove.clear();
    Scene().allEntities.RemoveIf([](const Handle<EntityController>& one) { return !one; });
}

Routine WorldInvokers::WakeStone(Invoker& action, std::string stone) {
    // Stays false through the shaking and the 1.5 seconds, and turns true only once the stone has
    // been activated.
    action.activated = false;
    CameraShake::Shake(1.25f, 0.2f);
    SoundController& sounds = Sounds();
    sounds.Play(sounds.soundFXBank, Parser::GetSoundNum("Earthquake_1"));
    co_await Seconds(1.5f);
    Scene().ActivateStone(stone);
    action.activated = true;
}

// "leak_STR": each hero who has ever travelled with the party draws from it once.
void WorldInvokers::AddArcaneLeak() {
    // "leak_STR" splits into "leak" and "STR", and the second part names the attribute. Without an
    // underscore there is one part, nobody is strengthened and only the log line follows.
    const std::vector<std::string_view> parts = Parts(Action().otherName, '_');
    bool isNew = false;
    if (parts.size() > 1)
        for (const Ref<HeroBase>& hero : Saved()._heroBaseCollection) {
            // The hero named here may draw without having joined. The leak's full name in
            // arcaneLeaksFound is what bars a second draw, so two leaks for the same attribute
            // need different names.
            if ((!hero->hasJoined && hero->originalName != "Reziri") || hero->arcaneLeaksFound.Contains(Action().otherName)) continue;
            // The |= calls Strengthen for every hero who gets this far; a short-circuiting ||
            // would stop after the first success.
            isNew |= Strengthen(*hero, std::string(parts[1]));
        }
    if (isNew) {
        Sounds().Play(Cues::greatThingHappens);
        CameraShake::Shake(2, 0.075f);
    } else Log::Line("Nobody recieved the arcane flow");
    Done();
}

bool WorldInvokers::Strengthen(HeroBase& hero, const std::string& attribute) const {
    const std::string field = "enhanced" + attribute;
    // An attribute without a matching "enhanced" field returns before anything is changed, so the
    // leak is not marked as found for this hero.
    const std::optional<float> before = GetNumber(hero, field);
    if (!before) return false;
    SetNumber(hero, field, *before + 1);
    hero.arcaneLeaksFound.Add(Action().otherName);
    const Handle<EntityStats> stats = Parser::GetHeroStatsByOrigName(Party().allCharacterStats, hero.originalName);
    if (!stats) return true;                                // elsewhere
    // The living stats get the record's value plus one, not their own: with 2 in the record both
    // end at 3, whatever the stats held before.
    SetNumber(*stats, field, *before + 1);
    if (const Handle<Object> glow = Content::Template("Prefabs/Effects/lvl_up_1-1")) {
        const Handle<Object> copy = glow->Copy(stats->object.Position());
        // Keeps x and y, sets the local depth to 10, and does so before the copy is switched on.
        // If the template is missing, only the glow is left out; the pop-up still appears.
        copy->SetLocalPosition({Vec2(copy->LocalPosition()), 10});
        copy->SetActive(true);
    }
    PopUp{.text = LocalizationHelper::GetItemInfo(attribute, "ItemInfo_Main"), .over = stats->object, .color = {0, 1, 0, 1}, .delay = 1.65f,
          .isAboveMenus = false}.Show();
    return true;
}
