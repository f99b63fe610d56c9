/*
 * Keeps pixels as plain bytes and carries them into and out of PNG through libpng. Read loads a
 * file and passes its bytes to FromPng, which checks the size the header claims before it makes
 * room for the pixels; ToPng looks for transparency and leaves the encoding to WritePng. Pixel
 * access by coordinates goes through one offset formula, and whoever uses it must have checked or
 * clipped them first.
 */
#include "platform/Picture.h"
#include <algorithm>
#include <csetjmp>
#include <cstring>
#include <fstream>
#include <png.h>
#include <zlib.h>

// A tiny file can claim to be a huge picture.
constexpr std::size_t mostPixels = std::size_t(8192) * 8192;

// Rounds to the nearest: 0.5 becomes 127.5 + 0.5 = 128.
static std::uint8_t ByteOf(float part) { return std::uint8_t(Clamp(part, 0.f, 1.f) * 255 + 0.5f); }

Picture::Picture(int width, int height, Color fill) : width(width), height(height), bytes(std::size_t(width) * std::size_t(height) * 4) {
    if (fill == Color{0, 0, 0, 0}) return;
    for (std::size_t i = 0; i < bytes.size(); i += 4) {
        bytes[i] = ByteOf(fill.r);
        bytes[i + 1] = ByteOf(fill.g);
        bytes[i + 2] = ByteOf(fill.b);
        bytes[i + 3] = ByteOf(fill.a);
    }
}

Picture Picture::Shape(int width, int height, const std::uint8_t* opacity, int rowLength) {
    Picture shape(width, height);
    std::uint8_t* b = shape.bytes.data();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, b += 4) {
            b[0] = b[1] = b[2] = 255;
            b[3] = opacity[std::ptrdiff_t(y) * rowLength + x];
        }
    return shape;
}

static bool IsInside(const Picture& p, int x, int y) { return x >= 0 && y >= 0 && x < p.width && y < p.height; }
static std::size_t Place(const Picture& p, int x, int y) { return (std::size_t(y) * std::size_t(p.width) + std::size_t(x)) * 4; }

Color Picture::At(int x, int y) const {
    if (!IsInside(*this, x, y)) return {0, 0, 0, 0};
    const std::uint8_t* b = &bytes[Place(*this, x, y)];
    return Color{float(b[0]), float(b[1]), float(b[2]), float(b[3])} * (1 / 255.f);
}

void Picture::Set(int x, int y, Color c) {
    if (!IsInside(*this, x, y)) return;
    std::uint8_t* b = &bytes[Place(*this, x, y)];
    b[0] = ByteOf(c.r), b[1] = ByteOf(c.g), b[2] = ByteOf(c.b), b[3] = ByteOf(c.a);
}

Picture Picture::Part(int x, int y, int partWidth, int partHeight) const {
    Picture part(partWidth, partHeight);
    const int left = std::max(x, 0), right = std::min(x + partWidth, width);
    // Without any overlap, right - left could be negative and turn into a huge size for memcpy.
    // With x = -2 and partWidth = 5, columns 0 to 2 of a wide enough picture land in columns 2 to
    // 4, and the rest stays transparent.
    if (left >= right) return part;
    for (int row = std::max(y, 0); row < std::min(y + partHeight, height); ++row)
        std::memcpy(&part.bytes[Place(part, left - x, row - y)], &bytes[Place(*this, left, row)], std::size_t(right - left) * 4);
    return part;
}

Picture Picture::Resized(int newWidth, int newHeight) const {
    Picture resized(newWidth, newHeight);
    if (!width || !height) return resized;
    // Where a target pixel's share of the source begins. 10 columns made into 3 begin at 0, 3 and
    // 6 and end at 10, so none is lost or counted twice. When enlarging, a share can be empty, and
    // the max with top + 1 or left + 1 still takes one pixel.
    const auto share = [](int i, int from, int to) { return int(std::int64_t(i) * from / to); };
    for (int y = 0; y < newHeight; ++y) {
        const int top = share(y, height, newHeight), bottom = std::max(top + 1, share(y + 1, height, newHeight));
        for (int x = 0; x < newWidth; ++x) {
            const int left = share(x, width, newWidth), right = std::max(left + 1, share(x + 1, width, newWidth));
            std::uint64_t sum[3] = {}, opacity = 0;
            for (int v = top; v < bottom; ++v)
                for (int u = left; u < right; ++u) {
                    const std::uint8_t* b = &bytes[Place(*this, u, v)];
                    // Colours are weighted by opacity, so that invisible pixels do not tint the
                    // result: opaque red beside transparent black gives full red at opacity 128.
                    for (int i = 0; i < 3; ++i) sum[i] += std::uint64_t(b[i]) * b[3];
                    opacity += b[3];
                }
            const std::uint64_t count = std::uint64_t(bottom - top) * std::uint64_t(right - left);
            std::uint8_t* b = &resized.bytes[Place(resized, x, y)];
            for (int i = 0; i < 3 && opacity; ++i) b[i] = std::uint8_t((sum[i] + opacity / 2) / opacity);
            b[3] = std::uint8_t((opacity + count / 2) / count);
        }
    }
    return resized;
}

