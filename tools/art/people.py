"""People: one skeleton, many looks. A pose says where hips, hands and feet are; a look says what the person wears.

Measures are pixels. A person faces y; x is to the viewer's right when it faces the viewer, which is the person's left.
"""
from dataclasses import dataclass, replace
import numpy as np
from palette import tone
from solid import ball, colours, cone, limb, look, turn

SIZE = 32                       # of a frame
FOOT = (16, 4.5)                # where the ground under the body falls, from the lower left corner


@dataclass
class Pose:
    hips: tuple = (0, 0, 7.5)           # side, forward, up
    lean: float = 0                     # of the body, forward
    sway: float = 0                     # of the body, to its left
    twist: float = 0                    # of the shoulders, to its right
    nod: float = 0                      # of the head, down
    glance: float = 0                   # of the head, to its right
    left_foot: tuple = (2.0, 0.3, 0)
    right_foot: tuple = (-2.0, 0.3, 0)
    left_hand: tuple = (5.0, 0.8, 8.2)  # from the point between the feet; they turn with the shoulders
    right_hand: tuple = (-5.0, 0.8, 8.2)
    flow: float = 0                     # of hair and cloak, backward
    eyes: str = "open"
    fall: float = 0                     # of the whole person, backward; 90 lies on its back
    roll: float = 0                     # when lying: onto the side
    blade: tuple = None                 # where a weapon in the right hand points
    shift: tuple = (0, 0, 0)


@dataclass
class Look:
    skin: str = "skin"
    hair: str = "wood"
    style: str = "short"                # short, long, tail, bald, hood, bun
    eyes: str = "blue"
    shirt: str = "blue"
    sleeves: str = None
    trousers: str = "dirt"
    boots: str = "wood"
    belt: str = "gold"
    cloak: str = None
    skirt: str = None                   # a robe or dress down to the shins
    apron: str = None
    shoulders: str = None               # pauldrons
    beard: str = None
    scarf: str = None
    gloves: str = None
    width: float = 1.0                  # of the body
    height: float = 1.0
    hat: str = None
    helmet: str = None                  # closed but for the face
    skull: bool = False
    bones: bool = False                 # nothing else is left of the body
    floats: bool = False                # it has no feet, and its robe ends in nothing


def _bent(start, end, length, out):
    """The elbow or knee between two points: pushed out where the limb is longer than the way."""
    start, end = np.asarray(start, float), np.asarray(end, float)
    way = end - start
    distance = np.linalg.norm(way)
    spare = max(length ** 2 - distance ** 2, 0) ** 0.5 / 2
    return (start + end) / 2 + np.asarray(out, float) * spare


