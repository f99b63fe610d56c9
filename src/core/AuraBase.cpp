/*
 * Gives AuraBase its DESCRIBE entry; the record only holds data.
 */
#include "core/AuraBase.h"

DESCRIBE(AuraBase);
