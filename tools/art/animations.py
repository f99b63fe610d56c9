"""How people and creatures move: content/data/Animations/creature.json and the clips that it plays.

One controller serves them all, because their sheets have the same order (content/sprites/README.md). The game sets its
parameters, and its clips call the creature back where something is heard or ends.
"""
import json
from files import CONTENT

FOLDER = CONTENT / "data" / "Animations"

STEPS = {2: "PlayFootsteps", 6: "PlayFootsteps"}

# Weapon and shield follow the arms picture by picture.
def armed(count, **calls):
    return {frame: "MoveWeaponPosition" + (" " + calls[f"at{frame}"] if f"at{frame}" in calls else "") for frame in range(count)}


# name: frames, frames a second, loops, what is called at the beginning of which frame; one more than the last is the end
CLIPS = {
    "still": ([0], 1, True, {}),
    "stand": (range(0, 8), 6, True, {}),
    "walk": (range(16, 24), 10, True, STEPS),
    "walk_near": (range(32, 40), 10, True, STEPS),              # toward the viewer
    "walk_away": (range(48, 56), 10, True, STEPS),
    "walk_aside_near": (range(64, 72), 10, True, STEPS),
    "walk_aside_away": (range(80, 88), 10, True, STEPS),
    "idle": (range(112, 120), 5, False, {0: "SetIdling PlayIdling", 7: "HaltAnimations", 8: "SleepAfterIdle StopAnimation"}),
    "work": (range(136, 144), 8, False, {0: "SetWorking PlayWorking", 7: "HaltAnimations", 8: "StopAnimation"}),
    "taunt": (range(196, 200), 6, False, armed(4, at0="PlayTauntSound") | {4: "EndTaunt ResetWeaponOffset ShowReadyPose"}),
    "ready": (range(120, 124), 5, True, {}),
    "ready_both": ([124, 125, 126, 125], 5, True, {}),
    "ready_quiet": ([120], 1, True, {}),
    "ready_both_quiet": ([124], 1, True, {}),
    "strike": (range(96, 104), 12, False, armed(8, at2="PlayWeaponSound", at4="GenerateAttackEffect")),
    "strike_both": (range(144, 152), 10, False, armed(8, at2="PlayWeaponSound", at4="GenerateAttackEffect")),
    "shoot": (range(160, 168), 10, False, armed(8, at5="PlayWeaponSound GenerateAttackEffect")),
    "cast": (range(176, 184), 8, False, armed(8)),
    "march": (range(16, 24), 10, True, {k: f"CarryWeapon {STEPS.get(k, '')}".strip() for k in range(8)}),
    "die": (range(208, 216), 9, False, armed(8, at0="PlayDeathSound")),
    "fall": (range(208, 216), 9, False, {}),
    "lie_down": (range(224, 228), 5, False, {4: "EndOfGoToSleep"}),
    "sleep": (range(228, 232), 3, True, {}),
    "wake": (range(227, 223, -1), 5, False, {0: "PlayAwaken", 4: "EndOFAwaken ResetWeaponOffset"}),
    "sit": ([232, 233], 2, True, {}),
    "play_music": ([234, 235], 4, True, {}),
    "stone": ([239], 1, True, {}),
}

# Which way it walks, seen to the right: whoever walks to the left is mirrored.
WAYS = {"walk": (1, 0), "walk_near": (0, -1), "walk_away": (0, 1), "walk_aside_near": (1, -1), "walk_aside_away": (1, 1)}

# state: its clip, and the parameter that makes it quicker
STATES = {
    "Still": ("still", ""),
    "Stand": ("stand", "AnimalConstantlyIdleSpeed"),
    "Walk": ("walk", "AnimalWalkSpeed"),
    "Idle": ("idle", "AnimalIdleSpeed"),
    "Work": ("work", "AnimalWorkSpeed"),
    "Taunt": ("taunt", ""),
    "Fall": ("fall", ""),
    "Combat_Death_Normal": ("die", ""),
    "GoToSleep": ("lie_down", ""),
    "Sleep": ("sleep", ""),
    "Wake": ("wake", ""),
    "Sit": ("sit", ""),
    "PlayMusic": ("play_music", ""),
    "Petrified": ("stone", ""),
    # In battle. There everybody is seen from the side.
    "March": ("march", "AnimalWalkSpeed"),
    "Ready": ("ready", ""),
    "ReadyBoth": ("ready_both", ""),
    "ReadyQuiet": ("ready_quiet", ""),          # heroes whose player wants them to keep still
    "ReadyBothQuiet": ("ready_both_quiet", ""),
    "Strike": ("strike", ""),
    "StrikeBoth": ("strike_both", ""),
    "Shoot": ("shoot", ""),
    "Cast": ("cast", ""),
}

