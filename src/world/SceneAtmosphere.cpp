/*
 * Changes the air of the scene: it lifts fog tile by tile, moves the mist to a level, switches the
 * cursed view and stills creatures around a camp. Lifted fog and the present mist are written to
 * thisScene, the scene's saved record. The cursed view and the camp are both switches whose state
 * lies outside the calls, in the light material and in toggledEntities, so calls to them have to
 * come in pairs. ActivateCurseTemp and ActivateCurseBurst build on TriggerCurse and keep to that.
 */
#include "world/SceneController.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/Clip.h"
#include "platform/Content.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "presentation/ToggleLight.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "ui/UIState.h"
#include "world/ArcaneBase.h"
#include "world/ArcaneController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/StashBase.h"
#include "world/StashController.h"

void SceneController::SetFogTilesIE() {
    if (!fogBlockerTilemap) return;
    const Vec3 leader = thePlayer->Position();
    // A leader at (4.7, 7.2) gives 3.7 and 6.2, hence cell (4, 6). The surrounding cells are
    // offsets from it.
    const Cell here{int(HalfEven(leader.x - 1)), int(HalfEven(leader.y - 1)), 0};
    Uncover(here);
    for (const Cell around : Variables().surroundingLocations) Uncover({here.x + around.x, here.y + around.y, around.z});
}

bool SceneController::Uncover(Cell cell) {
    // A cell without fog ends here, so no cell is noted twice while it stays clear.
    if (!fogBlockerTilemap || !fogBlockerTilemap->HasTile(cell)) return false;
    fogBlockerTilemap->SetTile(cell, nullptr);
    // The two lists belong together by index: one entry in each for every cell, in the same order.
    thisScene->fogBlockerRemovedX.Add(cell.x);
    thisScene->fogBlockerRemovedY.Add(cell.y);
    return true;
}

void SceneController::ReconcileFogTiles() {
    // Clears the tiles directly and not through Uncover, which would add the known cells to the
    // record once more.
    if (fogBlockerTilemap) for (const Cell cell : thisScene->Uncovered()) fogBlockerTilemap->SetTile(cell, nullptr);
}

// ---- Mist

void SceneController::InitiateHumidty(float humidityLevel, float changeSpeed) {
    SpellDetails& spells = *Tracker::ST->spellDetails;
    // Both routines are stopped first; otherwise two of them could pull the same mist towards
    // different levels.
    humidityIE.Stop();
    spells.humidityIE.Stop();
    humidityIE = ChangeHumidity(humidityLevel, changeSpeed);
    if (!spells.humidityRunning) Run(humidityIE);
}

Routine SceneController::ChangeHumidity(float humidityLevel, float changeSpeed) {
    const Handle<SpriteRenderer> mist = Shown().fogMaskRenderer;
    if (!mist) co_return;
    List<Handle<SpriteRenderer>> parts{mist};
    // The mist is its own renderer and those among its first four children; they share one colour
    // from here on.
    for (int i = 0; i < std::min(4, mist->object.ChildCount()); ++i) if (const Handle<SpriteRenderer> part = mist->object.Child(i)->Get<SpriteRenderer>()) parts.Add(part);
    Color color = mist->color.WithAlpha(Clamp(mist->color.a, 0.f, 1.f));
    // The loop ends on exact equality, which works because MoveTowards stops at the target instead
    // of passing it. At a speed of 0.1 and a frame of 0.02 seconds, a step is 0.002. The mist is
    // tested again after every wait, as it may be gone by then.
    while (mist && mist->color.a != humidityLevel) {
        color.a = MoveTowards(color.a, humidityLevel, changeSpeed * Time::frame);
        for (const Handle<SpriteRenderer>& part : parts) if (part) part->color = color;
        thisScene->tempHumidity = color.a;
        co_await Seconds(0.01f);
    }
}

// ---- Light and curses

