"""Where timid creatures run: an eye that is turned away from the leader, and a field of tiles around the creature.

Those tiles that the eye sees are the ones to run to. Its view begins with the next tile and reaches five tiles ahead.
"""
import json
from pathlib import Path

CONTENT = Path(__file__).resolve().parents[2] / "content"


def block(x, y):
    """Nine tiles. What the eye does not see of the whole, it need not look for one by one."""
    tiles = [{"name": "Tile", "position": [dx, dy]} for dy in (-1, 0, 1) for dx in (-1, 0, 1)]
    return {"name": "Block", "position": [x - 0.5, y - 0.5], "components": {"BoxCollider": {"enabled": False, "size": [3, 3]}}, "children": tiles}


flight = {"name": "Flight", "children": [
    {"name": "Sweeper", "children": [{"name": "Eye", "position": [0, 3], "components": {"Camera": {"enabled": False, "orthographicSize": 2.25}}}]},
    {"name": "Field", "children": [{"name": "Blocks", "children": [block(x, y) for y in (-3, 0, 3) for x in (-3, 0, 3)]}]}]}

if __name__ == "__main__":
    (CONTENT / "templates/Prefabs/Game/flight.json").write_text(json.dumps(flight) + "\n")
