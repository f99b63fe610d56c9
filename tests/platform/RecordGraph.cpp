/*
 * Turns graphs of records into bytes with WriteGraph and back with ReadGraph, then compares what
 * came through: shared records, loops, nulls, and members that only one side knows. The small
 * records declared first exist to cover many kinds of member. FullBag fills one of them with the
 * awkward cases, and the damage test breaks the same bytes in thousands of ways. A ring in that
 * bag holds itself, so whoever builds or reads one cuts the loop before letting go.
 */
#include "platform/RecordGraph.h"
#include "core/HeroBase.h"
#include "core/SceneBase.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "rules/ItemBase.h"
#include <gtest/gtest.h>
#include <random>

namespace {

struct Charm : Record { DESCRIBED(Charm) enum class Metal { Iron, Gold }; FIELD(std::string, name); FIELD(int, power, 7); FIELD(bool, shines, true); FIELD(Metal, metal); };
struct Ring : Charm { DESCRIBED(Ring, Charm) FIELD(float, size, 1.5f); FIELD(Ref<Ring>, twin); };
struct Sack : Record {
    DESCRIBED(Sack)
    FIELD(List<Ref<Charm>>, charms, newList);
    FIELD(List<int>, coins, newList);
    // Starts as none, unlike coins. FullBag gives it the very list that coins holds, to see
    // whether the file keeps them one.
    FIELD(List<int>, sameCoins);
    FIELD(List<std::string>, words, newList);
    FIELD(List<bool>, flags, newList);
    FIELD(List<List<float>>, table, newList);
    FIELD(List<Charm::Metal>, metals, newList);
    FIELD(Ref<Charm>, best);
    FIELD(double, weight, 2);
};
// The same class as an older game had it, and as a newer one will.
struct Newer : Record { DESCRIBED(Newer) FIELD(int, kept, 1); FIELD(List<int>, added, newList); FIELD(int, number, 5); FIELD(Ref<Charm>, charm); };
// Shares three cases with Newer: kept fits, number has the same name but another type, and gone
// and goneText are members that Newer does not have.
struct Older : Record { DESCRIBED(Older) FIELD(int, kept, 1); FIELD(Ref<Sack>, gone); FIELD(std::string, goneText); FIELD(float, number, 3); };
DESCRIBE(Charm);
DESCRIBE(Ring);
DESCRIBE(Sack);
DESCRIBE(Newer);
DESCRIBE(Older);

constexpr std::string_view library = "Tessarine";

template <class T> Ref<T> ThereAndBack(const Ref<T>& record) {
    std::string fault;
    // ReadGraph gives either a record or a fault, so a fault reported here means that the caller
    // gets none.
    Ref<T> back = ReadGraph<T>(WriteGraph(*record, library), library, fault);
    EXPECT_EQ(fault, "");
    return back;
}

Ref<Sack> FullBag() {
    Ref<Sack> bag = New<Sack>();
    Ref<Ring> ring = New<Ring>();
    // The ring is its own twin, so a reader meets a reference to it while its members are still
    // being read.
    ring->name = "Ring of éclairs"; ring->power = -3; ring->shines = false; ring->metal = Charm::Metal::Gold; ring->twin = ring;
    // A list of charms that holds a ring: the file must keep the class of the record, not that of
    // the list. The ring comes twice, with a none between.
    bag->charms = {ring, nullptr, New<Charm>(), ring};
    bag->best = ring;
    bag->coins = bag->sameCoins = {1, 2, 300000};
    // Lengths above 127 take a second byte in the file, which the 200 letters bring about.
    bag->words = {"a", "", std::string(200, 'x')};
    bag->flags = {true, false, true};
    // A filled list, no list and an empty list are three different things and must come back as
    // such.
    bag->table = {List<float>{1.5f}, List<float>(), List<float>(newList)};
    bag->metals = {Charm::Metal::Gold, Charm::Metal::Iron};
    return bag;
}

TEST(RecordGraph, KeepsWhatIsSharedAndWhatIsNone) {
    Ref<Sack> bag = FullBag(), back = ThereAndBack(bag);
    const Ref<Ring> ring = As<Ring>(back->best);
    ASSERT_TRUE(ring);
    EXPECT_EQ(ring->name, "Ring of éclairs");
    EXPECT_EQ(ring->power, -3);
    EXPECT_EQ(ring->metal, Charm::Metal::Gold);
    EXPECT_EQ(ring->size, 1.5f);
    EXPECT_TRUE(ring->twin == ring);
    EXPECT_TRUE(back->charms[0] == ring && back->charms[3] == ring) << "one record, however often it is held";
    EXPECT_TRUE(back->charms[1] == nullptr);
    EXPECT_TRUE(back->coins == back->sameCoins) << "one list too";
    EXPECT_EQ(back->coins[2], 300000);
    EXPECT_EQ(back->words[2].size(), 200u);
    EXPECT_FALSE(back->flags[1]);
    EXPECT_EQ(back->table[0][0], 1.5f);
    EXPECT_TRUE(back->table[1] == nullptr);
    EXPECT_EQ(back->table[2].Count(), 0);
    EXPECT_EQ(back->metals[0], Charm::Metal::Gold);
    // Cuts the loop in the bag and the one in its copy; a ring that holds itself would stay held.
    As<Ring>(bag->best)->twin = ring->twin = nullptr;
}

TEST(RecordGraph, MembersAreMatchedByName) {
    Ref<Older> old = New<Older>();
    old->kept = 4; old->gone = New<Sack>(); old->goneText = "x"; old->number = 2;
    std::string file = WriteGraph(*old, library), fault;
    // Both names have five letters, so the length bytes before them stay right. The search may
    // begin at the front each time, since a replaced name is no longer found.
    for (std::size_t at = file.find("Older"); at != file.npos; at = file.find("Older")) file.replace(at, 5, "Newer");
    const Ref<Newer> back = ReadGraph<Newer>(file, library, fault);
    ASSERT_TRUE(back) << fault;
    EXPECT_EQ(back->kept, 4);
    EXPECT_TRUE(back->added == nullptr) << "a list that the file does not have is none";
    // Neither the 2 from the file nor the 5 of a new record: what the file does not supply stays
    // zero, whatever default the member has.
    EXPECT_EQ(back->number, 0) << "a number of another kind is no such member";
    EXPECT_FALSE(ReadGraph<Newer>(file, "AnotherGame", fault));
    EXPECT_FALSE(ReadGraph<Sack>(file, library, fault));
}

TEST(RecordGraph, ALongChainNeedsNoDeepStack) {
    Ref<Ring> first = New<Ring>(), last = first;
    for (int i = 0; i < 200000; ++i) { last->twin = New<Ring>(); last = last->twin; }
    last->name = "end";
    Ref<Ring> back = ThereAndBack(first);
    // Takes the next ring out before cutting the link, so that each ring goes alone and no long
    // chain is released through nested calls. The name it gives back is that of the last ring.
    const auto takeApart = [](Ref<Ring> ring) { std::string name; while (ring) { name = ring->name; Ref<Ring> next = ring->twin; ring->twin = nullptr; ring = next; } return name; };
    EXPECT_EQ(takeApart(back), "end");
    takeApart(first);
    FreeRetired();
}

// A number, a text, a reference and nothing else, as the published format lays them out.
TEST(RecordGraph, IsWrittenInThePublishedFormat) {
    // The type picks the width: a char is one byte, an int four, and a text goes in without its
    // length. A number below in quotes is therefore not the same as one without.
    struct Bytes { std::string all; Bytes& operator<<(std::string_view s) { all += s; return *this; } Bytes& operator<<(int n) { all.append(reinterpret_cast<char*>(&n), 4); return *this; } Bytes& operator<<(char c) { all += c; return *this; } } expected;
    const auto name = [](std::string_view s) { return std::string(1, char(s.size())) + std::string(s); };
    Ref<Newer> record = New<Newer>();
    record->added = nullptr;
    // The last row holds the values: kept is 1, added is none, number is 5, charm is none, and
    // then comes the end mark.
    expected << '\0' << 1 << -1 << 1 << 0
             << '\x0C' << 2 << name("Tessarine, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null")
             << '\x05' << 1 << name("Newer") << 4 << name("kept") << name("added") << name("number") << name("charm")
             << '\0' << '\x03' << '\0' << '\x04'
             << '\x08' << name("System.Collections.Generic.List`1[[System.Int32, mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089]]") << '\x08'
             << name("Charm") << 2 << 2
             << 1 << '\x0A' << 5 << '\x0A' << '\x0B';
    EXPECT_EQ(WriteGraph(*record, library), expected.all);
}

TEST(RecordGraph, ADamagedFileIsReadOrRefused) {
    Ref<Sack> bag = FullBag();
    const std::string file = WriteGraph(*bag, library);
    // The bytes are already made, so the loop is of no more use.
    As<Ring>(bag->best)->twin = nullptr;
    const auto attempt = [](const std::string& damaged) {
        std::string fault;
        const Ref<Sack> read = ReadGraph<Sack>(damaged, library, fault);
        EXPECT_EQ(bool(read), fault.empty());
        if (read && read->best) if (const Ref<Ring> ring = As<Ring>(read->best)) ring->twin = nullptr;
        return bool(read);
    };
    // The end mark is the last byte, so every shorter piece, the empty one included, lacks it and
    // must be refused.
    for (std::size_t length = 0; length < file.size(); ++length) EXPECT_FALSE(attempt(file.substr(0, length))) << length;
    std::mt19937 chance(1);
    // Changes the lowest bit, the highest bit and a random mix of bits. The mix is 1 to 255 and
    // never 0, so the byte does change.
    for (std::size_t at = 0; at < file.size(); ++at)
        for (int change : {1, 128, int(chance() % 255) + 1}) { std::string damaged = file; damaged[at] = char(damaged[at] ^ change); attempt(damaged); }
    for (int i = 0; i < 3000; ++i) {
        std::string damaged = file;
        // Three times in four the new byte is below 20, in the range of kind marks and short
        // lengths, which leads deeper into the reader than noise would.
        for (int k = 0; k < 4; ++k) damaged[chance() % damaged.size()] = char(chance() % 4 ? chance() % 20 : chance());
        attempt(damaged);
    }
    FreeRetired();
}

// A text may stand in the file once and be held by thousands.
TEST(RecordGraph, ASmallFileTakesLittleMemory) {
    constexpr int holders = 2000;
    Ref<Sack> bag = New<Sack>();
    bag->words.Add(std::string(1'000'000, 'x'));
    for (int i = 0; i < holders; ++i) bag->words.Add("a");
    std::string file = WriteGraph(*bag, library), references;
    const std::size_t text = file.find("xxxx"), others = text + 1'000'000;
    // A short text takes 7 bytes: kind, four for its number, length, letter. The long one needs
    // three bytes for its length of 1000000, so its number begins 4 + 3 = 7 bytes before the first
    // x.
    for (int i = 0; i < holders; ++i) references += '\x09' + file.substr(text - 7, 4);      // in place of a number, a length and the letter
    file.replace(others, holders * 7, references);
    std::string fault;
    // Held 2000 more times, the text would come to some 2 GB out of a file of about 1 MB.
    EXPECT_FALSE(ReadGraph<Sack>(file, library, fault));
    EXPECT_EQ(fault, "it asks for more than it holds");
}

TEST(RecordGraph, AHeroInTwoListsIsOneHero) {
    Ref<TransferData> game = New<TransferData>();
    Ref<HeroBase> hero = New<HeroBase>();
    hero->originalName = "Zezu";
    game->heroBase.Add(hero);
    game->heroBaseCollection.Add(hero);
    Ref<TransferData> back = ThereAndBack(game);
    ASSERT_TRUE(back);
    EXPECT_TRUE(back->heroBase[0] == back->heroBaseCollection[0]);
    EXPECT_EQ(back->heroBase[0]->originalName, "Zezu");
    EXPECT_TRUE(back->myVariables);
}

} // namespace
