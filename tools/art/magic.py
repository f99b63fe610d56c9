"""What spells and abilities leave on the field: pictures that lie, stand or float, made from the signs of the emblems."""
import numpy as np
import emblems
from effects import template
from animations import clip, write
from files import save_sheet
from palette import tone
from props import shot
from solid import ball, block, cone, limb

SIZE = {"small": 32, "tall": 64, "wide": 96}


FRAMES = 8

# What lies on the ground, seen at an angle as the ground is
LYING = {"ward_arcane_undertow", "ward_arcane_eddy_1", "ward_arcane_eddy_2", "ward_defensive", "ward_holy", "ward_poison", "seismic_rift", "crevice", "rift", "rift_pulse",
         "web", "shadow_tide", "nova", "mire", "ripple_pulse"}
TURNING = {"ward_arcane_undertow", "ward_arcane_eddy_1", "ward_arcane_eddy_2", "mire", "leech", "halo", "nova", "blink"}
BURNING = {"fire_wave", "vent", "flame", "mana_flame", "embrace"}


def at(size, sign, part=0.0, name=""):
    """A sign, drawn as finely on a larger picture. `part` of its round has passed: it turns, flickers or glows."""
    kept = emblems.X, emblems.Y, emblems.FAR, emblems.WAY
    y, x = (np.mgrid[0:size, 0:size] - (size - 1) / 2) * 31 / size
    around = 2 * np.pi * part
    if name in LYING:
        y = y / 0.6
    if name in BURNING:
        x = x + 1.3 * np.sin(around + y * 0.35) * np.clip((10 - y) / 20, 0, 1)
    if name in TURNING:
        x, y = x * np.cos(around) - y * np.sin(around), x * np.sin(around) + y * np.cos(around)
    emblems.X, emblems.Y = x, y
    emblems.FAR, emblems.WAY = np.hypot(emblems.X, emblems.Y), np.arctan2(-emblems.Y, emblems.X)
    try:
        return sign() * (1 + 0.14 * np.sin(around) * (name not in TURNING))
    finally:
        emblems.X, emblems.Y, emblems.FAR, emblems.WAY = kept


def shining(sign, ramp, strength=1.0):
    """Without an edge: light has none."""
    picture = np.zeros((*sign.shape, 4), np.uint8)
    for least, step, alpha in ((0.12, 3, 70), (0.35, 4, 130), (0.7, 5, 190), (1.05, 6, 235)):
        picture[sign >= least] = (*tone(ramp, step), int(alpha * strength))
    return picture


def minister(part):
    """A tall robe without a face, between two spread wings, above the ground."""
    lift = 9 + 1.2 * np.sin(2 * np.pi * part)
    bodies = [cone((0, 0, lift), (0, 0, lift + 24), 8.5, 3.6, "linen", flat=0.7, group="robe", paint=lambda x, y, z: 0.1 * np.sin(np.arctan2(x, y) * 11)), ball((0, 0, lift + 24), (4.6, 3.4, 3.0), "linen", group="shoulders"),
              ball((0, 0.6, lift + 29.5), (3.8, 3.6, 4.4), "linen", group="hood", bias=0.06), ball((0, 2.6, lift + 29.0), (2.4, 2.0, 3.0), "black", group="face", bias=-0.2)]
    for s in (1, -1):
        for k in range(6):
            tip = np.array([(14 + 2.2 * k) * s, -2, lift + 34 - 5.2 * k + 2.2 * np.sin(2 * np.pi * part + 0.4)])
            bodies.append(cone((3.5 * s, -2.4, lift + 23 - 0.8 * k), tip, 2.0, 0.7, "gold", flat=0.4, group="wing%d%d" % (s, k), bias=0.12 - 0.03 * k))
        bodies += limb((5.0 * s, 0.6, lift + 22), (4.2 * s, 5.0, lift + 15), 1.6, 1.2, "linen", group="arm%d" % s)
    return shot(bodies + limb((0, 6, lift + 4), (0, 6, lift + 21), 0.8, 0.8, "gold", group="sword", bias=0.2) + limb((-3, 6, lift + 18), (3, 6, lift + 18), 0.7, 0.7, "gold", group="sword", bias=0.2), 64, 64, foot=(32, 9), shadow=(8, 4))


def ice_block(part):
    glint = lambda x, y, z: np.where(np.abs((x + z) * 1.6 - 3.4 * np.cos(np.pi * part)) < 0.22, 0.22, 0)
    return shot([block((0, 0, 13), (24, 19, 26), "ice", group="ice", gloss=0.3, paint=glint), block((-9, 8, 4), (8, 7, 8), "ice", group="chip", bias=0.06), ball((7, 9.6, 18), (3, 1, 3), "ice", group="bubble", bias=0.14)], 32, 48, foot=(16, 10), shadow=(14, 7))


