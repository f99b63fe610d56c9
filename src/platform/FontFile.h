#pragma once
#include "platform/Font.h"

struct hb_font_t;
struct FT_FaceRec_;

// One file of letters. It is opened when its first letter is needed, and stays open.
class FontFile {
public:
    // Null if there is no such file on this machine; the log then says once which package has it.
    static FontFile* At(const std::string& path, const std::string& package);
    static FontFile& Numbered(int number);
    const int number;

    std::uint32_t GlyphOf(char32_t letter);             // 0 if it lacks the letter
    hb_font_t* ForShaping();                            // measures in UnitsPerSize
    float UnitsPerSize();
    Font::Reach LineReach();
    FT_FaceRec_* ForDrawing();                          // null if the file is broken

    FontFile(int number, std::string path) : number(number), path_(std::move(path)) {}
private:
    void Open();
    std::string path_;
    hb_font_t* font_ = nullptr;
    float unitsPerSize_ = 1;
    std::array<std::uint16_t, 128> latin_{};            // most letters by far
    FT_FaceRec_* face_ = nullptr;
    bool isBroken_ = false;
};

// What a GlyphKey says.
struct GlyphForm {
    std::uint64_t glyph : 16 = 0;
    std::uint64_t file : 8 = 0;
    std::uint64_t size : 16 = 0;                        // in 64ths of a pixel
    std::uint64_t quarter : 2 = 0;                      // of a pixel to the right
    std::uint64_t isThickened : 1 = 0;
    std::uint64_t isSlanted : 1 = 0;
    std::uint64_t outline : 12 = 0;                     // width in 64ths of a pixel; 0 for the letter itself
    std::uint64_t unused : 8 = 0;
};
