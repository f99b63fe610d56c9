/*
 * Writes small content folders and compares the objects, records, texts and graphs read from them,
 * and the complaints made on the way, with what the files say. The components and records at the
 * top are the targets whose described fields the files fill. A test writes its files first, then
 * calls Open, and then loads a scene into the running Stage or asks Content and Locales directly.
 * Content::Complaints hands over what has gathered since it was last asked, so the order of the
 * checks matters.
 */
#include "tests/Stage.h"
#include "platform/Binding.h"
#include "platform/Locales.h"
#include "platform/NodeGraph.h"
#include "platform/Scenes.h"
#include <fstream>

namespace {

struct Herb : Record { DESCRIBED(Herb) FIELD(std::string, name); FIELD(int, leaves, 3); };
struct RareHerb : Herb { DESCRIBED(RareHerb, Herb) FIELD(Color, glow); };
struct Pot : Component {
    DESCRIBED(Pot)
    enum class Size { Small, Large };
    FIELD(Size, size, Size::Small);
    FIELD(float, heat, 20);
    FIELD(Color, color);
    FIELD(List<Ref<Herb>>, herbs);
    FIELD(Handle<Object>, lid);
    FIELD(Handle<Pot>, neighbour);
    FIELD(Layers, blocks);
    FIELD(Ref<Herb>, favourite);
    // Notes whether lid was already filled when the component was created, which shows that
    // references are linked before anything starts.
    void Created() override { wasCreated = true; knewItsLid = bool(lid); }
    bool wasCreated = false, knewItsLid = false;
};
struct Stove : Component {
    DESCRIBED(Stove)
    NEEDED(Handle<Pot>, pot);
    NEEDED(List<Handle<Object>>, plates, newList);
    NEEDED(Ref<Herb>, spice);
    FIELD(Handle<Object>, chimney);
    FIELD(List<Ref<Binding>>, onHot, newList);
    void PutOut() {}
};
struct OilStove : Stove { DESCRIBED(OilStove, Stove) FIELD(Ref<Herb>, oil); };
DESCRIBE(Stove, PutOut);
DESCRIBE(OilStove);
DESCRIBE(Herb);
DESCRIBE(RareHerb);
DESCRIBE(Pot);

// A content folder of its own for each test.
struct ContentTest : testing::Test {
    Stage stage;
    // The process id keeps apart test programs that run side by side. Within one program the path
    // stays the same, so the destructor has to remove the folder before the next test writes its
    // own.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("tessarine-content-" + std::to_string(getpid()));
    void Write(const std::string& file, const std::string& text) {
        // std::ofstream makes no directories: without this step it would fail to open and the text
        // would be lost without a word.
        std::filesystem::create_directories((folder / file).parent_path());
        std::ofstream(folder / file) << text;
    }
    void Open() { Content::Open(folder); }
    // Content is shared by the whole program, so the usual folder is opened again, and the last
    // call empties the complaints so that none reach the next test.
    ~ContentTest() override { std::filesystem::remove_all(folder); Content::Open(contentFolder); Content::Complaints(); }
};

TEST_F(ContentTest, ASceneStandsAsItIsWritten) {
    // A layer's number is its place in the list, counted from 0: Gates is 1 and Fog is 2, as the
    // checks of Layer and blocks expect.
    Write("layers.json", R"({"objects": ["Default", "Gates", "Fog"], "sorting": ["Default", "Tops"]})");
    Write("templates/Kitchen/pot_1-1.json", R"({"position": [9, 9], "layer": "Gates", "components": {"Pot": {"heat": 50, "size": "Large", "lid": "./Lid"}}, "children": [{"name": "Lid", "position": [0, 1]}]})");
    Write("data/Herbs/sage.json", R"({"class": "RareHerb", "name": "sage", "glow": "#ff000080"})");
    // What the scene says goes over the template field by field: heat 70 replaces 50, while size,
    // layer and lid stay. Children are matched by name, so Lid is changed and Spoon is added,
    // which makes two.
    Write("scenes/kitchen.json", R"({"objects": [
        {"name": "Left", "template": "Kitchen/pot_1-1", "position": [1, 2], "components": {"Pot": {"heat": 70, "neighbour": "/Shelf/Right", "favourite": "Herbs/sage"}},
         "children": [{"name": "Lid", "active": false}, {"name": "Spoon"}]},
        {"name": "Shelf", "children": [{"name": "Right", "components": [{"Pot": {"herbs": [{"name": "mint"}, {"class": "RareHerb", "leaves": 7}], "blocks": ["Fog"], "neighbour": "../../Left"}}]}]}
    ]})");
    Open();
    Scenes::Load("kitchen");
    stage.Frames();
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>());
    Handle<Pot> left = Object::FindActive("Left")->Get<Pot>(), right = Object::FindActive("Right")->Get<Pot>();
    EXPECT_EQ(left->heat, 70);
    EXPECT_EQ(left->size, Pot::Size::Large);
    EXPECT_EQ(left->object.Position(), Vec3(1, 2));
    EXPECT_EQ(left->object.Layer(), 1);
    EXPECT_EQ(left->object.ChildCount(), 2);
    EXPECT_FALSE(left->object.Child("Lid")->IsActive());
    EXPECT_EQ(left->lid, left->object.Child(0)) << "references of the template point into its copy";
    EXPECT_TRUE(left->knewItsLid) << "all is filled before anything is created";
    // Left names Right before Right is built, so references can be followed only once the objects
    // of the scene stand. In the other direction, the first .. leads from Right to Shelf and the
    // second out of Shelf, where Left is.
    EXPECT_EQ(left->neighbour, right);
    EXPECT_EQ(right->neighbour, left);
    EXPECT_EQ(right->herbs[1]->leaves, 7);
    EXPECT_TRUE(As<RareHerb>(right->herbs[1]));
    EXPECT_TRUE(right->blocks.Has(2));
    EXPECT_EQ(left->favourite->name, "sage");
    EXPECT_FALSE(Content::Template("Kitchen/pot_1-1")->Get<Pot>()->wasCreated) << "templates never start";

    EXPECT_FALSE(Content::HasTemplate("Kitchen/pan") || Content::Template("Kitchen/pan"));
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>{"templates: there is no template Kitchen/pan"}) << "told once, and not for the question";
}

