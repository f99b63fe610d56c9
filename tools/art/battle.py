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
    """White, to be coloured: a full tile with a stronger rim, one pixel away from its neighbours."""
    picture = np.zeros((32, 32, 4), np.uint8)
    picture[1:31, 1:31] = (255, 255, 255, 150)
    picture[2:30, 2:30] = (255, 255, 255, 90)
    for y, x in ((1, 1), (1, 30), (30, 1), (30, 30)):
        picture[y, x] = 0
    return picture


def grid_tile():
    """Only the corners of a tile, so that the ground stays in sight."""
    picture = np.zeros((32, 32, 4), np.uint8)
    edge = list(range(7)) + list(range(25, 32))
    picture[0, edge] = picture[edge, 0] = (255, 255, 255, 70)
    return picture


def make():
    save_sheet("Highlighters/turn_cycle", [turn_ring(f) for f in range(8)], pivot=(24, 22))
    save("Highlighters/movement", tile_mark())
    save("Highlighters/grid", grid_tile())
    template("Highlighters/turn_cycle_highlighter", {"components": {
        "SpriteRenderer": {"sprite": "Highlighters/turn_cycle_0", "sortingLayer": "Default", "sortingOrder": 90}, "Animator": {"controller": "Animations/engine_hall_fire"}}})
    template("Highlighters/movement_highlighter", {"components": {"SpriteRenderer": {"sprite": "Highlighters/movement", "sortingLayer": "Default", "sortingOrder": 80}}})
