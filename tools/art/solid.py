"""Small solid bodies, seen from above at an angle and turned into clean pixels.

Things are put together from balls, cones and blocks in model space: x to the right, y towards the viewer, z up, one
unit a pixel. They are looked at without perspective, lit from the upper left, and every pixel takes one tone of the ramp
of the body that fills most of it. So a figure can be seen from any side and in any pose, always in the same style.
"""
import numpy as np
from palette import RAMPS

SAMPLES = 4                     # per pixel and axis
LIGHT = np.array([-0.50, 0.42, 0.76])   # towards the light, in view space: right, up and towards the viewer are positive
LIGHT = LIGHT / np.linalg.norm(LIGHT)


def turn(x=0.0, y=0.0, z=0.0):
    """A rotation by degrees: around x first, then y, then z."""
    a, b, c = np.radians([x, y, z])
    rx = np.array([[1, 0, 0], [0, np.cos(a), -np.sin(a)], [0, np.sin(a), np.cos(a)]])
    ry = np.array([[np.cos(b), 0, np.sin(b)], [0, 1, 0], [-np.sin(b), 0, np.cos(b)]])
    rz = np.array([[np.cos(c), -np.sin(c), 0], [np.sin(c), np.cos(c), 0], [0, 0, 1]])
    return rz @ ry @ rx


class Body:
    """One solid. `frame` maps its own space (a unit ball, cone or block) into the model."""

    def __init__(self, kind, centre, frame, ramp, bias=0.0, group=None, cuts=(), taper=1.0, contrast=1.0, paint=None, gloss=0.0):
        self.kind, self.centre, self.frame = kind, np.asarray(centre, float), np.asarray(frame, float)
        self.ramp, self.bias, self.group, self.cuts, self.taper = ramp, bias, group or ramp, cuts, taper
        self.contrast, self.paint, self.gloss = contrast, paint, gloss

    def placed(self, matrix, offset):
        body = Body(self.kind, matrix @ self.centre + offset, matrix @ self.frame, self.ramp, self.bias, self.group, self.cuts,
                    self.taper, self.contrast, self.paint, self.gloss)
        return body


def ball(centre, radii, ramp, rotation=None, **more):
    radii = np.ones(3) * radii
    return Body("ball", centre, (rotation if rotation is not None else np.eye(3)) @ np.diag(radii), ramp, **more)


def block(centre, sizes, ramp, rotation=None, **more):
    """`sizes` are whole widths."""
    return Body("block", centre, (rotation if rotation is not None else np.eye(3)) @ np.diag(np.asarray(sizes, float) / 2), ramp, **more)


def _upright(axis, hint=(0, 1, 0)):
    z = axis / (np.linalg.norm(axis) or 1)
    x = np.cross(np.asarray(hint, float), z)
    if np.linalg.norm(x) < 1e-3:
        x = np.cross([1.0, 0, 0], z)
    x /= np.linalg.norm(x)
    return np.column_stack([x, np.cross(z, x), z])


def cone(start, end, r0, r1, ramp, flat=1.0, hint=(0, 1, 0), **more):
    """From one round end to another; `flat` squeezes it towards `hint`."""
    start, end = np.asarray(start, float), np.asarray(end, float)
    axis = end - start
    length = np.linalg.norm(axis) or 1e-3
    base = max(r0, 1e-3)
    frame = _upright(axis, hint) @ np.diag([base, base * flat, length])
    return Body("cone", start, frame, ramp, taper=r1 / base, **more)


def limb(start, end, r0, r1, ramp, **more):
    """A cone with rounded ends: arms, legs, branches."""
    return [cone(start, end, r0, r1, ramp, **more), ball(start, r0, ramp, **more), ball(end, r1, ramp, **more)]


