"""The interface as the player sees it: portraits, buttons, panels and windows, from the furthest to the nearest."""
from battle_hud import FIELDS as BATTLE_HUD, battle_hud, gate
from choice import choice
from container_window import FIELDS as CONTAINER, container_window, lock_panel
from hero_choice import choice_panel, dismissal
from interface import *
from panels import SCREEN, ask, panels
from saved_games import saved_games
from slots import FIELDS as SLOTS

MANAGER = "/GameManager"

# The buttons of the screen: what a press does, or the list that it opens with what a choice does; and their notes.
LINE_UP = {
    "Torch": ({"on": MANAGER + "/ToggleLight", "call": "ToggleTorch", "with": "true"}, "Light or put out the torch."),
    "Search": (["Ore", "Ingredients", "Monsters", "Secrets", "Items", "Traps"], "Search the surroundings, for one kind of thing above all."),
    "Camp": ({"on": MANAGER + "/ToggleLight", "call": "ToggleCampFire"}, "Make camp and rest."),
    "Action": (["Use a Spell", "Use an Item", "Dig", "Whisper", "Cast Again"], "Cast, use, dig or whisper."),
    "Talent": ({"on": MANAGER + "/AbilityDetails", "call": "ChooseTalent"}, "Use the leader's talent."),
    "Map": ({"on": SCREEN, "call": "ToggleMap"}, "Look at the map."),
    "Stealth": ({"on": "/Player", "call": "PlayerController.ToggleStealth", "with": "true"}, "Sneak, or walk upright again."),
}
CORNER = {
    "Menu": ({"on": SCREEN, "call": "ToggleSettings"}, "Settings, saved games and the way out."),
    "Lore": (["Monster Lore", "Quests", "Teleport", "Recipes"], "Read what the party knows."),
}


def hud_button(name, does, note, at, anchor):
    """All but the menu wait until the story has given them to the player. The lists rest at a value behind their last choice, so that every choice is a change."""
    parts = {**picture("hud_" + name.lower()), "TooltipController": {"tooltipNote": note}}
    if isinstance(does, dict):
        return element(name, (80, 80), at, anchor=anchor, active=name == "Menu", components={**parts, "Button": {"onClick": [does]}})
    parts["Dropdown"] = {"value": 6 if name == "Search" else 5, "options": [{"text": text} for text in does], "onValueChanged": [{"on": SCREEN, "call": name + "Option"}]}
    return element(name, (80, 80), at, anchor=anchor, active=False, components=parts, children=[
        option_list(240, 46 * len(does) + 12, upwards=anchor[1] == 0, components={"DropDownDetector": {}})])


def layer(name, children=()):
    return element(name, (0, 0), stretch=(0, 0, 0, 0), children=list(children))


PORTRAITS = range(1, 7)


def portrait(place):
    """Its first child sends the hero away."""
    dismiss = cross("Dismiss", (64, 64), [{"on": MANAGER + "/Party", "call": "PartyController.DismissPopUp"}], active=False)
    return element(f"UI_PlayerSlot_{place}", (64, 64), (58, -60 - 88 * place), anchor=(0, 1), active=False, children=[dismiss],
                   components={"Image": {}, "Button": {"onClick": [ask("ToggleInventory")]}})


def bar(name, kind, x):
    """Stands upright beside the face."""
    fill = element("Fill", None, stretch=(4, 4, 4, 4), components=picture("bar_" + kind, isTarget=False))
    made = element(name, (76, 16), (x, 0), components={**picture("bar_frame", (2, 2), isTarget=False), "Slider": {"value": 1, "fill": "./Fill", "interactable": False, "disabledColor": "#ffffff"}}, children=[fill])
    made["rotation"] = 90
    return made


def face_frame():
    back = element("Back", (76, 76), components=picture("slot_0", (4, 4), isTarget=False))
    return element("Bars", (0, 0), anchor=(0, 1), active=False, children=[bar("Life", "health", 48), bar("Mana", "mana", 64), back])


