"""The character sheet: the hero with what it wears on the left, the party's things in the middle, and on the right the card of the
chosen item or the hero's numbers."""
from interface import *
from slots import item_slot

SCREEN = "/GameManager/Interface"


def ask(operation, argument=None):
    return {"on": SCREEN, "call": "UIController." + operation, **({} if argument is None else {"with": str(argument)})}


def icon_button(name, sprite, size, at, click, **more):
    look = {**picture("button_square_0", (5, 5)), "Button": {"onClick": [click]}}
    return element(name, (size, size), at, components=look, children=[image("Icon", sprite, (size - 16, size - 16))], **more)


def action(name, text, size, at, *operations, **more):
    return translated(button(name, text, size, at, [ask(operation) for operation in operations], **more))


# ---- The hero. Places in the order in which the game counts them; the picture of each has the name by which it is known.
PLACES = [("Back", 1, 0), ("Head", 0, 0), ("Neck", -1, 0), ("Weapon", -1, 2), ("Chest", -1, 1), ("Shield", 1, 2), ("Book", 1, 3), ("Waist", 1, 1), ("Hands", -1, 3),
          ("Trinket", 1, 4), ("Feet", 0, 4), ("Finger", -1, 4)]


def place(number, name, column, row):
    made = item_slot(f"BodyItem{name}_Slot-{number + 1}", (172 * column, 252 - 104 * row), 96, [ask("FetchCharacterItemStats")])
    made["name"] = name
    made["children"][0]["children"] = [element("Shape", (0, 0), active=False, components={"Image": {"sprite": f"Interface/worn_{number}", "isTarget": False}})]
    return made


# Every number has room for the icons of what changes it.
ICONS = element("Icons", (0, 0), (-34, 0), anchor=(0, 0.5))


def bar(name, kind, y, text):
    track = element("Track", None, stretch=(4, 4, 4, 4), children=[element("Fill", None, stretch=(0, 0, 0, 0), components=picture("bar_" + kind, isTarget=False))])
    return element(name, (420, 30), (0, y), components={**picture("bar_frame", (2, 2), isTarget=False), "Slider": {"fill": "./Track/Fill", "interactable": False, "disabledColor": "#ffffff"}}, children=[
        track, translated(label("Name", text, (200, 30), (-98, 0), font_size=18, alignment=(0, 0.5), more={"outline": 2})),
        {**label("Number", "", (200, 30), (98, 0), font_size=18, alignment=(1, 0.5), more={"outline": 2}), "children": [ICONS]}])


def hero():
    return panel("Hero", (470, 800), (-550, -36), kind="panel_dark", children=[
        label("Name", "", (330, 48), (-56, 358), font_size=34, font="Title", color=COPPER, alignment=(0, 0.5)),
        translated(label("Level", "Level", (100, 40), (120, 354), font_size=20, alignment=(1, 0.5))), label("Level Number", "", (44, 44), (198, 355), font_size=30, color=COPPER),
        image("Figure", "Interface/empty", (256, 256), (0, 44)), *[place(i, *spot) for i, spot in enumerate(PLACES)],
        bar("Life", "health", -252, "Life"), bar("Mana", "mana", -290, "Mana"), bar("Experience", "experience", -328, "Experience"),
        image("Coins", "Items/gold_1", (40, 40), (-188, -371)), label("Gold", "0", (200, 40), (-60, -371), font_size=26, color=COPPER, alignment=(0, 0.5))])


# ---- The things. The game fills the grids itself; their scale makes one unit of theirs larger than one of the panel.
ZOOM = 1.76


def grid(name, at):
    return {**element(name, (220, 375), at), "scale": [ZOOM, ZOOM]}


def template():
    """The marks over the picture are in the order in which the game looks for them."""
    made = item_slot("Slot", (0, 0), 72, [ask("FetchInventoryItemStats")], anchor=(0, 1), pivot=(0, 1), active=False)
    marks = [element(f"Mark {i}", (72, 72), active=False, components=picture(f"mark_{i}", isTarget=False)) for i in range(7)]
    made["children"] = [made["children"][0], *marks[:6], made["children"][1], marks[6]]
    return {**made, "name": "Template"}


def pages(name, at, turn, leap):
    arrow = lambda label_, frame, x, click: icon_button(label_, f"Interface/arrow_{frame}", 44, (x, 0), click)
    return element(name, (0, 0), at, children=[arrow("Back", 2, -72, ask(turn, -1)), label("Number", "", (92, 44), font_size=20), arrow("On", 3, 72, ask(turn, 1))])


