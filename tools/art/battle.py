"""Marks on the field of battle: whose turn it is, where a hero may go, and the lines between the tiles."""
import numpy as np
from effects import template
from files import save, save_sheet
from palette import tone


def turn_ring(frame, frames=8):
    """A ring of light on the ground, flat like the ground itself, that swells and fades."""
    y, x = np.mgrid[0:32, 0:48]
    far = np.hypot((x - 23.5) / 19, (y - 15.5) / 10)
    swell = 0.88 + 0.1 * np.sin(2 * np.pi * frame / frames)
    picture = np.zeros((32, 48, 4), np.uint8)
    for half, colour, strength in ((0.24, tone("gold", 3), 90), (0.13, tone("gold", 5), 200), (0.05, tone("gold", 6), 255)):
        picture[np.abs(far - swell) < half] = (*colour, strength)
    return picture


def tile_mark():
    """White, to be coloured: a full tile with a stronger rim, one pixel away from its neighbours. The game shows it very faintly."""
    picture = np.zeros((32, 32, 4), np.uint8)
    picture[1:31, 1:31] = (255, 255, 255, 255)
    picture[3:29, 3:29] = (255, 255, 255, 130)
    for y, x in ((1, 1), (1, 30), (30, 1), (30, 30)):
        picture[y, x] = 0
    return picture


def grid_tile():
    """Only the corners of a tile, so that the ground stays in sight."""
    picture = np.zeros((32, 32, 4), np.uint8)
    edge = list(range(7)) + list(range(25, 32))
    picture[0, edge] = picture[edge, 0] = (255, 255, 255, 70)
    return picture


def closing_corners(frame, frames=8):
    """Four corners that draw in on a tile and open again: here somebody is about to stand."""
    picture = np.zeros((32, 32, 4), np.uint8)
    gap = 1 + round(2.5 + 2.5 * np.sin(2 * np.pi * frame / frames))
    for thick, colour in ((3, (40, 34, 60, 150)), (2, (255, 255, 255, 235))):
        for y, x in ((gap, gap), (gap, 31 - gap), (31 - gap, gap), (31 - gap, 31 - gap)):
            down, right = (1 if y < 16 else -1), (1 if x < 16 else -1)
            for along in range(8 if thick == 2 else 9):
                for across in range(thick):
                    picture[y + down * across, x + right * along] = picture[y + down * along, x + right * across] = colour
    return picture


def standpoint():
    """A small diamond on the ground, from which distances count."""
    y, x = np.mgrid[0:32, 0:32]
    far = np.abs(x - 15.5) / 10 + np.abs(y - 15.5) / 6
    picture = np.zeros((32, 32, 4), np.uint8)
    picture[far < 1] = (255, 255, 255, 60)
    picture[(far >= 0.72) & (far < 1)] = (255, 255, 255, 190)
    return picture


def aimed_area(size):
    """Where it will strike. It is five tiles wide: the game makes it a fifth as large for each tile."""
    y, x = np.mgrid[0:size, 0:size]
    far = np.hypot(x - size / 2 + 0.5, y - size / 2 + 0.5) / (size / 2)
    picture = np.zeros((size, size, 4), np.uint8)
    picture[far < 1] = (255, 255, 255, 70)
    picture[(far >= 1 - 6 / size) & (far < 1)] = (255, 255, 255, 230)
    return picture


def on_ground(sprite, color, order, **components):
    return {"components": {"SpriteRenderer": {"sprite": "Highlighters/" + sprite, "color": color, "sortingLayer": "Default", "sortingOrder": order}, **components}}


def blocker(layer):
    """Nothing to be seen: it keeps a tile free for a moment."""
    return {"layer": layer, "components": {"BoxCollider": {"size": [0.9, 0.9]}}}


def make():
    save_sheet("Highlighters/turn_cycle", [turn_ring(f) for f in range(8)], pivot=(24, 22))
    save("Highlighters/movement", tile_mark())
    save("Highlighters/grid", grid_tile())
    template("Highlighters/turn_cycle_highlighter", {"components": {
        "SpriteRenderer": {"sprite": "Highlighters/turn_cycle_0", "sortingLayer": "Default", "sortingOrder": 90}, "Animator": {"controller": "Animations/engine_hall_fire"}}})
    # The game makes the mark itself very faint: its light is what tells these tiles from others.
    template("Highlighters/movement_highlighter", {"components": {"SpriteRenderer": {"sprite": "Highlighters/movement", "sortingLayer": "Default", "sortingOrder": 80}},
                                                   "children": [{"name": "Light", **on_ground("movement", "#fff3c838", 80)}]})
    save_sheet("Highlighters/closing", [closing_corners(f) for f in range(8)])
    save("Highlighters/standpoint", standpoint())
    moving = {"Animator": {"controller": "Animations/engine_hall_fire"}}
    template("Highlighters/path_highlighter", on_ground("movement", "#ff5a4870", 81))
    template("Highlighters/attack_options_highlighter", on_ground("standpoint", "#9dff9d90", 82))
    template("Highlighters/position_highlighter", on_ground("standpoint", "#ffe08a", 84, FadeToNothing={"fadeSpeed": 1.5, "destroyOnFade": True}))
    template("Effects/potential_movement_highlighter_1-1", on_ground("closing_0", "#ffffffc0", 83, **moving))
    template("Effects/movement_highlighter_1-1", on_ground("closing_0", "#ffd36ef0", 83, **moving))
    save("Highlighters/area", aimed_area(160))
    lasting = {"FadeToNothing": {"noFading": True, "destroyOnFade": True, "objectAlpha": "#ffffff"}}
    template("Highlighters/area_highlighter", on_ground("area", "#ffffff", 86, **lasting))
    template("Highlighters/movement_blocker2", blocker("Holding"))
    template("Highlighters/path_blocker1", blocker("MinorObstructions"))
