"""The message log: content/templates/Prefabs/Game/messageQueuer.json.

Each line carries a mark at its foot, where the next one begins. The first line is never shown: it holds the place of the first message.
"""
import json
from pathlib import Path

from interface import *

WIDTH = 600


PLACE = {"anchor": (0, 1), "pivot": (0, 1), "active": False}
NEXT = element("Next", (0, 0), anchor=(0, 0))


def message_log():
    log = scroll_list("Message Log", [], size=(WIDTH + 50, 420))
    lines = log["children"][0]["children"][0]
    lines["components"] = {"Element": {"anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0, 1], "sizeDelta": [0, 0], "anchoredPosition": [8, -4]}}
    lines["children"] = [element("Top", (WIDTH, 0), children=[NEXT], **PLACE)]
    line = label("Line", "", (WIDTH, 0), font_size=22, alignment=(0, 1), **PLACE)
    line["components"] |= {"ContentFitter": {}, "LocalizedUIText": {}}
    line["children"] = [NEXT]
    log["children"].append(line)
    log["components"]["MessageQueuer"] = {"messageHolder": "./Viewport/Content", "messageTemplate": "./Line"}
    return log


if __name__ == "__main__":
    file = Path(__file__).resolve().parents[2] / "content" / "templates" / "Prefabs" / "Game" / "messageQueuer.json"
    file.write_text(json.dumps(message_log(), ensure_ascii=False, indent=1) + "\n")
