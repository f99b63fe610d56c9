#pragma once
#include "platform/Component.h"

class Element;

// Lays a panel behind buttons that come and go: it is as large as they need, and gone with them.
class ListFrame : public Component {
    DESCRIBED(ListFrame)
    NEEDED(Handle<Element>, panel);
    FIELD(float, margin, 20);                       // in units of the interface
    void AfterUpdate() override;
};
