#pragma once

void CloseEverything();         // whatever is open, asked or fought over: another game begins
void ForgetChoices();           // pages, filters and what the party looks for: they are those of the game that ends
void HideNews();                // of this place and moment, also over heads
