"""The windows of things in the world: what a container holds, and the panel for locks. Parts of the interface in menu_start."""
from interface import *

SCREEN, HERE = "/GameManager/Interface", "./Container/"
SLOTS = 14
BUTTONS = ["Take All", "Take", "Mine", "Gold", "Close"]


def does(operation):
    return [{"on": SCREEN, "call": "UIController." + operation}]


def slot(number):
    look = {**picture("slot_0", (4, 4), isTarget=False)}
    thing = element(f"ItemStash-{number + 1}", (64, 64), components={"Image": {"sprite": "Items/blank_item"}, "Button": {"onClick": [{"on": SCREEN, "call": "UIController.FetchStashItemStats", "with": f"ItemStash-{number + 1}"}]}})
    return element(f"Slot {number + 1}", (76, 76), components=look, children=[thing])


def container_window():
    """Each part is shown and hidden by itself; the first carries the slots, row by row from the middle."""
    grid = {"LayoutGroup": {"direction": "Grid", "cellSize": [76, 76], "spacing": [8, 8], "alignment": [0.5, 0.5]}}
    inside = element("Slots", (600, 168), (0, 28), components=grid, children=[slot(i) for i in range(SLOTS)])
    hidden = {"active": False}
    gold = button("Gold", "0", (150, 52), (-217, -110), does("TakeGold"), **hidden)
    gold["children"][0]["components"]["Label"]["alignment"] = [0.6, 0.5]
    gold["children"].append(image("Coins", "Items/gold_1", (40, 40), (-44, 0)))
    return element("Container", (0, 0), (0, 120), children=[
        panel("Frame", (660, 320), children=[inside], **hidden),
        cross("Close", (660, 320), does("CloseStash"), **hidden),
        translated(button("Take", "Take", (150, 52), (60, -110), does("TakeItem"), **hidden)),
        translated(button("Take All", "Take All", (150, 52), (218, -110), does("TakeAllItems"), **hidden)),
        gold,
        translated(button("Mine", "Mine", (150, 52), (60, -110), does("TakeItem"), **hidden)),
        element("Numbers", (0, 0)), label("Number", "", (60, 60), font_size=20, alignment=(1, 0), more={"outline": 2}, active=False)])


def lock_panel():
    here = lambda operation: [{"call": "DisarmController." + operation, "on": SCREEN + "/Lock"}]
    side = lambda name, text, at, operation: translated(button(name, text, (200, 56), at, here(operation)))
    face = element("Picker", (88, 88), (-190, 20), components=picture("slot_0", (4, 4), isTarget=False), children=[
        element("Face", (76, 76), components={"Image": {"isTarget": False}}), image("Beyond", "Interface/cross", (32, 32), (34, -34), active=False)])
    wait = element("Wait", (200, 16), (70, 16), active=False, components={**picture("bar_frame", (2, 2), isTarget=False), "Slider": {"value": 0, "fill": "./Fill", "interactable": False, "disabledColor": "#ffffff"}},
                   children=[element("Fill", None, stretch=(3, 3, 3, 3), components=picture("bar_experience", isTarget=False))])
    key = element("Key", (72, 72), (-190, -78), components={"Image": {"sprite": "Items/key_1", "isTarget": False}})
    made = panel("Lock", (560, 360), (0, 100), active=False, children=[
        label("Title", "", (460, 52), (0, 132), font_size=34, font="Title"), face, key, image("Key frame", "Interface/focus", (84, 84), (-190, -78), border=(9, 9), active=False),
        side("Pick", "Pick the Lock", (70, 56), "PickLock"), wait, side("Use key", "Use the Key", (70, -32), "UseKey"),
        side("Pickaxe", "Use the Pickaxe", (70, -96), "PickAxe"), side("Disarm", "Disarm", (70, -96), "DisarmTrap"), cross("Close", (560, 360), here("CloseDisarmController"))])
    made["components"]["ButtonTimer"] = {"thisSlider": "./Wait", "sliderObject": "./Wait"}
    made["components"]["DisarmController"] = {
        "titleText": "./Title", "pickLockButton": "./Pick", "unlockButton": "./Use key", "disarmButton": "./Disarm", "pickAxeButton": "./Pickaxe", "closeButton": "./Close",
        "unlockBackground": "./Key frame", "keyImage": "./Key", "keyDefaultSprite": "Items/blank_item", "lockDifficultyIndicator": "./Picker/Beyond",
        "pickerImageSlot": "./Picker", "pickerImage": "./Picker/Face", "unlockTimer": "."}
    return made


FIELDS = {
    "stashInventoryElements": [HERE + name for name in ("Frame", "Close", "Take", "Take All", "Gold", "Mine")],
    "stashSlots": [f"{HERE}Frame/Slots/Slot {i + 1}" for i in range(SLOTS)], "nullItem": "Interface/empty",
    "invStashItemNumberHolder": HERE + "Numbers", "itemDisplayBox": HERE + "Number", "itemDisplayTextBox": HERE + "Number", "disarmController": "./Lock",
}
NAVIGATION = {"playerButtons": [f"{SCREEN}/Portraits/UI_PlayerSlot_{i}" for i in range(1, 7)],
              "stashButtons": [f"{SCREEN}/Container/{name}" for name in ("Take All", "Take", "Gold", "Close")] + [f"{SCREEN}/Container/Frame/Slots/Slot {i + 1}/ItemStash-{i + 1}" for i in range(SLOTS)],
              "disarmButtons": [f"{SCREEN}/Lock/{name}" for name in ("Pick", "Use key", "Pickaxe", "Disarm", "Close")]}
