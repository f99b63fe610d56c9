#pragma once
#include "platform/World.h"

class AudioSource;
class ChoiceGrid;
class EntityController;
class HeroBase;
class ItemBase;
class KioskBase;
class Label;
class MonsterBase;
class Sprite;
class StashBase;
class StatChangeBase;

// The party and what it does together. Its sources are named below, each with what it does.
class PartyController : public Component {
    DESCRIBED(PartyController)

    // ---- PartyModel.cpp
    // The party: up to six heroes, their shared inventory and their gold.
    // 
    // Four lists of equal length and order hold the members; place 0 is the leader, whose own object stays hidden while
    // exploring because the leader's object takes its looks.
    static ClassWide<bool> partyManagerExists;

    NEEDED(Handle<class Database>, database);
    NEEDED(Handle<class UIController>, uiController);

    FIELD(List<Handle<Object>>, partyMembers, newList);                             // named after the heroes' first names
    FIELD(List<Handle<class EntityStats>>, allCharacterStats, newList);
    FIELD(List<Handle<class EntityController>>, allCharacterControllers, newList);
    FIELD(List<Handle<class CombatController>>, allCharacterCC, newList);
    FIELD(List<Handle<Object>>, partyCollection, newList);                          // templates of all heroes; the first begins the game

    // The member being made or dismissed
    FIELD(Handle<class EntityStats>, characterStats);
    FIELD(Handle<Object>, currentCharacter);
    FIELD(Handle<Object>, itemVar);
    FIELD(int, itemVarInterator);

    FIELD(float, totalPartyMaxHealth);
    FIELD(float, totalPartyHealth);
    FIELD(float, totalPartyMaxMagic);
    FIELD(float, totalPartyMagic);

    // Added to the leader's eye for each kind of find
    FIELD(float, spotItems);
    FIELD(float, spotOre);
    FIELD(float, spotIngredients);
    FIELD(float, spotMonsters);
    FIELD(float, spotSecrets);
    FIELD(float, spotTraps);

    // Recovery over time
    FIELD(float, firstAidBonus);
    FIELD(float, musicPlayerBonus);
    FIELD(float, sleepBonus);
    FIELD(float, survivalBonus);
    FIELD(float, healthMult, 1);
    FIELD(float, manaMult, 1);

    // The shared inventory: as many records, contents of carried containers, and children of the holder. A free place holds "blank_item".
    FIELD(List<Ref<ItemBase>>, inventoryItems, newList);
    FIELD(List<Ref<StashBase>>, inventoryItemsSB, newList);
    NEEDED(Handle<Object>, inventoryHolder);
    FIELD(int, goldCoins);

    // The first entries that the panels show
    FIELD(int, itemStartNum);
    FIELD(int, dupItemStartNum);

    FIELD(List<Vec3>, campPlacement, newList);
    FIELD(Layers, ignoreMask);
    // Of portraits
    FIELD(Color, liveTint);
    FIELD(Color, deadTint, Color{0.5f, 0.2f, 0.2f, 1});
    FIELD(Color, poisonedTint, Color{0.55f, 1, 0.45f, 1});
    FIELD(Color, frostTint, Color{0.5f, 0.8f, 1, 1});
    FIELD(List<Ref<Sprite>>, imagesToDisplay, newList);                             // gifts that the next alert shows

    // Following and rest
    FIELD(bool, partySpread);
    FIELD(bool, spreading);
    FIELD(bool, instantSpread);

    // Menus of choice
    FIELD(bool, inviteReplace);
    FIELD(Handle<Object>, tempInvited);
    FIELD(bool, usingOptionOnCharacter);
    FIELD(Handle<class KioskController>, currentKiosk);
    FIELD(bool, conversationBool);
    FIELD(int, summoningManaCost);
    FIELD(Handle<Label>, trainingTextTitle);
    FIELD(Handle<Label>, trainingText);

    // ---- PartyEquipment.cpp
    // What the members wear, thing by thing, and what works on them for everybody to see.
    void Created() override;

    void AssignWearableItems(EntityStats& stats);                   // its places are the first children of its holder
    void RegenerateEquipSetup(EntityStats& childEntityStats);       // twelve things, whatever was lost; what is too much goes
    void CalculateAllEquipmentBonuses();

    Handle<Object> GenerateItem(const std::string& itemName, const std::string& itemType);     // "sword_1-1", "Items/Weapon"; an empty item if there is none such
    bool SetEmptyWeapon(EntityStats& stats);                        // empty hands become a weapon: fists, claws, teeth. False: they hold one

    // What works on the members is shown on their own objects, and on the leader's for the first of them.
    void SetCharacterBuffPositions(bool onPlayer);
    void MatchOutlinersToPlayer();

