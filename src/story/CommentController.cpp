#include "story/CommentController.h"

DESCRIBE(CommentController);
