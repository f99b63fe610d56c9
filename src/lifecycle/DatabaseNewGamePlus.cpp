/*
 * Starts a new game from an old save and keeps the saves made at the ends of chapters. NewGamePlus
 * reads a slot into carried_ and opens character creation; from then on the leader, its abilities
 * and the unlocked traits are answered from that save. BringCarried swaps fresh hero records for
 * rejuvenated copies and CarryProgress fills in the progress, so the fresh records must be in
 * place before either runs. Both do nothing unless newGamePlus and carried_ are set.
 */
#include "lifecycle/Database.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "economy/RecipeList.h"
#include "exploration/PartyController.h"
#include "lifecycle/CharacterCreation.h"
#include "platform/Content.h"
#include "platform/Object.h"
#include "platform/Preferences.h"
#include "rules/EntityStats.h"
#include "ui/UIState.h"

// ---- The title's ways there

void Database::NGPlusChoose() { EnablePopUp("Restart"); }
void Database::ContinueNGPlus() { EnablePopUp("Continue"); }

bool Database::GatherNewGamePlusData(int slot) {
    std::string whyNot;
    // A slot without a file falls back to the one at chapterEnd. carried_ is replaced even when
    // reading fails, so a failure also drops a game carried before.
    carried_ = ReadSlot(Files::Exists(GetLoadPath(slot)) ? slot : chapterEnd, whyNot);
    if (!carried_) TellOfGame("LoadFailed", "This game could not be loaded", whyNot);
    return bool(carried_);
}

void Database::NewGamePlus(int slot) {
    newGamePlus = GatherNewGamePlusData(slot);
    if (newGamePlus) Shown().characterCreationUI->Get<CharacterCreation>()->ShowCharacterCreationUI();
}

void Database::ForgetCarried() {
    newGamePlus = false;
    carried_ = nullptr;
}

// ---- The ends of chapters

bool Database::IsAnyChapterSaved() const {
    for (int slot = chapterEnd; slot < beginning; ++slot) if (Files::Exists(GetLoadPath(slot))) return true;
    return false;
}

// Those up to the first free slot move, with all that belongs to them. Only where none is free the oldest one goes.
void Database::MoveChaptersOn() {
    // Waits first: a write still under way would be noted under its old number after the files
    // have moved.
    FinishSaving();
    int slot = chapterEnd;
    while (slot < beginning - 1 && Files::Exists(NewSavePath(slot))) ++slot;
    // Numbers follow their files: those from chapterEnd up to slot - 1 rise by one, and slot
    // itself drops out because its file is overwritten. With chapterEnd and chapterEnd + 1 taken
    // and chapterEnd + 2 free, both rise and chapterEnd is left empty. own_ stays empty until the
    // files have moved, so an early return leaves it so.
    std::set<int> own;
    for (const int used : std::exchange(own_, {})) if (used != slot) own.insert(used + (used >= chapterEnd && used < slot));
    if (_savedIndex >= chapterEnd && _savedIndex < slot) ++_savedIndex;
    // A missing source deletes the target, so no backup or picture of another game stays behind in
    // the slot.
    const auto move = [](const Files::Path& from, const Files::Path& to) { return Files::Exists(from) ? Files::Move(from, to) : Files::Delete(to); };
    // From the top down, so that each file moves into a place already vacated.
    for (; slot > chapterEnd; --slot) {
        if (!move(NewSavePath(slot - 1), NewSavePath(slot))) return;
        move(BackupPath(slot - 1), BackupPath(slot));
        for (bool ofBackup : {false, true}) {
            move(PicturePath(slot - 1, ofBackup), PicturePath(slot, ofBackup));
            const char* kind = ofBackup ? "Backup" : "";
            Preferences::SetText("Save" + std::to_string(slot) + kind, GetPrefSaveTime(slot - 1, kind));
        }
    }
    own_ = own;
}

void Database::SaveChapterEnd() {
    MoveChaptersOn();
    SaveSlot(chapterEnd);
    // SaveSlot enters the slot in own_ as soon as writing starts, so it can be taken out here at
    // once.
    own_.erase(chapterEnd);
}

