"""The picture behind the title: the sky over the vale, and below it fog on the hill road and one lit window. The game opens on the sky."""
import numpy as np
from files import save
from palette import RAMPS
from texture import noise

WIDTH, HEIGHT, SKY = 480, 560, 290
Y, X = np.mgrid[0:HEIGHT, 0:WIDTH].astype(float)
PATTERN = np.array([[0, 8, 2, 10], [12, 4, 14, 6], [3, 11, 1, 9], [15, 7, 13, 5]]) / 16 - 0.47
DITHER = np.tile(PATTERN, (HEIGHT // 4 + 1, WIDTH // 4 + 1))[:HEIGHT, :WIDTH]


def shade(steps, ramp):
    """Steps between two tones become a pattern of both."""
    return np.array(RAMPS[ramp])[np.clip(np.round(steps + DITHER), 0, 6).astype(int)]


def hill(base, waves):
    """How high the ground reaches in each column."""
    x = np.arange(WIDTH)
    return SKY + base - sum(height * np.sin(x / length + shift) for height, length, shift in waves)


def moon(picture, x, y, radius, ramp, dark):
    far = np.hypot(X - x, Y - y)
    lit = np.clip(5.6 - np.hypot(X - x + radius * 0.4, Y - y + radius * 0.4) / radius * 2.4, 1, 6)
    craters = noise(1024, 128, 7, 2)[:HEIGHT, :WIDTH] > 0.62
    disc = (far < radius) & (np.hypot(X - x - radius * dark, Y - y) > radius * 0.96)
    picture[disc] = shade(lit - craters * 0.8, ramp)[disc]


def house(picture, x, ground):
    """Wall, roof, chimney, and the window for whoever is still out."""
    def fill(x0, y0, x1, y1, ramp, step): picture[int(y0):int(y1), int(x0):int(x1)] = RAMPS[ramp][step]
    fill(x + 27, ground - 38, x + 32, ground - 24, "black", 1)
    for row in range(15):
        fill(x - 3 + row, ground - 16 - row, x + 41 - row, ground - 15 - row, "black", 2 if row % 4 == 3 else 1)
    fill(x, ground - 16, x + 38, ground + 6, "black", 2)
    fill(x + 22, ground - 11, x + 29, ground + 6, "black", 0)
    fill(x + 6, ground - 12, x + 15, ground - 3, "fire", 5)
    fill(x + 10, ground - 12, x + 11, ground - 3, "ember", 2)
    fill(x + 6, ground - 8, x + 15, ground - 7, "ember", 2)


def river(picture, chance):
    """The stars stand closest along a band that comes down to the hills."""
    far = np.abs(Y - 20 - X * 0.62 - 14 * np.sin(X / 47)) / 46
    light = np.clip(1 - far, 0, 1) ** 1.4 * noise(1024, 22, 3, 4)[:HEIGHT, :WIDTH] * 2.3
    tones = shade(0.5 + light * 2.1, "violet")
    band = (light + DITHER * 0.5 > 0.42) & (Y < SKY + 40)
    picture[band] = picture[band] * 0.45 + tones[band] * 0.55
    for _ in range(1500):
        x, y = chance.integers(WIDTH), chance.integers(SKY + 60)
        if chance.random() < light[y, x] * 0.8:
            picture[y, x] = RAMPS["ice"][chance.integers(2, 7)]


def crook(picture):
    """The shepherds' sign: seven stars in the shape of a staff, and one that is out for a walk."""
    for x, y in ((118, 196), (112, 172), (108, 148), (106, 124), (114, 106), (128, 104), (134, 118), (166, 168)):
        picture[y, x - 1:x + 2] = picture[y - 1:y + 2, x] = RAMPS["gold"][4]
        picture[y, x] = RAMPS["gold"][6]


def make():
    picture = shade(0.3 + np.clip((Y - SKY + 110) / 380, 0, 1) ** 1.3 * 3.4, "blue")
    chance = np.random.default_rng(9)
    river(picture, chance)
    for _ in range(430):
        x, y = chance.integers(WIDTH), int(SKY + 150 - chance.random() ** 0.8 * (SKY + 150))
        picture[y, x] = RAMPS["ice"][chance.integers(2, 6)]
    crook(picture)
    moon(picture, 382, SKY + 52, 22, "bone", 9)
    moon(picture, 428, SKY + 94, 9, "clay", 9)
    moon(picture, 338, SKY + 92, 6, "teal", 0.7)

    fog = noise(1024, 19, 5, 4)[:HEIGHT, :WIDTH]
    ranges = [
        (hill(168, ((12, 61, 0.4), (5, 23, 1))), "blue", 1.9), (hill(190, ((14, 83, 2.2), (4, 19, 0))), "blue", 1.2),
        (hill(214, ((16, 104, 5.4), (3, 27, 2))), "pine", 0.9), (hill(246, ((10, 70, 3.4), (2, 14, 1))), "pine", 0.3)]
    for i, (top, ramp, step) in enumerate(ranges):
        depth = Y - top[None, :]
        ground = depth > 0
        picture[ground] = shade(step + np.clip(1.1 - depth / 5, 0, 1), ramp)[ground]
        if i == 2:
            x = 74
            house(picture, x, int(top[x + 19]) + 3)
            glow = np.hypot((X - x - 10) / 1.5, Y - top[x + 19] + 4)
            light = (glow < 34) & (picture.sum(2) < 450) & (DITHER > glow / 34 - 0.35)
            picture[light] = (picture[light] * 0.72 + np.array(RAMPS["ember"][5]) * 0.28)
        bank = (depth > 2) & (fog + DITHER * 0.35 > 0.5 + np.abs(depth - 16) / 60) & (i < 3)
        picture[bank] = picture[bank] * 0.7 + np.array(RAMPS["blue"][4]) * 0.3
    save("Interface/title", np.dstack([picture, np.full((HEIGHT, WIDTH), 255)]))
