/*
 * Keeps the wards on the field, tells which tiles they cover and lets them strike. CreateWard
 * enters each ward at the same index in four lists, and Forget and RemoveCombatWards take it out
 * of all four again. Blows come in two ways: AttemptToHit strikes one fighter with everything the
 * wards have gathered, while Pulse strikes everybody on one ward's tiles with that ward's spell.
 * Both go through BeginBlows and the battle's combatCalculator, and usingWardHits is raised while
 * they do.
 */
#include "combat/WardMasterController.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/PreparedBlow.h"
#include "combat/WardController.h"
#include "core/AuraBase.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SpellBase.h"
#include "core/TileGeometry.h"
#include "platform/Clip.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Tilemap.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(WardMasterController, DisableWards);

// ---- Making one

static List<Vec2> TilesOf(int stepsOutwards, Vec2 middle) {
    // From 1 to 98 the number counts rings. From 100 on its digits are cut at the zeros: 9902
    // gives "99" and "2", so a height of 2 and, with the middle, five tiles. 0 and 99 give only
    // the middle.
    List<Vec2> tiles(newList);
    if (stepsOutwards > 0 && stepsOutwards < 99) tiles = GF::GetSpiralNum(stepsOutwards, middle.x, middle.y, 0, true, false);
    else if (stepsOutwards >= 100) {
        const std::string digits = std::to_string(stepsOutwards);
        const auto parts = Parts(digits, '0');
        // No second part, or one that is not a number, means height 0 and leaves just the middle.
        const int height = parts.size() > 1 ? ReadWhole(parts[1]).value_or(0) : 0;
        const Vec2 tile = HalfEven(middle);
        for (int k = 1; k <= height; ++k) {
            tiles.Add(tile + Vec2{0, float(k)});
            tiles.Add(tile - Vec2{0, float(k)});
        }
    }
    tiles.Add(middle);
    return tiles;
}

// Copies the template, paints its tiles and enters it in the lists. The cells are painted around
// location, but Covers reads them as distances from the carrier, so a ward centred on its carrier
// needs a location in tile 0, 0. wardHost may be empty: the entry is made all the same, and the
// methods that look for a carrier pass over it.
Handle<WardController> WardMasterController::CreateWard(Handle<Object> wardHost, const std::string& typeOfWard, int stepsOutwards, float dimensions, Vec3 location, bool combatWard,
                                                        Ref<SpellBase> spellBase, Ref<AbilityBase> abilityBase, Ref<AuraBase> auraBase) {
    Log::Line("Ward location: ", location);
    const Handle<Object> copy = wardTempalte->object.Copy(location);
    const Handle<WardController> ward = copy->Get<WardController>();
    ward->wardSize = dimensions;
    ward->SetWardType(typeOfWard);
    ward->spellLink = spellBase;
    ward->abilityLink = abilityBase;
    ward->auraLink = auraBase;
    ward->wardTiles = copy->Get<Tilemap>();
    for (const Vec2& tile : TilesOf(stepsOutwards, location)) ward->wardTiles->SetTile({int(tile.x), int(tile.y), 0}, blockingTile);
    copy->name = typeOfWard + "Wards_" + NumberText(dimensions);
    // This and the three other lists must each get exactly one entry here, even an empty one, or
    // every later index would point to another ward's data.
    allWards.Add(ward->wardTiles);
    copy->SetActive(true);
    wardCarrier.Add(wardHost);
    wardControllers.Add(ward);
    copy->SetParent(wardHolder);
    combatOnly.Add(combatWard);
    return ward;
}

// ---- Where they lie

// Its cells count from its carrier's tile, and parts of a tile do not count.
bool WardMasterController::Covers(const Tilemap& tiles, Vec2 middle, Vec2 place) const {
    // Each place is cut to its tile before the subtraction. From 10.7 to 12.2 is two tiles, 12 -
    // 10, while the plain difference of 1.5 would be cut to 1.
    return tiles.HasTile({int(place.x) - int(middle.x), int(place.y) - int(middle.y), 0});
}
bool WardMasterController::Covers(int ward, Vec2 place) const {
    // A ward whose layer or carrier is gone covers nothing. The index itself is not checked.
    return allWards[ward] && wardCarrier[ward] && Covers(*allWards[ward], wardCarrier[ward]->Position(), place);
}

