#!/usr/bin/env python3
'''Makes the ground of every place from its plan: python3 tools/ground.py [place ...]

tools/grounds/<place>.txt is drawn by hand; content/templates/Grounds/<place>.json is made from it. Nothing else is written.

To lay a new place
 1. Draw tools/grounds/<place>.txt. First what holds for the whole plan, then an empty line, then the plan itself:

        corner -10 -20      where in the world the plan's lowest left sign lies; a thing at (x, y) stands on the middle of that tile
        water lake          the kind of water: cave (if nothing is said) or lake
        beneath "           the ground under rock and flowers; if nothing is said, cave earth
        walls house         what rock looks like from the front: rock (if nothing is said), moss, house, theatre, office or kitchen
        fog                 the place is hidden until the party has seen it; for that, the SceneController of its scene says
                            "fogBlockerTilemap": "/Grid/Ground/FogBlocker", or it stays black for good

        ##########
        ##########
        ###"""3###
        ##""::""##
        ##########

    # rock: a face is two tiles high, so leave at least four rows of it between two rooms, and a rim of two around all
    . cave earth   , gravel   _ stone slabs   ; trodden way in a cave   ~ water   a blank: nothing
    " grass        : path     = paving        - planks   c carpet   b blue carpet   0-4 flowers   5-7 tall grass
    % cave earth that looks like rock until somebody finds the way in: the whole place lies under "/Grid/Ground/Hidden 0", the next
      one under "Hidden 1", from left to right. A SecretController has that among its setInactives.

 2. Run this script.
 3. Write content/scenes/<place>.json by hand; underground_Miala_door1.json is a good one to begin with. It takes the ground as
    {"name": "Grid", "template": "Grounds/<place>"} and its things from content/templates/Prefabs/{Cave,Outdoor,Props,...}, which
    bring their picture, their light and what stands in the way: {"template": "Prefabs/Outdoor/well", "position": [37, 7]}.
    Things cover each other by where they stand. Move, add and remove them in the scene: no tool ever writes it.
'''
import json
import sys
from pathlib import Path
from zlib import crc32

sys.dont_write_bytecode = True              # nothing but sources in this folder
from edges import AROUND, case_of

HERE = Path(__file__).resolve().parent
PLANS, MADE = HERE / "grounds", HERE.parent / "content" / "templates" / "Grounds"

# sign: ground sheet, its fringe over lower neighbours, and how high it lies
GROUND = {
    ".": ("tdi_cave", "fringe_dirt", 3), ",": ("tgrav", "fringe_gravel", 4), "_": ("tst_cave", "fringe_stone", 5),
    '"': ("tgras", "fringe_grass", 6), ":": ("tdi_path", "fringe_path", 2), ";": ("tdi_track", None, 2), "=": ("tst_paving", None, 1),
    "-": ("tw", None, 1), "c": ("tc", None, 9), "b": ("tc_blue", None, 9), "~": ("water", None, 0),
}
FLOWERS = "01234567"
WALLS = {"rock": "rock_face", "moss": "rock_face_moss", **{kind: kind + "_wall" for kind in ("house", "theatre", "office", "kitchen")}}

HIDDEN = "%"

# From the lowest to the highest
MAPS = ["Water", "Ground", "Shore", "Fringe dirt", "Fringe gravel", "Fringe stone", "Fringe path", "Fringe grass", "Flowers", "Shade",
        "Faces"]


# ---- Tiles

