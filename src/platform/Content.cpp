/*
 * Keeps an index of the files under one content folder and hands out what they hold by class and
 * path. Open fills the index, and until then lookups find no files. Loading an asset picks its
 * kind by class, finds the file in the index and passes it to the kind's reader. Templates go
 * through ContentReader in a similar way. Both are kept in one shared Shelf, while scenes are
 * built anew at each call. Mistakes found on the way gather in the same Shelf until Complaints
 * fetches them.
 */
#include "platform/Content.h"
#include "platform/ContentReader.h"
#include "platform/Log.h"
#include <algorithm>
#include <fstream>
#include <map>
#include <set>

namespace {

struct Shelf {
    std::filesystem::path folder;
    std::vector<std::string> files;                                 // "sprites/Characters/Rat.png", sorted: the index
    // By class, then by path. A null entry is kept as well: it marks a path that is being read
    // just now, or one that gave nothing.
    std::map<const ClassInfo*, std::map<std::string, Ref<Record>, std::less<>>> assets;
    std::map<std::string, Handle<Object>, std::less<>> templates;
    std::vector<std::string> complaints;
    std::set<std::string> logged;                                   // once is enough, though templates are read again for each new world
};

// Templates are objects, and those end with their world.
struct Shelves final : ClassWideBase {
    Shelf shelf;
    // Index and assets stay, so a new world reads templates again but shares the assets already
    // loaded.
    void Reset() override { shelf.templates.clear(); }
};
// Made at first use and not deleted, so it can be used while other statics are being set up or
// torn down.
Shelf& It() {
    static auto& shelves = *new Shelves;
    return shelves.shelf;
}

// AssetKind constructors run as statics of other source files, in no fixed order; a list made on
// first call is there for whichever comes first.
std::vector<const AssetKind*>& Kinds() {
    static auto& kinds = *new std::vector<const AssetKind*>;
    return kinds;
}

const AssetKind& KindOf(const ClassInfo& info) {
    static const AssetKind data{nullptr, "data", ".json", &ContentReader::ReadRecord};
    // The fallback above has registered itself in this list too, with a null info; the first test
    // passes over it.
    for (const AssetKind* kind : Kinds()) if (kind->info && &kind->info() == &info) return *kind;
    return data;
}

} // namespace

DESCRIBE(Asset);

AssetKind::AssetKind(const ClassInfo& (*info)(), std::string folder, std::string extension, Read read)
    : info(info), folder(std::move(folder)), extension(std::move(extension)), read(read) {
    // The address is what gets registered, so a kind has to stay where it was made for as long as
    // assets are loaded.
    Kinds().push_back(this);
}

AssetKind::AssetKind(const ClassInfo& (*info)(), std::string folder, std::string extension, Find find)
    : info(info), folder(std::move(folder)), extension(std::move(extension)), find(find) {
    Kinds().push_back(this);
}

void Content::Open(const std::filesystem::path& folder) {
    Shelf& shelf = It();
    shelf.folder = folder;
    shelf.files.clear();
    shelf.assets.clear();
    shelf.templates.clear();
    // With an error code the walk stops at the first failure instead of throwing; the files found
    // up to then stay in the index.
    std::error_code error;
    for (auto it = std::filesystem::recursive_directory_iterator(folder, error); !error && it != std::filesystem::recursive_directory_iterator(); it.increment(error))
        if (it->is_regular_file()) shelf.files.push_back(it->path().lexically_relative(folder).generic_string());
    if (error) Complain(folder.string(), error.message());
    // Paths and FileOf search by halves, which needs this order.
    std::sort(shelf.files.begin(), shelf.files.end());
    if (std::binary_search(shelf.files.begin(), shelf.files.end(), "layers.json")) ContentReader::ReadLayers(folder / "layers.json");
}

const std::filesystem::path& Content::Folder() { return It().folder; }