def hourglass(part):
    sand = (part * 6) % 6
    bodies = [block((0, 0, z), (18, 14, 3), "wood", group="plate%d" % z) for z in (7, 35)] + limb((-7, 3, 8), (-7, 3, 34), 1.0, 1.0, "wood", group="post") + limb((7, 3, 8), (7, 3, 34), 1.0, 1.0, "wood", group="post")
    bodies += [cone((0, 0, 9), (0, 0, 21), 6.4, 1.2, "ice", group="lower", gloss=0.3), cone((0, 0, 21), (0, 0, 33), 1.2, 6.4, "ice", group="upper", gloss=0.3),
               cone((0, 3.4, 9), (0, 3.4, 12 + sand), 4.4, 0.6, "gold", group="heap", bias=0.1), cone((0, 3.4, 23), (0, 3.4, 31 - sand), 1.0, 4.2 - 0.4 * sand, "gold", group="rest", bias=0.1)]
    return shot(bodies, 32, 64, foot=(16, 10), shadow=(10, 5))


def force_wall(part):
    """A pane that one sees through, but for the light that runs over it."""
    pane = lambda x, y, z: np.where(np.abs(((x - z) * 0.5 + part) % 1 - 0.5) < 0.09, 0.25, 0) + np.where((np.abs(x) > 0.88) | (np.abs(z) > 0.9), 0.18, 0)
    picture = shot([block((0, 0, 16), (30, 4, 32), "ice", group="pane", gloss=0.2, paint=pane)], 32, 48, foot=(16, 10))
    picture[..., 3] = (picture[..., 3] * 0.72).astype(np.uint8)
    return picture


# These have a body. Where they stand in their pictures, from the lower left corner
BODIES = {"minister": (minister, (32, 16)), "ice_block": (ice_block, (16, 16)), "time": (hourglass, (16, 24)), "force_wall": (force_wall, (16, 16))}


# Pictures that several parts of the game name. name: size, ramp, light, sign
MARKS = {
    "ward_arcane_undertow": ("wide", "lake", "#7090c0", lambda: emblems.most(emblems.waves(5), emblems.spiral(1) * 0.6)),
    "ward_arcane_eddy_1": ("wide", "violet", "#b090ff", lambda: emblems.spiral(3)), "ward_arcane_eddy_2": ("wide", "wine", "#c06080", lambda: emblems.spiral(3)[:, ::-1]),
    "ward_defensive": ("wide", "gold", "#ffd080", lambda: emblems.most(emblems.ring(12, 1.2), emblems.ring(9, 0.8), emblems.shield() * 0.45)),
    "ward_holy": ("wide", "gold", "#fff0b0", lambda: emblems.most(emblems.ring(13, 1.2), emblems.cross() * (emblems.FAR < 10) * 0.8, emblems.sun() * 0.5)),
    "ward_poison": ("wide", "slime", "#90e060", lambda: emblems.orbs((-7, -5, 6), (1, -7, 6), (7, -3, 5.6), (-3, 3, 6), (5, 5, 5), (-9, 5, 4))),
    "seismic_rift": ("wide", "clay", "#c08050", lambda: emblems.most(emblems.crack(), emblems.crack()[::-1, ::-1] * 0.8)),
    "crevice": ("tall", "black", None, lambda: emblems.crack()), "rift": ("tall", "violet", "#b060ff", lambda: emblems.most(emblems.crack(), emblems.spiral(1) * 0.5)),
    "rift_pulse": ("wide", "violet", "#b060ff", lambda: emblems.ring(11, 2)), "destabilize": ("tall", "red", "#ff6050", lambda: emblems.burst(9)),
    "web": ("wide", "linen", None, lambda: emblems.web()), "ice_block": ("tall", "ice", "#b0e0ff", None),
    "bonds": ("tall", "clay", None, lambda: emblems.chain()), "grasp": ("tall", "autumn", None, lambda: emblems.claws(3)), "halo": ("tall", "glow", "#a0ffd0", lambda: emblems.ring(10, 1.6)),
    "holy_light": ("tall", "gold", "#fff0b0", lambda: emblems.most(emblems.sun(), emblems.line(0, 13, 0, -13, 2.4))), "shadow_tide": ("wide", "violet", None, lambda: emblems.waves(5)),
    "nova": ("wide", "fire", "#ffd060", lambda: emblems.most(emblems.burst(14), emblems.ring(12, 1.2))), "fire_wave": ("wide", "fire", "#ff9a40", lambda: emblems.most(*[emblems.flame(x, -1, 0.8) for x in (-9, -3, 3, 9)])),
    "vent": ("tall", "fire", "#ff8030", lambda: emblems.most(emblems.flame(0, 2, 0.9), emblems.line(-11, -11, 11, -11, 2))), "rocks": ("tall", "stonely", None, lambda: emblems.rocks()),
    "spikes": ("tall", "ice", "#b0e0ff", lambda: emblems.spikes()), "force_wall": ("tall", "ice", "#90c0ff", None), "bolt": ("tall", "gold", "#fff080", lambda: emblems.bolt()),
    "leech": ("tall", "red", "#ff5050", lambda: emblems.spiral(2)), "cure": ("tall", "glow", "#90ffb0", lambda: emblems.most(emblems.leaf(), emblems.ring(12, 1))), "blink": ("tall", "ice", "#b090ff", lambda: emblems.most(emblems.ring(11, 1.4), emblems.ring(6, 1.2))),
    "time": ("tall", "gold", "#ffe090", None), "mire": ("tall", "lake", "#6070c0", lambda: emblems.spiral(2)), "analysis": ("tall", "gold", "#ffe090", lambda: emblems.most(emblems.eye(), emblems.ring(13, 0.9))),
    "enchanted": ("tall", "gold", "#ffe0a0", lambda: emblems.most(emblems.ring(11, 1), emblems.burst(8, 9))), "embrace": ("tall", "violet", "#8050c0", lambda: emblems.most(emblems.moon(), emblems.ring(13, 1))),
    "swarm": ("tall", "fur", None, lambda: emblems.orbs(*[(11 * np.cos(k * 2.4) * (k / 14), 11 * np.sin(k * 2.4) * (k / 14), 2.2) for k in range(14)])),
    "ripple_pulse": ("tall", "ice", "#b0d0ff", lambda: emblems.most(emblems.ring(12, 1.4), emblems.ring(7, 1))),
    "summon_beams": ("small", "glow", "#a0ffd0", lambda: emblems.most(*[emblems.line(x, 16, x, -16, wide) for x, wide in ((-9, 0.7), (-4, 1.3), (0, 2), (5, 1), (9, 0.6))])),
    "minister": ("wide", "gold", "#fff0b0", None), "flame": ("tall", "fire", "#ff8030", lambda: emblems.flame()),
    "mana_flame": ("tall", "blue", "#6080ff", lambda: emblems.flame()), "exorcism": ("tall", "linen", "#ffffff", lambda: emblems.most(emblems.cross(), emblems.ring(12, 1))),
}

