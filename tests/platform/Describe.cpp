/*
 * Checks what the description of a class offers at run time: its fields in order, reading and
 * writing them by name, deep copies, and calls of methods by name. The classes at the top are the
 * cases, from a record that derives from another to a component joined from two bases. The last
 * test holds the rules of List, whose copies share their elements unless Copy is called.
 */
#include "tests/Stage.h"

namespace {

struct Skill : Record { DESCRIBED(Skill) FIELD(std::string, name); FIELD(float, cost, 1.5f); FIELD(List<int>, levels); };
struct Spell : Skill {
    DESCRIBED(Spell, Skill)
    enum class School { None = -1, Fire, Water };
    FIELD(School, school, School::Fire);
    FIELD(int, modFireMagic, 4);
};
struct Pupil : Record { DESCRIBED(Pupil) FIELD(List<Ref<Skill>>, skills, newList); FIELD(Ref<Skill>, favourite); FIELD(List<int>, a); FIELD(List<int>, b); FIELD(bool, awake); FIELD(Ref<Pupil>, mate); };
DESCRIBE(Skill);
DESCRIBE(Spell);
DESCRIBE(Pupil);

struct Rain : virtual Component { DESCRIBED(Rain) FIELD(float, drops, 2); void Pour() { drops *= 2; } void Dry(int) { drops = 0; } void Dry() { drops = 1; } };
struct Wind : virtual Component { DESCRIBED(Wind) FIELD(std::string, from, "west"); void Turn(std::string to) { from = to; } };
// Rain and Wind derive from Component virtually, so Weather has a single Component; with two of
// them, weather.object would be ambiguous.
struct Weather : Rain, Wind { DESCRIBED(Weather, Rain, Wind) FIELD(int, day, 3); };
DESCRIBE(Rain, Pour, Dry);
DESCRIBE(Wind, Turn);
DESCRIBE(Weather);

TEST(Describe, TheTableHasEveryFieldInOrder) {
    std::string names;
    for (const Field& f : Spell::StaticInfo().fields) names += std::string(f.name) + " ";
    EXPECT_EQ(names, "name cost levels school modFireMagic ");
    EXPECT_EQ(ClassInfo::Named("Spell"), &Spell::StaticInfo());
    EXPECT_EQ(ClassInfo::Named("spell"), nullptr);
}

TEST(Describe, FieldsAnswerToNamesMadeAtRunTime) {
    Spell spell;
    const std::string school = NameOf(spell.school);
    // The enumerator's name completes the field's name: school starts as Fire, so this reads
    // modFireMagic, which starts as 4.
    EXPECT_EQ(GetNumber(spell, "mod" + school + "Magic"), 4);
    EXPECT_TRUE(SetNumber(spell, "cost", 3));
    EXPECT_EQ(spell.cost, 3);
    EXPECT_FALSE(SetNumber(spell, "modFear", 3));
    EXPECT_EQ(FieldOf<float>(spell, "modFireMagic"), nullptr) << "another type is no such field";
    *FieldOf<std::string>(spell, "name") = "flame";
    EXPECT_EQ(spell.name, "flame");
    EXPECT_EQ(ValueOf<Spell::School>("None"), Spell::School::None);
    EXPECT_EQ(ValueOf<Spell::School>("Earth"), std::nullopt);
    EXPECT_EQ(NameOf(Spell::School(9)), "");
}

TEST(Describe, ADeepCopyKeepsWhatIsShared) {
    Ref<Pupil> pupil = New<Pupil>();
    Ref<Spell> spell = New<Spell>();
    spell->name = "flame";
    pupil->skills.Add(spell);
    pupil->favourite = spell;
    pupil->a = pupil->b = {1, 2};
    // The pupil is its own mate, so a copy that did not remember what it has already copied would
    // never come to an end.
    pupil->mate = pupil;
    Ref<Pupil> copy = DeepCopy(pupil);
    EXPECT_FALSE(copy->favourite == pupil->favourite);
    EXPECT_TRUE(copy->favourite == copy->skills[0]);
    EXPECT_TRUE(As<Spell>(copy->favourite)) << "a copy is of the record's own class";
    EXPECT_TRUE(copy->a == copy->b);
    EXPECT_FALSE(copy->a == pupil->a);
    EXPECT_TRUE(copy->mate == copy);
    EXPECT_TRUE(copy->favourite->levels == nullptr) << "no list stays no list";
    pupil->mate = copy->mate = nullptr;
}

TEST(Describe, AClassJoinedFromPartsIsOneWhole) {
    Stage stage;
    Weather& weather = stage.Add<Weather>();
    EXPECT_EQ(GetNumber(weather, "drops"), 2);
    EXPECT_EQ(GetNumber(weather, "day"), 3);
    EXPECT_TRUE(weather.Call("Pour"));
    EXPECT_TRUE(weather.Call("Turn", std::string("east")));
    EXPECT_EQ(weather.drops, 4);
    EXPECT_EQ(weather.from, "east");
    weather.Call("Dry");
    EXPECT_EQ(weather.drops, 1) << "data calls the form without parameters";
    // A base that is not the first may lie at another address than the whole, so Get has to return
    // the Wind part of the object, as the cast does.
    EXPECT_EQ(weather.object.Get<Wind>().OrNull(), static_cast<Wind*>(&weather));
    EXPECT_FALSE(weather.object.Get<Rain>()->Get<Rain>() == nullptr);
}

TEST(Lists, AreSharedCheckedAndSafeToGrow) {
    List<int> list{1, 2, 3}, same = list, none;
    same.Add(4);
    EXPECT_EQ(list.Count(), 4);
    EXPECT_THROW(list[4], Missing);
    EXPECT_THROW(list[-1], Missing);
    EXPECT_THROW(none.Count(), Missing);
    int& first = list[0];
    for (int i = 0; i < 100; ++i) list.Add(i);
    first = 7;                                              // outgrown, but still memory
    EXPECT_THROW(for (int i : list) list.Add(i), Missing) << "a list may not change while it is walked";
    int sum = 0;
    // Walks a copy, since removing from the list that is being walked would throw.
    for (int i : list.Copy()) { list.Remove(i); sum += i; }
    // 1 to 4 make 10 and 0 to 99 make 4950. The last 1 is the first element, which the forbidden
    // walk added once more before its next step threw; the 7 went into outgrown memory and does
    // not count.
    EXPECT_EQ(sum, 10 + 4950 + 1);
    EXPECT_TRUE(list.IsEmpty());
}

} // namespace
