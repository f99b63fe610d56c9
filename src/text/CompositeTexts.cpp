/*
 * Builds texts that are made of several parts: item names, selling phrases, times, recipe names
 * and magic words. The parts are looked up under keys, many of them built from the English text,
 * and an English wording stands ready as the fallback. Except in magic words, parts are joined
 * through format entries, so a translation can change their order and the signs between them.
 * GetMagicWord translates a word by its syllables, and MatchesMagicWord uses that result to accept
 * either language from the player. Nothing is remembered between calls.
 */
#include "economy/RecipeList.h"
#include "platform/Unicode.h"
#include "text/LocalizationHelper.h"
#include <algorithm>

namespace {

// In the order in which they stand before a name.
constexpr std::string_view prefixes[] = {"Superior", "Exquisite", "Fine", "Honed"};

// The plural serves only as the English fallback. The table key is made from the kind, so
// rewording a plural here leaves its translations in place.
struct Plural { std::string_view kind, plural; };
constexpr Plural sellTypes[] = {
    {"Armor", "Armor"},             {"Arrow", "Arrows"},           {"Axe", "Axes"},                 {"Blank", "Blank Items"},
    {"Book", "Books"},              {"Bow", "Bows"},               {"Charm", "Charms"},             {"Chest", "Chests"},
    {"Clothing", "Clothing"},       {"Club", "Clubs"},             {"Currency", "Currency"},        {"FollowIcon", "Follow Icons"},
    {"Food", "Food"},               {"Gem", "Gems"},               {"Hammer", "Hammers"},           {"Ingredient", "Ingredients"},
    {"Instrument", "Instruments"},  {"Key", "Keys"},               {"LoreBook", "Lore Books"},      {"Natural", "Natural Weapons"},
    {"Necklace", "Necklaces"},      {"Note", "Notes"},             {"Orb", "Orbs"},                 {"Ore", "Ore"},
    {"Potion", "Potions"},          {"Quiver", "Quivers"},         {"Reach", "Reach Weapons"},      {"Recipe", "Recipes"},
    {"Ring", "Rings"},              {"Shield", "Shields"},         {"Special", "Special Items"},    {"SpellBook", "Spellbooks"},
    {"Staff", "Staves"},            {"Sword", "Swords"},           {"WeaponShield", "Weapon Shields"}, {"Weapon", "Weapons"},
};

// One row for each combination of the two flags. A third flag would double the rows, as each
// combination needs a whole sentence that can be translated as one.
struct Question { bool excludeMagical, vendorOnly; const char *key, *english; };
constexpr Question questions[] = {
    {false, false, "SellAll_Format", "Sell all {0}?"},
    {false, true, "SellAll_Vendor_Format", "Sell all {0} that this Vendor accepts?"},
    {true, false, "SellAll_ExcludeMagical_Format", "Sell all {0}, excluding magical?"},
    {true, true, "SellAll_ExcludeMagicalVendor_Format", "Sell all {0}, excluding magical, that this Vendor accepts?"},
};

// A blank result and one that contains "No translation" anywhere both count as a failed lookup,
// which sends GetComplexItemName on to its next attempt.
bool IsMissing(std::string_view text) { return Unicode::Trimmed(text).empty() || text.find("No translation") != text.npos; }

} // namespace

// ---- Item names