# These vanish by themselves; those stand in the way for some rounds.
PASSING = {"ripple_pulse", "rift_pulse"}
SOLID = {"ice_block", "wander_wall"}

# The auras of worn things
AURAS = {"emberglow": ("fire", "#ff9a40"), "frostbreath": ("ice", "#a0d0ff"), "dreadhum": ("wine", "#a04070"), "mothdust": ("ash", "#b8b0a8")}


def make():
    for name, (size, ramp, light, sign) in MARKS.items():
        parts = [k / FRAMES for k in range(FRAMES)]
        if name in BODIES:
            drawn, pivot = BODIES[name]
            save_sheet(f"Spells/{name}_1", [drawn(part) for part in parts], pivot=pivot)
        else:
            save_sheet(f"Spells/{name}_1", [shining(at(SIZE[size], sign, part, name), ramp) for part in parts])
        look = {"SpriteRenderer": {"sprite": f"Spells/{name}_1_0", "sortingLayer": "Characters", "sortingOrder": 900 if name == "summon_beams" else -900}, "FadeToNothing": {"enabled": False}, "Animator": {"controller": "Animations/spell"}}
        if name in PASSING:
            look["FadeToNothing"] = {"fadeSpeed": 1.5, "minimumFade": 0, "destroyOnFade": True}
        if light:
            look["PointLight"] = {"color": light, "intensity": 0.7, "range": 3}
        body = {"layer": "MinorObstructions", "components": {"BoxCollider": {"size": [0.9, 0.9]},
                "ObjectTimer": {"objectTimer": 2, "fadeToNothing": "./Look/Picture", "boxCollider2D": "."}}} if name in SOLID else {}
        template(f"{'Effects' if name == 'summon_beams' else 'Spells'}/{name}_1-1", {**body, "children": [{"name": "Look", "children": [{"name": "Picture", "components": look}]}]})
    write("spell_clip", clip(range(FRAMES), 9, True, {}))
    write("spell", {"class": "AnimatorController", "states": [{"name": "Glow", "clip": "Animations/spell_clip"}]})
    save_sheet("Spells/puncture_effect_1", [shining(np.repeat(np.clip(1.4 - np.abs(np.arange(8) - 3.5) / 2.4, 0, 2)[:, None], 32, 1), "steel")], columns=1, pivot=(0, 4))
    template("Spells/puncture_effect_1-1", {"components": {"SpriteRenderer": {"sprite": "Spells/puncture_effect_1_0", "sortingLayer": "Characters"},
                                                           "FadeToNothing": {"fadeSpeed": 4, "minimumFade": 0, "destroyOnFade": True}}})
    for name, (ramp, light) in AURAS.items():
        save_sheet(f"Spells/aura_{name}_1", [shining(at(96, lambda: emblems.most(emblems.ring(12, 1.6), emblems.spiral(2) * 0.5), k / FRAMES, "ward_arcane_eddy_1"), ramp, 0.8) for k in range(FRAMES)])
        template(f"Auras/{name}_1-1", {"children": [{"name": "Look", "children": [{"name": "Picture", "components": {
            "SpriteRenderer": {"sprite": f"Spells/aura_{name}_1_0", "sortingLayer": "Characters", "sortingOrder": 900 if name == "summon_beams" else -900}, "FadeToNothing": {"enabled": False, "minimumFade": 0.25, "fadeSpeed": 1}, "Animator": {"controller": "Animations/spell"},
            "PointLight": {"color": light, "intensity": 0.5, "range": 2.5}}}]}]})
