"""Turns a plan and a list of things into a scene that the party can walk through.

Plans are drawn as `tools/art/lay.py` reads them; `corner` is the place in the world of the plan's lowest left sign. A thing at
(15, -35) stands on the middle of that tile.
"""
import json
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent
CONTENT = HERE.parents[1] / "content"
sys.path[:0] = [str(HERE), str(HERE.parent / "art")]
from lay import lay, tilemap

GROUND_MAPS = ["Water", "Ground", "Shore", "Fringe dirt", "Fringe gravel", "Fringe stone", "Fringe path", "Fringe grass", "Flowers", "Shade", "Faces"]


def solid(tiles, corner, name, layer):
    """Unseen ground that stops whoever its layer is for."""
    made = tilemap(name, {tile: "Tiles/shade_0" for tile in tiles}, corner)
    made["layer"] = layer
    made["components"]["Tilemap"]["enabled"] = False
    made["components"]["TileCollider"] = {}
    return made


def grid(plan, corner, water="cave", beneath=".", flowers=None, fog=False, blocked=()):
    """The ground with all its maps. Rock stops everybody, its top also every glance."""
    maps = lay(plan, water, beneath)
    if flowers:
        maps["Flowers"] = {(x - corner[0], y - corner[1]): f"Outdoor/flowers_{kind}" for (x, y), kind in flowers.items()}
    # Tile (x, y) of the world is cell (x - 1, y - 1) of the grid, which stands half a tile off.
    cell = (corner[0] - 1, corner[1] - 1)
    objects = []
    for order, name in enumerate(name for name in GROUND_MAPS if name in maps):
        made = tilemap(name, maps[name], cell)
        made["components"]["Tilemap"]["sortingOrder"] = order
        if name == "Water":
            made["layer"] = "Water"
            made["components"]["TileCollider"] = {}
        objects.append(made)
    if "Tops" in maps:
        top = tilemap("Ceiling", maps["Tops"], cell)
        top["layer"] = "Ceiling"
        top["components"]["Tilemap"].update(sortingLayer="Tops")
        top["components"]["TileCollider"] = {}
        objects.append(top)
    rock = set(maps.get("Faces", {})) | set(maps.get("Tops", {})) | {(x - corner[0], y - corner[1]) for x, y in blocked}
    if rock:
        objects.append(solid(rock, cell, "Walls", "MinorObstructions"))
    if fog:
        cover = tilemap("FogBlocker", {(x, y): "Tiles/fog" for y in range(len(plan)) for x in range(len(plan[0]))}, cell)
        cover["layer"] = "Fog"
        cover["components"]["Tilemap"].update(sortingLayer="Foreground", color="#404048")
        cover["components"]["TileCollider"] = {}
        objects.append(cover)
    return {"name": "Grid", "position": [0.5, 0.5], "children": [{"name": "Ground", "children": objects}]}


def thing(name, sprite, at, layer="Characters", order=None, children=(), **components):
    look = {"sprite": sprite, "sortingLayer": layer, "sortingOrder": 60 - round(at[1] * 100) if order is None else order}
    made = {"name": name, "position": list(at), "components": {"SpriteRenderer": look, **components}}
    return {**made, "children": list(children)} if children else made


def light(color, strength, reach):
    return {"PointLight": {"color": color, "intensity": strength, "range": reach}}


def way_out(name, sprite, at, to, arrive, kind, direction="Out", sound=3, **more):
    """Opens where the leader comes within reach of it."""
    return {**thing(name, sprite, at, BoxCollider={"size": [1.2, 1.6], "offset": [0, 0.4]}, LoadNewArea={
        "levelName": to, "playerNewLocX": arrive[0], "playerNewLocY": arrive[1], "m_locationState": kind, "m_ExitDirection": direction,
        "mySound": sound, "colliderName": "."}, **more), "layer": "ExitLayers"}


def container(name, kind, at, holds, gold=0, lock=0):
    """`lock` is how hard it is to pick; 0: none."""
    record = {"goldCoins": gold, **({"locked": True, "lockDifficulty": lock} if lock else {})}
    return {"name": name, "template": "Prefabs/Containers/" + kind, "position": list(at), "components": {
        "SpriteRenderer": {"sortingOrder": 60 - round(at[1] * 100)}, "StashController": {"genericItems": list(holds), "stashBase": record}}}


def door(name, kind, at, lock=0, key=""):
    """The key is an item's name."""
    record = {"locked": True} if lock or key else {}
    return {"name": name, "template": "Prefabs/Doors/" + kind, "position": list(at), "components": {
        "SpriteRenderer": {"sortingOrder": 60 - round(at[1] * 100)}, "DoorController": {"lockDifficulty": lock, "keyName": key, "doorBase": record}}}


