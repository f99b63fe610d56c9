/*
 * Looks up a colour by the time of day in a list of keys and blends between the two neighbours;
 * before the first and after the last key, the end colour holds. The getters share sunColor, so
 * each call replaces the result of the one before.
 */
#include "presentation/GradientGenerator.h"
#include "core/Services.h"
#include "presentation/DayNightController.h"

DESCRIBE(GradientKey);
DESCRIBE(GradientGenerator);

Color GradientGenerator::At(const Gradient& gradient, float time) {
    if (!gradient || gradient.IsEmpty()) return {};
    if (time <= gradient[0]->time) return gradient[0]->color;
    for (int i = 1; i < gradient.Count(); ++i) {
        const GradientKey &from = *gradient[i - 1], &to = *gradient[i];
        // With keys at 0.2 and 0.6, a time of 0.3 blends a quarter of the way. Two keys at the
        // same time cause no division by zero, since an earlier key has caught any smaller time.
        if (time < to.time) return Blend(from.color, to.color, (time - from.time) / (to.time - from.time));
    }
    return gradient.Last()->color;
}

Color GradientGenerator::GetSunColor(float timeOfDay) {
    const bool isOutside = Clock().m_locationState == DayNightController::LocationState::Outdoor;
    return sunColor = At(isOutside ? sunColorGradientTest : sunIndoorColorGradient, timeOfDay);
}

Color GradientGenerator::GetSunIntensity(float timeOfDay) { return sunColor = At(sunIntensityGradientTest, timeOfDay) * Clock().rainModulator; }
Color GradientGenerator::GetNewSunIntensity(float timeOfDay) { return sunColor = At(newSunIntensityGradient, timeOfDay); }