SORTS = [("All", "Kind by Kind", ask("SortByAll")), ("New", "Newest First", ask("SortByNewest")), ("Worth", "Most Valuable First", ask("SortByValue")),
         *[(f"Sort/{kinds}", text, {**ask("SortByItemType"), "withObject": "."}) for kinds, text in (
             ("Weapon/Shield/Arrow/Quiver", "Weapons"), ("Armor/Clothing/Ring/Necklace", "Armor"), ("Potion/Food", "Potions and Food"), ("Ingredient", "Ingredients"), ("Book/LoreBook/SpellBook/Note", "Books"))],
         ("Unknown", "Unidentified", {**ask("SortByUnidentified"), "withObject": "."})]


def sorting():
    rows = []
    for i, (name, text, click) in enumerate(SORTS):
        rows.append(translated(button(name, text, (300, 50), (0, 216 - 54 * i), [click])))
    return panel("Sorting", (340, 520), (-80, -60), rows, active=False)


def things():
    tools = element("Pages", (0, 0), (0, 0), children=[
        icon_button("Size", "Interface/pages_0", 44, (66, -412), ask("ToggleSlotSizes")), icon_button("Second", "Interface/pages_2", 44, (114, -412), ask("DuplicateSlots"))])
    for tool in tools["children"]:                              # the game changes their own pictures
        tool["components"]["Image"], tool["children"] = {"sprite": tool["children"][0]["components"]["Image"]["sprite"]}, []
    return [grid("AllSlots", (-86, 12)), template(), pages("Turn", (-172, -412), "ChangeInventoryRange", "ChangeInventoryRangeMax"),
            icon_button("Sort", "Interface/arrow_0", 44, (18, -412), ask("ToggleSortingMenu")), tools, {**element("Numbers", (0, 0)), "scale": [ZOOM, ZOOM]}]


# ---- The card, and what stands in its place
SIDE, AT = (610, 800), (478, -36)


def card():
    middle, wide = -346, (184, 58)
    split = element("Split", (0, 0), (0, -282), active=False, children=[
        icon_button("Less", "Interface/arrow_2", 44, (-240, 0), ask("ChangeAmountToImpliment", -1)), label("Amount", "1", (60, 44), (-190, 0), font_size=24),
        icon_button("More", "Interface/arrow_3", 44, (-140, 0), ask("ChangeAmountToImpliment", 1)), action("Split", "Split", (130, 48), (-42, 0), "SplitItems")])
    frame = element("Frame", (128, 128), (-224, 318), components=picture("frame_9", (4, 4), isTarget=False), children=[image("Icon", "Interface/empty", (112, 112))])
    question = panel("Question", (606, 190), (0, -302), [label("Text", "", (500, 60), (0, 40), font_size=26), action("Yes", "Yes", (160, 54), (-100, -36), "TrashItem"), action("No", "No", (160, 54), (100, -36), "CancelTrash")], active=False)
    return panel("Card", SIDE, AT, kind="panel_dark", active=False, children=[
        frame, label("Name", "", (420, 76), (66, 338), font_size=30, font="Title", color=COPPER, alignment=(0, 0.5)), label("Material", "", (420, 36), (66, 280), font_size=22, alignment=(0, 0.5)),
        element("Text", (550, 460), (0, 6), components={"RichLabel": words("", 25, alignment=(0, 1), bestFit=True, minSize=14, maxSize=25)}),
        element("Effects", (40, 300), (270, 80), components={"LayoutGroup": {"spacing": [0, 4]}}, children=[element("First", (0, 0))]),
        element("Effect", (36, 36), active=False, components={"Image": {}, "TooltipController": {}}),
        translated(label("Compared", "Compared with what is worn", (560, 30), (0, -238), font_size=18, color="#b09a78", active=False)), split,
        action("Equip", "Wear", wide, (-194, middle), "EquipItem", active=False), action("Unequip", "Take Off", wide, (-194, middle), "UnequipItem", active=False),
        action("Use", "Use", wide, (-194, middle), "ConsumeItemWithChar", active=False), action("Read", "Read", wide, (0, middle), "ReadNote", active=False),
        action("Collect", "Collect", (150, 48), (194, -282), "CollectItems", active=False), action("Grip", "Change Grip", wide, (0, middle), "ToggleWeildTowHanded", active=False), action("Trash", "Throw Away", wide, (194, middle), "TrashPrep", active=False), question])


def number(key, text, column, row, top):
    x, y = -146 + 292 * column, top - 48 * row
    value = label(key, "", (90, 36), (x + 84, y), font_size=24, alignment=(1, 0.5))
    value["children"] = [ICONS]
    return [translated(label("Name of " + key, text, (180, 36), (x - 42, y), font_size=20, color="#cdb894", alignment=(0, 0.5))), value]


