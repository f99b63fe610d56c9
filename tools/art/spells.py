"""What spells send through the air. Each sheet holds the flight to the right, then how it goes off."""
import numpy as np
from animations import clip, write
from effects import template
from files import save_sheet
from palette import tone
from texture import noise, paint

SIZE, FLIGHT, BURST = 32, 4, 7
LARGE, LARGE_BURST = 128, 11            # what bursts over several tiles
Y, X = np.mgrid[0:SIZE, 0:SIZE] - (SIZE - 1) / 2
FAR = np.hypot(X, Y)


def glowing(heat, ramp):
    picture = np.zeros((*heat.shape, 4), np.uint8)
    for least, step, alpha in ((0.1, 3, 90), (0.3, 4, 190), (0.52, 5, 240), (0.75, 6, 255)):
        picture[heat > least] = (*tone(ramp, step), alpha)
    picture[heat > 0.95] = (255, 250, 255, 255)
    return picture


def star(frame):
    """A bright core with four rays that take turns."""
    long, wide = (8.5, 6.5) if frame % 2 else (6.5, 8.5)
    rays = np.maximum(np.clip(1 - np.abs(Y) / 1.8, 0, 1) * np.clip(1 - np.abs(X) / long, 0, 1), np.clip(1 - np.abs(X) / 1.8, 0, 1) * np.clip(1 - np.abs(Y) / wide, 0, 1))
    return np.maximum(np.clip(1.35 - FAR / (4.6 + 0.5 * np.sin(frame * np.pi / 2)), 0, 1), rays * 1.1)


def ball(frame):
    """Flames that the wind presses to the left."""
    behind = np.clip(-X / 13, 0, 1)
    lick = 1.6 * np.sin(X * 0.7 + frame * np.pi / 2) * behind
    return np.clip(1.3 - np.hypot(np.where(X < 0, X * 0.5, X), Y - lick) / (6.5 * (1 - 0.55 * behind)), 0, 1)


def dart(frame):
    """A thin drop, sharp in front."""
    thick = 2.6 * np.clip((9 - X) / 9, 0, 1) * np.clip((X + 10 + frame % 2) / 7, 0, 1)
    return np.where(thick > 0.2, np.clip(1.25 - np.abs(Y) / np.maximum(thick, 0.1), 0, 1), 0)


def lance(frame):
    """A jet of fire, nine tiles long, that licks up and down on its way."""
    y, x = np.mgrid[0:48, 0:288] + 0.5
    lick = np.roll(noise(512, 32, 3, 3), frame * 37, 1)[:48, :288] - 0.5
    wide = 15 * np.clip(x / 60, 0.12, 1) ** 0.7 * np.clip((288 - x) / 110, 0, 1) ** 0.6 * (1 + 0.5 * lick)
    wave = 2.2 * np.sin(x * 0.07 - frame * np.pi / 2) * np.clip(x / 120, 0, 1)
    return np.where(wide > 0.5, np.clip(1.05 - np.abs(y - 24 - wave) / np.maximum(wide, 0.1) + 0.5 * lick, 0, 1), 0)


def ray(frame):
    """Light as straight as a rule, eight tiles long, with grit in it that drifts along."""
    y, x = np.mgrid[0:24, 0:256] + 0.5
    grit = np.roll(noise(256, 24, 4, 5), frame * 41, 1)[:24, :256]
    wide = 6 * np.clip((x + 12) / 30, 0.3, 1) * np.clip((262 - x) / 20, 0.3, 1)
    return np.clip(1.25 - np.abs(y - 12) / wide, 0, 1) * (0.65 + 0.5 * grit)


def burst(frame):
    """A ring that opens, and sparks that outrun it."""
    t = (frame + 0.5) / BURST
    heat = np.clip(1.2 - np.abs(FAR - 11 * t) / (3.4 - 2.4 * t), 0, 1) * (1.1 - 0.8 * t)
    heat = np.maximum(heat, np.clip(1.4 - FAR / 7, 0, 1) * (t < 0.3))
    for k in range(8):
        way = k * np.pi / 4 + 0.35
        x, y = np.cos(way) * (3 + 13 * t), np.sin(way) * (3 + 13 * t)
        heat = np.maximum(heat, np.clip(1.5 - np.hypot(X - x, Y - y) / (1.9 - 1.2 * t), 0, 1) * (1.15 - 0.6 * t))
    return heat