def person(look_, pose):
    """The solid bodies of a person, and the points that eyes, hands and weapons need."""
    L, P, w = look_, pose, look_.width
    parts, marks = [], {}
    thick = 0.66 if L.bones else 1.0
    hips = np.array(P.hips, float) * (1, 1, L.height)
    spine = turn(x=-P.lean, y=P.sway)
    trunk = 8.0 * L.height
    neck = hips + spine @ np.array([0, 0, trunk])
    shoulders = turn(z=P.twist)
    side = spine @ shoulders

    # legs
    for sign, foot in ((1, P.left_foot), (-1, P.right_foot)) if not L.floats else ():
        foot = np.array(foot, float)
        ankle = foot + (0, 0, 1.6)
        hip = hips + side @ np.array([1.9 * sign * w, 0, 0])
        knee = _bent(hip, ankle, 7.2 * L.height, (0.1 * sign, 0.9, 0.1))
        group = "leg" + str(sign)
        parts += limb(hip, knee, 2.0 * w * thick, 1.8 * w * thick, L.trousers, group=group)
        parts += limb(knee, ankle, 1.8 * w * thick, 1.7 * thick, L.boots, group=group)
        parts += [ball(foot + (0, 0.9, 1.2), np.array([1.8, 2.5, 1.4]) * thick, L.boots, group=group)]

    # trunk
    belly = hips + (0, 0, 0.3)
    chest = hips + spine @ np.array([0, 0, trunk * 0.72])
    if L.bones:
        parts += [cone(belly + (0, 0, 1.5), neck, 1.6, 3.0, "black", flat=0.6, group="ribs"), ball(belly + (0, 0, 0.4), (3.1, 2.0, 1.1), L.shirt, group="hips")]
        parts += [ball(neck - spine @ np.array([0, 0, 1.0 + 2.2 * k]), (3.9 - 0.5 * k, 2.6, 0.62), L.shirt, rotation=side, group="ribs") for k in range(3)]
    else:
        parts += [cone(belly, chest, 3.5 * w, 4.0 * w, L.shirt, flat=0.74, group="trunk"),
                  ball(belly, (3.5 * w, 2.6 * w, 2.0), L.shirt if not L.skirt else L.skirt, group="trunk"),
                  ball(chest, np.array([4.1 * w, 3.0 * w, 2.3]), L.shirt, rotation=side, group="trunk")]
    if L.belt:
        waist = hips + spine @ np.array([0, 0, 1.2])
        parts += [cone(waist, waist + spine @ np.array([0, 0, 1.5]), 3.85 * w, 3.85 * w, L.belt, flat=0.8, group="trunk")]
    if L.skirt:
        hem = hips * (0.6, 0.6, 0) + ((np.array(P.left_foot) + np.array(P.right_foot)) / 2 * 0.4) * (1, 1, 0) + (0, -0.3 * P.flow, 2.2)
        parts += [cone(hem, belly + (0, 0, 1.2), 5.1 * w, 3.4 * w, L.skirt, flat=0.8, group="skirt")]
    if L.apron:
        parts += [cone(hips * (1, 1, 0) + (0, 1.2, 3.2), chest + (0, 0.9, -0.6), 3.6 * w, 2.8 * w, L.apron, flat=0.7, group="skirt")]

    # arms
    for sign, hand, name in ((1, P.left_hand, "left"), (-1, P.right_hand, "right")):
        hand = shoulders @ np.array(hand, float) * (1, 1, L.height) + np.array([hips[0], hips[1], hips[2] - 7.5 * L.height])
        shoulder = neck + side @ np.array([4.1 * sign * w, 0, -2.0])
        elbow = _bent(shoulder, hand, 7.4 * L.height, side @ np.array([0.75 * sign, -0.65, -0.1]))
        group = name + " arm"
        parts += limb(shoulder, elbow, 1.75 * w * thick, 1.5 * thick, L.sleeves or L.shirt, group=group)
        parts += limb(elbow, hand, 1.5 * thick, 1.25 * thick, L.gloves or L.sleeves or L.shirt, group=group)
        parts += [ball(hand, 1.55, L.gloves or L.skin, group=group, bias=0.05)]
        if L.shoulders:
            parts += [ball(shoulder + side @ np.array([0.4 * sign, 0, 0.5]), (2.4, 2.4, 2.0), L.shoulders, rotation=side, group="pauldron" + str(sign))]
        marks[name + " hand"] = hand

    # cloak: a shell behind the body, open in front
    if L.cloak:
        top = neck + spine @ np.array([0, -0.3, -0.6])
        hem = np.array([hips[0] * 0.7, hips[1] - 1.6 - P.flow * 0.8, 4.0 + 0.25 * abs(P.flow)])
        parts += [cone(hem, top, 6.2 * w, 3.3 * w, L.cloak, flat=0.72, group="cloak", cuts=[((0, 1, 0), 0.12)], bias=-0.13)]
        parts += [ball(neck + spine @ np.array([0, 0, -1.0]), (4.6 * w, 3.4 * w, 1.7), L.cloak, rotation=side, group="collar", bias=-0.08)]
    if L.scarf:
        parts += [ball(neck + spine @ np.array([0, 0.3, -0.4]), (3.6, 3.2, 1.5), L.scarf, rotation=side, group="scarf")]

    # head
    head_turn = spine @ turn(x=-P.nod, z=P.glance)
    head = neck + spine @ np.array([0, 0.4, 4.3])
    at = lambda x, y, z: head + head_turn @ np.array([x, y, z], float)
    if L.skull:
        parts += [ball(at(0, -0.2, 0.9), (4.8, 4.7, 4.1), L.skin, rotation=head_turn, group="head", bias=0.06),
                  ball(at(0, 1.6, -3.0), (2.9, 2.7, 2.0), L.skin, rotation=head_turn, group="head", bias=0.02)]
    else:
        parts += [ball(head, (5.0, 4.7, 4.9), L.skin, rotation=head_turn, group="head", bias=0.06)]
    hair = dict(group="hair", rotation=head_turn)
    if L.style != "bald" and L.style != "hood":
        parts += [ball(at(0, -0.5, 0.7), (5.6, 5.3, 5.2), L.hair, cuts=[((0, 0.88, -0.47), 0.30)], **hair)]
        if not L.hat:
            parts += [ball(at(1.6, 3.4, 3.2), (2.7, 1.9, 1.5), L.hair, **hair), ball(at(-2.2, 3.2, 3.1), (2.2, 1.8, 1.6), L.hair, **hair)]
    if L.style == "long":
        back = at(0, -2.6 - 0.3 * P.flow, -4.5)
        parts += [cone(at(0, -1.8, 1), back, 5.2, 4.0, L.hair, flat=0.66, group="hair"), ball(back, (4.0, 2.6, 2.4), L.hair, **hair)]
        for sign in (1, -1):
            parts += limb(at(4.6 * sign, 0.8, 0.4), at(4.3 * sign, 0.4 - 0.3 * P.flow, -5.0), 1.5, 0.9, L.hair, group="hair")
    if L.style == "tail":
        for sign in (1, -1):
            parts += limb(at(4.5 * sign, 1.6, 1.0), at(4.3 * sign, 1.8, -3.4), 1.2, 0.6, L.hair, group="lock")
        parts += [ball(at(0, -5.2, 2.4), 1.8, L.hair, **hair)]
        parts += limb(at(0, -5.6, 1.8), at(0.4, -7.2 - 0.5 * P.flow, -4.2), 2.0, 0.9, L.hair, group="hair")
    if L.style == "bun":
        parts += [ball(at(0, -4.9, 3.2), 2.5, L.hair, **hair)]
    if L.style == "hood":
        parts += [ball(at(0, -0.5, 0.5), (6.0, 5.9, 5.9), L.cloak or L.hair, cuts=[((0, 0.97, -0.2), 0.42)], **hair),
                  cone(at(0, -3.4, 3.4), at(0, -6.6, 2.2), 3.2, 0.5, L.cloak or L.hair, group="hair"),
                  ball(at(1.5, 3.2, 3.0), (2.8, 1.5, 1.3), L.hair, group="fringe", rotation=head_turn)]
    if L.beard:
        parts += [ball(at(0, 1.6, -3.6), (4.7, 3.9, 3.4), L.beard, group="beard", rotation=head_turn), ball(at(0, 2.4, -6.0), (2.9, 2.4, 2.8), L.beard, group="beard", rotation=head_turn),
                  ball(at(0, 4.3, -1.9), (2.9, 1.3, 0.9), L.beard, group="beard", rotation=head_turn, bias=0.08), ball(at(0, 5.0, -0.9), (1.0, 0.9, 0.8), L.skin, group="nose", bias=0.08)]
    if L.helmet:
        parts += [ball(at(0, -0.4, 0.9), (5.8, 5.5, 5.3), L.helmet, cuts=[((0, 0.97, -0.25), 0.42)], group="helmet", rotation=head_turn),
                  cone(at(0, 3.2, 4.6), at(0, -5.0, 3.6), 1.0, 0.7, L.cloak or L.helmet, group="crest")]
    if L.hat:
        parts += [cone(at(0, 0, 2.6), at(0, 0, 3.3), 7.4, 7.2, L.hat, group="hat"), cone(at(0, 0, 3.0), at(0, -0.4, 7.2), 5.0, 3.4, L.hat, group="hat")]
    marks["eyes"] = [(at(2.05 * s, 4.35, -0.4), head_turn @ np.array([0.42 * s, 0.9, 0])) for s in (1, -1)]
    marks["teeth"] = [(at(1.7 * s, 3.7, -3.2), head_turn @ np.array([0.3 * s, 0.9, 0])) for s in (1, 0, -1)]
    marks["head"] = head

    if P.fall or P.roll:
        flat = turn(x=P.fall) @ turn(z=P.roll)
        centre = np.array([0, 0, 0.0])
        parts = [p.placed(flat, centre) for p in parts]
        move = lambda v: flat @ v + centre
        marks = {k: [(move(a), flat @ b) for a, b in v] if k in ("eyes", "teeth") else move(v) for k, v in marks.items()}
    shift = np.array(P.shift, float)
    if shift.any():
        parts = [p.placed(np.eye(3), shift) for p in parts]
        marks = {k: [(a + shift, b) for a, b in v] if k in ("eyes", "teeth") else v + shift for k, v in marks.items()}
    return parts, marks