static std::nullopt_t None(std::string* problem, std::string reason) {
    if (problem) *problem = std::move(reason);
    return std::nullopt;
}

std::optional<Picture> Picture::FromPng(std::span<const std::uint8_t> file, std::string* problem) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    // Frees what libpng holds on each way out, the early returns included.
    const struct Release { png_image* image; ~Release() { png_image_free(image); } } release{&image};
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return None(problem, image.message);
    if (std::size_t(image.width) * image.height > mostPixels) return None(problem, "the picture is too large");
    // Has libpng convert grey, palette and 16-bit files to the four bytes a pixel used here.
    image.format = PNG_FORMAT_RGBA;
    Picture picture(int(image.width), int(image.height));
    if (!png_image_finish_read(&image, nullptr, picture.bytes.data(), 0, nullptr)) return None(problem, image.message);
    return picture;
}

std::optional<Picture> Picture::Read(const std::filesystem::path& file, std::string* problem) {
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(file, error);
    std::ifstream stream(file, std::ios::binary);
    if (error || !stream) return None(problem, "the file cannot be opened");
    if (size > mostPixels * 4) return None(problem, "the file is too large");
    std::vector<std::uint8_t> bytes(size);
    stream.read(reinterpret_cast<char*>(bytes.data()), std::streamsize(size));
    // Only the bytes that really arrived go on, in case the file has shrunk since its size was
    // asked.
    return FromPng(std::span(bytes).first(std::size_t(stream.gcount())), problem);
}

// libpng leaves by a long jump when something fails, so nothing in here may need a destructor.
static bool WritePng(const Picture& picture, bool hasOpacity, std::vector<std::uint8_t>& file) {
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png ? png_create_info_struct(png) : nullptr;
    // setjmp gives 0 at first; a later failure in libpng comes back here with another value. png
    // and info are not changed after this, so they still hold what has to be destroyed.
    if (!info || setjmp(png_jmpbuf(png))) {
        png_destroy_write_struct(&png, &info);
        return false;
    }
    png_set_write_fn(png, &file, [](png_structp p, png_bytep data, size_t size) {
        auto& out = *static_cast<std::vector<std::uint8_t>*>(png_get_io_ptr(p));
        out.insert(out.end(), data, data + size);
    }, [](png_structp) {});
    // 6 times as fast as the usual settings, for a file half as large again.
    png_set_compression_level(png, 1);
    png_set_compression_strategy(png, Z_RLE);
    // Each row is stored as its difference from the one above: equal rows become runs of zeros,
    // which the run-length strategy packs well.
    png_set_filter(png, 0, PNG_FILTER_UP);
    png_set_IHDR(png, info, png_uint_32(picture.width), png_uint_32(picture.height), 8, hasOpacity ? PNG_COLOR_TYPE_RGBA : PNG_COLOR_TYPE_RGB,
                 PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    // The rows still have four bytes a pixel; this makes libpng leave out the fourth.
    if (!hasOpacity) png_set_filler(png, 0, PNG_FILLER_AFTER);
    for (int y = 0; y < picture.height; ++y) png_write_row(png, &picture.bytes[Place(picture, 0, y)]);
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return true;
}

std::vector<std::uint8_t> Picture::ToPng() const {
    // A PNG cannot have a width or height of 0. Failure gives an empty result too.
    if (bytes.empty()) return {};
    bool hasOpacity = false;
    for (std::size_t i = 3; i < bytes.size() && !hasOpacity; i += 4) hasOpacity = bytes[i] != 255;
    std::vector<std::uint8_t> file;
    file.reserve(bytes.size() / 4 + 1000);
    if (!WritePng(*this, hasOpacity, file)) file.clear();
    return file;
}
