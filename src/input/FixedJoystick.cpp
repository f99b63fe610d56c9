#include "input/FixedJoystick.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "platform/Element.h"
#include "platform/Input.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

DESCRIBE(FixedJoystick, SimulatePointerUp);

bool FixedJoystick::IsUnderPointer() const {
    const Element* element = object.IsActiveInScene() ? Element::Of(object) : nullptr;
    return element && element->Contains(Input::Pointer());
}

void FixedJoystick::SimulatePointerUp() {
    direction = {};
    joyStickInUse = false;
    PlayerController& leader = *Tracker::ST->playerController;
    leader.baseSpeed = leader.myEntityController->entityState->sneaking ? 1.75f : 3.5f;
}
