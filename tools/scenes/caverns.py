"""The caverns in which the story begins: content/scenes/underground_Zezivarod_Caverns_lvl1.json."""
from math import cos, sin

from places import *

WIDTH, HEIGHT, CORNER = 58, 42, (5, -43)

# Rooms and the ways between them, as places on the plan
ROOMS = [(11, 9, 7, 4.6), (29, 11, 10, 6.4), (49, 9, 6, 4.4), (24, 29, 11, 5.6), (8, 27, 5, 4), (46, 29, 8, 5.6)]
WAYS = [[(11, 9), (20, 10), (29, 11)], [(29, 11), (40, 10), (49, 9)], [(29, 11), (27, 20), (24, 29)], [(24, 29), (14, 28), (8, 27)], [(24, 29), (36, 30), (46, 29)]]
# A vault behind a door north of the first room
PASSAGE, VAULT = [(15, y) for y in range(11, 18)], [(x, y) for x in range(13, 18) for y in (18, 19)]
LAKE, POND = [(31, 11, 5.2, 3.2)], [(19, 30, 3.2, 1.9)]


def within(x, y, ovals, rough=0.16):
    """Cave walls are uneven: the radius wavers with the direction."""
    return any(((x - a) / w) ** 2 + ((y - b) / h) ** 2 <= 1 + rough * sin(2.3 * x + 1.1 * y) * cos(1.7 * y - 0.6 * x) for a, b, w, h in ovals)


def near_way(x, y, width):
    for way in WAYS:
        for (ax, ay), (bx, by) in zip(way, way[1:]):
            t = max(0, min(1, ((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2)))
            if (x - ax - t * (bx - ax)) ** 2 + (y - ay - t * (by - ay)) ** 2 <= width ** 2:
                return True
    return False


def plan():
    floor = {(x, y) for x in range(2, WIDTH - 2) for y in range(2, HEIGHT - 4) if within(x, y, ROOMS) or near_way(x, y, 1.5)} | set(PASSAGE + VAULT)
    # Thin rock falls: a face needs two tiles and a rim.
    changed = True
    while changed:
        changed = False
        for x in range(1, WIDTH - 1):
            run = 0
            for y in range(HEIGHT):
                if (x, y) in floor:
                    if 0 < run < 4 and y - run > 0:
                        floor |= {(x, y - 1 - i) for i in range(run)}
                        changed = True
                    run = 0
                else:
                    run += 1
        for y in range(HEIGHT):
            for x in range(1, WIDTH - 1):
                if (x, y) not in floor and (x - 1, y) in floor and ((x + 1, y) in floor or (x + 2, y) in floor):
                    floor.add((x, y))
                    changed = True

    def sign(x, y):
        if (x, y) not in floor:
            return "#"
        if within(x, y, LAKE + POND, 0.1):
            return "~"
        if near_way(x, y, 0.8) and not within(x, y, [(a, b, w + 1.5, h + 1.5) for a, b, w, h in LAKE + POND]):
            return ";"
        if within(x, y, [(46, 29, 5, 3)]):
            return "_"
        return "," if sin(0.9 * x) + cos(1.3 * y + 0.4 * x) > 1.25 else "."
    return ["".join(sign(x, y) for x in range(WIDTH)) for y in range(HEIGHT - 1, -1, -1)]


def at(x, y):
    return x + CORNER[0], y + CORNER[1]


def north_wall(drawn, x, y):
    """The floor tile below the first rock north of a place."""
    while drawn[HEIGHT - 1 - (y + 1)][x] != "#":
        y += 1
    return at(x, y)


def glow(number, x, y, kind=0):
    colors = ["#50d0ff", "#a0ff90"]
    return thing(f"Mushroom {number}", f"Cave/mushroom_glow_{4 * kind}", at(x, y), **light(colors[kind], 0.9, 4))


def caverns():
    drawn = plan()
    things = [
        *(glow(i, *where) for i, where in enumerate([(5, 10), (16, 6), (22, 14, 1), (37, 15), (25, 6, 1), (52, 12), (15, 33, 1), (30, 33), (33, 26, 1), (5, 25), (50, 25)])),
        *(thing(f"Crystal {i}", f"Cave/crystal_{i % 3}", at(x, y), **light("#b080ff", 0.8, 3.5)) for i, (x, y) in enumerate([(46, 11), (51, 7), (53, 10)])),
        *(thing(f"Stalagmite {i}", f"Cave/stalagmite_{i % 4}", at(x, y)) for i, (x, y) in enumerate([(7, 7), (14, 12), (21, 8), (35, 6), (17, 26), (28, 27), (42, 32), (51, 31), (10, 29)])),
        *(thing(f"Rocks {i}", f"Cave/rocks_{i % 4}", at(x, y)) for i, (x, y) in enumerate([(9, 12), (24, 16), (38, 9), (26, 32), (44, 26), (7, 30)])),
        thing("Campfire", "Props/campfire_0", at(13, 9), Animator={"controller": "Animations/engine_hall_fire"}, AudioSource={
            "clip": "ambience/campfire", "loop": True, "playsAtStart": True, "spatialBlend": 1}, **light("#ffb060", 1.2, 6)),
    ]
    things += [container("Chest by the fire", "chest_1", at(9, 11), ["Key/key_1-1/Default", "Food/bread_loaf_1-1/Default/|/3", "Potion/healing_1-1/Default"], gold=12),
               container("Chest in the vault", "chest_iron_1", at(15, 19), ["Weapon/long_sword_1-1/Silver", "Gem/ruby_1-1/Default", "Potion/Random/Default/2", "Armor/Random/Default/2"], gold=40, lock=12)]
    stones = [summoning_stone("Journey's Beginning", at(10, 13), True)]
    solid_things = [(int(t["position"][0]), int(t["position"][1])) for t in things + stones if t["name"].startswith(("Stalagmite", "Campfire", "Crystal", "Journey", "Chest"))]
    gate = north_wall(drawn, 46, 30)
    things.append(door("Vault door", "door_1", at(15, 14), lock=14, key="Key"))
    exits = [way_out("To the vale", "Cave/exit_daylight_0", gate, "outdoor_Zezivarod_Vale", (5, 18), "Outdoor", **light("#cfe8ff", 1.3, 5))]
    creatures = [("cave_rat_1-1/a", at(26, 17)), ("horn_beetle_1-1/a", at(33, 29)), ("cave_bat_1-1/a", at(7, 27)), ("slime_1-1/a", at(50, 8))]
    ground = lambda room: [at(x, y) for x in range(WIDTH) for y in range(HEIGHT) if drawn[HEIGHT - 1 - y][x] in ".,;" and within(x, y, [ROOMS[room]]) and at(x, y) not in solid_things]
    dens = [den("Shore", ["cave_rat_1-1", "slime_1-1"], ground(1)), den("Hall", ["cave_rat_1-1", "horn_beetle_1-1"], ground(3)), den("Roost", ["cave_bat_1-1"], ground(4))]
    return place("The Caverns of Zezivarod", "ZC1", "Underground", grid(drawn, CORNER, fog=True, blocked=solid_things), things, creatures, "under_the_mountain", "#4a4660", exits=exits,
                 dens=dens, stones=stones, combatName="combat_underground")


if __name__ == "__main__":
    print("\n".join(plan()))
    write("underground_Zezivarod_Caverns_lvl1", caverns())
