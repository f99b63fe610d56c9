"""Lays tiles: turns a plan drawn with letters into the tilemaps of a scene, edges and shadows included.

    from lay import lay, tilemap
    maps = lay(["######", "#....#", "#.~~.#", "######"])       # name -> {(x, y): sprite}; y counts up from the last row
    objects = [tilemap(name, cells) for name, cells in maps.items()]

Signs: # rock  . cave earth  , gravel  _ stone slabs  ~ water  " grass  : path  ; trodden way in a cave  = paving  - planks  c carpet  and a blank for nothing.
Where water is, write ~ in caves; pass water="lake" outdoors.
"""
from ground import case_of

# sign: ground sheet, its fringe over lower neighbours, and how high it lies
GROUND = {
    ".": ("tdi_cave", "fringe_dirt", 3), ",": ("tgrav", "fringe_gravel", 4), "_": ("tst_cave", "fringe_stone", 5),
    '"': ("tgras", "fringe_grass", 6), ":": ("tdi_path", "fringe_path", 2), ";": ("tdi_track", None, 2), "=": ("tst_paving", None, 1),
    "-": ("tw", None, 1), "c": ("tc", None, 1), "~": ("water", None, 0),
}
AROUND = ((0, 1, 1), (1, 1, 2), (1, 0, 4), (1, -1, 8), (0, -1, 16), (-1, -1, 32), (-1, 0, 64), (-1, 1, 128))


def lay(plan, water="cave", beneath="."):
    """The tilemaps from the lowest to the highest. Under rock lies the ground `beneath`."""
    height = len(plan)
    sign = {(x, height - 1 - row): s for row, line in enumerate(plan) for x, s in enumerate(line)}
    at = lambda x, y: sign.get((x, y), "#" if "#" in sign.values() else " ")
    mask = lambda x, y, test: sum(bit for dx, dy, bit in AROUND if test(x + dx, y + dy))
    field = lambda x, y: x % 4 + 4 * (-y % 4)
    twin = lambda x, y: 47 * ((x * 7 + y * 13) % 2)
    rock = lambda x, y: at(x, y) == "#"
    low = lambda x, y: rock(x, y) and not rock(x, y - 1)                   # the foot of a face
    high = lambda x, y: rock(x, y) and rock(x, y - 1) and not rock(x, y - 2)
    top = lambda x, y: rock(x, y) and not low(x, y) and not high(x, y)

    maps = {"Water": {}, "Ground": {}, "Shore": {}}
    fringes, faces, tops, shades = {}, {}, {}, {}
    for (x, y), s in sign.items():
        if s == " ":
            continue
        ground = beneath if s == "#" else s
        if top(x, y) and all(top(x + dx, y + dy) for dx, dy, _ in AROUND):
            tops[x, y] = "Tiles/rock_top_0"
            continue
        sheet, _, level = GROUND[ground]
        if ground == "~":
            maps["Water"][x, y] = "Tiles/water_" + str(0 if water == "cave" else 16)
            shore = mask(x, y, lambda a, b: at(a, b) not in "~ ")
            if shore:
                maps["Shore"][x, y] = f"Tiles/shore_{water}_{case_of(shore) + twin(x, y)}"
        else:
            number = field(x, y)
            if sheet == "tc":
                number = sum(bit for bit, dx, dy in ((1, 0, 1), (2, 1, 0), (4, 0, -1), (8, -1, 0)) if at(x + dx, y + dy) != "c")
            maps["Ground"][x, y] = f"Tiles/{sheet}_{number}"
            for other, (_, fringe, above) in GROUND.items():
                if fringe and above > level > 0:
                    near = mask(x, y, lambda a, b: at(a, b) == other)
                    if near:
                        fringes.setdefault(fringe, {})[x, y] = f"Tiles/{fringe}_{case_of(near) + twin(x, y)}"
        if s != "#":
            near = mask(x, y, rock)
            if near:
                shades[x, y] = f"Tiles/shade_{case_of(near)}"
        elif top(x, y):
            tops[x, y] = f"Tiles/rock_top_{case_of(mask(x, y, lambda a, b: not top(a, b))) + twin(x, y)}"
        # Faces go on behind the rims of the tops beside them.
        for row, is_row in ((0, high), (1, low)):
            here = is_row(x, y)
            if here or (top(x, y) and (is_row(x - 1, y) or is_row(x + 1, y))):
                ends = 0 if not here else (not rock(x - 1, y)) + 2 * (not rock(x + 1, y))
                faces[x, y] = f"Tiles/rock_face_{x % 4 + 4 * row + 8 * ends}"
    for fringe in sorted(fringes):
        maps["Fringe " + fringe.split("_")[1]] = fringes[fringe]
    maps.update({"Shade": shades, "Faces": faces, "Tops": tops})
    return {name: cells for name, cells in maps.items() if cells}


SIGNS = [chr(c) for c in range(33, 127) if chr(c) not in '"\\'] + [chr(c) for c in range(0xC0, 0x250)]


def tilemap(name, cells, corner=(0, 0)):
    """A scene object with one tilemap. The cell that was laid at (0, 0) comes to lie at `corner`."""
    palette = sorted(set(cells.values()))
    keys = dict(zip(palette, SIGNS))
    xs, ys = [x for x, _ in cells], [y for _, y in cells]
    rows = ["".join(keys.get(cells.get((x, y)), " ") for x in range(min(xs), max(xs) + 1)) for y in range(max(ys), min(ys) - 1, -1)]
    return {"name": name, "components": {"Tilemap": {
        "keys": "".join(SIGNS[:len(palette)]), "palette": palette, "corner": [corner[0] + min(xs), corner[1] + min(ys)], "rows": rows}}}
