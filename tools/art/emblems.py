"""Emblems of abilities and spells: each is one sign in one colour on a ground of another."""
import numpy as np
from files import save
from icons import _inside, tile
from palette import INK, tone

Y, X = np.mgrid[0:32, 0:32] - 15.5
FAR, WAY = np.hypot(X, Y), np.arctan2(-Y, X)


# ---- Signs: how bright each point is; 0 and less stays empty

def line(x0, y0, x1, y1, wide=2.2):
    """A stroke that is thickest in the middle. y counts upwards."""
    dx, dy = x1 - x0, y1 - y0
    t = np.clip(((X - x0) * dx + (-Y - y0) * dy) / (dx * dx + dy * dy), 0, 1)
    return 1.25 - np.hypot(X - x0 - t * dx, -Y - y0 - t * dy) / wide


def arrow(angle=45, at=(0, 0), long=20, wide=1.9):
    a = np.radians(angle)
    c, s = np.cos(a), np.sin(a)
    tip = (at[0] + c * long / 2, at[1] + s * long / 2)
    barbs = [line(*tip, tip[0] - 6.5 * np.cos(a + w), tip[1] - 6.5 * np.sin(a + w), wide) for w in (0.6, -0.6)]
    return most(line(at[0] - c * long / 2, at[1] - s * long / 2, *tip, wide), *barbs)


def most(*signs): return np.maximum.reduce(signs)
def moved(sign, x, y): return np.roll(np.roll(sign, int(x), 1), int(-y), 0)
def ring(radius=10, wide=2.6): return 1.25 - np.abs(FAR - radius) / wide
def disc(radius=8): return 1.35 - (FAR / radius) ** 2
def spiral(turns=2): return np.where(FAR < 13, np.cos(WAY + FAR * turns * 0.45) * 1.1 + 0.1, 0)
def burst(rays=8, radius=13): return np.where(FAR < radius, 1.3 - FAR / radius - 0.9 * np.abs(np.sin(WAY * rays / 2)) + np.clip(1.2 - FAR / 5, 0, 1), 0)
def flame(x=0, y=0, size=1.0):
    u, v = (X - x) / size, (-Y - y) / size
    width = 6.4 * np.clip((v + 11) / 8, 0, 1) ** 0.5 * np.clip((12 - v) / 18, 0, 1) ** 0.9
    return np.where(width > 0.3, 1.35 - np.abs(u + 1.6 * np.sin(v * 0.5)) / np.maximum(width, 0.1), 0)
def drop(x=0, y=0, size=1.0):
    u, v = (X - x) / size, (-Y - y) / size
    width = np.where(v < -2, np.sqrt(np.clip(36 - (v + 2) ** 2, 0, 99)), 6 * np.clip((11 - v) / 13, 0, 1))
    return np.where(width > 0.3, 1.35 - np.abs(u) / np.maximum(width, 0.1), 0)
def bolt(): return most(line(3, 13, -4, 1, 2.6), line(-4, 1, 4, 1, 2.2), line(4, 1, -3, -13, 2.4))
def flake(): return most(*[line(0, 0, 12 * np.cos(a), 12 * np.sin(a), 1.8) for a in np.arange(6) * np.pi / 3 + np.pi / 6],
                         *[line(8 * np.cos(a), 8 * np.sin(a), 11 * np.cos(a + w), 11 * np.sin(a + w), 1.5) for a in np.arange(6) * np.pi / 3 + np.pi / 6 for w in (0.4, -0.4)])
def waves(count=3, flow=0.0):
    """They run out towards the edge of a circle."""
    return most(*[1.25 - np.abs(-Y - (k - (count - 1) / 2) * 7 - 2.2 * np.sin(X * 0.45 + flow)) / 2.1 for k in range(count)]) * np.clip((14 - FAR) / 4, 0, 1)