std::string LocalizationHelper::GetComplexItemName(const std::string& englishText, std::string_view table) {
    if (englishText.empty()) return englishText;
    std::string name(Unicode::Trimmed(englishText));
    // The fallback is empty on purpose: an English fallback could not be told from a real entry,
    // and IsMissing would not notice the failure.
    const auto entry = [&](std::string_view text) { return GetLocalizedStringOrFallback(table, "ItemInfo_" + SanitizeKeyPart(text), ""); };
    // An entry for the whole name wins over any splitting, so a name that merely happens to begin
    // with a prefix word can have its own translation.
    if (const std::string whole = entry(name); !IsMissing(whole)) return whole;

    // Strips prefixes from the front in whatever order they come. After each hit the search starts
    // again at the first prefix: "Fine Superior Sword" gives 2, then 0, and leaves "Sword". The
    // space in the comparison keeps "Finery" whole, and since the name is trimmed, a name that is
    // just "Fine" is not stripped to nothing.
    std::vector<std::size_t> found;
    for (std::size_t i = 0; i < std::size(prefixes);) {
        if (!name.starts_with(std::string(prefixes[i]) + " ")) { ++i; continue; }
        found.push_back(i);
        name = Unicode::Trimmed(name.substr(prefixes[i].size()));
        i = 0;
    }
    // Back into the order of the prefixes array, so 2, 0 becomes 0, 2 and "Superior" comes before
    // "Fine".
    std::stable_sort(found.begin(), found.end());

    // The rest is tried as one entry before it is split, so a name with " of " in it can still be
    // translated as a unit.
    std::string base = entry(name), suffix;
    if (IsMissing(base)) {
        // The last " of " divides the name: "Ring of Eye of Newt" becomes "Ring of Eye" and "of
        // Newt". The suffix keeps its "of", because of + 1 skips only the space. It must be taken
        // before resize cuts it off.
        if (const std::size_t of = name.rfind(" of "); of != name.npos) {
            suffix = GetItemInfoPart(name.substr(of + 1), table);
            name.resize(of);
        }
        base = GetItemInfoPart(name, table);
    }

    std::string before;
    for (std::size_t i : found) {
        const std::string english(prefixes[i]);
        // A prefix may have a special form for standing before a name; the general translation of
        // the word is the fallback.
        const std::string one = GetLocalizedStringOrFallback(table, "ItemInfo_NamePrefix_" + SanitizeKeyPart(english), GetItemInfoPart(english, table));
        // A language may leave a prefix out by giving it a blank text. Skipping it here avoids a
        // stray space from the pair format.
        if (Unicode::Trimmed(one).empty()) continue;
        // Pairs are nested from the left: with three prefixes, {0} holds the first two already
        // joined and {1} the third.
        before = before.empty() ? one : GetLocalizedStringOrFallback(table, "ItemInfo_NamePrefixPairFormat", "{0} {1}", {before, one});
    }
    if (before.empty() && suffix.empty()) return base;
    if (before.empty()) return GetLocalizedStringOrFallback(table, "ItemInfo_NameWithSuffixFormat", "{0} {1}", {base, suffix});
    if (suffix.empty()) return GetLocalizedStringOrFallback(table, "ItemInfo_NameWithPrefixFormat", "{0} {1}", {before, base});
    return GetLocalizedStringOrFallback(table, "ItemInfo_NameWithPrefixAndSuffixFormat", "{0} {1} {2}", {before, base, suffix});
}

// ---- Selling

std::string LocalizationHelper::GetSellType(const std::string& sellType) {
    if (sellType.empty()) return sellType;
    // A kind that is not in sellTypes keeps its own name as the fallback. The comparison is exact,
    // including case.
    std::string english = sellType;
    for (const Plural& known : sellTypes) if (known.kind == sellType) english = known.plural;
    return GetLocalizedStringOrFallback("UI_Main", "SellType_" + SanitizeKeyPart(sellType), english);
}

// Blank kinds and blank translations are dropped first, since the choice of format depends on how
// many names really remain. With none left the result is empty.
std::string LocalizationHelper::GetSellTypeList(const std::vector<std::string>& kinds) {
    std::vector<std::string> names;
    for (const std::string& kind : kinds) {
        if (Unicode::Trimmed(kind).empty()) continue;
        if (const std::string name = GetSellType(kind); !Unicode::Trimmed(name).empty()) names.push_back(name);
    }
    if (names.empty()) return "";
    // The list grows from the left, each step wrapping what is there so far. In English, three
    // names go from "Swords" to "Swords, Axes" to "Swords, Axes, and Bows", while two names use
    // their own format without a comma.
    std::string list = names[0];
    for (std::size_t i = 1; i < names.size(); ++i) {
        if (names.size() == 2) list = GetLocalizedStringOrFallback("UI_Main", "SellList_Two_Format", "{0} and {1}", {list, names[i]});
        else if (i + 1 < names.size()) list = GetLocalizedStringOrFallback("UI_Main", "SellList_Additional_Format", "{0}, {1}", {list, names[i]});
        else list = GetLocalizedStringOrFallback("UI_Main", "SellList_Final_Format", "{0}, and {1}", {list, names[i]});
    }
    return list;
}

std::string LocalizationHelper::GetSellQuestion(const std::string& itemStatement, bool excludeMagical, bool vendorOnly) {
    // The four rows cover both values of both flags, so one of them matches; the return after the
    // loop only completes the function.
    for (const Question& q : questions)
        if (q.excludeMagical == excludeMagical && q.vendorOnly == vendorOnly) return GetLocalizedStringOrFallback("UI_Main", q.key, q.english, {itemStatement});
    return "";
}

