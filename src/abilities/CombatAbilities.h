#pragma once
#include "platform/Component.h"
#include "platform/Layers.h"

class AbilityBase;
class Clip;
class CombatController;
class EntityController;
class EntityStats;
class SkillBase;
class SpellBase;
class StatChange;
class WeaponController;

// What all abilities and spells of a battle share, family by family. They themselves stand in files of their own: see
// abilities/AbilityFamily.h.
class CombatAbilities : public Component {
    DESCRIBED(CombatAbilities)

    // ---- CombatAbilitiesState.cpp
    // What is known of the ability or spell in progress. What it waits for stands in the battle controller.
    FIELD(Handle<class CombatCycler>, combatCycler);        // both stand beside it
    FIELD(Handle<class CombatCalculator>, combatCalculator);
    FIELD(Handle<EntityStats>, thisEntityStats);            // who was named with the latest step
    FIELD(Handle<Object>, lastEffect);
    FIELD(Handle<class ProjectileController>, lastProjectile);
    FIELD(std::string, summonName);                         // the creature that a spell is to call
    FIELD(List<std::string>, constrictTypes, newList);      // kinds of damage of what binds somebody

    FIELD(bool, executingAbilityOrSpell);                   // presses wait
    FIELD(bool, doNotEndFromAttack);                        // its blow does not end the turn
    FIELD(bool, activelySummoning);                         // creatures are on their way onto the field
    FIELD(List<Handle<Object>>, protectedEntities, newList);        // the present ability never hits them
    FIELD(float, splashMod);                                // the part of the damage that neighbours take

    // What the present ability adds to its attack
    FIELD(float, addToHitMod);
    FIELD(float, addDamageMod);
    FIELD(float, multDamageMod, 1);
    FIELD(float, promisedDamage);                   // by a stance, for the next blow of the turn, whatever else is chosen before
    FIELD(float, promisedFactor, 1);
    FIELD(float, backstabMod);                      // the calculator takes it over, defender by defender
    FIELD(bool, nonMagicalDamage);
    void ResetMods();

    FIELD(Layers, blockMask);                               // what stops whoever is pushed
    FIELD(Layers, minorBlockMask);
    void Created() override;

    // ---- CombatantOutlines.cpp
    // How combatants stand out on the field, and whether they stand in the way: each has a blocker, which is off except while an
    // ability looks where there is room.
    void Outline(CombatController& cC, Color color);                // until outlines are hidden; hidden combatants get none
    void DisableOutliners(bool disableAll);                         // not the lasting ones of effects; false: none at all

    // GF::ActivateOutlineFlash, on the combatant's own outline
    void Flash(CombatController& cC, Color color, float size, float duration, bool turnOffAtEnd, float fadeSpeed = 0, float fadeStart = 0, float fadeEnd = 0);

    // Lasting ones. Whoever asked for them destroys them.
    Handle<Object> CreateEntityOutliner(CombatController& cC, Color newColor);
    static Handle<Object> CreateWeaponOutliner(const WeaponController& wC, Color newColor);     // none: the weapon has no outline
    Handle<Object> CreateHiddenOutliner(CombatController& cC);      // shines through what stands before it; hidden until then

    // "Mine": the blocker of whose turn it is, which is off after the first and on after the second.
    void EnableEntityBuffers(bool skipMine, bool skipDead, bool skipHidden);        // whoever is skipped keeps its own as it is
    void DisableAllEntityBuffers(bool skipMine);

    void ShowHarm(Object& over, float amount, float delay);
    void ShowLife(Object& over, float amount, Color color);         // what a spell gave or took, at once
    void ShowWord(Object& over, const std::string& english, Color color, float delay = 0);      // in the player's language
    void ToggleEntityVisibility(CombatController& cC, bool makeVisible);
    void ToggleIconsAndOutliners(CombatController& cC, bool toggleOn);              // of what works on it
    Routine PopInIcon(Handle<Object> iconToPop, float speed, Vec3 destinationSize);

