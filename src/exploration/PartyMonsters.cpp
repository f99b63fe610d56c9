/*
 * Fills the party's choice panel with spells or monsters and acts on the picture that is pressed.
 * Each Populate method sets the text, opens the panel and adds entries to a ChoiceGrid, whose
 * names carry the choice as text cut by slashes. PreSpawnMonster splits such a name and opens a
 * bestiary page, casts a summoning spell again or calls a creature for training. For a summoning,
 * the list first clears summonName; Summon then fills it, together with summoningManaCost, before
 * it invokes the spell.
 */
#include "exploration/PartyController.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "exploration/ChoiceGrid.h"
#include "exploration/PlayerController.h"
#include "input/ButtonHighlighter.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "ui/Journal.h"
#include "ui/QuickSlotButton.h"
#include "ui/SpriteCollections.h"
#include "ui/TooltipController.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/KioskController.h"
#include "world/SceneController.h"
#include "world/SpawnController.h"

static constexpr Color tooStrong{1, 0, 0, 0.5f}, tooCostly{0, 0, 0, 0.5f}, unknown{1, 1, 1, 0.5f}, white{1, 1, 1, 1};

// Every two points of the better attribute above 10 add a tier: spirit 14 and mind 12 give max(4,
// 2) * 0.5 + 1 = 3. Halves remain, so a best of 13 gives 2.5, which lets in tier 2 but not tier 3.
// With both at 8 or less the result is 0.
static float TierFor(float spirit, float mind) { return Clamp(std::max(spirit - 10, mind - 10) * 0.5f + 1, 0.f, 9999.f); }
float PartyController::HighestTier(const EntityStats& caster) { return TierFor(caster.totalSPI, caster.totalMND); }

// ---- Spells

void PartyController::PopulateSpellChoices(Handle<Object> picture) {
    const std::string name = picture->name;
    Log::Line("Populating Spells ", name);
    Say();
    OpenPanel();
    // The stats may be missing while the saved record exists; the highest tier then comes from the
    // attributes in the record. With neither, it is 0 and no spell is offered.
    const Handle<EntityStats> stats = GetHeroFromPartyOrHeroContainer(name);
    const Ref<HeroBase> hero = Parser::GetHeroBase(database->_heroBaseCollection, name);
    const Handle<Object> model = Panel().Child(1);
    ChoiceGrid grid(Panel(), model, model->Child(1), model->Child(2));
    // Whoever waits elsewhere is judged without what it wears.
    const float highest = stats ? HighestTier(*stats) : hero ? TierFor(float(hero->SPI + hero->enhancedSPI), float(hero->MND + hero->enhancedMND)) : 0;
    if (hero) for (const Ref<SpellBase>& spell : hero->mySpells) {
        if (!spell->IsAtHand()) continue;
        // Too high a tier leaves the spell out altogether, unlike the summoning list, which shows
        // such entries as forbidden.
        if (float(spell->spellTier) > highest) continue;
        const ChoiceGrid::Entry entry = grid.Add(name + "/Spell/" + spell->skillName, Content::Load<Sprite>("Abilities/" + spell->skillName));
        if (const Handle<TooltipController> note = entry.button.Get<TooltipController>()) note->tooltipNote = LocalizationHelper::GetSkillInfo(spell, LocalizationHelper::SkillTextType::Text, "Skills_Main");
    }
    Log::Line("GETTING SPELL BUTTONS");
    SetCharacterButtons();
}

// ---- Monsters

// "cave_rat_1-1" is shown by "cave_rat_1_atlas_1_0".
static std::string KindOf(const MonsterBase& monster) { return monster.monsterName.substr(0, monster.monsterName.find('-')); }

static Ref<Sprite> PictureOf(const MonsterBase& monster) { return Tracker::ST->spriteCollections->OfMonster(monster.monsterName); }

