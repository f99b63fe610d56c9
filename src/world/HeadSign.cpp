#include "world/HeadSign.h"
#include "platform/Collider.h"
#include "world/EntityController.h"

DESCRIBE(HeadSign);

Handle<EntityController> HeadSign::Bearer() const { return object.GetInParents<EntityController>(); }

// Those who follow the leader stand in nobody's way, nor do their signs.
void HeadSign::Update() {
    const Handle<EntityController> bearer = Bearer();
    if (const Handle<BoxCollider> area = Get<BoxCollider>()) area->SetEnabled(bearer && bearer->myCollider && bearer->myCollider->IsEnabled());
}

void HeadSign::OnMouseDown() { if (const Handle<EntityController> bearer = Bearer()) bearer->OnMouseDown(); }
void HeadSign::OnMouseUp() { if (const Handle<EntityController> bearer = Bearer()) bearer->OnMouseUp(); }
