"""What appears on the screen for a moment, and the panels that speak: templates for the manager object.

    template                        belongs to                              stands in the canvas
    Prefabs/Game/pop_up             GameVariables.popUpGameObject           nowhere: it is copied ("template:Prefabs/Game/pop_up")
    Prefabs/Highlighters/pie_slice  GameVariables.pieSlice                  likewise
    Prefabs/Interface/screen_flash  UIController.screenFlash                above the world, below everything else
    Prefabs/Interface/screen_fade   Tracker.screenFade                      above the screen's buttons
    Prefabs/Interface/banter_panel  Tracker.tutorialManager                 above the screen's buttons
    Prefabs/Interface/death_screen  Tracker.deathScreen                     above screen_fade; tie "Panel/Continue" to the last save, "Panel/Load" to the list
    Prefabs/Interface/save_text     Tracker.saveText                        above panels, as the next three
    Prefabs/Interface/alert_text    Tracker.alertText
    Prefabs/Interface/over_top_text Tracker.overTopText
    Prefabs/Interface/ending_text   Tracker.endingText
    Prefabs/Interface/tooltip_high  Tracker.floatingToolTip, its "Text" floatingText       above everything, as the next three
    Prefabs/Interface/tooltip_low   Tracker.floatingToolTip2 and floatingText2
    Prefabs/Interface/tooltip_left  Tracker.leftTooltip and leftTooltipText
    Prefabs/Interface/tooltip_map   Tracker.mapTooltip and mapTooltipText

`GameVariables.popUpHolder` and `topPopUpHolder` are plain elements of the canvas; the first lies below panels, the second above.
"""
import json
from pathlib import Path

from interface import *

CONTENT = Path(__file__).resolve().parents[2] / "content"


# ---- Pop-ups: each style rises and fades in its own time, once

def clip(length, *tracks):
    return {"class": "AnimationClip", "loops": False, "length": length, "tracks": [{"value": value, "points": points} for value, points in tracks]}


def rising(shown, height, seconds):
    """Leaps up over the head, hangs there to be read, and drifts away."""
    return clip(seconds, ("position.y", [[0, 35], [0.12, 35 + 0.55 * height], [0.2, 35 + 0.45 * height], [seconds, 35 + height]]),
                (shown + ".color.a", [[0, 0], [0.08, 1], [0.65 * seconds, 1], [seconds, 0]]))


POP_UPS = {
    "pop_up_number": rising("Label", 90, 1.3),
    "pop_up_word": rising("Label", 80, 2),
    "pop_up_notice": rising("Label", 60, 3),
    "pop_up_picture": rising("Image", 80, 2),
}
POP_UPS["pop_up_picture"]["tracks"].append({"value": "scale", "points": [[0, 0.5], [0.12, 1.25], [0.22, 1]]})


def animator(name):
    return {"Animator": {"controller": "Animations/" + name}}


def pop_up():
    """Numbers have a size of their own. Words fill the frame that the game gives them."""
    numbers = label("Number", "", (240, 60), font_size=38, font="Heading", more={"outline": 3, "wraps": False, "maxSize": 38})
    fitted = {"outline": 3, "bestFit": True, "minSize": 14, "maxSize": 120}
    bold = [{"localeCode": code, "bold": True} for code in ("en", "fr")]
    fitting = [{"localeCode": code, "overrideFontSize": True, "fontSize": 30, "minxFontSize": 14, "maxFontSize": 120} for code in ("ja", "zh")]
    localized = {"LocalizedUIText": {"useCJKBestFit": True, "localeFontSizes": bold + fitting}}
    word = label("Word", "", (300, 42), font_size=30, font="Heading", more=fitted)
    notice = label("Notice", "", (300, 42), font_size=30, font="Heading", more=fitted)
    styles = [numbers, word, notice, image("Picture", "Abilities/Blank", (64, 64))]
    for style, name, more in zip(styles, POP_UPS, ({}, localized, localized, {})):
        style["components"].update({**animator(name), **more})
    riser = {"CombatTextRiser": {"allPopUps": ["./" + s["name"] for s in styles], "allPopUpText": ["./" + s["name"] for s in styles[:3]]}}
    return element("pop_up", (0, 0), components=riser, children=styles)


# ---- Texts with a place of their own

def fading(name, size, font_size, seconds, **place):
    made = label(name, "", size, font_size=font_size, more={"outline": 3}, active=False, **place)
    made["components"]["FadeToNothing"] = {"fadeSpeed": 1 / seconds, "turnOffOnFade": True, "thisText": "."}
    return made


def tooltip(name, width, **place):
    """As high as its text. The pointer passes through."""
    text = label("Text", "", (0, 0), font_size=26, alignment=(0.5, 0.5), more={"isTarget": False})
    text["components"]["ContentFitter"] = {}
    look = {**picture("panel", (8, 8), isTarget=False), "LayoutGroup": {"stretches": True, "fitsContent": True, "paddingLow": [24, 16], "paddingHigh": [24, 16]}}
    return element(name, (width, 0), components=look, children=[text], active=False, **place)


# ---- The whole screen

def cover(name, color, **components):
    look = {"Image": {"color": color, "isTarget": False}, **components}
    return element(name, None, stretch=(0, 0, 0, 0), components=look, active=False)