Handle<Object> PartyController::MonsterModel() const { return Panel().Child(2); }
// The model may be another object, as it is for tracking, but the last two parts still come from
// MonsterModel(), so its children 3 and 4 must keep their places.
ChoiceGrid PartyController::MonsterGrid(Handle<Object> model, float rowHeight) const { return {Panel(), model, MonsterModel()->Child(3), MonsterModel()->Child(4), rowHeight}; }

void PartyController::ShowAllMonsters() {
    Shown().monsterStatisticsUIElements[0]->Child(0)->SetActive(false);
    Shown().ToggleJoystick(false);
    // Has to go before the list is filled: with a kiosk still set, PopulateMonsterChoices would
    // show that kiosk's training title and text.
    currentKiosk = nullptr;
    PopulateMonsterChoices();
    Sounds().Play(Cues::listOpens, 0.5f);
}

void PartyController::PopulateMonsterChoices() {
    if (currentKiosk) Say(LocalizationHelper::Say(currentKiosk->trainingTitle), LocalizationHelper::Say(currentKiosk->trainingText));
    else Say();
    OpenPanel();
    ChoiceGrid grid = MonsterGrid(MonsterModel());
    // The pictures decide how many entries there are and in which order, not the known monsters. A
    // picture without a known monster still gets its place, as a forbidden "?".
    for (const Ref<Sprite>& picture : Tracker::ST->spriteCollections->Monsters()) {
        const MonsterBase* known = nullptr;
        // The first known monster whose name up to the hyphen begins the picture's name is taken;
        // `!known` keeps later matches from replacing it.
        for (const Ref<MonsterBase>& monster : database->_knownMonsters) if (!known && picture->name.starts_with(KindOf(*monster))) known = monster.OrNull();
        if (known) grid.Add("temp/Monster/" + known->monsterName, picture, known->iconSize);
        else grid.Add("temp/Monster/?", nullptr).Forbid(unknown);
    }
    SetMonsterHighlightButtons();
}

void PartyController::PopulateMonsterChoicesVevura() {
    Say(LocalizationHelper::Say("Choose a Monster to Track"), LocalizationHelper::Say("If that monster type is nearby, you will find tracks leading to it"));
    OpenPanel();
    ChoiceGrid grid = MonsterGrid(MonsterModel()->Child(2));
    // One kill is enough. A monster that is known but has no kills is left out.
    for (const Ref<MonsterBase>& monster : database->_knownMonsters) if (monster->kills != 0) grid.Add("temp/Monster/" + monster->monsterName, PictureOf(*monster), monster->iconSize);
    PreventUpClick();
    SetMonsterHighlightButtons();
}

void PartyController::SetMonsterHighlightButtons() {
    Log::Line("GETTING Monster BUTTONS");
    SetCharacterButtons();
}

// ---- Into a battle

// Pages of earlier versions say nothing about the creature itself.
static void Complete(MonsterBase& monster) {
    // Level 0 marks a page that is still to be filled; once the level is set, later calls look up
    // no template. Without a template the page stays as it is.
    const Handle<Object> model = monster.monsterLvl == 0 ? Content::Template("Prefabs/Monsters/" + monster.monsterName) : nullptr;
    if (!model) return;
    const EntityStats& stats = *model->Get<EntityStats>();
    monster.monsterLvl = int(stats.LVL);
    monster.iconSize = stats.iconSize;
    monster.isBoss = stats.isBoss;
    monster.needsWater = model->Get<EntityController>()->needsWater;
    if (!monster.monsterType) monster.monsterType = newList;
    // Kinds that the page already has are kept; those of the template go into an empty list only.
    if (!monster.monsterType.IsEmpty()) return;
    const FeatController& feats = *model->Get<FeatController>();
    monster.monsterType.Add(NameOf(feats.m_CreatureType));
    if (feats.m_CreatureTypeSecondary != FeatController::CreatureTypeSecondary::None) monster.monsterType.Add(NameOf(feats.m_CreatureTypeSecondary));
}