void SceneController::ToggleLightSpell(bool status) {
    const List<Handle<Object>>& spells = Tracker::ST->spellDetails->objectSpells;
    // Spells that have ended leave empty handles behind; they go first, since the loop reads each
    // name.
    spells.RemoveIf([](const Handle<Object>& spell) { return !spell; });
    for (const Handle<Object>& spell : spells.Copy()) if (spell->name == "LightSpell") spell->SetActive(status);
}

void SceneController::TriggerCurse(bool showTentacles, bool) {
    Material& light = *camController->lightRenderMaterial;
    GameVariables& game = Variables();
    ToggleLight& torch = *Tracker::ST->toggleLight;
    const Handle<Object> tentacles = playerController->myEntityController->curseObject;
    // The material itself remembers which view is on: 0 means the usual one, so this call begins
    // the curse. A second call ends it.
    const bool begins = light.GetFloat("_DarkenEntities") == 0;

    light.SetFloat("_DarkenEntities", begins ? 1 : 0);
    light.SetFloat("_Multiplier", begins ? 6.75f : lightMult);
    game.curseMode = begins;
    // Tentacles appear only on request but are hidden at every end, whatever the flag says.
    if (tentacles && (showTentacles || !begins)) tentacles->SetActive(begins);
    if (m_locationState != LocationState::Underground) dnController->SetSceneType(begins ? "Underground" : "Outdoor");
    if (dnController->sun) dnController->sun->color = begins ? dnController->curseColor : dnController->undergroundSunColor;
    for (const Handle<ArcaneController>& mark : allArcaneMarksControllers) if (mark) mark->Show(begins || !mark->arcaneBase->hidden);      // what was once revealed stays
    if (begins) for (const Handle<ArcaneController>& mark : nearbyArcaneMarksController) if (mark) mark->Find();
    // Under the curse the torch has its own colour; afterwards the scene's colour for a lit or an
    // unlit torch returns.
    torch.lightColor = begins ? torch.curseTorchColor : torch.torchStatus ? torchColor : noTorchColor;
    if (Shown().fogMaskRenderer) Shown().fogMaskRenderer->color = {1, 1, 1, begins ? 1 : humidtyLevel};
    ToggleLightSpell(!begins);
}

Routine SceneController::ActivateCurseTemp(bool showTentacles, bool showArcaneMarks) {
    Tracker::ST->spellDetails->usingArcaneSight = true;
    Sounds().Play(Cues::curseFalls, 0.3f);
    // Seven changes here and one after the loop make eight, so the view ends as it began. From the
    // usual view, the curse shows for 0.2, 0.1, 0.1 and at last 3 seconds, 4.7 seconds in all with
    // the gaps. Keep the number of entries odd.
    for (const float seconds : {0.2f, 0.5f, 0.1f, 0.05f, 0.1f, 0.75f, 3.f}) {
        TriggerCurse(showTentacles, showArcaneMarks);
        co_await Seconds(seconds);
    }
    TriggerCurse(showTentacles, showArcaneMarks);
    RevealFoundMarks();
    // TriggerCurse knows only "Underground" and "Outdoor"; this brings back the true type, such as
    // Indoor.
    dnController->SetSceneType(NameOf(m_locationState));
}

void SceneController::RevealFoundMarks() {
    // Marks in view become found here; the loop below then takes these together with those found
    // earlier.
    for (const Handle<ArcaneController>& mark : nearbyArcaneMarksController) if (mark) mark->arcaneBase->found = true;
    // Runs over a copy, because a mark's trigger may change the list.
    for (const Handle<ArcaneController>& mark : allArcaneMarksControllers.Copy()) {
        if (!mark) continue;
        ArcaneBase& record = *mark->arcaneBase;
        if (!record.found) continue;
        mark->Show(true);
        // With hidden cleared, the end of a later curse leaves the mark visible.
        record.hidden = false;
        if (mark->thisCollider) mark->thisCollider->SetEnabled(true);
        // The record's triggered flag keeps a mark that has already gone off from doing so at each
        // new reveal.
        if (mark->triggerOnVisible && !record.triggered) mark->TriggerThis(true);
        mark->RevealSecondary();
    }
}

