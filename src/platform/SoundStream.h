#pragma once
#include <atomic>
#include <filesystem>
#include <thread>
#include <vector>

// A long clip on its way to the mixer: unpacked piece by piece in a thread of its own, half a second ahead of what is heard.
class SoundStream {
public:
    SoundStream(std::filesystem::path file, double from, bool loops);       // from: in seconds
    const std::filesystem::path file;

    // What is there so far, in frames. Of a clip that loops there is always more to come.
    std::size_t Ready() const { return ready_.load(std::memory_order_acquire); }
    bool HasEnded() const { return hasEnded_.load(std::memory_order_acquire); }
    bool IsBroken() const { return HasEnded() && Ready() == 0; }

    // For the card's thread, once something is ready. Frame n lies at n & lastPlace, as long as it was not let go.
    static constexpr std::size_t lastPlace = (1 << 15) - 1;
    const std::vector<float>& Values() const { return values_; }
    int Rate() const { return rate_; }
    int Channels() const { return channels_; }
    void LetGo(std::size_t upTo) { heard_.store(upTo, std::memory_order_release); }

private:
    void Read(const std::stop_token& stop, double from, bool loops);

    std::vector<float> values_;
    int rate_ = 0, channels_ = 0;
    std::atomic<std::size_t> ready_ = 0, heard_ = 0;
    std::atomic<bool> hasEnded_ = false;
    std::jthread thread_;                           // the last, as it ends before all that it uses
};
