#include "platform/TextLayout.h"
#include "platform/Unicode.h"
#include <benchmark/benchmark.h>

// A label of 40 letters and a page of 600 in each language. To be run where the content folder is.
namespace {

struct Language { const char* code; const char* font; const char* text; };
constexpr Language languages[] = {
    {"en", "Book", "The old ferryman ties his boat to the willow and counts the coins twice. “Two crossed this morning,” he says. "},
    {"zh", "Chinese", "老船夫把船系在柳树上，数了两遍硬币。“今天早上有两个人过河，”他说，“一个也没有回来。”"},
    {"ja", "Japanese", "年老いた渡し守は舟を柳につなぎ、硬貨を二度数えた。「今朝は二人渡ったが、誰も戻らなかった」と彼は言う。"},
    {"ko", "Korean", "늙은 뱃사공은 배를 버드나무에 묶고 동전을 두 번 세었다. 대답은 없고 물소리만 들린다. "},
};

struct Sample { std::string text; TextSettings settings; };

Sample Make(const Language& language, std::size_t letters) {
    Content::Open("content");
    Sample sample;
    std::string text = language.text;
    while (std::size_t(Unicode::Count(text)) < letters) text += language.text;
    sample.text = text.substr(0, Unicode::ByteOf(text, int(letters)));
    sample.settings.font = Content::Load<Font>(language.font);
    sample.settings.language = language.code;
    sample.settings.box = {400, 300};
    return sample;
}

void LayOutAnew(benchmark::State& state, const Language& language, std::size_t letters) {
    Sample sample = Make(language, letters);
    TextLayout layout;
    for (auto _ : state) {
        sample.text[0] ^= 1;                // another text each time
        benchmark::DoNotOptimize(layout.LayOut(sample.text, sample.settings));
    }
}

void WrapAgain(benchmark::State& state, const Language& language, std::size_t letters) {
    Sample sample = Make(language, letters);
    TextLayout layout;
    for (auto _ : state) {
        sample.settings.box.x = 700 - sample.settings.box.x;
        benchmark::DoNotOptimize(layout.LayOut(sample.text, sample.settings));
    }
}

void FitBest(benchmark::State& state, const Language& language, std::size_t letters) {
    Sample sample = Make(language, letters);
    sample.settings.bestFit = true;
    TextLayout layout;
    for (auto _ : state) {
        sample.settings.box.x = 700 - sample.settings.box.x;
        benchmark::DoNotOptimize(layout.LayOut(sample.text, sample.settings));
    }
}

void ListGlyphs(benchmark::State& state, const Language& language, std::size_t letters) {
    Sample sample = Make(language, letters);
    TextLayout layout;
    layout.LayOut(sample.text, sample.settings);
    std::vector<TextLayout::Glyph> glyphs;
    for (auto _ : state) {
        glyphs.clear();
        layout.AddGlyphs(glyphs, {});
        benchmark::DoNotOptimize(glyphs.data());
    }
}

[[maybe_unused]] const bool areRegistered = [] {
    struct Kind { const char* name; void (*run)(benchmark::State&, const Language&, std::size_t); };
    for (const Kind& kind : {Kind{"LayOutAnew", &LayOutAnew}, {"WrapAgain", &WrapAgain}, {"FitBest", &FitBest}, {"ListGlyphs", &ListGlyphs}})
        for (std::size_t letters : {40, 600})
            for (const Language& language : languages)
                benchmark::RegisterBenchmark((std::string(kind.name) + "/" + language.code + "/" + std::to_string(letters)).c_str(), kind.run, language, letters);
    return true;
}();

} // namespace
