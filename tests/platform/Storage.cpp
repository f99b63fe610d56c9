/*
 * Makes writing fail on purpose and checks that files and preferences come through whole, then
 * tries the ordinary paths. FullDisk and NoRight bring a failure about for as long as they live,
 * so the braces around them decide which calls are hit. Several tests compare the whole content of
 * the data folder, which must therefore be empty when they begin. Preferences are changed in
 * memory, reach the disk with Flush, and are read anew after Forget; that pair is how the tests
 * see what was really saved.
 */
#include "platform/Files.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include <csignal>
#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

namespace {

// While it lives, no file can grow beyond so many bytes, as on a full disk.
struct FullDisk {
    explicit FullDisk(rlim_t bytes) {
        getrlimit(RLIMIT_FSIZE, &before);
        // Lowers only the soft limit. The hard one stays, or a process without special rights
        // could not raise the limit again.
        const rlimit small{bytes, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~FullDisk() {
        // The limit goes first and the handler after it, so that no write meets the limit with the
        // signal active again.
        setrlimit(RLIMIT_FSIZE, &before);
        std::signal(SIGXFSZ, handler);
    }
    rlimit before;
    // Set before the constructor's body lowers the limit. By default the signal ends the process;
    // ignored, it lets the write fail with an error that the code under test can report.
    void (*handler)(int) = std::signal(SIGXFSZ, SIG_IGN);
};

// While it lives, the folder takes no changes. Root may write anywhere, so it becomes somebody else meanwhile.
struct NoRight {
    explicit NoRight(const Files::Path& folder) : folder(folder) {
        // Must come before the change of user, who would not be allowed to do it. Without root,
        // the missing write permission binds the owner just as well.
        std::filesystem::permissions(folder, std::filesystem::perms(0555));
        if (user == 0) EXPECT_EQ(seteuid(65534), 0);
    }
    ~NoRight() {
        // Becomes root again before touching the folder, the reverse of the constructor. Only the
        // effective user was changed, which is what makes the way back possible.
        if (user == 0) EXPECT_EQ(seteuid(0), 0);
        std::filesystem::permissions(folder, std::filesystem::perms(0755));
    }
    // Taken before the constructor's body runs, so it is the user from before the change.
    const uid_t user = geteuid();
    const Files::Path folder;
};

} // namespace

TEST(Files, AFailedWriteLeavesTheOldFileWhole) {
    const Files::Path folder = Files::DataFolder(), save = folder / "SAVEGAME1.xml";
    const std::string old(5000, 'o'), fresh(50000, 'n');
    ASSERT_TRUE(Files::Write(save, old));
    {
        // The old 5000 bytes fit under this limit, the fresh 50000 do not.
        FullDisk disk(20000);
        EXPECT_THAT(Files::Write(save, fresh).whyNot, HasSubstr("SAVEGAME1.xml: "));
        // A folder cannot be copied as a file, and the failure must not cost the target its
        // content.
        EXPECT_FALSE(Files::Copy(folder, save));
    }
    {
        NoRight to(folder);
        EXPECT_THAT(Files::Write(save, fresh).whyNot, HasSubstr("denied"));
        // Deleting needs the right to change the folder, not the file.
        EXPECT_FALSE(Files::Delete(save));
    }
    EXPECT_EQ(Files::Read(save).bytes, old);
    // The failed writes must not leave half a file beside the save either.
    EXPECT_THAT(Files::List(folder), ElementsAre("SAVEGAME1.xml"));
    EXPECT_TRUE(Files::Write(save, fresh));
    EXPECT_EQ(Files::Read(save).bytes, fresh);
    EXPECT_THAT(Files::List(folder), ElementsAre("SAVEGAME1.xml"));
}

TEST(Files, CopyMoveAndDeleteReplaceWhatIsThere) {
    const Files::Path folder = Files::DataFolder(), a = folder / "a", b = folder / "b", deep = folder / "maps/deep";
    EXPECT_TRUE(Files::Append(a, "one"));
    // The length is given because a plain literal would end at the zero byte. Together with "one"
    // that makes 7 bytes.
    EXPECT_TRUE(Files::Append(a, std::string_view("\0two", 4)));
    EXPECT_TRUE(Files::Write(b, "old"));
    EXPECT_TRUE(Files::Copy(a, b));
    EXPECT_EQ(Files::Read(b).bytes, std::string_view("one\0two", 7));
    EXPECT_TRUE(Files::Write(a, ""));
    EXPECT_TRUE(Files::Move(a, b));
    EXPECT_FALSE(Files::Exists(a));
    // A result is true when the reading worked, even if the file is empty; the bytes alone could
    // not tell that from a failure.
    EXPECT_TRUE(Files::Read(b));
    EXPECT_EQ(Files::Read(b).bytes, "");
    EXPECT_FALSE(Files::Copy(a, b));
    EXPECT_FALSE(Files::Move(a, b));
    EXPECT_TRUE(Files::Exists(b));
    EXPECT_TRUE(Files::Delete(b));
    // Deleting what is not there counts as done, and so does making a folder that exists.
    EXPECT_TRUE(Files::Delete(b));
    EXPECT_TRUE(Files::MakeFolder(deep));
    EXPECT_TRUE(Files::MakeFolder(deep));
    EXPECT_FALSE(Files::Read(deep));
    EXPECT_THAT(Files::List(folder), ElementsAre("maps"));
    EXPECT_THAT(Files::List(folder / "none"), IsEmpty());
}

TEST(Files, ANewFileLeavesTheOldOneAsItsBackup) {
    const Files::Path folder = Files::DataFolder(), save = folder / "save", backup = folder / "backup", elsewhere = folder / "maps/save";
    Files::MakeFolder(elsewhere.parent_path());
    Files::Write(elsewhere, "1");
    std::filesystem::create_symlink("maps/save", save);
    // Each write hands the former content to the backup: after "2" the backup holds "1", after "3"
    // it holds "2".
    for (const char* game : {"2", "3"}) EXPECT_TRUE(Files::Write(save, game, backup));
    EXPECT_TRUE(std::filesystem::is_symlink(save)) << "whoever keeps it elsewhere goes on doing so";
    EXPECT_EQ(Files::Read(elsewhere).bytes, "3");
    EXPECT_EQ(Files::Read(backup).bytes, "2");
    {
        FullDisk disk(20000);
        // A failed write must leave the backup alone too; otherwise the older game would be lost
        // for nothing.
        EXPECT_FALSE(Files::Write(save, std::string(50000, 'n'), backup));
    }
    EXPECT_EQ(Files::Read(backup).bytes, "2");
    EXPECT_TRUE(Files::Exchange(save, backup));
    // Swapped, save holds "2" and backup "3", which read one after the other give "23".
    EXPECT_EQ(Files::Read(save).bytes + Files::Read(backup).bytes, "23");
    EXPECT_FALSE(Files::Exchange(save, folder / "none"));
    EXPECT_EQ(Files::Read(save).bytes, "2");
}

TEST(Files, WhoCannotMakeTheFolderSaysWhy) {
    const Files::Path folder = Files::DataFolder();
    // Write makes the missing folder itself. The same step fails below, once the data folder takes
    // no changes.
    EXPECT_TRUE(Files::Write(folder / "new" / "SAVEGAME1.xml", "game"));
    NoRight to(folder);
    EXPECT_THAT(Files::Write(folder / "other" / "SAVEGAME1.xml", "game").whyNot, HasSubstr("denied"));
}

TEST(Files, WorkIsDoneInItsOrder) {
    const Files::Path file = Files::DataFolder() / "log";
    for (const char* letter : {"a", "b", "c", "d"}) Files::Later([=] { return Files::Append(file, letter); });
    // What a piece of work throws does not escape from the queue; it arrives as the reason in its
    // result.
    const Files::Work failing = Files::Later([]() -> Files::Result { throw std::runtime_error("no room"); });
    Files::FinishWork();
    EXPECT_EQ(Files::Read(file).bytes, "abcd");
    ASSERT_TRUE(Files::IsDone(failing));
    EXPECT_EQ(failing.get().whyNot, "no room");
}

TEST(Files, OnlyTheDeadLeaveUnfinishedFiles) {
    const Files::Path folder = Files::DataFolder();
    const pid_t dead = fork();
    // Leaves at once, without running the end of the test program a second time in the child.
    if (dead == 0) _exit(0);
    // Only after this wait is the number free, so that it names no running process.
    waitpid(dead, nullptr, 0);
    // The writer's process number stands in the name, which tells a file left behind by a dead
    // process from one still being written.
    const auto halfOf = [](pid_t writer) { return "SAVEGAME2.xml." + std::to_string(writer) + "-1.new"; };
    const std::string lost = halfOf(dead), inWork = halfOf(getpid());
    for (const std::string& name : {lost, inWork, std::string("mine.new"), std::string(".new")}) Files::Write(folder / name, "x");
    Files::DeleteUnfinished(folder);
    // The half file of this living process stays, and so do two names that only end alike.
    // Capitals sort before small letters.
    EXPECT_THAT(Files::List(folder), ElementsAre(".new", inWork, "mine.new"));
}

TEST(Files, WhatCannotBeOursIsNotReadWhole) {
    const Files::Path file = Files::DataFolder() / "SAVEGAME1.xml";
    ASSERT_TRUE(Files::Write(file, "game"));
    std::filesystem::resize_file(file, 4ull << 30);         // takes no room on the disk
    EXPECT_THAT(Files::Read(file).whyNot, HasSubstr("too large"));
}

TEST(Files, NamesFromOutsideStayInsideTheFolder) {
    // Two dots at the front do no harm as long as they are not the whole name.
    for (const std::string name : {"SAVEGAME1.xml", "Ärger .png", "..x"}) EXPECT_EQ(Files::Inside("/data", name), "/data/" + name);
    for (const std::string name : {"", ".", "..", "../x", "/etc/passwd", "a\\b", "C:x", "a\nb"})
        EXPECT_EQ(Files::Inside("/data", name), "") << name;
    // System calls end a path at a zero byte, so the name checked would not be the name opened.
    EXPECT_EQ(Files::Inside("/data", std::string_view("a\0b", 3)), "");
    EXPECT_EQ(Files::Inside("/data", std::string(300, 'a')), "");
}

TEST(Files, AFileIsReadyWhenNobodyWritesIt) {
    const Files::Path picture = Files::DataFolder() / "picture.png";
    EXPECT_FALSE(Files::IsReady(picture));
    ASSERT_TRUE(Files::Write(picture, "PNG"));
    const int writer = open(picture.c_str(), O_WRONLY);
    flock(writer, LOCK_EX);
    // A flock belongs to the opened file and not to the process, so a lock taken here also holds
    // against another opening in the same process.
    EXPECT_FALSE(Files::IsReady(picture));
    close(writer);
    EXPECT_TRUE(Files::IsReady(picture));

    // The second path goes below a file as if that were a folder, so its reading has to fail.
    Files::Reading reading(picture), failing(picture / "none");
    EXPECT_EQ(reading.Take().bytes, "PNG");
    EXPECT_TRUE(reading.IsDone());
    EXPECT_FALSE(failing.Take());
}

TEST(Preferences, ComeBackAsTheyWereWritten) {
    Preferences::SetInt("FrameRate", 120);
    Preferences::SetFloat("AutoSave", 1);
    Preferences::SetFloat("MusicVolume", 0.1f);
    Preferences::SetText("Save3", "");
    Preferences::SetText("Language", "日本 \"\xff");
    Preferences::SetText("upKey", "W");
    Preferences::Delete("upKey");
    EXPECT_TRUE(Preferences::Flush());
    // The shortest text that gives the same float again, not the long row of figures that 0.1f has
    // as a double.
    EXPECT_THAT(Files::Read(Files::DataFolder() / "preferences.json").bytes, HasSubstr("\"MusicVolume\": 0.1,\n"));
    Preferences::SetInt("FrameRate", 30);
    // Drops the 30, which was never flushed, so 120 is read from the file below.
    Preferences::Forget();

    EXPECT_EQ(Preferences::GetInt("FrameRate"), 120);
    EXPECT_EQ(Preferences::GetFloat("AutoSave"), 1);
    EXPECT_EQ(Preferences::GetFloat("MusicVolume"), 0.1f);
    EXPECT_TRUE(Preferences::Has("Save3"));
    EXPECT_EQ(Preferences::GetText("Save3", "none"), "");
    // The byte that is no valid UTF-8 comes back as the replacement sign; the rest of the text is
    // kept.
    EXPECT_EQ(Preferences::GetText("Language"), "日本 \"\uFFFD");
    EXPECT_FALSE(Preferences::Has("upKey"));
    EXPECT_EQ(Preferences::GetFloat("upKey"), 0);
    EXPECT_EQ(Preferences::GetText("upKey"), "");
    // A text asked for as a number gives the caller's default.
    EXPECT_EQ(Preferences::GetInt("Language", 7), 7);
}

TEST(Preferences, ABrokenFileIsPutAside) {
    const Files::Path file = Files::DataFolder() / "preferences.json";
    // Cut off, a list instead of an object, a number too large for a float, and nothing at all.
    // One bad value condemns the whole file.
    for (const std::string broken : {"{\"AutoSave\": 1, \"Lang", "[1, 2]", "{\"AutoSave\": 1e99}", ""}) {
        SCOPED_TRACE(broken);
        ASSERT_TRUE(Files::Write(file, broken));
        Preferences::Forget();
        Log::Collector log;
        // The first question after Forget reads the file, and that is when it is moved aside and
        // the warning given.
        EXPECT_FALSE(Preferences::Has("AutoSave"));
        EXPECT_EQ(log.warnings.size(), 1u);
        EXPECT_EQ(Files::Read(Files::DataFolder() / "preferences.broken.json").bytes, broken);
        EXPECT_FALSE(Files::Exists(file));
    }
}

TEST(Preferences, OfTwoGamesKeepWhatEachHasChanged) {
    const Files::Path file = Files::DataFolder() / "preferences.json";
    Preferences::SetText("Save1", "mine");
    Preferences::SetInt("FrameRate", 60);
    ASSERT_TRUE(Preferences::Flush());
    // Stands for a second game that writes between two flushes of this one.
    ASSERT_TRUE(Files::Write(file, R"({"Save1": "mine", "Save2": "theirs", "FrameRate": 30})"));
    Preferences::SetText("Save1", "mine again");
    ASSERT_TRUE(Preferences::Flush());
    Preferences::Forget();
    EXPECT_EQ(Preferences::GetText("Save1"), "mine again");
    EXPECT_EQ(Preferences::GetText("Save2"), "theirs");
    // Only Save1 was changed since the last flush. The 60 had been saved already, so the other
    // game's 30 stays.
    EXPECT_EQ(Preferences::GetInt("FrameRate"), 30);
}

TEST(Preferences, OfGamesThatWriteInTheSameMomentAreAllKept) {
    constexpr int games = 3, changes = 30;
    const auto key = [](int game, int change) { return std::to_string(game) + "/" + std::to_string(change); };
    std::vector<pid_t> running;
    for (int game = 0; game < games; ++game) {
        running.push_back(fork());
        if (running.back() != 0) continue;
        for (int change = 0; change < changes; ++change) {
            Preferences::SetInt(key(game, change), 1);
            // Each flush has to read, merge and write without another game in between, or one of
            // the 90 keys would be lost.
            Preferences::Flush();
        }
        _exit(0);
    }
    for (const pid_t game : running) waitpid(game, nullptr, 0);
    Preferences::Forget();
    for (int game = 0; game < games; ++game) for (int change = 0; change < changes; ++change) EXPECT_TRUE(Preferences::Has(key(game, change))) << key(game, change);
}

TEST(Preferences, WhatCouldNotBeSavedWaitsForTheNextTime) {
    Preferences::SetInt("ZoomRate", 2);
    {
        NoRight to(Files::DataFolder());
        Log::Collector log;
        EXPECT_FALSE(Preferences::Flush());
        EXPECT_EQ(log.warnings.size(), 1u);
    }
    // Nothing is set again here: the failed flush must have kept the change as unsaved.
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Forget();
    EXPECT_EQ(Preferences::GetInt("ZoomRate"), 2);
}