def blast(ramp, size):
    """Billows that burst from the middle, cool at their rims and tear into smoke; embers outrun them, and the floor around is lit."""
    rng = np.random.default_rng(8)
    golden, count = 2.39996, 30
    way, reach = np.arange(count) * golden + rng.normal(0, 0.2, count), np.sqrt((np.arange(count) + 0.5) / count)
    wide, late = rng.uniform(8, 12, count), rng.uniform(0, 0.14, count)
    y, x = (np.mgrid[0:LARGE, 0:LARGE] - (LARGE - 1) / 2) / size
    rough, holes = noise(LARGE, 16, 5, 2) - 0.5, noise(LARGE, 14, 6, 2)
    frames = []
    for frame in range(LARGE_BURST):
        t = (frame + 0.4) / LARGE_BURST
        picture = np.zeros((LARGE, LARGE, 4), np.uint8)
        lit = 1 - np.hypot(x / 1.15, (y - 6) * 1.3) / 62 + 0.06 * rough
        picture[lit > 0] = tone(ramp, 5) + (0,)
        picture[..., 3] = np.where(lit > 0, np.ceil(lit * 6) * 14 * max(0, 1 - t * 1.2) ** 0.7, 0)
        heat = np.full((LARGE, LARGE), -1.0)
        for k in range(count):
            age = np.clip((t - late[k]) / (1 - late[k]), 0, 1)
            out = 32 * reach[k] * (1 - (1 - age) ** 3)
            far = np.hypot(x - np.cos(way[k]) * out, (y - np.sin(way[k]) * out * 0.85 + 12 * age * age)) / (wide[k] * min(1, 0.35 + 4 * age))
            heat = np.maximum(heat, np.where(far < 1, (1.5 - 1.35 * age - 0.3 * reach[k]) * (1 - 0.65 * far ** 2) + 0.3 * rough, -1))
        torn = holes < 1.5 * (t - 0.42)                                     # it opens here and there until nothing is left
        heat[torn] = -1
        steps = np.select([heat > 1.05, heat > 0.82, heat > 0.58, heat > 0.38, heat > 0.2, heat > -0.9], [6, 5, 4, 3, 2, 1], -1)
        there = steps >= 0
        rim = there & ~(np.roll(there, 1, 0) & np.roll(there, -1, 0) & np.roll(there, 1, 1) & np.roll(there, -1, 1))
        fire = paint(np.where(rim, np.minimum(steps, 2), steps), ramp)
        smoke = there & (steps <= 1 + rim)
        fire[smoke] = paint(np.where(rim, 1, 3), "black")[smoke]
        fire[smoke, 3] = 150
        picture[there] = fire[there]
        for k in range(16):
            fly = size * (12 + (38 + 10 * np.sin(k * 5.1)) * (1 - (1 - t) ** 2))
            column, row = int(LARGE / 2 + np.cos(k * golden) * fly), int(LARGE / 2 + np.sin(k * golden) * fly * 0.8 - 12 * t + 18 * t * t)
            if t < 0.55 + 0.4 * np.sin(k * 3.3) ** 2:
                thick = 2 if k % 3 and t < 0.5 else 1
                picture[row:row + thick, column:column + thick] = (*tone(ramp, 6 if t < 0.3 else 5 if t < 0.6 else 4), 255)
        frames.append(picture)
    return frames


def breath(frame):
    """Light that rises around somebody in turns."""
    t, heat = frame / 7, np.zeros((SIZE, SIZE))
    for k in range(14):
        up = k / 13
        x, y = 8 * np.sin(k * 0.9 + 6 * t) * (1 - 0.5 * up), 13 - 27 * up
        there = np.clip(1 - abs(up - 1.3 * t + 0.1) * 2.6, 0, 1)
        heat = np.maximum(heat, np.clip(1.5 - np.hypot(X - x, Y - y) / 2.3, 0, 1) * there * 1.2)
    return heat


def shaft(frame):
    """An arrow, seen from the side."""
    return np.maximum(np.where(np.abs(X) < 11, 1.2 - np.abs(Y) / 1.2, 0), np.where((X > 6) & (X < 13), 1.2 - np.abs(Y) / np.maximum(13 - X, 0.1) * 1.4, 0))


def falling(frame):
    """The same from above: down and to the right."""
    global X, Y
    kept = X, Y
    X, Y = (X + Y) * 0.7071, (Y - X) * 0.7071
    try:
        return shaft(frame)
    finally:
        X, Y = kept


def sword(frame):
    """Point first, with a hilt across."""
    blade = np.where((X > -9) & (X < 13), 1.25 - np.abs(Y) / np.clip((13 - X) * 0.5, 0.1, 1.7), 0)
    return np.maximum(blade, np.where((np.abs(X + 7) < 1.2) & (np.abs(Y) < 5) | (np.abs(Y) < 1) & (X > -13) & (X < -7), 0.9, 0))


# name: flight, end or how large the blast is (if it goes off), ramp, trail and light, then what differs from the others
MISSILES = {
    "magic_missile": (star, burst, "violet", "#c9a0ff", "#b890ff", {"invokeAbility": False, "abilityToInvoke": "MagicMissile_Phase4"}),
    "poison_dart": (dart, burst, "green", "#a8e070", "#90e060", {"abilityToInvoke": "PoisonDart_Phase4", "speed": 11}),
    "volley": (falling, burst, "steel", "#e0e0e0", "#ffffff", {"invokeAbility": False, "abilityToInvoke": "Blank", "straitenAtImpact": False, "destroyAtAll": True, "fadeOut": True}),
    "poison_bomb": (ball, 1, "slime", "#a8e070", "#90e060", {"abilityToInvoke": "PoisonBomb_Phase4", "speed": 9, "straitenAtImpact": True}),
    "plasma": (ball, 0.7, "violet", "#d080ff", "#c070ff", {"speed": 12, "straitenAtImpact": True}),
    "flame_lance": (lance, None, "fire", "#ffb050", "#ff9a40", {}),
    "shard": (dart, burst, "ice", "#c0e8ff", "#a0d8ff", {"speed": 13}),
    "judgement": (sword, burst, "gold", "#fff0b0", "#fff0b0", {"speed": 25}),
    "fire_ball": (ball, 1, "fire", "#ffb050", "#ff9a40", {"abilityToInvoke": "FireBall_Phase4", "speed": 9, "straitenAtImpact": True,
                                                             "hitSound": "elementalHits1/03_fire"}),
}

