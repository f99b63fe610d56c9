#pragma once
#include "platform/Component.h"

// What a hero has to remark, and when.
class CommentController : public Component {
    DESCRIBED(CommentController)
};
