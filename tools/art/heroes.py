"""The heroes and the people of the towns."""
import numpy as np
from files import save, save_sheet
from palette import tone
from people import Look, Pose, person, person_sheet
from solid import ball, colours, look
from texture import stamp

PEOPLE = {
    # The leader comes as a young man and as a young woman; both wear the same.
    "Reziri_atlas_1": Look(hair="wood", style="short", shirt="linen", sleeves="linen", trousers="black", boots="clay", belt="copper", cloak="blue"),
    "Reziri_atlas_2": Look(hair="wood", style="tail", shirt="linen", sleeves="linen", trousers="black", boots="clay", belt="copper", cloak="blue", width=0.92),
    # A broad old soldier with a red beard.
    "soldier_1_atlas_1": Look(skin="tan", hair="autumn", style="short", beard="autumn", shirt="green", sleeves="green", trousers="dirt", boots="wood", belt="clay", shoulders="steel", width=1.22, height=0.94),
    # A slight scholar of magic in a long robe.
    "Veriviv_atlas_1": Look(skin="umber", hair="ash", style="long", shirt="violet", skirt="violet", trousers="violet", boots="black", belt="gold", scarf="teal", width=0.88, height=1.0),
    "farmer_1_atlas_1": Look(skin="skin", hair="straw", style="short", shirt="linen", trousers="clay", boots="dirt", belt=None, apron="dirt", hat="straw"),
    "farm_girl_1_atlas_1": Look(skin="skin", hair="straw", style="tail", shirt="red", skirt="clay", trousers="clay", boots="wood", belt=None, apron="linen", width=0.84, height=0.82),
    "villager_1_atlas_1": Look(skin="skin", hair="dirt", style="bun", shirt="teal", skirt="teal", trousers="teal", boots="wood", belt="linen", apron="linen", width=0.94),
    "farm_boy_1_atlas_1": Look(skin="skin", hair="straw", style="short", shirt="gold", trousers="blue", boots="wood", belt="dirt", cloak="red", width=0.82, height=0.8),
    "woodcutter_1_atlas_1": Look(skin="tan", hair="clay", style="bun", shirt="pine", sleeves="leaf", trousers="dirt", boots="wood", belt="wood", shoulders="dirt", width=1.14, height=1.02),
    "well_1_atlas_1": Look(skin="ice", hair="teal", style="long", shirt="teal", skirt="teal", trousers="teal", boots="teal", belt="linen", scarf="ice", width=0.88),
    # The trades of Dizaruz
    "smith_1_atlas_1": Look(skin="tan", hair="black", style="bald", beard="black", shirt="linen", sleeves="tan", trousers="black", boots="black", belt="steel", apron="clay", gloves="dirt", width=1.28, height=0.96),
    "enchanter_1_atlas_1": Look(skin="skin", hair="ice", style="long", beard="ice", shirt="blue", skirt="blue", trousers="blue", boots="gold", belt="gold", scarf="violet", width=0.86, height=1.06),
    "Irikag_1_atlas_1": Look(skin="umber", hair="violet", style="bun", shirt="gold", skirt="wine", trousers="wine", boots="gold", belt="gold", scarf="gold", width=0.98),
    "potter_1_atlas_1": Look(skin="tan", hair="clay", style="tail", shirt="clay", sleeves="linen", trousers="dirt", boots="dirt", belt=None, apron="ash", width=1.0, height=0.94),
    "butcher_1_atlas_1": Look(skin="skin", hair="ash", style="short", beard="ash", shirt="red", sleeves="linen", trousers="dirt", boots="wood", belt=None, apron="linen", width=1.3, height=0.92),
    "mayor_1_atlas_1": Look(skin="skin", hair="linen", style="short", beard="linen", shirt="wine", sleeves="wine", trousers="black", boots="black", belt="gold", scarf="gold", width=1.2, height=0.9),
    "director_1_atlas_1": Look(skin="umber", hair="black", style="long", shirt="black", sleeves="black", trousers="black", boots="black", belt="red", scarf="red", width=0.84, height=1.04),
    "lamplighter_1_atlas_1": Look(skin="tan", hair="straw", style="tail", shirt="gold", sleeves="linen", trousers="ash", boots="wood", belt="wood", hat="straw", width=0.86, height=0.94),
    "guard_1_atlas_1": Look(skin="skin", hair="dirt", style="short", shirt="green", sleeves="steel", trousers="dirt", boots="wood", belt="clay", shoulders="steel", width=1.08),
    # Those who could join
    "Vevura_atlas_1": Look(skin="tan", hair="black", style="tail", shirt="pine", sleeves="leaf", trousers="dirt", boots="clay", belt="wood", cloak="pine", width=0.9),
    "Varur_atlas_1": Look(skin="umber", hair="ash", style="bald", beard="ash", shirt="dirt", sleeves="clay", trousers="dirt", boots="black", belt="steel", shoulders="stonely", width=1.25, height=0.86),
    "Voduraze_atlas_1": Look(skin="wine", hair="violet", style="long", shirt="black", skirt="violet", trousers="black", boots="black", belt="blue", width=0.82),
    "Rezuzov_atlas_1": Look(skin="skin", hair="straw", style="short", shirt="steel", sleeves="blue", trousers="blue", boots="steel", belt="gold", shoulders="gold", width=1.12),
    "Duvivizir_atlas_1": Look(skin="skin", hair="black", style="hood", shirt="wine", sleeves="black", trousers="black", boots="black", belt="red", cloak="black", width=0.92),
    "OldDuvivizir_atlas_1": Look(skin="skin", hair="ash", style="hood", beard="ash", shirt="ash", sleeves="black", trousers="black", boots="black", belt="wine", cloak="wine", width=0.96, height=0.92),
    "Zudero_atlas_1": Look(skin="tan", hair="autumn", style="tail", shirt="copper", sleeves="linen", trousers="wine", boots="wood", belt="gold", scarf="red", width=0.96),
    "Divaza_atlas_1": Look(skin="stonely", hair="linen", style="bun", shirt="linen", skirt="linen", trousers="linen", boots="gold", belt="gold", scarf="blue", width=0.9),
    # Those who wait under the moons, and the one who never slept
    "Renault_1_atlas_1": Look(skin="skin", hair="ash", style="long", beard="linen", shirt="ash", skirt="ash", trousers="ash", boots="wood", belt="linen", cloak="straw", width=0.94),
    "filer_1_atlas_1": Look(skin="stonely", hair="steel", style="bald", shirt="black", sleeves="linen", trousers="black", boots="black", belt="gold", scarf="steel", width=0.8, height=1.04),
    "aunt_suet_1_atlas_1": Look(skin="skin", hair="autumn", style="bun", shirt="red", skirt="red", trousers="red", boots="wood", belt="linen", apron="linen", width=1.3, height=0.9),
    "sleeper_1_atlas_1": Look(skin="tan", hair="blue", style="hood", shirt="blue", skirt="blue", trousers="blue", boots="linen", belt=None, width=0.96),
    # Those who played to box five
    "musician_1_atlas_1": Look(skin="skin", hair="dirt", style="short", shirt="linen", sleeves="black", trousers="black", boots="black", belt="wine", cloak="black", width=0.96),
    # The dead
    "skeleton_1_atlas_1": Look(skin="bone", hair="bone", style="bald", shirt="bone", trousers="bone", boots="bone", belt=None, skull=True, bones=True, width=0.8),
    "zombie_1_atlas_1": Look(skin="green", hair="dirt", style="short", shirt="dirt", sleeves="green", trousers="ash", boots="dirt", belt=None, width=1.04),
    "ghast_1_atlas_1": Look(skin="slime", hair="black", style="hood", shirt="black", sleeves="black", skirt="black", trousers="black", boots="black", belt=None, cloak="black", width=0.94, floats=True),
    "banshee_1_atlas_1": Look(skin="ice", hair="linen", style="long", shirt="ice", skirt="ice", trousers="ice", boots="ice", belt=None, width=0.84, floats=True),
    "crypt_knight_1_atlas_1": Look(skin="bone", hair="black", style="bald", shirt="steel", sleeves="steel", trousers="steel", boots="steel", belt="wine", shoulders="steel", gloves="steel", cloak="wine", helmet="steel", skull=True, width=1.1),
}

