#pragma once

// Gives up the ability or spell that a hero is aiming in battle, and closes the full list of its skills. The hero may choose anew.
void CancelBattleCast();
