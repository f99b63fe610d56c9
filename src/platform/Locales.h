#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The languages of the game and their string tables: content/text/<code>/<table>.csv with the columns key and text, and
// content/text/locales.json with the list of languages: [{"code": "en", "name": "English"}]; the first is selected at first.
namespace Locales {

struct Locale { std::string code, name; };
using Table = std::vector<std::pair<std::string, std::string>>;        // in stored order

bool IsReady();
const std::vector<Locale>& All();
const Locale* Find(std::string_view code);
const Locale& Selected();
void Select(const Locale& locale);                                      // listeners hear of it if it is another one

int OnSelected(std::function<void(const Locale&)> listener);            // gives a number to take it back with
void RemoveListener(int number);

// Of the selected locale; none if the table does not have the key.
std::optional<std::string> Entry(std::string_view table, std::string_view key);
// None if that locale has no such table.
const Table* LoadTable(std::string_view table, const Locale& locale);

// A text in the form of a table's file; what cannot be read is complained of under the name.
Table ReadTable(std::string_view csv, const std::string& name);

} // namespace Locales
