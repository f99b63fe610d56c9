/*
 * Measures the party's skills and levels and hands out experience, skill points and items. The
 * measures walk the parallel lists of members and stats by index, and several can leave out those
 * who do not stand. A reward is first sought among the things that the talker carries, and
 * generated if it is not there. Both ways end in Gifts::Keep, which also collects the pictures for
 * the next alert and treats recipes apart from other goods.
 */
#include "exploration/PartyController.h"
#include "core/GFLookups.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/Goods.h"
#include "exploration/Gifts.h"
#include "exploration/PlayerController.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "rules/ItemPictures.h"
#include "rules/Leveler.h"
#include "rules/RecipeMaker.h"
#include "story/ScrollController.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- How good it is

static float Level(const EntityStats& stats, std::string_view skill) { return Parser::GetSkillLvl(stats, stats.skillsHolder->mySkills, skill); }

const EntityController& PartyController::FigureOf(const EntityStats& hero) const {
    // Only the member at place 0 can be shown by the leader's object, and not in a battle or where
    // Camps() holds; otherwise the hero's own controller is used. The test for an empty list
    // protects the read of place 0.
    const bool leads = !Scene().inCombat && !Camps() && !allCharacterStats.IsEmpty() && allCharacterStats[0].OrNull() == &hero;
    return leads ? *Leader().myEntityController : *hero.entityController;
}

List<Handle<Object>> PartyController::Standing() const {
    const List<Handle<Object>> standing(newList);
    // The order of the party is kept, but once somebody has fallen the places no longer match the
    // other lists, so an index into this list must not be used on allCharacterStats.
    for (int i = 0; i < partyMembers.Count(); ++i) if (allCharacterStats[i]->Stands()) standing.Add(partyMembers[i]);
    return standing;
}

float PartyController::GetSharedSkill(Handle<Object> hero, const std::string& skill, bool, bool includeDead) const {
    float own = 0, others = 0;
    int helpers = 0;
    for (int i = 0; i < partyMembers.Count(); ++i) {
        // This applies to the hero too: if it has fallen and includeDead is false, the result is
        // the average of the others alone.
        if (!includeDead && !allCharacterStats[i]->Stands()) continue;
        const float level = Level(*allCharacterStats[i], skill);
        if (hero && partyMembers[i] == hero) own += level;
        else { others += level; ++helpers; }
    }
    // A hero with 5 and helpers with 2 and 4 reach 5 + 6 / 2 = 8. The divisor is at least 1, so a
    // hero without helpers keeps its own level and an empty party gives 0.
    return HalfEven(own + others / float(std::max(helpers, 1)));
}

float PartyController::GetSkillBonuses(const EntityStats& hero, std::string_view skillToCheck) const {
    const List<Ref<SkillBase>>& skills = hero.skillsHolder->mySkills;
    if (skills.IsEmpty()) return 0;
    const List<std::string>& helpers = skills[Parser::GetSkillNum(skills, skillToCheck)]->helperStats;
    if (!helpers || helpers.IsEmpty()) return 0;
    float sum = 0;
    // Helper stats of 10 and 20 add 1 and 2, which gives 3 / 2 = 1.5. A stat that is not found
    // adds 0 but still counts in the division.
    for (const std::string& stat : helpers) sum += GetNumber(hero, stat).value_or(0) / 10;
    return sum / float(helpers.Count());
}

bool PartyController::GetHighestSkill(Handle<Object> hero, const std::string& skill) const {
    float best = 0, own = 0;
    for (int i = 0; i < partyMembers.Count(); ++i) {
        const float level = Level(*allCharacterStats[i], skill);
        best = std::max(best, level);
        if (partyMembers[i] == hero) own = level;
    }
    // A tie for the best is enough, but a level of 1 or less is not. Fallen members are compared
    // too, and somebody outside the party stays at 0 and fails.
    return own > 1 && own == best;
}

static float SumOfLevels(const PartyController& party, bool includeDead) {
    float sum = 0;
    for (const Handle<EntityStats>& member : party.allCharacterStats) if (includeDead || member->Stands()) sum += member->LVL;
    return sum;
}

int PartyController::AssessPartyLevel(bool includeDead) const {
    const int counted = includeDead ? partyMembers.Count() : Standing().Count();
    // Levels 3, 4 and 8 give 15 / 3 = 5. The count has to leave out the same members as the sum;
    // with nobody counted the result is 0.
    return int(HalfEven(SumOfLevels(*this, includeDead) / float(std::max(counted, 1))));
}

int PartyController::AssessPartyCombatLevel(bool includeDead) const { return int(SumOfLevels(*this, includeDead)); }

// ---- What it is given

void PartyController::EXPTrigger(int exp, float delay) {
    const std::string news = LocalizationHelper::GetPopUpMessage("ExperienceGained", "{0} EXP", {exp});
    PopUp{.text = news, .over = Tracker::ST->player, .size = 2.5f, .color = {1, 0, 0, 1}, .delay = delay + 0.375f,
        .isAboveMenus = false, .kind = PopUp::Word}.Show();
    // The delay holds back the words alone: UpdateLVL is called at once, for fallen members too.
    for (const Handle<Object>& member : partyMembers) Tracker::ST->leveler->UpdateLVL(member, float(exp), true);
    Sounds().Play(Cues::coinsFall);
}