    // ---- AbilityTiles.cpp
    // Who stands where, and where there is room. A tile is named by its middle.
    Handle<CombatController> GetEntityAtLocation(Vec3 getPosition);         // also a body that still lies in the way
    bool SeemsFree(Vec3 tile);                              // who has dived is not given away, and leaves room for whoever comes

    // True: the target is not valid, and the ability waits for another one. `testHighlighted` allows only those who were offered.
    bool TestTargetValidity(const std::string& resetName, bool testHighlighted);
    void SayWhyNot(Object& target);                         // it cannot be struck from here: to the player, over its head
    const char* WhyNotOffered(Object& target);              // none: it was, or what is chosen asks for a tile
    void SayThere(Vec3 tile, const char* english);          // likewise, over a tile

    // Whole rings of tiles around the target, taken or not, from the nearest to the farthest. Without a target: where the combatant stands.
    List<Vec3> GetFreeTilesInRange(Handle<Object> target, Handle<CombatController> cC, int minRange, int maxRange, Layers checkMask);

    // Each takes tiles off the list that it is given, and gives that list back.
    List<Vec3> ReduceOccupiedPositions(const List<Vec3>& positions) const;          // those of others who are seen
    List<Vec3> StripListOfPLayerLocs(const List<Vec3>& toStrip) const;              // everybody's
    List<Vec3> ReduceAvoidAndAdherePositions(Handle<CombatController> moveChecker, const List<Vec3>& positions) const;      // they become last resorts


    // Of the tiles around the target, those that are free and near enough to the creature; `lineOfSight` asks for a clear line instead.
    List<Vec3> GetTeleportTile(Vec3 targetPos, const EntityController& checkerEC, float moveRange, bool lineOfSight, Layers checkMask, const List<Vec3>& tilesToCheck);
    List<Vec3> GetBehindTile(Vec3 targetPos, const EntityController& checkerEC, float moveRange, bool lineOfSight, Layers checkMask, const List<Vec3>& tilesToCheck);

    void PointOutCracks();                                          // they swell for a moment: the spell may rise from one
    Handle<Object> CheckForCrevice(Vec2 targetLocation) const;      // the crack in the ground there, if there is one
    float DistanceFromTorch(const Object& entity) const;            // or from the camp's fire

    // ---- AbilityTargetTiles.cpp, AbilityTargets.cpp
    // What the player sees of an ability's reach. What is offered here counts: `highlightedOpponents` and the marks on tiles are what an
    // ability later accepts.
    void EmptyHighlightHolder();                            // marks on tiles
    void EmptySecondaryHighlightHolder();                   // marks of targets and ways, and whom they offered

    // ---- Whom it may be meant for, seen from a place. Each takes back what was offered before. Combatants in range and in sight are offered;
    // what they must not be hidden by is the walls.

    // The opponents of whose turn it is, or everybody who lives. With both flags, wherever they stand. An empty type allows all; "Summoned"
    // whoever came in during the battle. Nothing happens between two turns.
    void ShowAttackOptions(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving, const std::string& creatureType);
    void ShowAttackOptionsWTargets(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving,
                                   const std::string& creatureType, const List<Handle<Object>>& myTargets);
    // Of its own side. The last flag offers them wherever they stand.
    void ShowAlliedEntities(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving);
    void ShowDeadEntities(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllDead);
    void ShowPetrifiedEntities(Vec2 fromThisPosition, Handle<CombatController> cC, bool showHighlighters, bool ignoreLOS, bool highlightAllLiving);

    // ---- Which tiles

    void ShowEnemyPositions(bool enemies, bool allies, bool inRange);
    // Marks and gives those that the entity can be sent to: with `linearPath` in a straight line. A limit of 99 is none. With `throughEnemies`
    // the way may cross combatants, but none may stand on the tile.
    List<Vec2> ShowAvailablePositions(const Object& entity, const List<Vec3>& positions, float distanceLimit, bool entitiesBlock, bool throughEnemies,
                                     bool linearPath, bool ignoreMinor);
    List<Vec3> GetHighlightedPositions() const;             // with z -1
    List<Vec3> GetHighlightedPositions2() const;            // of the other marks
    bool CheckIfHighlightedTile(Vec2 toCheck) const;

