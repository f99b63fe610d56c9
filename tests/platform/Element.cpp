/*
 * Checks how elements on a canvas get place and size from anchors, pivot and sizeDelta, and how a
 * LayoutGroup arranges its children. The fixture sets up a canvas under which each test hangs its
 * elements. Results are read right after a change with no frame in between, so no outdated place
 * may be returned.
 */
#include "tests/Stage.h"
#include "platform/Element.h"
#include "platform/Screen.h"

namespace {

struct ElementTest : testing::Test {
    Stage stage;
    Handle<Object> root = Object::Make("canvas");
    ElementTest() {
        // Half of 1920 x 1080 each way, so one unit of an element is half a pixel: a size of 400
        // by 200 covers 200 by 100 pixels.
        Screen::width = 960; Screen::height = 540;
        root->Add<Element>();
        root->Add<Canvas>();
    }
    ~ElementTest() override { Screen::width = 1280; Screen::height = 720; }
    Element& Add(const char* name, Handle<Object> parent) { return *Object::Make(name, parent)->Add<Element>(); }
};

TEST_F(ElementTest, PlacesArePixelsAndCanBeReadAtOnce) {
    EXPECT_EQ(root->LocalScale().x, 0.5f) << "made for 1920 x 1080";
    Element& panel = Add("panel", root);
    panel.sizeDelta = {400, 200};
    EXPECT_EQ(panel.object.Position(), Vec3(480, 270));
    panel.anchorMin = panel.anchorMax = {1, 1};
    panel.pivot = {1, 1};
    panel.anchoredPosition = {-20, -10};
    // Anchor and pivot are both the top right corner: 960 - 20 / 2 = 950 and 540 - 10 / 2 = 535.
    EXPECT_EQ(panel.object.Position(), Vec3(950, 535));
    EXPECT_EQ(panel.WorldCorners()[0], Vec2(750, 435));
    panel.object.SetPosition({500, 300});
    EXPECT_EQ(panel.object.Position(), Vec3(500, 300));
    panel.MovePivot({0, 0});
    EXPECT_EQ(panel.WorldCorners()[0], Vec2(300, 200)) << "it stays where it is";

    Element& filling = Add("filling", panel.object);
    filling.anchorMin = {0, 0}; filling.anchorMax = {1, 1}; filling.sizeDelta = {-20, -20};
    EXPECT_EQ(filling.Size(), Vec2(380, 180));
    panel.sizeDelta = {100, 100};
    EXPECT_EQ(filling.Size(), Vec2(80, 80));
    EXPECT_TRUE(filling.Contains({325, 225}));
    // The margin of 10 units is 5 pixels, so filling begins at (305, 205) within a panel that
    // begins at (300, 200).
    EXPECT_FALSE(filling.Contains({301, 201}));
    panel.object.SetLocalScale({-1, 1, 1});
    EXPECT_TRUE(filling.Contains({275, 225})) << "mirrored";

    Element& copy = *filling.object.Copy()->Get<Element>();
    EXPECT_TRUE(SamePlace(copy.object.Position(), filling.object.Position())) << "a copy that stands alone keeps its place on the screen";
    copy.object.SetParent(root);
    EXPECT_TRUE(SamePlace(copy.object.Position(), filling.object.Position()));
}

TEST_F(ElementTest, GroupsArrangeWhatIsActive) {
    Element& list = Add("list", root);
    list.sizeDelta = {300, 600}; list.pivot = {0, 1};
    LayoutGroup& group = *list.object.Add<LayoutGroup>();
    group.spacing = {10, 10};
    Element* rows[3];
    for (Element*& row : rows) { row = &Add("row", list.object); row->sizeDelta = {100, 50}; row->pivot = {0, 1}; }
    // Each row takes 50 and a gap of 10, so the third begins at 2 * 60 = 120 below the top.
    EXPECT_EQ(rows[2]->object.LocalPosition(), Vec3(0, -120));
    rows[0]->object.SetActive(false);
    EXPECT_EQ(rows[2]->object.LocalPosition(), Vec3(0, -60));
    group.fitsContent = true;
    EXPECT_EQ(list.Height(), 110);
    group.fitsContent = false;
    group.direction = LayoutGroup::Direction::Grid;
    group.cellSize = {140, 40};
    rows[0]->object.SetActive(true);
    // Two cells and a gap take 290 of the width of 300, so the third cell begins a new line, 40 +
    // 10 further down.
    EXPECT_EQ(rows[1]->object.LocalPosition(), Vec3(150, 0));
    EXPECT_EQ(rows[2]->object.LocalPosition(), Vec3(0, -50));
    EXPECT_EQ(rows[2]->Size(), Vec2(140, 40));
    // The cells take 290 by 90 of 300 by 600, so aligning them to the right and the bottom moves
    // them by the spare 10 and 510.
    group.alignment = {1, 0};
    EXPECT_EQ(rows[1]->object.LocalPosition(), Vec3(160, -510));
}

} // namespace