    // ---- PartyInventory.cpp
    // What the party carries together.

    // Makes the things of the saved inventory, place by place. Their records follow what the game says about them now, and what
    // earlier versions wrote wrongly is put right.
    void GenerateSharedItems();
    void RefillMIssingItems();                      // the same, if things and records differ in number
    bool CheckGoldAmount(int price) const { return goldCoins >= price; }

    // ---- PartyProgress.cpp
    // How good the party is, and what it is given.

    List<Handle<Object>> Standing() const;                          // members who are alive, and not of stone
    const EntityController& FigureOf(const EntityStats& hero) const;        // on the road the leader's stands for the first

    // One member leads, the others help with their average. Without a hero: the average of all.
    float GetSharedSkill(Handle<Object> hero, const std::string& skill, bool test, bool includeDead) const;
    float GetSkillBonuses(const EntityStats& hero, std::string_view skillToCheck) const;        // aptitude: 1 for attributes of 10
    float GetStatBonus(float stat) const { return (stat - 10) * 0.5f; }
    bool GetHighestSkill(Handle<Object> hero, const std::string& skill) const;                  // nobody else is better

    int AssessPartyLevel(bool includeDead) const;                   // the average
    int AssessPartyCombatLevel(bool includeDead) const;             // the sum
    int AssessPartyLevelTotal() const { return AssessPartyCombatLevel(true); }

    void EXPTrigger(int exp, float delay);                          // every member gets all of it
    void GiveRewards(const List<std::string>& itemsForReward);      // "folder/template", then perhaps "/material" and "/count"
    void IdentifyItem(const Ref<ItemBase>&) {}

    // ---- PartyGeneration.cpp
    // Makes the members from their records.
    void GenerateParty();                                           // the whole party anew, with its inventory
    Handle<EntityStats> GeneratePlayer(const Ref<HeroBase>& hero);  // one more member
    void AssignTrueNames();                                         // as the player calls them

    // Copied from the catalogue, since they learn. "Fireball/3" is one of level 3.
    void AddSkillsToHero(int slot, const List<std::string>& names);
    void AddAbilitiesToHero(int slot, const List<std::string>& names);
    bool AddSpellsToHero(int slot, const List<std::string>& names, bool fullKnowledge);     // false: it knows them all
    void AddTraitsToHero(int slot, const List<std::string>& names);

    void GeneratePlayerItems(Handle<Object> hero, int slot);        // what it wears
    void TeachBeginnings(int slot);                                 // skills, abilities, spells and traits
    void MakeSpellsAvailable(Handle<Object> hero);                  // those in its spell book

    // ---- PartyRecords.cpp
    // The records of everybody with a name: heroes, townspeople, shopkeepers. Each has one for the whole game.

    // Finds or begins the record of a character. Whoever has one gets only what its template has gained since.
    void AddHeroToDatabase(Object& characterToAdd);
    void AddAllHeroesToDatabase();                                  // those who may ever join
    void CheckForNewItems(EntityStats& stats);
    void SetInitialHealthAndMana(EntityStats& stats);               // as at its first level
    void GenerateTownsfolkItems(EntityStats& stats, const List<Ref<ItemBase>>& items);     // the things for what it carries

    // The player may name heroes: one who joins, or anybody whom the party meets.
    void SetHeroName(int slot);
    void SetGlobalHeroName(const std::string& heroName);
    void ApplyInputName();                                          // takes what was typed

    // ---- PartyFollowing.cpp
    // The party on the way and at rest: it follows its leader, sits down around it, and sets out again.
    void PartyFollow();                             // everybody behind the leader
    void PartyStop();
    void SingleFollow(Handle<Object> member);

    // Everybody takes a seat within one tile of the leader, or nobody does; if they sit already, they gather again. A place made
    // for resting draws them from afar. Direction 0 looks at the leader, 1 to the left, 2 to the right, others as they come. The
    // stance is a flag of the animation: "Sitting", "Sleeping"; or "Blank". xToFace changes nothing.
    void SpreadParty(int direction, const std::string& stance, int xToFace, bool leavePlayerActive);
    Routine RestOnceInPlace(Vec3 restPosition, int direction, std::string stance, int xToFace, bool leavePlayerActive);
    Routine SpreadToRest(int direction, std::string stance, bool leavePlayerActive);
    Routine ReformGroup();

    Handle<Object> FindRestSpot() const;            // a place near by that is made for resting, but not the one where the leader stands
    static void ShowLeader(bool isShown);           // hidden, it lets the first member be seen itself