def _hits(body, inverse, origin):
    """Both crossings of each line of sight with a body, in its own space, nearest first. Lines run along view z."""
    along = inverse[:, 2]
    ox, oy, oz = origin
    dx, dy, dz = along
    with np.errstate(all="ignore"):
        if body.kind == "ball":
            a = dx * dx + dy * dy + dz * dz
            b = ox * dx + oy * dy + oz * dz
            root = b * b - a * (ox * ox + oy * oy + oz * oz - 1)
            hit = root >= 0
            root = np.sqrt(np.maximum(root, 0))
            return [((-b + root) / a, hit), ((-b - root) / a, hit)]
        if body.kind == "block":
            near, far = np.full(ox.shape, np.inf), np.full(ox.shape, -np.inf)
            for o, d in ((ox, dx), (oy, dy), (oz, dz)):
                if abs(d) < 1e-9:
                    near = np.where(np.abs(o) <= 1, near, -np.inf)
                    continue
                t0, t1 = (1 - o) / d, (-1 - o) / d
                near, far = np.minimum(near, np.maximum(t0, t1)), np.maximum(far, np.minimum(t0, t1))
            return [(near, near >= far), (far, near >= far)]
        k = body.taper - 1                                  # the radius at height h is 1 + k h
        a = dx * dx + dy * dy - (k * dz) ** 2
        b = ox * dx + oy * dy - (1 + k * oz) * k * dz
        c = ox * ox + oy * oy - (1 + k * oz) ** 2
        candidates = []
        if abs(a) > 1e-12:
            root = b * b - a * c
            ok = root >= 0
            root = np.sqrt(np.maximum(root, 0))
            for t in ((-b + root) / a, (-b - root) / a):
                h = oz + t * dz
                candidates.append((t, ok & (h >= 0) & (h <= 1) & (1 + k * h >= 0)))
        if abs(dz) > 1e-9:
            for h in (0.0, 1.0):
                t = (h - oz) / dz
                radius = 1 + k * h
                candidates.append((t, (ox + t * dx) ** 2 + (oy + t * dy) ** 2 <= radius * radius))
        ts = np.array([np.where(ok, t, -np.inf) for t, ok in candidates])
        ts.sort(axis=0)
        return [(ts[-1], np.isfinite(ts[-1])), (ts[-2], np.isfinite(ts[-2]))]


def _normal(body, inverse, u):
    ux, uy, uz = u
    if body.kind == "ball":
        own = np.array([ux, uy, uz])
    elif body.kind == "block":
        parts = np.array([ux, uy, uz])
        biggest = np.argmax(np.abs(parts), axis=0)
        own = np.where(np.arange(3)[:, None] == biggest, np.sign(parts), 0.0)
    else:
        k = body.taper - 1
        own = np.array([ux, uy, -k * (1 + k * uz)])
        own = np.where(uz >= 1 - 1e-6, np.array([[0], [0], [1.0]]), np.where(uz <= 1e-6, np.array([[0], [0], [-1.0]]), own))
    n = inverse.T @ own
    return n / np.maximum(np.linalg.norm(n, axis=0), 1e-9)


class Picture:
    """What `look` saw: for each pixel the ramp, the tone, the distance towards the viewer and the part's group."""

    def __init__(self, width, height):
        self.filled = np.zeros((height, width), bool)
        self.depth = np.full((height, width), -np.inf)
        self.ramp = np.full((height, width), -1)
        self.group = np.full((height, width), -1)
        self.step = np.zeros((height, width), int)
        self.ramps, self.groups = [], []
        self.view = self.offset = None

    def project(self, point):
        """Column, row and depth of a point of the model."""
        p = self.view @ np.asarray(point, float) + self.offset
        return p[0], self.filled.shape[0] - p[1], p[2]


