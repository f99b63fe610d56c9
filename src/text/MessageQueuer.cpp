#include "text/MessageQueuer.h"

DESCRIBE(MessageQueuer);