def ready(name, **more):
    return {"name": name, "template": "Prefabs/Interface/" + name, **more}


def death_screen():
    load = {"name": "Load", "components": {"Button": {"onClick": [{"on": MANAGER, "call": "Database.EnablePopUp", "with": "Load"}]}}}
    go_on = {"name": "Continue", "components": {"Button": {"onClick": [{"on": MANAGER, "call": "Database.LoadLastSave"}]}}}
    return ready("death_screen", children=[{"name": "Panel", "children": [go_on, load]}])


def interface():
    covers, ways = panels()
    made = canvas("Interface", [
        ready("screen_flash"),
        layer("Bars", [face_frame()]),
        layer("Made Bars"),
        layer("Portraits", [portrait(i) for i in PORTRAITS]),
        layer("Buttons", [hud_button(name, *button, (-264 + 88 * i, 56), (0.5, 0)) for i, (name, button) in enumerate(LINE_UP.items())]),
        layer("Corner", [hud_button(name, *button, (56 + 88 * i, -56), (0, 1)) for i, (name, button) in enumerate(CORNER.items())]),
        element("Stick", (160, 160), (130, 130), anchor=(0, 0), components={"FixedJoystick": {}}),
        battle_hud(),
        layer("Pop-ups"),
        container_window(), lock_panel(),
        covers,
        layer("Highlights"),
        layer("Top pop-ups"),
        *(ready(name) for name in ("screen_fade", "banter_panel")), death_screen(), saved_games(),
        layer("Windows", [
            {"name": "Message Log", "template": "Prefabs/Game/messageQueuer", "active": False},
            {"name": "Dialogue Scroll", "active": False, "components": {"Element": {}, "ScrollController": {}}},
            choice_panel(), dismissal(),
            {"name": "Alert", "template": "Prefabs/Game/alertController"}]),
        *(ready(name) for name in ("save_text", "alert_text", "over_top_text", "ending_text", "tooltip_high", "tooltip_low", "tooltip_left", "tooltip_map")),
        choice(),
        gate(),
        element("Loading", (0, 0), stretch=(0, 0, 0, 0), active=False, components={"Image": {"color": "#000000", "isTarget": False}}),
    ])
    made["components"]["UIController"] = {
        "partyController": "../Party", "mainCanvas": ".", "loadingScreen": "./Loading", "screenFlash": "./screen_flash",
        "alertScroll": "./Windows/Alert", "alertController": "./Windows/Alert", "scrollController": "./Windows/Dialogue Scroll",
        "charSelectMenu": "./Windows/Choice", "dismissController": "./Windows/Dismissal",
        "buttonLineUp": ["./Buttons/" + name for name in LINE_UP], "upperLeftButtons": ["./Corner/" + name for name in CORNER],
        "abilityButtonImage": "./Buttons/Talent", "specialActive": "Interface/hud_talent", "specialWaiting": "Interface/hud_talent_waiting",
        "searchDropdown": "./Buttons/Search", "actionDropdown": "./Buttons/Action", "loreDropdown": "./Corner/Lore",
        "ui_playerSlots": [f"./Portraits/UI_PlayerSlot_{i}" for i in PORTRAITS], "ui_SlotImages": [f"./Portraits/UI_PlayerSlot_{i}" for i in PORTRAITS],
        "statSlider": "./Bars/Bars", "createdStatSliders": "./Made Bars", "highlightHolder": "./Highlights",
        "blankItem": "template:Prefabs/Items/Blank/blank_item",
        "saveLoadTab": "./saved_games", "saveLoadText": "./saved_games/Title", "saveLoadButtons": [f"./saved_games/Slot {i}" for i in range(12)],
        "combatItemsHolder": "../Loot", **CONTAINER, **SLOTS, **BATTLE_HUD, **ways,
    }
    return made
