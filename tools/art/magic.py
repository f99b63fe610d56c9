"""What spells and abilities leave on the field: pictures that lie, stand or float, made from the signs of the emblems."""
import numpy as np
import emblems
from effects import template
from files import save_sheet
from palette import tone

SIZE = {"small": 32, "tall": 64, "wide": 96}


def at(size, sign, *more):
    """A sign, drawn as finely on a larger picture."""
    kept = emblems.X, emblems.Y, emblems.FAR, emblems.WAY
    emblems.Y, emblems.X = (np.mgrid[0:size, 0:size] - (size - 1) / 2) * 31 / size
    emblems.FAR, emblems.WAY = np.hypot(emblems.X, emblems.Y), np.arctan2(-emblems.Y, emblems.X)
    try:
        return sign(*more)
    finally:
        emblems.X, emblems.Y, emblems.FAR, emblems.WAY = kept


def shining(sign, ramp, strength=1.0):
    """Without an edge: light has none."""
    picture = np.zeros((*sign.shape, 4), np.uint8)
    for least, step, alpha in ((0.12, 3, 70), (0.35, 4, 130), (0.7, 5, 190), (1.05, 6, 235)):
        picture[sign >= least] = (*tone(ramp, step), int(alpha * strength))
    return picture


def winged():
    """A robe that widens toward the ground, between two spread wings."""
    x, y = np.abs(emblems.X), emblems.Y
    robe = np.where((y > -6) & (y < 13) & (x < 1.6 + (y + 6) * 0.2), 0.95 - y / 40, 0)
    wing = (np.hypot((x - 7.5) / 7, (y + 2) / 9) < 1) & (np.hypot((x - 9) / 7, (y - 6) / 8.5) > 1) & (x > 2.4)
    return np.maximum(robe, np.where(wing, 0.75 - 0.25 * np.cos(y * 1.6), 0))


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
    "web": ("wide", "linen", None, lambda: emblems.web()), "ice_block": ("tall", "ice", "#b0e0ff", lambda: np.where(np.maximum(np.abs(emblems.X), np.abs(emblems.Y)) < 12, 1.0 - np.abs(emblems.X + emblems.Y) / 26, 0)),
    "bonds": ("tall", "clay", None, lambda: emblems.chain()), "grasp": ("tall", "autumn", None, lambda: emblems.claws(3)), "halo": ("tall", "glow", "#a0ffd0", lambda: emblems.ring(10, 1.6)),
    "holy_light": ("tall", "gold", "#fff0b0", lambda: emblems.most(emblems.sun(), emblems.line(0, 13, 0, -13, 2.4))), "shadow_tide": ("wide", "violet", None, lambda: emblems.waves(5)),
    "nova": ("wide", "fire", "#ffd060", lambda: emblems.most(emblems.burst(14), emblems.ring(12, 1.2))), "fire_wave": ("wide", "fire", "#ff9a40", lambda: emblems.most(*[emblems.flame(x, -1, 0.8) for x in (-9, -3, 3, 9)])),
    "vent": ("tall", "fire", "#ff8030", lambda: emblems.most(emblems.flame(0, 2, 0.9), emblems.line(-11, -11, 11, -11, 2))), "rocks": ("tall", "stonely", None, lambda: emblems.rocks()),
    "spikes": ("tall", "ice", "#b0e0ff", lambda: emblems.spikes()), "force_wall": ("tall", "ice", "#90c0ff", lambda: emblems.wall()), "bolt": ("tall", "gold", "#fff080", lambda: emblems.bolt()),
    "leech": ("tall", "red", "#ff5050", lambda: emblems.spiral(2)), "cure": ("tall", "glow", "#90ffb0", lambda: emblems.most(emblems.leaf(), emblems.ring(12, 1))), "blink": ("tall", "ice", "#b090ff", lambda: emblems.most(emblems.ring(11, 1.4), emblems.ring(6, 1.2))),
    "time": ("tall", "gold", "#ffe090", lambda: emblems.hourglass()), "mire": ("tall", "lake", "#6070c0", lambda: emblems.spiral(2)), "analysis": ("tall", "gold", "#ffe090", lambda: emblems.most(emblems.eye(), emblems.ring(13, 0.9))),
    "enchanted": ("tall", "gold", "#ffe0a0", lambda: emblems.most(emblems.ring(11, 1), emblems.burst(8, 9))), "embrace": ("tall", "violet", "#8050c0", lambda: emblems.most(emblems.moon(), emblems.ring(13, 1))),
    "swarm": ("tall", "fur", None, lambda: emblems.orbs(*[(11 * np.cos(k * 2.4) * (k / 14), 11 * np.sin(k * 2.4) * (k / 14), 2.2) for k in range(14)])),
    "ripple_pulse": ("tall", "ice", "#b0d0ff", lambda: emblems.most(emblems.ring(12, 1.4), emblems.ring(7, 1))),
    "summon_beams": ("small", "glow", "#a0ffd0", lambda: emblems.most(*[emblems.line(x, 16, x, -16, wide) for x, wide in ((-9, 0.7), (-4, 1.3), (0, 2), (5, 1), (9, 0.6))])),
    "minister": ("wide", "gold", "#fff0b0", lambda: emblems.most(winged(), emblems.orbs((0, 9, 3)))), "flame": ("tall", "fire", "#ff8030", lambda: emblems.flame()),
    "mana_flame": ("tall", "blue", "#6080ff", lambda: emblems.flame()), "exorcism": ("tall", "linen", "#ffffff", lambda: emblems.most(emblems.cross(), emblems.ring(12, 1))),
}

