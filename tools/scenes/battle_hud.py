"""What the screen shows in battles: the buttons of the hero whose turn it is, its quick slots, the order of turns, bars of life.

`battle_hud()` stands in the canvas; FIELDS tells the interface where its parts are.
"""
import json
from pathlib import Path

from interface import *

CONTENT = Path(__file__).resolve().parents[2] / "content"
SCREEN, HERE = "/GameManager/Interface", "./Battle/"

FIELDS = {
    "skipTurnButton": HERE + "Skip", "skipTurnImage": HERE + "Skip", "skipTurnNormal": "Interface/button_0", "skipTurnHighlighted": "Interface/button_1",
    "delayTurnButton": HERE + "Delay", "autoTurnButton": HERE + "Auto", "fleeButton": HERE + "Flee", "combatSummonButton": HERE + "Summon",
    "gridButton": HERE + "Grid", "movementDisplay": HERE + "Movement", "movementNumDisplay": HERE + "Movement/Steps", "turnOrderHolder": HERE + "Turn order",
    "turnOrderFrame": HERE + "Turn order/Frame", "combatStatSlidersGroup": HERE + "Bars", "combatStatSlider": "template:Prefabs/Interface/life_bar",
    "quickSlotLineUp": [HERE + "Quick slots"], "tooltipButton": HERE + "Hints", "combatTooltipButton": HERE + "Battle hints", "loadingScreenSplit": "./Gate",
}


def life_bar():
    """Its fill is the first child of its second, its numbers the fourth."""
    fill = element("Fill", (0, 0), stretch=(2, 2, 2, 2), components=picture("bar_health", (2, 2)))
    return element("life_bar", (64, 12), components={"Slider": {"value": 1, "interactable": False, "fill": "./Inside/Fill"}}, children=[
        element("Frame", (0, 0), stretch=(0, 0, 0, 0), components=picture("bar_frame", (2, 2), isTarget=False)),
        element("Inside", (0, 0), stretch=(0, 0, 0, 0), children=[fill]),
        element("Edge", (0, 0), stretch=(0, 0, 0, 0)),
        label("Numbers", "", stretch=(-40, -12, -40, -12), font_size=14, more={"outline": 2})])


def gate():
    """Two halves of darkness, the lower one first. They open upon the battle."""
    half = lambda name, bottom: {"name": name, "components": {
        "Element": {"anchorMin": [0, bottom], "anchorMax": [1, bottom + 0.5], "pivot": [0.5, 0.5], "sizeDelta": [0, 0], "anchoredPosition": [0, 0]},
        "Image": {"color": "#0c0a12", "isTarget": False}}}
    return element("Gate", (0, 0), stretch=(0, 0, 0, 0), active=False, children=[half("Lower", 0), half("Upper", 0.5)])


def battle_hud():
    hidden = {"active": False}
    does = lambda name, operation, at, anchor=(1, 0): button(name, name, (150, 52), at, click=[{"on": SCREEN, "call": operation}], anchor=anchor, **hidden)
    slots = [element(f"Slot_{i + 1}", (72, 72), (-324 + 81 * i, 0), components={**picture("slot_0", (4, 4)), "Button": {}}) for i in range(9)]
    steps = [image("Boots", "Items/boots_1", (40, 40), (-30, 0)), element("Frame", (0, 0), stretch=(0, 0, 0, 0)), label("Steps", "", (50, 40), (24, 0), font_size=28)]
    return element("Battle", (0, 0), stretch=(0, 0, 0, 0), children=[
        element("Bars", (0, 0), stretch=(0, 0, 0, 0)),
        does("Skip", "SkipTurnProxy", (-95, 56)), does("Delay", "DelayTurnProxy", (-255, 56)), does("Auto", "AutoProxy", (-95, 118)),
        does("Flee", "FleeProxy", (95, 56), (0, 0)), does("Summon", "SummonHeroProxy", (-255, 118)), does("Grid", "ToggleCombatGrid", (-95, -44), (1, 1)),
        panel("Movement", (120, 52), (-255, 180), anchor=(1, 0), kind="panel_dark", children=steps, **hidden),
        element("Turn order", (0, 64), (0, -44), anchor=(0.5, 1), children=[element("Frame", (60, 60), components=picture("slot_0", (4, 4)), active=False)]),
        element("Quick slots", (740, 80), (0, 56), anchor=(0.5, 0), children=slots, **hidden),
        element("Hints", (64, 64), (232, -56), anchor=(0, 1), components=picture("hud_lore"), **hidden),
        element("Battle hints", (64, 64), (232, -56), anchor=(0, 1), components=picture("hud_lore"), **hidden)])


if __name__ == "__main__":
    (CONTENT / "templates" / "Prefabs" / "Interface" / "life_bar.json").write_text(json.dumps(life_bar(), indent=1) + "\n")