std::vector<std::string> Content::Paths(std::string_view kindFolder, std::string_view below) {
    const auto& files = It().files;
    const std::string top = std::string(kindFolder) + "/";
    std::string start = top + std::string(below);
    // The slash keeps neighbours out: below "Prefabs" the search starts at "templates/Prefabs/",
    // so "templates/PrefabsOld/Coin.json" is passed over and "templates/Prefabs/Coin.json" gives
    // "Prefabs/Coin".
    if (!below.empty() && below.back() != '/') start += '/';
    std::vector<std::string> paths;
    for (auto it = std::lower_bound(files.begin(), files.end(), start); it != files.end() && it->starts_with(start); ++it) {
        const std::string path = it->substr(top.size(), it->rfind('.') - top.size());
        // Files that differ in their extension alone give the same path; when they follow one
        // another it is listed once.
        if (paths.empty() || paths.back() != path) paths.push_back(path);
    }
    return paths;
}

std::optional<std::filesystem::path> Content::FileOf(std::string_view kindFolder, std::string_view path, std::string_view extension) {
    const auto& files = It().files;
    const std::string file = std::string(kindFolder) + "/" + std::string(path) + std::string(extension);
    return std::binary_search(files.begin(), files.end(), file) ? std::optional(It().folder / file) : std::nullopt;
}

Ref<Record> describing::LoadAsset(const ClassInfo& info, std::string_view path) {
    auto& assets = It().assets[&info];
    const auto known = assets.find(path);
    // A path that gave nothing is not tried again either, until Open clears the shelf.
    if (known != assets.end()) return known->second;
    const AssetKind& kind = KindOf(info);
    assets.emplace(path, nullptr);                  // noted before it is read: within itself it finds nothing, or it would never end
    Ref<Record> asset;
    if (kind.find) asset = kind.find(std::string(path));
    else if (const auto file = Content::FileOf(kind.folder, path, kind.extension)) asset = kind.read(std::string(path), *file);
    // Looked up afresh, since reading may have loaded other assets into the same map. A missing
    // file gives null without a complaint here.
    return assets[std::string(path)] = asset;
}

std::vector<std::string> describing::AssetPaths(const ClassInfo& info, std::string_view folder) { return Content::Paths(KindOf(info).folder, folder); }

Handle<Object> Content::Template(std::string_view path) {
    Shelf& shelf = It();
    // A template that names itself, even by way of others, meets the null noted below and so comes
    // to an end.
    const auto known = shelf.templates.find(path);
    if (known != shelf.templates.end()) return known->second;
    shelf.templates.emplace(path, nullptr);         // as with assets
    const auto file = FileOf("templates", path);
    Handle<Object> made;
    if (file) World::Apart([&] { made = ContentReader::ReadTemplate(*file); });
    else Complain("templates", "there is no template " + std::string(path));
    return shelf.templates[std::string(path)] = made;
}

List<Handle<Object>> Content::Templates(std::string_view folder) {
    List<Handle<Object>> all(newList);
    // Templates that could not be built are left out of the list.
    for (const std::string& path : Paths("templates", folder)) if (Handle<Object> one = Template(path)) all.Add(one);
    return all;
}

std::vector<std::string> Content::SceneNames() { return Paths("scenes"); }

bool Content::HasScene(std::string_view name) {
    // Parses the whole file at each call, and a broken one is complained about each time.
    const auto file = FileOf("scenes", name);
    return file && ContentReader::CanReadScene(*file);
}

bool Content::HasTemplate(std::string_view path) { return FileOf("templates", path).has_value(); }

std::vector<Handle<Object>> Content::BuildScene(const std::string& name) {
    const auto file = FileOf("scenes", name);
    return file ? ContentReader::ReadScene(*file) : std::vector<Handle<Object>>();
}

void Content::Complain(const std::string& where, const std::string& what) {
    Shelf& shelf = It();
    const std::string& complaint = shelf.complaints.emplace_back(where + ": " + what);
    // The list takes repeats, the log does not. The set outlives Complaints and Open.
    if (shelf.logged.insert(complaint).second) Log::Warning(complaint);
}

std::vector<std::string> Content::Complaints() { return std::exchange(It().complaints, {}); }
