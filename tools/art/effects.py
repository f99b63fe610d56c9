"""What works on somebody for a time: flames, frost and poison around a figure, their sounds, and the small signs over its head.

A sign is drawn on 8 × 8 dots of four pixels each, because over heads it is shown at a quarter of its size.
"""
import json
import numpy as np
from files import CONTENT, save, save_sheet
from palette import HIGH, LIGHT, LINE, RAMPS, SHINE, tone
from props import flame
from sounds import bells, coins, crackle, grains, knock, metal, swish, thud
from synth import add, fading, filtered, mixed, noise as hiss, tone as ring, write
from texture import noise, paint

SIGNS = {
    "blade":  ["....++", "...+++", "#.+++.", "###+..", ".###..", "#.#..."],
    "shield": ["++++##", "+++###", "+++###", "++####", ".+###.", "..##.."],
    "drop":   ["..+...", "..+#..", ".++##.", "++####", "+#####", ".####."],
    "flame":  ["..#...", "..##..", ".###.#", "##+###", "#+++##", ".#+##."],
    "star":   ["..++..", "..++..", "++++##", "++++##", "..##..", "..##.."],
    "bolt":   ["...++.", "..++..", ".++++#", "...##.", "..##..", ".##..."],
    "flake":  ["+.++.#", ".++++.", "++++##", "++++##", ".+###.", "+.##.#"],
    "heart":  ["++..##", "++++##", "++++##", ".+###.", ".+##..", "..#..."],
    "wing":   ["....++", "..++++", ".+++##", "+++###", "++##..", "##...."],
    "eye":    [".++++.", "++..++", "+.##.+", "#.##.#", "##..##", ".####."],
    "arm":    [".++...", ".++...", ".+++..", ".++++#", ".++###", ".####."],
    "book":   ["++..##", "+++###", "+++###", "+++###", "+++###", ".+..#."],
    "coin":   [".+++#.", "++..##", "+.++.#", "+.+#.#", "##..##", ".###.."],
    "skull":  [".+++#.", "++++##", "+.++.#", "++++##", ".+##..", ".+.#.."],
    "flask":  ["..++..", "..++..", ".++++.", ".++##.", "++####", "+#####"],
}

# The bonuses that can work on a figure by themselves, each with its sign.
BONUSES = {
    **{"mod" + name: sign for name, sign in {
        "STR": ("arm", "copper"), "AGI": ("wing", "green"), "MND": ("book", "blue"), "SPI": ("star", "violet"), "RES": ("heart", "clay"), "SPD": ("wing", "gold"),
        "MaxHP": ("heart", "red"), "HitPoints": ("heart", "red"), "HealthRegen": ("heart", "green"), "LifeSteal": ("drop", "red"),
        "MaxMP": ("drop", "blue"), "ManaPoints": ("drop", "blue"), "ManaRegen": ("drop", "teal"), "ManaSteal": ("drop", "violet"), "ManaShield": ("shield", "blue"),
        "Willpower": ("eye", "violet"), "Reflex": ("wing", "blue"), "Initiative": ("wing", "gold"), "MovementRate": ("wing", "leaf"),
        "Flanking": ("blade", "wine"), "Backstab": ("blade", "red"), "Parry": ("blade", "gold"), "VoidMark": ("skull", "violet"),
        "CriticalRate": ("blade", "fire"), "CriticalMultiplier": ("blade", "fire"), "ToHit": ("eye", "gold"), "Dodge": ("wing", "ash"),
        "Defense": ("shield", "steel"), "ArmorRating": ("shield", "steel"), "Range": ("eye", "leaf"), "SpellRange": ("eye", "blue"),
        "FindGold": ("coin", "gold"), "FindGems": ("coin", "ice"), "LearnChance": ("book", "gold"), "Stealth": ("eye", "black"), "DigChance": ("coin", "dirt"), "ItemMultiplier": ("flask", "slime"),
    }.items()},
    **{"mod" + school + "Magic": ("star", ramp) for school, ramp in {
        "Destruction": "fire", "Binding": "leaf", "Protection": "blue", "Summoning": "violet", "Travelling": "teal", "Transmutation": "copper", "Transference": "wine"}.items()},
    **{"modResist" + what: ("shield", ramp) for what, ramp in {
        "Slashing": "steel", "Piercing": "steel", "Blunt": "steel", "Physical": "steel", "PhysicalDamage": "steel", "AllWeaponDamage": "steel",
        "Staff": "wood", "Sword": "steel", "Axe": "steel", "Bow": "wood", "Club": "wood", "Hammer": "steel", "Reach": "wood",
        "Fear": "black", "Mind": "violet", "Magic": "violet", "Earth": "dirt", "Fire": "fire", "Ice": "ice", "Shock": "gold", "Acid": "slime", "Poison": "green",
        "Holy": "linen", "Evil": "wine", "Alteration": "copper", "AllElements": "teal"}.items()},
    **{"mod" + what + "Damage": sign for what, sign in {
        "Fire": ("flame", "fire"), "Ice": ("flake", "ice"), "Shock": ("bolt", "gold"), "Acid": ("drop", "slime"), "Earth": ("skull", "dirt"), "Poison": ("drop", "green"),
        "Holy": ("star", "linen"), "Magic": ("star", "violet")}.items()},
}