# What the game has to know of a state.
TAGS = {"Attacking": ["Strike", "StrikeBoth", "Shoot"], "Idling": ["Still", "Stand", "Ready", "ReadyBoth", "ReadyQuiet", "ReadyBothQuiet"]}

# The first line that holds says what it does.
CHOICES = [
    ("Petrified", "Petrified"),
    ("IsDead", "Combat_Death_Normal"),
    ("Falling", "Fall"),
    ("Waking", "Wake"),
    ("GoingToSleep", "GoToSleep"),
    ("Sleeping !Idling", "Sleep"),              # some lie down only when they have looked about
    ("PlayingMusic", "PlayMusic"),
    ("Sitting", "Sit"),
    ("Attacking TwoHandedSwing", "StrikeBoth"),
    ("Attacking RangedAttack", "Shoot"),
    ("Attacking", "Strike"),
    ("CastSpell", "Cast"),
    ("Taunt", "Taunt"),
    ("CombatMoveX", "March"),
    ("CombatStance_TwoHanded !CIdleOverride", "ReadyBothQuiet"),
    ("CombatStance_OneHanded !CIdleOverride", "ReadyQuiet"),
    ("CombatStance_TwoHanded", "ReadyBoth"),
    ("CombatStance_OneHanded", "Ready"),
    ("MoveX", "Walk"),
    ("MoveY", "Walk"),
    ("Idling", "Idle"),
    ("Working", "Work"),
    ("Constantly_Idling", "Stand"),
    ("", "Still"),
]

# The next round of what it does more than once.
ROUNDS = [("Idle", "LoopIdle"), ("Work", "LoopWork")]

PARAMETERS = ["WayX", "WayY", "LoopIdle", "LoopWork", "AnimalConstantlyIdleSpeed", "AnimalWalkSpeed", "AnimalIdleSpeed", "AnimalWorkSpeed"]
SET_AT_FIRST = ["CIdleOverride"]


def write(path, what):
    file = FOLDER / (path + ".json")
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text(json.dumps(what) + "\n")


def clip(frames, speed, loops, calls):
    events = [{"time": round(frame / speed, 4), "call": call} for frame, names in calls.items() for call in names.split()]
    return {"class": "AnimationClip", "frames": list(frames), "framesPerSecond": speed, "loops": loops, "events": events}


def make():
    for name, what in CLIPS.items():
        write("creature/" + name, clip(*what))
    tags = {state: tag for tag, tagged in TAGS.items() for state in tagged}
    states = [{"name": name, "tag": tags.get(name, ""), "clip": "Animations/creature/" + shows, "speedParameter": speed} for name, (shows, speed) in STATES.items()]
    for state in states:
        if state["name"] == "Walk":
            state |= {"xParameter": "WayX", "yParameter": "WayY",
                      "directions": [{"towards": way, "clip": "Animations/creature/" + shows} for shows, way in WAYS.items()]}
    rounds = [{"from": state, "to": state, "when": [again], "after": 1} for state, again in ROUNDS]
    choices = [{"to": state, "when": when.split()} for when, state in CHOICES]
    write("flutter_clip", clip(range(4), 10, True, {}))             # birds and butterflies
    write("flutter", {"class": "AnimatorController", "states": [{"name": "Fly", "clip": "Animations/flutter_clip"}]})
    names = sorted({name.lstrip("!") for when, _ in CHOICES for name in when.split()}) + PARAMETERS
    write("creature", {"class": "AnimatorController", "parameters": [{"name": name} | ({"value": 1} if name in SET_AT_FIRST else {}) for name in names], "states": states, "transitions": rounds + choices})