def claws(count=3): return most(*[line(-9 + 7 * k, 11, -6 + 7 * k, -11, 2.0) for k in range(count)])
def crack(): return most(line(-12, 8, -5, 2, 2), line(-5, 2, 1, 5, 2), line(1, 5, 4, -3, 2.2), line(4, -3, 12, -9, 1.8), line(4, -3, -4, -10, 1.8))
def wall(): return np.where((np.abs(X) < 12) & (np.abs(Y) < 11), np.where((np.abs(Y % 7.3) < 1) | (np.abs((X + 6 * (np.floor(Y / 7.3) % 2)) % 12) < 1), 0.15, 0.85 - Y / 40), 0)
def cross(): return most(line(0, 11, 0, -11, 3.2), line(-11, 0, 11, 0, 3.2))
def eye(): return np.where(np.abs(Y) < 7.5 * np.clip(1 - (X / 13) ** 2, 0, 1) ** 0.7, np.where(FAR < 2.6, 0.1, np.where(FAR < 5.4, 1.2, 0.55)), 0)
def shield(): return np.where(np.abs(X) < 10 * np.clip((13 - Y) / 12, 0, 1) ** 0.6 * (Y > -12), 1.1 - np.abs(X) / 16 - np.abs(Y + 3) / 26, 0)
def note(x=0, y=0): return most(1.5 - np.hypot((X - x + 4) / 1.25, -Y - y + 8) / 3.2, line(x - 0.5, y - 7, x - 0.5, y + 10, 1.6), line(x - 0.5, y + 10, x + 6, y + 5, 2.0))
def moon(): return np.where(np.hypot(X - 5, Y + 3) > 9.5, 1.3 - FAR / 13, 0) * (FAR < 12.5)
def web(): return most(*[line(0, 0, 13 * np.cos(a), 13 * np.sin(a), 1.3) for a in np.arange(8) * np.pi / 4], *[1.1 - np.abs(FAR * (1 + 0.09 * np.cos(8 * WAY)) - r) / 1.3 for r in (5, 9.5)]) * (FAR < 13.5)
def skull(): return np.where((np.hypot(X / 9.5, (Y + 2) / 9.5) < 1) | ((np.abs(X) < 5.5) & (Y > 3) & (Y < 11)), np.where((np.hypot(np.abs(X) - 4, Y + 1) < 2.7) | ((np.abs(X) < 1.2) & (Y > 3) & (Y < 6)) | ((Y > 8) & (np.abs(X % 3.6 - 1.8) < 0.6)), 0.05, 1.0 - FAR / 40), 0)
def paw(): return most(1.4 - np.hypot(X / 7, (Y - 5) / 5.6), *[1.5 - np.hypot(X - x, Y + y) / 2.9 for x, y in ((-8, 3), (-3, 8), (3, 8), (8, 3))])
def rocks(): return most(*[1.45 - np.maximum(np.abs((X - x) + 0.3 * (Y + y)), np.abs(Y + y)) / s for x, y, s in ((-6, -6, 5.5), (6, -7, 4.6), (0, 4, 5.6), (-9, 6, 2.8), (9, 5, 3.2))])
def leaf(): return np.where(np.hypot(X - 5, Y - 5) < 13, np.where(np.hypot(X + 5, Y + 5) < 13, np.where(np.abs(X - Y) < 1.1, 0.25, 1.0 - np.abs(X - Y) / 24), 0), 0)
def orbs(*places): return most(*[1.5 - np.hypot(X - x, Y + y) / r for x, y, r in places])
def steps(): return most(*[1.4 - np.hypot((X - x) / 3.2, (Y + y) / 4.6) for x, y in ((-6, -8), (2, -1), (-4, 7), (7, 10))])
def sun(): return most(disc(6.5), *[line(8.5 * np.cos(a), 8.5 * np.sin(a), 12.5 * np.cos(a), 12.5 * np.sin(a), 1.7) for a in np.arange(8) * np.pi / 4])
def hourglass(): return np.where((np.abs(X) < np.abs(Y) * 0.8 + 1) & (np.abs(Y) < 11), np.where(Y > 4, 1.1, 0.6), np.where((np.abs(Y) > 10) & (np.abs(Y) < 13) & (np.abs(X) < 10), 0.9, 0))
def wings(): return most(*[line(s * 2, -4, s * (12 - k), 9 - 5 * k, 2.2) for s in (1, -1) for k in range(4)])
def chain(): return most(*[moved(1.2 - np.abs(np.hypot(X / 1.0, Y / 1.4) - 4.2) / 1.9, x, y) for x, y in ((-6, 6), (0, 0), (6, -6))])
def frog(): return most(np.where(np.hypot(X / 10, (Y - 2) / 7) < 1, 1.0 - FAR / 34, 0) * np.where((np.abs(Y - 4 + np.abs(X) * 0.25) < 0.9) & (np.abs(X) < 8), 0.15, 1), orbs((-5.5, 6, 3.6), (5.5, 6, 3.6)), *[-2 * (np.hypot(X - x, Y + 7) < 1.4) for x in (-5.5, 5.5)]) * np.where((np.hypot(np.abs(X) - 5.5, Y + 7) < 1.5), 0.1, 1)
def helmet(): return np.where((np.hypot(X / 9, (Y + 1) / 11) < 1) & (Y < 1) | ((np.abs(X) < 9) & (Y >= 1) & (Y < 11)), np.where(((np.abs(Y - 1.5) < 1.5) & (np.abs(X) < 7)) | ((np.abs(X) < 1.1) & (Y > 1)), 0.1, 1.15 - np.abs(X + 3) / 18), 0)
def lantern(): return most(np.where((np.abs(X) < 6.5) & (Y > -6) & (Y < 8), np.where(np.abs(X) > 5, 0.5, 1.3 - np.hypot(X, Y - 2) / 14), 0), np.where((np.abs(X) < 8) & ((np.abs(Y - 9.5) < 1.6) | (np.abs(Y + 7) < 1.6)), 0.6, 0), 1.1 - np.abs(np.hypot(X, Y + 8.5) - 4) / 1.4 - 9 * (Y > -8))
def bowl(): return np.where((np.hypot(X / 12, (Y + 1) / 11) < 1) & (Y > -1), 0.95 - np.abs(X + 4) / 40, 0) + np.where((np.hypot(X / 12, (Y + 1) / 3) < 1) & (Y <= -1), 0.5, 0)
def boot(): return most(np.where((X > -8) & (X < 0) & (Y > -12) & (Y < 9), 0.95 - np.abs(X + 5) / 24, 0), np.where((np.hypot((X - 2) / 9.5, (Y - 8) / 5.5) < 1) & (Y < 10) & (X > -8), 1.0 - np.abs(Y - 5) / 20, 0), np.where((np.abs(Y - 11) < 1.2) & (X > -8.5) & (X < 11), 0.5, 0), np.where((np.abs(Y + 11) < 1.8) & (X > -9) & (X < 1), 1.1, 0))
def rodent(): return most(np.where(np.hypot((X + 1) / 9, (Y - 3) / 6) < 1, 1.0 - FAR / 34, 0), np.where(np.hypot((X - 8) / 5, (Y - 3.5) / 3.6) < 1, 1.0, 0), orbs((5, 3, 3.2)), 1.1 - np.abs(np.hypot(X + 9, Y + 2) - 6) / 1.3 - 9 * (X > -9)) * np.where(np.hypot(X - 9, Y - 2.5) < 1.2, 0.1, 1)
def fist(): return most(*[np.where((np.abs(X - x) < 2.5) & (Y > -7 + 0.3 * abs(x)) & (Y < 3), 1.05 - np.abs(X - x + 1) / 7, 0) for x in (-7.5, -2.5, 2.5, 7.5)], np.where((np.abs(X) < 9.5) & (Y >= 3) & (Y < 11), 0.75 - np.abs(X + 5) / 50, 0), np.where(np.hypot((X + 4) / 8, (Y - 4.5) / 2.6) < 1, 1.15, 0))
def figure(): return most(moved(disc(3.4), 0, 6), np.where((np.hypot(X / 5.4, (Y - 7) / 9) < 1) & (Y < 11), 0.9, 0))
def banner(): return most(line(-8, -13, -8, 13, 1.8), np.where((X > -8) & (X < 11 - 4 * (np.abs(Y + 5) < 2.5 - np.abs(X - 9))) & (np.abs(Y + 5 + 1.4 * np.sin(X * 0.5)) < 6), 0.95 - X / 50 + 0.2 * np.sin(X * 0.5), 0))
def magnet(): return np.where(Y < 2, 1.25 - np.abs(np.hypot(X, Y - 2) - 8.5) / 4, np.where((np.abs(np.abs(X) - 8.5) < 3.2) & (Y < 11), np.where(Y > 6, 1.35, 0.9), 0))
def spikes(): return most(*[np.where((-Y > -11) & (np.abs(X - x) < (h + Y) / h * 3.4), 1.1 - np.abs(X - x) / 5, 0) for x, h in ((-9, 4), (-3, 11), (4, 8), (10, 2))])


