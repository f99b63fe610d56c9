/*
 * Loads the scene engine_hall and tries it in two ways: one test clicks and scrolls through it and
 * reads the components that should have reacted, the other draws it into an unseen window and
 * judges the colours of the captured picture. The fixture opens the content, loads the scene and
 * runs three frames, so a test finds the objects in place.
 */
#include "tests/Stage.h"
#include "platform/Collider.h"
#include "platform/Display.h"
#include "platform/InputEvents.h"
#include "platform/ParticleSystem.h"
#include "platform/Scenes.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"

// The hall in which every part of the engine can be tried, played by a script and looked at.
namespace {

struct Hall : testing::Test {
    Stage stage;
    Hall() {
        Content::Open(contentFolder);
        Scenes::Load("engine_hall");
        stage.Frames(3);
    }
    // Looks among active objects and throws Missing with the name, so a test says what the scene
    // lacks instead of going on with an empty handle.
    template <class T> T& Find(const char* name) {
        const Handle<Object> object = Object::FindActive(name);
        if (!object) throw Missing(std::string(name) + " is missing");
        return *object->Get<T>();
    }
    // Press and release of a quick click take a frame each; the other frames leave time for what
    // they set off.
    void Click(Vec2 place) { InputEvents::Click(place); stage.Frames(4); }
};

TEST_F(Hall, AnswersToAPlayersHands) {
    EXPECT_EQ(Content::Complaints(), std::vector<std::string>());
    ParticleSystem& sparks = *Object::FindActive("Campfire")->Child("Sparks")->Get<ParticleSystem>();
    stage.Frames(60);
    EXPECT_GT(sparks.ParticleCount(), 5);
    Click(Object::FindActive("No sparks")->Position());
    EXPECT_FALSE(sparks.IsPlaying());
    Click(Object::FindActive("More sparks")->Position());
    EXPECT_TRUE(sparks.IsPlaying());

    Toggle& toggle = Find<Toggle>("Toggle");
    Click(toggle.object.Position());
    EXPECT_FALSE(toggle.isOn);
    Dropdown& menu = Find<Dropdown>("Dropdown");
    Click(menu.object.Position());
    ASSERT_TRUE(menu.IsOpen());
    // Child 3 stands for value 2, so the places among these children run one ahead of the values.
    Click(menu.object.Child(1)->Child(0)->Child(0)->Child(3)->Position());
    EXPECT_EQ(menu.value, 2);
    ScrollView& list = Find<ScrollView>("List");
    InputEvents::MovePointer(list.object.Position()); InputEvents::TurnWheel(-3); stage.Frames(2);
    EXPECT_LT(list.VerticalPosition(), 0.9f);

    EXPECT_TRUE(Physics::IsBlocked({0, 0}, {0, 20}, Layers::all)) << "the rock at the end of the hall";
    SpriteRenderer& zezu = Find<SpriteRenderer>("Zezu");
    const Vec3 before = zezu.object.Position();
    // Place and frame are both noted, because the figure has to move and to change its picture
    // without any input.
    const int frame = zezu.sprite->frame;
    stage.Frames(30);
    EXPECT_NE(zezu.object.Position().x, before.x);
    EXPECT_NE(zezu.sprite->frame, frame);
}

TEST_F(Hall, LooksAsItShould) {
    Display::OpenUnseen(640, 360);
    stage.Frames(30);
    const Picture picture = Display::Capture();
    ASSERT_EQ(picture.width, 640);
    // The mean of 13 x 13 = 169 pixels keeps a single spark or edge from deciding a check. The
    // place must lie at least 6 pixels inside the picture, as (20, 350) does with rows up to 356
    // of 360.
    const auto meanAround = [&](int x, int y) {
        Color sum{0, 0, 0, 1};
        for (int dy = -6; dy <= 6; ++dy)
            for (int dx = -6; dx <= 6; ++dx) { const Color c = picture.At(x + dx, y + dy); sum.r += c.r / 169; sum.g += c.g / 169; sum.b += c.b / 169; }
        return sum;
    };
    const Color fire = meanAround(128, 148), water = meanAround(460, 240), dark = meanAround(20, 350), window = meanAround(620, 60);
    EXPECT_GT(fire.r, 0.4f);
    EXPECT_GT(fire.r, fire.b * 1.5f) << "the fire lights its surroundings warmly";
    EXPECT_GT(water.b, water.r) << "water";
    EXPECT_LT(dark.r + dark.g + dark.b, 0.2f) << "beyond the rock there is nothing";
    EXPECT_GT(window.r, window.b) << "the wood of the window covers the hall";
    EXPECT_LE(Display::LastEffort().drawCalls, 20);
    Display::Close();
}

} // namespace
