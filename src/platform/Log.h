#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct Vec2;
struct Vec3;

// What the game tells about itself, line by line. Warnings and errors always reach the terminal, ordinary lines when they
// were asked for: by ShowLines, or by the variable TESSARINE_LOG in the environment. For the main thread only.
//
//     Log::Line("Matched: ", skill.name, " at level ", skill.level);
//     Log::Line([&] { return "Route: " + Join(route); });
//
// Pieces are texts, numbers ("12", "0.5"), flags ("True") and points ("(3, 0.5)"). Of an ordinary line nothing is put
// together, and the function is not called, unless someone listens.
namespace Log {

enum class Level { Line, Warning, Error };

bool AreLinesHeard();
void ShowLines(bool onTerminal);
void Write(Level, const std::string& text);

// Hears every line as long as it lives, but none that it causes itself.
class Listener {
public:
    explicit Listener(std::function<void(Level, const std::string& text)> hear);
    ~Listener();
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

    struct Ear;
private:
    std::shared_ptr<Ear> ear_;
};

// For tests: keeps the lines while it lives, and keeps them from the terminal.
class Collector {
public:
    Collector();
    ~Collector();
    std::vector<std::string> lines, warnings, errors;
    int Count(std::string_view text) const;             // how many of all are exactly this
    bool Has(std::string_view text) const { return Count(text) > 0; }
private:
    Listener listener_;
};

// ---- Putting a line together

void Append(std::string& line, std::string_view text);
void Append(std::string& line, double number);
void Append(std::string& line, float number);
void Append(std::string& line, long long number);
void Append(std::string& line, const Vec2& point);
void Append(std::string& line, const Vec3& point);
template <class Piece> void AppendPiece(std::string& line, const Piece& piece) {
    if constexpr (std::invocable<const Piece&>) AppendPiece(line, piece());
    else if constexpr (std::same_as<Piece, bool>) Append(line, std::string_view(piece ? "True" : "False"));
    else if constexpr (std::same_as<Piece, char>) line += piece;
    else if constexpr (std::integral<Piece>) Append(line, static_cast<long long>(piece));
    else Append(line, piece);
}
template <class... Pieces> std::string Joined(const Pieces&... pieces) {
    std::string line;
    (AppendPiece(line, pieces), ...);
    return line;
}

template <class... Pieces> void Line(const Pieces&... pieces) { if (AreLinesHeard()) Write(Level::Line, Joined(pieces...)); }
template <class... Pieces> void Warning(const Pieces&... pieces) { Write(Level::Warning, Joined(pieces...)); }
template <class... Pieces> void Error(const Pieces&... pieces) { Write(Level::Error, Joined(pieces...)); }

} // namespace Log
