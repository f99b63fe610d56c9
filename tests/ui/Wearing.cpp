/*
 * Drags things from a hero's bag onto the places of the body and reads back, as short words, what
 * is worn and what is still carried. A wardrobe fills the bag from a list of names, and the gear
 * table gives each named thing its kind, its place and the strength it asks for. A drag sets the
 * two slots and the remembered bag place and then has the bag perform the swap, so the game's own
 * rules decide whether the thing goes on, is refused or pushes something else off. Tests that
 * expect bare fists set the empty weapon before the first drag.
 */
#include "combat/FeatController.h"
#include "platform/Graphic.h"
#include "platform/Sprite.h"
#include "rules/ItemAttributeModifier.h"
#include "tests/ui/Carrying.h"
#include "ui/Bag.h"

namespace {

using Place = EntityStats::Place;
using Type = ItemBase::ItemType;
using Hands = ItemBase::WeaponType;
using Body = ItemBase::BodyPlacement;

// strength is what one hand needs and withBothHands what two need. The sword asks for 10 or 8: a
// hero with 8 can hold it with both hands, one with 7 not at all. A body of None means that the
// thing cannot be worn.
struct Gear { const char* name; Type type; Body body; Hands hands; float strength, withBothHands; };
constexpr Gear gear[] = {
    {"sword",    Type::Weapon,  Body::Weapon,  Hands::OneHanded, 10, 8},
    {"claymore", Type::Weapon,  Body::Weapon,  Hands::TwoHanded, 10, 10},
    {"bow",      Type::Weapon,  Body::Weapon,  Hands::Ranged,    5,  5},
    {"longbow",  Type::Weapon,  Body::Weapon,  Hands::Ranged,    5,  5},
    {"shield",   Type::Shield,  Body::Shield,  Hands::None,      5,  5},
    {"arrows",   Type::Arrow,   Body::Shield,  Hands::None,      0,  0},
    {"helmet",   Type::Armor,   Body::Head,    Hands::None,      0,  0},
    {"charm",    Type::Charm,   Body::Any,     Hands::None,      0,  0},
    {"apple",    Type::Food,    Body::None,    Hands::None,      0,  0},
};

// Kara before her wardrobe: the bag holds a thing for each name.
struct Wardrobe : Carrying {
    EntityStats& kara = AddHero("Kara");
    const Handle<Object> canvas = Piece("canvas", {});
    // Counts the empty names too, as they stand for free places in the bag.
    const int places;

    explicit Wardrobe(const std::vector<std::string>& names) : Carrying(names), places(int(names.size())) {
        party.allCharacterCC[0]->featController = party.partyMembers[0]->Add<FeatController>();
        kara.isHumanoid = true;
        kara.naturalWeapon = "bare_hands_1-1";
        kara.totalSTR = kara.totalAGI = 10;
        // The order must be that of EntityStats::Place, because Drag uses a place as an index into
        // bodySlots and Worn uses the same number for the equipment holder's children. The number
        // in the name counts from 1, from "BodyItemBack_Slot-1" to "BodyItemFinger_Slot-12".
        for (const char* place : {"Back", "Head", "Neck", "Weapon", "Chest", "Shield", "Book", "Waist", "Hands", "Trinket", "Feet", "Finger"}) {
            const Handle<Object> frame = Piece("frame", canvas), picture = Piece("BodyItem" + std::string(place) + "_Slot-" + std::to_string(ui.Bags().bodySlots.Count() + 1), frame);
            // Made after the picture, so the picture is the frame's first child and the mark its
            // second.
            Piece("mark", frame);
            Piece("shape", picture);
            ui.Bags().bodySlots.Add(picture->Get<Image>());
        }
        for (int i = 0; i < 22; ++i) ui.Bags().itemMaterialFrames.Add(New<Sprite>());
        for (const Handle<Object>& worn : kara.equipmentHolder->Children()) worn->Add<SpriteRenderer>();
        for (int i = 0; i < party.inventoryItems.Count(); ++i) Shape(At(i));
    }
    static Handle<Object> Piece(const std::string& name, Handle<Object> parent) {
        const Handle<Object> element = Object::Make(name, parent);
        element->Add<Element>();
        element->Add<Image>();
        return element;
    }
    // Finds the row by the item's prefab name and copies it over. A thing without a row, such as
    // the filling of a free place, stays as it is.
    static void Shape(ItemBase& item) {
        for (const Gear& g : gear) {
            if (item.prefabName != g.name) continue;
            item.m_ItemType = g.type;
            item.m_BodyPlacement = g.body;
            item.m_WeaponType = g.hands;
            item.strReq = g.strength;
            item.strReqTwoHanded = g.withBothHands;
            item.canBeEquipped = g.body != Body::None;
        }
    }

