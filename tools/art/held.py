"""Weapons and shields as they are held, drawn to fit the poses of people. They also serve as pictures of the items."""
import numpy as np
from dataclasses import replace
from files import save_sheet
from people import CAST, FOOT, HEAVY, HURT, KNEEL, LYING, Look, READY, READY_BOTH, RIGHT, SHOT, SIZE, SWING, TAUNT, _between, person, walk
from solid import ball, block, colours, cone, limb, look, turn

HELD = 64                       # frames are larger than a person's, with the same middle


# Each weapon stands on its grip: the hand is at the origin, it points up, its edge looks towards y.

def sword(metal="steel", length=17, width=1.9, hilt="gold"):
    blade = [block((0, 0, 2.5 + length / 2), (0.9, width * 1.5, length), metal, group="blade", bias=0.06, gloss=0.2), cone((0, 0, 2.5 + length), (0, 0, 5.2 + length), width * 0.78, 0.1, metal, flat=0.5, hint=(1, 0, 0), group="blade", bias=0.12)]
    return blade + [block((0, 0, 2.0), (1.8, 7.0, 1.6), hilt, group="guard", bias=0.08)] + limb((0, 0, 1.4), (0, 0, -2.0), 0.95, 0.85, "wood", group="grip") + [ball((0, 0, -2.8), 1.35, hilt, group="pommel", bias=0.08)]


def axe(metal="steel", length=15, both=False):
    top = length - 2.6
    head = []
    for s in (1, -1) if both else (1,):                                     # a narrow neck that widens into a curved edge
        head += [block((0, 1.9 * s, top), (1.6, 3.4, 3.6), metal, group="head"), cone((-0.7, 3.8 * s, top), (0.7, 3.8 * s, top), 4.6, 4.6, metal, flat=0.5, hint=(0, 1, 0), group="head", bias=0.05 * s)]
    return limb((0, 0, -3.6), (0, 0, length), 0.95, 0.95, "wood", group="shaft") + head


def pickaxe(metal="steel"):
    bodies = limb((0, 0, -4), (0, 0, 14), 1.0, 1.0, "wood", group="shaft")
    for s in (1, -1):
        bodies += limb((0, 0, 13.4), (0, 4.4 * s, 12.8), 1.6, 1.3, metal, group="head", bias=0.06) + limb((0, 4.4 * s, 12.8), (0, 8.6 * s, 10.2), 1.3, 0.4, metal, group="head", bias=0.12)
    return bodies


def shovel():
    return limb((0, 0, -6), (0, 0, 10), 0.95, 0.95, "wood", group="shaft") + [block((0, 0, -6.4), (1.4, 5, 1.6), "wood", group="handle"), ball((0, 0, 14), (1.0, 3.4, 4.8), "steel", group="blade", bias=0.05)]


def crook(ramp="wood"):
    bodies = limb((0, 0, -12), (0, 0, 13), 1.0, 1.1, ramp, group="shaft")
    ring = [np.array([0, 3.2 - 3.4 * np.cos(a), 14.2 + 3.6 * np.sin(a)]) for a in np.linspace(0, 4.1, 8)]
    for a, b in zip(ring, ring[1:]):
        bodies += limb(a, b, 1.1, 1.0, ramp, group="shaft", bias=0.05)
    return bodies


def spear(reach=27, behind=27):
    """How much of it lies in front of the hand, and how much behind."""
    return limb((0, 0, -behind), (0, 0, reach - 7), 0.9, 0.9, "wood", group="shaft") + [cone((0, 0, reach - 9), (0, 0, reach - 7), 1.5, 1.5, "gold", group="collar"), cone((0, 0, reach - 7.4), (0, 0, reach), 2.1, 0.1, "steel", flat=0.5, hint=(1, 0, 0), group="blade", bias=0.12)]


def rolling_pin():
    return limb((0, 0, -3), (0, 0, 3), 1.0, 1.0, "clay", group="handle") + [cone((0, 0, 3), (0, 0, 15), 2.7, 2.7, "wood", group="roll", bias=0.05)] + limb((0, 0, 15), (0, 0, 18.5), 1.0, 1.1, "clay", group="knob")


def umbrella():
    folds = lambda x, y, z: 0.14 * np.sign(np.sin(np.arctan2(x, y) * 5))
    return limb((0, 0, -3), (0, 0, 4), 0.8, 0.8, "wood", group="handle") + [cone((0, 0, 3), (0, 0, 16), 2.4, 0.8, "wine", paint=folds, group="cloth"), cone((0, 0, 16), (0, 0, 21), 0.8, 0.1, "steel", group="tip", bias=0.15)]


def baton():
    return [ball((0, 0, -2), (1.6, 1.6, 2.4), "wood", group="cork"), *limb((0, 0, 0), (0, 0, 15), 0.7, 0.45, "linen", group="stick", bias=0.12)]