Routine SceneController::ActivateCurseBurst(float burstLength, bool showTentacles, bool showArcaneMarks, Ref<Clip> playThis) {
    Sounds().Play(playThis);
    TriggerCurse(showTentacles, showArcaneMarks);
    co_await Seconds(burstLength);
    // The second call undoes the first, so nothing else may switch the view during the burst.
    // Unlike the longer curse, this reveals no marks for good.
    TriggerCurse(showTentacles, showArcaneMarks);
}

// An item counts as magic by its type or by a single enchanted bonus, so an ordinary blade with
// one such bonus passes.
static bool IsMagic(const ItemBase& item) {
    if (item.m_MagicType == ItemBase::MagicType::Magic) return true;
    for (const Ref<ItemAttributeModifier>& bonus : item.itemAttributeModifiers) if (bonus->enchantment) return true;
    return false;
}

void SceneController::CheckStashesForMagicItems() {
    const Handle<Object> origin = Content::Template("Prefabs/Effects/MagicalSymbols/arcane_mark_chest");
    if (!origin) return;
    for (const Handle<StashController>& stash : nearbyStashController.Copy()) {
        bool holdsMagic = false;
        for (const Ref<ItemBase>& item : stash->stashBase->myItems) holdsMagic |= IsMagic(*item);
        if (!holdsMagic) continue;
        const Handle<Object> sign = origin->Copy(stash->object.Position(), arcaneContainer);
        ArcaneController& mark = *sign->Get<ArcaneController>();
        // The sign is only a passing hint: it is flagged as temporary and starts to fade at once.
        mark.arcaneBase->temp = true;
        mark.Run(mark.FadeAway(9));
    }
}

// ---- Creatures around a camp

void SceneController::ToggleEnemiesWithinDistance(float distanceToEnable, bool enable) {
    const auto isNear = [&](const EntityController& creature) { return Distance(Vec2(creature.object.Position()), Vec2(thePlayer->Position())) <= distanceToEnable; };
    // An empty list means that no camp is on, so this call begins one and remembers whom it
    // touched. The next call works on those alone, wherever they are by then.
    if (toggledEntities.IsEmpty()) {
        for (const Handle<EntityController>& creature : allEntities.Copy()) {
            if (!creature || !isNear(*creature)) continue;
            toggledEntities.Add(creature);
            creature->SetEnabled(enable);
            // Raised by 5 here and lowered by 5 on release, where the clamp keeps it from falling
            // below 0.
            creature->hideValue += 5;
            if (!withinFirstFrames && !creature->mySpriteRenderer->IsVisible()) creature->entityState->unnoticed = true;
        }
        return;
    }
    for (const Handle<EntityController>& creature : toggledEntities) {
        if (!creature) continue;
        // An older fade is stopped before its handle is overwritten; after that it could no longer
        // be reached through fadeIE.
        creature->fadeIE.Stop();
        creature->fadeIE = creature->Fade(2, 1, creature->mySpriteRenderer->OwnMaterial().GetFloat("_ShaderAlpha"));
        creature->Run(creature->fadeIE);
        if (creature->myShadowSpriteRenderer) creature->myShadowSpriteRenderer->SetEnabled(true);
        creature->hideValue = Clamp(creature->hideValue - 5, 0.f, 9999.f);
        if (isNear(*creature)) continue;
        creature->SetEnabled(enable || creature->mySpriteRenderer->IsVisible());            // whoever is in sight stays awake
        creature->entityState->unnoticed = false;
    }
    // A camp forgets nobody who leaves the view. To the next one, whoever comes back would be no newcomer.
    for (const Handle<EntityController>& creature : nearbyEntityController.Copy())
        if (creature && !creature->mySpriteRenderer->IsVisible() && nearbyEntityController.Remove(creature)) nearbyEntities.Remove(creature->object);
    // Emptying the list makes the next call the beginning of a new camp.
    toggledEntities.Clear();
}

Routine SceneController::DelayParticleActivation(Handle<Object> particles) {
    co_await EndOfFrame;
    // The object may have been destroyed during the wait, so the handle is tested only now.
    if (particles) particles->SetActive(true);
}
