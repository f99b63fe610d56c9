/*
 * Carries the DESCRIBE line of MonsterBase, a record without methods.
 */
#include "core/MonsterBase.h"
#include "core/TraitBase.h"

DESCRIBE(MonsterBase);
