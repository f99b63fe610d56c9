#pragma once
#include "platform/References.h"

// A flag that stands while a routine works, and falls however that ends: done, stopped, or lost with its object, its scene or its game.
// Whoever has the flag may be gone before, or may never have been there.
//
//     const Meanwhile typing(*this, &ScrollController::animatingText);
template <class Owner> class Meanwhile {
    using Holder = std::conditional_t<std::is_base_of_v<Record, Owner>, Ref<Owner>, Handle<Owner>>;
public:
    Meanwhile(const std::type_identity_t<Holder>& owner, bool Owner::*flag) : owner_(owner), flag_(flag) { Set(true); }
    Meanwhile(const Meanwhile&) = delete;
    Meanwhile& operator=(const Meanwhile&) = delete;
    ~Meanwhile() { End(); }
    void End() {                        // before the routine does
        Set(false);
        owner_ = {};
    }

private:
    void Set(bool stands) const { if (owner_) (*owner_).*flag_ = stands; }
    Holder owner_;
    bool Owner::*flag_;
};
