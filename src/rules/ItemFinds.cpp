/*
 * Puts a found gem or a named item into the shared inventory. MakeHidden copies the template,
 * names the copy after its record and switches it off, and Goods::Receive then takes it.
 */
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "economy/Goods.h"
#include "exploration/PartyController.h"
#include "lifecycle/StatTracker.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemHolder.h"
#include "ui/Bag.h"
#include "ui/UIState.h"

// Things that come into the shared inventory by themselves.

static Handle<Object> MakeHidden(const std::string& path) {
    const Handle<Object> pattern = Content::Template("Prefabs/Items/" + path);
    if (!pattern) {
        Log::Warning("There is no item \"", path, "\" to find.");
        return {};
    }
    const Handle<Object> thing = pattern->Copy({0, 0});
    thing->name = thing->Get<ItemHolder>()->itemBase->prefabName;
    thing->SetActive(false);
    return thing;
}

void GF::CheckForGemChange(int boostAmount) {
    GameVariables& game = Variables();
    // The first character's findGems and the boost simply add up: 10 and 5 roll with 15. An empty
    // name means that nothing was found.
    const std::string found = game.RollForGem(Party().allCharacterStats[0]->findGems + float(boostAmount));
    if (found.empty()) return;
    const Handle<Object> gem = MakeHidden("Gem/" + found);
    Shown().Bags().ShowFound(gem->Get<SpriteRenderer>()->sprite);
    ++game.myVariables->statTracker->gemsMined;
    Goods::Receive(gem);
}

// If there is no such template, MakeHidden has logged a warning and nothing is received.
void GF::AddWeakItem(const std::string& newItemString) { if (const Handle<Object> thing = MakeHidden(newItemString)) Goods::Receive(thing); }
