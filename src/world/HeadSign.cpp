#include "world/HeadSign.h"
#include "platform/Collider.h"
#include "world/EntityController.h"

DESCRIBE(HeadSign);

Handle<EntityController> HeadSign::Bearer() const { return object.GetInParents<EntityController>(); }

// It hangs in front of whoever stands behind its bearer.
void HeadSign::Start() { object.SetLocalPosition(object.LocalPosition() - Vec3(0, 0, 0.1f)); }

// Behind whoever trains rises the post: what is pressed there is meant for that.
void HeadSign::Update() {
    const Handle<EntityController> bearer = Bearer();
    const bool isThere = bearer && !bearer->Trains() && (bearer->followingPlayer || (bearer->myCollider && bearer->myCollider->IsEnabled()));
    if (const Handle<BoxCollider> area = Get<BoxCollider>()) area->SetEnabled(isThere);
}

void HeadSign::OnMouseDown() { if (const Handle<EntityController> bearer = Bearer()) bearer->OnMouseDown(); }
void HeadSign::OnMouseUp() { if (const Handle<EntityController> bearer = Bearer()) bearer->OnMouseUp(); }