// ---- What is carried over

const HeroBase* Database::CarriedLeader() const { return newGamePlus && carried_ ? carried_->heroBaseCollection[0].OrNull() : nullptr; }

// The first four are everybody's own; of the others only what was mastered stays.
static bool IsKept(const AbilityBase& ability, int place) { return place < 4 || ability.isMastered; }

// Gives an empty list without a carried leader. Abilities with lockedBy or givesAbility set are
// left out here, though KeptAbilities may still keep them.
List<std::string> Database::CarriedAbilities() const {
    const List<std::string> names(newList);
    const HeroBase* leader = CarriedLeader();
    for (int i = 0; leader && i < leader->myAbilities.Count(); ++i) {
        const AbilityBase& ability = *leader->myAbilities[i];
        if (IsKept(ability, i) && ability.lockedBy.empty() && ability.givesAbility.empty()) names.Add(ability.skillName);
    }
    return names;
}

// Pages of the bestiary are named after single monsters: a few letters more than the kind's name still mean it.
static bool Teaches(const MonsterBase& monster, const std::string& kind) {
    // The find comes first: it proves the name is no shorter than the kind, so the unsigned
    // subtraction cannot wrap. For a kind of 4 letters a name of 8 passes and one of 9 does not.
    if (monster.monsterName.find(kind) == std::string::npos || monster.monsterName.size() - kind.size() > 4) return false;
    for (const Ref<TraitBase>& trait : monster.monsterTraits) if (trait->speciesTrait && trait->amountKnown < 1) return false;
    return true;
}

List<std::string> Database::CheckForTraitsToUnlock(const List<Ref<MonsterBase>>& knownMonsters) const {
    const List<std::string> unlocked(newList);
    for (const Ref<TraitBase>& trait : defaultSkillsHolder->myTraits) {
        bool isTaught = false;
        // An empty lockedByMonster is skipped, as an empty text is found in every name.
        if (!trait->lockedByMonster.empty()) for (const Ref<MonsterBase>& monster : knownMonsters) isTaught = isTaught || Teaches(*monster, trait->lockedByMonster);
        if (isTaught) unlocked.Add(trait->actualName);
    }
    return unlocked;
}

List<std::string> Database::UnlockedTraits() const { return CheckForTraitsToUnlock(newGamePlus && carried_ ? carried_->knownMonsters : newList); }

// ---- Young again

template <class T> static void BeginAgain(T& skill) {
    skill.skill_Lvl = 1;
    skill.skill_Progress = 0;
}

static List<Ref<AbilityBase>> KeptAbilities(const HeroBase& hero) {
    const List<Ref<AbilityBase>> kept(newList);
    for (int i = 0; i < hero.myAbilities.Count(); ++i) {
        const Ref<AbilityBase>& ability = hero.myAbilities[i];
        if (!IsKept(*ability, i)) continue;
        // IsKept reads isMastered, so it has to be asked before the mastery is wiped.
        BeginAgain(*ability);
        ability->isMastered = false;
        ability->mastery = 0;
        ability->cappedLevel = 1;
        kept.Add(ability);
    }
    return kept;
}

// What a hero had at hand it knows in its sleep. Voduraze does not remember ever learning those two.
static List<Ref<SpellBase>> KeptSpells(const HeroBase& hero) {
    const List<Ref<SpellBase>> kept(newList);
    for (int i = hero.mySpells.Count() - 1; i >= 0; --i) {
        const Ref<SpellBase>& spell = hero.mySpells[i];
        const bool isInborn = hero.originalName == "Voduraze" && (spell->skillName == "Feedback" || spell->skillName == "Blink");
        // Looks at the old quick choices, so Rejuvenate must call this before it replaces them
        // from the template.
        const bool isAtHand = spell->isLearned && hero.myQuickChoices && hero.myQuickChoices.Contains(spell->skillName);
        if (!isInborn && !isAtHand) continue;
        BeginAgain(*spell);
        spell->cappedLevel = 1;
        kept.Add(spell);
    }
    return kept;
}

