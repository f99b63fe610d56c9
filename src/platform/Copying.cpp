/*
 * Deep copies objects and records with the help of marks left in the sources. Tree builds the new
 * objects and components and leaves in each source a pointer to its twin; FillComponents then
 * copies the values, and Renew turns links, records and lists towards the twins. As the pointers
 * sit in the sources themselves, one copy must end, and its destructor clear them, before another
 * of the same things starts.
 */
#include "platform/Copying.h"
#include <cstring>

Copying::~Copying() {
    for (Mortal* m : mortals_) m->twin_ = nullptr;
    for (Record* r : records_) r->twin_ = nullptr;
    for (ListBody* l : lists_) l->twin = nullptr;
}

Object* Copying::Tree(const Object& source) {
    auto* copy = new Object(source.name);
    copy->tag = source.tag;
    copy->position_ = source.position_;
    copy->turn_ = source.turn_;
    copy->scale_ = source.scale_;
    copy->layer_ = source.layer_;
    copy->isActive_ = source.isActive_;
    auto& from = const_cast<Object&>(source);
    from.twin_ = copy;
    mortals_.push_back(&from);
    copy->components_.reserve(source.components_.size());
    for (Component* c : source.components_) {
        if (c->isDoomed_) continue;
        Component& made = copy->Make(*c->info_);
        made.enabled_ = c->enabled_;
        c->twin_ = &made;
        mortals_.push_back(c);
        components_.push_back({c, &made});
    }
    copy->children_.reserve(source.children_.size());
    for (Object* child : source.children_) {
        if (child->isDoomed_) continue;             // what is about to end is not handed on
        Object* made = Tree(*child);
        made->parent_ = copy;
        copy->children_.push_back(made);
        // Tree has returned, so the child's count already takes in its whole subtree.
        copy->watchers_ += made->watchers_;
    }
    return copy;
}

void Copying::FillComponents() {
    for (auto [from, to] : components_) {
        // Field offsets count from the start of the complete object, which is what dynamic_cast to
        // void gives.
        CopyFields(*from->info_, dynamic_cast<void*>(from), dynamic_cast<void*>(to));
        to->CopyMore(*from);
    }
}

void Copying::CopyFields(const ClassInfo& info, const void* from, void* to) {
    const auto* source = static_cast<const char*>(from);
    auto* target = static_cast<char*>(to);
    for (auto [offset, size] : info.plain) std::memcpy(target + offset, source + offset, size);
    for (std::uint32_t i : info.others) {
        const Field& field = info.fields[i];
        field.type->copy(source + field.offset, target + field.offset);
        Renew(*field.type, target + field.offset);
    }
}

void Copying::Renew(const FieldType& type, void* field) {
    if (type.kind == Kind::Link) {
        // The value is already copied, so this reads the source's target. If that has no twin, as
        // with things outside the tree, the link keeps pointing at the original.
        const Mortal* target = type.mortal(field);
        if (target && target->twin_) type.link(field, target->twin_);
    } else if (type.kind == Kind::Record) {
        Record* record = type.record(field);
        if (record && !record->IsAsset()) type.refer(field, Twin(*record));
    } else if (type.kind == Kind::List) {
        ListBody* old = type.identity(field);
        if (!old) return;
        if (old->twin) { type.share(field, old->twin); return; }
        lists_.push_back(old);
        type.own(field);
        // Noted before the items are gone through, so that a list that leads back to itself ends
        // at the twin, and fields that shared the old list share the new one.
        old->twin = type.identity(field);
        const FieldType& item = type.item();
        if (item.kind == Kind::Link || item.kind == Kind::Record || item.kind == Kind::List)
            for (int i = 0, n = type.count(field); i < n; ++i) Renew(item, type.at(field, i));
    }
}

Record* Copying::Twin(Record& source) {
    if (source.twin_) return source.twin_;
    const ClassInfo& info = source.Info();
    if (!info.makeRecord) throw Missing("a way to copy a " + std::string(info.name) + " is missing");
    Record* copy = info.makeRecord();
    // Set before the fields are copied: two records that refer to each other would otherwise copy
    // each other without end.
    source.twin_ = copy;
    records_.push_back(&source);
    CopyFields(info, dynamic_cast<const void*>(&source), dynamic_cast<void*>(copy));
    return copy;
}

Ref<Record> DeepCopy(Record& record) {
    Copying copying;
    return Ref<Record>(copying.Twin(record));
}
