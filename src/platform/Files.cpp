#include "platform/Files.h"
#include <algorithm>
#include <atomic>
#include <cerrno>
#include <charconv>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <system_error>
#include <thread>
#include <unistd.h>

using Files::Path, Files::Result, Files::Contents;

// ---- The folder

static Path& ChosenFolder() {
    static Path& folder = *new Path;
    return folder;
}

static Path FromEnvironment(const char* variable) {
    const char* value = std::getenv(variable);
    return value ? Path(value) : Path();
}

static Path Home() {
    if (const Path home = FromEnvironment("HOME"); home.is_absolute()) return home;
    const passwd* user = getpwuid(getuid());
    return user && user->pw_dir ? user->pw_dir : "/tmp";
}

static Path UsualFolder() {
    if (const Path own = FromEnvironment("TESSARINE_DATA"); !own.empty()) return std::filesystem::absolute(own);
    const Path shared = FromEnvironment("XDG_DATA_HOME");       // a relative one does not count, says the desktop's standard
    return (shared.is_absolute() ? shared : Home() / ".local/share") / "tessarine";
}

const Path& Files::DataFolder() {
    Path& folder = ChosenFolder();
    if (folder.empty()) folder = UsualFolder();
    MakeFolder(folder);                                         // if it cannot be made, the first Write says why
    return folder;
}

void Files::UseDataFolder(Path folder) { ChosenFolder() = std::filesystem::absolute(folder); }

Path Files::Inside(const Path& folder, std::string_view name) {
    const auto leadsAway = [](unsigned char c) { return c < ' ' || c == 127 || c == '/' || c == '\\' || c == ':'; };
    if (name.empty() || name.size() > 200 || name == "." || name == ".." || std::ranges::any_of(name, leadsAway)) return {};
    return folder / name;
}

// ---- Small things

static Result Failed(const Path& file, const std::error_code& error) { return {file.filename().string() + ": " + error.message()}; }
static Result Failed(const Path& file) { return Failed(file, {errno, std::generic_category()}); }
static Result Outcome(const Path& file, const std::error_code& error) { return error ? Failed(file, error) : Result(); }

bool Files::Exists(const Path& file) {
    std::error_code error;
    return std::filesystem::exists(file, error);
}

bool Files::IsNewer(const Path& one, const Path& other) {
    std::error_code error;
    return std::filesystem::last_write_time(one, error) > std::filesystem::last_write_time(other, error);
}

void Files::MakeNewer(const Path& one, const Path& other) {
    constexpr std::chrono::seconds least{2};                    // some disks know no finer dates
    std::error_code error;
    if (const auto date = std::filesystem::last_write_time(other, error); !error && !IsNewer(one, other)) std::filesystem::last_write_time(one, date + least, error);
}

std::vector<std::string> Files::List(const Path& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (std::filesystem::directory_iterator it(folder, error), end; !error && it != end; it.increment(error)) names.push_back(it->path().filename().string());
    std::ranges::sort(names);
    return names;
}

Result Files::MakeFolder(const Path& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    return Outcome(folder, error);
}

Result Files::Move(const Path& from, const Path& to) {
    std::error_code error;
    std::filesystem::rename(from, to, error);
    if (error != std::errc::cross_device_link) return Outcome(from, error);
    if (Result copied = Copy(from, to); !copied) return copied;
    return Delete(from);
}

Result Files::Delete(const Path& file) {
    std::error_code error;
    std::filesystem::remove(file, error);
    return Outcome(file, error);
}

// ---- Reading and writing

namespace {

// An open file that closes itself.
struct Open {
    Open(const Path& file, int how) : number(open(file.c_str(), how | O_CLOEXEC, 0666)) {}
    ~Open() { if (number >= 0) close(number); }
    explicit operator bool() const { return number >= 0; }

    bool Write(std::string_view bytes) const {
        while (!bytes.empty()) {
            const ssize_t written = write(number, bytes.data(), bytes.size());
            if (written < 0 && errno != EINTR) return false;
            if (written > 0) bytes.remove_prefix(std::size_t(written));
        }
        return true;
    }
    int number;
};

} // namespace

Contents Files::Read(const Path& file) {
    constexpr off_t most = 100 << 20;       // none of ours is nearly so large, and what is read must fit into memory
    struct stat about;
    // Opening a pipe would wait for its writer.
    const Open in(file, O_RDONLY | O_NONBLOCK);
    if (!in || fstat(in.number, &about) != 0) return {Failed(file)};
    if (!S_ISREG(about.st_mode)) return {Result{file.filename().string() + " is not a file"}};
    if (about.st_size > most) return {Result{file.filename().string() + " is too large"}};
    Contents contents;
    contents.bytes.resize(std::size_t(about.st_size));
    std::size_t done = 0;
    while (done < contents.bytes.size()) {
        const ssize_t got = read(in.number, contents.bytes.data() + done, contents.bytes.size() - done);
        if (got < 0 && errno != EINTR) return {Failed(file)};
        if (got == 0) break;
        if (got > 0) done += std::size_t(got);
    }
    contents.bytes.resize(done);
    return contents;
}

// ---- New files take the place of old ones

// Two running games, or two threads, must not write into the same new file. Its name tells who writes it: ".4711-3.new".
static Path Fresh(const Path& file) {
    static std::atomic<int> count = 0;
    return file.string() + "." + std::to_string(getpid()) + "-" + std::to_string(++count) + ".new";
}

