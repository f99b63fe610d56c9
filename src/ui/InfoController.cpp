#include "ui/InfoController.h"

DESCRIBE(InfoController);
