"""The panel where the player chooses a hero, a spell or a monster, and the question before a hero leaves the party."""
from interface import *

SCREEN, PARTY, WINDOWS = "/GameManager/Interface", "/GameManager/Party", "/GameManager/Interface/Windows/"
SIZE, BUTTON = (1640, 900), 88
DISMISSAL = [WINDOWS + "Dismissal/" + answer for answer in ("Yes", "No")]


def marks():
    """As far apart as a button is high."""
    return [element(name, (0, 0), (0, y)) for name, y in (("Low", -BUTTON / 2), ("High", BUTTON / 2))]


def model(name, operation, children=(), at=(0, 0), face=None):
    """To be copied. Whatever is chosen stands in the name of its picture."""
    press = [{"on": PARTY, "call": "PartyController." + operation, "withObject": "./Picture"}] if operation else []
    return element(name, (BUTTON, BUTTON), at, active=False, components={**picture("slot_0", (4, 4)), "Button": {"onClick": press}},
                   children=[element("Picture", (72, 72), components={"Image": {"isTarget": False, **({"sprite": face} if face else {})}}), *children])


def choice_panel():
    first = (70 - SIZE[0] / 2 + BUTTON / 2, SIZE[1] / 2 - 60 - BUTTON / 2)
    cost = element("Cost", (BUTTON, 24), (0, -BUTTON / 2 - 14), active=False, children=[
        image("Drop", "Interface/bar_mana", (12, 12), (-26, 0)), label("Text", "", (56, 24), (8, 0), font_size=20)])
    about = element("About", (560, 400), (SIZE[0] / 4 + 20, 120), active=False, children=[
        label("Title", "", (560, 100), (0, 140), font_size=34, font="Title", color=COPPER), label("Text", "", (520, 240), (0, -40), font_size=26, alignment=(0.5, 1))])
    words = element("_Words", SIZE, children=[about, cross("Close", SIZE, [{"on": PARTY, "call": "PartyController.CloseCharacterSelect"}])])
    return panel("Choice", SIZE, (60, 0), active=False, children=[
        model("Hero", "AssignCharacterToKiosk", marks(), first), model("Spell", "AssignCharacterToKiosk", marks(), first),
        model("Monster", "PreSpawnMonster", [cost, model("Track", None), *marks()], first, "Interface/QuestMarker"), words])


def dismissal():
    answers = [translated(button("Yes", "Yes", (160, 52), (-100, -50), [{"on": PARTY, "call": "PartyController.DismissCharacter"}])),
               translated(button("No", "No", (160, 52), (100, -50), [{"on": SCREEN, "call": "UIController.CloseWindow", "withObject": WINDOWS + "Dismissal"}]))]
    window = panel("Dismissal", (620, 220), active=False, children=[label("Title", "", (560, 60), (0, 44), font_size=32, font="Title"), *answers])
    window["components"]["DismissController"] = {"titleText": "./Title"}
    return window