// ---- Time and recipes

std::string LocalizationHelper::GetLocalizedTime(const std::string& key, int days, int hours, int minutes, int seconds) {
    // Tables hold line ends as a written "\n".
    std::string text = GetLocalizedStringOrFallback("UI_Main", key, "Days: {0}\nHours: {1}\nMinutes: {2}\nSeconds: {3}", {days, hours, minutes, seconds});
    // Two written characters become one real line end, and the search goes on from there. The
    // English fallback already has real line ends and passes through unchanged.
    for (std::size_t at = text.find("\\n"); at != text.npos; at = text.find("\\n", at)) text.replace(at, 2, "\n");
    return text;
}

std::string LocalizationHelper::GetRecipeName(const Ref<RecipeList>& recipe) {
    if (!recipe || recipe->recipeName.empty()) return "";
    const std::string name = GetLocalizedStringOrFallback("ItemInfo_Main", "ItemInfo_" + SanitizeKeyPart(recipe->recipeName), recipe->recipeName);
    return recipe->category == "Potion" ? GetLocalizedStringOrFallback("UI_Main", "Recipe_PotionOf", "Potion of {0}", {name}) : name;
}

// ---- Magic words: a leading syllable, perhaps a joiner, a closing syllable

std::string LocalizationHelper::GetMagicWord(const std::string& word) {
    // "unlearned" is a marker rather than a word made of syllables, so it goes back as it came.
    if (word.empty() || word == "unlearned") return word;
    // These two words have entries of their own and are tested before any splitting.
    if (Unicode::AreSame(word, "fundas")) return GetLocalizedStringOrFallback("LoreNotes_Main", "MagicWord_Fundas", "fundas");
    if (Unicode::AreSame(word, "dozedevudi")) return GetLocalizedStringOrFallback("LoreNotes_Main", "MagicWord_Dozedevudi", "dozedevudi");
    // A fitting beginning is not enough: if the rest is no known closing syllable, the next
    // beginning is tried. A word that no pair covers comes back unchanged.
    for (std::string_view first : magicWordPrefixes) {
        if (!Unicode::StartsWith(word, first)) continue;
        std::string rest = word.substr(Unicode::ByteOf(word, int(first.size()))), joiner;
        if (rest.starts_with('-') || rest.starts_with('\'')) { joiner = rest[0]; rest.erase(0, 1); }
        for (std::string_view last : magicWordSuffixes) {
            if (!Unicode::AreSame(rest, last)) continue;
            const std::string begin = GetLocalizedStringOrFallback("LoreNotes_Main", "MagicWord_Prefix_" + std::string(first), std::string(first));
            std::string end = GetLocalizedStringOrFallback("LoreNotes_Main", "MagicWord_Suffix_" + std::string(last), std::string(last));
            // After a joiner the closing syllable starts with a capital, so "-" and "abc" end as
            // "-Abc". The test for an empty end protects letters[0].
            if (!joiner.empty() && !end.empty()) {
                std::u32string letters = Unicode::Characters(end);
                letters[0] = Unicode::ToUpper(letters[0]);
                end = Unicode::Text(letters);
            }
            return begin + joiner + end;
        }
    }
    return word;
}

std::string LocalizationHelper::NormalizeMagicWord(const std::string& word) {
    std::u32string letters = Unicode::Characters(Unicode::Compatible(Unicode::Trimmed(word)));
    // Apostrophes, hyphens, middle dots and spaces do not count in a comparison: "Fun-Das" and
    // "fun das" both end as "fundas".
    std::erase_if(letters, [](char32_t c) { return std::u32string_view(U"'’-·・ ").find(c) != std::u32string_view::npos; });
    return Unicode::ToLower(Unicode::Text(letters));
}

bool LocalizationHelper::MatchesMagicWord(const std::string& typedWord, const std::string& englishWord) {
    // Without this, two blank words would normalize to the same empty text and match.
    if (Unicode::Trimmed(typedWord).empty() || Unicode::Trimmed(englishWord).empty()) return false;
    const std::string typed = NormalizeMagicWord(typedWord);
    return typed == NormalizeMagicWord(englishWord) || typed == NormalizeMagicWord(GetMagicWord(englishWord));
}
