"""Where battles under the earth are fought: content/scenes/combat_underground.json.

The field reaches from x = -7 to 6 and from y = -4 to 4. The party comes in from the left, its enemies from the right; behind them
the ways are closed. The camera stands still over the middle.
"""
from math import cos, sin

from places import *

LEFT, RIGHT, LOW, HIGH = -7, 6, -4, 4
CORNER, WIDTH, HEIGHT = (-15, -10), 30, 22
FIELD = [(x, y) for y in range(LOW, HIGH + 1) for x in range(LEFT, RIGHT + 1)]


def is_floor(x, y):
    on_field = LEFT <= x <= RIGHT and LOW <= y <= HIGH
    way_in = -12 <= x <= 11 and -1 <= y <= 1
    near_side = -5 - (sin(0.55 * x + 1) > 0)
    return on_field or way_in or (LEFT - 1 <= x <= RIGHT + 1 and near_side <= y <= 1)


def sign(x, y):
    if not is_floor(x, y):
        return "#"
    if -1 <= y + 0.8 * sin(0.5 * x) <= 0.9:
        return ";"
    return "," if sin(0.8 * x + 2) + cos(1.1 * y + 0.5 * x) > 1.3 else "."


def plan():
    return ["".join(sign(x + CORNER[0], y + CORNER[1]) for x in range(WIDTH)) for y in range(HEIGHT - 1, -1, -1)]


def area(name, tiles, sprite="Highlighters/movement", shown=False, order=9):
    """A map that says something about tiles."""
    made = tilemap(name, {tile: sprite for tile in tiles}, (-1, -1))
    made["components"]["Tilemap"].update({"sortingOrder": order} if shown else {"enabled": False})
    return made


def strip(name, row, tiles, order=4):
    """A band of ground, as wide as two screens. The battle moves it sideways, and some bands are not there at all."""
    return {"name": name, "children": [{**tilemap("Band", {(x, row): tile for x, tile in tiles.items()}, (-1, -1)), **{}}]}


def pebbles(row, seed):
    tiles = {x: f"Outdoor/flowers_{5 + (x * 7 + seed) % 3}" for x in range(-16, 16) if sin(1.9 * x + seed) + cos(0.7 * x * seed) > 1.2}
    tiles[-16], tiles[15] = tiles.get(-16, "Outdoor/flowers_5"), tiles.get(15, "Outdoor/flowers_6")
    made = strip(f"tileStrip_{row}", row, tiles)
    made["children"][0]["components"]["Tilemap"].update(sortingOrder=8, color="#8a7f98")
    return made


def prop(name, sprite, height=1, walls="MinorObstructions", glow=None):
    """Who stands on the tile behind a tall thing is hidden by it. The marker tells other props so while they are placed."""
    tops = [{"name": f"Top {i}", "position": [0, i], "components": {"SpriteRenderer": {}}} for i in range(1, height)]
    markers = [{"name": f"{i}orHigher", "layer": "TransparentFX", "position": [0, 1], "components": {"BoxCollider": {"size": [0.9, 0.9]}}} for i in range(2, height + 1)]
    parts = {"mySpriteRenderers": [".", *(f"./{top['name']}" for top in tops)]}
    for marker in markers:
        parts[{"2": "twoOrHigher", "3": "threeOrHigher", "4": "fourOrHigher"}[marker["name"][0]]] = f"./{marker['name']}"
    look = {"sprite": sprite, "sortingLayer": "Characters"}
    return {"name": name, "layer": walls, "components": {
        "SpriteRenderer": look, "BoxCollider": {"size": [0.8, 0.8]}, "CombatPropController": {**parts, **({"sceneLight": "."} if glow else {})}, **(glow or {})},
        "children": tops + markers}


def holder(name, things):
    """Switched off: what stands here is copied."""
    return {"name": name, "children": [{**thing, "active": False} for thing in things]}


def torch():
    """Stuck into the ground, unless somebody holds it. The light comes from its flame."""
    return {"name": "Torch", "position": [-3, 0, -0.01], "components": {
        "SpriteRenderer": {"sprite": "Props/torch_0", "sortingLayer": "Characters"}, "Animator": {"controller": "Animations/engine_hall_fire"}},
        "children": [{"name": "Light", "position": [0, 0.3], "components": light("#ffb868", 1.5, 13)},
                     {"name": "Glow", "components": {"SpriteRenderer": {}}}]}


