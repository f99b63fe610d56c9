#pragma once

// Marks an operation that the game still lacks; logged once for each name.
void notBuilt(const char* operation);