# They have nothing to say, so nobody sees their faces.
UNDEAD = {"skeleton_1_atlas_1", "zombie_1_atlas_1", "ghast_1_atlas_1", "banshee_1_atlas_1", "crypt_knight_1_atlas_1"}

IRIS = {        # others have blue eyes
    "Veriviv_atlas_1": "gold", "Vevura_atlas_1": "green", "Varur_atlas_1": "dirt", "Voduraze_atlas_1": "violet", "Duvivizir_atlas_1": "red",
    "OldDuvivizir_atlas_1": "red", "Zudero_atlas_1": "gold", "Divaza_atlas_1": "teal", "soldier_1_atlas_1": "green", "farmer_1_atlas_1": "dirt",
    "villager_1_atlas_1": "teal", "woodcutter_1_atlas_1": "dirt", "well_1_atlas_1": "teal", "smith_1_atlas_1": "dirt", "Irikag_1_atlas_1": "violet",
    "potter_1_atlas_1": "dirt", "director_1_atlas_1": "red", "lamplighter_1_atlas_1": "gold", "filer_1_atlas_1": "ash", "aunt_suet_1_atlas_1": "green",
    "musician_1_atlas_1": "dirt",
}


EYE = (" kkkkk ", "kwwiikk", "kwwiik ", " wwwii ")
FAR_EYE = (" kkkk", "kwiik", " wiik", " wii ")