    // ---- Range and steps

    void PlaceRangeRing(Vec3 ringLoc, float range, Color newColor);             // only for heroes whom the player leads
    void PlaceInnerRangeRing(Vec3 ringLoc, float range, Color newColor);
    Routine ShowAvailableMoves(Handle<CombatController> cC, int moveCountOffset);
    void DropMovementHighlighter(Vec2 fromThisPosition);                        // where a second press would send the hero
    void DropFinalMovementHighlighter(Vec2 fromThisPosition);                   // where it goes

    // ---- AbilitySearches.cpp
    // Searches that look farther than one tile. Combatants stand in each other's way while they last.

    // Whom something reaches around a place, in the order of the offsets and up to so many of them; the sides are those of `cC`, who may have
    // fallen. With `getBlocked` whoever stands on the tiles, behind walls too; otherwise whom a straight line to them meets first.
    // `disableOnLocation`: whoever stands in the middle doesn't stop the lines.
    List<Handle<Object>> GetNearbyEntities(CombatController& cC, bool disableOnLocation, Vec3 attackerPos, int howManyTargets, bool getBlocked, bool getEnemies,
                                           bool getAllies, bool addToDefenders, const List<Vec3>& potentialTiles);

    // Where to walk to hit the target: in range, in sight, and not far to go. CombatCalculator::noTile if there is no such tile. Tiles out of range or
    // sight leave the list.
    Vec3 GetTileInRangeThatAllowsAttack(const List<Vec3>& tilesToCheck, Handle<Object> target, Handle<CombatController> cC, Layers checkMask, float maxRange);

    // The exit that somebody afraid runs to, rather not past what it fears; without one, where it stands.
    Vec3 FindClosestCombatExit(Vec2 retreatFrom);

    // Everywhere that so many steps lead to, the first tile included.
    List<Vec2> FindAccessable(EntityStats& entityStats, Layers myMask, int maxDistance, Vec2 startingTile) const;

    // ---- AbilityMovers.cpp
    // Leaps, lunges and flights over the field, and who turns to whom. None of them ends the turn: `isMoving` tells when somebody has arrived.

    // Sends somebody to a tile after a wait, in a dash or with a jump. It lands after 3 seconds at the latest. The name and `initiateAttack`
    // change nothing.
    Routine Independant_Mover(Handle<Object> entity, std::string abilityName, float waitTime, float flySpeed, bool doJump, bool initiateAttack, Vec3 newPos,
                              bool playSoundOnLand, Ref<Clip> soundToPlay, bool endTaunt);
    Routine MoveObjectInArc(Handle<Object> objectToMove, Vec3 startPos, Vec3 endPos, float trajectoryHeight, float speed);
    Routine MoveToAndBack(Handle<CombatController> attackerController, Handle<Object> attacker, Vec3 startPos, Vec3 target, Ref<Clip> playThis,
                          float delayTime, float timeToHang);
    Routine MoveTargetToPosition(Handle<Object> target, Vec3 destination, float flySpeed);
    Routine DisableAfterMove(Handle<CombatController> defenderController);      // whoever was made to walk rests again
    Routine StretchAndFade(Handle<Object> toStretchAndFade, Vec3 stretchGoal, float speed, bool destroyAtEnd);

    void CheckFlip(float pos1x, float pos2x);                                   // whose turn it is looks from the first toward the second
    Routine CheckFlipIE(Handle<CombatController> thisCC);                       // to its target, once it has one
    void CheckSpriteFlip(CombatController& combatController, float targetX);
    void OrientToTarget();                                                      // whose turn it is, to its first defender