# --- poses -----------------------------------------------------------------------------------------------------------

def stand(k, frames=8, **more):
    """Breathing: chest and hands rise by a pixel, and once in a breath the eyes close."""
    up = 0.5 - 0.5 * np.cos(2 * np.pi * k / frames)
    return Pose(hips=(0, 0, 7.2 + 1.1 * up), nod=2 * up, left_hand=(5.0, 0.8, 8.2 + 0.5 * up), right_hand=(-5.0, 0.8, 8.2 + 0.5 * up), flow=0.4 * up, **({"eyes": "shut" if k == frames - 2 else "open"} | more))


def walk(k, frames=8, stride=3.9, lift=2.4, swing=3.4, look_=0):
    phase = 2 * np.pi * k / frames
    feet = []
    for sign in (1, -1):
        along, up = sign * np.sin(phase), sign * np.cos(phase)
        feet.append((2.5 * sign, stride * along, lift * max(0, up) ** 1.2))
    reach = np.sin(phase)
    return Pose(hips=(0, 0, 7.3 + 0.55 * np.cos(2 * phase)), lean=5, twist=-9 * reach, glance=9 * reach + look_, left_foot=feet[0], right_foot=feet[1],
                left_hand=(4.8, 0.8 - swing * reach, 8.4 + 0.5 * abs(reach)), right_hand=(-4.8, 0.8 + swing * reach, 8.4 + 0.5 * abs(reach)), flow=1.4 + 0.5 * np.cos(2 * phase))


