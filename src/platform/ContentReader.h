#pragma once
#include "platform/World.h"
#include <filesystem>

// Turns content files into objects and records.
namespace ContentReader {
std::vector<Handle<Object>> ReadScene(const std::filesystem::path& file);
bool CanReadScene(const std::filesystem::path& file);   // complains like ReadScene
Handle<Object> ReadTemplate(const std::filesystem::path& file);
Ref<Record> ReadRecord(const std::string& path, const std::filesystem::path& file);
void ReadLayers(const std::filesystem::path& file);     // {"objects": ["Default", ...], "sorting": ["Default", ...]}
}