# name: ground, colour, sign
EMBLEMS = {
    # shots
    "Puncture": ("ember", "steel", lambda: most(arrow(0, (2, 0), 24, 1.8), line(-3, 9, -3, -9, 1.2), line(4, 9, 4, -9, 1.2))),
    "SplitShot": ("leaf", "steel", lambda: most(arrow(25, (0, 4), 22), arrow(-25, (0, -4), 22))),
    "TripleShot": ("leaf", "gold", lambda: most(arrow(30, (0, 6), 20, 1.6), arrow(0, (2, 0), 20, 1.6), arrow(-30, (0, -6), 20, 1.6))),
    "Volley": ("blue", "steel", lambda: most(*[arrow(-60, (x, y), 14, 1.5) for x, y in ((-7, 4), (1, -2), (8, 5))])),
    "ArcingShot": ("blue", "gold", lambda: most(np.where(-Y > -4, 1.2 - np.abs(np.hypot(X, Y - 5) - 11) / 1.8, 0), arrow(-75, (11, -5), 9, 1.6))),
    "PointBlank": ("ember", "gold", lambda: most(ring(10, 2), ring(5, 1.8), arrow(45, (-3, -3), 14, 1.7))),
    "GrievousShot": ("wine", "steel", lambda: most(arrow(45, (2, 2), 18), drop(-5, -7, 0.5))),
    "Mark": ("ember", "red", lambda: most(ring(9, 2), line(0, 13, 0, -13, 1.3), line(-13, 0, 13, 0, 1.3))),
    # mana
    "AbsorbEnergy": ("violet", "glow", lambda: most(spiral(), disc(4))), "VoidBurst": ("black", "violet", lambda: burst(9)),
    "ManaSiphon": ("violet", "blue", lambda: most(drop(0, 0, 0.9), arrow(90, (0, -2), 12, 1.4))), "ManaTrace": ("violet", "wine", lambda: most(steps(), ring(12, 1.2))),
    "ManaFire": ("violet", "blue", lambda: flame()),
    # manoeuvres
    "Knockback": ("ember", "linen", lambda: most(burst(7, 8), arrow(0, (6, 0), 14))), "Press": ("dirt", "linen", lambda: most(arrow(0, (-3, 0), 18, 2.4), line(11, 9, 11, -9, 2))),
    "Dust": ("dirt", "straw", lambda: orbs((-7, -4, 4.5), (1, -6, 5), (7, -2, 4), (-2, 2, 4.4), (4, 5, 3), (-8, 7, 1.6), (9, 8, 1.6))),
    "Ebb": ("teal", "linen", lambda: most(waves(2), arrow(180, (0, 9), 16, 1.6))), "Swap": ("teal", "gold", lambda: most(arrow(0, (0, 5), 20), arrow(180, (0, -5), 20))),
    "LetsDance": ("wine", "gold", lambda: most(np.where(-Y > -2, 1.2 - np.abs(FAR - 9) / 2, 0), arrow(-90, (9, -3), 9, 1.7), disc(2.6))),
    # songs and commands
    "WarSong": ("ember", "gold", lambda: most(note(-3, 0), note(6, -2))), "Dismay": ("black", "wine", lambda: most(note(0, 0), claws(2) * 0.7)),
    "Intimidate": ("wine", "bone", skull), "Distract": ("blue", "linen", lambda: most(eye(), line(-11, 10, 11, -10, 1.5))),
    "Attract": ("copper", "red", magnet), "Repel": ("copper", "gold", lambda: most(disc(3.4), arrow(180, (-8, 0), 9), arrow(0, (8, 0), 9))),
    "Rally": ("copper", "linen", lambda: most(disc(3), *[arrow(np.degrees(a) + 180, (8.5 * np.cos(a), 8.5 * np.sin(a)), 7, 1.6) for a in np.arange(4) * np.pi / 2 + np.pi / 4])),
    "DrawForth": ("wine", "violet", lambda: most(chain(), arrow(180, (-2, -9), 14, 1.5))), "Isolate": ("black", "linen", lambda: most(figure(), ring(13, 0.9) * (np.abs(X) > 8))),
    # shaping
    "Cascade": ("violet", "ice", lambda: most(disc(4), orbs((-8, 5, 2.6), (8, 5, 2.6), (0, -9, 2.6), (0, 10, 2)))), "ArcaneFlow": ("violet", "glow", lambda: waves(3)),
    "ArcaneUndertow": ("blue", "lake", lambda: most(waves(2), spiral(1) * 0.8)), "ArcaneEddy": ("blue", "violet", lambda: spiral(2)),
    # creatures
    "Hop": ("leaf", "grass", lambda: most(np.where(-Y > -6, 1.2 - np.abs(np.hypot(X, Y - 6) - 10) / 2, 0), disc(0))), "Leap": ("dirt", "gold", lambda: most(paw(), line(-12, -12, 12, -12, 1.3))),
    "BellyFlop": ("leaf", "slime", lambda: most(np.where(-Y < 2, disc(11), 0), spikes() * 0.4)), "Dive": ("dirt", "tan", lambda: most(arrow(-90, (0, 3), 16, 2.2), line(-12, -9, 12, -9, 1.8))),
    "Resurface": ("dirt", "tan", lambda: most(arrow(90, (0, 1), 18, 2.2), line(-12, -9, 12, -9, 1.8))), "Rush": ("ember", "tan", lambda: most(arrow(0, (4, 4), 16), arrow(0, (0, -5), 16))),
    "Sting": ("slime", "black", lambda: most(line(-8, 10, 4, -4, 2.6), line(4, -4, 10, -11, 1.3), drop(9, -6, 0.35))), "Frenzy": ("ember", "red", lambda: most(claws(3), claws(3)[:, ::-1])),
    "Sweep": ("dirt", "steel", lambda: np.where(-Y > -5, 1.2 - np.abs(np.hypot(X, Y - 5) - 12) / 3, 0)), "SeismicSlam": ("dirt", "clay", lambda: most(arrow(-90, (0, 5), 15, 2.6), *[np.where(-Y < -6, 1.2 - np.abs(np.hypot(X / 1.5, (Y - 7) * 1.6) - r) / 1.5, 0) for r in (4, 8)])),
    "PsychicSlap": ("violet", "skin", lambda: most(line(-5, -8, -5, 6, 2.6), line(0, -8, 0, 9, 2.6), line(5, -8, 5, 6, 2.6), line(-9, -3, -5, -8, 2.4))),
    "Creep": ("black", "violet", steps), "Snatch": ("wine", "tan", lambda: most(claws(2), ring(11, 1.6))), "Howl": ("blue", "fur", lambda: most(moon(), waves(1))),
    "Croak": ("dirt", "slime", frog), "Shaddup": ("wine", "linen", lambda: most(line(-9, 0, 9, 0, 1.8), *[line(x, 4, x, -4, 1.4) for x in (-6, 0, 6)])),
    "HatchYoung": ("leaf", "bone", lambda: np.where(np.hypot(X / 8, Y / 11) < 1, np.where(np.abs(Y + 2.5 * np.abs(X % 5 - 2.5) - 3) < 1.1, 0.1, 1 - FAR / 30), 0)),
    "Release": ("black", "glow", lambda: orbs((0, 5, 5), (-5, -5, 3.6), (6, -6, 3))), "Remnant": ("black", "bone", lambda: moved(skull(), 0, 2) * (FAR < 13)),
    "Protect": ("blue", "steel", shield), "Courage": ("copper", "gold", banner), "Cleanse": ("teal", "glow", lambda: most(drop(-4, 1, 0.8), drop(7, -4, 0.5))),
    "Safeguard": ("blue", "gold", lambda: most(shield() * 0.9, ring(13, 1.3))), "Melt": ("leaf", "slime", lambda: most(drop(-5, 3, 0.7), drop(5, 0, 0.8), line(-12, -11, 12, -11, 2))),
    "Belch": ("leaf", "slime", lambda: orbs((-8, 0, 2.4), (-2, 2, 4), (6, 0, 6))), "ToxicFumes": ("green", "slime", lambda: orbs((-7, -5, 5), (1, -7, 5), (7, -3, 4.6), (-3, 3, 5), (5, 5, 3.6))),
    "ToxicFumesX": ("green", "slime", lambda: orbs((-7, -5, 5), (1, -7, 5), (7, -3, 4.6), (-3, 3, 5), (5, 5, 3.6))),
    "SummonDistraction": ("leaf", "tan", paw), "CallOfDecay": ("green", "bone", lambda: most(*[line(2.2 * x, -6, 4.2 * x, 9 - 1.4 * abs(x), 1.9) for x in (-2, -1, 0, 1, 2)], line(-4, -6, 4, -6, 3.4), line(-13, -11, 13, -11, 2))), "Subjigate": ("violet", "gold", lambda: most(chain(), ring(13, 1.2))), "Destabilize": ("violet", "red", lambda: most(crack(), ring(12, 1.4))),
    # spells
    "Explode": ("ember", "fire", lambda: burst(11)), "PlasmaBurst": ("violet", "fire", lambda: most(burst(7), ring(12, 1.4))), "PoisonBomb": ("leaf", "slime", lambda: most(disc(8), drop(8, 6, 0.4))),
    "Lightning": ("blue", "gold", bolt), "Shock": ("blue", "ice", lambda: most(bolt(), ring(13, 1.2))), "Leech": ("wine", "red", lambda: most(drop(0, 0, 0.9), spiral(1) * 0.5)),
    "WaveOfFire": ("ember", "fire", lambda: most(flame(-8, -2, 0.7), flame(0, 1, 0.85), flame(8, -2, 0.7))), "WallOfForce": ("blue", "ice", wall),
    "Judgement": ("copper", "gold", lambda: most(line(0, 12, 0, -12, 2.4), line(-8, 5, 8, 5, 2.2), burst(8, 6))), "MinisterOfWrath": ("wine", "gold", lambda: most(wings(), line(0, 8, 0, -11, 2.2))),
    "PrismaticHalo": ("violet", "glow", lambda: most(ring(10, 2.4), orbs((0, 10, 2.4), (9, -5, 2.4), (-9, -5, 2.4)))), "FlameLance": ("ember", "fire", lambda: most(line(-11, -11, 9, 9, 3), flame(9, 7, 0.45))),
    "GlacialShards": ("blue", "ice", spikes), "Collapse": ("dirt", "stonely", lambda: most(rocks(), arrow(-90, (0, 8), 9, 1.4))), "Erupt": ("ember", "fire", lambda: most(flame(0, 3, 0.8), line(-12, -11, 12, -11, 2.4))),
    "DedivovesBreath": ("copper", "gold", lambda: most(waves(2), sun() * 0.7)), "Decalcify": ("dirt", "bone", lambda: most(rocks() * 0.8, line(-10, 10, 10, -10, 1.5))), "Cure": ("leaf", "glow", leaf),
    "TideOfShadow": ("black", "violet", lambda: waves(3)), "HeavenlyRain": ("blue", "gold", lambda: most(drop(-7, 4, 0.5), drop(0, -3, 0.6), drop(7, 5, 0.5))), "SunNova": ("ember", "gold", sun),
    "EnduringFlame": ("ember", "fire", lambda: most(flame(0, 0, 0.8), ring(13, 1.3))), "Ignite": ("ember", "fire", flame), "Feedback": ("violet", "wine", lambda: most(spiral(1), bolt() * 0.9)),
    "IcyGrip": ("blue", "ice", lambda: most(claws(3), ring(12, 1.2))), "Exorcise": ("copper", "linen", lambda: most(cross(), ring(12, 1.4))), "UmbralEmbrace": ("black", "violet", lambda: most(moon(), ring(13, 1.2))),
    "UnstableRift": ("violet", "wine", lambda: most(crack(), spiral(1) * 0.5)), "BatSwarm": ("black", "fur", lambda: most(moved(wings(), -5, 3) * 0.9, disc(2))), "RatSwarm": ("black", "rat", rodent),
    "Web": ("dirt", "linen", web), "BondsOfZakerunda": ("dirt", "clay", chain), "SolmariasGrasp": ("leaf", "autumn", lambda: most(*[line(3 * x, -12, 11 * np.sin(x * 0.5), 9 - 2 * abs(x), 1.9) for x in (-2, -1, 0, 1, 2)], leaf() * 0.35)), "Petrify": ("dirt", "stonely", lambda: most(moved(disc(4.6), 0, 7), np.where((np.hypot(X / 8.5, (Y - 9) / 11) < 1) & (Y < 12), 1.15 - np.abs(X + 3) / 14, 0)) * np.where(line(-6, 6, 1, -1, 1) + line(1, -1, -2, -11, 1) > 0.6, 0.3, 1)),
    "IceBlock": ("blue", "ice", lambda: np.where(np.maximum(np.abs(X), np.abs(Y)) < 10, 1.1 - np.abs(X + Y) / 24, 0)), "Planemire": ("violet", "lake", lambda: most(spiral(1), steps() * 0.8)), "WanderWall": ("violet", "glow", wall),
    "TimeRipple": ("violet", "gold", hourglass), "Crevice": ("dirt", "black", crack), "Blink": ("violet", "ice", lambda: most(moved(figure(), -6, 0) * 0.5, moved(figure(), 6, 0), arrow(0, (0, 11), 12, 1.3))), "Analyze": ("blue", "gold", eye),
    "BlessWeapon": ("copper", "gold", lambda: most(line(-9, -9, 10, 10, 2.4), line(-8, -1, -1, -8, 2), orbs((8, -7, 2.4)))), "Electrify": ("blue", "gold", lambda: most(line(-9, -9, 10, 10, 2.2), bolt() * 0.9)),
    "SearingBrand": ("ember", "fire", lambda: most(line(-9, -9, 6, 6, 2.2), flame(7, 5, 0.5))), "VenemousTouch": ("leaf", "slime", lambda: most(line(-9, -9, 10, 10, 2.2), drop(7, -4, 0.5))), "StoneSkin": ("dirt", "stonely", lambda: shield() * 0.9 - (rocks() > 1) * 0.25),
    "ElementalShield": ("violet", "gold", lambda: most(shield() * 0.7, orbs((0, 2, 3.4)))), "RepelCorrosion": ("leaf", "steel", lambda: most(shield() * 0.7, drop(0, 1, 0.6))), "MaintainForm": ("teal", "linen", lambda: most(figure(), shield() * 0.35)),
    "HolyWard": ("copper", "gold", lambda: most(ring(11, 1.8), cross() * (FAR < 8))), "ResistShock": ("blue", "gold", lambda: most(shield() * 0.55, bolt())), "ResistFire": ("ember", "fire", lambda: most(shield() * 0.55, flame(0, 0, 0.75))),
    "ResistEarth": ("dirt", "clay", lambda: most(shield() * 0.55, rocks() * 0.9)), "ResistIce": ("blue", "ice", lambda: most(shield() * 0.55, flake() * 0.95)),
    # traits
    "HumanWill": ("dirt", "tan", lambda: most(figure() * 0.8, line(-8, -8, 7, -2, 1.8), line(-7, -2, 8, -8, 1.8))),
    "Sturdy": ("dirt", "stonely", lambda: most(shield() * 0.8, rocks() * 0.6)), "StrongGrip": ("blue", "skin", fist),
    "Acuity": ("blue", "gold", lambda: most(eye(), ring(13, 1.2))), "IronWill": ("black", "steel", helmet),
    "QuickReflexes": ("teal", "linen", lambda: most(moved(figure(), 5, 0), *[line(-12, y, -3, y, 1.3) for y in (7, 1, -5)])), "LightSleeper": ("blue", "bone", lambda: most(moon(), arrow(90, (6, -2), 14, 1.6))),
    "BigBreakfast": ("copper", "straw", lambda: most(np.where(np.hypot(X / 12, (Y - 2) / 7) < 1, 1.1 - np.hypot(X, Y) / 24, 0), line(-5, 3, -3, -2, 1.2) * 0.3)),
    "KeenNose": ("dirt", "fur", lambda: most(paw(), waves(1) * 0.8)), "Ratcatcher": ("ember", "bone", lambda: most(rodent() * 0.8, ring(13, 1.6), line(-9, 9, 9, -9, 1.6))),
    "Daydreamer": ("violet", "ice", lambda: orbs((-6, 3, 5), (2, 5, 5.6), (8, 1, 4.4), (-6, -7, 2), (-10, -11, 1.3))),
    "Hearty": ("wine", "red", lambda: most(orbs((-4.6, 3.6, 5.4), (4.6, 3.6, 5.4)), np.where((-Y < 3) & (np.abs(X) < 10 + (-Y) * 0.9), 1.0 - FAR / 40, 0))),
    "Comfort": ("wine", "linen", lambda: most(line(-12, -11, -12, 7, 2), line(12, -11, 12, -2, 2), line(-12, -6, 12, -6, 2.6), moved(disc(4.4), -6, 0), np.where((X > -3) & (X < 11) & (np.abs(Y - 2) < 3), 0.7, 0))),
    "DeepBreath": ("blue", "linen", lambda: most(waves(2), arrow(0, (2, 9), 16, 1.4))), "Reckless": ("ember", "red", lambda: most(arrow(45, (2, 2), 20, 2.4), burst(7, 6))),
    "CaveBorn": ("black", "stonely", lambda: most(np.where((np.hypot(X / 12, (Y - 4) / 13) < 1) & (np.hypot(X / 6.5, (Y - 7) / 9) > 1) & (-Y > -10), 1.0 - np.abs(X) / 40, 0), orbs((0, -4, 2)))),
    "Swordmate": ("blue", "steel", lambda: most(line(-9, -9, 10, 10, 2.4), line(9, -9, -10, 10, 2.4))), "ShieldBearer": ("dirt", "gold", lambda: most(shield(), line(0, 8, 0, -8, 1.4) * 0.2)),
    "PainfulCraze": ("wine", "red", lambda: most(spiral(1), claws(2) * 0.8)), "OnceBitten": ("dirt", "bone", lambda: most(*[np.where((np.abs(X - x) < (8 - np.abs(Y)) * 0.42) & (Y * s > -1), 1.1 - np.abs(X - x) / 6, 0) for s in (1, -1) for x in (-9, -3, 3, 9)])),
    "HotHead": ("ember", "fire", lambda: most(flame(0, 5, 0.65), moved(disc(5.5), 0, -6))), "HandyBlows": ("dirt", "skin", lambda: most(orbs((-6, 1, 4), (-2, 3, 4), (2, 3, 4), (6, 1, 4)), moved(disc(7), 0, -4) * 0.9)),
    "SlimeCutter": ("leaf", "slime", lambda: most(drop(0, 0, 0.95) * 0.8, line(-11, -9, 11, 9, 1.8))), "IronHand": ("black", "steel", fist),
    "LightFingers": ("teal", "gold", lambda: most(claws(2) * 0.8, orbs((6, -6, 4.4)))), "Banisher": ("copper", "gold", lambda: most(burst(8, 9), ring(12, 1.4))),
    "SideBySide": ("blue", "linen", lambda: most(*[most(moved(disc(3.6), x, 6), np.where((np.hypot((X - x) / 5.4, (Y - 7) / 9) < 1) & (Y < 10), 0.9, 0)) for x in (-6, 6)])),
    "Dreadful": ("black", "wine", lambda: most(skull(), ring(13, 1.2))), "ColdHands": ("blue", "ice", lambda: most(claws(3) * 0.8, flake())),
    "GiantSwing": ("dirt", "steel", lambda: most(line(-11, -11, 5, 5, 2.2), np.where((np.abs(X + Y) < 4.5) & (np.abs(X - Y - 11) < 10), 1.1 - np.abs(X + Y + 1) / 9, 0))), "LongArm": ("leaf", "skin", lambda: most(line(-12, -8, 6, 5, 2.6), orbs((8, 7, 4)))),
    "WarmBlood": ("ember", "red", lambda: most(drop(0, 0, 0.95), flame(0, -3, 0.35) * 0.3)), "Seasoned": ("copper", "linen", lambda: most(hourglass() * 0.9, ring(13, 1.2))),
    "TethrysName": ("blue", "bone", lambda: most(moon(), line(2, -5, 11, -5, 1.4), line(2, -9, 9, -9, 1.4))), "TethrysAnchor": ("blue", "steel", lambda: most(line(0, 9, 0, -10, 2.2), line(-6, 5, 6, 5, 1.8), np.where(-Y < -2, 1.2 - np.abs(np.hypot(X, Y + 0.5) - 10) / 2, 0))),
    "TethrysShy": ("blue", "linen", lambda: most(moon() * 0.8, line(-10, 10, 10, -10, 1.6))), "MialaDream": ("teal", "bone", lambda: most(moon(), orbs((7, 6, 2), (10, 10, 1.4)))),
    "MialaWake": ("teal", "linen", lambda: most(eye(), moved(disc(2.2), 0, 11))), "GammonFed": ("copper", "straw", lambda: most(np.where((np.hypot(X / 12, (Y - 1) / 11) < 1) & (-Y < 0), 1.0 - FAR / 30, 0), waves(1) * 0.5 * (-Y > 2))),
    "GammonHungry": ("copper", "linen", bowl), "NightEyes": ("black", "gold", lambda: most(*[np.where(np.hypot((X - x) / 5.2, Y / 3.8) < 1, np.where(np.abs(X - x) < 1.1, 0.1, 1.1), 0) for x in (-7, 7)])),
    # of the field
    "Light": ("blue", "gold", lantern), "SeekingLights": ("blue", "gold", lambda: orbs((-7, 4, 3), (6, 7, 3), (1, -6, 3.4))), "ArcaneSight": ("violet", "glow", eye), "Telekinesis": ("violet", "ice", lambda: most(arrow(90, (0, 4), 12), rocks() * 0.6 * (Y > 3))),
    "BindRune": ("violet", "gold", lambda: most(ring(11, 1.6), line(-5, -7, 5, 7, 1.8), line(-5, 7, 5, 7, 1.6), line(-5, -7, 5, -7, 1.6))), "Longstride": ("leaf", "linen", boot), "Etherwalk": ("violet", "ice", lambda: most(steps(), ring(12, 1.2))),
    "Gravitanos": ("black", "violet", lambda: most(disc(5), ring(9, 1.5), arrow(90, (0, 9), 8, 1.3))), "Dehumidify": ("dirt", "straw", lambda: most(drop(0, 0, 0.9), line(-11, 11, 11, -11, 1.6))),
}


def drawn(sign, ramp):
    """Its colours, with a dark edge around it."""
    inside = sign > 0.25
    picture = np.zeros((32, 32, 4), np.uint8)
    edge = np.zeros_like(inside)
    for axis in (0, 1):
        for way in (1, -1):
            edge |= np.roll(inside, way, axis)
    picture[edge & ~inside] = (*INK, 255)
    for least, step in ((0.25, 2), (0.45, 3), (0.7, 4), (0.95, 5), (1.2, 6)):
        picture[inside & (sign >= least)] = (*tone(ramp, step), 255)
    return picture


def make():
    for name, (ground, ramp, sign) in EMBLEMS.items():
        save("Abilities/" + name, _inside(tile(ground), drawn(sign(), ramp)))