    void GenerateInterest();                        // a sign over those who have something to say
    void DeleteInterest();
    void SwapPlayerSprites();                       // the leader's object looks like the first member
    void TogglePartyColliders(bool value);
    void SetSoundBlend(AudioSource& source, int blendNum);          // 0 everywhere, 1 from where it is

    // ---- PartyHealing.cpp
    // How the party recovers while time passes, and how long things work on it.
    void HealStats();                               // one step of the clock: wounds, mana, then everything that works for a time
    void CycleDownEffects();
    void AssessMaxDrainStats();                     // the party's life and mana together, and the most that they can be
    void AssessDrainStats();                        // without what is lent, and without the most

    // At once, by a part of each hero's own maximum, but by 1 at least. The fallen rise. `effectsToo` also frees from stone, fear,
    // flames and the like.
    void SetPartyHealth(float healPercentage, bool magicToo, bool effectsToo, bool flash);

    // What worked on a hero, or on an item, works on with the time that was left: after loading, or when they come back.
    void BringBackEffects(EntityStats& hero);
    void BringBackEffects(const Handle<Object>& thing);
    void RegenerateStatChanges(Handle<EntityStats> entityStats, Handle<class ItemHolder> thisItemHolder, const Ref<StatChangeBase>& SB);

    // ---- PartyMembers.cpp
    // Who belongs to the party, and who leads it.

    void MakeReady(EntityStats& hero);              // whoever comes into the party, or back into the game: after its record, and its levels

    // Somebody the party has met joins it as its last member, with the party's experience if it is the first time. `subName`
    // changes nothing.
    void AddNewMemberToParty(const std::string& memberToAdd, bool popUp, const std::string& subName, bool renameOnJoin);

    void TakeBack(const std::string& hero);         // from where it waits or trains in this scene; if the party is full, the leader makes room

    // The interface's talker leaves, unless it is the last member, and walks back to its place in this scene, if it has one.
    void DismissCharacter();
    void PutBack(int slot, EntityStats& hero);      // somebody had taken that place in a battle: everybody from there on moves on by one
    void DismissPopUp();                            // asks first; the party never stays without anybody who stands
    void SetDismissButtons();                       // for keys and pads
    void ShowDismissButtons(bool showThem);         // on the portrait of the hero on show
    void SendToWaitPos(Object& hero);               // on foot, or at once where there is no way
    bool AllButOneDead(Handle<Object> currentChar) const;           // nobody else stands

    void SetVisibleCharButtons();                   // one portrait for each member
    void CheckForPartyDeath();
    void PromoteLeader();                           // the first who stands takes the place of a leader who fell
    void ProduceComment(const std::string& actionTaken, const std::string& inReferenceTo);      // "Leader", "Rear": somebody remarks on it, once

    // ---- PartyInns.cpp
    // Rests at an inn: everybody takes a chair, and a lantern stands for the camp's fire. The scene says where: `innRestSpots` are the
    // chairs, in the order of the party, then as many places where they get up again.
    void StayAtInn(bool skipToCamped);              // true: the party sat there when the game was saved
    Routine SitAtInn(bool skipToCamped);
    Routine GiveInnEffects(bool skipToCamped);
    Routine PlaceCharactersInLocations(Vec3 lanternPosition);
    Routine ReturnToGroupFromInnRest();
    Routine FadeLantern(Handle<class PointLight> light, float target);
    static void SetEntityLayers(EntityController& member, const std::string& layerName);         // "Tops": above the furniture

    // ---- PartyChoices.cpp
    // The panel on which the player chooses a hero, while the world stands still: who trains, who comes into a battle, who makes room
    // for somebody new. Its first three children are the models of its buttons: for heroes, spells and monsters; in the fourth stands
    // what is said about the choice; the buttons follow.
    void PopulateCharacterChocies(const std::string& kioskUser);    // for a training post, or for a battle; `kioskUser` trains there now
    void PopulateSwapChocies();                                     // who leaves for `tempInvited`
    void ReplaceCharacter(Handle<Object> picture);
    void CloseCharacterSelect();                                    // also the list of places
    Routine DisableActiveChoice();
    void SetCharacterButtons();                                     // for keys and pads

    void LeaveTraining(const std::string& hero) const;              // wherever it does, with what it has learned
    void RemoveCharacterFromScene(const std::string& hero) const;   // whoever waits or trains here comes along or goes elsewhere

    // Questions of dialogues: the answer is in conversationBool
    void CheckBool(const std::string& invokeString);
    void IsThereRoomInParty() { conversationBool = partyMembers.Count() < 6; }
    Handle<EntityStats> GetHeroFromPartyOrHeroContainer(const std::string& hero) const;     // none: it is not here
    void PreventUpClick() const;                                    // the press that is ending does not send the leader off

