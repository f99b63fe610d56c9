/*
 * Looks up typefaces in a JSON table and turns their files into measures for the layout and into
 * pictures of letters. FindFont fills four style lists with pointers to FontFile objects, which
 * open themselves on first use: through HarfBuzz for measuring, through FreeType for drawing. The
 * two halves meet in the GlyphKey, whose file number leads DrawGlyph back to the FontFile. Files,
 * library and stroker are statics shared without a lock, so calls into this code must not overlap.
 */
#include "platform/FontFile.h"
#include "platform/Log.h"
#include <bit>
#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>
#include <hb.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

DESCRIBE(Font);

// ---- The table

static nlohmann::json ReadTable() {
    // Without a table the array is empty, so a font name is simply not found and nothing is
    // parsed.
    const auto file = Content::FileOf("fonts", "fonts");
    return file ? nlohmann::json::parse(std::ifstream(*file)) : nlohmann::json::array();
}

// The pointer leads into the table, which must outlive it. A row without a name makes at() throw,
// which FindFont catches.
static const nlohmann::json* RowOf(const nlohmann::json& table, const std::string& name) {
    for (const auto& row : table) if (row.at("name") == name) return &row;
    return nullptr;
}

// Appends to the lists instead of replacing them: FindFont calls this for the font first and then
// for each fallback, and that order is the order of preference. In the index of a style, bit 0
// means bold and bit 1 italic.
static void AddSources(Font& font, const nlohmann::json& row) {
    constexpr std::array keys{"regular", "bold", "italic", "boldItalic"};
    std::array<FontFile*, 4> files{};
    for (std::size_t i = 0; i < keys.size(); ++i) if (row.contains(keys[i])) files[i] = FontFile::At(row[keys[i]].get<std::string>(), row.value("package", ""));
    // What no file has is made from the nearest one.
    for (std::size_t wanted = 0; wanted < files.size(); ++wanted) {
        // Tries the style itself, then bold alone, then italic alone, then regular. With only
        // regular and bold files, style 3 finds nearest 1; lacks is 3 & ~1 = 2, so the bold file
        // is used and slanted.
        for (std::size_t nearest : {wanted, wanted & 1, wanted & 2, std::size_t(0)}) {
            if (!files[nearest]) continue;
            const std::size_t lacks = wanted & ~nearest;
            font.sources[wanted].push_back({files[nearest], (lacks & 1) != 0, (lacks & 2) != 0});
            break;
        }
    }
}

static Ref<Record> FindFont(const std::string& name) {
    try {
        const nlohmann::json table = ReadTable();
        const nlohmann::json* const row = RowOf(table, name);
        if (!row) return {};
        Ref<Font> font = New<Font>();
        font->name = font->path = name;
        font->lineHeight = row->value("lineHeight", 0.f);
        AddSources(*font, *row);
        for (const auto& fallback : row->value("fallbacks", std::vector<std::string>())) {
            // Only the files of the fallback's own row are added; the fallbacks it names in turn
            // are not followed.
            if (const auto* const other = RowOf(table, fallback)) AddSources(*font, *other);
            else Content::Complain("fonts/fonts.json, " + name, "there is no font " + fallback);
        }
        return font;
    } catch (const std::exception& error) {
        Content::Complain("fonts/fonts.json, " + name, error.what());
        return {};
    }
}

static const AssetKind fonts{&Font::StaticInfo, "fonts", ".json", &FindFont};

Font::Reach Font::LineReach() const {
    if (sources[0].empty()) return {};
    const Reach own = sources[0][0].file->LineReach();
    // Scales both parts alike, so the line keeps its proportions: reaches of 0.9 and 0.3 with a
    // lineHeight of 1.25 become 0.9375 and 0.3125.
    const float scale = lineHeight > 0 ? lineHeight / (own.above + own.below) : 1;
    return {own.above * scale, own.below * scale};
}

// ---- Files

static std::vector<std::unique_ptr<FontFile>>& Files() {
    // Held by pointer and never destroyed: a FontFile keeps its address while the vector grows, as
    // the sources of fonts point to it.
    static auto& files = *new std::vector<std::unique_ptr<FontFile>>;
    return files;
}

FontFile* FontFile::At(const std::string& path, const std::string& package) {
    static auto& known = *new std::map<std::string, FontFile*>;
    if (const auto file = known.find(path); file != known.end()) return file->second;
    std::error_code error;
    // A GlyphForm has 8 bits for the file, so 255 is the highest number that can be given out. The
    // null is remembered under the path, which keeps the warning from coming again.
    if (!std::filesystem::exists(path, error) || Files().size() > 255) {
        Log::Warning("The font file ", path, " is missing here; the package ", package, " has it. Another font takes its place.");
        return known[path] = nullptr;
    }
    Files().push_back(std::make_unique<FontFile>(int(Files().size()), path));
    return known[path] = Files().back().get();
}

FontFile& FontFile::Numbered(int number) { return *Files().at(std::size_t(number)); }