def _between(keys, k):
    """Poses given at some frames, with the ones between them mixed."""
    at = sorted(keys)
    low = max(a for a in at if a <= k)
    high = min([a for a in at if a >= k] or [low])
    part = 0 if high == low else (k - low) / (high - low)
    part = part * part * (3 - 2 * part)
    a, b = keys[low], keys[high]
    mixed = {}
    for name in Pose.__dataclass_fields__:
        x, y = getattr(a, name), getattr(b, name)
        if isinstance(x, str) or x is None or y is None:
            mixed[name] = x if part < 0.5 else y
        else:
            value = np.array(x, float) * (1 - part) + np.array(y, float) * part
            mixed[name] = tuple(value) if value.ndim else float(value)
    return Pose(**mixed)


WIDE = dict(left_foot=(2.6, 2.6, 0), right_foot=(-2.6, -2.4, 0))
READY = Pose(hips=(0, 0, 6.7), lean=9, twist=14, glance=6, left_hand=(4.4, 4.6, 10.6), right_hand=(-5.8, 3.4, 9.0), blade=(0.0, 0.66, 0.75), **WIDE)
READY_BOTH = Pose(hips=(0, 0, 6.7), lean=8, twist=-8, glance=18, left_hand=(-0.4, 6.0, 10.2), right_hand=(-3.8, 5.4, 8.6), blade=(0.15, 0.42, 0.90), **WIDE)


