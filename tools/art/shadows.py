"""What light does to things: the shapes that they throw on the ground, windows lit at night, and the shadows of clouds."""
import numpy as np
from PIL import Image
from buildings import GLASS
from files import CONTENT, over, save
from ground import TILE
from palette import RAMPS

SHAPES = {      # its shadow: the pictures of a thing, one on the other
    "oak": ["tree_oak_trunk", "tree_oak_crown"], "birch": ["tree_birch_trunk", "tree_birch_crown"], "pine": ["tree_pine_trunk", "tree_pine_crown"],
    "autumn": ["tree_autumn_trunk", "tree_autumn_crown"], "dead": ["tree_dead"], "well": ["well"], "signpost": ["signpost"], "haystack": ["haystack"],
    "house_1": ["house_1"], "house_2": ["house_2"],
}


def lit_windows(house):
    """Only the panes of a house, and a little of their shine around them."""
    picture = np.array(Image.open(CONTENT / "sprites/Outdoor" / (house + ".png")).convert("RGBA"))
    pane = np.any([(picture[..., :3] == glass).all(axis=2) for glass in RAMPS[GLASS][4:]], axis=0)
    out = np.zeros(picture.shape, np.uint8)
    near = pane.astype(float)
    for _ in range(5):
        near = (near + np.roll(near, 1, 0) + np.roll(near, -1, 0) + np.roll(near, 1, 1) + np.roll(near, -1, 1)) / 5
    out[...] = np.stack([np.full(pane.shape, 255), np.full(pane.shape, 176), np.full(pane.shape, 84), np.round(np.clip(near, 0, 1) * 5) * 18], axis=2).astype(np.uint8)
    out[pane] = (236, 166, 66, 255)
    return out


def cloud(seed, width=320, height=190):
    rng = np.random.default_rng(seed)
    y, x = np.mgrid[0:height, 0:width].astype(float)
    thick = np.zeros((height, width))
    for _ in range(11):
        cx, cy, r = rng.uniform(0.26, 0.74) * width, rng.uniform(0.36, 0.64) * height, rng.uniform(0.14, 0.24) * width
        thick = np.maximum(thick, 1 - np.hypot(x - cx, (y - cy) * 1.5) / r)
    picture = np.zeros((height, width, 4), np.uint8)
    for edge, dark in ((0.0, 10), (0.12, 20), (0.26, 30)):
        picture[thick > edge] = (12, 18, 48, dark)
    return picture


def make():
    for house in ("house_1", "house_2", "inn"):
        windows = lit_windows(house)
        save(f"Outdoor/{house}_lit", windows, pivot=(windows.shape[1] / 2, TILE / 2))
    for n in range(3):
        save(f"Outdoor/cloud_{n}", cloud(n + 3))
    for name, parts in SHAPES.items():
        pictures = [np.array(Image.open(CONTENT / "sprites/Outdoor" / (part + ".png")).convert("RGBA")) for part in parts]
        width, height = max(p.shape[1] for p in pictures), max(p.shape[0] for p in pictures)
        whole = np.zeros((height, width, 4), np.uint8)
        for picture in pictures:
            over(whole, picture, (width - picture.shape[1]) // 2, height - picture.shape[0])
        solid = whole[..., 3] > 150                                         # the soft shade at its foot stays out
        whole[:] = 0
        whole[solid] = (0, 0, 0, 115 if name.startswith("house") else 255)          # the sun alone decides how dark those of houses are
        save("Outdoor/shadow_" + name, whole, pivot=(width / 2, TILE / 2))
