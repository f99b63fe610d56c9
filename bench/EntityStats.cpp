/*
 * Times how long it takes to count up the bonuses of one hero. DressUp prepares the hero once, and
 * each pass recounts the same one, so the totals must not grow from pass to pass. They are checked
 * after the last pass: a count that leaves something out ends as an error and not as a good time.
 */
#include "presentation/DayNightController.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "tests/Game.h"
#include <benchmark/benchmark.h>

// A hero in full gear: twelve things with two blocks of bonuses each, three of them a complete set, and twenty effects.
static EntityStats& DressUp(Game& game) {
    EntityStats& kara = game.AddHero("Kara");
    game.variables.setAttributes = {New<ItemAttributeModifier>()};
    game.variables.setAttributes[0]->setName = "Wayfarer";
    game.variables.setAttributes[0]->modSTR = 2;
    for (int place = 0; place < 12; ++place) {
        const Handle<Object> thing = kara.equipmentHolder->Child(place);
        ItemBase& item = *thing->Get<ItemHolder>()->itemBase;
        thing->name = item.prefabName = "thing_1-1";
        item.armorRating = 2;
        item.strReq = 10;
        // Places 9, 10 and 11 get the name of the set.
        if (place > 8) item.setName = "Wayfarer";
        item.itemAttributeModifiers = {New<ItemAttributeModifier>(), New<ItemAttributeModifier>()};
        item.itemAttributeModifiers[0]->modDefense = 1;
        item.itemAttributeModifiers[1]->modResistAllElements = 5;
    }
    for (int i = 0; i < 20; ++i) {
        StatChange& effect = *kara.object.Add<StatChange>();
        effect.SB->modAGI = 1;
        effect.SB->statChangeTitle = "Blessing";
    }
    return kara;
}

static void CountAHeroInFullGear(benchmark::State& state) {
    Game game;
    EntityStats& kara = DressUp(game);
    for (auto _ : state) {
        kara.CalculateEquipmentBonuses();
        // Runs on the clock, so its cost is part of the result.
        FreeRetired();
    }
    // Fire is 12 things at 5 each, 60; the twenty effects make up 20 of the 30 in agility.
    if (kara.totalSTR != 16 || kara.resistFire != 60 || kara.totalAGI != 30) state.SkipWithError("not all bonuses were counted");
}
BENCHMARK(CountAHeroInFullGear)->Unit(benchmark::kMicrosecond);