    // ---- AbilityKnockback.cpp
    // Combatants that are pushed over the field, or pulled.
    static Vec2 KnockDirection(Vec2 difference);                    // one tile that way, for whoever stands on whole tiles
    static Layers KnockMask();                                      // where nobody may land: from a table no way would lead back

    // The flight. Whoever starts it has made sure that the way is free. `reduceSOT`: it grows slower.
    void MoveTargetToLocation(Handle<Object> entityToMove, Vec3 moveLoc, Vec2 knockDirection, float speed, float moveDelay, bool reduceSOT);
    Routine MoveTargetToLocationIE(Handle<Object> entityToMove, Vec3 moveLoc, Vec2 knockDirection, float speed, float moveDelay, bool reduceSOT);

    // One tile away from where the push comes from. False: there is no room, or it stands firm. With `changeBuffers` combatants take room, and
    // keep their blockers on.
    bool GenericKnockback(Object& affectedEntity, Vec3 startPosition, Vec3 currentPosition, bool changeBuffers);

    // As far as there is room, and two tiles at least. Whoever it crashes into suffers half of the damage.
    void ExtremeKnockback(CombatController& myTarget, CombatController& thisAttacker, float lastDamageDealt);
    void ExtremePull(CombatController& myTarget, CombatController& thisAttacker, float lastDamageDealt);        // to the attacker, or to what stands between

    // ---- AbilityCosts.cpp
    // Whoever uses an ability or spell pays for it, and learns.

    // Takes the mana, and lets the ability or spell of that name grow. One of the two lists is none. What the party has mastered, memorised
    // or unlocked is told at once, and again when the battle is over.
    void CalculateMPLoss(EntityStats& entityStats, const List<Ref<AbilityBase>>& abilityBase, const List<Ref<SpellBase>>& spellBase, const std::string& skillName);

    static float EffectiveLevel(const AbilityBase& ability);        // at least 1, and not above its cap
    static float DmgModCalc(const AbilityBase& ability);            // what it multiplies damage with, or adds to it

    // ---- AbilityAfflictions.cpp, AbilityEffects.cpp
    // What abilities leave on somebody for some turns.

    // One number of a StatChangeBase, changed for the turns that the level gives:
    //
    //     CalculateStatChanges(rat, {.level = 4, .title = "Hamstring", .icon = "debuff_speed", .field = "modSPD", .amount = -4, .low = -100, .high = 100});
    struct NewEffect {
        int level = 1;
        std::string title, icon, field;
        std::string twin;                               // another number that changes alike
        float amount, low, high;                        // kept within the two
        float override = 0;                             // takes the place of the amount, unless it is 0
        std::string type = "debuff_effect_1-1";         // of its icon
        bool isOngoing = false;                         // acts on every tick
        bool endsWithBattle = true;
        bool countsCastersTurns = false;
        bool isPermanent = false;                       // the fallen keep it, too
        float turns = 0;                                // in place of those that the level gives. Against another of its title they count.
    };
    // On a combatant or on a weapon. It has begun.
    StatChange& CalculateStatChanges(Object& reciever, const NewEffect& effect);

    // What harms somebody turn by turn: fire, frost, poison, bonds, silence. The effect's name is that of its look, "on_fire_1-1", and decides
    // what else it does. It has begun.
    struct Affliction {
        std::string effect, title, damageType;
        float turns = 0;                                // the caster's skill in transmutation adds to them
        float vulnerability = 0;                        // the resistance against it
        float difficulty = 0;                           // to break free
        float least = 0, most = 0;                      // damage each turn
        bool isOngoing = true, hurts = true;
    };
    StatChange& AttachSpellEffect(const Ref<SpellBase>& spellBase, CombatController& defenderController, const Affliction& affliction);
    static bool IsImmune(const EntityStats& stats, std::string_view type);              // to what fire or frost leaves behind

    // ItemAuras.cpp: a worn thing spreads its aura around its wearer, or on whom the wearer has struck.
    void ApplyItemAura(EntityStats& thisES, Handle<EntityStats> defenderES, const Ref<class ItemBase>& thisIB, const Ref<class AuraBase>& auraBase);

