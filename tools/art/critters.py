"""Small animals that cross a scene: drawn by hand, flying to the right."""
import numpy as np
from files import save, save_sheet
from palette import INK, tone

# B body, L its lit side, W wing, V its darker part, Y beak
BIRD = [
    ["....WW.......", "...WWW.......", "...WWVV......", "..VVBBBLL....", ".VVBBBBBLLY..", "...BBBBB.....", ".............", "............."],
    [".............", ".............", ".WWWWVV......", "..VVBBBLL....", ".VVBBBBBLLY..", "...BBBBB.....", ".............", "............."],
    [".............", ".............", ".............", "..VVBBBLL....", ".VVWWBBBLLY..", "...WWWBB.....", "...WWW.......", "....WW......."],
    [".............", ".............", ".WWWWVV......", "..VVBBBLL....", ".VVBBBBBLLY..", "...BBBBB.....", ".............", "............."],
]
BUTTERFLY = [
    ["WW...WW", "WVW.WVW", "WVVBVVW", ".WVBVW.", ".WWBWW.", "WVWBWVW", "WW.B.WW"],
    [".W...W.", ".WW.WW.", ".WVBVW.", "..VBV..", "..WBW..", ".WVBVW.", ".W.B.W."],
    ["..W.W..", "..W.W..", "..VBV..", "..VBV..", "..WBW..", "..WBW..", "...B..."],
    [".W...W.", ".WW.WW.", ".WVBVW.", "..VBV..", "..WBW..", ".WVBVW.", ".W.B.W."],
]
FEATHERS = {"B": tone("wood", 3), "L": tone("wood", 5), "W": tone("wood", 2), "V": tone("wood", 1), "Y": tone("gold", 4)}
# Nearly white: templates give them their colours.
WINGS = {"B": INK, "W": tone("linen", 6), "V": tone("linen", 4)}


def drawn(rows, colours, size=16):
    out = np.zeros((size, size, 4), np.uint8)
    top, left = (size - len(rows)) // 2, (size - len(rows[0])) // 2
    for y, row in enumerate(rows):
        for x, sign in enumerate(row):
            if sign != ".":
                out[top + y, left + x] = (*colours[sign], 255)
    return out


def caught(ramp):
    """As it lies in the party's bag, seen from above."""
    y, x = np.mgrid[0:32, 0:32] + 0.5 - 16
    side = np.abs(x)
    wing = lambda cx, cy, rx, ry, lean: (((side - cx) + lean * (y - cy)) / rx) ** 2 + ((y - cy) / ry) ** 2
    depth = np.minimum(wing(7, -4, 6.5, 6.5, 0.35), wing(5.5, 6, 5, 5.5, -0.3))
    spots = np.minimum(wing(9, -6, 1.6, 1.6, 0), wing(6, 8, 1.3, 1.3, 0)) <= 1
    step = np.select([depth <= 0.25, depth <= 0.55, depth <= 0.8], [5, 4, 3], 1) + (x < 0)
    out = np.zeros((32, 32, 4), np.uint8)
    for at in np.argwhere(depth <= 1.1):
        out[tuple(at)] = (*tone(ramp, 0 if depth[tuple(at)] > 0.85 else 6 if spots[tuple(at)] else min(5, step[tuple(at)])), 255)
    out[(side < 1.2) & (np.abs(y - 1) < 8)] = (*tone("wood", 1), 255)
    out[(side < 1) & (np.abs(y + 1) < 4)] = (*tone("wood", 3), 255)
    for i in range(4):                              # feelers
        out[7 - i, [14 - i // 2, 17 + i // 2]] = (*tone("wood", 1), 255)
    return out


def make():
    save_sheet("Outdoor/bird", [drawn(f, FEATHERS) for f in BIRD], 4)
    save_sheet("Outdoor/butterfly", [drawn(f, WINGS) for f in BUTTERFLY], 4)
    save("Items/butterfly_1", caught("gold"))
