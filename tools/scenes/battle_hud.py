"""What the screen shows in battles: the buttons of the hero whose turn it is, its quick slots, the order of turns, bars of life.

`battle_hud()` stands in the canvas; FIELDS tells the interface where its parts are.
"""
import json
from pathlib import Path

from interface import *

CONTENT = Path(__file__).resolve().parents[2] / "content"
SCREEN, HERE = "/GameManager/Interface", "./Battle/"
FIRST_SLOT = SCREEN + "/Battle/Quick slots/Slot_1"         # takes all presses

FIELDS = {
    "skipTurnButton": HERE + "Skip", "skipTurnImage": HERE + "Skip", "skipTurnNormal": "Interface/hud_skip", "skipTurnHighlighted": "Interface/hud_skip_on",
    "delayTurnButton": HERE + "Delay", "autoTurnButton": HERE + "Auto", "fleeButton": HERE + "Flee", "combatSummonButton": HERE + "Summon",
    "gridButton": HERE + "Grid", "movementDisplay": HERE + "Movement", "movementNumDisplay": HERE + "Movement/Steps", "turnOrderHolder": HERE + "Turn order",
    "turnOrderFrame": HERE + "Turn order/Frame", "combatStatSlidersGroup": HERE + "Bars", "combatStatSlider": "template:Prefabs/Interface/life_bar",
    "actionPanel": HERE + "Action", "actionPanelText": HERE + "Action/Text", "quickSlotLineUp": [HERE + "Quick slots"], "spellButton": HERE + "Quick slots/Slot_9",
    "skillAbilitySpellButtonHolder": HERE + "All skills", "spellAbilityButtonScale": 1.25,
    "tooltipButton": HERE + "Hints", "combatTooltipButton": HERE + "Battle hints", "loadingScreenSplit": "./Gate",
}
# What keys and pads reach. The place for fleeing is the fifteenth.
COMBAT_BUTTONS = ["Skip", "Delay", "Auto", "Summon", "Grid", *(f"Quick slots/Slot_{i}" for i in range(1, 9)), "Quick slots/Slot_8/Skills", "Flee"]
assert COMBAT_BUTTONS.index("Flee") == 14


def life_bar():
    """Its fill is the first child of its second, its numbers the fourth. The game squeezes it to a thin line, or half as much to show the numbers."""
    plain = lambda name, color, inset, **more: element(name, (0, 0), stretch=inset, components={"Image": {"color": color, "isTarget": False}}, **more)
    fill = element("Fill", (0, 0), stretch=(0, 0, 0, 0), components=picture("bar_health", isTarget=False))
    look = {"Slider": {"value": 1, "interactable": False, "fill": "./Inside/Fill"}}
    return element("life_bar", (72, 64), components=look, children=[
        plain("Back", "#0c0a12", (0, 0, 0, 0)), element("Inside", (0, 0), stretch=(2, 12, 2, 12), children=[fill]),
        element("Edge", (0, 0), stretch=(0, 0, 0, 0)),
        label("Numbers", "", (160, 0), font_size=20, more={"outline": 2, "wraps": False}, active=False)])


def gate():
    """Two halves of darkness, the lower one first. They open upon the battle."""
    half = lambda name, bottom: {"name": name, "components": {
        "Element": {"anchorMin": [0, bottom], "anchorMax": [1, bottom + 0.5], "pivot": [0.5, 0.5], "sizeDelta": [0, 0], "anchoredPosition": [0, 0]},
        "Image": {"color": "#0c0a12", "isTarget": False}}}
    return element("Gate", (0, 0), stretch=(0, 0, 0, 0), active=False, children=[half("Lower", 0), half("Upper", 0.5)])


def command(name, operation, note, at, anchor=(1, 0), on=SCREEN, **more):
    look = {**picture("hud_" + name.lower()), "Button": {"onClick": [{"on": on, "call": operation}] if operation else []}, "TooltipController": {"tooltipNote": note}}
    return element(name, (80, 80), at, anchor=anchor, components=look, **{"active": False, **more})