def portrait(look_, size=64, scale=3.7, heading=24, iris="blue"):
    """Head and shoulders, with a face that the small figures have no room for."""
    parts, marks = person(look_, Pose(hips=(0, 0, 7.5), left_hand=(5.4, 0.4, 7.6), right_hand=(-5.4, 0.4, 7.6)))
    head = marks["head"]
    scale = scale * (0.84 if look_.hat else 1)
    strands = lambda x, y, z: 0.11 * np.sin(np.arctan2(x, y + 0.3) * 15 + 2.2 * z) + 0.05 * np.sin(x * 31 + z * 7)
    for part in parts:
        if part.ramp in (look_.hair, look_.beard) and part.group in ("hair", "beard", "fringe", "lock"):
            part.paint = strands
    face = lambda x, y, z: head + np.array([x, y, z])
    parts += [ball(face(0, 4.75, -1.05), (0.62, 0.75, 0.62), look_.skin, group="nose", bias=0.02), ball(face(0, 4.4, -0.2), (0.45, 0.55, 1.2), look_.skin, group="nose", bias=0.04)]
    parts += [ball(face(5.0 * s, 0.4, -0.9), (0.8, 1.3, 1.5), look_.skin, group="ear%d" % s, bias=-0.05) for s in (1, -1) if look_.style not in ("long", "hood")]
    big = [p.placed(np.eye(3) * scale, np.zeros(3)) for p in parts]
    centre = head * scale
    pitch = 14
    across = centre[0] * np.cos(np.radians(heading)) + centre[1] * np.sin(np.radians(heading))
    up = centre[2] * np.cos(np.radians(pitch)) - (centre[1] * np.cos(np.radians(heading))) * np.sin(np.radians(pitch))
    seen = look(big, size, size, (size / 2 - across - 1, size * 0.60 - up), heading=heading, pitch=pitch, shade=(0.22, 0.60))
    image = colours(seen, folds=5.0)
    ink = lambda ramp, step: (*tone(ramp, step), 255)
    for point, sign in ((face(2.05, 4.3, -0.35), 1), (face(-2.05, 4.3, -0.35), -1)):
        column, row, _ = seen.project(point * scale)
        shape = FAR_EYE if sign == 1 else EYE
        legend = {"k": ink(look_.skin, 0), "w": ink("bone", 5), "i": ink(iris, 3)}
        x, y = int(column) - len(shape[0]) // 2, int(row) - 2
        stamp(image, shape, x, y, legend, wrap=False)
        brow = ink(look_.hair, 1) if look_.hair != "ash" else ink("ash", 3)
        for k in range(len(shape[0]) + 1 - (sign == 1)):
            image[y - 3 + (k == 0) * (sign < 0) + (k > 4) * (sign > 0), x + k] = brow
    column, row, _ = seen.project(face(0, 4.3, -2.45) * scale)
    if not look_.beard:
        x, y = int(column) - 3, int(row)
        image[y, x:x + 5] = ink(look_.skin, 1)
        image[y - 1, x + 5] = ink(look_.skin, 1)
        image[y + 1, x + 1:x + 4] = ink(look_.skin, 3)
    return image


def make():
    for name, look_ in PEOPLE.items():
        if name not in UNDEAD:
            save("Portraits/" + name.replace("_atlas_1", "").replace("_atlas", ""), portrait(look_, iris=IRIS.get(name, "blue")))

    for name, look_ in PEOPLE.items():
        save_sheet("Characters/" + name, person_sheet(look_), 16)