void PartyController::SkillPointTrigger(int points, float delay) {
    for (int i = 0; i < partyMembers.Count(); ++i) {
        const Handle<EntityStats> member = allCharacterStats[i];
        PopUp{.text = NumberText(points), .over = Tracker::ST->player, .size = 2, .color = {0, 1, 0, 1},
            .delay = delay + 0.375f, .isAboveMenus = false}.Show();
        member->skillPoints += points;
    }
}

// In a cutscene the one whose picture is shown gives: "Reziri_atlas_1_0" stands for "Reziri-1".
static Handle<Object> FindTalker(UIController& shown) {
    const Handle<ScrollController> scroll = shown.scrollController;
    // A talker who is already set ends the search. Each link from the scroll to the sprite may be
    // null and is tested before the next one is used.
    if (shown.currentTalker || !scroll || !scroll->object.IsActiveInScene() || !scroll->speakerImage || !scroll->speakerImage->sprite) return shown.currentTalker;
    const std::string picture = scroll->speakerImage->sprite->name;
    return shown.currentTalker = GF::GetEntity(picture.substr(0, picture.find("_atlas_1")) + "-1");
}

void Gifts::Keep(Handle<Object> thing, const Ref<ItemBase>& item) {
    PartyController& party = Party();
    Bag& bags = Shown().Bags();
    GF::CheckForPictures(thing, *item);
    party.imagesToDisplay.Add(thing->Get<SpriteRenderer>()->sprite);
    thing->SetParent(bags.combatItemsHolder);
    // Other goods are finished here. The rest is for recipes, which are written down rather than
    // kept as things.
    if (item->m_ItemType != ItemBase::ItemType::Recipe) return Goods::Receive(thing);
    // The recipe takes the place of a blank, which is then destroyed, so that the holder does not
    // gain a child.
    const Handle<Object> free = bags.FindBlankSlotInSharedInv(party.inventoryHolder);
    bags.SendItemToSharedInventory(free, thing, item);
    free->Destroy();
    if (const Handle<RecipeMaker> sheet = thing->Get<RecipeMaker>()) sheet->WriteRecipe();         // it may be new
    Variables().AddRecipe(*item);
    // Once the recipe is written down, its place goes back to a blank, so it takes up no room.
    bags.ReplaceItemWithBlank(thing, party.inventoryHolder, thing->SiblingIndex(), true);
}

void Gifts::TakeFrom(HeroBase& giver, Handle<Object> thing, int amount) {
    const Ref<ItemBase> own = thing->Get<ItemHolder>()->itemBase;
    // Of a stack of 5, asking for 8 gives 5 and asking for 2 gives 2. A stack of 0 counts as 1.
    amount = std::min(amount, std::max(own->numberInStack, 1));
    const Handle<Object> copy = thing->Copy(Vec3());
    copy->name = thing->name;
    const Ref<ItemBase> item = copy->Get<ItemHolder>()->itemBase;
    item->numberInStack = amount;
    // Each name is looked up among the bool fields of the progress; one that is not found is
    // passed over.
    if (item->boolsOnTake)
        for (const std::string& name : item->boolsOnTake) if (bool* flag = FieldOf<bool>(Progress(), name)) *flag = true;
    Variables().checkForBooksAndNotes |= item->bookOrNote;
    SoundController& sounds = Sounds();
    sounds.Play(sounds.treasureSounds, int(item->m_MaterialType));
    Keep(copy, item);
    // Taking 2 of 5 leaves 3 with the giver and ends here. At 0 the record leaves the giver's list
    // before its object is destroyed.
    if ((own->numberInStack -= amount) > 0) return;
    giver.myCarriedItems.Remove(own);
    thing->DestroyNow();
}

static bool HandOver(const EntityStats& giver, const std::string& name) {
    const Handle<Object> thing = giver.myCarriedHolder ? giver.myCarriedHolder->Child(name) : nullptr;
    if (!thing) return false;
    const Ref<ItemBase> item = thing->Get<ItemHolder>()->itemBase;
    // Unlike TakeFrom, this moves the object itself with its whole stack, so its record must leave
    // the giver's list.
    giver.heroBase->myCarriedItems.Remove(item);
    Gifts::Keep(thing, item);
    return true;
}

void PartyController::GiveRewards(const List<std::string>& itemsForReward) {
    if (!itemsForReward) return;
    for (const std::string& reward : itemsForReward) {
        const std::vector<std::string_view> parts = Parts(reward);
        const std::string folder = "Items/" + std::string(parts[0]), name(parts.size() > 1 ? parts[1] : "");
        const Handle<Object> talker = FindTalker(UI());
        const Handle<EntityStats> giver = talker ? talker->Get<EntityStats>() : nullptr;
        // A thing that is handed over keeps its own material and count; the third and fourth parts
        // of the reward matter for generated things alone.
        if (giver && HandOver(*giver, name)) continue;
        // A reward without a template is logged and skipped, and the rest of the list is still
        // given.
        if (!Content::HasTemplate("Prefabs/" + folder + "/" + name)) { Log::Warning("There is no reward \"", reward, "\"."); continue; }

        const Handle<Object> thing = GenerateItem(name, folder);
        thing->SetActive(false);
        const Ref<ItemBase> item = thing->Get<ItemHolder>()->itemBase;
        if (parts.size() > 2) item->SetMaterialType(parts[2]);
        // "Weapon/dagger_1-1/Iron/3" gives a stack of three; a count that cannot be read becomes
        // 1, and a missing one leaves the stack as generated.
        if (parts.size() > 3) item->numberInStack = ReadWhole(parts[3]).value_or(1);
        Gifts::Keep(thing, item);
    }
}