TEST_F(ContentTest, APartStandsInAFileOfItsOwn) {
    Write("templates/pot.json", R"({"components": {"Pot": {"heat": 50}}, "children": [{"name": "Lid"}]})");
    Write("parts/Kitchen/stove.json", R"({"name": "Stove", "components": {"Pot": {"heat": 9, "herbs": [{"leaves": 1}, {"leaves": 2}], "neighbour": "/Table/Pot"}}, "children": [
        {"name": "Door", "active": false}, {"name": "Kettle", "template": "pot", "components": {"Pot": {"lid": "./Lid", "neighbour": "../.."}}}]})");
    Write("parts/endless.json", R"({"name": "Endless", "children": [{"part": "endless"}]})");
    // The object that places the part has the last word: the name becomes Oven, heat 7 replaces 9
    // and one herb replaces two. Door gets a place but stays inactive, and Coal joins Door and
    // Kettle as the third child.
    Write("scenes/kitchen.json", R"({"objects": [{"name": "Table", "components": {"Pot": {}}, "children": [{"name": "Pot", "components": {"Pot": {}}},
        {"part": "Kitchen/stove", "name": "Oven", "components": {"Pot": {"heat": 7, "herbs": [{"leaves": 5}]}}, "children": [{"name": "Door", "position": [1, 2]}, {"name": "Coal"}]}]}]})");
    // At the top of a scene the stove has no Table around it: /Table/Pot leads nowhere, and ../..
    // goes from Kettle to Stove and then out of the scene.
    Write("scenes/bad.json", R"({"objects": [{"part": "endless"}, {"part": "nothing"}, {"part": "Kitchen/stove"}]})");
    Open();
    Scenes::Load("kitchen");
    stage.Frames();
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>());
    const Handle<Object> table = Object::FindActive("Table"), oven = table->Child("Oven");
    EXPECT_EQ(oven->Get<Pot>()->heat, 7);
    EXPECT_EQ(oven->Get<Pot>()->neighbour, table->Child("Pot")->Get<Pot>()) << "its ways lead through the whole scene";
    ASSERT_EQ(oven->Get<Pot>()->herbs.Count(), 1) << "lists are replaced";
    EXPECT_EQ(oven->Get<Pot>()->herbs[0]->leaves, 5);
    ASSERT_EQ(oven->ChildCount(), 3);
    EXPECT_EQ(oven->Child(0)->LocalPosition(), Vec3(1, 2));
    EXPECT_FALSE(oven->Child(0)->IsActive());
    EXPECT_EQ(oven->Child("Kettle")->Get<Pot>()->lid, oven->Child("Kettle")->Child("Lid"));
    EXPECT_EQ(oven->Child("Kettle")->Get<Pot>()->neighbour, table->Get<Pot>());

    Content::BuildScene("bad");
    // Each line spells the way to the mistake: the file, the part that was entered, then the place
    // within it. A part inside itself is refused where its name comes up for the second time.
    const std::vector<std::string> expected{
        "scenes/bad.json: part endless: Endless.children[0].part endless: a part cannot lie in itself",
        "scenes/bad.json: part nothing: there is no such part",
        "scenes/bad.json: part Kitchen/stove: Stove.components.Pot.neighbour: there is no object /Table/Pot",
        "scenes/bad.json: part Kitchen/stove: Stove.children[1].Kettle.components.Pot.neighbour: there is no object ../.."};
    EXPECT_EQ(Content::Complaints(), expected);
}