def summoning_stone(name, at, awake=False):
    """Travellers arrive in front of it."""
    order = 60 - round(at[1] * 100)
    runes = {**thing("Runes", "Props/summoning_stone_runes", (0, 0), order=order + 1, **light("#a0e0ff", 0.9, 4)), "active": False}
    return thing(name, "Props/summoning_stone", at, order=order, children=[runes], BoxCollider={"size": [0.8, 1.3], "offset": [0, 0.4]}, StoneController={
        "stoneName": name, "teleportLoc": [at[0], at[1] - 1], "activateOnLoad": awake, "runes": "./Runes"})


def marks(creatures):
    """Where somebody stands when the party first comes."""
    return [{"name": name, "position": list(at)} for name, at in creatures]


def den(name, kinds, tiles):
    """Ground on which these monsters come again as the days pass."""
    made = tilemap(name, {tile: "Tiles/shade_0" for tile in tiles}, (-1, -1))
    made["components"]["SpawnRules"] = {"whoCanSpawnHere": kinds}
    return made


def day(name, *changes):
    """Where a townsperson is in each fortieth of the day, from midnight on: (first hour, place, what happens there ...)."""
    hours = []
    for hour in range(41):
        _, at, *what = max((c for c in changes if c[0] <= hour), key=lambda c: c[0])
        indoors = "indoors" in what
        flags = {flag: True for flag in what if flag != "indoors"}
        hours.append({"name": str(hour), "position": list(at), "components": {"TownsfolkPaths": {"m_locationState": "Indoor" if indoors else "Outdoor", **flags}}})
    return {"name": name, "children": hours}


def place(title, short, kind, ground, things, creatures, music, ambient, townsfolk=(), exits=(), banner=True, paths=(), dens=(), stones=(), **more):
    maps = ground["children"][0]["children"]
    has = lambda name: any(m["name"] == name for m in maps)
    at = lambda name: f"/Grid/Ground/{name}"
    piece = {"clip": "Music/" + music, "loop": True, "volume": 0}
    scene = {
        "sceneTitle": title, "sceneAbbrev": short, "titlePopUp": banner, "m_locationState": kind, "containerDataHandler": ".", "spawnEntities": "/Marks",
        "musicController": "/Music", "loadNewArea": "/SceneManager/Ways", "exitContainer": "/Exits", "stashContainer": "/Containers/Stashes", "stonesContainer": "/Containers/Stones",
        "secretContainer": "/Containers/Secrets", "townsfolkPathHolder": "/Containers/Paths", "particleContainer": "/Containers/Particles",
        "sweeperHolder": "/Flight/Sweeper", "fleeBlocksTester": "/Flight/Field",
        "avoidanceTilemaps": [at(name) for name in ("Water", "Ground") if has(name)], "waterTilemaps": [at("Water")] if has("Water") else [], **more}
    if has("FogBlocker"):
        scene["fogBlockerTilemap"] = at("FogBlocker")
    holders = ["Entities", "Townsfolk", "Heroes", "Triggers", "Others", "Stashes", "Secrets", "Stones", "Paths", "Particles"]
    held = {"Townsfolk": list(townsfolk), "Paths": list(paths), "Stones": list(stones)}
    keeper = {"SpawnController": {"maxMonsters": len(creatures) + 2, "dungeonSpawnInterval": 1, "spawnRuleAreas": [f"/Dens/{d['name']}" for d in dens]}}
    return {"objects": [
        {"name": "SceneManager", "components": {"SceneController": scene, "ContainerDataHandler": {
            "entityContainerTransform": "/Containers/Entities", "townsfolkContainerTransform": "/Containers/Townsfolk", "heroContainerTransform": "/Containers/Heroes",
            "triggerContainerTransform": "/Containers/Triggers", "otherObjectsTransform": "/Containers/Others", "stonessContainerTransform": "/Containers/Stones"}},
         "children": [{"name": "Ways", "components": {"LoadNewArea": {}}}]},
        {"name": "Light", "components": {"AmbientLight": {"color": ambient}}},
        {"name": "Music", "components": {"AudioSource": piece, "MusicController": {
            "source1": ".", "source2": "./Second", "dayMusicSource": ".", "dayMusicClip": "Music/" + music}}, "children": [{"name": "Second", "components": {"AudioSource": piece}}]},
        ground,
        {"name": "Things", "children": list(things)},
        {"name": "Exits", "children": list(exits)},
        {"name": "Flight", "template": "Prefabs/Game/flight"},
        {"name": "Containers", "children": [
            {"name": name, **({"components": keeper} if dens and name == "Entities" else {}), "children": held.get(name, [])} for name in holders]},
        *([{"name": "Dens", "children": list(dens)}] if dens else []),
        {"name": "Marks", "components": {"SpawnEntites": {"heroContainer": "/Containers/Heroes", "triggerContainer": "/Containers/Triggers"}}, "children": marks(creatures)},
    ]}


def write(name, scene):
    (CONTENT / "scenes" / (name + ".json")).write_text(json.dumps(scene, ensure_ascii=False, indent=1) + "\n")