    // from is a place in the bag counted from 0, while the slot's name counts from 1: place 0 is
    // "ItemInvSlot-1". Both slots and the remembered number must be set before PerformSwap, which
    // is given nothing else.
    void Drag(int from, int to) {
        const Handle<Object> slot = Piece("ItemInvSlot-" + std::to_string(from + 1), canvas);
        ui.itemToSwap1 = slot;
        ui.itemToSwap2 = ui.Bags().bodySlots[to]->object;
        ui.Bags().rememberItemInvNum = from;
        ui.Bags().PerformSwap();
    }
    std::string Worn(int place) {
        const std::string& name = kara.equipmentHolder->Child(place)->name;
        return name == "blank_item" ? "-" : name == "bare_hands_1-1" ? "fists" : name;
    }
    std::string Carried() {                     // in the places that there were at first
        const std::string order = Order();
        // Looks for as many blanks as there were places and cuts at the last one. With two places
        // "- shield -" becomes "- shield". If nothing was added to the bag, the last search finds
        // no blank and the whole text is returned.
        std::size_t end = 0;
        for (int i = 0; i < places; ++i) end = order.find(' ', end + 1);
        return order.substr(0, end);
    }
    std::string Held() { return Worn(Place::Weapon) + " " + Worn(Place::Shield); }
};

TEST(Wearing, SharesTwoHands) {
    struct Case { const char* when; float strength; std::vector<std::string> bag; std::vector<int> order; const char *held, *carried; bool isGiant = false; };
    const int weapon = Place::Weapon, shield = Place::Shield;
    // The order tells for each thing in the bag the place it is dragged to, one after the other. A
    // shield and then a sword at strength 8: the sword needs both hands, so the shield goes back
    // into the bag. At 7 the sword is refused and the shield stays on.
    for (const Case& c : {
        Case{"sword and shield",                 10, {"sword", "shield"},           {weapon, shield}, "sword shield",  "- -"},
        Case{"a bow leaves no hand",             10, {"bow", "shield"},             {weapon, shield}, "bow -",         "- shield"},
        Case{"a large weapon gives way",         10, {"claymore", "shield"},        {weapon, shield}, "fists shield",  "claymore -"},
        Case{"but not a giant's",                10, {"claymore", "shield"},        {weapon, shield}, "claymore shield", "- -", true},
        Case{"a large weapon takes both",        10, {"shield", "claymore"},        {shield, weapon}, "claymore -",    "shield -"},
        Case{"a bow takes both",                 10, {"shield", "bow"},             {shield, weapon}, "bow -",         "shield -"},
        Case{"arrows go with a bow",             10, {"bow", "arrows"},             {weapon, shield}, "bow arrows",    "- -"},
        Case{"with nothing else",                10, {"sword", "arrows"},           {weapon, shield}, "sword -",       "- arrows"},
        Case{"and stay for the next",            10, {"bow", "arrows", "longbow"},  {weapon, shield, weapon}, "longbow arrows", "- - bow"},
        Case{"but not for a sword",              10, {"bow", "arrows", "sword"},    {weapon, shield, weapon}, "sword -", "arrows - bow"},
        Case{"the weak need both hands",          8, {"shield", "sword"},           {shield, weapon}, "sword -",       "shield -"},
        Case{"the weaker need more than that",    7, {"shield", "sword"},           {shield, weapon}, "fists shield",  "- sword"},
    }) {
        SCOPED_TRACE(c.when);
        Wardrobe game(c.bag);
        // Gives her the bare hands that "fists" stands for when a weapon is refused.
        game.party.SetEmptyWeapon(game.kara);
        game.kara.STR = c.strength;
        game.kara.useTwoHandedAsOne = c.isGiant;
        // The constructor sets the totals to 10 by hand, so they are worked out again from this
        // case's strength before anything is dragged.
        game.kara.CalculateEquipmentBonuses();
        // What comes off goes to the place that the new thing has left, so the other things keep
        // their numbers. After bow, arrows and longbow the bow lies third.
        for (int i = 0; i < int(c.order.size()); ++i) game.Drag(i, c.order[std::size_t(i)]);
        EXPECT_EQ(game.Held(), c.held);
        EXPECT_EQ(game.Carried(), c.carried);
    }
}

TEST(Wearing, EverythingHasItsPlace) {
    struct Case { const char* thing; int place; bool fits; };
    for (const Case& c : {Case{"helmet", Place::Head, true}, Case{"helmet", Place::Feet, false}, Case{"charm", Place::Finger, true}, Case{"charm", Place::Shield, false}, Case{"apple", Place::Head, false}}) {
        SCOPED_TRACE(c.thing);
        Wardrobe game({c.thing, ""});
        game.Drag(0, c.place);
        EXPECT_EQ(game.Worn(c.place), c.fits ? c.thing : "-");
        EXPECT_EQ(game.Order(), c.fits ? "- -" : std::string(c.thing) + " -");
        // The second place in the bag is free. Dragging it onto the body takes off whatever is
        // worn there, and does nothing where the first drag was refused.
        game.Drag(1, c.place);
        EXPECT_EQ(game.Worn(c.place), "-") << "a free place changes with anything";
    }
}

TEST(Wearing, NobodyWearsAStack) {
    struct Case { const char* thing; int place; };
    for (const Case& c : {Case{"charm", Place::Neck}, Case{"sword", Place::Weapon}}) {
        SCOPED_TRACE(c.thing);
        // The two free places would show it if the rest of the stack were moved or split up.
        Wardrobe game({c.thing, "", ""});
        game.party.SetEmptyWeapon(game.kara);
        game.At(0).numberInStack = 5;
        game.Drag(0, c.place);
        EXPECT_EQ(game.Worn(c.place), c.thing);
        // Five become one that is worn and four that stay. The weapon's place is tried as well as
        // an ordinary one.
        EXPECT_EQ(game.kara.myWornEquipmentIB[c.place]->numberInStack, 1);
        EXPECT_EQ(game.Carried(), std::string(c.thing) + " - -") << "the others stay where they lay";
        EXPECT_EQ(game.At(0).numberInStack, 4);
    }
}

TEST(Wearing, BeastsTakeThingsOff) {
    Wardrobe game({"helmet", ""});
    // An animal is refused things made for humanoids alone. Once the helmet is open to others it
    // goes on, and a free place takes it off again.
    game.kara.isHumanoid = false;
    game.kara.isAnimal = true;
    game.Drag(0, Place::Head);
    EXPECT_EQ(game.Worn(Place::Head), "-") << "made for people";
    // The refused helmet still lies in place 0, so the same drag can be tried again.
    game.At(0).usableOnlyByHumanoids = false;
    game.Drag(0, Place::Head);
    EXPECT_EQ(game.Worn(Place::Head), "helmet");
    game.Drag(1, Place::Head);
    EXPECT_EQ(game.Worn(Place::Head), "-");
}

TEST(Wearing, SetsOffOnce) {
    Wardrobe game({"helmet", ""});
    game.At(0).activateTriggersOnEquip = {"a voice"};
    game.At(0).blinkUntilEquipped = true;
    // Kept before the drag, because afterwards the helmet is worn and place 0 holds something
    // else.
    const Ref<ItemBase> helmet = game.party.inventoryItems[0];
    game.Drag(0, Place::Head);
    EXPECT_TRUE(helmet->hasBeenEquipped);
    EXPECT_FALSE(helmet->blinkUntilEquipped);
}

} // namespace
