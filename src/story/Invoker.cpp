#include "story/Invoker.h"

DESCRIBE(Invoker);