def ready(k):
    """Battle stance, light on the feet; from the fifth picture on with both hands on the weapon, the last as the first."""
    if k == 7:
        k = 0
    both, beat = k >= 4, (0, 0.5, 1, 0.5)[k % 4]
    base = READY_BOTH if both else READY
    return replace(base, hips=(0, 0, 6.7 - 0.6 * beat), left_hand=tuple(np.array(base.left_hand) - (0, 0, 0.3 * beat)), right_hand=tuple(np.array(base.right_hand) - (0, 0, 0.3 * beat)))


SWING = {
    0: READY,
    2: replace(READY, hips=(0, -0.8, 7.3), lean=-7, twist=34, glance=-10, right_hand=(-8.6, -1.6, 19.0), left_hand=(4.4, 5.6, 11), blade=(-0.2, -0.72, 0.66)),
    4: replace(READY, hips=(0, 1.4, 6.4), lean=18, twist=-22, glance=34, right_hand=(-5.6, 7.2, 11.6), left_hand=(6.0, -0.6, 9), blade=(0.1, 0.98, 0.12), flow=2),
    5: replace(READY, hips=(0, 1.6, 6.0), lean=20, twist=-34, glance=40, right_hand=(-3.6, 7.4, 6.2), left_hand=(6.2, -1.4, 9), blade=(0.3, 0.70, -0.62), flow=2.4),
    7: replace(READY, hips=(0, 0.5, 6.5), lean=12, twist=0, glance=16, right_hand=(-5.4, 5.0, 8.0), blade=(0.0, 0.8, 0.55)),
}
HEAVY = {
    0: READY_BOTH,
    2: replace(READY_BOTH, hips=(0, -1.0, 7.4), lean=-11, twist=16, glance=2, right_hand=(-7.6, -1.0, 20.0), left_hand=(-4.4, 1.8, 21.0), blade=(0.1, -0.85, 0.50)),
    4: replace(READY_BOTH, hips=(0, 1.6, 6.0), lean=22, twist=-14, glance=30, right_hand=(-4.4, 7.6, 10.4), left_hand=(-1.2, 8.6, 11.2), blade=(0.05, 0.99, 0.05), flow=2.4),
    5: replace(READY_BOTH, hips=(0, 1.8, 5.6), lean=26, twist=-18, glance=30, right_hand=(-3.8, 7.2, 5.6), left_hand=(-0.6, 8.2, 6.0), blade=(0.1, 0.78, -0.62), flow=2.8),
    7: replace(READY_BOTH, hips=(0, 0.6, 6.4), lean=14, right_hand=(-3.8, 6.0, 7.8), left_hand=(-0.4, 6.6, 9.2), blade=(0.1, 0.72, 0.6)),
}
SHOT = {    # the bow is in the left hand, the right one draws the string
    0: replace(READY, twist=40, left_hand=(3.4, 5.0, 10.0), right_hand=(-3.0, 3.8, 9.6), blade=None),
    2: replace(READY, twist=58, lean=2, left_hand=(3.4, 7.0, 14.2), right_hand=(0.4, 5.0, 13.8), blade=None),
    4: replace(READY, twist=66, lean=-2, left_hand=(3.4, 7.2, 14.4), right_hand=(-3.8, -0.2, 14.6), blade=None),
    5: replace(READY, twist=66, lean=-3, left_hand=(3.4, 7.2, 14.4), right_hand=(-4.4, -1.8, 15.0), blade=None),
    7: replace(READY, twist=50, left_hand=(3.4, 5.8, 12.0), right_hand=(-4.2, 2.6, 10.6), blade=None),
}
CAST = {
    0: replace(READY, glance=16, right_hand=(-2.4, 4.4, 10.0), left_hand=(2.4, 4.4, 10.0), twist=0, blade=(0, 0.1, 1)),
    3: replace(READY, hips=(0, -0.4, 7.6), lean=-8, twist=0, glance=16, nod=-12, right_hand=(-8.0, 1.6, 19.4), left_hand=(8.0, 1.6, 19.4), blade=(0, 0.1, 1)),
    5: replace(READY, hips=(0, 1.0, 6.6), lean=13, twist=0, glance=20, right_hand=(-2.6, 8.0, 13.4), left_hand=(2.6, 8.0, 13.4), blade=(0, 0.3, 0.95), flow=2.4),
    7: replace(READY, hips=(0, 0.5, 6.7), lean=8, twist=0, glance=18, right_hand=(-3.2, 5.6, 11.0), left_hand=(3.2, 5.6, 11.0), blade=(0, 0.2, 0.98)),
}
HURT = {
    0: replace(READY, lean=-10, nod=-12, hips=(0, -0.8, 6.7), eyes="shut"),
    1: replace(READY, lean=-21, nod=-16, hips=(0, -1.8, 6.4), left_hand=(5.8, 3.6, 12.4), right_hand=(-6.0, 2.4, 12.0), eyes="shut", flow=-1.5),
    3: replace(READY, lean=-4, hips=(0, -0.5, 6.6)),
}
TAUNT = {
    0: READY,
    1: replace(READY, lean=-6, nod=-14, hips=(0, 0, 7.4), glance=10, right_hand=(-8.2, 1.4, 19.0), left_hand=(4.8, 1.8, 8.6), blade=(-0.1, 0.1, 1)),
    2: replace(READY, lean=-8, nod=-18, hips=(0, 0, 7.9), glance=14, right_hand=(-8.0, 1.0, 20.6), left_hand=(5.2, 2.0, 9.4), blade=(-0.1, 0, 1)),
    3: replace(READY, lean=2, hips=(0, 0, 7.2), right_hand=(-5.2, 2.0, 14.4), left_hand=(4.6, 2.6, 9.0), blade=(-0.1, 0.4, 0.9)),
}
LOOK_ABOUT = {
    0: Pose(), 2: Pose(glance=34, left_hand=(4.6, 1.6, 9.0)), 3: Pose(glance=34, nod=4, left_hand=(4.6, 1.6, 9.0)),
    5: Pose(glance=-30, nod=-4, right_hand=(-2.6, 4.6, 18.0)), 6: Pose(glance=-30, nod=-4, right_hand=(-2.6, 4.6, 18.0)), 7: Pose(glance=-8),
}
DIG = {
    0: replace(READY_BOTH, hips=(0, 0, 6.9), lean=16, right_hand=(-2.4, 5.6, 9.4), left_hand=(1.4, 7.0, 7.0), blade=(0, 0.7, -0.7)),
    2: replace(READY_BOTH, hips=(0, 0, 7.4), lean=-2, right_hand=(-2.8, 3.0, 15.4), left_hand=(1.2, 5.4, 14.0), blade=(0, 0.3, 0.95)),
    4: replace(READY_BOTH, hips=(0, 0.6, 5.9), lean=31, right_hand=(-2.2, 6.8, 6.0), left_hand=(1.4, 8.4, 3.6), blade=(0, 0.62, -0.78)),
    5: replace(READY_BOTH, hips=(0, 0.6, 5.9), lean=31, right_hand=(-2.2, 6.8, 6.0), left_hand=(1.4, 8.4, 3.6), blade=(0, 0.62, -0.78)),
    7: replace(READY_BOTH, hips=(0, 0.2, 6.7), lean=20, right_hand=(-2.4, 6.0, 8.0), left_hand=(1.4, 7.4, 6.0), blade=(0, 0.7, -0.7)),
}
SIT = Pose(hips=(0, -1.4, 2.8), lean=6, left_foot=(3.2, 5.6, 0), right_foot=(-3.2, 5.2, 0), left_hand=(4.0, 4.2, 9.2), right_hand=(-4.0, 4.2, 9.2))
KNEEL = Pose(hips=(0, -0.6, 4.0), lean=26, nod=14, left_foot=(2.2, 2.8, 0), right_foot=(-2.4, -3.6, 0), left_hand=(4.4, 4.0, 7.0), right_hand=(-4.2, 4.4, 6.6), eyes="shut", blade=(0.2, 0.9, -0.3))
LYING = Pose(hips=(0, 0, 7.5), left_hand=(5.6, 0.6, 9.0), right_hand=(-6.4, 1.0, 12.0), left_foot=(2.6, 0.4, 0), right_foot=(-2.6, -0.6, 0.6), eyes="shut", fall=90, shift=(0, 12, 2.6), blade=(-0.7, 0.1, 0.7))
ASLEEP = Pose(hips=(0, 0, 6.2), nod=12, lean=10, left_hand=(2.6, 3.8, 13.2), right_hand=(-2.0, 4.2, 12.6), left_foot=(1.8, 2.6, 1.4), right_foot=(-1.6, 1.6, 0.8), eyes="shut", fall=90, roll=-38, shift=(0, 7.5, 2.6))


