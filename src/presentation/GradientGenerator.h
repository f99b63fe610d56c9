#pragma once
#include "platform/Describe.h"
#include "platform/Component.h"

class GradientKey : public Record {
    DESCRIBED(GradientKey)
    FIELD(float, time);                             // 0 to 1, rising from key to key
    FIELD(Color, color);
};
using Gradient = List<Ref<GradientKey>>;

// How the sun looks from hour to hour.
class GradientGenerator : public Component {
    DESCRIBED(GradientGenerator)
    FIELD(Gradient, sunColorGradientTest, newList);             // under the open sky
    FIELD(Gradient, sunIndoorColorGradient, newList);           // everywhere else
    FIELD(Gradient, sunIntensityGradientTest, newList);         // its red part counts
    FIELD(Gradient, newSunIntensityGradient, newList);
    FIELD(Color, sunColor, Color{0, 0, 0, 0});                  // the last that was asked for

    Color GetSunColor(float timeOfDay);
    Color GetSunIntensity(float timeOfDay);                     // rain dims it

    static Color At(const Gradient& gradient, float time);      // white where there is none

    // Nobody asks for these.
    Color GetNewSunIntensity(float timeOfDay);
};
