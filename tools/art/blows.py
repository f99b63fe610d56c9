"""What a blow leaves in the air over its victim for a moment: one mark for each kind of damage, and for teeth, claws and slime.

All are drawn for a blow to the right; whoever strikes to the left mirrors them.
"""
import numpy as np
from animations import clip, write
from effects import template
from files import save_sheet
from palette import tone

FRAMES, SIZE = 6, 32
Y, X = np.mgrid[0:SIZE, 0:SIZE] - (SIZE - 1) / 2
Y = -Y                                                  # up, as in the world


def inked(strength, ramp):
    """`strength` from 0 to 1: dark at its edge, white hot within."""
    picture = np.zeros((SIZE, SIZE, 4), np.uint8)
    for least, step, alpha in ((0.08, 3, 190), (0.35, 5, 230), (0.7, 6, 255)):
        picture[strength > least] = (*tone(ramp, step), alpha)
    return picture


def stroke(start, end, width, drawn, gone):
    """A straight stroke, thick in its middle, of which the part between `gone` and `drawn` is there."""
    (x0, y0), (x1, y1) = start, end
    length = np.hypot(x1 - x0, y1 - y0)
    along = ((X - x0) * (x1 - x0) + (Y - y0) * (y1 - y0)) / length ** 2
    beside = np.abs((X - x0) * (y1 - y0) - (Y - y0) * (x1 - x0)) / length
    thick = width * np.sqrt(np.clip(4 * along * (1 - along), 0, 1))
    there = (along >= gone) & (along <= drawn)
    return np.where(there & (thick > 0), np.clip(1 - beside / np.maximum(thick, 0.01), 0, 1), 0)


def swing(t):
    """From the upper left over the right to the lower left, like a blade."""
    far, turn = np.hypot(X + 7, Y), np.degrees(np.arctan2(Y, X + 7))
    head, tail = 70 - 150 * min(t * 1.6, 1), 70 - 150 * max(0, t * 1.6 - 0.6)
    thick = 3.6 * np.clip((tail - turn) / 70, 0, 1) + 0.4
    return np.where((turn >= head) & (turn <= tail), np.clip(1 - np.abs(far - 14.5) / thick, 0, 1), 0)


def thrust(t):
    ring = np.clip(1 - np.abs(np.hypot((X - 5) * 1.7, Y) - 12 * t) / 1.6, 0, 1) * (t > 0.35)
    return np.maximum(stroke((-15, 0), (13, 0), 2.6, min(1, t * 2.2), max(0, t * 2 - 0.9)), ring * (1.1 - t))


def knock(t):
    """Rays that fly apart."""
    far, turn = np.hypot(X, Y), np.arctan2(Y, X)
    ray = np.abs(((turn / (2 * np.pi) * 8) % 1) - 0.5) * 2
    reach = 4 + 11 * t
    rays = np.where((far < reach) & (far > reach * t * 0.9), np.clip((ray - 0.45) * 2.2, 0, 1), 0)
    return np.maximum(rays, np.clip(1 - far / 7, 0, 1) * (t < 0.4))


def puff(t):
    far = np.hypot(X, Y)
    return np.clip(1 - np.abs(far - 3 - 6 * t) / 2, 0, 1) * (1 - t * 0.7)


def splash(t):
    """Drops that fly up and fall."""
    drops = np.zeros((SIZE, SIZE))
    for k in range(9):
        way = np.radians(20 + 17.5 * k)
        speed = 10 + 4 * np.sin(k * 2.1)
        x, y = np.cos(way) * speed * t * 1.2, np.sin(way) * speed * 1.7 * t - 17 * t * t - 2
        drops = np.maximum(drops, np.clip(1.3 - np.hypot(X - x, Y - y) / (2.9 - 1.6 * t), 0, 1))
    return np.maximum(drops, np.clip(1.2 - np.hypot(X, (Y + 2) * 1.4) / 8, 0, 1) * (t < 0.3))


def jaws(t):
    """Two rows of teeth that snap shut."""
    gap = 9 * (1 - min(1, t * 2.2)) - 0.5
    tooth = 5.5 * (1 - np.abs(((X + 12) / 6) % 1 - 0.5) * 2)
    edge = 3 + 2.4 * (1 - (X / 13) ** 2)
    bite = (np.abs(Y) > gap + 5.5 - tooth) & (np.abs(Y) < gap + 5.5 + edge * 0.5) & (np.abs(X) < 12)
    return np.where(bite, np.where(np.abs(Y) < gap + 5, 1, 0.5), 0) * (1 if t < 0.75 else 0.3)


def claws(t):
    marks = [stroke((-9 + 7 * k, 12 - abs(k - 1)), (-4 + 7 * k, -12 + abs(k - 1)), 2.1, min(1, t * 2 - 0.12 * k), max(0, t * 1.7 - 0.8)) for k in range(3)]
    return np.maximum.reduce(marks)


def draught(t):
    """Rings that close in: something is drawn out of the victim."""
    far = np.hypot(X, Y)
    rings = [np.clip(1 - np.abs(far - 14 * ((1 - t + k / 2) % 1)) / 1.5, 0, 1) for k in range(2)]
    return np.maximum.reduce(rings) * (0.5 + 0.5 * (t < 0.7))


MARKS = {
    "slashing": (swing, "steel"), "piercing": (thrust, "steel"), "blunt": (knock, "gold"), "acid": (splash, "slime"), "none": (puff, "linen"),
    "teeth": (jaws, "linen"), "claws": (claws, "red"), "slime": (splash, "green"), "suck": (draught, "wine"),
}


def make():
    write("blow_clip", clip(range(FRAMES), 16, False, {FRAMES: "DestroyMe"}))
    write("blow", {"class": "AnimatorController", "states": [{"name": "Blow", "clip": "Animations/blow_clip"}]})
    for name, (shape, ramp) in MARKS.items():
        save_sheet("Effects/blow_" + name, [inked(shape((f + 0.6) / FRAMES), ramp) for f in range(FRAMES)], columns=FRAMES)
        template(f"Effects/{name}_attack_1-1", {"components": {
            "SpriteRenderer": {"sprite": f"Effects/blow_{name}_0", "sortingLayer": "Characters", "sortingOrder": 5000},
            "Animator": {"controller": "Animations/blow"}, "FadeToNothing": {"enabled": False}}})
