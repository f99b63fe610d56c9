#include "ui/CardController.h"

DESCRIBE(CardController);