# Those of a halo: element, ramp, light
MOTES = [("Earth", "autumn", "#d0a060"), ("Fire", "fire", "#ff9a40"), ("Shock", "gold", "#fff080"), ("Ice", "ice", "#a0d8ff")]


def missile(name, flight, end, ramp, trail, light, more):
    pictures = [glowing(flight(f), ramp) for f in range(FLIGHT)]
    if callable(end):
        pictures += [glowing(end(f), ramp) for f in range(BURST)]
    elif end:
        pictures = [np.pad(picture, [((LARGE - SIZE) // 2,) * 2] * 2 + [(0, 0)]) for picture in pictures] + blast(ramp, end)
    save_sheet(f"Spells/{name}_1", pictures, columns=len(pictures))
    return {"SpriteRenderer": {"sprite": f"Spells/{name}_1_0", "sortingLayer": "Characters", "sortingOrder": 5000},
            "Animator": {"controller": "Animations/missile"},
            "TrailRenderer": {"seconds": 0.28, "startColor": trail + "d0", "endColor": trail + "00", "startWidth": 0.07 if name == "volley" else 0.28, "endWidth": 0.02, "sortingLayer": "Characters", "sortingOrder": 4990},
            "PointLight": {"color": light, "intensity": 0.9, "range": 3},
            "ProjectileController": {
                "anim": ".", "myRenderer": ".", "mySpriteRenderer": ".", "spellSpriteSize": len(pictures[0]) if end else SIZE, "hasStages": True, "playAllStages": True, "transitionAnimationOnContact": True,
                "fadeDelay": 0, "fadeSpeed": 8, "fadeOnlyAfterAnimationEnds": True, "shakeCam": False, **more}}


def mote(place, element, ramp, light):
    parts = missile(f"mote_{element.lower()}", star, burst, ramp, light, light, {"explosionDelay": 0.15, "abilityToInvoke": "PrismaticHalo_Phase4", "followController": "."})
    parts["FollowerController"] = {
        "myObject": ".", "projectileController": ".", "orbitInEllipse": True, "semiMajorAxis": 0.8, "ecc": 0.8, "speed": 2.4, "angle": round(place * np.pi / 2, 2),
        "followOffset": [0, 0.4, 0], "invokeFunction": "ActivateImpact", "killOnEnemyDeath": True, "m_EffectType": element}
    return {"name": element, "active": False, "components": parts}


def make():
    write("missile_flight", clip(range(FLIGHT), 12, True, {}))
    write("missile_burst", clip(range(FLIGHT, FLIGHT + BURST), 18, False, {}))
    write("missile_blast", clip(range(FLIGHT, FLIGHT + LARGE_BURST), 20, False, {}))
    write("missile", {"class": "AnimatorController", "states": [{"name": f"Spell_{what}_{size}", "clip": "Animations/missile_" + of} for size, what, of in (
        (SIZE, "Stages", "flight"), (SIZE, "Explode", "burst"), (LARGE, "Stages", "flight"), (LARGE, "Explode", "blast"))]})
    for name, look in MISSILES.items():
        template(f"Spells/{name}_1-1", {"components": missile(name, *look)})
    template("Spells/prismatic_halo_1-1", {"children": [mote(place, *look) for place, look in enumerate(MOTES)]})
    save_sheet("Spells/petrify_1", [glowing(ray(f), "steel") for f in range(FLIGHT)], columns=1, pivot=(0, 12))
    template("Spells/petrify_1-1", {"components": {
        "SpriteRenderer": {"sprite": "Spells/petrify_1_0", "sortingLayer": "Characters", "sortingOrder": 5000}, "Animator": {"controller": "Animations/missile"},
        "PointLight": {"color": "#d8e0d0", "intensity": 0.9, "range": 3}}})
    save_sheet("Spells/breath_1", [glowing(breath(f), "gold") for f in range(8)], columns=8)
    write("breath", {"class": "AnimatorController", "states": [{"name": "Breath", "clip": "Animations/breath_clip"}]})
    write("breath_clip", clip(range(8), 8, False, {8: "DestroyMe"}))
    template("Spells/dedivoves_breath_1-1", {"components": {
        "SpriteRenderer": {"sprite": "Spells/breath_1_0", "sortingLayer": "Characters", "sortingOrder": 5000}, "Animator": {"controller": "Animations/breath"},
        "FadeToNothing": {"enabled": False}, "PointLight": {"color": "#ffe8a0", "intensity": 1.1, "range": 3.5}}})
