#include "platform/SoundStream.h"
#include <chrono>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <sndfile.h>

SoundStream::SoundStream(std::filesystem::path file, double from, bool loops)
    : file(std::move(file)), thread_([this, from, loops](const std::stop_token& stop) {
          Read(stop, from, loops);
          hasEnded_.store(true, std::memory_order_release);
      }) {}

void SoundStream::Read(const std::stop_token& stop, double from, bool loops) {
    SF_INFO info{};
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(sf_open(file.c_str(), SFM_READ, &info), &sf_close);
    if (!sound || info.channels <= 0 || info.samplerate <= 0) return;
    rate_ = info.samplerate;
    channels_ = info.channels;
    values_.resize((lastPlace + 1) * std::size_t(channels_));
    if (from > 0) sf_seek(sound.get(), sf_count_t(from * rate_), SEEK_SET);

    constexpr std::size_t piece = 4096;             // the ring holds a whole number of them
    std::size_t done = 0;
    std::mutex mutex;
    std::condition_variable_any pause;
    for (bool isAtStart = false; !stop.stop_requested();) {
        // One piece stays free, as the card may still look at the frame before the last that it let go.
        if (done + 2 * piece > heard_.load(std::memory_order_acquire) + lastPlace + 1) {
            std::unique_lock lock(mutex);
            pause.wait_for(lock, stop, std::chrono::milliseconds(50), [] { return false; });
            continue;
        }
        const std::size_t place = done & lastPlace, wanted = piece - place % piece;
        float* const to = &values_[place * std::size_t(channels_)];
        const auto read = std::size_t(std::max<sf_count_t>(sf_readf_float(sound.get(), to, sf_count_t(wanted)), 0));
        done += read;
        ready_.store(done, std::memory_order_release);
        // At the end it begins again, but for a file without any sound.
        if (read == 0 && (!loops || isAtStart || sf_seek(sound.get(), 0, SEEK_SET) != 0)) return;
        isAtStart = read == 0;
    }
}
