"""What spells send through the air. Each sheet holds the flight, then how it goes off."""
import numpy as np
from animations import clip, write
from effects import template
from files import save_sheet
from palette import tone

SIZE, FLIGHT, BURST = 32, 4, 7
Y, X = np.mgrid[0:SIZE, 0:SIZE] - (SIZE - 1) / 2
FAR = np.hypot(X, Y)


def glowing(heat, ramp):
    picture = np.zeros((SIZE, SIZE, 4), np.uint8)
    for least, step, alpha in ((0.1, 3, 90), (0.3, 4, 190), (0.52, 5, 240), (0.75, 6, 255)):
        picture[heat > least] = (*tone(ramp, step), alpha)
    picture[heat > 0.95] = (255, 250, 255, 255)
    return picture


def star(frame):
    """A bright core with four rays that take turns."""
    long, wide = (8.5, 6.5) if frame % 2 else (6.5, 8.5)
    rays = np.maximum(np.clip(1 - np.abs(Y) / 1.8, 0, 1) * np.clip(1 - np.abs(X) / long, 0, 1), np.clip(1 - np.abs(X) / 1.8, 0, 1) * np.clip(1 - np.abs(Y) / wide, 0, 1))
    return np.maximum(np.clip(1.35 - FAR / (4.6 + 0.5 * np.sin(frame * np.pi / 2)), 0, 1), rays * 1.1)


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


def make():
    write("missile_flight", clip(range(FLIGHT), 12, True, {}))
    write("missile_burst", clip(range(FLIGHT, FLIGHT + BURST), 18, False, {}))
    write("missile", {"class": "AnimatorController", "states": [
        {"name": f"Spell_Stages_{SIZE}", "clip": "Animations/missile_flight"}, {"name": f"Spell_Explode_{SIZE}", "clip": "Animations/missile_burst"}]})
    save_sheet("Spells/magic_missile_1", [glowing(star(f), "violet") for f in range(FLIGHT)] + [glowing(burst(f), "violet") for f in range(BURST)], columns=FLIGHT + BURST)
    template("Spells/magic_missile_1-1", {"components": {
        "SpriteRenderer": {"sprite": "Spells/magic_missile_1_0", "sortingLayer": "Characters", "sortingOrder": 5000},
        "Animator": {"controller": "Animations/missile"},
        "TrailRenderer": {"seconds": 0.28, "startColor": "#c9a0ffd0", "endColor": "#7a50e000", "startWidth": 0.28, "endWidth": 0.02, "sortingLayer": "Characters", "sortingOrder": 4990},
        "PointLight": {"color": "#b890ff", "intensity": 0.9, "range": 3},
        "ProjectileController": {
            "anim": ".", "myRenderer": ".", "mySpriteRenderer": ".", "spellSpriteSize": SIZE, "hasStages": True, "playAllStages": True, "transitionAnimationOnContact": True,
            "abilityToInvoke": "MagicMissile_Phase4", "invokeAbility": False, "fadeDelay": 0, "fadeSpeed": 8, "fadeOnlyAfterAnimationEnds": True, "shakeCam": False}}})
