#include "ui/UIController.h"

DESCRIBE(UIController);
