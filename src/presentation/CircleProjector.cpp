/*
 * Rebuilds the ring's line from the current fields, replacing all earlier points.
 */
#include "presentation/CircleProjector.h"
#include "platform/SpriteRenderer.h"
#include <numbers>

DESCRIBE(CircleProjector);

void CircleProjector::DoRenderer() {
    LineRenderer& line = *Get<LineRenderer>();
    line.startColor = line.endColor = thisColor;
    line.startWidth = line.endWidth = width;
    line.useWorldSpace = false;
    line.points.Clear();
    // The last point falls on the first and closes the ring, so 128 segments need 129 points.
    for (int i = 0; i <= numSegments; ++i) {
        const float angle = float(i) * 2 * std::numbers::pi_v<float> / float(numSegments);
        line.points.Add({std::cos(angle) * radius, 0, std::sin(angle) * radius});
    }
}
