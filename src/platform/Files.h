#pragma once
#include <chrono>
#include <filesystem>
#include <functional>
#include <future>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Files of the player: saved games with their pictures, and preferences. A full disk or a missing right is an ordinary
// result here, never an exception.
namespace Files {

using Path = std::filesystem::path;

// Done, or the reason why not, with the file's name: "SAVEGAME1.xml: No space left on device".
struct Result {
    std::string whyNot;
    explicit operator bool() const { return whyNot.empty(); }
};
struct Contents : Result { std::string bytes; };

// Where the player's files are: $TESSARINE_DATA, else "tessarine" in $XDG_DATA_HOME or ~/.local/share. It is made when asked for.
const Path& DataFolder();
void UseDataFolder(Path folder);                        // another place, by an option of the command line or in tests

// The file of that name in the folder; empty for a name that could lead elsewhere or that no system takes. For names from
// outside: saved games, other machines, the keyboard.
Path Inside(const Path& folder, std::string_view name);

bool Exists(const Path& file);
bool IsNewer(const Path& one, const Path& other);       // written later; both are there
void MakeNewer(const Path& one, const Path& other);     // if it is not, though the clock was set back: it gets a later date
std::vector<std::string> List(const Path& folder);      // the names in it, sorted; none if there is no such folder
Result MakeFolder(const Path& folder);                  // with those above it; an existing one is fine

Contents Read(const Path& file);
// Replaces the whole file at once: whatever happens meanwhile, a crash included, there is either the old one or the new one.
// With a backup, the old one is found there afterwards; if writing fails, both are as they were. The folder is made if need be.
Result Write(const Path& file, std::string_view bytes, const Path& backup = {});
Result Append(const Path& file, std::string_view text); // makes the file if need be
Result Copy(const Path& from, const Path& to);          // replaces like Write
Result Move(const Path& from, const Path& to);          // replaces what is there
Result Exchange(const Path& one, const Path& other);    // both are there, and each gets the other's name
Result Delete(const Path& file);                        // a missing one is fine
void DeleteUnfinished(const Path& folder);              // what games left there that ended while they wrote

// For what is read, changed and written back: as long as this lives, other games that do the same in that folder wait. It ends with
// the process, however that ends; and nobody waits for ever for a game that stands still.
class Turn {
public:
    explicit Turn(const Path& folder);
    ~Turn();
    Turn(const Turn&) = delete;
private:
    int folder_;
};

// Whether nobody else is writing it, and it can be read and written. A missing file is not ready.
bool IsReady(const Path& file);

// Does work on files while the game goes on: one job after the other, in the order given. When the game ends, all of it is done first.
using Work = std::shared_future<Result>;
Work Later(std::function<Result()> job);
inline bool IsDone(const Work& work) { return work.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
void FinishWork();                                      // waits for all that was given so far

// Reads a file while the game goes on:
//
//     Files::Reading picture(file);
//     co_await Until([=] { return picture.IsDone(); });
//     Show(picture.Take());
class Reading {
public:
    explicit Reading(Path file);
    bool IsDone() const;
    Contents Take() const;                              // once; waits if it is not done yet
private:
    struct State;
    std::shared_ptr<State> state_;
};

} // namespace Files
