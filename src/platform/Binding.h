#pragma once
#include "platform/Component.h"

// What content ties to an event of a widget: an operation of a component, with nothing or one constant argument.
//
//     "onClick": [{"on": "/Interface", "call": "UIController.ToggleMenu"}, {"call": "SetAmount", "with": "3"}]
class Binding : public Record {
    DESCRIBED(Binding)
    FIELD(Handle<Object>, on);                      // none: the widget's own object
    FIELD(std::string, call);                       // "Class.Operation", or "Operation" of the first component that has it
    FIELD(std::string, with);                       // a text, number, flag or name
    FIELD(Handle<Object>, withObject);              // or an object, or a component on it
    std::string Problem(const Object* widget) const override;       // why it cannot be called; empty if it can
};

void Fire(const List<Ref<Binding>>& bindings, Component& widget);
