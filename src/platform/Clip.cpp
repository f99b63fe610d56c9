#include "platform/Clip.h"
#include <sndfile.h>

DESCRIBE(Clip);

static SNDFILE* Open(const std::filesystem::path& file, SF_INFO& info) { return sf_open(file.c_str(), SFM_READ, &info); }

static Ref<Record> ReadClip(const std::string& path) {
    for (const char* extension : {".ogg", ".wav"}) {
        const auto file = Content::FileOf("sounds", path, extension);
        if (!file) continue;
        SF_INFO info{};
        SNDFILE* sound = Open(*file, info);
        if (!sound || info.samplerate <= 0) { Content::Complain("sounds/" + path, sf_strerror(sound)); return {}; }
        sf_close(sound);
        Ref<Clip> clip = New<Clip>();
        clip->path = path;
        clip->name = path.substr(path.rfind('/') + 1);
        clip->file = *file;
        clip->length = float(double(info.frames) / info.samplerate);
        return clip;
    }
    return {};
}
static const AssetKind clips{&Clip::StaticInfo, "sounds", ".ogg", &ReadClip};

std::shared_ptr<const Clip::Samples> Clip::Load() {
    if (samples_ || isBroken_) return samples_;
    SF_INFO info{};
    SNDFILE* sound = Open(file, info);
    auto read = std::make_shared<Samples>();
    if (sound && info.channels > 0 && info.frames > 0) {
        read->rate = info.samplerate;
        read->channels = info.channels;
        read->values.resize(std::size_t(info.frames) * std::size_t(info.channels));
        read->values.resize(std::size_t(sf_readf_float(sound, read->values.data(), info.frames)) * std::size_t(info.channels));
    }
    if (sound) sf_close(sound);
    if (read->values.empty()) { isBroken_ = true; Content::Complain("sounds/" + path, "it cannot be read"); }
    else samples_ = read;
    return samples_;
}