# What a blow leaves behind.
AFFLICTIONS = {
    "debuff_bleed": ("drop", "red"), "debuff_mana_bleed": ("drop", "violet"), "debuff_stun": ("star", "gold"), "debuff_diminish": ("blade", "wine"),
    "debuff_fear": ("skull", "wine"), "debuff_void_mark": ("skull", "violet"),
}

# What abilities and spells lay on somebody, in the colours of the signs above.
STATES = {
    "buff_fireRes": ("shield", "fire"), "buff_iceRes": ("shield", "ice"), "buff_shockRes": ("shield", "gold"), "buff_earthRes": ("shield", "dirt"), "buff_acidRes": ("shield", "slime"),
    "buff_poisonRes": ("shield", "green"), "buff_alterRes": ("shield", "copper"), "debuff_allRes": ("shield", "teal"), "buff_toHit": BONUSES["modToHit"],
    "buff_damage": ("blade", "gold"), "buff_critical": ("blade", "fire"), "buff_armor": ("shield", "gold"), "buff_defense": ("shield", "gold"), "buff_speed": ("wing", "gold"),
    "debuff_defense": ("shield", "wine"), "debuff_resist_physical": ("shield", "wine"), "debuff_speed": ("wing", "ash"), "debuff_dodge": ("wing", "ash"),
    "debuff_reflex": ("wing", "blue"), "debuff_willpower": ("eye", "violet"), "debuff_mind": ("eye", "violet"), "debuff_mark": ("eye", "gold"),
    "debuff_blind": ("eye", "black"), "debuff_silenced": ("star", "wine"), "debuff_planemire": ("skull", "dirt"), "debuff_wander_wall": ("star", "teal"),
    "debuff_ripple": ("star", "violet"),
}

# What a good rest leaves behind.
RESTS = {"buff_inn": ("heart", "clay"), "buff_music": ("star", "blue")}

# On the character sheet: where a bonus comes from.
SOURCES = {
    "UI_buff_effect": ("star", "gold"), "UI_debuff_effect": ("skull", "wine"), "UI_buff_spell": ("star", "blue"), "UI_debuff_spell": ("star", "wine"),
    "UI_buff_weapon": ("blade", "steel"), "UI_buff_weapon_enchanted": ("blade", "gold"), "UI_buff_armor": ("shield", "steel"), "UI_buff_armor_enchanted": ("shield", "gold"),
    "UI_buff_item": ("coin", "steel"), "UI_buff_item_enchanted": ("coin", "gold"),
}


def sign(shape, ramp):
    dots = np.full((8, 8), -1)
    for y, line in enumerate(SIGNS[shape]):
        for x, dot in enumerate(line):
            dots[y + 1, x + 1] = {".": -1, "#": HIGH, "+": LIGHT}[dot]
    shown = dots >= 0
    around = np.zeros_like(shown)
    for axis in (0, 1):
        for step in (1, -1):
            around |= np.roll(shown, step, axis)
    return paint(np.kron(np.where(~shown & around, LINE, dots), np.ones((4, 4), int)), ramp)


