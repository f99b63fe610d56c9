"""Shows laid tiles and things standing on them as one picture, to judge them together."""
import json
import numpy as np
from PIL import Image
from files import CONTENT, over
from ground import TILE
from palette import INK


def sprite(path):
    """A picture or one frame of a sheet, with its pivot from the lower left corner."""
    file = CONTENT / "sprites" / (path + ".png")
    number = 0
    if not file.exists():
        path, number = path.rsplit("_", 1)
        file = CONTENT / "sprites" / (path + ".png")
    picture = np.array(Image.open(file).convert("RGBA"))
    note = file.with_suffix(".json")
    height, width = picture.shape[:2]
    pivot = (width / 2, height / 2)
    if note.exists():
        note = json.loads(note.read_text())
        (width, height), pivot = note["frame"], note["pivot"]
        columns = picture.shape[1] // width
        y, x = int(number) // columns * height, int(number) % columns * width
        picture = picture[y:y + height, x:x + width]
    return picture, pivot


def show(maps, things, size, file, scale=2):
    """`things` are (sprite, x, y) in tiles; those further down stand in front."""
    canvas = np.zeros((size[1] * TILE, size[0] * TILE, 4), np.uint8)
    canvas[...] = (*INK, 255)
    known = {}

    def put(path, x, y):
        if path not in known:
            known[path] = sprite(path)
        picture, pivot = known[path]
        over(canvas, picture, int(round(x * TILE + TILE / 2 - pivot[0])), int(round(canvas.shape[0] - y * TILE - TILE / 2 - picture.shape[0] + pivot[1])))

    for cells in maps.values():
        for (x, y), path in cells.items():
            put(path, x, y)
    for path, x, y in sorted(things, key=lambda t: -t[2]):
        put(path, x, y)
    picture = Image.fromarray(canvas)
    picture.resize((picture.width * scale, picture.height * scale), Image.NEAREST).save(file)