// Life and mana of somebody with these attributes on the first level
static void FindFirstPools(HeroBase& hero, Object& model) {
    const Handle<Object> body = model.Copy(Vec3());
    EntityStats& stats = *body->Get<EntityStats>();
    // The hero's level and skills must be reset by now, as the pools are worked out from them on a
    // passing body.
    Saved().CopyHeroValues(hero, stats);
    Party().SetInitialHealthAndMana(stats);
    hero.maxHP = hero.hitPoints = int(stats.maxHP);
    hero.maxMP = hero.manaPoints = int(stats.maxMP);
    body->DestroyNow();
}

void Database::Rejuvenate(HeroBase& hero, const HeroBase& fresh, int place) const {
    hero.myTraits = newList;
    hero.traitPoints = 2;
    hero.abilityPoints = 1;
    // The first hero gets 100 and the second 10; from the third on the carried points stay.
    if (place < 2) hero.skillPoints = place == 0 ? 100 : 10;
    hero.sawSkillPoints = hero.sawAbilityPoints = hero.sawTraitPoints = false;
    hero.arcaneLeaksFound = newList;
    hero.canJoinParty = hero.hasJoined = hero.waiting = hero.atKiosk = hero.flipX = false;
    hero.LVL = hero.experiencePoints = 1;
    hero.statChangeBase = newList;
    hero.entityState = nullptr;
    for (const Ref<SkillBase>& skill : hero.mySkills) BeginAgain(*skill);
    hero.myAbilities = KeptAbilities(hero);
    hero.mySpells = KeptSpells(hero);

    // Neck and finger keep what they wear, unless the story will hand it out once more.
    static constexpr int neck = 2, finger = 11;
    for (const char* thing : {"planar_slag_1-1", "spellbook_clarity_1"}) Saved().RemoveItem(thing, hero);
    // Places beyond the shorter list keep what they had.
    for (int i = 0; i < std::min(hero.myStandardItems.Count(), fresh.myStandardItems.Count()); ++i)
        if (i != neck && i != finger) hero.myStandardItems[i] = fresh.myStandardItems[i];
    if (const Handle<Object> model = Content::Template("Prefabs/Characters/" + hero.originalName)) {
        hero.myQuickChoices = model->Get<EntityStats>()->myQuickChoices.Copy();
        FindFirstPools(hero, *model);
    }
    if (hero.originalName == "Veriviv") hero.flipX = true;
    if (hero.originalName == "Divaza") hero.canJoinParty = true;
}

// Whoever never came along stays a stranger.
void Database::BringCarried() {
    if (!newGamePlus || !carried_) return;
    for (int place = 0; place < _heroBaseCollection.Count(); ++place) {
        // A reference into the list, so the assignment below replaces the record there. A
        // _heroBase filled earlier would still hold the old one.
        Ref<HeroBase>& fresh = _heroBaseCollection[place];
        const Ref<HeroBase> carried = Parser::GetHeroBase(carried_->heroBaseCollection, fresh->originalName);
        if (!carried || !carried->hasJoined) continue;
        // A deep copy, because Rejuvenate changes skills and spells in place and the carried game
        // must stay as it was read.
        const Ref<HeroBase> again = DeepCopy(carried);
        Rejuvenate(*again, *fresh, place);
        fresh = again;
    }
}

void Database::CarryProgress() {
    if (!newGamePlus || !carried_) return;
    static constexpr int partOfGold = 20;
    VariableBase& progress = *_myVariables;
    progress.newGamePlus = true;
    progress.dozedevudiFire = carried_->myVariables->dozedevudiFire;
    // 1000 coins become 50.
    progress.goldCoins = carried_->myVariables->goldCoins / partOfGold;
    progress.traitsUnlocked = UnlockedTraits();
    if (carried_->myRecipes) for (const Ref<RecipeList>& recipe : carried_->myRecipes) _myRecipes.Add(DeepCopy(recipe));
}