def arena():
    drawn = plan()
    ground = grid(drawn, CORNER)
    maps = ground["children"][0]["children"]
    at = lambda name: f"/Grid/Areas/{name}"
    water = tilemap("Water", {(x, y): "Tiles/water_0" for x, y in FIELD if y <= -3 + sin(x)}, (-1, -1))
    water["layer"] = "Water"
    water["components"].update(TileCollider={})
    water["components"]["Tilemap"]["sortingOrder"] = 8
    closed = [(x + CORNER[0], y + CORNER[1]) for y in range(HEIGHT) for x in range(WIDTH) if drawn[HEIGHT - 1 - y][x] != "#"]
    barrier = solid([tile for tile in closed if tile not in FIELD], (-1, -1), "Barrier", "Obstructions")
    barrier["active"] = False
    rows = range(LOW + 1, HIGH)
    ground["children"] += [
        {"name": "Areas", "children": [
            area("Enemies", [(x, y) for x in range(2, 6) for y in rows]), area("Allies", [(x, y) for x in (-2, -1) for y in rows]),
            area("Front", [(2, y) for y in rows]), area("Middle", [(3, y) for y in rows]), area("Rear", [(5, y) for y in rows]),
            area("Ambush", [(x, y) for x in range(3, 7) for y in rows]), area("Nobody", [(0, 0)]),
            area("Edge", [(x, y) for x, y in FIELD if x in (LEFT, RIGHT) or y in (LOW, HIGH)]), area("Props", [(x, y) for x, y in FIELD if x > -3 or abs(y) > 2]),      # the party's places stay free
            area("Lines", FIELD, "Highlighters/grid", shown=True)]},
        {"name": "Strips", "children": [pebbles(row, seed) for row, seed in ((3, 2), (1, 5), (-2, 3), (-3, 7))]},
        {"name": "Water presence", "children": [water]}, barrier]
    battle = {
        "combatCalculator": ".", "combatAbilities": ".", "musicController": "/Music", "combatTorchImage": "/Torch", "combatLight": "/Torch/Light",
        "actionLight": "/Action light", "arenaBarrier": "/Grid/Barrier", "combatGrid": at("Lines"), "combatStashObj": "/Field/Spoils", "TileHolder": "/Grid/Strips",
        "propHolder": "/Props", "propBlockersHolder": "/Blockers", "propHolderMin": 2, "propHolderMax": 6, "propBlockersHolderMin": 1, "propBlockersHolderMax": 4,
        "waterPresence": "/Grid/Water presence", "highlighterHolder": "/Field/Highlighters", "secondaryHighlighterHolder": "/Field/More highlighters",
        "allSpotsTile": at("Enemies"), "allySpots": at("Allies"), "fleeTiles": at("Edge"), "frontLineSpotsTile": at("Front"), "midLineSpotsTile": at("Middle"),
        "rearLineSpotsTile": at("Rear"), "ambushedLineSpotsTile": at("Ambush"), "noStaticSpawns": at("Nobody"), "entireSpawnField": at("Props"),
        "surroundingTiles": [(x, y, 0) for x, y in ((1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0), (-1, -1), (0, -1), (1, -1))],
        **{f"areaOfEffectHighlighter{which}": "template:Prefabs/Highlighters/area_highlighter" for which in ("1", "2")},
        "infoButtonNormal": "Interface/hud_lore"}
    scene = {
        "sceneTitle": "Beneath the Earth", "sceneAbbrev": "CU", "m_locationState": "Underground", "underGround": True, "musicController": "/Music",
        "loadNewArea": "./Ways", "avoidanceTilemaps": ["/Grid/Ground/Ground"], "waterTilemaps": ["/Grid/Water presence/Water"]}
    piece = {"clip": "Music/under_the_mountain", "loop": True, "volume": 0}
    glow = lambda name, x, y, color, sprite: thing(name, sprite, (x, y), **light(color, 0.9, 5))
    return {"objects": [
        {"name": "SceneManager", "components": {"SceneController": scene}, "children": [{"name": "Ways", "components": {"LoadNewArea": {}}}]},
        {"name": "Light", "components": {"AmbientLight": {"color": "#5a5674"}}},
        {"name": "Music", "components": {"AudioSource": piece, "MusicController": {
            "source1": ".", "source2": "./Second", "dayMusicSource": ".", "dayMusicClip": "Music/under_the_mountain"}}, "children": [{"name": "Second", "components": {"AudioSource": piece}}]},
        ground, torch(),
        {"name": "Action light", "components": light("#c8d8ff", 0.5, 3.5)},
        {"name": "Things", "children": [
            glow("Mushrooms left", -9, -3, "#50d0ff", "Cave/mushroom_glow_0"), glow("Mushrooms right", 8, -4, "#a0ff90", "Cave/mushroom_glow_4"),
            glow("Crystal", 8, 4, "#b080ff", "Cave/crystal_1"), thing("Stalagmite", "Cave/stalagmite_2", (-9, 4))]},
        holder("Props", [prop(f"Rocks {i}", f"Cave/rocks_{i}") for i in range(4)] + [prop(f"Mushrooms {i}", f"Cave/mushroom_{i}") for i in range(2)]),
        holder("Blockers", [prop(f"Stalagmite {i}", f"Cave/stalagmite_{i}", 2, "Obstructions") for i in range(4)]),
        {"name": "Field", "children": [{"name": "Highlighters"}, {"name": "More highlighters"}, {"name": "Spoils", "components": {"StashController": {}}}]},
        {"name": "Battle", "components": {"CombatCycler": battle, "CombatCalculator": {"combatCycler": ".", "combatAbilities": "."}, "CombatAbilities": {}, "SpawnEntites": {}}},
    ]}


if __name__ == "__main__":
    print("\n".join(plan()))
    write("combat_underground", arena())
