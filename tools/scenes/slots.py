"""Places for items, wherever they are shown: a frame that tells what the item is made of, its picture, and a mark of its quality."""
from interface import *

MATERIALS = 22
FIELDS = {
    "blankSlot": "Interface/empty",
    "itemMaterialFrames": [f"Interface/frame_{i}" for i in range(MATERIALS)],
    "itemEnchantedMaterialFrames": [f"Interface/frame_enchanted_{i}" for i in range(MATERIALS)],
    "uniqueFrames": [f"Interface/quality_{i}" for i in range(5)],
}


def item_slot(name, at, size=72, click=(), **place):
    """The picture has the name by which the game knows the slot."""
    inside = size * 8 // 9
    return element("Frame " + name, (size, size), at, components=picture("frame_9", (4, 4)), **place, children=[
        element(name, (inside, inside), components={"Image": {"sprite": "Interface/empty"}, "Button": {"onClick": list(click)}}),
        element("Quality", (size, size), active=False, components={"Image": {"isTarget": False}})])