def motes(ramp, shape, frame, frames=8):
    """Small things that rise around a figure and fade."""
    picture = np.zeros((32, 32, 4), np.uint8)
    for k in range(7):
        life = (frame / frames + k / 7) % 1
        x, y = int(16 + 9 * np.sin(k * 2.4) + 2 * np.sin(life * 6 + k)), int(28 - life * 22)
        size = shape[int(life * len(shape))]
        for dy, dx in size:
            if 0 <= y + dy < 32 and 0 <= x + dx < 32:
                picture[y + dy, x + dx] = (*tone(ramp, SHINE if dy + dx <= 0 else HIGH), 235 if life < 0.7 else 140)
    return picture


BUBBLES = [[(0, 0)], [(0, 0), (0, 1), (1, 0), (1, 1)], [(-1, 0), (0, -1), (0, 1), (1, 0)], [(-1, -1), (-1, 1), (1, -1), (1, 1)]]
FLAKES = [[(0, 0)], [(-1, 0), (0, -1), (0, 0), (0, 1), (1, 0)], [(-1, 0), (0, -1), (0, 0), (0, 1), (1, 0)], [(0, 0)]]


def recoloured(picture, old, new):
    out = picture.copy()
    for a, b in zip(RAMPS[old], RAMPS[new]):
        out[(picture[..., :3] == a).all(axis=2), :3] = b
    return out


