#pragma once
#include "platform/World.h"

// All components of one kind that are on, in the order in which they came. They enter in their Enabled step and leave in
// their Disabled step; both may happen while the roster is walked.
template <class T> class Roster final : ClassWideBase {
public:
    struct Member { std::size_t place = 0; };       // T has one, named `onRoster`

    void Enter(T& one) { one.onRoster.place = all_.size(); all_.push_back(&one); }
    void Leave(T& one) { all_[one.onRoster.place] = nullptr; hasGaps_ = true; }

    template <class Visit> void Each(Visit&& visit) {
        ++walks_;
        struct Done { int& walks; ~Done() { --walks; } } done{walks_};
        for (std::size_t i = 0; i < all_.size(); ++i) if (T* one = all_[i]) visit(*one);
        if (hasGaps_ && walks_ == 1) CloseGaps();
    }

private:
    void CloseGaps() {
        std::erase(all_, nullptr);
        for (std::size_t i = 0; i < all_.size(); ++i) all_[i]->onRoster.place = i;
        hasGaps_ = false;
    }
    void Reset() override { all_.clear(); }
    std::vector<T*> all_;
    bool hasGaps_ = false;
    int walks_ = 0;
};
