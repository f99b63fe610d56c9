/*
 * Looks up by name the operations that content ties to a widget's events, and calls them. Problem
 * and Fire share one lookup, made anew each time, so both judge a binding alike. Fire warns about
 * a binding that leads nowhere and goes on with the next.
 */
#include "platform/Binding.h"
#include "platform/Log.h"

DESCRIBE(Binding);

// Without a dot the class name stays empty and fits every component; "UIController.ToggleMenu"
// gives "UIController" and "ToggleMenu". `operation` points into binding.call and is good only
// while that text stands.
static Component* Find(const Binding& binding, const Object* widget, std::string_view& operation) {
    const Object* target = binding.on ? binding.on.OrNull() : widget;
    const std::size_t dot = binding.call.find('.');
    const std::string_view className = dot == binding.call.npos ? "" : std::string_view(binding.call).substr(0, dot);
    operation = std::string_view(binding.call).substr(dot == binding.call.npos ? 0 : dot + 1);
    for (int i = 0; target && i < target->ComponentCount(); ++i) {
        Component& c = target->ComponentAt(i);
        if ((className.empty() || c.Info().name == className) && c.Info().FindOperation(operation)) return &c;
    }
    return nullptr;
}

std::string Binding::Problem(const Object* widget) const {
    std::string_view operation;
    if (Find(*this, widget, operation)) return {};
    return "no component of " + (on ? on->name : widget ? widget->name : "a record") + " has the operation " + call;
}

void Fire(const List<Ref<Binding>>& bindings, Component& widget) {
    if (!bindings) return;
    for (Ref<Binding> binding : bindings.Copy()) {
        std::string_view operation;
        Component* target = Find(*binding, &widget.object, operation);
        if (!target) { Log::Warning(widget.object.name, ": ", binding->Problem(&widget.object)); continue; }
        // An object goes before a text if both are given; an empty text counts as no argument.
        if (binding->withObject) target->Call(operation, binding->withObject);
        else if (!binding->with.empty()) target->Call(operation, binding->with);
        else target->Call(operation);
    }
}
