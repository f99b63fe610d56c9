#include "tests/Stage.h"
#include "platform/Content.h"
#include "platform/Files.h"
#include <nlohmann/json.hpp>

// Everything that players may meet can be read without a mistake: each is named with its file and place.
TEST(AllContent, HasNoMistakes) {
    Stage stage;
    Content::Open(contentFolder);
    Content::Complaints();
    for (const std::string& path : Content::Paths("data")) {
        const auto data = nlohmann::json::parse(Files::Read(*Content::FileOf("data", path)).bytes, nullptr, false, true);
        ASSERT_FALSE(data.is_discarded()) << path;
        if (const ClassInfo* info = ClassInfo::Named(data.value("class", ""))) EXPECT_TRUE(describing::LoadAsset(*info, path)) << path;
    }
    Content::Templates("");
    for (const std::string& scene : Content::SceneNames()) World::Apart([&] { Content::BuildScene(scene); });
    for (const std::string& mistake : Content::Complaints()) ADD_FAILURE() << mistake;
}
