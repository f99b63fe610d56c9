#include "core/HeroBase.h"
#include "core/MonsterBase.h"
#include "core/SceneBase.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "platform/RecordGraph.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/StatChangeBase.h"
#include "world/EntityState.h"
#include "world/StashBase.h"
#include <benchmark/benchmark.h>
#include <cstring>
#include <unordered_set>

// The graph of a long game, written and read, against a walk over the same graph that only copies its bytes.
namespace {

Ref<TransferData> LongGame() {
    Ref<TransferData> game = New<TransferData>();
    const auto item = [] {
        Ref<ItemBase> one = New<ItemBase>();
        one->prefabName = "long_sword_1-1";
        one->identifiedName = "Long Sword of the Old Kings";
        one->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
        return one;
    };
    for (int s = 0; s < 60; ++s) {
        Ref<SceneBase> scene = New<SceneBase>();
        scene->sceneName = "underground_" + std::to_string(s);
        for (int i = 0; i < 100; ++i) {
            Ref<StashBase> stash = New<StashBase>();
            stash->myItems = {item()};
            scene->sceneStashes.Add(stash);
        }
        for (int i = 0; i < 100; ++i) { Ref<EntityState> state = New<EntityState>(); state->_lookup_entityName = "cave_rat_1-" + std::to_string(i); scene->_lookup_entities.Add(state); }
        game->lookupScene.Add(scene);
    }
    for (int h = 0; h < 12; ++h) {
        Ref<HeroBase> hero = New<HeroBase>();
        hero->originalName = "Hero" + std::to_string(h);
        game->heroBaseCollection.Add(hero);
        for (int i = 0; i < 40; ++i) game->inventoryItems.Add(item());
    }
    for (int m = 0; m < 300; ++m) { Ref<MonsterBase> monster = New<MonsterBase>(); monster->monsterName = "monster_" + std::to_string(m); game->knownMonsters.Add(monster); }
    return game;
}

void Walk(const FieldType& type, const void* value, std::string& out, std::unordered_set<const void*>& met);
void Walk(const Record& record, std::string& out, std::unordered_set<const void*>& met) {
    if (!met.insert(&record).second) return;
    const auto* whole = static_cast<const char*>(dynamic_cast<const void*>(&record));
    for (const Field& field : record.Info().fields) Walk(*field.type, whole + field.offset, out, met);
}
void Walk(const FieldType& type, const void* value, std::string& out, std::unordered_set<const void*>& met) {
    if (type.kind == Kind::Text) out += *static_cast<const std::string*>(value);
    else if (type.kind == Kind::Record) { if (const Record* record = type.record(value)) Walk(*record, out, met); }
    else if (type.kind == Kind::List) {
        if (!type.identity(value) || !met.insert(type.identity(value)).second) return;
        for (int i = 0, n = type.count(value); i < n; ++i) Walk(type.item(), type.at(value, i), out, met);
    }
    else out.append(static_cast<const char*>(value), type.size);
}

void CopyBytes(benchmark::State& state) {
    const Ref<TransferData> game = LongGame();
    for (auto _ : state) {
        std::string out;
        std::unordered_set<const void*> met;
        Walk(*game, out, met);
        benchmark::DoNotOptimize(out);
        state.counters["MB"] = double(out.size()) / 1e6;
    }
}
BENCHMARK(CopyBytes)->Unit(benchmark::kMillisecond);

void Write(benchmark::State& state) {
    const Ref<TransferData> game = LongGame();
    for (auto _ : state) { const GraphBytes file = TakeDownGraph(*game, "Tessarine"); state.counters["MB"] = double(file.count) / 1e6; }
}
BENCHMARK(Write)->Unit(benchmark::kMillisecond);

void Read(benchmark::State& state) {
    const std::string file = WriteGraph(*LongGame(), "Tessarine");
    FreeRetired();
    for (auto _ : state) {
        std::string fault;
        Ref<TransferData> game = ReadGraph<TransferData>(file, "Tessarine", fault);
        if (!game) state.SkipWithError(fault.c_str());
        state.PauseTiming();
        game = nullptr;
        FreeRetired();
        state.ResumeTiming();
    }
}
BENCHMARK(Read)->Unit(benchmark::kMillisecond);

} // namespace
