"""The panels that cover the field, one at a time. Each has a frame, a title and a way out; what stands in it is made by a module
of its own, panel_<name>.py, once there is one:

    CONTENT = [...]                                     objects for the frame; places count from its middle
    FIELDS = {"pageDisplayBox": "./Pages/Number"}       what the interface has to know of them: the way from the panel

Buttons call the interface with `ask("ChangeInventoryRange", 1)`.
"""
import importlib.util

from interface import *

SCREEN = "/GameManager/Interface"


def ask(operation, argument=None):
    return {"on": SCREEN, "call": "UIController." + operation, **({} if argument is None else {"with": str(argument)})}


# Name: title, what closes it, the interface's list of its elements, size. The party's portraits stay in view beside the large ones.
LARGE = (1640, 960)
PANELS = {
    "Inventory": ("Inventory", "ToggleInventory", "inventoryUIElements", LARGE),
    "Settings": ("Tessarine", "ToggleSettings", "settingsUIElements", (520, 680)),
    "Preferences": ("Preferences", "ToggleSettings", "settingsPreferencesElements", (940, 880)),
    "Credits": ("Credits", "ToggleCredits", "creditsUIElements", LARGE),
    "Bestiary": ("Monster Lore", "ToggleMonsterStatistics", "monsterStatisticsUIElements", LARGE),
    "Quests": ("Quests", "ToggleQuests", "questUIElements", LARGE),
    "Spoils": ("Victory", None, "combatResolutionUIElements", (900, 720)),
    "Camp": ("Camp", None, "campingUIElements", (900, 300)),
    "Gifts": ("Give an Item", None, "giveItemUIElements", (760, 620)),
    "Recipes": ("Recipes", "ToggleRecipes", "recipeUIElements", LARGE),
    "Formation": ("Formation", "FormationBackButton", "formationUIElements", (760, 640)),
}


def content_of(name):
    if not importlib.util.find_spec("panel_" + name.lower()):
        return [], {}
    module = importlib.import_module("panel_" + name.lower())
    return module.CONTENT, module.FIELDS


def from_panel(name, way):
    if isinstance(way, list):
        return [from_panel(name, each) for each in way]
    return f"./Panels/{name}{way[1:]}" if way == "." or way.startswith("./") else way


def panels():
    """The objects, and the fields of the interface that lead to them."""
    made, fields = [], {}
    for name, (title, closing, elements, size) in PANELS.items():
        content, ways = content_of(name)
        parts = [translated(label("Title", title, (size[0] - 160, 56), (0, size[1] / 2 - 52), font_size=38, font="Title"))]
        if closing:
            parts.append(cross("Close", size, [ask(closing)]))
        at = {"Camp": (0, 190)}.get(name, (60 if size == LARGE else 0, 0))
        made.append(panel(name, size, at, parts + content, anchor=(0.5, 0) if name == "Camp" else (0.5, 0.5), active=False))
        fields[elements] = [f"./Panels/{name}"]
        fields.update({field: from_panel(name, way) for field, way in ways.items()})
    return element("Panels", (0, 0), stretch=(0, 0, 0, 0), children=made), fields
