"""The vale before the caverns: content/scenes/outdoor_Zezivarod_Vale.json."""
import random

from places import *

CORNER = (0, 0)
PLAN = [
    "##################################################",
    "##################################################",
    "##################################################",
    "##################################################",
    '################""""##############################',
    '##############""""""""############""""""##########',
    '############""""""""""""########""""""""""""""####',
    '###########""""""""""""""""""""""""""""""""""""###',
    '##########""""""""""""""""""""""""""""""""""""""##',
    '####::####""""""""""""""""""""~~~~~~""""""""""""##',
    '###"::""""""""""""""""""""""~~~~~~~~~~""""""""""##',
    '##"":::""""""""""""""""""""~~~~~~~~~~~~"""""""""##',
    '##""":::"""""""""""""""""""~~~~~~~~~~~~"""""""""##',
    '##"""":::""""""""""""""""""""~~~~~~~~~""""""""""##',
    '##""""":::::"""""""""""""""""""~~~~~""""""""""""##',
    '##"""""""":::::::""""""""""""""""""""""""""""""""#',
    '##"""""""""""":::::::::"""""""""""""""""""""""""##',
    '##"""""""""""""""""":::::::"""""""""""""""""""""##',
    '##"""""""""""""""""""""":::::::::::::::""""""""""#',
    '##""""""""""""""""""""""""""":::::::::::::::::""##',
    '##""""""""""""""""""""""""""""""""::"""""::::::::#',
    '##""""""""""""""""""""""""""""""""::"""""""""":::#',
    '##""""""""""""""""""""""""""""""""::"""""""""""""#',
    '##""""""""""""""""""""""""""""""""::""""""""""""##',
    '##""""""""""""""""""""""""""""""""""""""""""""""##',
    '##"""""""""""""""""""""""""""""""""""""""""""""###',
    '###""""""""""""""""""""""""""""""""""""""""""""###',
    '####"""""""""""""""""""""""""""""""""""""""""#####',
    "##################################################",
    "##################################################",
]


def sign(x, y):
    return PLAN[len(PLAN) - 1 - y][x]


def tree(number, kind, at):
    crown = thing("Crown", f"Outdoor/tree_{kind}_crown", (0, 0), order=60 - round(at[1] * 100) + 90)
    return thing(f"Tree {number}", f"Outdoor/tree_{kind}_trunk", at, children=[crown])


def life():
    """Travellers on the road, birds over the trees, butterflies in the grass."""
    road = [(6, 19), (10, 15), (16, 14), (22, 12), (27, 11), (38, 10), (47, 9)]
    meadow = {"BoxCollider": {"size": [40, 14]}}
    spawner = lambda kinds, **more: {"DirectionalSpawner": {"objectsToSpawn": [f"template:Prefabs/{kind}" for kind in kinds], **more}}
    butterflies = [f"Critters/butterfly_{i}-1" for i in (1, 2, 3)]
    return [
        {"name": "Road", "children": [{"name": str(i), "position": [*at, -1]} for i, at in enumerate(road)]},
        {"name": "Travellers", "components": spawner(["Townsfolk/wanderer_1-1"], isWanderer=True, spawnOneAtATime=True, wandererMax=3, spawnIntervalConst=45,
                                                     spawnPositionsFromList=True, spawnPositions=["/Things/Road/0"], spawnDuringNight=False)},
        {"name": "Birds", "position": [2, 14], "layer": "Ignore Raycast", "components": {"BoxCollider": {"size": [2, 20]}, **spawner(
            ["Critters/bird_1-1"], areaSpawn=True, myBounds=".", xDest=[24, 30], yDest=[-8, 8], randomMin=4, randomMax=6, spawnDuringNight=False)}},
        {"name": "Butterflies", "position": [24, 10], "layer": "Ignore Raycast", "components": {**meadow, **spawner(
            butterflies, areaSpawn=True, myBounds=".", randomMin=1, randomMax=2, renderLayer="Characters", renderNum=300, startAtZero=True, spawnDuringNight=False)}},
    ]


def vale():
    chance = random.Random(7)
    grass = [(x, y) for y in range(len(PLAN)) for x in range(len(PLAN[0])) if sign(x, y) == '"']
    house, well = (30, 6), (37, 7)
    yard = {(x, y) for x in range(house[0] - 4, house[0] + 9) for y in range(house[1] - 4, house[1] + 6)}
    free = lambda x, y, reach: all((x + dx, y + dy) in grass and (x + dx, y + dy) not in yard for dx in range(-reach, reach + 1) for dy in range(-reach, reach + 1))
    trees = []
    for spot in chance.sample(grass, len(grass)):
        if free(*spot, 1) and all(abs(spot[0] - x) + abs(spot[1] - y) > 4 for x, y in trees) and len(trees) < 26:
            trees.append(spot)
    kinds = ["oak", "birch", "pine", "autumn", "oak", "pine"]
    flowers = {spot: chance.randrange(8) for spot in grass if chance.random() < 0.09 and spot not in trees}
    bushes = [spot for spot in chance.sample(grass, 60) if free(*spot, 0) and spot not in trees][:14]
    things = [
        *(tree(i, kinds[i % len(kinds)], spot) for i, spot in enumerate(trees)),
        *(thing(f"Bush {i}", f"Outdoor/bush_{i % 4}", spot) for i, spot in enumerate(bushes)),
        thing("House", "Outdoor/house_1", house), thing("Well", "Outdoor/well", well), thing("Haystack", "Outdoor/haystack", (26, 5)),
        thing("Signpost", "Outdoor/signpost", (14, 16)),
    ]
    stands = set(trees) | {(house[0] + x, house[1] + y) for x in (-1, 0, 1) for y in (0, 1, 2)} | {well, (26, 5), (14, 16), (19, 17)}
    back = way_out("To the caverns", "Cave/exit_0", (4, 20), "underground_Zezivarod_Caverns_lvl1", (51, -11), "Underground", "In")
    ground = grid(PLAN, CORNER, "lake", '"', flowers, blocked=stands)
    farmer = {"name": "farmer_1-1", "template": "Prefabs/Townsfolk/farmer_1-1", "position": [35, 6, -1], "components": {"EntityController": {"dailyBehaviors": True, "workLoops": 8}}}
    door = (30, 5)
    his_day = day("Day of farmer_1-1", (0, door, "indoors"), (10, door, "indoors", "exitDoor"), (11, (32, 4), "performIdle"), (12, (36, 7), "performIdle"),
                  (14, (25, 4), "performWork"), (20, (32, 4), "performIdle"), (22, (24, 10), "performWork"), (27, (36, 7), "performIdle"), (29, (32, 4), "performIdle"),
                  (32, door, "enterDoor"), (33, door, "indoors"))
    things += life()
    return place("The Vale", "ZV1", "Outdoor", ground, things, [], "road_through_the_fields", "#d8d4cc", townsfolk=[farmer], exits=[back], paths=[his_day],
                 stones=[summoning_stone("The Vale", (19, 17))])


if __name__ == "__main__":
    write("outdoor_Zezivarod_Vale", vale())
