#include "platform/References.h"
#include <deque>

namespace {
// Static objects of other files use these before main and after it: made when first needed, never destroyed.
struct Stores {
    std::deque<Slot> slots;
    std::vector<Slot*> freeSlots;
    std::vector<Retired> retired;
};
Stores& Kept() {
    static Stores& stores = *new Stores;
    return stores;
}
}

// What this thread keeps to itself, if it does.
static thread_local constinit std::vector<Retired>* own = nullptr;
static std::vector<Retired>& RetiredHere() { return own ? *own : Kept().retired; }

Mortal::Mortal() {
    Stores& kept = Kept();
    if (kept.freeSlots.empty()) slot_ = &kept.slots.emplace_back();
    else { slot_ = kept.freeSlots.back(); kept.freeSlots.pop_back(); }
}

Mortal::~Mortal() { EndLife(); }

void Mortal::EndLife() {
    if (!slot_) return;
    ++slot_->life;
    Kept().freeSlots.push_back(std::exchange(slot_, nullptr));
}

void Record::Drop() {
    if (--holders_ > 0 || std::exchange(retired_, true)) return;
    Retire({this, [](void* r) {
        auto* record = static_cast<Record*>(r);
        record->retired_ = false;
        if (record->holders_ == 0) delete record;       // somebody may have taken it up again meanwhile
    }});
}

void Retire(Retired what) { RetiredHere().push_back(what); }

void FreeRetired() {
    std::vector<Retired>& retired = RetiredHere();
    while (!retired.empty())
        for (Retired r : std::exchange(retired, {})) r.free(r.what);
}

ApartFromFrames::ApartFromFrames() { own = &retired_; }
ApartFromFrames::~ApartFromFrames() {
    FreeRetired();
    own = nullptr;
}

void ThrowMissing(const char* what) {
    // "... [T = Chest]" as the compiler prints it, or plain words
    std::string text(what);
    if (const auto at = text.find("T = "); at != text.npos) text = text.substr(at + 4, text.size() - at - 5);
    throw Missing(text + " is missing");
}

void ThrowNoSuchIndex(long index, std::size_t count) {
    throw Missing("there is no item " + std::to_string(index) + " in a list of " + std::to_string(count));
}
