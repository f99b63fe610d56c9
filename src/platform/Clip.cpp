#include "platform/Clip.h"
#include "platform/World.h"
#include <cstring>
#include <fstream>
#include <sndfile.h>

DESCRIBE(Clip);

static SNDFILE* Open(const std::filesystem::path& file, SF_INFO& info) { return sf_open(file.c_str(), SFM_READ, &info); }

template <class Number> static Number NumberAt(const std::string& bytes, std::size_t place) {
    Number number = 0;
    if (place + sizeof number <= bytes.size()) std::memcpy(&number, &bytes[place], sizeof number);
    return number;
}

// An Ogg file is a row of pages. The first tells the rate, and each how far the sound has come with it: to know the length
// nothing needs to be unpacked. 0: not a file of that kind.
static float LengthOfOgg(const std::filesystem::path& file) {
    constexpr std::size_t largestPage = 65307, firstPage = 58, soundSoFar = 6, streamNumber = 14, rate = 40;
    std::ifstream stream(file, std::ios::binary);
    std::string head(firstPage, '\0'), end(largestPage, '\0');
    if (!stream.read(head.data(), std::streamsize(head.size()))) return 0;
    if (!head.starts_with("OggS") || head.compare(28, 7, "\1vorbis") != 0) return 0;
    stream.seekg(0, std::ios::end);
    stream.seekg(std::max<std::streamoff>(stream.tellg() - std::streamoff(end.size()), 0));
    stream.read(end.data(), std::streamsize(end.size()));
    end.resize(std::size_t(stream.gcount()));
    for (std::size_t page = end.rfind("OggS"); page != end.npos; page = page ? end.rfind("OggS", page - 1) : end.npos) {
        const auto frames = NumberAt<std::int64_t>(end, page + soundSoFar);         // -1 where no packet ends on the page
        if (NumberAt<std::uint32_t>(end, page + streamNumber) != NumberAt<std::uint32_t>(head, streamNumber) || frames < 0) continue;
        return float(double(frames) / std::max(NumberAt<std::uint32_t>(head, rate), 1u));
    }
    return 0;
}

static Ref<Record> ReadClip(const std::string& path) {
    for (const char* extension : {".ogg", ".wav"}) {
        const auto file = Content::FileOf("sounds", path, extension);
        if (!file) continue;
        float length = LengthOfOgg(*file);
        if (length <= 0) {
            SF_INFO info{};
            SNDFILE* sound = Open(*file, info);
            if (!sound || info.samplerate <= 0) { Content::Complain("sounds/" + path, sf_strerror(sound)); return {}; }
            sf_close(sound);
            const bool isKnown = info.frames < SF_COUNT_MAX;            // not of a file that was cut short
            length = isKnown ? float(double(info.frames) / info.samplerate) : 0;
        }
        Ref<Clip> clip = New<Clip>();
        clip->path = path;
        clip->name = path.substr(path.rfind('/') + 1);
        clip->file = *file;
        clip->length = length;
        return clip;
    }
    return {};
}
static const AssetKind clips{&Clip::StaticInfo, "sounds", ".ogg", &ReadClip};

// In pieces up to the end: what the file says of its length may be wrong.
static std::vector<float> ReadAll(SNDFILE* sound, int channels) {
    constexpr std::size_t piece = 1 << 14;
    std::vector<float> values;
    for (std::size_t read = piece; read == piece;) {
        const std::size_t before = values.size();
        values.resize(before + piece * std::size_t(channels));
        read = std::size_t(std::max<sf_count_t>(sf_readf_float(sound, &values[before], piece), 0));
        values.resize(before + read * std::size_t(channels));
    }
    values.shrink_to_fit();
    return values;
}

static std::vector<Ref<Clip>>& Unpacked() {
    static auto& clips = *new std::vector<Ref<Clip>>;
    return clips;
}

// Sounds that the last two scenes did without are read again when they are needed.
void Clip::ForgetUnheard() {
    static int tidiedIn = -1;
    if (std::exchange(tidiedIn, World::SceneNumber()) == World::SceneNumber()) return;
    std::erase_if(Unpacked(), [](const Ref<Clip>& clip) {
        if (clip->heardIn_ + 2 >= World::SceneNumber()) return false;
        clip->samples_ = nullptr;
        return true;
    });
}

std::shared_ptr<const Clip::Samples> Clip::Load() {
    heardIn_ = World::SceneNumber();
    ForgetUnheard();
    if (samples_ || isBroken_) return samples_;
    SF_INFO info{};
    SNDFILE* sound = Open(file, info);
    auto read = std::make_shared<Samples>();
    if (sound && info.channels > 0) *read = {info.samplerate, info.channels, ReadAll(sound, info.channels)};
    if (sound) sf_close(sound);
    if (read->values.empty()) { isBroken_ = true; Content::Complain("sounds/" + path, "it cannot be read"); return samples_; }
    samples_ = read;
    Unpacked().push_back(Ref<Clip>(this));
    return samples_;
}
