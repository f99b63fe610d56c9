#pragma once
#include "platform/Component.h"

class CommentBase;

// What a hero has to remark, and when.
class CommentController : public Component {
    DESCRIBED(CommentController)
    FIELD(Handle<class EntityStats>, myES);
    FIELD(List<Ref<CommentBase>>, myComments, newList);

    void ReconcileComments();                       // what was said before the game was saved stays said
};