    void GenericRoot(CombatController& attackerCC, CombatController& defenderCC, float rootValue);
    Routine CollateralRift(Vec3 atLocation, float delay);
    void AttachWeaponEffect(Handle<class WeaponController> weaponController, Object& defender, CombatController& defenderController, float vulnerability, float timerStart,
                            const std::string& effectName, bool onGoingEffect, const std::string& statChangeTitle, const std::string& damageType, float minDmg, float maxDmg,
                            const std::string& statModType);
    Routine AttachSpellEffectIE(Ref<SpellBase> spellBase, EntityStats& attackerStats, Handle<Object> spellDefender, std::string effectType, float spellDifficultyMult);
    // The spell hits whoever is its target by then.
    Routine DelayMagicAttack(Ref<SpellBase> thisSpell, float timeToExecute, std::string effectName, bool applyEffect, bool attemptEnd, float endDelayTime);
    // Everybody around the target who isn't behind a wall gains so many hit points, or loses them.
    void ApplySplash(EntityStats& thisTarget, float amountToChange, bool fillStatBoxes, bool flash);

    // Copies of somebody's picture leave it in a row, the farther the fainter. Whoever asked for them destroys them.
    List<Handle<Object>> ProjectSprite(const CombatController& toProject, float distanceToProject, Vec2 directionToProject) const;
    // Seen from where the caster stands: its hands, its mouth or its eye
    static Vec3 CalcualteSpellEmissionPoint(const CombatController& casterCC);

    // ---- AbilityPhases.cpp
    // How an ability or spell runs: step by step, each an operation found by its name.
    //
    //     Slam            the first step aims. It raises the battle controller's flags for the answer that it needs (`attackAbility`, `castingSpell`,
    //                     `moveAbility`, `selectTilePosition`), or acts at once.
    //     Slam_Phase2     runs with the answer: the player's press, or that of whoever plays by itself. The target is in the calculator's
    //                     `defenders`, one of those whom the first step has offered, or in `releasedPos`. If it will not do all the same,
    //                     `activeAbilityName` becomes "Slam" again, and the player may choose anew.
    //     Slam_Phase3     and so on: what takes time.
    //
    // What the player may press follows by itself from what a step leaves behind: while the ability waits there is a cross that takes it back,
    // and once it has begun there is none.
    //
    // It ends in one way: with the turn (a weapon's blow, or EndSpellCasting), with another action of the same combatant (ResetButtonOnDelay), or
    // given up (ResetButton). Whoever plays by itself tries something else then.
    void callAbilityFunction(const std::string& abilityName, EntityStats& callerEntityStats);       // what waits already is given up instead
    bool MessageSender(const std::string& messageToSend);           // runs a step and nothing else; false: there is none of that name
    static bool HasStep(const std::string& step);                   // whether there is one

    void ResetButton(bool showAttackOptions);                       // gives up whatever was chosen, and a hero's hands back to the player
    void GiveUp(const char* why, float delay = 0);                  // and says so, in English words of PopUps_Main
    Routine EndSpellCasting(float timeToExecute, bool endTurn);
    Routine ResetButtonOnDelay(float delayTime);                    // the same combatant goes on
    void RebootActions();                                           // only for those who play by themselves
    void AbortAbility(const std::string& reason);

    bool WaitsForAnswer() const;                                    // for a press of whose turn it is
    bool HelpsFriends() const { return helpsFriends_; }             // what waits, though some also hurt the other side
    bool OffersFighters() const { return offer_ == choices_; }      // though it may ask for the tile that they stand on
    bool AwaitsSomebody() const;                                    // to be the target of its next step
    Ref<AbilityBase> ChosenSkill() const;                           // ability or spell; none: nothing is chosen
    bool HasBegun() const;                                          // a blow, or an ability that is carried out: nothing takes it back
    bool IsAtWork() const;                                          // an ability is carried out, or has yet to end
    bool IsAutomated(const CombatController& entityToTest) const;   // a monster, or on automatic

