#include "rules/AttributeNames.h"

DESCRIBE(AttributeNames);