def look(bodies, width, height, foot, heading=0.0, pitch=28.0, shade=(0.30, 0.62), soft=False):
    """Draws bodies. `foot` is where the model's origin falls: pixels from the lower left corner. A figure that looks
    towards y faces the viewer; `heading` turns it to the right, by degrees."""
    down, level = np.sin(np.radians(pitch)), np.cos(np.radians(pitch))
    view = np.array([[1, 0, 0], [0, -down, level], [0, level, down]]) @ turn(z=-heading)    # right, up, towards the viewer
    offset = np.array([foot[0], foot[1], 0.0])
    picture = Picture(width, height)
    picture.view, picture.offset = view, offset

    n = SAMPLES
    W, H = width * n, height * n
    depth = np.full((H, W), -np.inf)
    owner = np.full((H, W), -1)
    light = np.zeros((H, W))
    xs, ys = (np.arange(W) + 0.5) / n, height - (np.arange(H) + 0.5) / n
    placed = [body.placed(view, offset) for body in bodies]
    for index, body in enumerate(placed):
        reach = np.sqrt((body.frame ** 2).sum(axis=1)) * (1 if body.kind == "ball" else max(1, body.taper) * 1.0)
        if body.kind == "ball":
            low, high = body.centre - reach, body.centre + reach
        elif body.kind == "block":
            reach = np.abs(body.frame).sum(axis=1)
            low, high = body.centre - reach, body.centre + reach
        else:
            side = np.sqrt((body.frame[:, :2] ** 2).sum(axis=1)) * max(1, body.taper)
            end = body.centre + body.frame[:, 2]
            low, high = np.minimum(body.centre, end) - side, np.maximum(body.centre, end) + side
        x0, x1 = np.searchsorted(xs, low[0]), np.searchsorted(xs, high[0])
        y0, y1 = np.searchsorted(-ys, -high[1]), np.searchsorted(-ys, -low[1])
        if x0 >= x1 or y0 >= y1:
            continue
        gx, gy = np.meshgrid(xs[x0:x1], ys[y0:y1])
        shape = gx.shape
        inverse = np.linalg.pinv(body.frame)
        start = inverse @ np.array([gx.ravel() - body.centre[0], gy.ravel() - body.centre[1], np.full(gx.size, -body.centre[2])])
        done = np.zeros(gx.size, bool)
        for which, (t, hit) in enumerate(_hits(body, inverse, start)):
            u = start + inverse[:, 2:3] * np.where(hit, t, 0)
            keep = hit & ~done
            for normal, most in body.cuts:
                keep &= normal[0] * u[0] + normal[1] * u[1] + normal[2] * u[2] <= most
            if not keep.any():
                continue
            done |= keep
            facing = _normal(body, inverse, u) * (-1 if which else 1)
            bright = shade[0] + shade[1] * np.maximum(0, LIGHT @ facing) - (0.22 if which else 0)
            if body.gloss:
                bright = bright + body.gloss * np.maximum(0, LIGHT @ facing) ** 12
            bright = 0.5 + (bright - 0.5) * body.contrast + body.bias
            if body.paint:
                bright = bright + body.paint(u[0], u[1], u[2])
            keep, t, bright = keep.reshape(shape), t.reshape(shape), np.broadcast_to(bright, keep.shape).reshape(shape)
            part = (slice(y0, y1), slice(x0, x1))
            keep &= t > depth[part]
            depth[part] = np.where(keep, t, depth[part])
            owner[part] = np.where(keep, index, owner[part])
            light[part] = np.where(keep, bright, light[part])

    # Each pixel belongs to the ramp and group that most of its samples show.
    picture.ramps = sorted({body.ramp for body in bodies})
    picture.groups = sorted({body.group for body in bodies})
    kinds = sorted({(body.ramp, body.group) for body in bodies})
    kind_of = np.array([kinds.index((body.ramp, body.group)) for body in bodies] + [-1])
    kind = kind_of[owner].reshape(height, n, width, n).swapaxes(1, 2).reshape(height, width, n * n)
    light = light.reshape(height, n, width, n).swapaxes(1, 2).reshape(height, width, n * n)
    depths = depth.reshape(height, n, width, n).swapaxes(1, 2).reshape(height, width, n * n)
    counts = np.stack([(kind == k).sum(axis=2) for k in range(len(kinds))], axis=2)
    best = counts.argmax(axis=2)
    picture.filled = (kind >= 0).sum(axis=2) >= n * n * 0.5
    mine = kind == best[..., None]
    total = np.maximum(mine.sum(axis=2), 1)
    value = np.where(mine, light, 0).sum(axis=2) / total
    picture.depth = np.where(picture.filled, np.where(mine & np.isfinite(depths), depths, 0).sum(axis=2) / total, -np.inf)
    picture.ramp = np.array([picture.ramps.index(k[0]) for k in kinds])[best]
    picture.group = np.array([picture.groups.index(k[1]) for k in kinds])[best]
    picture.step = np.clip(np.floor(value * 6.0) + 1, 1, 6).astype(int)
    return picture


def _shifted(array, dx, dy, fill):
    out = np.full_like(array, fill)
    h, w = array.shape
    out[max(0, dy):h + min(0, dy), max(0, dx):w + min(0, dx)] = array[max(0, -dy):h + min(0, -dy), max(0, -dx):w + min(0, -dx)]
    return out


def colours(picture, outline=True, folds=2.0):
    """The picture in its ramps' colours, with a soft outline, and a darker tone where one part lies behind another."""
    h, w = picture.filled.shape
    step = picture.step.copy()
    if folds:
        for dx, dy in ((1, 0), (-1, 0), (0, 1), (0, -1)):
            nearer = _shifted(picture.depth, dx, dy, -np.inf) > picture.depth + folds
            other = _shifted(picture.group, dx, dy, -1) != picture.group
            step = np.where(nearer & other & picture.filled, np.maximum(1, np.minimum(step, picture.step - 2)), step)
    out = np.zeros((h, w, 4), np.uint8)
    table = np.array([RAMPS[name] for name in picture.ramps], np.uint8)
    out[..., :3] = table[picture.ramp, step]
    out[..., 3] = np.where(picture.filled, 255, 0)
    if outline:
        edge = np.zeros((h, w), bool)
        for dx, dy in ((0, 1), (0, -1), (1, 0), (-1, 0)):
            near = _shifted(picture.filled, dx, dy, False) & ~picture.filled & ~edge
            ramp = _shifted(picture.ramp, dx, dy, 0)
            out[near, :3] = table[ramp[near], 0]
            edge |= near
        out[edge, 3] = 255
    out[out[..., 3] == 0] = 0
    return out