    void Blank();                                                   // what an empty place on the quick bar does
    void Cocoon() {}

    // Nobody asks for these.
    FIELD(Ref<class SpellBase>, lastSpell);
    FIELD(List<float>, distancesToTargets, newList);        // of what was last put in order by distance
    FIELD(int, spiralNum);
    FIELD(int, numberOfProjectiles, 1);
    Routine DeactivateSelection();
    void PrepSpell(CombatController& combatController);             // it stands still in the pose of casting
    Routine RestoreKnockBack(bool originalKnockback, Handle<EntityStats> thisES);
    float DistanceFromNearestLight(const Object& entity) const;     // at most 15
    List<Vec3> GetRandomSurroundingTles(EntityController& entityController, int numberToGet, bool freeSpacesOnly);
    List<Vec2> GetFreeTilesFromExisting(Vec2 startPos, const List<Vec2>& startingPositions, int range, Layers checkMask) const;    // in a clear line

private:
    // ---- AbilityTiles.cpp
    template <class Fits> List<Vec3> FindAround(Vec3 middle, const EntityController& walker, float range, bool lineOfSight, Layers mask, const List<Vec3>& offsets, Fits&& fits);

    Routine swelling_;                                  // of the cracks

    // ---- AbilityTargetTiles.cpp, AbilityTargets.cpp
    struct Offer;
    void Present(const Offer& offer, const List<Handle<Object>>& candidates);
    bool IsReached(const Offer& offer, Object& candidate) const;
    List<Handle<Object>> OwnSide(const List<Handle<Object>>& ofEnemies, const List<Handle<Object>>& ofHeroes) const;
    void PlaceRing(Handle<class CircleProjector> ring, Vec3 place, float range, Color color) const;
    void FramePadTile(const CombatController& fighter) const;
    void LetPadBegin() const;

    // ---- AbilitySearches.cpp
    std::vector<Handle<Object>> LookAround(Vec3 middle, bool disableOnLocation, bool getBlocked, const List<Vec3>& offsets);

    // ---- AbilityMovers.cpp
    static constexpr Wait aMoment{Wait::GameTime, 0.01f};

    // ---- AbilityKnockback.cpp
    struct Landing { Vec2 tile; float distance; Handle<CombatController> victim; };
    void Prepare(CombatController& target, bool skipMine);
    bool IsTaken(Vec2 from, Vec2 tile, Layers wayMask) const;
    void Hurl(CombatController& target, Vec2 direction, const Landing& landing, float damage);
    void Finish(CombatController& target);

    // ---- AbilityCosts.cpp
    void Master(EntityStats& payer, const List<Ref<AbilityBase>>& abilities, const std::string& name);
    void Learn(EntityStats& payer, const List<Ref<SpellBase>>& spells, const std::string& name);
    void Tell(const EntityStats& hero, const Ref<SkillBase>& skill, int message, const char* alert) const;
    void TellUsed(const EntityStats& user, const std::string& skillName) const;
    template <class Skill> void TellUnlocked(const EntityStats& hero, const List<Ref<Skill>>& skills, const std::string& key, const char* alert) const;

    // ---- AbilityPhases.cpp
    int endings_ = 0;                                   // that wait for their moment
    int choices_ = 0;                                   // made and ended so far: an ending leaves alone what was chosen since
    bool isAnybodyMeant_ = true;                        // or the ability waits for a target that cannot exist
    std::vector<Handle<Object>> meant_;                 // by the latest offer, however far away they stand
    int offer_ = 0;                                     // the choice that it was made for
    const char* WhyNot(Object& target);
    bool helpsFriends_ = false;                         // the latest offer does
    bool hasSpoken_ = false;                            // over somebody's head, since the present step began
    void AskAgain();
    void AllowCancel();                                 // while the player chooses
    void GiveHandsBack() const;
    void TakeWeaponRange(const CombatController& caster);
    void ForgetAim();
    void OfferAutomaticTurn() const;
};