def quick_slot(number):
    """The last one is the pattern for the full list: the distance of its two marks is that of the list's buttons."""
    press = {"on": FIRST_SLOT, "call": "invokeFromFullList" if number == 9 else "invokeAbility"}
    look = {"Image": {"sprite": "Abilities/Blank"}, "Button": {"onClick": [press], "disabledColor": "#ffffff"}, "QuickSlotButton": {"thisButton": "."},
            "TooltipController": {"isAbilityOrSpell": True}}
    if number == 9:
        marks = [element("Top", (0, 0), (0, 32)), image("Too hard", "Interface/cross", (24, 24), (20, -32), active=False)]
        return element("Slot_9", (64, 64), active=False, components=look, children=marks)
    skills = command("Skills", "GenerateSpellsAbilitiesCombat", "All that this hero can do.", (92, 0), (0.5, 0.5), active=True)
    return element(f"Slot_{number}", (72, 72), (-284 + 80 * (number - 1), 0), components=look, children=[skills] if number == 8 else [])


def turn_order():
    """Its first child is copied for each who waits. The two marks are as far apart as two portraits; its own picture frames whose turn it is."""
    face = element("Face", (84, 84), (0, 6), components={"Image": {"keepsShape": True, "isTarget": False}})
    frame = element("Frame", (64, 64), (67, 0), active=False, children=[face, element("Top", (0, 0), (0, 35)), element("Bottom", (0, 0), (0, -35))],
                    components={**picture("slot_0", (4, 4)), "ClipArea": {}, "Button": {}, "TooltipController": {"entityInLineup": True}})
    return element("Turn order", (0, 0), (0, -48), anchor=(0.5, 1), components=picture("slot_2", (4, 4), isTarget=False), children=[frame])


def battle_hud():
    hidden = {"active": False}
    steps = [image("Boots", "Items/boots_1", (40, 40), (-26, 0)), element("Frame", (0, 0), stretch=(0, 0, 0, 0)), label("Steps", "", (50, 40), (24, 0), font_size=30)]
    text = element("Text", (0, 0), stretch=(8, 4, 8, 4), components={"RichLabel": words("", 24)})
    return element("Battle", (0, 0), stretch=(0, 0, 0, 0), children=[
        element("Bars", (0, 0), stretch=(0, 0, 0, 0)),
        command("Skip", "SkipTurnProxy", "End this turn.", (-60, 60)), command("Delay", "DelayTurnProxy", "Let the next one go first.", (-148, 60)),
        command("Auto", "AutoProxy", "This hero chooses for itself what to do now.", (-236, 60)),
        command("Flee", "FleeProxy", "Leave the battle.", (-324, 60)), command("Summon", None, "Call in another hero.", (-60, 148)),
        command("Grid", "ToggleCombatGrid", "Show the tiles, or hide them.", (-56, -56), (1, 1)),
        panel("Movement", (112, 52), (-412, 60), anchor=(0.5, 0), kind="panel_dark", children=steps, **hidden),
        turn_order(),
        panel("Action", (560, 44), (0, -112), anchor=(0.5, 1), kind="panel_dark", children=[text], **hidden),
        element("Quick slots", (0, 0), (0, 60), anchor=(0.5, 0), children=[quick_slot(i + 1) for i in range(9)], **hidden),
        element("All skills", (0, 0), stretch=(0, 0, 0, 0)),
        command("Cancel", "SpellDetails.CancelSpellsCasting", "Choose something else.", (0, 60), (0.5, 0), on="/GameManager/SpellDetails"),
        element("Hints", (64, 64), (232, -56), anchor=(0, 1), components=picture("hud_lore"), **hidden),
        element("Battle hints", (80, 80), (232, -56), anchor=(0, 1), components=picture("hud_hint"), **hidden)])


if __name__ == "__main__":
    (CONTENT / "templates" / "Prefabs" / "Interface" / "life_bar.json").write_text(json.dumps(life_bar(), indent=1) + "\n")
