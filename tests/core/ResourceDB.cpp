/*
 * Checks the index that finds folders and assets by path, name and type. The first test asks the
 * game's own content; the second fills an index by hand, where the order of the entries decides
 * what ends up in the tree.
 */
#include "core/ResourceDB.h"
#include "platform/Sprite.h"
#include "tests/Stage.h"

namespace {

using Type = ResourceItem::Type;

TEST(ResourceDB, TellsWhatTheFoldersOfTheGameHold) {
    Stage stage;
    Content::Open(contentFolder);
    const Ref<ResourceItem> gems = ResourceDB::GetFolder("Prefabs/Items/Gem");
    ASSERT_TRUE(gems);
    EXPECT_EQ(gems->childs.size(), 5u);
    EXPECT_EQ(gems->GetChild("ruby_1-1", Type::Asset)->ResourcesPath(), "Prefabs/Items/Gem/ruby_1-1");
    // Paths must match exactly: a leading slash, a missing folder on the way, an asset in place of
    // a folder or a small first letter all give null.
    for (const char* path : {"", "/Prefabs", "Prefabs/Nothing/Gem", "Prefabs/Items/Gem/ruby_1-1", "prefabs"}) EXPECT_FALSE(ResourceDB::GetFolder(path)) << path;
    EXPECT_TRUE(ResourceDB::GetAsset("chest", &Sprite::StaticInfo()));
    EXPECT_FALSE(ResourceDB::GetAsset("ruby_1-1", &Sprite::StaticInfo())) << "a template";
}

TEST(ResourceDB, FoldersStandBeforeWhatTheyHold) {
    ResourceDB index;
    const auto add = [&](const char* file, const char* folder, Type type) { index.items.Add(New<ResourceItem>(file, folder, type, "")); };
    // Listed before its folder b, so it finds no parent.
    add("late.png", "b", Type::Asset);
    add("b", "", Type::Folder);
    add("a.x.png", "", Type::Asset);
    add(".hidden", "b", Type::Asset);
    add("c", "b", Type::Folder);
    add("deep.png", "b/c", Type::Asset);
    // Shares the name c with the folder added earlier under b, and so loses its place.
    add("c.png", "b", Type::Asset);
    index.Filled();
    const auto found = [&](Type type, bool deep) {
        std::string names;
        for (const Ref<ResourceItem>& item : index.root->GetChilds("", type, deep)) names += item->name + " ";
        return names;
    };
    EXPECT_EQ(found(Type::Any, false), "a.x b ");
    EXPECT_EQ(found(Type::Any, true), "a.x b .hidden c deep ") << "the first of a name counts; what came before its folder is left out";
    // The type filters what is returned, not where the search goes, so deep is found inside a
    // folder that isn't listed itself.
    EXPECT_EQ(found(Type::Asset, true), "a.x .hidden deep ");
    // Only the last dot separates the ending, and a dot at the very start separates nothing.
    EXPECT_EQ(index.items[2]->ext, "png");
    EXPECT_EQ(index.items[3]->ext, "");
}

} // namespace
