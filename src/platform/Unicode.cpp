/*
 * Reads and writes UTF-8 by whole characters and takes character classes, case and normal forms
 * from ICU. The walks go through Next, which gives one character and moves a byte index behind it,
 * so loops end by bytes while they count or compare characters. Changes of a whole text go through
 * Changed, comparing and searching through Folded. No state is kept between calls.
 */
#include "platform/Unicode.h"
#include <unicode/bytestream.h>
#include <unicode/casemap.h>
#include <unicode/normalizer2.h>
#include <unicode/stringpiece.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

// ---- Walking

char32_t Unicode::Next(std::string_view text, std::size_t& at) {
    // Plain ASCII needs no decoding. Without the cast, a signed char from 0x80 up would be
    // negative and pass for ASCII.
    if (static_cast<unsigned char>(text[at]) < 0x80) return static_cast<unsigned char>(text[at++]);
    UChar32 character;
    std::int64_t place = std::int64_t(at);
    U8_NEXT_OR_FFFD(reinterpret_cast<const std::uint8_t*>(text.data()), place, std::int64_t(text.size()), character);
    at = std::size_t(place);
    return char32_t(character);
}

int Unicode::Count(std::string_view text) {
    int count = 0;
    for (std::size_t at = 0; at < text.size(); ++count) Next(text, at);
    return count;
}

// For "aßb" character 2 begins at byte 3, since "ß" takes two. Zero and negative numbers give 0.
std::size_t Unicode::ByteOf(std::string_view text, int character) {
    std::size_t at = 0;
    while (at < text.size() && character-- > 0) Next(text, at);
    return at;
}

std::u32string Unicode::Characters(std::string_view text) {
    std::u32string characters;
    // A character takes at least one byte, so this is room enough for all of them.
    characters.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) characters += Next(text, at);
    return characters;
}

void Unicode::Append(std::string& text, char32_t character) {
    // UTF-8 has no form for surrogates or for anything above 0x10ffff, and the macro below does
    // not check.
    if (character > 0x10ffff || U_IS_SURROGATE(character)) character = 0xfffd;
    char bytes[4];
    int length = 0;
    U8_APPEND_UNSAFE(bytes, length, character);
    text.append(bytes, std::size_t(length));
}

std::string Unicode::Text(std::u32string_view characters) {
    std::string text;
    text.reserve(characters.size());
    for (char32_t character : characters) Append(text, character);
    return text;
}

// ---- Characters

bool Unicode::IsLetterOrDigit(char32_t c) { return u_isalnum(UChar32(c)); }
bool Unicode::IsWhiteSpace(char32_t c) { return u_isUWhiteSpace(UChar32(c)); }
bool Unicode::IsUpper(char32_t c) { return u_isupper(UChar32(c)); }
bool Unicode::IsMark(char32_t c) { return U_GET_GC_MASK(UChar32(c)) & U_GC_M_MASK; }
char32_t Unicode::ToUpper(char32_t c) { return char32_t(u_toupper(UChar32(c))); }
char32_t Unicode::ToLower(char32_t c) { return char32_t(u_tolower(UChar32(c))); }

// ---- Texts

template <class Change> static std::string Changed(std::string_view text, Change change) {
    std::string changed;
    icu::StringByteSink<std::string> sink(&changed, std::int32_t(text.size()));
    UErrorCode error = U_ZERO_ERROR;
    change(icu::StringPiece(text.data(), std::int32_t(text.size())), sink, error);
    // When ICU fails, `changed` may hold only a part, so the text comes back as it was.
    return U_SUCCESS(error) ? changed : std::string(text);
}

// The empty language: with the device's own, a Turkish one would make "tıtle" of "TITLE".
std::string Unicode::ToUpper(std::string_view text) {
    return Changed(text, [](auto from, auto& to, auto& error) { icu::CaseMap::utf8ToUpper("", 0, from, to, nullptr, error); });
}
std::string Unicode::ToLower(std::string_view text) {
    return Changed(text, [](auto from, auto& to, auto& error) { icu::CaseMap::utf8ToLower("", 0, from, to, nullptr, error); });
}
std::string Unicode::Compatible(std::string_view text) {
    return Changed(text, [](auto from, auto& to, auto& error) {
        // Without the instance `error` is set, and Changed returns the text unchanged.
        if (const icu::Normalizer2* forms = icu::Normalizer2::getNFKCInstance(error)) forms->normalizeUTF8(0, from, to, nullptr, error);
    });
}

// " a b " gives start 1 and end 4. In nothing but white space `end` stays 0 and the result is
// empty. The result points into `text` and must not outlive it.
std::string_view Unicode::Trimmed(std::string_view text) {
    std::size_t start = text.size(), end = 0;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t from = at;
        if (IsWhiteSpace(Next(text, at))) continue;
        start = std::min(start, from);
        end = at;
    }
    return end ? text.substr(start, end - start) : std::string_view();
}

// ---- Without regard to case

static char32_t Folded(char32_t c) {
    if (c < 0x80) return c >= 'A' && c <= 'Z' ? c + 32 : c;
    // Simple folding gives one character for one, so "ß" does not match "ss".
    return char32_t(u_foldCase(UChar32(c), U_FOLD_CASE_DEFAULT));
}

int Unicode::Compare(std::string_view a, std::string_view b) {
    std::size_t i = 0, j = 0;
    while (i < a.size() && j < b.size()) {
        const char32_t x = Folded(Next(a, i)), y = Folded(Next(b, j));
        if (x != y) return x < y ? -1 : 1;
    }
    // One of them has run out: the shorter comes first, as "ab" before "abc", and 0 means that
    // both ended together.
    return int(i < a.size()) - int(j < b.size());
}

// Where `wanted`, if it stands at `at`, ends in the text; npos if it does not stand there.
static std::size_t EndOfMatch(std::string_view text, std::size_t at, std::string_view wanted) {
    // The end is asked for before each Next, which must not be called there. An empty `wanted`
    // matches at once and ends at `at`.
    for (std::size_t i = 0; i < wanted.size();)
        if (at == text.size() || Folded(Unicode::Next(text, at)) != Folded(Unicode::Next(wanted, i))) return text.npos;
    return at;
}

bool Unicode::StartsWith(std::string_view text, std::string_view start) { return EndOfMatch(text, 0, start) != text.npos; }

std::optional<Unicode::Place> Unicode::Find(std::string_view text, std::string_view wanted, std::size_t from) {
    if (from > text.size()) return {};
    // The end of the text is tried too, so that an empty `wanted` is found even there; only then
    // does the search give up.
    for (std::size_t at = from;; Next(text, at)) {
        if (const std::size_t end = EndOfMatch(text, at, wanted); end != text.npos) return Place{at, end};
        if (at == text.size()) return {};
    }
}
