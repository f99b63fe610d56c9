/*
 * Picks the clips for a fighter's swings, taunts, wounds and death, and plays them through its
 * audio source. Nearly all of it ends in `PlayOneOf`, which stays silent if the entity has no
 * source. The battle has a say as well: death makes no sound once the round is over, and taunts
 * are thinned out by way of `playedTaunt`, a list that lives in the cycler and so is shared
 * between fighters.
 */
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/WeaponController.h"
#include "core/HeroBase.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "world/EntityController.h"

void CombatController::PlayOneOf(const List<Ref<Clip>>& clips, float volume) {
    if (const Handle<AudioSource> mouth = entityController->myAudioSource) GF::PlayRandomSound(*mouth, clips, volume, 0);
}

void CombatController::PlayWeaponSound() {
    Log::Line("Attempting to play Weapon Sound");
    if (!weaponController) return;
    // A big body alone is not enough: without clips in `myBigSwing` it falls back on the ordinary
    // swing.
    const bool isHeavy = entityStats->isBig && !weaponController->myBigSwing.IsEmpty();
    PlayOneOf(isHeavy ? weaponController->myBigSwing : weaponController->mySwing, 1);
    Log::Line("Played Weapon Sound");
}

void CombatController::PlayDeathSound() {
    if (combatCycler && combatCycler->roundOver) return;
    constexpr int secondBody = 2;
    const Ref<HeroBase> hero = entityStats->heroBase;
    PlayOneOf(hero && hero->myTextureIndex == secondBody ? femaleDeathSound : deathSound, 1);
}

void CombatController::PlaySpecialSound() { PlayOneOf(specialSound, 1); }

void CombatController::PlayTauntSound() {
    EntityController& body = *entityController;
    body.audioClip = nullptr;
    // `IsTauntHeard` comes last because it writes into `playedTaunt`. Asked earlier, a fighter
    // without clips would use up the place of its kind and still be silent.
    if (tauntSound.IsEmpty() || (combatCycler && combatCycler->roundOverPreEmpt) || !IsTauntHeard()) return;
    body.audioVolume = 1;
    PlayOneOf(tauntSound, body.audioVolume);
}

// The first of its kind always, the last of all, and of those between them every other.
bool CombatController::IsTauntHeard() {
    // In these cases everybody is heard and nothing is noted down. Thinning needs three or more
    // enemies and a round that has not begun.
    if (!combatCycler || combatCycler->roundBegun || !isMonster || combatCycler->enemiesList.Count() <= 2) return true;
    const std::string& kind = featController->myPrefabName;
    const bool isFavoured = Random::Whole(0, 2) == 1;
    // Silence needs all three: a lost draw, a kind already noted and somebody else at the end of
    // the list. A kind may be noted more than once, which makes no difference to `Contains`.
    if (!isFavoured && combatCycler->playedTaunt.Contains(kind) && combatCycler->allEnemiesList.Last() != object) return false;
    combatCycler->playedTaunt.Add(kind);
    return true;
}

void CombatController::PlayDamageSound(const std::string& soundType) {
    Log::Line("Sound Type: ", soundType);
    constexpr float volume = 0.5f;
    // Pointers to members let the table be a constant: the lists are looked up in the living
    // `SoundController` only when a name has matched.
    struct Kind { std::string_view name; List<Ref<Clip>> SoundController::*sounds; };
    static constexpr Kind kinds[] = {
        {"slash", &SoundController::slashFleshHitSound},     {"pierce", &SoundController::pierceFleshHitSound},
        {"blunt", &SoundController::bluntFleshHitSound},     {"acid", &SoundController::acidHitSound},
        {"generic", &SoundController::genericFleshHitSound}, {"generic_big", &SoundController::genericBigFleshHitSound},
    };
    const Kind* kind = std::ranges::find(kinds, soundType, &Kind::name);
    // An unknown name leaves its trace in the log and makes no sound.
    if (kind == std::end(kinds)) return;
    const List<Ref<Clip>>& sounds = Sounds().*kind->sounds;
    const bool isArcher = weaponIB && weaponIB->m_WeaponType == ItemBase::WeaponType::Ranged;
    const Handle<AudioSource> mouth = entityController->myAudioSource;
    // With a ranged weapon, "pierce" plays the first clip and not a random one. It goes past
    // `PlayOneOf`, so the master volume is applied here: 0.5 at a master volume of 0.8 gives 0.4.
    // An empty list must not get this far, as `sounds[0]` is read.
    if (soundType == "pierce" && isArcher && mouth && !sounds.IsEmpty()) mouth->PlayOnce(sounds[0], volume * Tracker::ST->settingsController->masterSoundVolume);
    else PlayOneOf(sounds, volume);
}