def death_screen():
    """It comes up slowly, also while the world is paused."""
    title = label("Title", "The road ends here", (1400, 120), (0, 40), font_size=84, font="Title", color="#d8b890", more={"outline": 3})
    text = label("Text", "Darkness takes the party. What was written down by the fire remains.", (1100, 80), (0, -50), font_size=30, color="#b09a84")
    go_on, load = button("Continue", "Continue", (300, 72), (-170, -170)), button("Load", "Load Game", (300, 72), (170, -170))
    for shown, key, more in (title, "The road ends here", {"preventFontChanges": True}), (text, "Death_Text", {}), (go_on["children"][0], "Continue", {}), (load["children"][0], "Load Game", {}):
        shown["components"]["LocalizedUIText"] = {"localizationKey": key, "fallbackText": shown["components"]["Label"]["text"], **more}
    children = [image("Torch", "Interface/hud_torch_out", (160, 160), (0, 190)), title, text, go_on, load]
    panel = element("Panel", None, stretch=(0, 0, 0, 0), components={"ElementGroup": {"alpha": 0}, "Animator": {"controller": "Animations/death_screen", "unscaledTime": True}}, children=children)
    return element("death_screen", None, stretch=(0, 0, 0, 0), active=False, children=[panel])


def banter_panel():
    """Its first child is shown and hidden with it. The text has no ground of its own: it comes and goes alone while menus are open."""
    speaker = image("Speaker", "Characters/Zezu_atlas_1_0", (128, 128), (-560, 0))
    text = label("Text", "", (980, 120), (40, 0), font_size=32, alignment=(0, 0.5), more={"outline": 3})
    pointer = element("Pointer", (100, 12), pivot=(0, 0.5), components={"Image": {"color": COPPER, "isTarget": False}}, active=False, children=[
        image("Head", "Interface/arrow_3", (48, 48), anchor=(1, 0.5)), element("Tail", (0, 0), anchor=(0, 0.5))])
    circle = image("Circle", "Interface/circle", (128, 128), active=False)
    panel = element("Panel", None, stretch=(0, 0, 0, 0), children=[speaker, text, pointer, circle])
    way = "./Panel/"
    manager = {"TutorialManager": {"displayText": way + "Text", "speakerImage": way + "Speaker", "uiPointer": way + "Pointer", "uiCircle": way + "Circle"}}
    return element("banter_panel", (1300, 140), (0, 190), anchor=(0.5, 0), components=manager, active=False, children=[panel])


# A cone on the ground, two tiles long: the game stretches it.
PIE_SLICE = {"name": "pie_slice", "active": False, "components": {"SpriteRenderer": {"sprite": "Interface/cone", "color": "#ff503080", "sortingLayer": "Fences"}}}



def mark(name):
    """Over a creature's head. The game makes it 0.4 times as large, so that its picture must be 2.5 times larger to show its own pixels."""
    picture = {"name": "Picture", "scale": [2.5, 2.5], "components": {"SpriteRenderer": {"sprite": "Interface/" + name, "sortingLayer": "Tops", "sortingOrder": 100}}}
    return {"name": name, "components": {"Animator": {"controller": "Animations/mark"}}, "children": [picture]}


MARKS = ["Attention1", "Attention2", "Attention3", "Attention4", "QuestMarker"]
HOVER = {**clip(1.6, ("position.y", [[0, 0], [0.8, 0.15], [1.6, 0]])), "loops": True}
HOVER["tracks"][0]["object"] = "Picture"

TEMPLATES = {
    **{"Highlighters/" + name: mark(name) for name in MARKS},
    "Highlighters/pie_slice": PIE_SLICE,
    "Game/pop_up": pop_up(),
    "Interface/screen_flash": cover("screen_flash", "#ffffff"),
    "Interface/screen_fade": cover("screen_fade", "#00000000", ScreenFade={"myImageRenderer": "."}),
    "Interface/death_screen": death_screen(),
    "Interface/banter_panel": banter_panel(),
    "Interface/save_text": fading("save_text", (600, 50), 30, 2, at=(-40, 40), anchor=(1, 0), pivot=(1, 0), alignment=(1, 0.5)),
    "Interface/alert_text": fading("alert_text", (1400, 160), 54, 2, at=(0, 200)),
    "Interface/over_top_text": fading("over_top_text", (1400, 60), 38, 2, at=(0, -120), anchor=(0.5, 1), pivot=(0.5, 1)),
    "Interface/ending_text": fading("ending_text", (1600, 120), 46, 4, at=(0, -220)),
    "Interface/tooltip_high": tooltip("tooltip_high", 760, at=(0, -90), anchor=(0.5, 1), pivot=(0.5, 1)),
    "Interface/tooltip_low": tooltip("tooltip_low", 760, at=(0, 150), anchor=(0.5, 0), pivot=(0.5, 0)),
    "Interface/tooltip_left": tooltip("tooltip_left", 480, at=(30, 0), anchor=(0, 0.5), pivot=(0, 0.5)),
    "Interface/tooltip_map": tooltip("tooltip_map", 600, at=(0, 60), anchor=(0.5, 0), pivot=(0.5, 0)),
}
ANIMATIONS = {**POP_UPS, "mark": HOVER, "death_screen": clip(1.5, ("ElementGroup.alpha", [[0, 0], [1.5, 1]]))}


def write(path, made):
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(json.dumps(made, ensure_ascii=False, indent=1) + "\n")


if __name__ == "__main__":
    for name, made in TEMPLATES.items():
        write(CONTENT / "templates" / "Prefabs" / (name + ".json"), made)
    for name, made in ANIMATIONS.items():
        write(CONTENT / "data" / "Animations" / (name + "_clip.json"), made)
        write(CONTENT / "data" / "Animations" / (name + ".json"), {"class": "AnimatorController", "states": [{"name": "Go", "clip": f"Animations/{name}_clip"}]})