# --- sheets ----------------------------------------------------------------------------------------------------------

RIGHT, DOWN, UP, DOWN_RIGHT, UP_RIGHT = 62, 0, 180, 32, 130       # headings


def figure(look_, pose, heading, holding="right hand"):
    """One frame, and with it the shape of what lies before the hand that holds the weapon."""
    parts, marks = person(look_, pose)
    picture = look(parts, SIZE, SIZE, FOOT if not look_.floats else (FOOT[0], FOOT[1] + 3), heading=heading, shade=(0.25, 0.58))
    image = colours(picture)
    if look_.floats and pose.fall < 30:
        image = fraying(image)
    def seen(point, outward, least=0.30):
        """Its pixel, where nothing is before it."""
        column, row, depth = picture.project(point)
        column, row = int(column), int(row)
        isInside = 0 <= column < SIZE and 1 <= row < SIZE - 1 and picture.filled[row, column]
        return (row, column) if isInside and (picture.view @ outward)[2] >= least and picture.depth[row, column] <= depth + 2.5 else None

    for place in filter(None, (seen(*eye) for eye in marks["eyes"])):
        row, column = place
        if look_.skull:
            image[row - 1:row + 1, column - 1:column + 1, :3] = tone("black", 0)
        elif pose.eyes == "shut":
            image[row, column, :3] = tone(look_.skin, 1)
        else:
            image[row - 1:row + 1, column, :3] = tone("black", 0)
    for place in filter(None, (seen(*tooth) for tooth in marks["teeth"])) if look_.skull else ():
        image[place][:3] = tone(look_.skin, 0)
    hand = picture.project(marks[holding])
    y, x = np.mgrid[0:SIZE, 0:SIZE] + 0.5
    fist = np.hypot(x - hand[0], y - hand[1]) < 1.7
    before = picture.filled & ((picture.depth > hand[2] + 1.6) | fist)
    mask = np.zeros_like(image)
    mask[before] = 255
    return image, mask


