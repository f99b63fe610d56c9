"""A hall in which every part of the engine can be seen and tried: content/scenes/engine_hall.json."""
import json
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent
sys.path[:0] = [str(HERE), str(HERE.parent / "art")]
from interface import *
from lay import lay, tilemap

PLAN = ["########################",
        "########################",
        "###..............#######",
        "##....,,,,........######",
        "##...,,,,,,.........####",
        "##....,,,,......~~~..###",
        "##............~~~~~~..##",
        "##__________.~~~~~~~..##",
        "##__________..~~~~~...##",
        "##__________....~~....##",
        "###___________........##",
        "########################",
        "########################"]
ORDER = ["Water", "Ground", "Shore", "Fringe dirt", "Fringe gravel", "Fringe stone", "Shade", "Faces", "Tops"]


def thing(name, sprite, at, order=None, **components):
    look = {"sprite": sprite, "sortingLayer": "Characters", "sortingOrder": -round(at[1] * 100) if order is None else order}
    return {"name": name, "position": list(at), "components": {"SpriteRenderer": look, **components}}


def hall():
    maps = lay(PLAN)
    objects = []
    for order, name in enumerate(n for n in ORDER if n in maps):
        made = tilemap(name, maps[name], (-12, -7))
        made["components"]["Tilemap"]["sortingOrder"] = order
        if name == "Faces":
            made["components"]["TileCollider"] = {}
        objects.append(made)
    grid = {"name": "Grid", "position": [0.5, 0.5], "children": objects}

    stroll = {"class": "AnimationClip", "frames": [16, 17, 18, 19, 20, 21, 22, 23], "framesPerSecond": 10, "length": 8, "tracks": [
        {"value": "position.x", "points": [[0, -6], [3.5, 1], [4, 1], [7.5, -6], [8, -6]]},
        {"value": "scale.x", "points": [[0, 1], [4, -1]], "jumps": True}]}
    walker = {"class": "AnimatorController", "states": [{"name": "Stroll", "clip": "Animations/engine_hall_stroll"}]}

    fire = {"name": "Campfire", "position": [-6, 1], "components": {
        "SpriteRenderer": {"sprite": "Props/campfire_0", "sortingLayer": "Characters", "sortingOrder": -100},
        "Animator": {"controller": "Animations/engine_hall_fire"},
        "PointLight": {"color": "#ffb060", "intensity": 1.3, "range": 7},
        "AudioSource": {"clip": "ambience/campfire", "loop": True, "playsAtStart": True, "spatialBlend": 1}},
        "children": [{"name": "Sparks", "position": [0, 0.3], "components": {"ParticleSystem": {
            "rate": 14, "lifetime": [0.6, 1.4], "speed": [0.6, 1.4], "angle": [70, 110], "area": [0.5, 0.1], "size": [0.04, 0.08], "color": "#ffcf70",
            "endColor": "#ff402000", "sortingLayer": "Tops"}}}]}
    burning = {"class": "AnimationClip", "frames": list(range(8)), "framesPerSecond": 10}
    blaze = {"class": "AnimatorController", "states": [{"name": "Burn", "clip": "Animations/engine_hall_burning"}]}

    world = [
        {"name": "Camera", "position": [0, 0, -10], "components": {"Camera": {"isLit": True, "background": "#08060a"}, "PixelPerfectCamera": {}, "AmbientLight": {"color": "#5a5470"}}},
        {"name": "Music", "components": {"AudioSource": {"clip": "Music/under_the_mountain", "loop": True, "playsAtStart": True, "volume": 0.5}}},
        grid, fire,
        thing("Zezu", "Characters/Zezu_atlas_1_16", (-6, -2), Animator={"controller": "Animations/engine_hall_walker"}),
        thing("Chest", "Props/chest_0", (-8, 2)),
        thing("Mushroom", "Cave/mushroom_glow_0", (7, 2), PointLight={"color": "#50d0ff", "intensity": 0.9, "range": 4}),
        thing("Stalagmite", "Cave/stalagmite_1", (2, 2)),
    ]
    window = panel("Window", (560, 620), (-30, -30), anchor=(1, 1), pivot=(1, 1), children=[
        label("Title", "The hall of trials", (500, 56), (0, 268), font_size=40, font="Title", color=COPPER),
        label("Text", "Everything here <color=#ffd080>answers</color>: press, pull and turn it. 松明の火 · 火把 · 횃불", (500, 80), (0, 200), font_size=22, alignment=(0, 1)),
        button("More sparks", "More sparks", (240, 56), (-130, 130), click=[{"on": "/Campfire/Sparks", "call": "ParticleSystem.Play"}]),
        button("No sparks", "No sparks", (240, 56), (130, 130), click=[{"on": "/Campfire/Sparks", "call": "ParticleSystem.Stop"}]),
        slider("Slider", (500, 36), (0, 70)),
        toggle("Toggle", "The light of reason", (500, 40), (0, 20), on=True),
        *dropdown("Dropdown", ["Slow and steady", "At a walk", "Run!"], (500, 48), (0, -40)),
        scroll_list("List", [f"{n}. {word}" for n, word in enumerate("Rope Lantern Chalk Bread Cheese Blanket Needle Thread Map Whistle Candle Salt".split(), 1)], (500, 190), (0, -190)),
    ])
    return {"objects": world + [canvas("Interface", [window])]}, {
        "engine_hall_stroll": stroll, "engine_hall_walker": walker, "engine_hall_burning": burning, "engine_hall_fire": blaze}


if __name__ == "__main__":
    content = HERE.parents[1] / "content"
    scene, animations = hall()
    (content / "scenes").mkdir(exist_ok=True)
    (content / "data" / "Animations").mkdir(parents=True, exist_ok=True)
    (content / "scenes" / "engine_hall.json").write_text(json.dumps(scene, ensure_ascii=False, indent=1) + "\n")
    for name, made in animations.items():
        (content / "data" / "Animations" / (name + ".json")).write_text(json.dumps(made) + "\n")
