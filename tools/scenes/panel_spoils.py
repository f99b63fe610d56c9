"""What a battle has brought: the fallen above, the story of the fight on the left, the loot on the right."""
from interface import *
from slots import item_slot

SCREEN = "/GameManager/Interface"
ask = lambda operation, argument=None: {"on": SCREEN, "call": "UIController." + operation, **({} if argument is None else {"with": argument})}

SLOTS = [item_slot(f"CombatInv-{i + 1}", (54 + 84 * (i % 4), 100 - 84 * (i // 4))) for i in range(12)]
PICTURES = [f"./Loot/Frame CombatInv-{i + 1}/CombatInv-{i + 1}" for i in range(12)]

STORY = label("Text", "", font_size=20, color=LIGHT, alignment=(0, 1))
STORY["components"]["Element"] = {"anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0, 1], "sizeDelta": [-16, 0], "anchoredPosition": [8, -4]}
STORY["components"]["ContentFitter"] = {}


def story():
    made = scroll_list("Story", [], size=(420, 330), at=(-214, 0))
    made["children"][0]["children"] = [STORY]
    made["components"]["ScrollView"]["content"] = "./Viewport/Text"
    return made


def turn(name, by, frame, y):
    return element(name, (44, 44), (396, y), components={**picture("button_square_0", (5, 5)), "Button": {"onClick": [ask("IncreaseCombatStartNum", str(by))]}}, active=False,
                   children=[image("Arrow", f"Interface/arrow_{frame}", (24, 24))])


BLANK = element("Fallen", (96, 96), (-376, 232), components={"Image": {"enabled": False, "isTarget": False}}, active=False)

CONTENT = [
    element("Cascade", (0, 0)), BLANK, story(), element("Loot", (0, 0), children=SLOTS), turn("Up", -4, 1, 100), turn("Down", 4, 0, -68),
    element("Gold", (220, 48), (-310, -214), children=[image("Coins", "Items/gold_1", (44, 44), (-80, 0)), label("Amount", "0", (130, 44), (20, 0), font_size=30, color=COPPER, alignment=(0, 0.5))]),
    label("Line", "\n", active=False),
    translated(button("Take", "Take All", (200, 60), (110, -290), [ask("TakeAllItems")])), translated(button("Leave", "Continue", (200, 60), (330, -290), [ask("UnloadCombat", "true")])),
]
FIELDS = {
    "combatResolutionUIElements": [".", *PICTURES], "combatInventorySlots": PICTURES, "combatContinue": "./Leave",
    "combatUpTab": "./Up", "combatDownTab": "./Down", "combatResolutionTextBox": "./Story/Viewport/Text", "newLineTextBox": "./Line", "stashGoldText": "./Gold/Amount",
    "cascadingEnemiesHolder": "./Cascade", "cascadingEnemiesBlank": "./Fallen",
}
BUTTONS = [*PICTURES, "./Leave", "./Take", "./Up", "./Down"]            # for keys and pads