def numbers(name, title, other, opens, groups, **more):
    made = [translated(label("Title", title, (560, 48), (0, 358), font_size=30, font="Title", color=COPPER))]
    top = 296
    for group in groups:
        for i, (key, text) in enumerate(group):
            made += number(key, text, i % 2, i // 2, top)
        top -= 48 * ((len(group) + 1) // 2) + 30
        made.append(element("Line", (540, 2), (0, top + 37), components={"Image": {"color": "#6b4a35", "isTarget": False}}))
    made.pop()
    return panel(name, SIDE, AT, made + [action("Other", other, (260, 54), (0, -352), opens)], kind="panel_dark", **more)


STRENGTHS = [[("STR", "Strength"), ("AGI", "Agility"), ("MND", "Mind"), ("SPI", "Spirit"), ("RES", "Resilience"), ("SPD", "Speed")],
             [("ArmorRating", "Armor"), ("TotalDefense", "Defense"), ("ToHit", "To Hit"), ("Dodge", "Dodge"), ("Initiative", "Initiative"), ("MovementRate", "Steps"), ("Willpower", "Willpower"), ("Reflex", "Reflex")]]
RESISTANCES = [[("ResistPhysical", "Physical"), ("ResistMagic", "Magic"), ("ResistSlashing", "Slashing"), ("ResistPiercing", "Piercing"), ("ResistBlunt", "Blunt"), ("ResistFear", "Fear")],
               [("ResistFire", "Fire"), ("ResistIce", "Ice"), ("ResistShock", "Shock"), ("ResistEarth", "Earth"), ("ResistAcid", "Acid"), ("ResistPoison", "Poison")],
               [("ResistMind", "Mind"), ("ResistEvil", "Evil"), ("ResistAlteration", "Alteration")]]


def second_grid():
    return panel("Second", SIDE, AT, [grid("AllDupSlots", (0, 44)), pages("Turn", (0, -352), "ChangeDupInventoryRange", "ChangeDupInventoryRangeMax")], kind="panel_dark", active=False)


CONTENT = [
    hero(), *things(), numbers("Strengths", "Strengths", "Resistances", "ToggleShowResist", STRENGTHS), numbers("Resistances", "Resistances", "Strengths", "ToggleShowStats", RESISTANCES, active=False),
    card(), second_grid(), element("Things", (0, 0), components={"Button": {"onClick": [ask("SetInventoryOnlyState", "true")]}}),
    element("Elsewhere", (0, 0), active=False, children=[element("ItemInv_Slot-1", (0, 0))]), sorting(),
]

BOXES = {f"character{key}BoxText": f"./{page}/{key}" for page, groups in (("Strengths", STRENGTHS), ("Resistances", RESISTANCES)) for group in groups for key, _ in group}
FIELDS = {
    "bodySlots": [f"./Hero/{name}/BodyItem{name}_Slot-{i + 1}" for i, (name, *_) in enumerate(PLACES)], "characterFigure": "./Hero/Figure", "characterNameBoxText": "./Hero/Name",
    "characterLVLBoxText": "./Hero/Level Number", "partyGoldBox": "./Hero/Gold",
    "characterHPSlider": "./Hero/Life", "characterHPBoxText": "./Hero/Life/Number", "characterMPSlider": "./Hero/Mana", "characterMPBoxText": "./Hero/Mana/Number",
    "characterEXPSlider": "./Hero/Experience", "characterEXPBoxText": "./Hero/Experience/Number",
    "allInventorySlots": "./AllSlots", "dupInventorySlots": "./Second/AllDupSlots", "slotTemplate": "./Template", "slotTemplateRect": "./Template", "itemNumberHolder": "./Numbers",
    "pageDisplayBox": "./Turn/Number", "dupPageDisplayBox": "./Second/Turn/Number", "sortingMenu": "./Sorting", "expandButtons": [f"Interface/pages_{i}" for i in (1, 0, 3, 2)],
    "statsLineUp": ["./Things", "./Pages"], "dummySlot": "./Elsewhere/ItemInv_Slot-1",
    "charStatsDisplay": "./Strengths", "charResistDisplay": "./Resistances", "itemStatsDisplay": "./Card", "itemIcon": "./Card/Frame/Icon", "weaponNameBoxText": "./Card/Name",
    "materialBoxText": "./Card/Material", "unifiedInfoBox": "./Card/Text", "enchantHolder": "./Card/Effects", "enchantTemplate": "./Card/Effect", "compareButton": "./Card/Compared",
    "splitSetupGroup": "./Card/Split", "splitNumberDisplay": "./Card/Split/Amount", "equipButton": "./Card/Equip", "unequipButton": "./Card/Unequip", "consumeButton": "./Card/Use",
    "readButton": "./Card/Read", "wieldTwoHandedButton": "./Card/Grip", "collectItemsButton": "./Card/Collect", "trashIcon": "./Card/Trash", "trashOptions": "./Card/Question", "trashText": "./Card/Question/Text", **BOXES,
}
