/*
 * Sets the hour, travels to the smith's house and checks that he is at his forge or bed on
 * arrival, and that he walks when the hour changes in front of the party.
 */
#include "exploration/LoadNewArea.h"
#include "core/Services.h"
#include "presentation/DayNightController.h"
#include "tests/Play.h"

namespace {

struct TownDay : Play {
    void ComeAt(float timeOfDay, const char* place) {
        Clock().currentTimeOfDay = timeOfDay;
        GoTo(place, {2, 17}, 60);
    }
    static Vec2 Smith() { return Object::FindActive("smith_1-1")->Position(); }
};

TEST_F(TownDay, FindsTheSmithWhereTheHourWantsHim) {
    constexpr Vec2 forge{2, 19}, bed{-8, 8};
    ComeAt(0.95f, "town_Dizaruz_indoors");
    EXPECT_EQ(Smith(), bed);
    ComeAt(0.5f, "indoor_Zezivarod_Cottage");
    ComeAt(0.5f, "town_Dizaruz_indoors");
    EXPECT_EQ(Smith(), forge) << "wherever the party saw him last";

    Clock().currentTimeOfDay = 0.81f;
    Vec2 before = Smith();
    float longest = 0, way = 0;
    for (int i = 0; i < 3000 && Smith() != bed; ++i) {
        stage.Frames();
        // The exchange returns the place of the last frame and stores the present one, so each
        // step is measured between neighbouring frames and a sudden jump would show in longest.
        const float step = Distance(std::exchange(before, Smith()), Smith());
        longest = std::max(longest, step);
        way += step;
    }
    EXPECT_EQ(Smith(), bed);
    EXPECT_GT(way, 10);
    EXPECT_LT(longest, 0.5f) << "he walks there";
}

} // namespace
