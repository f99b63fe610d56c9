"""What magic outside battles shows: lights, mist, runes and marks on the ground, and what lies under it."""
import numpy as np
import emblems
from files import save, save_sheet
from magic import at, shining
from palette import tone
from texture import noise, paint

RUNES = {                       # of the sun and the three moons; then those that ask for company, for none, and for everything at once
    "gold": emblems.sun, "blue": emblems.moon, "wine": emblems.drop, "violet": emblems.spiral,
    "leaf": emblems.leaf, "ash": emblems.crack, "linen": emblems.burst,
}

# On walls and doors; the first is seen by Arcane Sight.
MARKS = [emblems.eye, emblems.chain, emblems.web, emblems.hourglass, emblems.wings, emblems.flame, emblems.shield, emblems.bolt]


def halo(size=192):
    """Soft light without an edge."""
    y, x = np.mgrid[0:size, 0:size] - (size - 1) / 2
    far = np.hypot(x, y) / (size / 2)
    picture = np.zeros((size, size, 4), np.uint8)
    picture[..., :3] = tone("linen", 6)
    picture[..., 3] = np.clip((1 - far) * 150, 0, 110) // 8 * 8
    return picture


def veil(size=192):
    """Darkness round whoever walks unseen: thin in the middle, so that the road is seen."""
    y, x = np.mgrid[0:size, 0:size] - (size - 1) / 2
    far = np.hypot(x, y) / (size / 2)
    picture = np.zeros((size, size, 4), np.uint8)
    picture[..., :3] = 255
    picture[..., 3] = np.clip(np.minimum(24 + 90 * far, (1 - far) * 330), 0, 90) // 6 * 6
    return picture


def mist(size=256):
    steps = noise(size, 3, 11, 3)
    picture = np.zeros((size, size, 4), np.uint8)
    picture[..., :3] = tone("ash", 5)
    picture[..., 3] = (90 + steps * 110) // 10 * 10
    return picture


def fog(seed, width, height):
    """A bank that lies on the ground: flat swells that run into each other, torn along its way."""
    rng = np.random.default_rng(seed)
    y, x = np.mgrid[0:height, 0:width] + 0.5
    clear = np.ones((height, width))
    for _ in range(7):
        across, up = rng.uniform(0.2, 0.36) * width, rng.uniform(0.22, 0.36) * height
        cx, cy = rng.uniform(across, width - across), rng.uniform(up, height - up)
        clear *= 1 - 0.75 * np.clip(1 - np.hypot((x - cx) / across, (y - cy) / up), 0, 1)
    torn = noise(320, 10, seed, 4)[:height, np.arange(width) // 2]
    picture = np.full((height, width, 4), 255, np.uint8)
    picture[..., :3] = tone("ice", 5)
    picture[..., 3] = np.clip((1 - clear) * (0.2 + 1.1 * torn), 0, 1) * 250 // 8 * 8
    return picture


def arrow():
    """Three hooks that point to the right, the farthest brightest."""
    y, x = np.mgrid[0:32, 0:96] - np.array([15.5, 0])[:, None, None]
    hooks = [np.where(np.abs(y) < 10, (1.3 - np.abs(x + np.abs(y) * 0.9 - tip) / 3.4) * strength, 0) for tip, strength in ((46, 0.6), (64, 0.8), (82, 1))]
    return shining(np.maximum.reduce(hooks), "linen")


def earth(depth):
    """A patch that was turned over: hardly seen, then open, then open and bare."""
    y, x = np.mgrid[0:32, 0:32] - 15.5
    far = np.hypot(x / 11, (y - 3) / 7) + noise(32, 6, 5) * 0.25
    steps = np.where(far < 1.05, 3 + (noise(32, 8, 7) * 2).astype(int), -1)
    if depth:
        steps = np.where(far < 0.85, np.where(y < 1, 1, 0), np.where(far < 1.15, np.where(y > 4, 5, 4), -1))
    picture = paint(steps, "soil" if not depth else "dirt")
    if not depth:
        picture[..., 3] = picture[..., 3] * (noise(32, 10, 3) > 0.42) * 0.62
    if depth == 1:
        sack = np.where(np.hypot(x / 5.5, (y - 1.5) / 4.6) < 1, 3 + (x + y < -1) * 2 - (x > 2), -1)
        sack = np.where((np.abs(x) < 2) & (y > -6) & (y < -2), 4, sack)
        above = paint(sack, "linen")
        picture[above[..., 3] > 0] = above[above[..., 3] > 0]
    return picture


def track():
    """Two paws, one before the other, on the way up."""
    y, x = np.mgrid[0:32, 0:32] - 15.5
    steps = np.full((32, 32), -1)
    for across, along in ((-4, 5), (4, -6)):
        px, py = x - across, y - along
        pad = np.hypot(px / 2.6, (py - 1.2) / 2.1) < 1
        toes = np.minimum.reduce([np.hypot(px - a, py - b) for a, b in ((-3, -1.6), (-1, -3), (1.2, -3), (3.2, -1.6))]) < 1.1
        steps[pad | toes] = 5
    return paint(steps, "linen")


def make():
    save("Highlighters/track", track())
    save("Spells/halo_light", halo())
    save("Spells/veil", veil())
    save("Effects/damp", mist())
    for n, (seed, width, height) in enumerate(((1, 288, 88), (4, 256, 88), (3, 192, 64))):
        save(f"Effects/fog_{n}", fog(seed, width, height))
    save("Spells/scanner_1", arrow(), pivot=(0, 16))
    save_sheet("Spells/seeking_light_1", [shining(at(32, lambda: emblems.most(emblems.disc(4 + k), emblems.burst(6, 9 + k))), "glow") for k in (0, 1, 2, 1)], columns=4)
    save_sheet("Props/buried", [earth(depth) for depth in range(3)], columns=3)
    save_sheet("Props/runes", [shining(at(32, lambda: emblems.most(emblems.ring(13, 1.1), at(32, sign) * (emblems.FAR < 10.5))), ramp) for ramp, sign in RUNES.items()], columns=7)
    save_sheet("Props/marks", [shining(at(32, lambda: emblems.most(emblems.ring(14, 1), emblems.ring(12, 0.7), at(32, sign) * (emblems.FAR < 10))), "violet") for sign in MARKS], columns=8)
    save("Effects/bound", shining(at(48, lambda: emblems.most(emblems.ring(14, 1.2), emblems.chain() * 0.5)), "gold", 0.9))
    save("Effects/arcane_mark", shining(at(48, lambda: emblems.most(emblems.ring(13, 1), emblems.ring(10, 0.8), emblems.eye())), "violet"))
    save("Effects/arcane_sign", shining(at(32, lambda: emblems.most(emblems.ring(12, 1.3), emblems.burst(8, 9))), "violet"))
