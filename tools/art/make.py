"""Draws every picture and plays every sound of the game anew: python3 tools/art/make.py [group ...]

The results are part of the repository; run this after changing a script, and look at what came out. It needs Debian's
python3-pil and python3-numpy, and for sounds oggenc from vorbis-tools.
"""
import importlib
import os
import sys
from concurrent.futures import ProcessPoolExecutor

sys.dont_write_bytecode = True              # nothing but sources in this folder
GROUPS = ["music", "ground", "cave", "props", "camping", "shadows", "places", "devices", "buildings", "heroes", "beasts", "critters", "held", "interface", "icons", "emblems", "items", "inventory", "effects", "battle", "blows", "spells", "magic", "field", "animations", "sounds", "deeds", "title", "achievements"]

LAST = {"shadows"}                          # made from pictures of the others


def make(group):
    importlib.import_module(group).make()
    return group


if __name__ == "__main__":
    try:
        import numpy, PIL
    except ImportError:                     # Debian's packages belong to Debian's python, which need not be the first one
        if sys.executable == "/usr/bin/python3":
            sys.exit("Please install python3-pil and python3-numpy.")
        os.execv("/usr/bin/python3", ["/usr/bin/python3", *sys.argv])
    groups = sys.argv[1:] or GROUPS
    unknown = [g for g in groups if g not in GROUPS]
    if unknown:
        sys.exit(f"There is no group {unknown[0]}. There are: {' '.join(GROUPS)}")
    with ProcessPoolExecutor() as pool:
        for is_last in (False, True):
            for group in pool.map(make, [group for group in groups if (group in LAST) == is_last]):
                print(group)
