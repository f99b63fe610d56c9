"""What belongs to a camp: its fire, and the buttons that let time pass."""
import numpy as np
import icons
import interface
from files import over, save, save_sheet
from icons import chevrons, hourglass, small
from palette import tone
from props import flame, shot
from solid import ball, block
from texture import paint, stamp


def sun_over_hill(is_up=True):
    """Morning, or with a moon in its place the night."""
    y, x = np.mgrid[0:32, 0:32] - 15.5
    picture = np.zeros((32, 32, 4), np.uint8)
    far = np.hypot(x, y + (2 if is_up else 3))
    if is_up:
        rays = (far > 9.5) & (far < 13.5) & (np.abs(np.sin(np.arctan2(y + 2, x) * 4)) < 0.42)
        picture[rays] = (*tone("gold", 4), 255)
        disc = paint(np.select([far < 4.5, far < 6.5, far < 8], [6, 5, 3], -1), "gold")
    else:
        crescent = (far < 8.6) & (np.hypot(x - 4.0, y + 5) > 7.4)
        disc = paint(np.where(crescent, np.where(x < -4, 6, 4), -1), "ice")
        for sx, sy in ((8, -8), (10, 0), (3, -12)):
            picture[sy + 16, sx + 16] = (*tone("ice", 6), 255)
    picture = over(picture, disc)
    hill = y > 6 + 0.012 * x * x
    return over(picture, paint(np.where(hill, np.where(y < 8 + 0.012 * x * x, 4, 2), -1), "leaf" if is_up else "pine"))


def moon(way):
    """Full, with an arrow: up where it stands highest, down where it has gone."""
    y, x = np.mgrid[0:32, 0:32] - 15.5
    far = np.hypot(x + 4, y)
    picture = paint(np.select([(far < 7.5) & (x + y < -3), far < 7.5, far < 9], [6, 5, 2], -1), "violet")
    return over(picture, interface.arrow("up" if way > 0 else "down"), 20, 10)


def fire(is_magic):
    picture = flame(32, 32, (16, 5), 2, size=1.1)
    if is_magic:
        picture = picture[..., [2, 0, 1, 3]]
    return picture


def bed_with_moon():
    """An inn: a bed, and a moon in its window."""
    return [block((0, 0, -5.4), (21, 7, 3.0), "wood", group="frame"), block((1.6, 0.6, -2.6), (17, 7, 3.4), "linen", group="sheet"), block((4.2, 1.0, -1.8), (12, 7.4, 3.6), "wine", group="blanket", bias=0.05),
            ball((-6.6, 1.4, -0.2), (3.4, 2.6, 1.9), "linen", group="pillow", bias=0.1), block((-10.4, 0, -2.6), (2.0, 7, 10), "wood", group="head"), block((10.4, 0, -5.0), (2.0, 7, 6), "wood", group="foot"),
            ball((4.5, 0, 8.0), (4.2, 2, 4.2), "gold", group="moon")]


BUTTONS = {
    "faster": lambda: chevrons("copper"), "fastest": lambda: chevrons("gold"), "hours": lambda: small(hourglass(), 0.95),
    "night": lambda: sun_over_hill(False), "morning": sun_over_hill, "healed": lambda: small(icons.heart(), 0.95),
    "moon_up": lambda: moon(1), "moon_down": lambda: moon(-1), "fire": lambda: fire(False), "fire_magic": lambda: fire(True),
    "stop": interface.cross,
}


def stones_before_the_fire():
    ring = [ball((10.0 * np.cos(a), 8.2 * np.sin(a), 1.0), (2.5, 2.2, 2.0), "rock", group="s%d" % k, bias=0.08 * (k % 2)) for k, a in enumerate(np.arange(0, 2 * np.pi, np.pi / 5))]
    return shot([stone for stone in ring if stone.centre[1] > 4], 32, 48, foot=(16, 10))


def make():
    save("Effects/campfire_stones", stones_before_the_fire(), pivot=(16, 16))
    save("Interface/hud_inn", over(icons.tile("dirt", 40, "copper"), small(bed_with_moon(), 0.95, (0, -1)), 4, 4))
    save_sheet("Effects/campfire_1", [flame(32, 48, (16, 11), f, size=1.25) for f in range(8)], 8, pivot=(16, 16))
    for name, draw in BUTTONS.items():
        save("Interface/rest_" + name, over(icons.tile("dirt", 40, "copper"), draw(), 4, 4))