void WardMasterController::UpdateWardPositions() {
    for (int i = 0; i < allWards.Count(); ++i) {
        if (!allWards[i] || !wardCarrier[i]) continue;
        const Vec2 tile = HalfEven(Vec2(wardCarrier[i]->Position()));
        // Half a tile back, so that the middle of cell 0, 0 and not its corner lies on the
        // carrier: at 7, 3 the layer goes to 6.5, 2.5. Pulse adds the same half again, so the two
        // must change together.
        allWards[i]->object.SetPosition({tile.x - 0.5f, tile.y - 0.5f, 0});
        const WardController& ward = *wardControllers[i];
        // Only a picture that follows its carrier is moved, and it keeps its own z.
        if (ward.followsObject && ward.wardObject) ward.wardObject->SetPosition({tile.x, tile.y, ward.wardObject->Position().z});
    }
}

// Takes the carrier's place unrounded, so the picture glides along. The layer waits for
// UpdateWardPositions, and until then Pulse, which goes by the layer, still strikes around the old
// tile.
void WardMasterController::UpdateWardPositionsInbetween() {
    for (int i = 0; i < allWards.Count(); ++i) {
        if (!wardControllers[i] || !wardCarrier[i]) continue;
        const WardController& ward = *wardControllers[i];
        const Vec2 place = wardCarrier[i]->Position();
        if (ward.followsObject && ward.wardObject) ward.wardObject->SetPosition({place.x, place.y, ward.wardObject->Position().z});
    }
}

// ---- Their blows

// Of one name the first counts.
template <class Skill> static void LeaveOneOfEach(const List<Ref<Skill>>& skills, const List<Handle<Object>>& attackers) {
    // Skill and attacker leave at the same index, which keeps the pairs together. Running k
    // backwards means a removal shifts only entries already compared. Of A, B, A the last goes,
    // and with it its attacker. The lists are const here, yet their contents change for the owner
    // too.
    for (int i = 0; i < skills.Count(); ++i)
        for (int k = skills.Count() - 1; k > i; --k) if (skills[k]->skillName == skills[i]->skillName) { skills.RemoveAt(k); attackers.RemoveAt(k); }
}

// Sets the battle up for ward blows and thins out the gathered lists. It must run before the
// attackers are copied, or they would no longer match the skills.
void WardMasterController::BeginBlows() {
    CombatCycler& battle = Battle();
    battle.failedToCompleteAnAction = false;
    battle.combatCalculator->wardDamage = true;
    LeaveOneOfEach(stackedWardSpells, spellAttackers);
    LeaveOneOfEach(stackedWardAbilities, abilityAttackers);
    battle.performAbCheckInCalc = false;
}

// "spellSounds/4"
void WardMasterController::PlaySoundOf(const std::string& soundName) const {
    // The first part names a list of clips in SoundController, the second the place in it, 0 if it
    // cannot be read. With fewer than two parts, or a list that does not exist, nothing is heard.
    const auto parts = Parts(soundName);
    if (parts.size() < 2) return;
    SoundController& sounds = Sounds();
    if (const auto* list = FieldOf<List<Ref<Clip>>>(sounds, parts[0])) sounds.Play(*list, ReadWhole(parts[1]).value_or(0));
}

void WardMasterController::AttemptToHit(CombatController& cC) {
    CombatCycler& battle = Battle();
    CombatCalculator& hits = *battle.combatCalculator;
    usingWard = usingWardHits = true;
    // Kept and put back at the end, so that the blows of wards do not change the battle's own
    // count of attempts.
    const auto attempts = battle.attemptNum;
    hits.defenders = {cC.object};
    const PreparedBlow waiting(battle);
    BeginBlows();
    if (!stackedWardSpells.IsEmpty()) {
        // A copy, because a List shares its contents when assigned: what the calculator did to its
        // attackers would otherwise happen to the gathered ones too.
        hits.attackers = spellAttackers.Copy();
        hits.AttemptMagic(stackedWardSpells, false, "", false, 1, false, false, 0, 1, false);
    }
    if (!stackedWardAbilities.IsEmpty()) {
        hits.attackers = abilityAttackers.Copy();
        hits.AttemptAbility(stackedWardAbilities, false, false, 0, true);
    }
    OutlineFlash{.fighter = cC, .outline = cC.entityController->outlinerSpriteRenderer, .color = {1, 0, 0, 1}, .size = 10, .seconds = 0.001f,
        .ends = false, .fadeSpeed = 4, .fadeFrom = 1, .fadeTo = 0}.Start();
    // The sounds are read from the gathered lists after both blows, so these must not be emptied
    // earlier. As doubles are gone by now, each name sounds once.
    for (const Ref<AbilityBase>& ability : stackedWardAbilities) PlaySoundOf(ability->soundName);
    for (const Ref<SpellBase>& spell : stackedWardSpells) PlaySoundOf(spell->soundName);
    // The buttons come back only if the one struck is a hero and it is his turn.
    if (cC.object == battle.currentEntity && battle.heroesList.Contains(cC.object)) battle.ToggleButtons(true);
    battle.attemptNum = attempts;
    // Only usingWardHits is dropped here. usingWard stays set after the blow; in this class
    // RemoveCombatWards clears it.
    usingWardHits = false;
}

