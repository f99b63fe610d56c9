#pragma once
#include "platform/References.h"
#include <string>

class Object;

// What keys and pads can reach. Every screen offers its own buttons when it opens, and whenever they change.
namespace Navigation {

// The frame rests on `target`; it shows only to those who play by keys or pad. No target hides it.
void Offer(const List<Handle<Object>>& buttons, Handle<Object> target);

// In a battle, with no panel open: the frame rests on the tile where it last stood.
void ReturnToField();

} // namespace Navigation
