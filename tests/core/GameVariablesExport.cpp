/*
 * Exports a conversation or a note to a text file in the Dialogues folder and compares the whole
 * file with the expected text. The talk is built from named nodes whose options are joined to
 * further nodes, and the export follows these links.
 */
#include "platform/Files.h"
#include "platform/Label.h"
#include "rules/ItemBase.h"
#include "tests/Game.h"
#include "tests/story/Talk.h"

namespace {

struct Export : testing::Test {
    Game game;
    EntityStats& speaker = game.AddHero("Kara of the Fens");

    static std::string Written(const std::string& file) { return Files::Read(Files::DataFolder() / "Dialogues" / file).bytes; }
};

TEST_F(Export, TellsATalkWithItsBranchesAndTopics) {
    Talk talk;
    talk.Say("greeting", {"Well met.", "Sit down."}, {"Who are you?"}).Say("kara", {"Kara."}, {"And why?", "Never mind."}).Say("why", {"Who asks?"});
    talk.Say("topics", {"unheard"}, {"moons"}).Say("moons", {"Three of them."});
    talk.Join("greeting.options 0", "kara").Join("kara.options 0", "why").Join("topics.options 0", "moons");
    talk.Open("greeting", "topics");

    game.variables.OutPutCharacterSpeechToFile(speaker, nullptr, nullptr, talk.graph);
    // The file takes only the first word of the speaker's name. The layout changes with depth: the
    // opening texts, then an option with its answer, then NodeName2. "Never mind.", which leads
    // nowhere, is left out, and so is the topic node's own text.
    EXPECT_EQ(Written("Kara.txt"),
        "\n\nText: \n\"   Well met.\"\nText: \n\"   Sit down.\"\n"
        "\nNodeName: Who are you?\n\n-   Kara.\n"
        "\nNodeName2: \nText2: \n\"   Who asks?\"\n"
        "\nNodeName: moons\n\n-   Three of them.\n\n");

    talk.Say("silence").Open("silence");
    game.variables.OutPutCharacterSpeechToFile(speaker, nullptr, nullptr, talk.graph);
    EXPECT_EQ(Written("Kara.txt"), "\n\n\n") << "the older file is gone";
}

TEST_F(Export, KeepsNotesInTheirFolderWhateverTheirNames) {
    Label& text = game.Add<Label>();
    text.text = "Dig at noon.";
    const Ref<ItemBase> note = New<ItemBase>();
    // Each point, slash, colon and backslash becomes an underscore, so "../../" turns into six of
    // them and the name cannot lead out of the folder.
    note->identifiedName = "../../A note: \\ torn";
    game.variables.OutPutCharacterSpeechToFile(nullptr, note, text, nullptr);
    EXPECT_EQ(Written("Item - ______A note_ _ torn.txt"), "\n\nDig at noon.\n");
}

} // namespace
