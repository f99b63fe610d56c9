/*
 * Builds a tree of the game's folders and files and searches it by name, type and class. The first
 * call of Instance() asks Content for the index; the loader at the bottom then lists the content
 * folders through Index, and Filled() hangs each item under its folder. After that the static
 * searches walk down from the root of that one tree. Folders have to stand in the item list before
 * what they hold, which Index sees to.
 */
#include "core/ResourceDB.h"
#include <set>

DESCRIBE(ResourceItem);
DESCRIBE(ResourceDB);

// ---- One folder or file

ResourceItem::ResourceItem(std::string_view aFileName, std::string aPath, Type aType, std::string aObjectType)
    : name(aFileName), path(std::move(aPath)), type(aType), objectTypeName(std::move(aObjectType)) {
    // Only the last dot splits: "ring.big.json" becomes "ring.big" and "json". Without a dot the
    // extension stays empty.
    if (const std::size_t dot = aFileName.rfind('.'); dot != aFileName.npos && dot > 0) {
        name = aFileName.substr(0, dot);
        ext = aFileName.substr(dot + 1);
    }
}

std::string ResourceItem::ResourcesPath() const { return path.empty() ? name : path + "/" + name; }

// Goes down one name at a time and checks the type only at the last. "Items/" finds the same as
// "Items", while a path that begins with a slash is looked up whole, as one name.
Ref<ResourceItem> ResourceItem::GetChild(std::string_view aPath, Type aResourceType) const {
    std::string_view rest;
    if (const std::size_t slash = aPath.find('/'); slash != aPath.npos && slash > 0) {
        rest = aPath.substr(slash + 1);
        aPath = aPath.substr(0, slash);
    }
    const auto found = childs.find(aPath);
    if (found == childs.end()) return nullptr;
    if (!rest.empty()) return found->second->GetChild(rest, aResourceType);
    return aResourceType == Type::Any || aResourceType == found->second->type ? found->second : nullptr;
}

std::vector<Ref<ResourceItem>> ResourceItem::GetChilds(std::string_view aName, Type aResourceType, bool aSearchSubFolders, const ClassInfo* aAssetType) const {
    std::vector<Ref<ResourceItem>> found;
    for (const auto& [childName, child] : childs) {
        if ((aResourceType != Type::Any && aResourceType != child->type) || (!aName.empty() && aName != childName)) continue;
        const ClassInfo* itsClass = child->ObjectType();
        if (!aAssetType || (itsClass && itsClass->Is(*aAssetType))) found.push_back(child);
    }
    // Folders that did not pass the filter are searched all the same, or the assets in them would
    // be missed. Each branch is finished before the next: "a/x/ring" comes before "b/ring".
    if (aSearchSubFolders)
        for (const auto& [childName, child] : childs)
            for (const Ref<ResourceItem>& below : child->GetChilds(aName, aResourceType, true, aAssetType)) found.push_back(below);
    return found;
}

// ---- All of them

ClassWide<Ref<ResourceDB>> ResourceDB::instance;

// The root is not one of the items, so FolderCount() leaves it out.
ResourceDB::ResourceDB() : root(New<ResourceItem>("", "", ResourceItem::Type::Folder, "")) {}

void ResourceDB::Filled() {
    root->childs.clear();
    for (const Ref<ResourceItem>& item : items) {
        const Ref<ResourceItem> folder = item->path.empty() ? root : root->GetChild(item->path, ResourceItem::Type::Folder);
        item->parent = folder.OrNull();
        // This is done at the item's own turn, before its contents are added, since they come
        // later in the list.
        item->childs.clear();
        // The first item of a name keeps the place; a later one stays in the list, but no search
        // through the tree finds it.
        if (folder) folder->childs.try_emplace(item->name, item);
    }
}

static int CountOf(const List<Ref<ResourceItem>>& items, ResourceItem::Type type) {
    int count = 0;
    for (const Ref<ResourceItem>& item : items) count += item->type == type;
    return count;
}
int ResourceDB::FileCount() const { return CountOf(items, ResourceItem::Type::Asset); }
int ResourceDB::FolderCount() const { return CountOf(items, ResourceItem::Type::Folder); }

ResourceDB& ResourceDB::Instance() {
    if (!*instance) instance = Content::Load<ResourceDB>("ResourceDB");
    // An empty index stands in when loading gives nothing, so that there is something to refer to.
    if (!*instance) instance = New<ResourceDB>();
    return **instance;
}

Ref<ResourceItem> ResourceDB::GetFolder(std::string_view aPath) { return Instance().root->GetChild(aPath, ResourceItem::Type::Folder); }
std::vector<Ref<ResourceItem>> ResourceDB::GetAllAssets(std::string_view aName, const ClassInfo* aAssetType) {
    return Instance().root->GetChilds(aName, ResourceItem::Type::Asset, true, aAssetType);
}
Ref<ResourceItem> ResourceDB::GetAsset(std::string_view aName, const ClassInfo* aAssetType) {
    const auto all = GetAllAssets(aName, aAssetType);
    return all.empty() ? nullptr : all[0];
}
std::string ResourceDB::ConvertPath(std::string aPath) {
    std::ranges::replace(aPath, '\\', '/');
    return aPath;
}

// ---- The index is what the content folder holds at the moment, so that it can never be out of date.

namespace {

struct Source { const char* folder; const char* extension; const char* type; };
constexpr Source sources[] = {
    {"templates", ".json", "Object"},
    {"sprites",   ".png",  "Sprite"},
    {"sounds",    ".ogg",  "Clip"},
    {"data",      ".json", ""},
};

class Index {
public:
    Ref<Record> Make() {
        for (const Source& source : sources)
            for (const std::string& path : Content::Paths(source.folder)) {
                const std::size_t slash = path.rfind('/');
                const std::string folder = slash == path.npos ? "" : path.substr(0, slash);
                AddFolder(folder);
                // The extension is put back so that the constructor splits there and not at a dot
                // within the name. Without a slash, npos + 1 wraps to 0 and the whole path is the
                // name.
                Add(path.substr(slash + 1) + source.extension, folder, ResourceItem::Type::Asset, source.type);
            }
        index_->Filled();
        return index_;
    }

private:
    void AddFolder(const std::string& path) {
        if (path.empty() || !folders_.insert(path).second) return;
        const std::size_t slash = path.rfind('/');
        const std::string outer = slash == path.npos ? "" : path.substr(0, slash);
        // Outer folders go first: "Prefabs/Items" adds "Prefabs", then itself.
        AddFolder(outer);
        const Ref<ResourceItem> folder = New<ResourceItem>("", outer, ResourceItem::Type::Folder, "");
        // Set afterwards, since the constructor would cut a folder's name at a dot.
        folder->name = path.substr(slash + 1);
        index_->items.Add(folder);
    }
    void Add(const std::string& file, const std::string& folder, ResourceItem::Type type, const char* kind) { index_->items.Add(New<ResourceItem>(file, folder, type, kind)); }

    Ref<ResourceDB> index_ = New<ResourceDB>();
    std::set<std::string> folders_;
};

} // namespace

static const AssetKind kind{&ResourceDB::StaticInfo, "data", ".json", [](const std::string& path) -> Ref<Record> { return path == "ResourceDB" ? Index().Make() : nullptr; }};
