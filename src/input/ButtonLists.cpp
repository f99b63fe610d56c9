#include "input/ButtonLists.h"

DESCRIBE(ButtonLists);
