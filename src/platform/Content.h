#pragma once
#include "platform/Component.h"
#include <filesystem>

// Something loaded from the content folder and shared by whoever uses it.
class Asset : public Record {
    DESCRIBED(Asset)
    std::string name;
    std::string path;
    bool IsAsset() const override { return true; }
    virtual void Filled() {}                // its values have been read from its file
};

// The game's content is files in one folder, made by hand or by small tools. Names of things to load may come from saved
// games and scripts, so a path only ever finds what stood in the folder when it was opened: nothing absolute, no "..",
// and what is missing gives none, without an error.
//
//     content/scenes/<name>.json       a scene: {"objects": [ ... ]}
//     content/templates/<path>.json    one object to copy from
//     content/parts/<path>.json        one object of a scene, in a file of its own
//     content/data/<path>.json         a record: {"class": "Recipe", ...}; the class may be left out where it is clear
//     content/layers.json              the names of object layers and sorting layers
//     content/sprites/<path>.png       and so on: each kind of asset has its folder
//
// An object in a scene or template (all of it may be left out; "components" may also be a list, for several of one class):
//
//     {"name": "Chest", "tag": "", "layer": "Holding", "active": true, "position": [3, 4], "rotation": 90, "scale": [1, 1],
//      "template": "Prefabs/Furniture/chest_1-1",      starts as that; what stands here is changed or added, children by name
//      "components": {"SpriteRenderer": {"sprite": "Furniture/chest_0"}, "StashController": {"enabled": false, "lid": "./Lid"}},
//      "children": [{"name": "Lid"}]}
//
// {"part": "Interface/Quests"} stands for what that file says, as if it were written here: its ways may lead anywhere in the
// scene. What stands beside "part" changes or adds to it. A template has to stand alone, as the game copies it anywhere.
//
// Values: numbers, flags, texts; names for enumerations; [x, y, z]; "#rrggbbaa" or [r, g, b, a]; ["Gates", "Fog"] for layers;
// lists; {...} for records; a path for assets. Objects and components are named by the way to them: "." is the object itself,
// "./Lid/Hinge" a child, "../Table" a neighbour, "/Roof/Smoke" from the top of the file, "template:Prefabs/Coin" a template;
// the component is the one that fits the field.
namespace Content {

void Open(const std::filesystem::path& folder);             // forgets what was loaded from another one
const std::filesystem::path& Folder();

// Each path is read once; later loads give the same asset or template.
template <class T> Ref<T> Load(std::string_view path);
template <class T> List<Ref<T>> LoadAll(std::string_view folder);               // with all below it, in order of their paths
Handle<Object> Template(std::string_view path);                                 // one that may be missing is asked for first: HasTemplate
List<Handle<Object>> Templates(std::string_view folder);
std::vector<std::string> SceneNames();
std::vector<Handle<Object>> BuildScene(const std::string& name);                // inside World::ReplaceScene
bool HasScene(std::string_view name);                       // one that can be read: a broken file is no scene
bool HasTemplate(std::string_view path);                    // without reading or missing it

// Paths of all files of one kind, without folder and extension, sorted.
std::vector<std::string> Paths(std::string_view kindFolder, std::string_view below = {});
// Where a path's file is; none if the index has no such path.
std::optional<std::filesystem::path> FileOf(std::string_view kindFolder, std::string_view path, std::string_view extension = ".json");

// Mistakes in content, each with file and place. They are logged as warnings too, once.
void Complain(const std::string& where, const std::string& what);
std::vector<std::string> Complaints();                      // those since the last call

} // namespace Content

// How a class of assets is read. One such line stands in the source of each: static const AssetKind kind{&Clip::StaticInfo, "sounds", ".ogg", &ReadClip};
// Classes without one are records in content/data.
struct AssetKind {
    using Read = Ref<Record> (*)(const std::string& path, const std::filesystem::path& file);
    using Find = Ref<Record> (*)(const std::string& path);                      // for those that are parts of another asset
    AssetKind(const ClassInfo& (*info)(), std::string folder, std::string extension, Read read);
    AssetKind(const ClassInfo& (*info)(), std::string folder, std::string extension, Find find);
    const ClassInfo& (*info)();
    std::string folder, extension;
    Read read = nullptr;
    Find find = nullptr;
};

namespace describing {
Ref<Record> LoadAsset(const ClassInfo& info, std::string_view path);
std::vector<std::string> AssetPaths(const ClassInfo& info, std::string_view folder);
}

template <class T> Ref<T> Content::Load(std::string_view path) { return As<T>(describing::LoadAsset(T::StaticInfo(), path)); }

template <class T> List<Ref<T>> Content::LoadAll(std::string_view folder) {
    List<Ref<T>> all(newList);
    for (const std::string& path : describing::AssetPaths(T::StaticInfo(), folder)) if (Ref<T> asset = Load<T>(path)) all.Add(asset);
    return all;
}