TEST_F(ContentTest, MistakesNameTheirPlace) {
    Write("scenes/bad.json", R"({"objects": [{"name": "A", "colour": 1, "components": {"Pot": {"heat": "hot", "size": "Huge", "herbs": [{"leaves": 1.5}], "lid": "./Nothing", "lids": 3}, "Kettle": {}}}]})");
    Write("scenes/broken.json", "{\"objects\": [");
    Open();
    Content::BuildScene("bad");
    // The lid is told last although it is written before lids and Kettle, because references are
    // followed after the fields have been read.
    const std::vector<std::string> expected{
        "scenes/bad.json: A.colour: an object has no such part",
        "scenes/bad.json: A.components.Pot.heat: \"hot\" is not a number",
        "scenes/bad.json: A.components.Pot.size: \"Huge\" is no (anonymous namespace)::Pot::Size",
        "scenes/bad.json: A.components.Pot.herbs[0].leaves: 1.5 is not a whole number",
        "scenes/bad.json: A.components.Pot.lids: Pot has no such field",
        "scenes/bad.json: A.components.Kettle: there is no such component",
        "scenes/bad.json: A.components.Pot.lid: there is no object ./Nothing"};
    EXPECT_EQ(Content::Complaints(), expected);
    EXPECT_TRUE(Content::BuildScene("broken").empty());
    EXPECT_EQ(Content::Complaints().size(), 1u);
    // Mistakes in single fields leave a scene usable, but a file that cannot be parsed does not
    // count as a scene.
    EXPECT_TRUE(Content::HasScene("bad"));
    EXPECT_FALSE(Content::HasScene("broken")) << "nobody is sent there";
}

TEST_F(ContentTest, NothingIsReadWithinItself) {
    Write("templates/a.json", R"({"children": [{"template": "b"}]})");
    Write("templates/b.json", R"({"children": [{"template": "a"}]})");
    Open();
    // Reading a leads to b, which asks for a while that is still being read. The circle is cut
    // there, so a stays usable with its one child and the complaint names b.
    ASSERT_TRUE(Content::Template("a"));
    EXPECT_EQ(Content::Template("a")->ChildCount(), 1);
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>{"templates/b.json: children[0]: the template a is broken, or names itself"});
}

TEST_F(ContentTest, WhatIsMissingIsToldAsItIsRead) {
    Write("templates/stove.json", R"({"components": {"Stove": {"plates": ["."], "spice": {}, "onHot": [{"call": "Stove.PutOut"}]}}})");
    // Good fills the one gap of the template with the Pot on its own object. Bare gives plates,
    // but one entry is null, which counts as missing. Its oil is empty too and is not told, since
    // that field is declared with FIELD and not with NEEDED.
    Write("scenes/kitchen.json", R"({"objects": [
        {"name": "Good", "template": "stove", "components": {"Pot": {}, "Stove": {"pot": "."}}},
        {"name": "Yard", "children": [{"name": "Bare", "components": {"OilStove": {"plates": ["/Good", null], "onHot": [{"on": "/Good", "call": "PutOut"}, {"call": "Stove.Explode"}]}}}]}
    ]})");
    Open();
    Content::BuildScene("kitchen");
    const std::vector<std::string> expected{
        "templates/stove.json: stove: Stove: it needs its pot",         // as it would have to stand alone
        "scenes/kitchen.json: Yard/Bare: OilStove: it needs its pot",
        "scenes/kitchen.json: Yard/Bare: OilStove: it needs its plates",
        "scenes/kitchen.json: Yard/Bare: OilStove: it needs its spice",
        "scenes/kitchen.json: Yard/Bare: Binding: no component of Bare has the operation Stove.Explode"};
    EXPECT_EQ(Content::Complaints(), expected);
}

TEST_F(ContentTest, OnlyTheIndexIsFound) {
    Write("templates/a.json", "{}");
    Write("secret.json", "{}");
    Open();
    EXPECT_TRUE(Content::Template("a"));
    EXPECT_EQ(Content::Template("a"), Content::Template("a"));
    // A name has to stand in the index just as it is spelled: even a/../a finds nothing, though as
    // a path it would lead back to a file that exists.
    for (const std::string& path : std::vector<std::string>{"../secret", "/etc/passwd", (folder / "secret").string(), "a/../a", "b", ""})
        EXPECT_FALSE(Content::Template(path)) << path;
}