def lay(plan, water="cave", beneath=".", walls="rock"):
    """The tiles of each map, as {name: {(x, y): sprite}}. y counts up from the last row."""
    signs = {(x, len(plan) - 1 - row): sign for row, line in enumerate(plan) for x, sign in enumerate(line)}
    flowers = {at: f"Outdoor/flowers_{sign}" for at, sign in signs.items() if sign in FLOWERS}
    signs.update({at: beneath for at in flowers})
    outside = "#" if "#" in signs.values() else " "
    at = lambda x, y: signs.get((x, y), outside)
    mask = lambda x, y, test: sum(bit for dx, dy, bit in AROUND if test(x + dx, y + dy))
    twin = lambda x, y: 47 * ((x * 7 + y * 13) % 2)                         # each case is drawn twice
    rock = lambda x, y: at(x, y) == "#"
    low = lambda x, y: rock(x, y) and not rock(x, y - 1)                    # the foot of a face
    high = lambda x, y: rock(x, y) and rock(x, y - 1) and not rock(x, y - 2)
    top = lambda x, y: rock(x, y) and not low(x, y) and not high(x, y)

    maps = {name: {} for name in MAPS + ["Ceiling"]}
    maps["Flowers"] = flowers
    for (x, y), sign in signs.items():
        if sign == " ":
            continue
        if top(x, y) and all(top(x + dx, y + dy) for dx, dy, _ in AROUND):
            maps["Ceiling"][x, y] = "Tiles/rock_top_0"
            continue
        ground = beneath if sign == "#" else sign
        sheet, _, level = GROUND[ground]
        if ground == "~":
            maps["Water"][x, y] = "Tiles/water_" + ("0" if water == "cave" else "16")
            shore = mask(x, y, lambda a, b: at(a, b) not in "~ ")
            if shore:
                maps["Shore"][x, y] = f"Tiles/shore_{water}_{case_of(shore) + twin(x, y)}"
        else:
            number = x % 4 + 4 * (-y % 4)                                   # fields of four by four tiles without a seam
            if sheet.startswith("tc"):
                number = case_of(mask(x, y, lambda a, b: at(a, b) != ground))
            maps["Ground"][x, y] = f"Tiles/{sheet}_{number}"
            for other, (_, fringe, above) in GROUND.items():
                near = mask(x, y, lambda a, b: at(a, b) == other) if fringe and above > level > 0 else 0
                if near:
                    maps["Fringe " + fringe.split("_")[1]][x, y] = f"Tiles/{fringe}_{case_of(near) + twin(x, y)}"
        if sign != "#":
            near = mask(x, y, rock)
            if near:
                maps["Shade"][x, y] = f"Tiles/shade_{case_of(near)}"
        elif top(x, y):
            maps["Ceiling"][x, y] = f"Tiles/rock_top_{case_of(mask(x, y, lambda a, b: not top(a, b))) + twin(x, y)}"
        for row, is_row in ((0, high), (1, low)):                           # faces go on behind the rims of the tops beside them
            here = is_row(x, y)
            if here or (top(x, y) and (is_row(x - 1, y) or is_row(x + 1, y))):
                ends = 0 if not here else (not rock(x - 1, y)) + 2 * (not rock(x + 1, y))
                number = 4 * row + (1, 0, 2, 1)[ends] if WALLS[walls].endswith("_wall") else x % 4 + 4 * row + 8 * ends
                maps["Faces"][x, y] = f"Tiles/{WALLS[walls]}_{number}"
    return maps


def hidden_places(plan):
    """The tiles of each, from left to right."""
    left = {(x, len(plan) - 1 - row) for row, line in enumerate(plan) for x, sign in enumerate(line) if sign == HIDDEN}
    places = []
    while left:
        place, found = set(), [min(left)]
        while found:
            x, y = found.pop()
            if (x, y) in left:
                left.remove((x, y))
                place.add((x, y))
                found += [(x + dx, y + dy) for dx, dy, _ in AROUND]
        places.append(place)
    return places


def cover(number, place, whole, opened, cell):
    """What makes a place look like rock: whatever would lie there and around it if it were."""
    near = {(x + dx, y + dy) for x, y in place for dx in range(-2, 3) for dy in range(-3, 4)}
    parts = []
    for order, name in enumerate(["Shade", "Faces", "Ceiling"], 20):
        tiles = {at: tile for at, tile in whole[name].items() if at in near and opened[name].get(at) != tile}
        if tiles:
            parts.append(tilemap(name, tiles, cell, **({"sortingLayer": "Tops", "sortingOrder": 1} if name == "Ceiling" else {"sortingOrder": order})))
    for name, layer in (("Wall", "MinorObstructions"), ("Dark", "Ceiling")):
        parts.append(tilemap(name, {at: "Tiles/shade_0" for at in place}, cell, layer, enabled=False))
    return {"name": f"Hidden {number}", "children": parts}


