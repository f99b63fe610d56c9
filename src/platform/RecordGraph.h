#pragma once
#include "platform/Describe.h"
#include <memory>

// Saved games: a record with all that hangs on it as the bytes of one file, in the published format MS-NRBF, which other
// programs read too. Every described field is written under its name, except handles to living objects. A record or list
// that is held in several places is written once and is one again after reading.
//
// `library` is the name under which the file keeps our classes; reading wants the same one.
std::string WriteGraph(const Record& root, std::string_view library);

// The same for the middle of a game: no faster way is known to take a whole graph down, and another thread may write the bytes.
struct GraphBytes {
    std::shared_ptr<const char> first;
    std::size_t count = 0;
    std::string_view View() const { return {first.get(), count}; }
};
GraphBytes TakeDownGraph(const Record& root, std::string_view library);

// None if the bytes cannot be read: then `fault` says why, and nothing is left of the attempt. The bytes may come from
// anywhere. Members are found by name: those that our classes do not have are passed over, and fields that the file does
// not have are zero, false or none, not what the constructor gives them: a list field then holds no list.
Ref<Record> ReadGraph(std::string_view file, std::string_view library, const ClassInfo& rootClass, std::string& fault);
template <class T> Ref<T> ReadGraph(std::string_view file, std::string_view library, std::string& fault) {
    return As<T>(ReadGraph(file, library, T::StaticInfo(), fault));
}

// Whether ReadGraph would succeed, and give what the test takes for good. Any thread may ask, and nothing is left of the attempt.
bool CanReadGraph(std::string_view file, std::string_view library, const ClassInfo& rootClass, bool (*isGood)(const Record& root));
