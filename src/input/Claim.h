#pragma once
#include "platform/Describe.h"
#include <algorithm>
#include <memory>
#include <source_location>
#include <vector>

// Holds the player's hands as long as it lives. It knows the line that took them.
using Held = std::shared_ptr<const std::source_location>;

// A flag that takes the player's hands away: raised and cleared by whoever likes, or held. Whoever holds it gives back only its own.
// Whoever forgets to give them back can be named.
struct Claim {
    bool isRaised = false;
    std::source_location by;
    Claim(bool isRaised = false, std::source_location by = std::source_location::current()) : isRaised(isRaised), by(by) {}
    Claim(const Claim& other) : isRaised(other), by(other.Taker()) {}
    bool operator=(const Claim& other) {                    // as said: others may hold it still
        by = other.by;
        return isRaised = other.isRaised;
    }
    operator bool() const { return isRaised || std::ranges::any_of(holders_, [](const auto& holder) { return !holder.expired(); }); }

    [[nodiscard]] Held Hold(std::source_location taker = std::source_location::current()) {
        std::erase_if(holders_, [](const auto& holder) { return holder.expired(); });
        const Held held = std::make_shared<const std::source_location>(taker);
        holders_.push_back(held);
        return held;
    }
    void Drop() {                       // whoever holds it
        isRaised = false;
        holders_.clear();
    }
    std::source_location Taker() const {
        for (const auto& holder : holders_) if (const Held held = holder.lock()) return *held;
        return by;
    }

private:
    std::vector<std::weak_ptr<const std::source_location>> holders_;
};
template <> struct TypeOf<Claim> { static constexpr FieldType type = describing::Plain<Claim>(Kind::Flag); };
