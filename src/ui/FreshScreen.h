#pragma once

void CloseEverything();         // whatever is open, asked or fought over: another game begins
void HideNews();                // of this place and moment, also over heads