def fraying(image):
    """A figure whose lowest third fades, down to a ragged hem."""
    out = image.copy()
    rows = np.flatnonzero(image[..., 3].any(axis=1))
    top, bottom = rows[0], rows[-1]
    for x in range(SIZE):
        filled = np.flatnonzero(image[:, x, 3])
        if len(filled) and filled[-1] > bottom - 5:
            out[filled[-1] - (0, 2, 1, 3, 0, 1)[x % 6] + 1:, x] = 0
    third = (bottom - top) // 3
    fade = np.clip((bottom + 2 - np.arange(SIZE)) / (third + 2), 0.25, 1)
    out[..., 3] = (out[..., 3] * np.round(fade * 4)[:, None] / 4).astype(np.uint8)
    return out


def grey(image, ramp="stonely"):
    """The same picture turned to stone."""
    out = image.copy()
    bright = image[..., :3].astype(float) @ (0.3, 0.55, 0.15) / 255
    steps = np.digitize(bright, (0.12, 0.22, 0.34, 0.47, 0.62, 0.80))
    out[..., :3] = np.array([tone(ramp, s) for s in range(7)], np.uint8)[steps]
    out[image[..., 3] == 0] = 0
    return out


def person_sheet(look_):
    """The 256 frames of a person, in the order that content/sprites/README.md gives."""
    frames = [None] * 256

    def lay(first, poses, heading, masks=True, holding="right hand"):
        for k, pose in enumerate(poses):
            image, mask = figure(look_, pose, heading, holding)
            frames[first + k] = image
            if masks:
                frames[first + k + 8] = mask

    def line(keys, frames_=8):
        return [_between(keys, k) for k in range(frames_)]

    lay(0, [stand(k) for k in range(8)], DOWN_RIGHT)
    for first, heading, aside in ((16, RIGHT, 16), (32, DOWN, 0), (48, UP, 0), (64, DOWN_RIGHT, 6), (80, UP_RIGHT, 0)):
        lay(first, [walk(k, look_=aside) for k in range(8)], heading)
    lay(96, line(SWING), RIGHT)
    lay(112, line(LOOK_ABOUT), DOWN_RIGHT, masks=False)
    lay(120, [ready(k) for k in range(8)], RIGHT)
    lay(136, line(DIG), RIGHT, masks=False)
    lay(144, line(HEAVY), RIGHT)
    lay(160, line(SHOT), RIGHT, holding="left hand")
    lay(176, line(CAST), RIGHT)
    lay(192, line(HURT, 4) + line(TAUNT, 4), RIGHT)
    fall = {0: HURT[1], 2: KNEEL, 3: KNEEL}
    lay(208, [_between(fall, k) for k in range(4)] + [replace(LYING, fall=f, shift=(0, s, 2.0)) for f, s in ((52, 6), (78, 10))] + [LYING, LYING], RIGHT)
    lay(224, [_between({0: Pose(), 1: SIT}, 1), replace(SIT, nod=18, eyes="shut"), replace(ASLEEP, fall=70, roll=-20, shift=(0, 6, 2.2)), ASLEEP], DOWN_RIGHT, masks=False)
    for k in range(4):
        breath = (0, 0.6, 1.0, 0.5)[k]
        frames[228 + k] = figure(look_, replace(ASLEEP, hips=(0, 0.2 * breath, 6.2), left_hand=(2.6, 3.8 + 0.8 * breath, 13.2), lean=10 - 3 * breath), DOWN_RIGHT)[0]
    frames[232], frames[233] = figure(look_, SIT, DOWN_RIGHT)[0], figure(look_, replace(SIT, hips=(0, -1.4, 2.5), nod=4), DOWN_RIGHT)[0]
    play = replace(SIT, left_hand=(5.4, 4.6, 12.4), right_hand=(-1.4, 5.6, 9.6))
    frames[234], frames[235] = figure(look_, play, DOWN_RIGHT)[0], figure(look_, replace(play, right_hand=(-2.0, 5.4, 8.0), nod=8), DOWN_RIGHT)[0]
    for k, heading in enumerate((DOWN, UP, RIGHT)):
        frames[236 + k] = figure(look_, Pose(), heading)[0]
    frames[239] = frames[243] = grey(frames[0])
    hidden = np.zeros_like(frames[0]); hidden[frames[0][..., 3] > 0] = 255
    frames[247] = frames[251] = hidden
    empty = np.zeros_like(frames[0])
    return [empty if f is None else f for f in frames]
