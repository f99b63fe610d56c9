"""What the inventory draws besides its items: shapes in free places on the body, marks in the corners of slots, buttons for its pages."""
import numpy as np
from files import save_sheet
from interface import button
from items import ITEMS
from palette import INK, tone
from texture import stamp

# As the game counts the places: back, head, neck, weapon, chest, shield, book, waist, hands, trinket, feet, finger
WORN = "cloak_1 helmet_1 necklace_1 long_sword_1 leather_armor_1 wooden_buckler_1 book_1 belt_1 gloves_1 charm_1 boots_1 ring_1".split()


def shape(name):
    """A hollow pressed into the wood: dark, with light on its lower edge."""
    full = ITEMS[name]()[..., 3] > 0
    picture = np.zeros((32, 32, 4), np.uint8)
    picture[full] = (*tone("wood", 1), 255)
    picture[full & ~np.roll(full, 1, 0)] = (*tone("wood", 0), 255)
    picture[full & ~np.roll(full, -1, 0)] = (*tone("wood", 2), 255)
    return picture


def mark(rows, ramp, at):
    """Lies over a slot; k is ink, h, m and s are light, plain and shadow."""
    picture = np.zeros((36, 36, 4), np.uint8)
    stamp(picture, rows, *at, {"k": (*INK, 255), "h": (*tone(ramp, 6), 255), "m": (*tone(ramp, 5), 255), "s": (*tone(ramp, 3), 255)}, wrap=False)
    return picture


STAR = ["  k  ", " khk ", "khmsk", " ksk ", "  k  "]
QUESTION = [" kkkk ", "khhhhk", "khkkhk", " k khk", " khhk ", " khk  ", "  k   ", " khk  ", "  k   "]
COIN = [" kkkk ", "khhmmk", "khmmsk", "kmmssk", " kkkk "]
SACK = {"empty": ["kkkkkkk", "k     k", "k     k", "kkkkkkk"], "some": ["kkkkkkk", "k     k", "kmmmmmk", "kkkkkkk"], "full": ["kkkkkkk", "khhhhhk", "kmmmmmk", "kkkkkkk"]}
LOCK = [" kkk ", "kh mk", "kkkkk", "khmsk", "kmksk", "kkkkk"]
MARKS = [(COIN, "gold", (27, 28)), (SACK["empty"], "copper", (4, 28)), (SACK["some"], "copper", (4, 28)), (SACK["full"], "copper", (4, 28)), (LOCK, "steel", (4, 26)),
         (STAR, "gold", (4, 4)), (QUESTION, "violet", (26, 4))]


def panes(columns, rows, width=12, height=12):
    """A button with so many slots, or windows, beside each other."""
    picture = button(24, 24, "normal")
    for row in range(rows):
        for column in range(columns):
            x, y = 7 + column * width // columns, 7 + row * height // rows
            w, h = width // columns - 1, height // rows - 1
            picture[y:y + h, x:x + w] = (*tone("gold", 4), 255)
            picture[y, x:x + w] = (*tone("gold", 6), 255)
    return picture


def make():
    save_sheet("Interface/worn", [shape(name) for name in WORN], 6)
    save_sheet("Interface/mark", [mark(*m) for m in MARKS], 7)
    save_sheet("Interface/pages", [panes(2, 2), panes(3, 3), panes(1, 1), panes(2, 1)], 4)
