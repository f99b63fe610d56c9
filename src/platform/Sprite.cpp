/*
 * Turns PNG pictures into sheets of frames and finds single sprites by path. A sheet comes from
 * the head of the picture and an optional JSON file that says how to cut it; its sprites share
 * that picture. A sprite's path leads to its sheet, which is loaded first and then asked for the
 * frame. Pixels are read only when the visible part is wanted. Pictures given by file name bypass
 * the sheets and keep one sprite for each file.
 */
#include "platform/Sprite.h"
#include "platform/Picture.h"
#include <array>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>

DESCRIBE(Sprite);
DESCRIBE(SpriteSheet);

// Only the head of the file: names, sizes and pivots are known without a look at the pixels.
static std::optional<Vec2> SizeOfPng(const std::filesystem::path& file) {
    // The signature takes 8 bytes, the length and name of the IHDR chunk 8 more, so width stands
    // at 16 and height at 20, highest byte first.
    std::array<unsigned char, 24> head{};
    std::ifstream stream(file, std::ios::binary);
    if (!stream.read(reinterpret_cast<char*>(head.data()), head.size()) || head[1] != 'P' || head[12] != 'I') return {};
    const auto number = [&](std::size_t at) { return float(head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3]); };
    return Vec2{number(16), number(20)};
}

struct Cut { Vec2 frame, pivot; int count = 0; };

static Cut ReadCut(const std::string& path, Vec2 whole) {
    Cut cut{whole, whole * 0.5f, 1};
    const auto file = Content::FileOf("sprites", path, ".json");
    if (!file) return cut;
    // The cut is replaced only after everything was read, so an error leaves the whole picture as
    // one frame.
    try {
        const auto json = nlohmann::json::parse(std::ifstream(*file));
        const auto pair = [&](const char* key, Vec2 otherwise) {
            return json.contains(key) ? Vec2{json[key].at(0).get<float>(), json[key].at(1).get<float>()} : otherwise;
        };
        const Vec2 frame = pair("frame", whole);
        if (frame.x < 1 || frame.y < 1 || frame.x > whole.x || frame.y > whole.y) throw std::runtime_error("the frame does not fit into the picture");
        // A picture of 128 x 64 with frames of 32 x 32 has room for 4 * 2 = 8: a count of 20
        // becomes 8, and 0 becomes 1.
        const int fitting = int(whole.x / frame.x) * int(whole.y / frame.y);
        cut = {frame, pair("pivot", frame * 0.5f), Clamp(json.value("count", fitting), 1, fitting)};
    } catch (const std::exception& error) {
        Content::Complain("sprites/" + path + ".json", error.what());
    }
    return cut;
}

static Ref<Record> ReadSheet(const std::string& path, const std::filesystem::path& file) {
    const auto whole = SizeOfPng(file);
    if (!whole) { Content::Complain("sprites/" + path + ".png", "it is not a PNG picture"); return {}; }
    const Cut cut = ReadCut(path, *whole);
    Ref<SpriteSheet> sheet = New<SpriteSheet>();
    sheet->path = path;
    sheet->name = path.substr(path.rfind('/') + 1);
    sheet->sprites = newList;
    // The file's presence decides, not its success: with a broken one the single sprite is still
    // called "Rat_0".
    const bool isCut = Content::FileOf("sprites", path, ".json").has_value();
    const int columns = int(whole->x / cut.frame.x);
    for (int i = 0; i < cut.count; ++i) {
        Ref<Sprite> sprite = New<Sprite>();
        const std::string number = isCut ? "_" + std::to_string(i) : "";
        sprite->path = path + number;
        sprite->name = sheet->name + number;
        sprite->size = cut.frame;
        sprite->pivot = cut.pivot;
        // Frames run row by row from the top: with 4 columns of 32 pixels, frame 5 begins at (32,
        // 32).
        sprite->corner = {float(i % columns) * cut.frame.x, float(i / columns) * cut.frame.y};
        sprite->picture = file;
        sprite->frame = i;
        sprite->sheet = sheet.OrNull();
        sheet->sprites.Add(sprite);
    }
    return sheet;
}

// "Characters/Rat" is a picture or the first frame of a sheet, "Characters/Rat_7" one of its frames.
static Ref<Record> FindSprite(const std::string& path) {
    if (const Ref<SpriteSheet> sheet = Content::Load<SpriteSheet>(path)) return sheet->sprites[0];
    const std::size_t cut = path.rfind('_');
    // At most five digits may follow the underscore, so the number fits an int.
    if (cut == path.npos || cut + 1 == path.size() || path.size() - cut > 6 || path.find_first_not_of("0123456789", cut + 1) != path.npos) return {};
    const Ref<SpriteSheet> sheet = Content::Load<SpriteSheet>(path.substr(0, cut));
    const int frame = std::stoi(path.substr(cut + 1));
    // Comparing paths turns away "Rat_07", which would otherwise find frame 7, and "Rat_0" of an
    // uncut picture.
    return sheet && frame < sheet->sprites.Count() && sheet->sprites[frame]->path == path ? sheet->sprites[frame] : nullptr;
}

static const AssetKind sheets{&SpriteSheet::StaticInfo, "sprites", ".png", &ReadSheet};
static const AssetKind sprites{&Sprite::StaticInfo, "sprites", ".png", &FindSprite};

Ref<Sprite> Sprite::Sibling(int wanted) const {
    return sheet && wanted >= 0 && wanted < sheet->sprites.Count() ? sheet->sprites[wanted] : nullptr;
}

Box Sprite::VisiblePart() const {
    if (visible_) return *visible_;
    const Picture file = Picture::Read(picture).value_or(Picture());
    // Starts inside out, so that the first visible pixel sets both corners.
    Box part{size, {}};
    for (int y = 0; y < int(size.y); ++y) for (int x = 0; x < int(size.x); ++x) {
        if (file.At(int(corner.x) + x, int(corner.y) + y).a == 0) continue;
        // Rows count downwards, the box upwards: in a frame 32 high, row 0 spans 31 to 32.
        const float up = size.y - float(y);
        part.low = {std::min(part.low.x, float(x)), std::min(part.low.y, up - 1)};
        part.high = {std::max(part.high.x, float(x + 1)), std::max(part.high.y, up)};
    }
    if (part.high.x <= part.low.x) part = {{}, size};           // nothing to see: the whole frame
    visible_ = part;
    return part;
}

List<Ref<Sprite>> SpritesOf(std::string_view sheetPath) {
    const Ref<SpriteSheet> sheet = Content::Load<SpriteSheet>(sheetPath);
    return sheet ? sheet->sprites.Copy() : List<Ref<Sprite>>(newList);
}

Ref<Sprite> SpriteOfFile(const std::filesystem::path& file) {
    static std::map<std::filesystem::path, Ref<Sprite>> known;
    const auto size = SizeOfPng(file);
    if (!size) return {};
    // The same object is updated in place, so whoever holds it sees the new size, and can tell by
    // the readings that the file was looked at again.
    Ref<Sprite>& sprite = known[file];
    if (!sprite) sprite = New<Sprite>();
    sprite->name = file.stem().string();
    sprite->picture = file;
    sprite->size = *size;
    sprite->pivot = *size * 0.5f;
    ++sprite->readings;
    return sprite;
}
