/*
 * Gives the record of a hero's remark its description.
 */
#include "story/CommentBase.h"

DESCRIBE(CommentBase);