// In the font's own units everything is independent of size and hinting, so a text breaks into the same lines on every screen.
void FontFile::Open() {
    hb_blob_t* const file = hb_blob_create_from_file(path_.c_str());
    hb_face_t* const face = hb_face_create(file, 0);
    if (hb_face_get_glyph_count(face) == 0) Content::Complain(path_, "this file holds no font");
    // The font holds its own reference to the face, and the face to the blob, so both can be let
    // go below. A font is made even from an unusable file, so font_ is set and the complaint comes
    // once.
    font_ = hb_font_create(face);
    const unsigned units = hb_face_get_upem(face);
    hb_font_set_scale(font_, int(units), int(units));
    unitsPerSize_ = float(units);
    hb_face_destroy(face);
    hb_blob_destroy(file);
    for (std::size_t letter = ' '; letter < latin_.size(); ++letter) {
        hb_codepoint_t glyph = 0;
        if (hb_font_get_nominal_glyph(font_, hb_codepoint_t(letter), &glyph)) latin_[letter] = std::uint16_t(glyph);
    }
}

hb_font_t* FontFile::ForShaping() {
    if (!font_) Open();
    return font_;
}

float FontFile::UnitsPerSize() {
    ForShaping();
    return unitsPerSize_;
}

std::uint32_t FontFile::GlyphOf(char32_t letter) {
    ForShaping();
    if (letter < latin_.size()) return latin_[letter];
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(font_, letter, &glyph) ? glyph : 0;
}

Font::Reach FontFile::LineReach() {
    hb_font_extents_t extents{};
    // This call must come before unitsPerSize_ is read, as it opens the file. The descender is
    // negative below the foot of the letters, hence the subtraction: 1000, -300 and a gap of 200
    // at 1000 units give 1.1 above and 0.4 below.
    if (!hb_font_get_h_extents(ForShaping(), &extents) || extents.ascender <= extents.descender) return {0.9f, 0.3f};
    const float gap = float(extents.line_gap) / 2;
    return {(float(extents.ascender) + gap) / unitsPerSize_, (gap - float(extents.descender)) / unitsPerSize_};
}

// ---- Pictures

static FT_Library Library() {
    static FT_Library library = [] { FT_Library made = nullptr; FT_Init_FreeType(&made); return made; }();
    return library;
}

FT_FaceRec_* FontFile::ForDrawing() {
    // A failure is remembered, so a broken file is not opened again for each letter.
    if (!face_ && !isBroken_) isBroken_ = FT_New_Face(Library(), path_.c_str(), 0, &face_) != 0;
    return face_;
}

static void Shape(FT_Outline& letter, const GlyphForm& form) {
    // The strength grows with the size, in 64ths of a pixel: at 16 pixels, size 1024 gives 42,
    // about two thirds of a pixel.
    if (form.isThickened) FT_Outline_Embolden(&letter, FT_Pos(form.size / 24));
    if (form.isSlanted) {
        // In 16.16 fixed point, 0x3800 is about 0.22: a point moves right by that share of its
        // height, and the foot of the letter stays in place.
        const FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
        FT_Outline_Transform(&letter, &slant);
    }
    FT_Outline_Translate(&letter, FT_Pos(form.quarter * 16), 0);
}

static void MakeOutline(FT_Glyph& glyph, int width) {
    static FT_Stroker stroker = [] { FT_Stroker made = nullptr; FT_Stroker_New(Library(), &made); return made; }();
    FT_Stroker_Set(stroker, width, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes the outer border only, so the result is the whole letter grown by the width, not a
    // hollow ring. The last argument frees the former glyph and puts the new one in its place.
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
}

GlyphPicture DrawGlyph(GlyphKey key) {
    const auto form = std::bit_cast<GlyphForm>(key);
    GlyphPicture picture;
    FT_Face const face = FontFile::Numbered(int(form.file)).ForDrawing();
    // Hinted in height only: sharp feet of letters, and their widths stay as they were measured.
    if (!face || FT_Set_Char_Size(face, 0, FT_F26Dot6(form.size), 72, 72) || FT_Load_Glyph(face, FT_UInt(form.glyph), FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return picture;
    // Changes the outline in the face's slot, so it must come before FT_Get_Glyph copies it. The
    // next load overwrites the slot, and nothing carries over to other letters.
    if (face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) Shape(face->glyph->outline, form);
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(face->glyph, &glyph)) return picture;
    if (form.outline) MakeOutline(glyph, int(form.outline));
    // On success the bitmap replaces the outline glyph, which is freed; on failure the old one
    // stays. Either way one glyph is left for FT_Done_Glyph.
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        const auto drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        picture = {int(bitmap.width), int(bitmap.rows), drawn->left, drawn->top, {}};
        for (int row = 0; row < picture.height; ++row) {
            // Rows in FreeType's bitmap may be padded, so each starts at a multiple of pitch,
            // while coverage is packed to exactly width bytes a row.
            const auto* const pixels = bitmap.buffer + row * bitmap.pitch;
            picture.coverage.insert(picture.coverage.end(), pixels, pixels + picture.width);
        }
    }
    FT_Done_Glyph(glyph);
    return picture;
}
