/*
 * Supplies the description that SecretBase declares in its header.
 */
#include "world/SecretBase.h"

DESCRIBE(SecretBase);
