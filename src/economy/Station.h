#pragma once

// The party turns to something that stands in the world, and its window covers the field.
namespace Station {

void Enter(bool& isThere);          // the window's own sign that it is open
void Leave(bool& isThere);

} // namespace Station