static bool IsFullyKnown(const MonsterBase& monster) {
    // A single trait below 1 keeps the monster from being summoned. A monster without traits
    // passes.
    for (const Ref<TraitBase>& trait : monster.monsterTraits) if (trait->amountKnown < 1) return false;
    return true;
}

void PartyController::PopulateMonsterChoicesCombat(const List<std::string>& allowedTypes, const List<std::string>& restrictedTypes) {
    Say(LocalizationHelper::Say("Choose a Monster to Summon"), LocalizationHelper::Say("Below each stands the mana that it takes."));
    OpenPanel(false);
    const CombatCycler& battle = *Scene().combatCycler;
    // Forgets an earlier choice, so the name stays empty until Summon writes the new one.
    battle.combatAbilities->summonName.clear();
    // A waterPresence that stands at (0, 30, 0) counts as no water, and monsters that need water
    // are then left out.
    const bool hasWater = battle.waterPresence && !SamePlace(battle.waterPresence->Position(), {0, 30, 0});
    ChoiceGrid grid = MonsterGrid(MonsterModel(), 1.328125f);       // room for the cost
    for (const Ref<MonsterBase>& monster : database->_knownMonsters) {
        Log::Line(monster->monsterName);
        if (!IsFullyKnown(*monster)) continue;
        // The checks below and OfferSummon read the level, the kinds and the need for water, so
        // the page has to be complete first.
        Complete(*monster);
        // A copy, so that the extra "Vermin" counts for the checks and the cost but is not written
        // to the monster's page.
        const List<std::string> kinds = monster->monsterType.Copy();
        if (monster->monsterName == "slime_drop_1-1") kinds.Add("Vermin");
        const auto isOneOf = [&](const List<std::string>& types) {
            for (const std::string& type : types) if (type == "Any" || kinds.Contains(type)) return true;
            return false;
        };
        // Restricted kinds win over allowed ones. An empty allowedTypes matches nothing, so `&&`
        // stops before allowedTypes[0] is read.
        if (isOneOf(allowedTypes) && !isOneOf(restrictedTypes) && (hasWater || !monster->needsWater)) OfferSummon(grid, *monster, kinds, allowedTypes[0]);
    }
    SetMonsterHighlightButtons();
    if (ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter; frame.myImage && !frame.mySprites.IsEmpty()) frame.myImage->sprite = frame.mySprites[0];
}

void PartyController::OfferSummon(ChoiceGrid& grid, const MonsterBase& monster, const List<std::string>& kinds, const std::string& wanted) const {
    const EntityStats& caster = *Scene().combatCycler->currentEntityStats;
    // A boss of level 7 that is no vermin costs 7 * 8 * 4 = 224 and has tier 7 / 3 + 1 = 3, as the
    // whole division drops the rest. Vermin of level 5 that is no boss costs 5 * 12 = 60 and has
    // tier 1.
    const int cost = monster.monsterLvl * (kinds.Contains("Vermin") ? 12 : 8) * (monster.isBoss ? 4 : 1), tier = monster.monsterLvl / 3 + monster.isBoss;
    Log::Line("Monster LVL: ", monster.monsterName, ": ", monster.monsterLvl);
    Log::Line("Mana Cost: ", cost);
    Log::Line("Monster Tier: ", tier);
    Log::Line("Spell Tier Req: ", HighestTier(caster));
    // With the cost in front this becomes, for example, "60/SummonMonster/cave_rat_1-1/Vermin":
    // part 0 is the cost, part 2 the monster and part 3 the wanted kind. Summon depends on this
    // order.
    const std::string meaning = "/SummonMonster/" + monster.monsterName + "/" + wanted;
    const ChoiceGrid::Entry entry = grid.Add(NumberText(cost) + meaning, PictureOf(monster), monster.iconSize);
    entry.button.name = "manaCost" + meaning;
    entry.button.Child(1)->SetActive(true);
    entry.button.Child(1)->Child(1)->Get<TextGraphic>()->text = NumberText(cost);
    const auto forbid = [&](const char* reason, Color look) {
        Log::Line(reason);
        entry.button.Get<Button>()->disabledColor = white;
        entry.Forbid(look);
    };
    if (float(tier) > HighestTier(caster)) forbid("Tier too high", tooStrong);
    // A cost equal to the caster's mana is still allowed. Where both checks fail, both reasons are
    // logged and the look for the cost is set last.
    if (float(cost) > caster.totalManaPoints) forbid("Not enough mana", tooCostly);
}

