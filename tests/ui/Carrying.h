/*
 * Builds a party's bag from a list of names and reads it back as one line of text that a test can
 * compare. The constructor fills the item records, the stash records and the scene objects in
 * step, one of each for every name, and Order() checks that they still match before it joins the
 * names.
 */
#pragma once
#include "core/VariableBase.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "tests/Game.h"
#include "ui/Bag.h"
#include "world/StashBase.h"

// What the party carries: a place for each name, in their order; "" is a free one.
struct Carrying : Game {
    DayNightController& clock = Serve(tracker.dayNightController);
    ToggleLight& light = Serve(tracker.toggleLight);

    explicit Carrying(const std::vector<std::string>& names) {
        party.inventoryHolder = Object::Make("InventoryItems");
        ui.Bags().combatItemsHolder = Object::Make("on the way");
        ui.Bags().blankItem = Content::Template("Prefabs/Items/Blank/blank_item")->Copy();
        ui.Bags().blankItem->SetActive(false);
        ui.Bags().dummySlot = Object::Make("dummy");
        for (const std::string& name : names) {
            const Ref<ItemBase> item = Item(name, name.empty() ? "blank_item" : name);
            if (!name.empty()) item->m_ItemType = ItemBase::ItemType::Special;
            party.inventoryItems.Add(item);
            // Things that hold nothing get a stash record too, so that one index fits both lists.
            party.inventoryItemsSB.Add(New<StashBase>());
            const Handle<Object> thing = Thing(item, party.inventoryHolder);
            thing->Add<SpriteRenderer>();
            thing->SetActive(false);
        }
        // Free places count as well: three names with an empty one among them give 3.
        variables.myVariables->inventoryItemCount = int(names.size());
    }

    ItemBase& At(int place) { return *party.inventoryItems[place]; }

    // As the list says, after making sure that records, objects and containers are in step.
    std::string Order() {
        std::string order;
        EXPECT_EQ(party.inventoryItems.Count(), party.inventoryHolder->ChildCount());
        EXPECT_EQ(party.inventoryItems.Count(), party.inventoryItemsSB.Count());
        for (int i = 0; i < party.inventoryItems.Count(); ++i) {
            EXPECT_EQ(party.inventoryHolder->Child(i)->Get<ItemHolder>()->itemBase, party.inventoryItems[i]) << i;
            // Prefab names a, blank_item and b read as "a - b".
            order += (i ? " " : "") + (At(i).prefabName == "blank_item" ? "-" : At(i).prefabName);
        }
        return order;
    }
};