# These vanish by themselves; those stand in the way for some rounds.
PASSING = {"ripple_pulse", "rift_pulse"}
SOLID = {"ice_block", "wander_wall"}

# The auras of worn things
AURAS = {"emberglow": ("fire", "#ff9a40"), "frostbreath": ("ice", "#a0d0ff"), "dreadhum": ("wine", "#a04070")}


def make():
    for name, (size, ramp, light, sign) in MARKS.items():
        save_sheet(f"Spells/{name}_1", [shining(at(SIZE[size], sign), ramp)], columns=1)
        look = {"SpriteRenderer": {"sprite": f"Spells/{name}_1_0", "sortingLayer": "Characters", "sortingOrder": 900 if name == "summon_beams" else -900}, "FadeToNothing": {"enabled": False}}
        if name in PASSING:
            look["FadeToNothing"] = {"fadeSpeed": 1.5, "minimumFade": 0, "destroyOnFade": True}
        if light:
            look["PointLight"] = {"color": light, "intensity": 0.7, "range": 3}
        body = {"layer": "MinorObstructions", "components": {"BoxCollider": {"size": [0.9, 0.9]},
                "ObjectTimer": {"objectTimer": 2, "fadeToNothing": "./Look/Picture", "boxCollider2D": "."}}} if name in SOLID else {}
        template(f"{'Effects' if name == 'summon_beams' else 'Spells'}/{name}_1-1", {**body, "children": [{"name": "Look", "children": [{"name": "Picture", "components": look}]}]})
    save_sheet("Spells/puncture_effect_1", [shining(np.repeat(np.clip(1.4 - np.abs(np.arange(8) - 3.5) / 2.4, 0, 2)[:, None], 32, 1), "steel")], columns=1, pivot=(0, 4))
    template("Spells/puncture_effect_1-1", {"components": {"SpriteRenderer": {"sprite": "Spells/puncture_effect_1_0", "sortingLayer": "Characters"},
                                                           "FadeToNothing": {"fadeSpeed": 4, "minimumFade": 0, "destroyOnFade": True}}})
    for name, (ramp, light) in AURAS.items():
        save_sheet(f"Spells/aura_{name}_1", [shining(at(96, lambda: emblems.most(emblems.ring(12, 1.6), emblems.spiral(2) * 0.5)), ramp, 0.8)], columns=1)
        template(f"Auras/{name}_1-1", {"children": [{"name": "Look", "children": [{"name": "Picture", "components": {
            "SpriteRenderer": {"sprite": f"Spells/aura_{name}_1_0", "sortingLayer": "Characters", "sortingOrder": 900 if name == "summon_beams" else -900}, "FadeToNothing": {"enabled": False, "minimumFade": 0.25, "fadeSpeed": 1},
            "PointLight": {"color": light, "intensity": 0.5, "range": 2.5}}}]}]})
