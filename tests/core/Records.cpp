/*
 * Guards what saved games depend on: the order of record fields, the numbers behind enum values,
 * and that each class reachable from TransferData can be made again from its name. It also checks
 * that a deep copy keeps objects shared where the original shared them. Two further tests cover
 * the Tracker, which serves as a single shared instance, and its check for capital letters.
 */
#include "core/HeroBase.h"
#include "core/SceneBase.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "core/Tracker.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "lifecycle/StatTracker.h"
#include "tests/Stage.h"
#include <set>

namespace {

TEST(Records, KeepTheOrderAndNumbersOfSavedGames) {
    struct Case { const char* record; const char* fields; };
    for (const Case& c : {
        Case{"HeroBase",     " enhancedMND totalMND RES enhancedRES SPD enhancedSPD modMaxAbilityLvl "},
        Case{"SpellBase",    " iAmSkill conditionsForUse cappedLevel "},
        Case{"SpellBase",    " givesAbility lockedBy damageSpell "},
        Case{"VariableBase", " loreEnabled secondaryTutorialsEnabled dozedevudiFire campfireState "},
    }) {
        std::string all = " ";
        // The space on either side of each name makes the search match whole names standing next
        // to each other, not parts of longer ones. Only the runs listed above are checked, so a
        // field added elsewhere passes.
        for (const Field& f : ClassInfo::Named(c.record)->fields) all += std::string(f.name) + " ";
        EXPECT_NE(all.find(c.fields), all.npos) << c.record << c.fields;
    }
    // A value added before one of these in its enum would shift the number and fail here.
    EXPECT_EQ(int(SpellBase::MagicType::Destruction), 1);
    EXPECT_EQ(int(SceneBase::CampStatus::None), 2);
    EXPECT_EQ(int(TraitBase::ImplimentTime::postMove), 24);
    EXPECT_EQ(int(TraitBase::ImplimentTime2::preLevel), 23);
}

void Reach(const ClassInfo& info, std::set<const ClassInfo*>& reached) {
    // Classes may refer to each other in a circle; stopping at one already seen keeps the
    // recursion finite.
    if (!reached.insert(&info).second) return;
    for (const Field& f : info.fields) {
        // A list is judged by what it holds, so a list of links is refused just like a single
        // link.
        const FieldType& type = f.type->kind == Kind::List ? f.type->item() : *f.type;
        if (type.kind == Kind::Record) Reach(type.recordClass(), reached);
        else EXPECT_TRUE(type.kind != Kind::Link) << info.name << "." << f.name << " cannot be saved";
    }
}

TEST(Records, AllOfASavedGameCanBeMadeAgainByName) {
    std::set<const ClassInfo*> reached;
    Reach(TransferData::StaticInfo(), reached);
    // The count changes whenever a record class becomes reachable or drops out, and must then be
    // adjusted here.
    EXPECT_EQ(reached.size(), 33u);
    for (const ClassInfo* info : reached) {
        EXPECT_EQ(ClassInfo::Named(info->name), info) << info->name;
        EXPECT_TRUE(info->makeRecord) << info->name;
    }
}

TEST(Records, ACopiedGameSharesWhatTheGameShared) {
    const Ref<TransferData> game = New<TransferData>();
    const Ref<HeroBase> leader = New<HeroBase>(), guest = New<HeroBase>();
    leader->mySpells.Add(New<SpellBase>());
    guest->mySpells = leader->mySpells;
    game->heroBase = {leader};
    // The leader stands in two lists and his spell list belongs to both heroes. A copy that
    // followed each reference afresh would turn these into separate objects.
    game->heroBaseCollection = {guest, leader};

    const Ref<TransferData> copy = DeepCopy(game);
    EXPECT_FALSE(copy->heroBase[0] == leader);
    EXPECT_TRUE(copy->heroBase[0] == copy->heroBaseCollection[1]);
    EXPECT_TRUE(copy->heroBaseCollection[0]->mySpells == copy->heroBase[0]->mySpells);
    copy->myVariables->statTracker->deaths = 3;
    // What the copy holds further down must be its own as well, so counting a death there leaves
    // the original at 0.
    EXPECT_EQ(game->myVariables->statTracker->deaths, 0);
}

TEST(Records, TheKindOfSceneIsSetByName) {
    VariableBase variables;
    variables.SetSceneType("OverWorld");
    EXPECT_EQ(variables.m_locationState, VariableBase::LocationState::OverWorld);
    EXPECT_THROW(variables.SetSceneType("overworld"), Missing);
    // A name that isn't known throws before anything is changed.
    EXPECT_EQ(variables.m_locationState, VariableBase::LocationState::OverWorld);
}

TEST(Tracker, TheFirstToStartServesUntilItIsGone) {
    Stage stage;
    Tracker& first = stage.Add<Tracker>("managers");
    const Handle<Object> second = stage.Add<Tracker>("more managers").object;
    stage.Frames();
    EXPECT_EQ(&*Tracker::ST->object.Get<Tracker>(), &first);
    EXPECT_FALSE(second) << "its object goes with it";

    first.object.DestroyNow();
    // The shared handle must let go of a destroyed Tracker, or the next one added would be taken
    // for a surplus one.
    EXPECT_FALSE(Tracker::ST);
    Tracker& next = stage.Add<Tracker>("managers");
    EXPECT_TRUE(*Tracker::ST == Handle<Tracker>(next));
}

TEST(Tracker, KnowsUpperCaseInEveryScript) {
    EXPECT_TRUE(Tracker::IsAllLower(""));
    EXPECT_TRUE(Tracker::IsAllLower("élan 7, наверх!"));
    // The last letter is a Cyrillic capital, so a check of Latin letters alone would miss it.
    // Digits and punctuation don't count as capitals.
    EXPECT_FALSE(Tracker::IsAllLower("élan 7, наверХ!"));
}

} // namespace