def staff(gem="violet"):
    bodies = limb((0, 0, -12), (0, 0, 14), 1.0, 1.1, "wood", group="shaft") + [ball((0, 0, 18), 2.5, gem, gloss=0.6, group="gem", bias=0.12)]
    for s in (1, -1):
        bodies += limb((0, 0.4 * s, 14), (0, 2.9 * s, 16.6), 0.9, 0.8, "gold", group="claw") + limb((0, 2.9 * s, 16.6), (0, 2.2 * s, 19.6), 0.8, 0.4, "gold", group="claw")
    return bodies


def mace(metal="steel"):
    head = [ball((0, 0, 12), 2.7, metal, group="head", gloss=0.2)] + [cone(np.array([0, 0, 12.0]) + np.array(d) * 2.2, np.array([0, 0, 12.0]) + np.array(d) * 4.2, 1.0, 0.1, metal, group="head", bias=0.1)
                                                                   for d in ((0, 1, 0), (0, -1, 0), (1, 0, 0), (-1, 0, 0), (0, 0, 1), (0, 0.7, 0.7), (0, -0.7, 0.7), (0, 0.7, -0.7), (0, -0.7, -0.7))]
    return limb((0, 0, -3), (0, 0, 10), 0.95, 1.0, "wood", group="shaft") + head


def torch_(lit=True):
    bodies = limb((0, 0, -4), (0, 0, 7), 0.9, 1.2, "wood", group="shaft") + [cone((0, 0, 6.4), (0, 0, 9.4), 1.7, 2.0, "linen", group="wrap", bias=-0.1)]
    return bodies + ([ball((0, 0, 11), (2.7, 2.7, 3.2), "fire", group="flame", bias=0.2), cone((0, 0, 12), (0, 0, 18), 2.2, 0.2, "fire", group="flame", bias=0.1)] if lit else [])


def bow(draw=0.0, arrow=False):
    """The bow's belly looks towards -y; `draw` pulls the string that far back."""
    points = [np.array([0, 1.0 - 0.055 * z * z * (1 + 0.05 * draw), z * (1 - 0.012 * draw)]) for z in np.linspace(-11, 11, 9)]
    bodies = []
    for k, (a, b) in enumerate(zip(points, points[1:])):
        r = 1.15 - 0.16 * abs(k - 3.5)
        bodies += limb(a, b, r, r, "wood", group="bow", bias=0.05)
    back = np.array([0, points[0][1] - draw, 0])
    bodies += limb(points[0], back, 0.34, 0.34, "linen", group="string", bias=0.1) + limb(back, points[-1], 0.34, 0.34, "linen", group="string", bias=0.1)
    if arrow:
        bodies += limb(back, back + (0, 13.5, 0), 0.5, 0.5, "straw", group="arrow") + [cone(back + (0, 13, 0), back + (0, 16.5, 0), 1.2, 0.1, "steel", group="tip", bias=0.15), ball(back + (0, 1.2, 0), (0.4, 1.8, 1.2), "red", group="feather")]
    return bodies


def buckler(face_="wood", rim="steel"):
    """A round shield whose face looks towards y."""
    boards = lambda x, y, z: np.where(np.abs((x * 2.6) % 1 - 0.5) < 0.10, -0.18, 0)
    return [cone((0, -0.6, 0), (0, 0.6, 0), 6.6, 6.6, rim, group="rim"), cone((0, 0.2, 0), (0, 1.0, 0), 5.4, 5.4, face_, paint=boards, group="face", bias=0.04), ball((0, 1.0, 0), (2.1, 1.7, 2.1), rim, group="boss", gloss=0.3, bias=0.05)]


WEAPONS = {
    "long_sword_1": sword, "dagger_1": lambda: sword(length=8, width=1.6, hilt="copper"), "duskfang_1": lambda: sword("violet", length=9, width=1.7, hilt="black"),
    "vermis_1": lambda: sword("teal", hilt="copper"), "abbermantus_1": lambda: axe("violet", length=20, both=True),
    "hand_axe_1": axe, "great_axe_1": lambda: axe(length=20, both=True), "mace_1": mace, "torch_1": torch_, "shepherds_crook_1": crook, "staff_1": staff,
    "rolling_pin_1": rolling_pin, "umbrella_1": umbrella, "baton_1": baton, "stage_hook_1": lambda: crook("wine"), "lullaby_1": lambda: staff("ice"),
    "pickaxe_1": pickaxe, "pickaxe_silver_1": lambda: pickaxe("bone"), "pickaxe_corundum_1": lambda: pickaxe("red"),
}
SHIELDS = {"wooden_buckler_1": buckler, "steel_shield_1": lambda: buckler("steel", "gold")}