def ice_shell(high=42):
    """A block of ice in which what is frozen can still be seen: edged, with frost on top and splinters at its foot."""
    y, x = np.mgrid[0:48, 0:32] + 0.5
    top, foot = 44 - high, 44
    corners = [(9, top), (22, top + 1), (28, top + 7), (30, foot - 5), (25, foot), (7, foot), (2, foot - 6), (4, top + 6)]
    inside = np.ones((48, 32), bool)
    for (ax, ay), (bx, by) in zip(corners, corners[1:] + corners[:1]):
        inside &= (bx - ax) * (y - ay) - (by - ay) * (x - ax) >= 0
    front = inside & (y > top + 7 - np.clip(x - 22, 0, 9) * 0.3)                # above lies the upper face
    glint = (np.abs((x + y * 0.8) % 23 - 6) < 2.2) | (np.abs((x + y * 0.8) % 23 - 11) < 0.7)
    picture = paint(np.where(inside, np.where(front, np.where(glint, 5, np.where(x > 23, 2, 3)), 6), -1), "ice")
    picture[inside, 3] = np.where(front, np.where(glint, 150, 105), 165)[inside]
    edge = inside & ~(np.roll(inside, 1, 0) & np.roll(inside, -1, 0) & np.roll(inside, 1, 1) & np.roll(inside, -1, 1))
    picture[edge] = (*tone("ice", 2), 255)
    ridge = inside & ~edge & ((np.roll(front, 1, 0) != front) & front | (np.abs(x - 23) < 0.6) & front)
    picture[ridge] = (*tone("ice", 6), 140)
    for left, tall in ((1, 5), (4, 3), (26, 4), (29, 6)):                       # splinters
        for k in range(tall):
            picture[foot + 1 - k, left:left + max(1, 2 - k // 2)] = (*tone("ice", 5 if k else 4), 255)
    return picture


def wander_wall(frame, frames=8):
    """A curtain of light on the tile that somebody has left."""
    y, x = np.mgrid[0:32, 0:32] + 0.5
    wave = np.sin(x * 0.55 + frame * 2 * np.pi / frames) + np.sin(x * 0.23 - frame * 2 * np.pi / frames)
    top = 7 + 2.4 * wave
    steps = np.where(y > top, np.clip(5 - (y - top) / 6, 1, 6).astype(int), -1)
    picture = paint(np.where((x > 1) & (x < 31), steps, -1), "violet")
    picture[..., 3] = np.where(picture[..., 3] > 0, np.clip(230 - (y - top) * 5, 60, 230), 0)
    return picture


# Somebody who burns: low flames at the feet, higher ones on both sides, so that it is still seen who it is, and be it a dog.
ABLAZE = ((-12, 3, 13, 2.6), (11.5, 3, 12, 2.6), (-8.5, 0, 6.2, 2.5), (8.5, 0, 5.2, 2.5), (-4.6, -0.5, 4.6, 2.5), (4.4, -0.5, 4, 2.5), (0, -1, 3.6, 2.7))


def floor_light():
    """What a fire throws on the floor, in steps: white, to be coloured and added to what lies there."""
    y, x = np.mgrid[0:48, 0:80]
    lit = 1 - np.hypot((x - 39.5) / 39, (y - 23.5) / 23) + 0.08 * (noise(128, 16, 9, 2)[:48, :80] - 0.5)
    picture = np.full((48, 80, 4), 255, np.uint8)
    picture[..., 3] = np.where(lit > 0, np.ceil(lit * 6) * 40, 0)
    return picture


def burst():
    """Rays around a hero who has learned much, long and short in turn."""
    y, x = np.mgrid[0:64, 0:64] - 31.5
    far, turn = np.hypot(x, y), np.arctan2(y, x) * 8 / np.pi
    beside = np.abs(turn - np.round(turn)) * far * np.pi / 8
    reach = np.where(np.round(turn).astype(int) % 2 == 0, 31, 22)
    width = 4.5 * (1 - far / reach)
    steps = np.where((far > 7) & (beside < width), np.where(beside < width * 0.4, SHINE, HIGH), -1)
    picture = paint(steps, "gold")
    picture[..., 3] = np.where(steps >= 0, np.where(far / reach > 0.7, 120, 220), 0)
    return picture


# What each kind of damage sounds like, in the order of the kinds: the bank is sorted by name.
HITS = {
    "none": lambda: swish(200, 300, 1500, 0.15),
    "magic": lambda: mixed(0.8, *[(0.03 * k, 0.6, fading(ring(p, 0.6, (1, 0.3), glide=p * 0.6), 0.004, 0.08)) for k, p in enumerate((880, 1175, 1568))]),
    "earth": lambda: mixed(0.7, (0, 1, thud(201, 55, 0.05, 500)), (0.02, 0.7, grains(202, 90, 300, 2600, 0.5, 0.12))),
    "fire": lambda: mixed(0.8, (0, 1, fading(filtered(hiss(0.7, 203), 80, 1800), 0.015, 0.09)), (0, 0.5, crackle(0.6, 204))),
    "ice": lambda: mixed(0.7, *[(0.025 * k, 0.6, metal(p, k, 0.5, 0.05, (1, 1.6, 2.4), 0.5)) for k, p in enumerate((3300, 2500, 3900))]),
    "shock": lambda: mixed(0.5, *[(0.045 * k, 1 - 0.15 * k, fading(filtered(hiss(0.1, 205 + k), 1800, 9000) * np.sign(ring(110 + 30 * k, 0.1)), 0.0005, 0.018)) for k in range(5)]),
    "poison": lambda: mixed(0.7, *[(0.08 * k, 0.7, fading(ring(p, 0.12, (1, 0.4), glide=p * 1.7), 0.01, 0.03)) for k, p in enumerate((190, 260, 170, 310, 230))]),
    "holy": lambda: bells([1047, 1319, 1568], 0.05, 0.2, 0.8, 0.3),
    "generic": lambda: thud(210, 90, 0.03, 900),
    "acid": lambda: mixed(0.8, (0, 0.8, fading(filtered(hiss(0.7, 211), 2500, 9000), 0.02, 0.14)), (0.03, 0.4, fading(ring(240, 0.3, glide=420), 0.02, 0.05))),
    "piercing": lambda: mixed(0.3, (0, 0.5, swish(212, 2000, 9000, 0.07, 0.7)), (0.05, 1, thud(213, 150, 0.016, 1800))),
    "slashing": lambda: mixed(0.4, (0, 0.7, swish(214, 1400, 8000, 0.15, 0.5)), (0.08, 0.9, fading(filtered(hiss(0.2, 215), 200, 2400), 0.001, 0.03))),
    "blunt": lambda: add(thud(216, 80, 0.034, 900), 0.25 * thud(217, 190, 0.01, 2400)),
    "void": lambda: fading(ring(70, 1.0, (1, 0.6, 0.4, 0.3), glide=38) + 0.4 * filtered(hiss(1.0, 218), 60, 500), 0.12, 0.2),
}

# The ice bank: a hit, a crack, and the shell that falls apart.
ICE = {
    "ice_2": lambda: mixed(0.4, (0, 1, knock(220, 1700, 0.01)), (0.02, 0.5, metal(2900, 2, 0.3, 0.03))),
    "ice_3": lambda: mixed(1.1, (0, 1, knock(221, 900, 0.015)), (0.02, 0.6, grains(222, 110, 1800, 8000, 0.8, 0.16)), (0.05, 0.4, coins(223, 9, 0.5))),
}


def template(path, content):
    file = CONTENT / "templates" / "Prefabs" / (path + ".json")
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text(json.dumps({"name": path.rsplit("/", 1)[1], **content}, indent=1) + "\n")


DUG = {"grass": "earth", "dirt": "cave", "grit": "scree", "wood": "wood", "stone": "rock"}


def dig_spots():
    """What stays where somebody has dug: a hole, and beside it what came out."""
    y, x = np.mgrid[0:32, 0:32] + 0.5
    uneven = noise(32, 4, 77) * 3
    hole, heap = np.hypot((x - 13) / 1.3, y - 20) + uneven, np.hypot((x - 23) / 1.1, (y - 17) / 0.9) + uneven
    for ground, ramp in DUG.items():
        steps = np.select([heap < 3, heap < 5.5, heap < 6.6, hole < 5, hole < 7, hole < 8], [5, 4, 1, 0, 1, 3], -1)
        save(f"Effects/dig_spot_{ground}", paint(steps, ramp))
        template(f"Effects/dig_spot_{ground}_1-1", {"components": {"SpriteRenderer": {"sprite": f"Effects/dig_spot_{ground}", "sortingLayer": "Default", "sortingOrder": 60},
                                                                   "FadeToNothing": {"fadeSpeed": 0.05, "destroyOnFade": True}}})


def make():
    dig_spots()
    burning = [flame(32, 32, (16, 0), f, tongues=ABLAZE) for f in range(8)]
    save_sheet("Effects/on_fire_1", burning)
    save_sheet("Effects/mana_fire_1", [recoloured(f, "fire", "violet") for f in burning])
    save_sheet("Effects/chilled_1", [motes("ice", FLAKES, f) for f in range(8)])
    save_sheet("Effects/poisoned_1", [motes("slime", BUBBLES, f) for f in range(8)])
    save("Effects/ice_shell_1", ice_shell(), pivot=(16, 18))
    save("Effects/ice_lump_1", ice_shell(28), pivot=(16, 18))
    save("Effects/floor_light", floor_light())
    save("Effects/lvl_up_1", burst())
    template("Effects/lvl_up_1-1", {"scale": [0.25, 0.25], "components": {
        "SpriteRenderer": {"sprite": "Effects/lvl_up_1", "sortingLayer": "Furniture", "sortingOrder": 10000}, "LevelUpEffect": {"endScale": 2.5, "scaleSpeed": 3},
        "PointLight": {"color": "#ffe090", "intensity": 1.2, "range": 4}}})
    save_sheet("Spells/wander_wall_1", [wander_wall(f) for f in range(8)])
    for number, (name, sound) in enumerate(HITS.items()):
        write(f"elementalHits1/{number:02}_{name}", sound(), 0.75)
    for name, sound in ICE.items():
        write("iceHitSound/" + name, sound(), 0.35 if name == "ice_2" else 0.7)

    kinds = sorted({*BONUSES.values(), *AFFLICTIONS.values(), *SOURCES.values()})
    save_sheet("Effects/signs", [sign(*kind) for kind in kinds])
    picture = lambda kind: f"Effects/signs_{kinds.index(kind)}"
    template("Effects/Buffs/buff_null_1-1", {"components": {"SpriteRenderer": {"sortingLayer": "Characters"}}})
    for name, kind in {**BONUSES, **AFFLICTIONS, **STATES, **RESTS}.items():
        template(f"Effects/Buffs/{name}_1-1", {"components": {"SpriteRenderer": {"sprite": picture(kind), "sortingLayer": "Characters"}}})
    for name, kind in {**SOURCES, **{"UI_" + name: kind for name, kind in RESTS.items()}}.items():
        # The sheet makes it sixteen times as large: then each dot is two or three whole pixels of the screen.
        template(f"Effects/Buffs/{name}_1-1", {"components": {"Element": {"sizeDelta": [1.5, 1.5]}, "Image": {"sprite": picture(kind)}, "TooltipController": {}}})