// ---- The choice

void PartyController::PreSpawnMonster(Handle<Object> picture) {
    std::vector<std::string> parts;
    // Copies, not views: Summon gives the picture a new name, and views into the old one would not
    // outlive that.
    for (const std::string_view part : Parts(picture->name)) parts.emplace_back(part);
    if (parts.size() < 3) return;
    // An open bestiary decides first, in a battle or not, and the method ends here because
    // OpenPage clears the choices itself.
    if (UIState::IsShown(Shown().monsterStatisticsUIElements)) return OpenPage(parts[2]);
    if (Scene().inCombat) Summon(*picture, parts);
    else CallForTraining(parts[2]);
    if (PlayerController& leader = Leader(); leader.myEntityController->entityState->hidden && !Scene().inCombat) leader.StealthBypass(true);
    Log::Line("Resetting buttons from monser summoner");
    database->ResetHighlightButtons();
    ClearChoices();
}

void PartyController::OpenPage(const std::string& monster) {
    Shown().monsterStatisticsUIElements[0]->Child(0)->SetActive(true);
    ClearChoices();
    Panel().SetActive(false);
    Scene().disableAllClicking = Scene().clickingDeactivated = false;
    const List<Ref<MonsterBase>>& pages = database->_knownMonsters;
    // Goes backwards so that the first page with this name wins. Without a match the index stays
    // as it was. It has to be set before the boxes are filled.
    for (int i = pages.Count() - 1; i >= 0; --i) if (pages[i]->monsterName == monster) Progress().monsterLoreIndex = i;
    Journal::FillMonsterStatBoxes();
    Sounds().Play(Cues::listCloses, 0.75f);
}

// The spell runs once more, now that it knows whom to call.
void PartyController::Summon(Object& picture, const std::vector<std::string>& parts) {
    // Part 3 is the first kind that the list was opened for. The slime drop goes through
    // SummonVermin even if that kind is another one.
    const bool isVermin = parts.size() > 3 && (parts[3] == "Vermin" || parts[2] == "slime_drop_1-1");
    const std::string spell = isVermin ? "SummonVermin" : "SummonMonster";
    summoningManaCost = ReadWhole(parts[0]).value_or(0);
    Panel().SetActive(false);
    Scene().disableAllClicking = Scene().clickingDeactivated = false;
    CombatCycler& battle = *Scene().combatCycler;
    battle.combatAbilities->summonName = parts[2];
    // The pressed picture takes the name and icon of the spell and becomes the selection, all
    // before the quick slot button invokes the spell below.
    picture.name = "0/" + spell + "_9";
    picture.Get<Image>()->sprite = Content::Load<Sprite>("Abilities/" + spell);
    Interface::Select(picture);
    battle.activeAbilityName.clear();
    battle.quickSlotButton->invokeFromFullList();
}

void PartyController::CallForTraining(const std::string& monster) {
    ClosePanel();
    PlayerController& leader = Leader();
    SpawnController& creatures = *Scene().containerDataHandler->entityContainerTransform->Get<SpawnController>();
    // The creature appears where the leader stands. If none comes, combatTraining keeps its value,
    // and the panel stays closed all the same.
    if (const Handle<EntityController> opponent = creatures.SpawnNewMonster(monster, leader.object.Position())) {
        opponent->entityState->unnoticed = false;
        Variables().combatTraining = true;
        opponent->entityStats->AddSpot();
        opponent->WakeUp();
    }
    PreventUpClick();
    leader.Run(leader.StandUntilRelease());
}
