"""People: one skeleton, many looks. A pose says where hips, hands and feet are; a look says what the person wears.

Measures are pixels. A person faces y; x is to the viewer's right when it faces the viewer, which is the person's left.
"""
from dataclasses import dataclass, field, replace
import numpy as np
from solid import ball, block, cone, limb, look, colours, turn

SIZE = 32                       # of a frame
FOOT = (16, 4.5)                # where the ground under the body falls, from the lower left corner


@dataclass
class Pose:
    hips: tuple = (0, 0, 7.5)           # side, forward, up
    lean: float = 0                     # of the body, forward
    sway: float = 0                     # of the body, to its left
    twist: float = 0                    # of the shoulders
    nod: float = 0                      # of the head, down
    glance: float = 0                   # of the head, to its left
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
    hips = np.array(P.hips, float) * (1, 1, L.height)
    spine = turn(x=-P.lean, y=P.sway)
    trunk = 8.0 * L.height
    neck = hips + spine @ np.array([0, 0, trunk])
    shoulders = turn(z=P.twist)
    side = spine @ shoulders

    # legs
    for sign, foot in ((1, P.left_foot), (-1, P.right_foot)):
        foot = np.array(foot, float)
        ankle = foot + (0, 0, 1.6)
        hip = hips + side @ np.array([1.9 * sign * w, 0, 0])
        knee = _bent(hip, ankle, 7.2 * L.height, (0.1 * sign, 0.9, 0.1))
        group = "leg" + str(sign)
        parts += limb(hip, knee, 2.0 * w, 1.8 * w, L.trousers, group=group)
        parts += limb(knee, ankle, 1.8 * w, 1.7, L.boots, group=group)
        parts += [ball(foot + (0, 0.9, 1.2), (1.8, 2.5, 1.4), L.boots, group=group)]

    # trunk
    belly = hips + (0, 0, 0.3)
    chest = hips + spine @ np.array([0, 0, trunk * 0.72])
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
        parts += limb(shoulder, elbow, 1.75 * w, 1.5, L.sleeves or L.shirt, group=group)
        parts += limb(elbow, hand, 1.5, 1.25, L.gloves or L.sleeves or L.shirt, group=group)
        parts += [ball(hand, 1.55, L.gloves or L.skin, group=group, bias=0.05)]
        if L.shoulders:
            parts += [ball(shoulder + side @ np.array([0.4 * sign, 0, 0.5]), (2.4, 2.4, 2.0), L.shoulders, rotation=side, group="pauldron" + str(sign))]
        marks[name + " hand"] = hand

    # cloak: a shell behind the body, open in front
    if L.cloak:
        top = neck + spine @ np.array([0, -0.3, -0.6])
        hem = np.array([hips[0] * 0.7, hips[1] - 1.6 - P.flow * 0.8, 2.4 + 0.25 * abs(P.flow)])
        parts += [cone(hem, top, 6.2 * w, 3.3 * w, L.cloak, flat=0.72, group="cloak", cuts=[((0, 1, 0), 0.12)] if True else ())]
        parts += [ball(neck + spine @ np.array([0, 0, -1.0]), (4.6 * w, 3.4 * w, 1.7), L.cloak, rotation=side, group="collar")]
    if L.scarf:
        parts += [ball(neck + spine @ np.array([0, 0.3, -0.4]), (3.6, 3.2, 1.5), L.scarf, rotation=side, group="scarf")]

    # head
    head_turn = spine @ turn(x=-P.nod, z=P.glance)
    head = neck + spine @ np.array([0, 0.4, 4.3])
    at = lambda x, y, z: head + head_turn @ np.array([x, y, z], float)
    parts += [ball(head, (5.0, 4.7, 4.9), L.skin, rotation=head_turn, group="head", bias=0.06)]
    hair = dict(group="hair", rotation=head_turn)
    if L.style != "bald" and L.style != "hood":
        parts += [ball(at(0, -0.5, 0.7), (5.6, 5.3, 5.2), L.hair, cuts=[((0, 0.88, -0.47), 0.30)], **hair),
                  ball(at(1.6, 3.4, 3.2), (2.7, 1.9, 1.5), L.hair, **hair), ball(at(-2.2, 3.2, 3.1), (2.2, 1.8, 1.6), L.hair, **hair)]
    if L.style == "long":
        back = at(0, -2.6 - 0.3 * P.flow, -4.5)
        parts += [cone(at(0, -1.8, 1), back, 5.2, 4.0, L.hair, flat=0.66, group="hair"), ball(back, (4.0, 2.6, 2.4), L.hair, **hair)]
        for sign in (1, -1):
            parts += limb(at(4.6 * sign, 0.8, 0.4), at(4.3 * sign, 0.4 - 0.3 * P.flow, -5.0), 1.5, 0.9, L.hair, group="hair")
    if L.style == "tail":
        parts += [ball(at(0, -5.2, 2.4), 1.8, L.hair, **hair)]
        parts += limb(at(0, -5.6, 1.8), at(0.4, -7.2 - 0.5 * P.flow, -4.2), 2.0, 0.9, L.hair, group="hair")
    if L.style == "bun":
        parts += [ball(at(0, -3.6, 4.6), 2.4, L.hair, **hair)]
    if L.style == "hood":
        parts += [ball(at(0, -0.5, 0.5), (6.0, 5.9, 5.9), L.cloak or L.hair, cuts=[((0, 0.97, -0.2), 0.42)], **hair),
                  cone(at(0, -3.4, 3.4), at(0, -6.6, 2.2), 3.2, 0.5, L.cloak or L.hair, group="hair"),
                  ball(at(1.5, 3.2, 3.0), (2.8, 1.5, 1.3), L.hair, group="fringe", rotation=head_turn)]
    if L.beard:
        parts += [ball(at(0, 2.2, -2.9), (3.7, 2.8, 2.9), L.beard, group="beard", rotation=head_turn)]
    if L.hat:
        parts += [cone(at(0, 0, 2.6), at(0, 0, 3.3), 7.4, 7.2, L.hat, group="hat"), cone(at(0, 0, 3.0), at(0, -0.4, 7.2), 5.0, 3.4, L.hat, group="hat")]
    marks["eyes"] = [(at(2.05 * s, 4.35, -0.4), head_turn @ np.array([0.42 * s, 0.9, 0])) for s in (1, -1)]
    marks["head"] = head

    if P.fall or P.roll:
        flat = turn(x=P.fall) @ turn(z=P.roll)
        centre = np.array([0, 0, 0.0])
        parts = [p.placed(flat, centre) for p in parts]
        move = lambda v: flat @ v + centre
        marks = {k: [(move(a), flat @ b) for a, b in v] if k == "eyes" else move(v) for k, v in marks.items()}
    shift = np.array(P.shift, float)
    if shift.any():
        parts = [p.placed(np.eye(3), shift) for p in parts]
        marks = {k: [(a + shift, b) for a, b in v] if k == "eyes" else v + shift for k, v in marks.items()}
    return parts, marks
