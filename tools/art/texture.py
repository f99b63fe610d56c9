"""Textures that repeat without a seam: noise, stones and stamps on a field whose edges meet."""
import numpy as np
from palette import RAMPS


def noise(size, cells, seed, octaves=1):
    """Smooth hills between 0 and 1, `cells` to a side; each octave adds finer ones of half the height."""
    rng = np.random.default_rng(seed)
    total, weight = np.zeros((size, size)), 0.0
    for octave in range(octaves):
        n = cells << octave
        grid = rng.random((n, n))
        at = np.arange(size) * n / size
        low = at.astype(int)
        part = at - low
        part = part * part * (3 - 2 * part)
        high = (low + 1) % n
        rows = grid[low][:, low] * (1 - part) + grid[low][:, high] * part
        below = grid[high][:, low] * (1 - part) + grid[high][:, high] * part
        total += (rows * (1 - part[:, None]) + below * part[:, None]) / 2 ** octave
        weight += 1 / 2 ** octave
    total /= weight
    return (total - total.min()) / (total.max() - total.min())


def stones(width, height, across, down, seed, jitter=0.8, gap=1.6, stretch=1.0):
    """Irregular stones: which stone a pixel belongs to, and where the gaps between them are."""
    rng = np.random.default_rng(seed)
    cx = (np.arange(across) + 0.5) * width / across
    cy = (np.arange(down) + 0.5) * height / down
    px = (cx[None, :] + (rng.random((down, across)) - 0.5) * jitter * width / across).ravel()
    py = (cy[:, None] + (rng.random((down, across)) - 0.5) * jitter * height / down).ravel()
    if across > 2:                                          # every other row is moved, as a mason would
        px = (px.reshape(down, across) + (np.arange(down)[:, None] % 2) * width / across / 2).ravel()
    y, x = np.mgrid[0:height, 0:width] + 0.5
    dx = np.abs(x[..., None] - px); dx = np.minimum(dx, width - dx)
    dy = np.abs(y[..., None] - py); dy = np.minimum(dy, height - dy)
    distance = np.sqrt(dx ** 2 + (dy * stretch) ** 2)
    order = np.argsort(distance, axis=2)
    first, second = (np.take_along_axis(distance, order[..., k:k + 1], 2)[..., 0] for k in (0, 1))
    return order[..., 0], second - first < gap


def bevel(ids, gaps, ramp_steps, seed, light=1, dark=1):
    """Tones for stones: each has its own, brighter at its upper left rim and darker at its lower right one."""
    rng = np.random.default_rng(seed)
    own = rng.choice(ramp_steps, ids.max() + 1)
    tone = own[ids]
    up = np.roll(gaps, 1, 0) | np.roll(gaps, 1, 1)
    down = np.roll(gaps, -1, 0) | np.roll(gaps, -1, 1)
    tone = np.where(up, tone + light, np.where(down, tone - dark, tone))
    return tone


def paint(steps, ramp):
    """Tones to colours; a tone below 0 is transparent."""
    table = np.array(RAMPS[ramp], np.uint8)
    out = np.zeros(steps.shape + (4,), np.uint8)
    out[..., :3] = table[np.clip(steps, 0, len(table) - 1)]
    out[..., 3] = np.where(steps < 0, 0, 255)
    out[steps < 0] = 0
    return out


def stamp(field, pattern, x, y, legend, wrap=True):
    """Puts small hand-drawn marks on a field of tones or colours. `pattern` is text, `legend` says what its signs mean."""
    h, w = field.shape[:2]
    for row, line in enumerate(pattern):
        for column, sign in enumerate(line):
            if sign in legend:
                py, px = y + row, x + column
                if wrap:
                    field[py % h, px % w] = legend[sign]
                elif 0 <= py < h and 0 <= px < w:
                    field[py, px] = legend[sign]


def scatter(size, count, seed, apart=6):
    """Points spread loosely over a seamless field, none close to another."""
    rng = np.random.default_rng(seed)
    points = []
    for _ in range(count * 30):
        p = rng.integers(0, size, 2)
        if all(max(min(abs(p[k] - q[k]), size - abs(p[k] - q[k])) for k in (0, 1)) >= apart for q in points):
            points.append(p)
            if len(points) == count:
                break
    return [(int(x), int(y)) for x, y in points]


def quiet(steps, times=1):
    """Removes single stray pixels, so that tones lie in clusters."""
    for _ in range(times):
        around = np.stack([np.roll(steps, s, a) for s, a in ((1, 0), (-1, 0), (1, 1), (-1, 1))])
        alone = (around != steps).all(axis=0)
        steps = np.where(alone, np.median(around, axis=0).astype(int), steps)
    return steps