def _frame(bodies, point, heading, up=None, edge=None, width=HELD):
    """Puts a thing into a hand. `up` is where it points, `edge` where its edge looks. A wider picture goes on to the right."""
    if up is not None:
        z = np.array(up, float) / np.linalg.norm(up)
        x = np.cross(np.array(edge if edge is not None else (0, 1, -0.6), float), z)
        x /= np.linalg.norm(x)
        bodies = [b.placed(np.column_stack([x, np.cross(z, x), z]), np.asarray(point, float)) for b in bodies]
    else:
        bodies = [b.placed(np.eye(3), np.asarray(point, float)) for b in bodies]
    border = (HELD - SIZE) / 2
    return colours(look(bodies, width, HELD, (FOOT[0] + border, FOOT[1] + border), heading=heading, shade=(0.27, 0.60)))


LOW = (-0.10, 0.75, 0.60)                                                   # how a weapon is carried while walking
FALL = [_between({0: HURT[1], 2: KNEEL, 3: KNEEL}, k) for k in range(4)] + [replace(LYING, fall=f, shift=(0, s, 2.0)) for f, s in ((52, 6), (78, 10))] + [LYING, LYING]


def poses():
    """Frame of the held thing: the pose of the one who holds it. The numbers are in the README."""
    at = {}
    for first, start, keys, count in ((0, READY, SWING, 8), (16, READY, CAST, 8), (32, READY, TAUNT, 4), (48, READY, FALL, 8), (64, READY_BOTH, HEAVY, 8)):
        at[first] = start
        for k in range(8):
            at[first + 1 + k] = _between(keys, min(k, count - 1)) if isinstance(keys, dict) else keys[k]
    at |= {80 + k: replace(walk(k), blade=LOW) for k in range(8)}
    return at


def weapon_sheet(make_):
    frames = [np.zeros((HELD, HELD, 4), np.uint8)] * 88
    for number, pose in poses().items():
        _, marks = person(Look(), pose)
        blade = pose.blade or LOW
        if pose.fall:
            blade = (-0.9, -0.3, 0.06)
        frames[number] = _frame(make_(), marks["right hand"], RIGHT, blade)
    return frames


def spear_sheet():
    """Thrusts instead of swinging. What is too far in front for its frame is the picture 88 further on, which lies to the right of it."""
    frames = [np.zeros((HELD, HELD, 4), np.uint8)] * 176
    thrust = dict(zip(range(65, 73), (22, 18, 20, 38, 42, 38, 32, 28)))
    for number, pose in poses().items():
        _, marks = person(Look(), pose)
        way = (-0.9, -0.3, 0.06) if pose.fall else (0.08, 0.99, -0.06) if number in thrust else pose.blade or LOW
        behind = min(20, marks["right hand"][2] * np.linalg.norm(way) / max(way[2], 0.01))              # its end stands on the ground at most
        shaft = spear(thrust[number], 54 - thrust[number]) if number in thrust else spear(46 - behind, behind)
        whole = _frame(shaft, marks["right hand"], RIGHT, way, width=2 * HELD)
        frames[number], frames[number + 88] = whole[:, :HELD], whole[:, HELD:]
    return frames


def bow_sheet():
    frames = [np.zeros((HELD, HELD, 4), np.uint8)] * 88
    pull = {0: (0, False), 1: (0, False), 2: (1, True), 3: (4, True), 4: (7, True), 5: (8, True), 6: (0, False), 7: (0, False)}
    at = {number: (pose, 0, False) for number, pose in poses().items()}
    at[0] = (SHOT[0], 0, False)
    at.update({1 + k: (_between(SHOT, k), *pull[k]) for k in range(8)})
    for number, (pose, draw, arrow) in at.items():
        _, marks = person(Look(), pose)
        frames[number] = _frame(bow(draw, arrow), marks["left hand"], RIGHT, (0.9, 0.3, 0.1) if pose.fall else (0, 0.12, 1), (0, 1, 0))
    return frames


def shield_sheet(make_):
    frames = [np.zeros((HELD, HELD, 4), np.uint8)] * 88
    for number, pose in poses().items():
        _, marks = person(Look(), pose)
        way = (0.5, 0.86, 0) if not pose.fall else (0, 0.2, 1)
        turned = np.column_stack([np.cross(way, (0, 0, 1)), way, (0, 0, 1)]) if not pose.fall else turn(x=80)
        bodies = [b.placed(turned, np.zeros(3)) for b in make_()]
        frames[number] = _frame(bodies, marks["left hand"] + np.array(way) * 1.6, RIGHT)
    return frames


def make():
    for name, shape in WEAPONS.items():
        save_sheet(f"Weapons/{name}_atlas_1", weapon_sheet(shape), 16)
    save_sheet("Weapons/short_bow_1_atlas_1", bow_sheet(), 16)
    save_sheet("Weapons/spear_1_atlas_1", spear_sheet(), 16)
    for name, shape in SHIELDS.items():
        save_sheet(f"Shields/{name}_atlas_1", shield_sheet(shape), 16)
