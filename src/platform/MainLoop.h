#pragma once

// Frame after frame, as fast as the display or the player wishes, until the game asks to end or its window is closed.
void RunUntilQuit();