// Whoever has put a link there wants the file it leads to.
static Path WhereItLeads(Path file) {
    std::error_code error;
    for (int i = 0; i < 16 && std::filesystem::is_symlink(file, error); ++i)
        file = file.parent_path() / std::filesystem::read_symlink(file, error);
    return file;
}

// The same bytes under a second name: nothing is copied where the disk can do that, and the first name is never without them.
static Result KeepAs(const Path& file, const Path& backup) {
    const Path fresh = Fresh(backup);
    if (link(file.c_str(), fresh.c_str()) != 0) return Files::Copy(file, backup);
    const Result result = rename(fresh.c_str(), backup.c_str()) == 0 ? Result() : Failed(backup);
    unlink(fresh.c_str());                  // it is still there if both names were the same file already
    return result;
}

Result Files::Write(const Path& name, std::string_view bytes, const Path& backup) {
    const Path file = WhereItLeads(name), fresh = Fresh(file);
    Result result = file.has_parent_path() ? MakeFolder(file.parent_path()) : Result();
    if (!result) return result;
    {
        const Open out(fresh, O_WRONLY | O_CREAT | O_TRUNC);
        if (!out) return Failed(file);
        // Only when the new bytes lie safely on the disk may they take the place of the old ones.
        if (!out.Write(bytes) || fsync(out.number) != 0) result = Failed(file);
    }
    if (result && !backup.empty() && Exists(file)) result = KeepAs(file, WhereItLeads(backup));
    if (result && rename(fresh.c_str(), file.c_str()) != 0) result = Failed(file);
    if (!result) {
        unlink(fresh.c_str());
        return result;
    }
    const Open folder(file.has_parent_path() ? file.parent_path() : ".", O_RDONLY | O_DIRECTORY);
    if (folder) fsync(folder.number);       // the exchange itself; where that is not possible, the system does it soon
    return result;
}

Result Files::Exchange(const Path& one, const Path& other) {
    for (const Path& file : {one, other})
        if (!Exists(file)) return Failed(file, std::make_error_code(std::errc::no_such_file_or_directory));
#ifdef RENAME_EXCHANGE
    if (renameat2(AT_FDCWD, one.c_str(), AT_FDCWD, other.c_str(), RENAME_EXCHANGE) == 0) return {};
#endif
    const Path aside = one.string() + ".aside";             // not every disk can do it at once
    if (const Result moved = Move(one, aside); !moved) return moved;
    if (const Result moved = Move(other, one); !moved) { Move(aside, one); return moved; }
    return Move(aside, other);
}

void Files::DeleteUnfinished(const Path& folder) {
    for (const std::string& name : List(folder)) {
        if (!name.ends_with(".new")) continue;
        const std::string_view writer = std::string_view(name).substr(name.rfind('.', name.size() - 5) + 1);
        int process = 0;
        const auto [end, error] = std::from_chars(writer.data(), writer.data() + writer.size(), process);
        if (error == std::errc() && *end == '-' && process > 0 && kill(process, 0) != 0 && errno == ESRCH) Delete(folder / name);
    }
}

Result Files::Append(const Path& file, std::string_view text) {
    const Open out(file, O_WRONLY | O_CREAT | O_APPEND);
    return out && out.Write(text) ? Result() : Failed(file);
}

Result Files::Copy(const Path& from, const Path& to) {
    const Contents contents = Read(from);
    return contents ? Write(to, contents.bytes) : Result(contents);
}

Files::Turn::Turn(const Path& folder) : folder_(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    for (int tries = 0; tries < 200 && folder_ >= 0 && flock(folder_, LOCK_EX | LOCK_NB) != 0; ++tries) std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

Files::Turn::~Turn() { if (folder_ >= 0) close(folder_); }

bool Files::IsReady(const Path& file) {
    const Open both(file, O_RDWR | O_NONBLOCK);
    return both && flock(both.number, LOCK_EX | LOCK_NB) == 0;
}

// ---- Beside the game

// The last job given; each waits for the one before it.
static Files::Work& LastWork() {
    static Files::Work& last = *new Files::Work;
    static const int atTheEnd = std::atexit(Files::FinishWork);
    static_cast<void>(atTheEnd);
    return last;
}

Files::Work Files::Later(std::function<Result()> job) {
    // Neither the former job nor what this one holds stays in memory longer than it must.
    return LastWork() = std::async(std::launch::async, [before = LastWork(), job = std::move(job)]() mutable {
        if (before.valid()) before.wait();
        before = {};
        try { return std::exchange(job, nullptr)(); } catch (const std::exception& error) { return Result{error.what()}; }
    }).share();
}

void Files::FinishWork() { if (LastWork().valid()) LastWork().wait(); }

struct Files::Reading::State {
    Contents contents;
    std::atomic<bool> isDone = false;
};

Files::Reading::Reading(Path file) : state_(std::make_shared<State>()) {
    std::thread([state = state_, file = std::move(file)] {
        state->contents = Read(file);
        state->isDone = true;
        state->isDone.notify_all();
    }).detach();
}

bool Files::Reading::IsDone() const { return state_->isDone; }

Contents Files::Reading::Take() const {
    state_->isDone.wait(false);
    return std::move(state_->contents);
}
