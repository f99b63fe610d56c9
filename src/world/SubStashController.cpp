#include "world/SubStashController.h"

DESCRIBE(SubStashController);
