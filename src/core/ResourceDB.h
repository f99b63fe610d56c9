#pragma once
#include "platform/Content.h"
#include "platform/World.h"
#include <map>

// A folder or a file of the game's content.
class ResourceItem : public Record {
    DESCRIBED(ResourceItem)
    enum class Type { Unknown, Any = 0, Folder, Asset };

    ResourceItem() = default;
    // The extension is what follows the last dot, unless the name begins with it.
    ResourceItem(std::string_view aFileName, std::string aPath, Type aType, std::string aObjectType);

    FIELD(std::string, name);
    FIELD(std::string, ext);
    FIELD(std::string, path);               // of the folder that holds it; empty at the top
    FIELD(Type, type);
    FIELD(std::string, objectTypeName);
    ResourceItem* parent = nullptr;
    std::map<std::string, Ref<ResourceItem>, std::less<>> childs;

    const ClassInfo* ObjectType() const { return ClassInfo::Named(objectTypeName); }       // null where it has no described class
    std::string ResourcesPath() const;                                                      // by which it is loaded
    template <class T> Ref<T> Load() const { return Content::Load<T>(ResourcesPath()); }

    // "Prefabs/Items/Ring", from here on down. None if there is nothing of that type.
    Ref<ResourceItem> GetChild(std::string_view aPath, Type aResourceType) const;
    // What is in this folder, then what is in the folders below it. An empty name, Type::Any and no class let everything pass.
    std::vector<Ref<ResourceItem>> GetChilds(std::string_view aName, Type aResourceType, bool aSearchSubFolders, const ClassInfo* aAssetType = nullptr) const;
};

// Tells what the folders of the game's content hold, without loading any of it.
class ResourceDB : public Asset {
    DESCRIBED(ResourceDB, Asset)
    FIELD(List<Ref<ResourceItem>>, items, newList);     // each folder before what it holds
    Ref<ResourceItem> root;

    ResourceDB();
    void Filled() override;                 // makes the tree out of the items; what comes before its folder is left out


    static ResourceDB& Instance();
    static Ref<ResourceItem> GetFolder(std::string_view aPath);
    static std::vector<Ref<ResourceItem>> GetAllAssets(std::string_view aName, const ClassInfo* aAssetType = nullptr);
    static Ref<ResourceItem> GetAsset(std::string_view aName, const ClassInfo* aAssetType = nullptr);      // the first of them

    // Nobody asks for these.
    static std::string ConvertPath(std::string aPath);                                                      // "a\b" is "a/b"
    int FolderCount() const;
    int FileCount() const;

private:
    static ClassWide<Ref<ResourceDB>> instance;
};
