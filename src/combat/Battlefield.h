#pragma once
#include "platform/Values.h"

// Where the field of a battle ends, in every arena. Each box holds its outermost tiles.
namespace Battlefield {

inline constexpr Box ground{{-7, -3}, {6, 4}};      // what can be walked on
inline constexpr Box window{{-7, -3}, {6, 3}};      // where the rules of aiming send somebody: never to the top row
inline constexpr Box flight{{-7, -3}, {7, 3}};      // where the hurled and the snatched come down: walls close its last column

}