# ---- Objects

SIGNS = [chr(c) for c in range(33, 127) if chr(c) not in '"\\'] + [chr(c) for c in range(0xC0, 0x250)]


def tilemap(name, cells, corner, layer=None, **look):
    """One map as an object. Whoever lies on a layer of its own stops those who look out for it."""
    palette = sorted(set(cells.values()))
    keys = dict(zip(palette, SIGNS))
    xs, ys = [x for x, _ in cells] or [0], [y for _, y in cells] or [0]
    rows = ["".join(keys.get(cells.get((x, y)), " ") for x in range(min(xs), max(xs) + 1)) for y in range(max(ys), min(ys) - 1, -1)]
    lowest = [corner[0] + min(xs), corner[1] + min(ys)]
    parts = {"Tilemap": {"keys": "".join(SIGNS[:len(palette)]), "palette": palette, "corner": lowest, "rows": rows, **look}}
    return {"name": name, **({"layer": layer} if layer else {}), "components": {**parts, **({"TileCollider": {}} if layer else {})}}


def heights(places, cell):
    """Grass and trees grow on the rocks round a green place, too, in their shade. Maps leave them out."""
    grass = {(x, y): f"Tiles/tgras_{x % 4 + 4 * (-y % 4)}" for x, y in places}
    near = {(x + dx, y + dy) for x, y in places for dx, dy, _ in AROUND} - places
    rim = {(x, y): f"Tiles/fringe_grass_{case_of(sum(bit for dx, dy, bit in AROUND if (x + dx, y + dy) in places))}" for x, y in near}
    return [{**tilemap(name, tiles, cell, sortingLayer="Tops", sortingOrder=order, color="#78867c"), "layer": "TransparentFX"}
            for order, (name, tiles) in enumerate((("Heights", grass), ("Rim of the heights", rim), ("Crowns", crowns(places))), 1)]


