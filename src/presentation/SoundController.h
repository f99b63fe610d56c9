#pragma once
#include "platform/World.h"

class AudioSource;
class Clip;
class SoundController;

// A shared sound: SoundNames.h has them all.
struct Cue { List<Ref<Clip>> SoundController::*list; int place; };

// The sounds that everything shares, played by their place in these lists. Data names them as "list/place". There is one for the
// whole run of the game.
class SoundController : public Component {
    DESCRIBED(SoundController)
    NEEDED(Handle<AudioSource>, sfxPlayer);         // every sound without a place of its own
    static ClassWide<bool> sfxControllerExists;

    FIELD(List<Ref<Clip>>, soundFXBank, newList);
    FIELD(List<Ref<Clip>>, combatMusic, newList);           // a creature says which of them it fights to
    FIELD(List<Ref<Clip>>, heroMusic, newList);             // in the order of the party's collection
    FIELD(List<Ref<Clip>>, menuSounds, newList);
    FIELD(List<Ref<Clip>>, foodSounds, newList);
    FIELD(List<Ref<Clip>>, paperSounds, newList);
    FIELD(List<Ref<Clip>>, spellSounds, newList);
    FIELD(List<Ref<Clip>>, curseSounds, newList);
    FIELD(List<Ref<Clip>>, musicSounds, newList);           // songs of heroes
    FIELD(List<Ref<Clip>>, abilitySounds, newList);
    FIELD(List<Ref<Clip>>, elementalEffect, newList);
    FIELD(List<Ref<Clip>>, elementalHits1, newList);        // by kind of effect
    FIELD(List<Ref<Clip>>, treasureSounds, newList);        // by material
    FIELD(List<Ref<Clip>>, breakSounds, newList);
    FIELD(List<Ref<Clip>>, hitSounds, newList);             // on things
    FIELD(List<Ref<Clip>>, campSounds, newList);
    FIELD(List<Ref<Clip>>, battleAlerts, newList);
    FIELD(List<Ref<Clip>>, dialogueSounds, newList);
    FIELD(List<Ref<Clip>>, alertSounds, newList);
    FIELD(List<Ref<Clip>>, diggingDirt, newList);
    FIELD(List<Ref<Clip>>, footstepsDirt, newList);
    FIELD(List<Ref<Clip>>, footstepsGrass, newList);
    FIELD(List<Ref<Clip>>, footstepsGrit, newList);
    FIELD(List<Ref<Clip>>, footstepsWood, newList);
    FIELD(List<Ref<Clip>>, footstepsStone, newList);
    FIELD(List<Ref<Clip>>, footstepsCarpet, newList);
    FIELD(List<Ref<Clip>>, footstepsWater, newList);
    FIELD(List<Ref<Clip>>, wingFlaps, newList);
    FIELD(List<Ref<Clip>>, slashFleshHitSound, newList);
    FIELD(List<Ref<Clip>>, pierceFleshHitSound, newList);           // the first: as arrows sound
    FIELD(List<Ref<Clip>>, bluntFleshHitSound, newList);
    FIELD(List<Ref<Clip>>, acidHitSound, newList);
    FIELD(List<Ref<Clip>>, fireHitSound, newList);
    FIELD(List<Ref<Clip>>, iceHitSound, newList);
    FIELD(List<Ref<Clip>>, genericFleshHitSound, newList);          // teeth and claws, as the next
    FIELD(List<Ref<Clip>>, genericBigFleshHitSound, newList);
    FIELD(List<Ref<Clip>>, arrowSounds, newList);                   // as they leave the string
    FIELD(List<Ref<Clip>>, missSounds, newList);
    FIELD(List<Ref<Clip>>, chestOpen, newList);
    FIELD(List<Ref<Clip>>, chestClose, newList);
    FIELD(List<Ref<Clip>>, exitSounds, newList);

    // The battle music goes on where it stopped
    FIELD(List<float>, combatMusicTime, newList);
    FIELD(Ref<Clip>, selectedCombatMusic);
    FIELD(float, selectedCombatTime);

    void Created() override;

    // Once, at a part of the player's volume. A place that the list does not have is silent.
    void Play(const List<Ref<Clip>>& list, int place, float factor = 1);
    void Play(const Ref<Clip>& sound, float factor = 1);
    void Play(const Cue& cue, float factor = 1) { Play(this->*cue.list, cue.place, factor); }
    Ref<Clip> ClipOf(const Cue& cue) const { return cue.place < (this->*cue.list).Count() ? (this->*cue.list)[cue.place] : nullptr; }
    Routine PlayDelayedOneShot(Ref<Clip> thisClip, float volumeMod, float delayTime);       // the caller reckons with the player's volume

    // Moves the volume of any source, up or down, by so much each real second. Whoever starts one runs it; with `newFadeTriggered`
    // set before, it ends those that are under way.
    FIELD(bool, newFadeTriggered);
    Routine FadeOutSound(Handle<AudioSource> audioSource, float fadeTarget, float speed, bool disableSource, bool destroySource);
};
