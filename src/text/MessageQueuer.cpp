/*
 * Builds one line of the log in the player's language. GetMessage uses the name of the kind as the
 * key and hands over four parts for the places {0} to {3}, with the English pattern of the same
 * kind to fall back on. It neither stores nor shows the line: that is left to the caller.
 */
#include "text/MessageQueuer.h"
#include "platform/Label.h"
#include "text/LocalizationHelper.h"

DESCRIBE(MessageQueuer);

// In the order of their kinds: {0} did something, {1} is what it is about, {2} whom it befell, {3} how much.
static constexpr const char* english[] = {
    "{0} gained a Level",
    "{0} increased in {1}",
    "{0} gained a Level in {1}",
    "{0} has a new Ability available",
    "{0} has a new Trait available",
    "{0} has learned {1} Lore",
    "{0} has increased in {1} Lore",
    "{0} has mastered {1}",
    "{0} has unlocked {1}",
    "{0} has memorized {1}",
    "{0} fell in battle.",
    "{0} fled.",
    "{0} delayed a turn.",
    "{0} skipped a turn.",
    "{0} prepared camp",
    "{0} spotted a secret",
    "{0} spotted a stash",
    "{0} tended to {2}'s wounds",
    "{0} cast {1} on {2} and dealt {3} damage.",
    "{0} cast {1} on {2}, but {2} resisted.",
    "{0} attacked {2} and hit for {3}.",
    "{0} attacked {2} and missed.",
    "{0} struck {2} from behind for {3}.",
    "{0} used {1}.",
    "All heroes have been defeated!",
};
// The kind is the index into the patterns, and only their number is checked here. A new kind
// belongs before AllHeroesDefeated, with its pattern at the same place.
static_assert(std::size(english) == std::size_t(MessageQueuer::MessageType::AllHeroesDefeated) + 1);

static std::string Colored(const char* color, const std::string& name) { return name.empty() ? name : "<color=" + std::string(color) + ">" + name + "</color>"; }

// Within a line articles are small: "contre le Vascatar".
static std::string WithinLine(std::string name) {
    // Once the first letter is small no later article can fit, so one letter changes at most: "Les
    // Ombres" becomes "les Ombres".
    for (const std::string_view article : {"The ", "Le ", "La ", "Les ", "L'"})
        if (name.starts_with(article)) name[0] = char(name[0] - 'A' + 'a');
    return name;
}

std::string MessageQueuer::GetMessage(MessageType messageType, const std::string& actor, const std::string& subject, const std::string& target, const std::string& amount) const {
    const std::string kind = NameOf(messageType);
    if (kind.empty()) return "";
    // The article is made small before the colouring, because a coloured name begins with its tag.
    return LocalizationHelper::GetLocalizedStringOrFallback("MessageQueue_Main", kind, english[int(messageType)],
        {Colored("#fff4c2", actor), Colored("#AFFBFF", subject), Colored("#fff4c2", WithinLine(target)), amount});
}