// Strikes with the ward's own spell and leaves the gathered ones alone. affectsAllies and
// affectsEnemies are not asked: heroes and enemies on its tiles are struck alike.
void WardMasterController::Pulse(WardController& pulsingWard) {
    Log::Line("Pulsing");
    if (!Scene().combatCycler || !pulsingWard.spellLink) return;
    CombatCycler& battle = Battle();
    const List<Handle<Object>> struck(newList);
    const auto isDying = [](const CombatController& fighter) { return fighter.entityStats->totalHitPoints <= 0; };      // its caster may be, at the last pulse
    // Measured from the layer's own position and not from a carrier, so it works for a ward
    // without one.
    for (const Handle<CombatController>& fighter : battle.Present())
        if (!isDying(*fighter) && Covers(*pulsingWard.wardTiles, pulsingWard.object.Position() + Vec3{0.5f, 0.5f}, fighter->object.Position())) struck.Add(fighter->object);
    const SpellBase& spell = *pulsingWard.spellLink;
    const Handle<Object> look = pulsingWard.wardObject;
    // Sound and wave come before the test for anybody struck, so a pulse over empty ground is
    // still seen and heard. A ward without a wardObject pulses silently.
    if (look) {
        PlaySoundOf(spell.soundName);
        if (const Handle<Object> wave = Content::Template("Prefabs/Spells/rift_pulse_1-1")) wave->Copy(look->Position());
    }
    // Leaves before any flag of the battle is touched, so there is nothing to put back.
    if (struck.IsEmpty()) return;

    usingWard = usingWardHits = true;
    CombatCalculator& hits = *battle.combatCalculator;
    hits.defenders = struck;
    const PreparedBlow waiting(battle);
    BeginBlows();
    hits.attackers = {pulsingWard.caster};
    // The bonus is looked up by name in the stats of the one whose turn it is: a type called Fire
    // reads modFireMagic. If there is no such number, it counts as 0.
    const float school = GetNumber(*battle.currentEntityStats, "mod" + NameOf(spell.m_MagicType) + "Magic").value_or(0);
    const std::string ground = pulsingWard.object.ChildCount() > 0 ? pulsingWard.object.Child(0)->name : "";        // the crack that it rises from
    const bool overCrack = ground.find("crevice") != std::string::npos || ground.find("seismic") != std::string::npos;
    // Replaces what stood there and must be set before the blow. A bonus of 3 over a crack gives
    // 8.
    battle.combatAbilities->addDamageMod = school + (overCrack ? 5.f : 0.f);
    hits.AttemptMagic({pulsingWard.spellLink}, false, "", false, 1, false, false, 0, 2, false);
    usingWardHits = false;
}

// ---- Their end

void WardMasterController::Forget(WardController& ward) {
    // A ward that is not listed is passed over, so a second call does no harm. The place is looked
    // up once and used for all four lists, which keeps their indices in step.
    const int place = wardControllers.IndexOf(ward);
    if (place < 0) return;
    allWards.RemoveAt(place);
    wardCarrier.RemoveAt(place);
    combatOnly.RemoveAt(place);
    wardControllers.RemoveAt(place);
}

// The wards stay in the lists; only their layers go out of use.
void WardMasterController::DisableWards() { for (const Handle<Tilemap>& layer : allWards) if (layer) layer->object.SetActive(false); }

void WardMasterController::RemoveCombatWards() {
    // Backwards, so that a removal does not shift the entries still to come. WardController::End
    // would not do here: it calls Forget, and the removals below would then hit another ward's
    // entry.
    for (int i = allWards.Count() - 1; i >= 0; --i) {
        if (!combatOnly[i]) continue;
        // Even if the controller is already gone, its entries are removed below.
        if (const Handle<WardController> ward = wardControllers[i]) {
            if (ward->wardObject) ward->wardObject->Destroy();
            ward->object.Destroy();
        }
        allWards.RemoveAt(i);
        wardCarrier.RemoveAt(i);
        combatOnly.RemoveAt(i);
        wardControllers.RemoveAt(i);
    }
    startingWards.Clear();
    usingWard = usingWardHits = false;
}
