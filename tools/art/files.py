"""Writing pictures to the content tree: single ones, and sheets cut into frames."""
import json
from pathlib import Path
import numpy as np
from PIL import Image

CONTENT = Path(__file__).resolve().parents[2] / "content"


def write(picture, file):
    """With a palette, wherever 256 colours do: the game reads such a file in a third of the time. One that shows the same stays."""
    if file.exists() and np.array_equal(np.asarray(Image.open(file).convert("RGBA")), picture):
        return
    colours, places = np.unique(picture.view(np.uint32), return_inverse=True)
    if len(colours) > 256:
        return Image.fromarray(picture, "RGBA").save(file, optimize=True)
    palette = colours.view(np.uint8).reshape(-1, 4)
    image = Image.fromarray(places.reshape(picture.shape[:2]).astype(np.uint8), "P")
    image.putpalette(palette[:, :3].tobytes())
    image.save(file, optimize=True, transparency=palette[:, 3].tobytes())


def save(path, picture, frame=None, pivot=None):
    """`picture` is an array of colours. With a frame size or a pivot a note for the engine is written beside it."""
    file = CONTENT / "sprites" / (path + ".png")
    file.parent.mkdir(parents=True, exist_ok=True)
    picture = np.ascontiguousarray(picture, np.uint8)
    write(picture, file)
    note = file.with_suffix(".json")
    if frame or pivot:
        height, width = picture.shape[:2]
        frame = frame or (width, height)
        pivot = pivot or (frame[0] / 2, frame[1] / 2)
        number = lambda v: int(v) if v == int(v) else v
        note.write_text(json.dumps({"frame": [number(v) for v in frame], "pivot": [number(v) for v in pivot]}) + "\n")
    elif note.exists():
        note.unlink()


def save_moving_tile(path, frames, speed):
    """A tile of that path which shows the frames in turn."""
    file = CONTENT / "data" / (path + ".json")
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text(json.dumps({"class": "Tile", "sprite": path, "frames": frames, "framesPerSecond": speed}) + "\n")


def sheet(frames, columns):
    """Frames of one size side by side, row by row; a missing one stays empty."""
    height, width = next(f for f in frames if f is not None).shape[:2]
    rows = -(-len(frames) // columns)
    out = np.zeros((rows * height, columns * width, 4), np.uint8)
    for i, frame in enumerate(frames):
        if frame is not None:
            y, x = i // columns * height, i % columns * width
            out[y:y + height, x:x + width] = frame
    return out


def save_sheet(path, frames, columns=8, pivot=None):
    height, width = next(f for f in frames if f is not None).shape[:2]
    save(path, sheet(frames, columns), frame=(width, height), pivot=pivot)


def over(below, above, x=0, y=0):
    """Lays one picture on another, in place; half transparent pixels mix."""
    h, w = above.shape[:2]
    y0, x0, y1, x1 = max(0, y), max(0, x), min(below.shape[0], y + h), min(below.shape[1], x + w)
    if y0 >= y1 or x0 >= x1:
        return below
    top = above[y0 - y:y1 - y, x0 - x:x1 - x].astype(float)
    base = below[y0:y1, x0:x1].astype(float)
    a, b = top[..., 3:] / 255, base[..., 3:] / 255
    alpha = a + b * (1 - a)
    colour = (top[..., :3] * a + base[..., :3] * b * (1 - a)) / np.maximum(alpha, 1e-6)
    below[y0:y1, x0:x1] = np.concatenate([colour, alpha * 255], axis=2).round().astype(np.uint8)
    return below
