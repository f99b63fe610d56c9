#pragma once

void CloseEverything();         // whatever is open, asked or fought over: another game begins
