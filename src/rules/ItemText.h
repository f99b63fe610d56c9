#pragma once
#include "core/Parts.h"
#include "platform/NumberText.h"
#include "platform/References.h"
#include <algorithm>

// A text that tells which item there is to be, part by part:
//
//     Weapon/long_sword_1-1/Silver/*       that one, of silver and enchanted
//     Food/apple_1-1/Default/|/5           five of them
//     3/Random/Default/5/*                 any of tier 5 or less out of the fourth group of folders, enchanted
class ItemText {
public:
    explicit ItemText(std::string_view text) {
        for (std::string_view part : Parts(text)) parts_.emplace_back(part);
        parts_.resize(std::max<std::size_t>(parts_.size(), 5));
    }
    const std::string& Folder() const { return parts_[0]; }
    const std::string& Template() const { return parts_[1]; }
    std::string Path() const { return "Prefabs/Items/" + Folder() + "/" + Template(); }
    bool IsRandom() const { return parts_[1] == "Random"; }
    const std::string& Material() const { return parts_[2]; }
    std::optional<int> Tier() const { return ReadWhole(parts_[3]); }
    bool IsEnchanted() const { return parts_[3] == "*" || parts_[4] == "*"; }
    std::optional<int> Count() const { return parts_[3] == "|" ? ReadWhole(parts_[4]) : std::nullopt; }

    // For content: which of these texts names nothing that there is; empty if all do.
    static std::string ProblemIn(const List<std::string>& texts);

private:
    std::vector<std::string> parts_;
};