def crowns(places):
    """A wood, here dense and there open, never so near that it would hang over the rim."""
    trees = {}
    chance = lambda x, y, of: crc32(b"%d %d" % (x, y)) // 7 % of
    for x, y in sorted(places, key=lambda at: crc32(b"%d %d" % at)):
        room = all((x + dx, y + dy) in places for dx in range(-1, 2) for dy in range(4))
        apart = [(1, 0)] + [(0, 1)] * (chance(x // 2, y // 3, 3) == 0) + [(1, 1), (1, -1)] * (chance(x // 4, y // 3, 5) == 0)
        if room and not any(at in trees for dx, dy in apart for at in ((x + dx, y + dy), (x - dx, y - dy))):
            trees[x, y] = f"Outdoor/woods_{chance(y, x, 16)}"
    return trees


def around(plan, tile):
    """As far as anybody can look beyond the plan."""
    width, height = len(plan[0]), len(plan)
    return {(x, y): tile for x in range(-16, width + 16) for y in range(-10, height + 10) if not (0 <= x < width and 0 <= y < height)}


def ground(plan, corner=(0, 0), fog=False, **kinds):
    """Rock stops everybody, its top also every glance. Water is there even where none lies: scenes name it."""
    floor, rock = ([line.replace(HIDDEN, sign) for line in plan] for sign in ".#")
    maps = lay(floor, **kinds)
    # Tile (x, y) of the world is cell (x - 1, y - 1) of the grid, which stands half a tile off.
    cell = (corner[0] - 1, corner[1] - 1)
    objects = [tilemap("Water", maps["Water"], cell, "Water", sortingOrder=0)]
    laid = [name for name in MAPS[1:] if maps[name]]
    objects += [tilemap(name, maps[name], cell, sortingOrder=order) for order, name in enumerate(laid, 1 if maps["Water"] else 0)]
    if maps["Ceiling"]:
        objects.append(tilemap("Ceiling", maps["Ceiling"], cell, "Ceiling", sortingLayer="Tops"))
        if not fog:                                                         # rock as far as anybody can see
            beyond = around(plan, "Tiles/rock_top_0")
            if kinds.get("beneath") == '"':
                objects += heights({at for at, tile in {**maps["Ceiling"], **beyond}.items() if tile == "Tiles/rock_top_0"}, cell)
            else:
                objects.append({**tilemap("Beyond", beyond, cell, sortingLayer="Tops"), "layer": "TransparentFX"})    # which maps leave out
    walls = {at: "Tiles/shade_0" for at in {**maps["Faces"], **maps["Ceiling"]}}
    if walls:
        objects.append(tilemap("Walls", walls, cell, "MinorObstructions", enabled=False))
    whole = lay(rock, **kinds)
    objects += [cover(number, place, whole, maps, cell) for number, place in enumerate(hidden_places(plan))]
    if fog:
        everywhere = {(x, y): "Tiles/fog" for y in range(len(plan)) for x in range(len(plan[0]))}
        look = {"sortingLayer": "Foreground", "color": "#404048"}
        objects.append(tilemap("FogBlocker", everywhere, cell, "Fog", **look))
        objects.append({**tilemap("Beyond", around(plan, "Tiles/fog"), cell, **look), "layer": "TransparentFX"})     # nobody ever sees that
    return {"name": "Grid", "position": [0.5, 0.5], "children": [{"name": "Ground", "children": objects}]}


# ---- Files

def read(file):
    """What holds for the whole plan, and its rows."""
    head, _, drawn = file.read_text().partition("\n\n")
    facts = {}
    for line in head.splitlines():
        word, *values = line.split()
        if word == "corner" and len(values) == 2:
            facts[word] = tuple(map(int, values))
        elif word == "fog" and not values:
            facts[word] = True
        elif len(values) == 1 and values[0] in {"water": ("cave", "lake"), "beneath": GROUND, "walls": WALLS}.get(word, ()):
            facts[word] = values[0]
        else:
            sys.exit(f"{file}: {line} says nothing that a plan knows")
    rows = drawn.rstrip("\n").split("\n")
    width = max(map(len, rows))
    for number, row in enumerate(rows, len(head.splitlines()) + 2):
        for sign in row:
            if sign not in GROUND and sign not in FLOWERS + HIDDEN + "# ":
                sys.exit(f"{file}, line {number}: there is no ground {sign}")
    return facts, [row.ljust(width) for row in rows]


ROOM = 136


def written(value, indent=0, before=0):
    """JSON as people write it: whatever fits stands on one line, and drawn rows stand below each other."""
    line = json.dumps(value, ensure_ascii=False)
    if not isinstance(value, (dict, list)) or indent + before + len(line) <= ROOM:
        return line
    if isinstance(value, list):
        return "[" + packed([written(part, indent + 1) for part in value], indent + 1) + "]"
    parts = []
    for key, part in value.items():
        name = json.dumps(key) + ": "
        text = written(part, indent + 1, len(name))
        if key == "rows":
            text = "[" + (",\n" + " " * (indent + 2)).join(map(json.dumps, part)) + "]"
        if "\n" in text:                                                    # what it holds begins on a line of its own
            text = text[0] + "\n" + " " * (indent + 2) + text[1:]
        parts.append(name + text)
    return "{" + packed(parts, indent + 1) + "}"


def packed(parts, indent):
    """Short neighbours share a line."""
    lines = []
    for part in parts:
        whole = "\n" not in part and "{" not in part
        if lines and whole and lines[-1][1] and len(lines[-1][0]) + len(part) + 2 + indent <= ROOM:
            lines[-1] = (lines[-1][0] + ", " + part, True)
        else:
            lines.append((part, whole))
    return (",\n" + " " * indent).join(line for line, _ in lines)


if __name__ == "__main__":
    MADE.mkdir(parents=True, exist_ok=True)
    for place in sys.argv[1:] or sorted(file.stem for file in PLANS.glob("*.txt")):
        file = PLANS / (place + ".txt")
        if not file.exists():
            sys.exit(f"There is no plan {file}")
        facts, plan = read(file)
        note = f"// Made by tools/ground.py from {file.name}. Change that one.\n"
        (MADE / (place + ".json")).write_text(note + written(ground(plan, **facts)) + "\n")
