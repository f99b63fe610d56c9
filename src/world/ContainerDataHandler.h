#pragma once
#include "platform/Component.h"

class SceneBase;

// Where the living things of a scene stand in its tree. It takes them down into the record of the scene, which is all that
// stays of them when the party leaves.
class ContainerDataHandler : public Component {
    DESCRIBED(ContainerDataHandler)
    FIELD(Handle<class Database>, database);
    FIELD(Handle<Object>, entityContainerTransform);            // creatures
    FIELD(Handle<Object>, townsfolkContainerTransform);
    FIELD(Handle<Object>, heroContainerTransform);              // heroes who wait or train here
    FIELD(Handle<Object>, triggerContainerTransform);
    FIELD(Handle<Object>, stonessContainerTransform);
    FIELD(Handle<Object>, runeContainerTransform);
    FIELD(Handle<Object>, otherObjectsTransform);               // loose things; may be missing
    FIELD(Handle<Object>, tutorialContainer);
};
