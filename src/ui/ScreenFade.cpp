#include "ui/ScreenFade.h"

DESCRIBE(ScreenFade);