TEST_F(ContentTest, AHeldSceneWaitsAndAPlainLoadWins) {
    Write("scenes/area.json", R"({"objects": [{"name": "area"}]})");
    Write("scenes/fight.json", R"({"objects": [{"name": "fight"}]})");
    Open();
    auto held = Scenes::LoadInBackground("fight", false);
    stage.Frames(20);
    // However many frames pass, a scene that may not activate waits at 0.9 and the active scene
    // does not change.
    EXPECT_FLOAT_EQ(held->progress, 0.9f);
    EXPECT_EQ(Scenes::Active(), "");
    held->mayActivate = true;
    stage.Frames(1);
    EXPECT_TRUE(held->isDone);
    EXPECT_TRUE(Object::FindActive("fight"));

    auto dropped = Scenes::LoadInBackground("fight", false);
    stage.Frames(5);
    // A plain load drops the one still waiting in the background, so the permission given
    // afterwards no longer brings fight in.
    Scenes::Load("area");
    stage.Frames(5);
    dropped->mayActivate = true;
    stage.Frames(5);
    EXPECT_TRUE(dropped->isDropped);
    EXPECT_EQ(Scenes::Active(), "area");
    Scenes::Load("nowhere");
    stage.Frames(2);
    EXPECT_TRUE(Object::FindActive("area")) << "a scene that does not exist leaves the world as it is";
}

TEST_F(ContentTest, TextsComeFromTheSelectedLanguage) {
    Write("text/locales.json", R"([{"code": "en", "name": "English"}, {"code": "fr", "name": "Français"}])");
    Write("text/en/UI_Main.csv", "key,text\r\nGreeting,\"Hello, \"\"you\"\"\nand you\"\n\nEmpty,\nBroken\nUnquoted,one, two\n");
    Write("text/en/Torn.csv", "key,text\nA,\"left open\nB,\"next\"\nC,c\nC,d\n");
    Write("text/fr/UI_Main.csv", "\xEF\xBB\xBFkey,text\nGreeting,Bonjour\n");
    Open();
    EXPECT_EQ(Locales::Entry("UI_Main", "Greeting"), "Hello, \"you\"\nand you");
    EXPECT_EQ(Locales::Entry("UI_Main", "Empty"), "") << "an empty text is an entry";
    EXPECT_EQ(Content::Complaints(), (std::vector<std::string>{"text/en/UI_Main.csv, line 6: a line has a key and a text",
                                                                 "text/en/UI_Main.csv, line 7: a line has a key and a text: one with a comma stands in quotes"}));
    EXPECT_EQ(Locales::Entry("UI_Rest", "Greeting"), std::nullopt);
    EXPECT_EQ(Locales::Entry("Torn", "C"), "c");
    const std::vector<std::string> torn{"text/en/UI_Rest.csv: this table of texts is missing",
        "text/en/Torn.csv, line 2: a text goes on after its closing quote: is one missing?",
        "text/en/Torn.csv: the key C is there twice: the first counts"};
    EXPECT_EQ(Content::Complaints(), torn);
    std::string heard;
    const int listener = Locales::OnSelected([&](const Locales::Locale& l) { heard += l.code; });
    Locales::Select(*Locales::Find("fr"));
    // Selecting the language that is already selected tells the listeners nothing, so heard holds
    // fr once. The later return to the first language is not heard because the listener is gone by
    // then.
    Locales::Select(*Locales::Find("fr"));
    EXPECT_EQ(Locales::Entry("UI_Main", "Greeting"), "Bonjour");
    // No other language steps in: the French table lacks this key, although the English one has
    // it.
    EXPECT_EQ(Locales::Entry("UI_Main", "Empty"), std::nullopt);
    Locales::RemoveListener(listener);
    Locales::Select(Locales::All()[0]);
    EXPECT_EQ(heard, "fr");
    EXPECT_EQ(Locales::LoadTable("No_Such", Locales::Selected()), nullptr);
}

TEST_F(ContentTest, GraphsKeepTheOrderOfTheirConnections) {
    // Two connections end at c.enter, and the one from a is listed before the one from b, which
    // decides where First leads when it steps back from c.
    Write("data/talk.json", R"({"class": "NodeGraph", "nodes": [{"class": "GraphNode", "id": "a"}, {"class": "GraphNode", "id": "b"}, {"class": "GraphNode", "id": "c"}],
        "connections": [{"from": "a.options 1", "to": "c.enter"}, {"from": "b.exit", "to": "c.enter"}, {"from": "a.exit", "to": "b.enter"}]})");
    Open();
    const Ref<NodeGraph> graph = Content::Load<NodeGraph>("talk");
    const Ref<GraphNode> a = graph->Node("a"), c = graph->Node("c");
    EXPECT_EQ(a->First("exit")->id, "b");
    EXPECT_TRUE(a->First("options 1") == c);
    EXPECT_TRUE(c->First("enter") == a) << "stepping back follows the connection that was made first";
    EXPECT_FALSE(c->IsConnected("exit"));
}

} // namespace
