/*
 * Binds names to sounds, each name being a pointer to one of the controller's lists and a place in
 * it. Nothing is loaded or looked up here: the constants hold no clip, and `SoundController::Play`
 * applies the pointer to the living controller, checks the place and then plays what the list
 * holds at that moment. The places therefore have to agree with the order of the lists in the
 * content. Inserting or removing a clip in the middle of a list shifts every later name onto
 * another sound, without an error from the compiler.
 */
#pragma once
#include "presentation/SoundController.h"

// The shared sounds that rules play, by what happens. How it sounds, content says: parts/Services/Sounds.json.
//
//     Sounds().Play(Cues::bagOpens, 0.5f);
namespace Cues {
// Places count from zero, so these names run from the 1st to the 17th clip of the list. With only
// 16 clips, place 16 fails the test `place < list.Count()` and `parries` is silent, while the
// others still sound.
constexpr Cue charges{&SoundController::abilitySounds, 0};
constexpr Cue whirls{&SoundController::abilitySounds, 1};
constexpr Cue shieldStrikes{&SoundController::abilitySounds, 2};
constexpr Cue rushes{&SoundController::abilitySounds, 3};
constexpr Cue warCry{&SoundController::abilitySounds, 4};
constexpr Cue waveRolls{&SoundController::abilitySounds, 5};
constexpr Cue dives{&SoundController::abilitySounds, 6};
constexpr Cue spits{&SoundController::abilitySounds, 7};
constexpr Cue hops{&SoundController::abilitySounds, 8};
constexpr Cue roars{&SoundController::abilitySounds, 9};
constexpr Cue taunts{&SoundController::abilitySounds, 10};
constexpr Cue bites{&SoundController::abilitySounds, 11};
constexpr Cue scurries{&SoundController::abilitySounds, 12};
constexpr Cue hatches{&SoundController::abilitySounds, 13};
constexpr Cue howls{&SoundController::abilitySounds, 14};
constexpr Cue parrySparks{&SoundController::abilitySounds, 15};
constexpr Cue parries{&SoundController::abilitySounds, 16};

// Starts at the third clip. Places 0 and 1 have no name here but still count, so they cannot be
// dropped from the list without moving these three.
constexpr Cue acidSplashes{&SoundController::acidHitSound, 2};
constexpr Cue acidBurns{&SoundController::acidHitSound, 3};
constexpr Cue webSticks{&SoundController::acidHitSound, 4};

// The two are neighbours in one list: swapping the clips in the content swaps the meaning of both
// names.
constexpr Cue isSpotted{&SoundController::alertSounds, 0};
constexpr Cue isLostAgain{&SoundController::alertSounds, 1};

constexpr Cue arrowFlies{&SoundController::arrowSounds, 0};

// Place 1 lies between these two without a name, so the list needs three clips before
// `battleIsLost` is heard.
constexpr Cue battleBegins{&SoundController::battleAlerts, 0};
constexpr Cue battleIsLost{&SoundController::battleAlerts, 2};

// A single name may still need a longer list: place 2 is heard only when there are at least three
// clips.
constexpr Cue fireIsLit{&SoundController::campSounds, 2};

constexpr Cue curseFalls{&SoundController::curseSounds, 0};

constexpr Cue manSpeaks{&SoundController::dialogueSounds, 1};

constexpr Cue digs{&SoundController::diggingDirt, 0};

// This list is ordered by kind of effect, so the place here has to follow that order and not the
// order of names in this file.
constexpr Cue freezes{&SoundController::elementalHits1, 4};

constexpr Cue unlocks{&SoundController::exitSounds, 4};

// Both fire sounds are read from the list of hits, so a change to its first two clips is heard
// wherever these names are played, too.
constexpr Cue burns{&SoundController::fireHitSound, 0};
constexpr Cue fireFlies{&SoundController::fireHitSound, 1};

constexpr Cue drinks{&SoundController::foodSounds, 0};

// Borrowed from the sounds of hits on things: the eighth clip there has to stay the one for
// taking, whatever is added for hits.
constexpr Cue thingIsTaken{&SoundController::hitSounds, 7};

// Places 0 to 3 without a gap. New clips go behind them, from place 4 on, if these names are to
// keep their sounds.
constexpr Cue iceStrikes{&SoundController::iceHitSound, 0};
constexpr Cue iceCracks{&SoundController::iceHitSound, 1};
constexpr Cue iceBreaks{&SoundController::iceHitSound, 2};
constexpr Cue iceGrows{&SoundController::iceHitSound, 3};

// The numbers have gaps, for example 2, 8 and 12 to 14. A gap is a place without a name here, not
// proof that the place is free, because data can name a sound as "list/place" on its own. The
// highest place is 57, so the list needs 58 clips for all of these to be heard.
constexpr Cue titleOpens{&SoundController::menuSounds, 0};
constexpr Cue treasureIsFound{&SoundController::menuSounds, 1};
constexpr Cue questBegins{&SoundController::menuSounds, 3};
constexpr Cue questGoesOn{&SoundController::menuSounds, 4};
constexpr Cue questIsDone{&SoundController::menuSounds, 5};
constexpr Cue heroJoins{&SoundController::menuSounds, 6};
constexpr Cue pointIsSpent{&SoundController::menuSounds, 7};
constexpr Cue windowCloses{&SoundController::menuSounds, 9};
constexpr Cue trapIsSeen{&SoundController::menuSounds, 10};
constexpr Cue levelIsGained{&SoundController::menuSounds, 11};
constexpr Cue choiceIsMade{&SoundController::menuSounds, 15};
constexpr Cue wordIsGained{&SoundController::menuSounds, 16};
constexpr Cue warns{&SoundController::menuSounds, 17};
constexpr Cue greatThingHappens{&SoundController::menuSounds, 18};
constexpr Cue skillIsLearned{&SoundController::menuSounds, 19};
constexpr Cue somethingIsFound{&SoundController::menuSounds, 21};
constexpr Cue windowOpens{&SoundController::menuSounds, 25};
constexpr Cue isRefused{&SoundController::menuSounds, 26};
constexpr Cue bagOpens{&SoundController::menuSounds, 28};
constexpr Cue bagCloses{&SoundController::menuSounds, 29};
constexpr Cue heroIsTurned{&SoundController::menuSounds, 30};
constexpr Cue pageIsTurned{&SoundController::menuSounds, 31};
constexpr Cue placesGrow{&SoundController::menuSounds, 32};
// Shares place 32 with `placesGrow`: another clip there changes both. To part them, give one of
// them a place of its own.
constexpr Cue keyIsTaken{&SoundController::menuSounds, 32};
constexpr Cue placesShrink{&SoundController::menuSounds, 33};
constexpr Cue keyIsAwaited{&SoundController::menuSounds, 35};
constexpr Cue listCloses{&SoundController::menuSounds, 37};
constexpr Cue listOpens{&SoundController::menuSounds, 38};
constexpr Cue spellsOpen{&SoundController::menuSounds, 42};
constexpr Cue searchBegins{&SoundController::menuSounds, 43};
constexpr Cue bestiaryOpens{&SoundController::menuSounds, 44};
constexpr Cue journalOpens{&SoundController::menuSounds, 45};
constexpr Cue recipesOpen{&SoundController::menuSounds, 46};
constexpr Cue settingsClose{&SoundController::menuSounds, 47};
constexpr Cue settingsOpen{&SoundController::menuSounds, 48};
constexpr Cue bagIsSorted{&SoundController::menuSounds, 52};
constexpr Cue isNotEnough{&SoundController::menuSounds, 53};
constexpr Cue padlockCloses{&SoundController::menuSounds, 55};
constexpr Cue padlockOpens{&SoundController::menuSounds, 56};
constexpr Cue achievementIsWon{&SoundController::menuSounds, 57};

// Names the first clip only. Code that wants another miss has to pass the list and a place to
// `Play` itself.
constexpr Cue misses{&SoundController::missSounds, 0};

// One place for each instrument, 0 to 4. The order is part of the meaning, since nothing in a
// clip's place tells which instrument it is.
constexpr Cue lutePlays{&SoundController::musicSounds, 0};
constexpr Cue flutePlays{&SoundController::musicSounds, 1};
constexpr Cue taborPlays{&SoundController::musicSounds, 2};
constexpr Cue trumpetPlays{&SoundController::musicSounds, 3};
constexpr Cue shawmPlays{&SoundController::musicSounds, 4};

// The second clip of the list. The first is the one for arrows, so this name must not slip down to
// place 0.
constexpr Cue piercesDeep{&SoundController::pierceFleshHitSound, 1};

// A mixed list with gaps between the names: 1, then 4 to 7, then 11 and 12. Look for uses of a
// place in the data before giving it to a new name.
constexpr Cue partyIsHealed{&SoundController::soundFXBank, 1};
constexpr Cue isIdentified{&SoundController::soundFXBank, 4};
constexpr Cue bookGlows{&SoundController::soundFXBank, 5};
constexpr Cue groundOpens{&SoundController::soundFXBank, 6};
constexpr Cue pickStrikes{&SoundController::soundFXBank, 7};
constexpr Cue somebodyHides{&SoundController::soundFXBank, 11};
constexpr Cue somebodyShows{&SoundController::soundFXBank, 12};

// Places 16, 26 and 56 are passed over, so the count of names is not the length of the list.
// `lifeIsDrained` at 57 needs 58 clips. A new name can point to an old place, but a new clip
// belongs at the end, where it moves none of these.
constexpr Cue earthTrembles{&SoundController::spellSounds, 0};
constexpr Cue darknessGrows{&SoundController::spellSounds, 1};
constexpr Cue flameBursts{&SoundController::spellSounds, 2};
constexpr Cue missileFlies{&SoundController::spellSounds, 3};
constexpr Cue earthStrikes{&SoundController::spellSounds, 4};
constexpr Cue shieldRises{&SoundController::spellSounds, 5};
constexpr Cue heals{&SoundController::spellSounds, 6};
constexpr Cue graveOpens{&SoundController::spellSounds, 7};
constexpr Cue spellIsCast{&SoundController::spellSounds, 8};
constexpr Cue commands{&SoundController::spellSounds, 9};
constexpr Cue cleanses{&SoundController::spellSounds, 10};
constexpr Cue guardRises{&SoundController::spellSounds, 11};
constexpr Cue blinks{&SoundController::spellSounds, 12};
constexpr Cue swarmComes{&SoundController::spellSounds, 13};
constexpr Cue windRises{&SoundController::spellSounds, 14};
constexpr Cue thunderRolls{&SoundController::spellSounds, 15};
constexpr Cue boltFlies{&SoundController::spellSounds, 17};
constexpr Cue haloShines{&SoundController::spellSounds, 18};
constexpr Cue creatureIsCalled{&SoundController::spellSounds, 19};
constexpr Cue ailmentLeaves{&SoundController::spellSounds, 20};
constexpr Cue thunderBursts{&SoundController::spellSounds, 21};
constexpr Cue turnsToStone{&SoundController::spellSounds, 22};
constexpr Cue manaIsTaken{&SoundController::spellSounds, 23};
constexpr Cue hexFalls{&SoundController::spellSounds, 24};
constexpr Cue trackIsFound{&SoundController::spellSounds, 25};
constexpr Cue woundsClose{&SoundController::spellSounds, 27};
constexpr Cue mistLifts{&SoundController::spellSounds, 28};
constexpr Cue torchBrightens{&SoundController::spellSounds, 29};
constexpr Cue windPasses{&SoundController::spellSounds, 30};
constexpr Cue lightGrows{&SoundController::spellSounds, 31};
constexpr Cue lightSeeks{&SoundController::spellSounds, 32};
constexpr Cue forcePushes{&SoundController::spellSounds, 33};
constexpr Cue forceRises{&SoundController::spellSounds, 34};
constexpr Cue skyThunders{&SoundController::spellSounds, 35};
constexpr Cue creatureArrives{&SoundController::spellSounds, 36};
constexpr Cue vinesHold{&SoundController::spellSounds, 37};
constexpr Cue holyLightStrikes{&SoundController::spellSounds, 38};
constexpr Cue skyWindRises{&SoundController::spellSounds, 39};
constexpr Cue lifeReturns{&SoundController::spellSounds, 40};
constexpr Cue flamesRun{&SoundController::spellSounds, 41};
constexpr Cue ironCloses{&SoundController::spellSounds, 42};
constexpr Cue arcaneShieldRings{&SoundController::spellSounds, 43};
constexpr Cue holyThunderRolls{&SoundController::spellSounds, 44};
constexpr Cue breathBlows{&SoundController::spellSounds, 45};
constexpr Cue arcaneShapeForms{&SoundController::spellSounds, 46};
constexpr Cue moonsAreCalled{&SoundController::spellSounds, 47};
constexpr Cue manaShieldHolds{&SoundController::spellSounds, 48};
constexpr Cue swarmIsCalled{&SoundController::spellSounds, 49};
constexpr Cue curseBinds{&SoundController::spellSounds, 50};
constexpr Cue mireHolds{&SoundController::spellSounds, 51};
constexpr Cue curseSettles{&SoundController::spellSounds, 52};
constexpr Cue groundGivesWay{&SoundController::spellSounds, 53};
constexpr Cue strideBegins{&SoundController::spellSounds, 54};
constexpr Cue spellIsReady{&SoundController::spellSounds, 55};
constexpr Cue lifeIsDrained{&SoundController::spellSounds, 57};

// This list is ordered by material. `coinsFall` needs seven clips and `isMarked` twenty-one; in a
// list of ten, the first would be heard and the second would be silent.
constexpr Cue coinsFall{&SoundController::treasureSounds, 6};
constexpr Cue isMarked{&SoundController::treasureSounds, 20};

} // namespace Cues
