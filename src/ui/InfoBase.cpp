/*
 * Supplies the description that DESCRIBED announces in the class InfoBase.
 */
#include "ui/InfoBase.h"

DESCRIBE(InfoBase);