    // ---- PartyMonsters.cpp
    // The same panel with spells to train and with monsters: those that the party knows, has killed, or may call into a battle.
    void PopulateSpellChoices(Handle<Object> picture);                     // of the hero whose picture was pressed
    void ShowAllMonsters();                                         // from the bestiary, to open one of its pages
    void PopulateMonsterChoices();
    void PopulateMonsterChoicesVevura();                            // to be tracked
    // Kinds of creatures, or "Any". What is too strong for the caster, or costs too much mana, is seen but cannot be chosen.
    void PopulateMonsterChoicesCombat(const List<std::string>& allowedTypes, const List<std::string>& restrictedTypes);
    void SetMonsterHighlightButtons();                              // for keys and pads
    void PreSpawnMonster(Handle<Object> picture);                          // what becomes of the choice depends on where it was made

    static float HighestTier(const EntityStats& caster);            // of the spells that it can learn

    // ---- PartyTraining.cpp
    // Heroes who stay behind at a post to train one skill or spell while the party travels on.

    // Whose picture was pressed makes room for a newcomer, comes into the battle, or trains at the present post: whichever the
    // panel was opened for.
    void AssignCharacterToKiosk(Handle<Object> picture);

    // How long the training lasts until the next level
    void SetNeededForSkill(const std::vector<std::string>& nameParts, const Handle<EntityStats>& stats) const;
    void AdvanceNeededForSkill(const Ref<HeroBase>& hero, KioskBase& post, bool isSkill) const;

    // Nobody asks for these.
    FIELD(int, lastDraggedIndex, -1);
    FIELD(int, abilityStartNum);
    FIELD(int, spellStartNum);
    FIELD(bool, partyFollow);
    int GetJoinableCharactersNUm() const;
    void SetDisarmButtons();
    void AddStartingSkills(const std::string& heroName);
    void SkillPointTrigger(int points, float delay);

private:
    // ---- PartyInventory.cpp
    int FillChest(class StashController& chest, int places, const Ref<StashBase>& contents);    // gives the moonstones in it

    // ---- PartyGeneration.cpp
    static bool IsKnown(const HeroBase& hero);                      // there is a template to make it from
    void ShowPortrait(int slot) const;

    // ---- PartyRecords.cpp
    void CloseConversation() const;

    // ---- PartyFollowing.cpp
    std::vector<Vec3> FindSeats() const;
    bool SitDown(int direction, const std::string& stance, bool leavePlayerActive);         // false: there is no room
    void GetUp();

    // ---- PartyHealing.cpp
    struct Step;
    void HealWounds(int slot, Step& step);
    void RestoreMana(EntityStats& stats, Step& step) const;
    void Revive(int slot);
    void ShowAlive(int slot) const;

    // ---- PartyMembers.cpp
    void GrowIntoParty(EntityStats& stats, int levelToStopSkillsAt);
    void WalkAlong(EntityStats& stats);
    void Announce(const HeroBase& hero) const;
    void LeaveCampDuties(int slot);
    void ForgetBelongings(EntityStats& stats) const;
    void RemoveMember(int slot);
    void ReturnToPlace(const std::string& hero);
    void ShowNextHero(int slot);

    // ---- PartyInns.cpp
    void TakeSeat(int slot, Vec3 chair);

    // ---- PartyChoices.cpp
    Object& Panel() const;
    void OpenPanel(bool pauses = true);
    void ClosePanel();
    void ClearChoices() const;
    void FitPanel() const;
    void Say(const std::string& title = "", const std::string& text = "") const;            // nothing: hides the words
    void ReturnToField() const;                                     // keys and pads, in a battle
    Ref<Sprite> FaceOf(const std::string& hero) const;
    bool IsDown(const HeroBase& hero) const;
    ChoiceGrid HeroGrid() const;

    // ---- PartyMonsters.cpp
    Handle<Object> MonsterModel() const;
    ChoiceGrid MonsterGrid(Handle<Object> model, float rowHeight = 1) const;
    void OfferSummon(ChoiceGrid& grid, const MonsterBase& monster, const List<std::string>& kinds, const std::string& wanted) const;
    void OpenPage(const std::string& monster);
    void Summon(Object& picture, const std::vector<std::string>& parts);
    void CallForTraining(const std::string& monster);

    // ---- PartyTraining.cpp
    Handle<EntityStats> Summon(const std::string& hero) const;
    void Train(const std::vector<std::string>& nameParts, EntityStats& stats);
    void BeginLesson(const std::vector<std::string>& nameParts, EntityStats& stats) const;
    void EndChoice();
};
