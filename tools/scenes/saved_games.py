"""The window of saved games, a part of the interface in menu_start."""
from interface import *

MANAGER = "/GameManager"


def does(operation, value=None):
    return [{"on": MANAGER, "call": "Database." + operation, **({"with": str(value)} if value is not None else {})}]


def slot(number):
    look = {**picture("button_0", (5, 5)), "Button": {"onClick": does("SetSaveIndex", number)}}
    at = (-447 + 298 * (number % 4), 232 - 222 * (number // 4))
    return element(f"Slot {number}", (286, 214), at, components=look, children=[
        label("Caption", "", (260, 30), (0, 88), font_size=24),
        element("Picture", (256, 144), (0, 2), components={"Image": {"isTarget": False}}),
        label("Time", "", (260, 26), (0, -88), font_size=20, color="#c9b48c")])


def saved_games():
    below = [button("Delete", "Delete", (220, 56), (-360, -388), does("PrepToDelete")), button("Restore", "Restore", (220, 56), (-120, -388), does("PrepToRestor")),
             button("Close", "Close", (220, 56), (360, -388), does("EnablePopUp", "Load"))]
    for made in below:
        made["children"][0]["components"]["LocalizedUIText"] = {"localizationKey": made["name"], "fallbackText": made["name"]}
    return panel("saved_games", (1260, 900), active=False, children=[label("Title", "", (1000, 70), (0, 390), font_size=44, font="Title", color=COPPER), *map(slot, range(12)), *below])

