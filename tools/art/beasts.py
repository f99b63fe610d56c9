"""Creatures. Their sheets have the order of people's sheets, so that one set of clips moves them all."""
import numpy as np
from files import save, save_sheet
from palette import tone
from people import DOWN, DOWN_RIGHT, FOOT, RIGHT, SIZE, UP, UP_RIGHT, grey
from solid import ball, block, colours, cone, limb, look, turn
from texture import stamp

LARGE = 2 * SIZE                # the frames of what does not fit into one tile


def foot_of(frame):
    """What is large bulges further towards the viewer, and so below the point on which it stands."""
    return FOOT[1] if frame == SIZE else FOOT[1] + 8


def picture_of(bodies, eyes, heading, frame=SIZE, folds=2.0, size=1.0, foot=None):
    """`eyes` are (point, outward, ramp, tone, height in pixels), and grow with the body."""
    grain = max(1, round(size * 0.8))
    bodies, eyes = moved(bodies, eyes, np.eye(3) * size)
    seen = look(bodies, frame, frame, foot or (frame / 2, foot_of(frame)), heading=heading, shade=(0.25, 0.58))
    image = colours(seen, folds=folds)
    for point, outward, ramp, step, tall in eyes:
        if (seen.view @ np.asarray(outward, float))[2] < 0.2:
            continue
        column, row, depth = seen.project(point)
        column, row = int(column), int(row)
        if 1 <= column < frame - 1 and 1 <= row < frame - 1 and seen.filled[row, column] and seen.depth[row, column] < depth + 2.5 * grain:
            image[row - tall * grain + 1:row + 1, column - grain // 2:column - grain // 2 + grain, :3] = tone(ramp, step)
    return image


def wave(part, turns=1.0, shift=0.0):
    return np.sin(2 * np.pi * (part * turns + shift))


def moved(bodies, eyes, matrix, offset=(0, 0, 0)):
    offset = np.asarray(offset, float)
    return [b.placed(matrix, offset) for b in bodies], [(matrix @ np.asarray(p, float) + offset, matrix @ np.asarray(n, float), *rest) for p, n, *rest in eyes]


# Each creature is an operation of what it does and how far it has come in doing it: 0 to 1.

def rat(action, part, fur="rat", kind="rat"):
    """Rabbits and squirrels are built like it, but for ears, tail and paws."""
    bare = "wine" if kind == "rat" else fur
    stretch, rise, head, curl, legs, bite = 0.0, 0.0, 0.0, 0.4 * wave(part), 0.0, 0.0
    if action == "walk":
        legs, rise, head, curl = 1.0, 0.5 * abs(wave(part)), 0.4 * wave(part, 2), wave(part)
    if action == "idle":                                                    # sits up and sniffs
        up = np.sin(np.pi * part)
        rise, head, bite = 0, 5.5 * up, 0.6 * wave(part, 4) * up
    if action == "attack":
        stretch, head, bite = (-2.4 * np.sin(np.pi * min(1, part * 2.5)) if part < 0.4 else 5.0 * np.sin(np.pi * (part - 0.4) / 0.6)), 2.2 * np.sin(np.pi * part), 1.6 if 0.35 < part < 0.75 else 0
    if action == "hurt":
        stretch, head = -3.2 * np.sin(np.pi * part), 1.8 * np.sin(np.pi * part)
    asleep = action == "sleep"
    breath = 0.35 * wave(part) if action in ("stand", "sleep", "ready") else 0
    low = 1.5 if asleep else 0
    bodies = [ball((0, -3.2 + stretch * 0.5, 4.9 - low + rise + breath * 0.5), (4.3, 5.2, 4.5 + breath), fur, group="body"),
              ball((0, 1.6 + stretch * 0.8, 4.6 - low + rise + 0.35 * head), (3.5, 4.2, 3.7 + breath), fur, group="body", bias=0.02)]
    at = np.array([0, 6.4 + stretch, 5.4 - 1.6 * low + rise + head])
    if asleep:
        at = np.array([2.6, 4.8, 2.8])
    way = turn(z=-60 if asleep else 0) @ np.array([0, 1, -0.22 - 0.05 * head if not asleep else -0.1])
    bodies += [ball(at, (2.9, 3.1, 2.8), fur, group="head", bias=0.03), cone(at + way * 1.6, at + way * 5.0, 2.0, 0.7, fur, group="head", bias=0.03), ball(at + way * 5.2, 0.8, "wine", group="nose", bias=0.15)]
    if bite:
        bodies.append(cone(at + way * 2.6 - (0, 0, 1.4 + bite), at + way * 4.4 - (0, 0, 1.2 + bite), 1.1, 0.6, "wine", group="jaw"))
        bodies.append(cone(at + way * 4.4 - (0, 0, 0.6), at + way * 4.6 - (0, 0, 2.4), 0.6, 0.3, "bone", group="teeth", bias=0.3))
    for sign in (1, -1):
        if kind == "rabbit":
            lay_back = 5.0 if asleep or action in ("hurt", "attack") else 0.5
            bodies += limb(at + (1.3 * sign, -0.8, 2.0), at + (1.9 * sign, -0.8 - lay_back, 9.2 - 0.8 * lay_back), 1.1, 0.9, fur, group="ear%d" % sign, bias=0.06) \
                + [ball(at + (1.7 * sign, 0.1 - 0.5 * lay_back, 5.8 - 0.4 * lay_back), (0.5, 0.6, 2.2), "wine", group="inner%d" % sign, bias=0.1)]
        elif kind == "squirrel":
            bodies.append(cone(at + (1.7 * sign, -0.8, 1.8), at + (2.2 * sign, -1.0, 4.8), 1.1, 0.2, fur, group="ear%d" % sign))
        else:
            bodies.append(ball(at + (2.4 * sign, -1.4, 2.5), (1.7, 0.8, 1.9), "wine", group="ear%d" % sign, bias=0.02))
        for which, y in ((0, 3.2), (1, -4.4)):
            step = legs * wave(part, 1, 0.5 * (which == (sign > 0)))
            foot = (2.7 * sign, y + stretch * 0.6 + 2.2 * step, max(0, legs * wave(part, 1, 0.25 + 0.5 * (which == (sign > 0)))) * 1.2 + 0.5)
            if not asleep and not (action == "idle" and which == 0 and head > 2.5):
                bodies += limb((2.2 * sign, y + stretch * 0.6, 2.8 + rise), foot, 1.3, 0.9, fur, group="leg%d%d" % (sign, which), bias=-0.08) + [ball(np.add(foot, (0, 0.7, 0)), (0.9, 1.3, 0.7), bare, group="paw%d%d" % (sign, which))]
    root = np.array([0, -7.6 + stretch * 0.4, 3.4 - low * 0.6])
    if kind == "rabbit":
        bodies.append(ball(root + (0, -0.4, 1.4), 2.1, "bone", group="tail", bias=0.12))
    if kind == "squirrel":                                                  # it stands over the back
        for k, (y, z, r) in enumerate(((-0.6, 2.2, 2.6), (-1.8, 6.8, 3.5), (0.4, 11.2, 2.9))):
            bodies.append(ball(root + (0.7 * curl * k, y, z if not asleep else 2.2 + 0.5 * k), r, fur, group="tail", bias=0.05))
    tail = [root] if kind == "rat" else []
    for k in range(4 * len(tail)):
        bend = (0.8 * k if asleep else 0.25 + (0.3 + 0.5 * curl) * k)
        tail.append(tail[-1] + np.array([np.sin(bend) * 1.9, -np.cos(bend) * 1.9, 0.25 if k > 2 and not asleep else -0.4]))
    for k, (a, b) in enumerate(zip(tail, tail[1:])):
        bodies += limb(a, b, 1.0 - 0.12 * k, 0.88 - 0.12 * k, "wine", group="tail", bias=0.04)
    eyes = [] if asleep or action == "dead" else [(at + (1.9 * s, 1.5, 1.1), (0.75 * s, 0.55, 0.3), "fire", 4, 1) for s in (1, -1)]
    if action == "dead":
        return moved(bodies, eyes, turn(y=165 * min(1, part * 1.8)), (0, 0, 8.4 * min(1, part * 1.8)))
    return bodies, eyes


def dog(action, part, fur="clay", light="linen"):
    """A shaggy one with hanging ears, as high as a table."""
    legs, dig, stretch, rise, nod, wag, jaw = 0.0, 0.0, 0.0, 0.0, 0.0, 0.5 * wave(part, 2), 0.0
    tilt = 0.0                                                              # of the body, its front up
    if action == "walk":
        legs, rise, nod = 1.0, 0.5 * abs(wave(part)), 0.5 * wave(part, 2)
    if action == "idle":                                                    # looks up and pants
        nod, jaw, wag = 0.8 * np.sin(np.pi * part), 1.0, wave(part, 3)
    if action == "dig":
        dig, tilt, nod, wag = 1.0, -14, -2.2 + 0.6 * wave(part, 2), wave(part, 2)
    if action == "attack":
        stretch = -2.2 * np.sin(np.pi * part / 0.4) if part < 0.4 else 5.2 * np.sin(np.pi * (part - 0.4) / 0.6)
        jaw, tilt = 1.8 if 0.25 < part < 0.75 else 0, 10 * np.sin(np.pi * part)
    if action == "ready":
        nod, jaw, wag = -1.0, 0.7, 0.1 * wave(part)
    if action == "hurt":
        stretch, nod, tilt = -2.8 * np.sin(np.pi * part), -1.4 * np.sin(np.pi * part), -8 * np.sin(np.pi * part)
    if action == "sit":
        tilt, wag = 38, wave(part, 1)
    breath = 0.25 * wave(part) if action in ("stand", "sleep", "ready", "sit") else 0
    if action == "sleep":                                                   # curled up
        bodies = [ball((0, -1, 3.4), (5.4, 6.6, 3.4 + breath), fur, group="body"), ball((3.4, 5.2, 3.4), (3.2, 3.2, 2.8), fur, group="head", bias=0.05), cone((2.2, 6.8, 2.7), (-1.6, 8.6, 1.9), 1.8, 1.2, light, group="muzzle"),
                  ball((-2.2, 8.9, 2.2), 0.9, "black", group="nose", bias=0.05), ball((5.0, 4.8, 5.2), (1.9, 2.4, 1.3), "dirt", group="ear", bias=0.05)]
        return bodies + limb((-3.6, -5.4, 2.0), (-5.0, 1.4, 1.8), 1.4, 0.9, fur, group="tail", bias=0.05), []

    lift = turn(x=tilt)
    hips = np.array([0, -4.4 + stretch * 0.5, 7.6 + rise - (3.4 if action == "sit" else 0)])
    at = lambda x, y, z: hips + lift @ np.array([x, y, z], float)
    bodies = [ball(at(0, 0, 0), (3.4, 4.4, 3.7 + breath), fur, rotation=lift, group="body"), ball(at(0, 6.0, 0.5), (3.6, 4.4, 4.1 + breath), fur, rotation=lift, group="body", bias=0.02),
              ball(at(0, 8.4, -0.7), (2.5, 2.2, 3.2), light, rotation=lift, group="chest", bias=-0.04)]
    head = at(0, 9.6, 5.6) + (0, 0.3 * stretch, nod) if action != "sit" else at(0, 8.6, 5.2) + (0, 1.4, 0)
    bodies += limb(at(0, 7.4, 1.6), head, 2.7, 2.4, fur, group="neck") + [ball(head, (3.0, 3.1, 2.9), fur, group="head", bias=0.03)]
    bodies += [cone(head + (0, 1.8, -0.8), head + (0, 5.4, -1.5), 1.9, 1.25, light, group="muzzle", bias=-0.02), ball(head + (0, 5.8, -1.0), 0.95, "black", group="nose", bias=0.05)]
    if jaw:
        bodies += [cone(head + (0, 1.8, -1.8 - 0.5 * jaw), head + (0, 4.6, -2.4 - 0.8 * jaw), 1.2, 0.8, light, group="jaw", bias=-0.15), ball(head + (0, 4.4, -2.0 - 0.6 * jaw), (0.8, 1.4, 0.5), "red", group="tongue", bias=0.15)]
    for s in (1, -1):
        bodies.append(ball(head + (2.9 * s, -0.7, 0.1), (0.9, 1.6, 2.6), "dirt", rotation=turn(y=-10 * s), group="ear%d" % s, bias=0.02))
        for front in (True, False):
            step = legs * wave(part, 1, 0.5 * (front == (s > 0)))
            up = max(0, legs * wave(part, 1, 0.25 + 0.5 * (front == (s > 0)))) * 1.4
            hip = at(2.1 * s, 7.0 if front else -1.2, -1.6)
            foot = np.array([2.3 * s, (2.8 if front else -5.4) + stretch * (0.9 if front else 0.3) + 2.8 * step, 0.7 + up])
            if front and dig:                                               # the front paws throw the ground behind them
                foot += (0, 1.6 + 2.2 * wave(part, 2, 0.5 * (s > 0)), 0.8 + 0.8 * wave(part, 2, 0.25 + 0.5 * (s > 0)))
            if action == "sit" and not front:
                hip, foot = at(2.6 * s, 0.4, -0.4), np.array([3.4 * s, 0.2, 0.7])
            knee = (hip + foot) / 2 + (0, 0.5 if front else -0.9, 0)
            bodies += limb(hip, knee, 1.6, 1.2, fur, group="leg%d%d" % (s, front), bias=-0.06) + limb(knee, foot, 1.2, 1.0, fur, group="leg%d%d" % (s, front), bias=-0.06) \
                + [ball(foot + (0, 0.6, -0.1), (1.15, 1.5, 0.8), light, group="paw%d%d" % (s, front))]
    root = at(0, -4.0, 1.6)
    tip = root + (2.2 * wag, -2.6, 3.6 if action not in ("hurt", "ready") else -1.0)
    bodies += limb(root, tip, 1.2, 1.1, fur, group="tail", bias=0.04) + limb(tip, tip + (1.4 * wag, 0.8, 2.2 if action not in ("hurt", "ready") else -1.6), 1.1, 0.6, light, group="tail", bias=0.04)
    eyes = [] if action == "dead" else [(head + (1.5 * s, 2.6, 0.9), (0.5 * s, 0.8, 0.25), "black", 0, 1) for s in (1, -1)]
    if action == "dead":
        over = min(1, part * 1.7)
        return moved(bodies, eyes, turn(y=84 * over), (-3.4 * over, 0, 3.4 * over))
    return bodies, eyes


def cat(action, part, fur="ash"):
    bodies, eyes = dog(action, part, fur, "linen")
    head = next(b for b in bodies if b.group == "head")
    bodies = [b for b in bodies if not str(b.group).startswith("ear") and b.group != "tongue"]
    bodies += [cone(head.centre + np.array([1.7 * s, -0.4, 1.6]), head.centre + np.array([2.5 * s, -0.6, 5.6]), 1.5, 0.2, fur, group="ear%d" % s, bias=0.05) for s in (1, -1)]
    return bodies, eyes


def pleated(middle, r, high):
    """A dumpling: folded dough with a knot on top."""
    top = middle + (0, 0, high * 1.0)
    folds = [cone(top + (4.6 * np.cos(a), 4.2 * np.sin(a), -1.6), top + (1.2 * np.cos(a), 1.1 * np.sin(a), 0.9), 1.3, 0.8, "linen", group="fold%d" % (k % 2), bias=0.1 if k % 2 else -0.14) for k, a in enumerate(np.linspace(0, 2 * np.pi, 9)[:-1])]
    return folds + [ball(top + (0, 0, 1.8), (1.9, 1.9, 1.7), "straw", group="knot", bias=0.05)]


def burning(middle, r, high):
    return [cone(middle + (x, -0.6, high * z), middle + (1.5 * x, -1.0, high * z + tall), wide, 0.2, "fire", group="flame%d" % k, bias=0.2) for k, (x, z, tall, wide) in enumerate(((0, 0.9, 8, 2.8), (-4.4, 0.66, 6, 2.2), (4.4, 0.66, 5.4, 2.2)))]


def with_young(middle, r, high):
    """Two small ones show inside."""
    young = []
    for k, (x, z, size) in enumerate(((-0.36, 0.4, 2.9), (0.34, 0.3, 2.4))):
        at = middle + (x * r, r * 0.72, high * z)
        young += [ball(at, (size, 1.6, size * 0.9), "glow", group="young%d" % k, bias=-0.02)] + [ball(at + (0.9 * s, 1.5, 0.3), (0.45, 0.5, 0.7), "black", group="look%d%d" % (k, s), bias=-0.3) for s in (1, -1)]
    return young


def slime(action, part, ramp="slime", squat=1.0, sleepy=False, more=None):
    tall, wide, jump, lean, open_ = 1.0, 1.0, 0.0, 0.0, 0.0
    if action in ("stand", "ready", "sleep"):
        tall = 1 + 0.06 * wave(part)
    if action == "idle":
        tall = 1 + 0.16 * wave(part, 2)
    if action == "walk":
        tall, jump, lean = 1 + 0.26 * wave(part), 3.2 * max(0, wave(part)), 0.25 * wave(part)
    if action == "attack":
        up = np.sin(np.pi * part)
        tall, lean, jump, open_ = (1 - 0.3 * np.sin(np.pi * part / 0.35)) if part < 0.35 else 1 + 0.34 * np.sin(np.pi * (part - 0.35) / 0.65), 0.9 * up * (part > 0.3), 4 * up * (part > 0.3), float(0.3 < part < 0.8)
    if action == "hurt":
        tall, lean = 1 - 0.34 * np.sin(np.pi * part), -0.4 * np.sin(np.pi * part)
    if action == "dead":
        tall = max(0.16, 1 - 1.25 * part)
    if action == "sleep":
        tall *= 0.72
    wide = min(1.45, tall ** -0.45)
    high, r = 11.5 * tall * squat, 8.2 * wide * squat ** -0.35
    middle = np.array([0, lean * 2, jump])
    jelly = [ball(middle + (0, 0, high * 0.12), (r, r * 0.92, high * 0.92), ramp, cuts=[((0, 0, -1), 0.14)], gloss=0.34, bias=-0.10, group="jelly"),
             cone(middle + (0, 0, 0), middle + (0, 0, 1.2), r * 1.04, r * 0.98, ramp, flat=0.92, group="jelly", bias=-0.2)]
    if action == "dead" and part > 0.4:
        jelly += [ball((a, b, 0.8), (1.8, 1.6, 1.1), ramp, gloss=0.4, group="drop") for a, b in ((-11, 1), (10.5, 2.5), (4, 7))]
    # things swallowed earlier shimmer through
    shine = lambda dx, dz, s: ball(middle + (dx * r, r * 0.80, high * dz), s, ramp, bias=-0.24, group="jelly")
    jelly += more(middle, r, high) if more and tall > 0.5 else [shine(-0.42, 0.22, 1.5), shine(0.36, 0.16, 1.1)]
    eyes = []
    shut = sleepy and action in ("stand", "ready", "walk", "idle")
    if not shut and (action not in ("sleep", "dead") or (action == "dead" and part < 0.3)):
        for s in (1, -1):
            eyes.append((middle + (2.9 * s * wide, r * 0.80 + lean, high * 0.56), (0.35 * s, 0.9, 0.2), "black", 0, 2))
        if open_:
            eyes += [(middle + (dx, r * 0.86 + lean, high * 0.27), (0.1 * dx, 0.9, 0), "black", 0, 2) for dx in (-1, 0, 1)]
    elif action == "sleep" or shut:
        eyes = [(middle + (dx * wide, r * 0.80, high * 0.45), (0.1 * dx, 0.9, 0.2), ramp, 0, 1) for dx in (-3.4, -2.4, 2.4, 3.4)]
    return jelly, eyes


def bat(action, part, fur="fur"):
    beat = {"stand": wave(part, 2), "walk": wave(part, 2), "ready": wave(part, 2), "idle": wave(part, 2), "attack": wave(part, 1.5), "hurt": -0.6, "dead": -0.9}.get(action, 0)
    height, lean, forward = 13 - 1.6 * beat, 12, 0.0
    if action == "attack":
        forward, height = 5.5 * np.sin(np.pi * part), height - 4 * np.sin(np.pi * part)
    if action == "hurt":
        forward, lean = -3 * np.sin(np.pi * part), -16
    if action == "dead":
        height, lean = max(2.2, 13 - 17 * part), 80 * min(1, part * 1.6)
    folded = action == "sleep"
    if folded:
        height, lean, beat = 4.2 + 0.2 * wave(part), 0, 0
    at = np.array([0, forward, height])
    bodies = [ball((0, 0, 0), (3.0, 2.8, 3.8), fur, group="body"), ball((0, 1.0, 4.0), (2.9, 2.7, 2.6), fur, group="head", bias=0.04)]
    for s in (1, -1):
        bodies += [cone((1.8 * s, 0.6, 5.2), (2.8 * s, 0.4, 9.4), 1.5, 0.3, fur, flat=0.5, group="ear%d" % s), cone((0.9 * s, 3.3, 3.0), (0.9 * s, 3.6, 1.6), 0.5, 0.2, "bone", group="fang", bias=0.4)]
        if folded:
            bodies.append(ball((2.5 * s, 1.4, 0), (1.7, 2.4, 4.4), "wine", group="wing%d" % s, bias=-0.12))
            continue
        flap = turn(y=-s * 42 * beat)
        elbow = np.array([2.0 * s, -0.3, 1.4]) + flap @ np.array([6.0 * s, 0, 1.0])
        tip = elbow + turn(y=-s * (58 * beat - 14)) @ np.array([6.6 * s, 0, -0.6])
        bodies += limb((2.0 * s, -0.3, 1.4), elbow, 0.9, 0.8, fur, group="arm%d" % s) + limb(elbow, tip, 0.8, 0.4, fur, group="arm%d" % s)
        for start, end, deep in (((2.0 * s, -0.3, 1.0), elbow, 5.0), (elbow, tip, 3.6)):
            start, end = np.array(start, float), np.array(end, float)
            way = (end - start) / np.linalg.norm(end - start)
            frame = np.column_stack([way, (0, 1, 0), np.cross(way, (0, 1, 0))])
            hang = -1 if np.cross(way, (0, 1, 0))[2] > 0 else 1
            bodies.append(ball((start + end) / 2 + frame[:, 2] * hang * deep * 0.42, (np.linalg.norm(end - start) * 0.56, 0.5, deep * 0.62), "wine", rotation=frame, group="web%d" % s, bias=-0.06))
    eyes = [] if folded or action == "dead" else [((1.25 * s, 3.4, 4.6), (0.3 * s, 0.9, 0.2), "gold", 5, 1) for s in (1, -1)]
    return moved(bodies, eyes, turn(x=-lean), at)


def moth(action, part, fur="linen", wing="straw", spot="wine"):
    """Two pairs of broad wings, an eye on each of the upper ones, a collar of fur and feathered feelers."""
    beat = {"stand": wave(part, 2), "walk": wave(part, 2), "ready": wave(part, 2), "idle": wave(part, 2), "attack": wave(part, 2), "hurt": -0.8, "dead": 0.4}.get(action, 0)
    height, lean, forward = 12.5 - 1.2 * beat, 8, 0.0
    if action == "attack":
        forward, lean = 5.5 * np.sin(np.pi * part), 8 + 22 * np.sin(np.pi * part)
    if action == "hurt":
        forward, lean = -3 * np.sin(np.pi * part), -16
    if action == "dead":
        height, lean = max(2.4, 12.5 - 17 * part), 84 * min(1, part * 1.6)
    folded = action == "sleep"
    if folded:
        height, lean = 5.4 + 0.15 * wave(part), 4
    at = np.array([0, forward, height])
    rings = lambda x, y, z: np.where((z * 3.2) % 1 < 0.3, -0.14, 0)
    bodies = [ball((0, 0, -2.6), (2.0, 2.0, 4.4), fur, group="body", paint=rings), ball((0, 0.3, 2.2), (2.9, 2.6, 2.0), fur, group="collar", bias=0.14), ball((0, 1.1, 4.6), (2.0, 2.0, 1.9), "dirt", group="head", bias=0.05)]
    for s in (1, -1):
        feeler = np.array([0.9 * s, 1.4, 6.0])
        tip = feeler + (3.0 * s, 0.8, 3.2)
        bodies += [cone(feeler, tip, 0.5, 0.4, fur, group="feeler%d" % s, bias=0.1)] + [cone(feeler + (tip - feeler) * k, feeler + (tip - feeler) * k + (-0.9 * s, 0, 1.3), 0.4, 0.2, fur, group="feeler%d" % s, bias=0.1) for k in (0.35, 0.65, 0.95)]
        swing = turn(y=-s * 26 * beat) if not folded else turn(y=s * 64)
        hinge = np.array([1.2 * s, -0.9, 1.2])
        place = lambda x, z: hinge + swing @ np.array([x * s, 0, z])
        bodies += [ball(place(6.2, 2.2), (6.2, 0.6, 4.6), wing, rotation=swing @ turn(y=-16 * s), group="upper%d" % s, bias=0.04),
                   ball(place(4.6, -3.6) + (0, -0.5, 0), (4.6, 0.6, 3.9), wing, rotation=swing @ turn(y=24 * s), group="lower%d" % s, bias=-0.08),
                   ball(place(7.4, 2.6), (2.0, 0.95, 1.9), spot, rotation=swing, group="spot%d" % s), ball(place(7.4, 2.6), (0.9, 1.25, 0.9), "gold", rotation=swing, group="pupil%d" % s, bias=0.2)]
    eyes = [] if folded or action == "dead" else [((1.1 * s, 2.9, 4.9), (0.4 * s, 0.9, 0.2), "black", 0, 2) for s in (1, -1)]
    return moved(bodies, eyes, turn(x=-lean), at)


def owl(action, part, feathers="dirt", face="linen"):
    """A round head without a neck, and wings that make no sound."""
    beat = {"stand": wave(part), "walk": wave(part, 2), "ready": wave(part), "idle": wave(part), "attack": wave(part, 2), "hurt": -0.8, "dead": -0.9}.get(action, 0)
    height, lean, forward, glance = 10.5 - 1.3 * beat, 6, 0.0, 0.0
    if action == "idle":
        glance = 70 * np.sin(2 * np.pi * part)                              # it looks behind itself
    if action == "attack":
        forward, lean = 5.5 * np.sin(np.pi * part), 6 + 24 * np.sin(np.pi * part)
    if action == "hurt":
        forward, lean = -3 * np.sin(np.pi * part), -14
    if action == "dead":
        height, lean = max(3.6, 10.5 - 15 * part), 82 * min(1, part * 1.6)
    folded = action == "sleep"
    if folded:
        height = 6.4 + 0.2 * wave(part)
    flecks = lambda x, y, z: np.where((y > 0.2) & (np.sin(x * 11) * np.sin(z * 12) > 0.45), -0.16, 0)
    bodies = [ball((0, 0, 0), (4.3, 3.8, 5.2), feathers, group="body"), ball((0, 1.3, -0.6), (3.2, 3.0, 4.0), face, group="breast", paint=flecks, bias=-0.05)]
    round_ = turn(z=glance)
    head = lambda x, y, z: np.array([0, 0.3, 5.4]) + round_ @ np.array([x, y, z], float)
    bodies += [ball(head(0, 0, 0), (4.5, 4.0, 3.9), feathers, group="head", bias=0.04), cone(head(0, 3.6, -0.2), head(0, 4.7, -1.5), 0.8, 0.2, "gold", group="beak", bias=0.1)]
    for s in (1, -1):
        bodies.append(ball(head(1.75 * s, 2.2, 0.1), (2.3, 1.9, 2.6), face, group="face", bias=0.1))
        if folded:
            bodies.append(ball((3.9 * s, -0.4, -0.4), (1.5, 2.8, 4.6), feathers, group="wing%d" % s, bias=-0.1))
        else:
            flap = turn(y=-s * 44 * beat)
            bodies += [ball(np.array([3.4 * s, -0.4, 1.6]) + flap @ np.array([4.6 * s, 0, -0.6]), (5.0, 0.8, 2.9), feathers, rotation=flap, group="wing%d" % s, bias=-0.06)]
            bodies += [cone(np.array([3.4 * s, -0.4, 1.6]) + flap @ np.array([(5.2 + 1.9 * k) * s, 0, -2.2 + 0.5 * k]), np.array([3.4 * s, -0.4, 1.6]) + flap @ np.array([(5.8 + 2.2 * k) * s, 0, -5.4 + 1.1 * k]), 1.0, 0.5, feathers, flat=0.6, group="quill%d%d" % (s, k), bias=-0.12) for k in range(3)]
        bodies += limb((1.6 * s, 0.8, -4.6), (1.7 * s, 1.8, -6.2), 0.8, 0.7, "gold", group="claw%d" % s)
    bodies.append(ball((0, -3.0, -4.4), (2.4, 1.0, 2.4), feathers, group="tail", bias=-0.1))
    eyes = []
    if not folded and action != "dead":
        eyes = [(head(1.8 * s, 4.1, 0.2), round_ @ np.array([0.2 * s, 0.9, 0.2]), "black", 0, 2) for s in (1, -1)] + [(head(2.6 * s, 3.9, 0.2), round_ @ np.array([0.2 * s, 0.9, 0.2]), "gold", 4, 2) for s in (1, -1)]
    return moved(bodies, eyes, turn(x=-lean), np.array([0, forward, height]))


def spider(action, part, hide="fur", mark=None):
    """A small head, a great behind, and eight knees above its back."""
    legs, lift, forward, rear = 0.0, 0.0, 0.0, 0.0
    if action == "walk":
        legs, lift = 1.0, 0.4 * abs(wave(part, 2))
    if action == "idle":
        lift = 0.9 * wave(part, 2)
    if action == "attack":
        forward, rear = (-2.5 * np.sin(np.pi * part / 0.4) if part < 0.4 else 4.6 * np.sin(np.pi * (part - 0.4) / 0.6)), 24 * np.sin(np.pi * min(1, part * 1.3))
    if action == "hurt":
        forward, rear = -2.6 * np.sin(np.pi * part), 14 * np.sin(np.pi * part)
    if action in ("stand", "ready"):
        lift = 0.3 * wave(part)
    low, curled = (1.8, True) if action == "sleep" else (0, action == "dead")
    high = 5.2 - low + lift
    bodies = [ball((0, -4.6, high + 1.0), (4.8, 5.4, 4.5), hide, group="behind", gloss=0.12), ball((0, 2.0, high - 0.6), (2.9, 3.0, 2.2), hide, group="breast", bias=-0.05), ball((0, 4.9, high - 0.9), (1.9, 1.6, 1.6), hide, group="head", bias=0.05)]
    if mark:
        bodies += [ball((0, -5.2 + y, high + 5.0 - 0.12 * y * y), (1.0, 1.2, 0.6), mark, group="mark", bias=0.1) for y in (-1.6, 1.2)]
    for s in (1, -1):
        bodies.append(cone((0.8 * s, 6.2, high - 1.6), (0.7 * s, 6.9, high - 3.2), 0.6, 0.2, "black", group="fang%d" % s, bias=0.1))
        for k, (root, knee_y, foot_y) in enumerate(((3.6, 5.6, 8.6), (2.4, 2.4, 3.4), (1.0, -1.6, -2.8), (-0.2, -5.0, -8.0))):
            phase = 0.5 * ((k + (s > 0)) % 2)
            step, up = legs * wave(part, 1, phase), max(0, legs * wave(part, 1, phase + 0.25))
            knee, foot = np.array([5.8 * s, knee_y + step, high + 4.4 + 0.6 * up]), np.array([(9.4 - 0.5 * abs(k - 1.5)) * s, foot_y + 1.9 * step, 0.3 + 1.4 * up])
            if curled:
                knee, foot = np.array([4.6 * s, knee_y * 0.6, high + 2.4]), np.array([2.2 * s, foot_y * 0.4, high + (4.0 if action == "dead" else -2.4)])
            bodies += limb((2.0 * s, root, high - 0.4), knee, 0.75, 0.65, hide, group="leg%d%d" % (s, k), bias=0.02) + limb(knee, foot, 0.65, 0.35, hide, group="leg%d%d" % (s, k), bias=0.06)
    eyes = [] if action in ("sleep", "dead") else [((x * s, 6.2, high + z), (0.4 * s, 0.85, 0.2), "ember", 5, 1) for s in (1, -1) for x, z in ((0.8, -0.6),)]
    if action == "dead":
        over = min(1, part * 1.7)
        return moved(bodies, eyes, turn(y=172 * over), (0, 0, 9.0 * over))
    return moved(bodies, eyes, turn(x=rear), (0, forward, 0.08 * rear))


def beetle(action, part, shell="teal"):
    legs, lift, forward, rear = 0.0, 0.0, 0.0, 0.0
    if action == "walk":
        legs, lift = 1.0, 0.3 * abs(wave(part, 2))
    if action == "idle":
        rear, lift = 0, 0.5 * wave(part, 2)
    if action == "attack":
        forward, rear = (-2.5 * np.sin(np.pi * part / 0.4) if part < 0.4 else 4.6 * np.sin(np.pi * (part - 0.4) / 0.6)), 26 * np.sin(np.pi * min(1, part * 1.3))
    if action == "hurt":
        forward, rear = -2.6 * np.sin(np.pi * part), 14 * np.sin(np.pi * part)
    low = 1.6 if action == "sleep" else 0
    seam = lambda x, y, z: np.where(np.abs(x) < 0.07, -0.24, 0) - np.where(np.abs((y * 2.2) % 1 - 0.5) < 0.07, 0.09, 0)
    bodies = [ball((0, -2.0, 4.6 - low + lift), (6.4, 7.6, 5.6), shell, paint=seam, gloss=0.22, bias=-0.08, group="shell"), ball((0, -1.6, 3.2 - low), (6.0, 7.4, 2.4), "black", group="belly"),
              ball((0, 5.0, 4.0 - low + lift), (4.3, 2.8, 3.5), shell, gloss=0.3, group="neck", bias=-0.05), ball((0, 7.4, 3.4 - low + lift), (2.9, 2.4, 2.3), "black", group="head")]
    horn = [(0, 8.6, 4.4 - low), (0, 11.2, 6.4 - low), (0, 11.8, 9.4 - low)]
    bodies += limb(horn[0], horn[1], 1.2, 0.9, "black", group="horn", bias=0.1) + limb(horn[1], horn[2], 0.9, 0.4, "black", group="horn", bias=0.15)
    for s in (1, -1):
        for k, y in enumerate((4.0, 0.0, -4.6)):
            step = legs * wave(part, 1, 0.5 * ((k + (s > 0)) % 2))
            knee, foot = (6.6 * s, y + step * 0.8, 3.6 - low * 0.5), (8.6 * s, y + 1.9 * step + (1 if k == 0 else -1), 0.3)
            if action != "sleep":
                bodies += limb((4.0 * s, y, 2.4), knee, 0.9, 0.8, "black", group="leg%d%d" % (s, k), bias=0.04) + limb(knee, foot, 0.8, 0.4, "black", group="leg%d%d" % (s, k), bias=0.08)
    eyes = [] if action in ("sleep", "dead") else [((1.9 * s, 8.9, 4.2 + lift), (0.5 * s, 0.8, 0.2), "ember", 5, 1) for s in (1, -1)]
    if action == "dead":
        over = min(1, part * 1.7)
        return moved(bodies, eyes, turn(y=172 * over), (0, 0, 8.0 * over))
    if rear:
        return moved(bodies, eyes, turn(x=rear), (0, forward, 0.08 * rear))
    return moved(bodies, eyes, np.eye(3), (0, forward, 0))


def glove(action, part, leather="red"):
    """It runs on its fingertips."""
    legs, rise, fist, lean = 0.0, 0.0, 0.0, 0.0
    if action == "walk":
        legs, rise = 1.0, 0.6 * abs(wave(part, 2))
    if action == "idle":                                                    # beckons
        lean, rise = 26 * np.sin(np.pi * part), 0.6 * wave(part, 3)
    if action == "attack":
        rise, fist, lean = 6 * np.sin(np.pi * part), float(0.3 < part < 0.8), 20 * np.sin(np.pi * part)
    if action == "hurt":
        lean = -24 * np.sin(np.pi * part)
    flat = action in ("sleep", "dead")
    high = (2.2 if flat else 7.4) + rise + (0.3 * wave(part) if action in ("stand", "ready") else 0)
    palm = np.array([0, 2.0 * np.sin(np.radians(lean)), high])
    bodies = [ball(palm, (4.4, 5.0, 2.6), leather, rotation=turn(x=lean), group="palm"), cone(palm + (0, -3.4, 0.8), palm + (0, -7.4, 2.6 if not flat else 0.4), 3.2, 4.2, leather, group="cuff", bias=0.05),
              cone(palm + (0, -7.0, 2.4 if not flat else 0.4), palm + (0, -8.2, 2.9 if not flat else 0.4), 4.4, 4.4, "linen", group="lace", bias=0.1)]
    for k, (x, y) in enumerate(((-4.6, 4.4), (-1.7, 6.6), (1.7, 6.8), (4.6, 4.6), (6.2, -0.6))):
        step = legs * wave(part, 1, k * 0.27)
        tip = np.array([x * 1.2, y + 1.8 * step, 0.5 + max(0, legs * wave(part, 1, 0.25 + k * 0.27))])
        if fist:
            tip = palm + (x * 0.5, 3.6, -2.4)
        knuckle = (palm + tip) / 2 + (x * 0.15, y * 0.12, 0.6 if flat else 2.4)
        bodies += limb(palm + (x * 0.5, y * 0.4, 0), knuckle, 1.4, 1.2, leather, group="f%d" % k, bias=0.03) + limb(knuckle, tip, 1.2, 0.9, leather, group="f%d" % k, bias=0.03)
    return bodies, []


def eye(action, part, skin="wine"):
    """A great eye that floats, with a crown of small ones."""
    height, lean, shut = 13 + 1.2 * wave(part), 0.0, 0.0
    if action == "attack":
        height, lean = 13 + 2 * np.sin(np.pi * part), 5 * np.sin(np.pi * part)
    if action == "hurt":
        lean, shut = -4 * np.sin(np.pi * part), 1.0
    if action == "sleep":
        height, shut = 8.6 + 0.3 * wave(part), 1.0
    if action == "dead":
        height, shut = max(6.6, 13 - 12 * part), float(part > 0.3)
    at = np.array([0, lean, height])
    bodies = [ball(at, (7.6, 7.4, 7.4), skin, group="body")]
    if not shut:
        bodies += [ball(at + (0, 3.0, 0), (5.4, 5.2, 5.2), "bone", group="white", bias=0.12), ball(at + (0, 6.2, 0), (2.9, 2.2, 2.9), "fire", group="iris", bias=0.1), ball(at + (0, 7.7, 0), (1.2, 0.9, 2.0), "black", group="pupil", bias=-0.2)]
    for k in range(6):
        a = np.radians(k * 60 + 8 * wave(part, 1, k / 6))
        root, tip = at + (5 * np.cos(a), -1 + 3 * np.sin(a), 5.4), at + (8.6 * np.cos(a), -1 + 5 * np.sin(a), 9.6 - (4 if shut else 0))
        bodies += limb(root, tip, 0.9, 0.7, skin, group="stalk%d" % k) + [ball(tip, 1.5, "bone" if not shut else skin, group="bud%d" % k, bias=0.1)]
    eyes = [] if shut else [(at + (8.6 * np.cos(np.radians(k * 60)), 0.4 + 5 * np.sin(np.radians(k * 60)), 9.8), (0, 0.9, 0.2), "black", 0, 1) for k in range(6)]
    return bodies, eyes


def cube(action, part, ramp="teal"):
    """A block of jelly with things in it that nobody has fetched."""
    tall = 1 + 0.05 * wave(part)
    lean = 0.0
    if action == "walk":
        tall, lean = 1 + 0.12 * wave(part), 4 * wave(part)
    if action == "attack":
        tall, lean = 1 + 0.3 * np.sin(np.pi * part), 16 * np.sin(np.pi * part)
    if action == "hurt":
        tall, lean = 1 - 0.2 * np.sin(np.pi * part), -10 * np.sin(np.pi * part)
    if action == "dead":
        tall = max(0.14, 1 - part)
    if action == "sleep":
        tall *= 0.8
    wide, high = 15 * tall ** -0.35, 16 * tall
    tilt = turn(x=-lean)
    bodies = [block(np.array([0, 0, high / 2]), (wide, wide * 0.86, high), ramp, rotation=tilt, group="jelly", gloss=0.35, bias=-0.06)]
    for k, (x, z, what) in enumerate(((-3.6, 0.3, "gold"), (2.8, 0.55, "red"), (-1.0, 0.72, "linen"), (4.2, 0.24, "copper"))):
        bodies.append(ball(tilt @ np.array([x, wide * 0.41, high * z]), (1.8, 0.9, 1.6), what, group="in%d" % k, bias=-0.08))
    return bodies, []


def hoofed(action, part, coat="linen", skin="black", wool=True, tall=1.0):
    """A sheep, or without wool a cow: with horns, an udder and patches."""
    legs, rise, nod = 0.0, 0.0, 0.0
    if action == "walk":
        legs, rise, nod = 1.0, 0.4 * abs(wave(part)), 0.5 * wave(part, 2)
    if action == "idle":                                                    # grazes
        nod = -6.4 * np.sin(np.pi * part) ** 0.4 + 0.3 * wave(part, 4)
    if action in ("attack", "hurt"):
        nod = -3.0 * np.sin(np.pi * part)
    asleep = action == "sleep"
    breath = 0.25 * wave(part) if action in ("stand", "ready", "sleep") else 0
    high = 2.6 if asleep else 8.6 + rise
    curls = (lambda x, y, z: 0.12 * np.sign(np.sin(x * 9) * np.sin(y * 10) * np.sin(z * 9))) if wool else None
    bodies = [ball((0, -1.6, high), (4.8, 7.4, 4.9 + breath) if wool else (4.2, 7.8, 4.4 + breath), coat, group="body", paint=curls)]
    neck, head = np.array([0, 5.0, high + 1.6]), np.array([0, 9.0, high + 4.4 + nod])
    bodies += limb(neck, head - (0, 0.8, 0.4), 2.8, 2.1, coat, group="neck") + [ball(head, (2.2, 2.9, 2.4), skin, group="head", bias=0.05), cone(head + (0, 1.2, -0.5), head + (0, 4.0, -1.5), 1.8, 1.4, "wine" if not wool else skin, group="muzzle", bias=0.05)]
    if wool:
        bodies.append(ball(head + (0, -1.2, 1.9), (2.3, 2.0, 1.5), coat, group="curl", paint=curls))
    for s in (1, -1):
        bodies.append(ball(head + (3.0 * s, -0.9, 0.6), (1.7, 0.8, 0.8), skin, group="ear%d" % s))
        if not wool:
            bodies += limb(head + (1.5 * s, -0.8, 2.0), head + (3.2 * s, -0.4, 4.4), 0.7, 0.35, "bone", group="horn%d" % s, bias=0.1)
        for front in (True, False):
            if asleep:
                continue
            step = legs * wave(part, 1, 0.5 * (front == (s > 0)))
            hip = np.array([2.5 * s, 3.4 if front else -6.2, high - 2.6])
            foot = np.array([2.5 * s, hip[1] + 2.2 * step, 0.6 + max(0, legs * wave(part, 1, 0.25 + 0.5 * (front == (s > 0)))) * 1.1])
            bodies += limb(hip, foot, 1.2, 0.95, skin if wool else coat, group="leg%d%d" % (s, front), bias=-0.06)
    if not wool:                                                            # patches, and a blaze
        bodies += [ball((x, y, high + z), (1.6, 2.6, 2.2), "linen", group="patch%d" % y, bias=0.05) for x, y, z in ((3.0, -4, 1.4), (-3.0, 1, 1.2), (1.0, -1, 3.2))] + [ball(head + (0, 1.6, 1.2), (0.8, 1.6, 1.3), "linen", group="blaze", bias=0.05)]
    if not wool and not asleep:
        bodies.append(ball((0, -3.6, high - 4.2), (2.2, 2.2, 1.5), "wine", group="udder", bias=0.12))
    bodies += limb((0, -8.6, high + 1), (0.8 * wave(part), -9.6, high - 3.4), 0.7, 0.6, coat, group="tail")
    eyes = [] if asleep or action == "dead" else [(head + (1.7 * s, 1.1, 0.7), (0.7 * s, 0.6, 0.3), "gold" if wool else "black", 5 if wool else 0, 1) for s in (1, -1)]
    if action == "dead":
        over = min(1, part * 1.7)
        return moved(bodies, eyes, turn(y=84 * over), (-3.4 * over, 0, 3.4 * over))
    return moved(bodies, eyes, np.eye(3) * tall, (0, 0, 0))


def feeder(action, part, hide="lake", belly="bone"):
    """A broad fish that has come to stand on its fins. Before its mouth hangs a light."""
    gape, forward, sway, rise = 0.5, 0.0, 0.4 * wave(part), 0.25 * wave(part)
    if action == "walk":
        sway, rise = wave(part), 0.5 * abs(wave(part))
    if action == "idle":                                                    # shows its light about
        sway, gape = 1.2 * wave(part), 0.5 + 0.8 * np.sin(np.pi * part)
    if action == "attack":
        gape, forward = 0.5 + 3.6 * np.sin(np.pi * min(1, part * 1.5)), (-2.5 if part < 0.3 else 5.0) * np.sin(np.pi * part)
    if action == "hurt":
        forward, gape = -3 * np.sin(np.pi * part), 2.0 * np.sin(np.pi * part)
    asleep = action == "sleep"
    if asleep:
        gape, rise = 0.2, -1.6
    at = np.array([0, forward, 5.4 + rise])
    stripes = lambda x, y, z: np.where(np.abs((y * 2.6) % 1 - 0.5) < 0.15, -0.12, 0)
    bodies = [ball(at + (0, -2.5, 0), (5.6, 7.0, 5.0), hide, group="body", paint=stripes, gloss=0.3), ball(at + (0, 2.6, 0.6), (6.2, 4.8, 4.4), hide, group="body", gloss=0.3),
              ball(at + (0, 3.4, -2.2 - gape), (5.6, 4.8, 2.2), belly, group="jaw", bias=-0.04)]
    if gape > 0.4:
        bodies.append(ball(at + (0, 4.4, -1.0 - 0.5 * gape), (4.7, 3.6, 0.5 + 0.5 * gape), "wine", group="mouth", bias=-0.2))
        bodies += [cone(at + (x, 7.4 - 0.16 * x * x, -0.6), at + (x, 7.6 - 0.16 * x * x, -2.6), 0.7, 0.1, "bone", group="tooth%d" % x, bias=0.3) for x in (-4, -2, 0, 2, 4)]
    tail = at + (2.2 * sway, -10.5, 0.4)
    bodies += limb(at + (0, -7.5, 0), tail, 3.0, 1.3, hide, group="tail") + [ball(tail + (0.8 * sway, -2.2, 0.6), (0.7, 2.6, 4.0), hide, group="fin", bias=0.08), ball(at + (0, -2.5, 5.2), (0.6, 4.2, 2.2), hide, group="crest", bias=0.1)]
    for s in (1, -1):
        bodies += [ball(at + (6.4 * s, -0.6 + sway * s, -3.0), (2.6, 1.5, 1.1), hide, rotation=turn(y=26 * s), group="side%d" % s, bias=0.06), *limb(at + (4.6 * s, 5.2, -2.0 - gape), at + (7.0 * s, 7.4, -4.4), 0.5, 0.25, belly, group="barb%d" % s)]
    if action != "dead":
        bend = at + (0.6 * sway, 3.6, 8.2 - 3.0 * asleep)
        bodies += limb(at + (0, 0.8, 4.4), bend, 0.6, 0.5, hide, group="rod") + limb(bend, bend + (0.8 * sway, 4.6, -1.0), 0.5, 0.4, hide, group="rod") + [ball(bend + (0.8 * sway, 5.2, -1.9), 1.5, "glow", group="light", bias=0.3)]
    eyes = [] if asleep or action == "dead" else [(at + (3.4 * s, 5.6, 3.4), (0.5 * s, 0.7, 0.4), "linen", 6, 1) for s in (1, -1)]
    if action == "dead":
        over = min(1, part * 1.7)
        return moved(bodies, eyes, turn(y=172 * over), (0, 0, 9.5 * over))
    return bodies, eyes


def portrait(creature, heading=30, size=64, scale=5.2, at=(29, 33)):
    """The head of one that sits before us; a larger picture needs the eyes drawn."""
    bodies, eyes = creature("sit", 0.0)
    head = next(b for b in bodies if b.group == "head")
    seen = look([b.placed(np.eye(3) * scale, -head.centre * scale) for b in bodies], size, size, at, heading=heading, pitch=12, shade=(0.22, 0.58))
    image = colours(seen, folds=5.0)
    for point, *_ in eyes:
        column, row, _ = seen.project((np.asarray(point) - head.centre) * scale)
        stamp(image, [" kkk ", "kkwkk", "kkkkk", " kkk "], int(column) - 2, int(row) - 2, {"k": (*tone("black", 0), 255), "w": (*tone("linen", 6), 255)}, wrap=False)
    return image


def creature_sheet(creature, size=1.0, frame=SIZE, aside=1.0, works="idle", sits="stand", **more):
    """`size` is that of the body: pixels stay as they are. `aside`: how far it turns to the side; what has wide wings shows them better
    from the front."""
    frames = [np.zeros((frame, frame, 4), np.uint8)] * 256
    side = lambda heading: heading * aside if heading < 90 else 180 - (180 - heading) * aside

    def lay(first, action, heading, count=8, whole=True):
        """`whole`: the last frame leads back to the first; otherwise it is the end."""
        for k in range(count):
            bodies, eyes = creature(action, k / count if whole else k / max(1, count - 1), **more)
            frames[first + k] = picture_of(bodies, eyes, side(heading), frame, size=size)

    lay(0, "stand", DOWN_RIGHT)
    for first, heading in ((16, RIGHT), (32, DOWN), (48, UP), (64, DOWN_RIGHT), (80, UP_RIGHT)):
        lay(first, "walk", heading)
    for first in (96, 144, 160, 176):                                       # a creature has one way to attack
        lay(first, "attack", RIGHT, whole=False)
    lay(112, "idle", DOWN_RIGHT)
    lay(136, works, DOWN_RIGHT)
    lay(120, "ready", RIGHT)
    frames[127] = frames[120]
    lay(192, "hurt", RIGHT, 4, whole=False)
    lay(196, "idle", RIGHT, 4)
    lay(208, "dead", RIGHT, whole=False)
    frames[224] = frames[225] = frames[0]
    lay(226, "sleep", DOWN_RIGHT, 1); frames[227] = frames[226]
    lay(228, "sleep", DOWN_RIGHT, 4)
    for first, heading in ((236, DOWN), (237, UP), (238, RIGHT)):
        lay(first, "stand", heading, 1)
    lay(232, sits, DOWN_RIGHT, 4)
    frames[239] = frames[243] = grey(frames[0])
    return frames


CREATURES = {
    "Zezu_atlas_1": (dog, {"works": "dig", "sits": "sit"}),                  # he goes with the leader, and digs up treasure
    "cat_3_atlas_2": (cat, {"sits": "sit", "size": 0.8}),
    "cave_rat_1_atlas_1": (rat, {}), "giant_rat_1_atlas_1": (rat, {"fur": "ash", "size": 1.35, "frame": LARGE}),
    "rabbit_1_atlas_1": (rat, {"fur": "linen", "kind": "rabbit", "size": 0.9}), "squirrel_1_atlas_1": (rat, {"fur": "autumn", "kind": "squirrel", "size": 0.75}),
    "slime_1_atlas_1": (slime, {}), "slime_drop_1_atlas_1": (slime, {"ramp": "lake", "size": 0.7}), "slime_mother_1_atlas_1": (slime, {"ramp": "wine", "more": with_young, "size": 1.6, "frame": LARGE}),
    "dumpling_1_atlas_1": (slime, {"ramp": "linen", "more": pleated, "squat": 0.86}), "embergit_1_atlas_1": (slime, {"ramp": "ember", "more": burning, "squat": 0.8, "size": 0.95}),
    "snorer_1_atlas_1": (slime, {"ramp": "blue", "squat": 0.62, "sleepy": True, "size": 1.8, "frame": LARGE}), "voracious_cube_1_atlas_1": (cube, {"size": 1.4, "frame": LARGE}),
    "cave_bat_1_atlas_1": (bat, {"aside": 0.5}), "giant_bat_1_atlas_1": (bat, {"aside": 0.5, "fur": "rat", "size": 1.3, "frame": LARGE}), "night_owl_1_atlas_1": (owl, {"size": 1.15, "frame": LARGE}), "little_owl_1_atlas_1": (owl, {"feathers": "clay", "size": 0.75}),
    "lamp_moth_1_atlas_1": (moth, {"aside": 0.5, "fur": "linen", "wing": "straw", "size": 0.9}), "grown_moth_1_atlas_1": (moth, {"aside": 0.5, "wing": "clay", "size": 1.4, "frame": LARGE}),
    "vascatar_1_atlas_1": (moth, {"aside": 0.5, "fur": "bone", "wing": "ash", "spot": "violet", "size": 2.1, "frame": LARGE}),
    "horn_beetle_1_atlas_1": (beetle, {}), "bean_beetle_1_atlas_1": (beetle, {"shell": "leaf", "size": 0.85}),
    "tunnel_spider_1_atlas_1": (spider, {}), "crypt_spider_1_atlas_1": (spider, {"hide": "bone", "mark": "wine", "size": 1.15}),
    "sheep_1_atlas_1": (hoofed, {}), "cow_1_atlas_1": (hoofed, {"coat": "clay", "skin": "clay", "wool": False, "tall": 1.12}),
    "lamb_1_atlas_1": (hoofed, {"size": 0.72}), "bell_ewe_1_atlas_1": (hoofed, {"size": 1.2, "frame": LARGE}),
    "lost_glove_1_atlas_1": (glove, {}), "beholder_lesser_1_atlas_1": (eye, {"aside": 0.6, "size": 1.7, "frame": LARGE}), "glare_1_atlas_1": (eye, {"aside": 0.6, "skin": "straw"}), "understudy_1_atlas_1": (eye, {"aside": 0.6, "skin": "teal"}),
    "cave_feeder_1_atlas_1": (feeder, {"size": 1.5, "frame": LARGE}),
}


def make():
    for name, creature in (("Zezu", dog), ("cat_3_2", cat), ("bell_ewe_1", hoofed)):            # those who speak
        save("Portraits/" + name, portrait(creature))
    for name, (creature, more) in CREATURES.items():
        # However large it is, it stands in the middle of a tile.
        save_sheet("Characters/" + name, creature_sheet(creature, **more), 16, pivot=(more.get("frame", SIZE) / 2, SIZE / 2 + foot_of(more.get("frame", SIZE)) - FOOT[1]))
