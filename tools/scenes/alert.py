"""The window for messages: content/templates/Prefabs/Game/alertController.json.

Its first children are the tabs that lead to other views of the help; the fourth is the view that shows messages.
"""
import json
from pathlib import Path

from interface import *

SMALL, LARGE, CLOSE = (640, 260), (860, 520), [{"on": "WINDOW", "call": "AlertController.ClickCycle"}]


def text(name, size, at=(0, 0), font_size=24, **more):
    made = label(name, "", size, at, font_size=font_size, color=INK, **more)
    # Japanese fills its lines and shrinks where it would need more of them.
    made["components"]["LocalizedUIText"] = {"useCJKBestFit": True, "cjkCharactersPerLine": size[0] // font_size, "localeFontSizes": [
        {"localeCode": "ja", "overrideFontSize": True, "fontSize": font_size, "minxFontSize": 14, "maxFontSize": font_size}]}
    return made


def page(name, size, children, **place):
    return element(name, size, components=picture("parchment", (6, 6)), children=children, **place)


def titled(name, size, **place):
    width, height = size
    return page(name, size, [text("Title", (width - 80, 44), (0, height / 2 - 40), 32, font="Title"),
                             text("Text", (width - 80, height - 160), (0, 6), alignment=(0.5, 1 if size == LARGE else 0.5),
                                  more={"bestFit": True, "minSize": 14, "maxSize": 24})], **place)


def alert():
    picture_of_item = element("Picture", (72, 72), active=False, components=picture("slot_0", (4, 4)), children=[
        element("Item", (56, 56), components={"Image": {}}), element("Spell", (56, 56), active=False, components={"Image": {}})])
    cycle = element("Cycle Buttons", (200, 48), (0, -SMALL[1] / 2 - 40), active=False, children=[
        button("Back", "<", (56, 48), (-100, 0)), button("Forward", ">", (56, 48), (100, 0))])
    view = element("View", LARGE, active=True, children=[
        page("Parchment", SMALL, [text("Text", (SMALL[0] - 80, SMALL[1] - 60))]),
        titled("Titled", SMALL, active=False),
        titled("Large", LARGE, active=False),
        translated(button("Yes", "Yes", (160, 52), (-100, -SMALL[1] / 2 + 46), [{"on": "WINDOW", "call": "AlertController.YesButton"}], active=False)),
        translated(button("No", "No", (160, 52), (100, -SMALL[1] / 2 + 46), CLOSE, active=False)),
        translated(button("Continue", "Continue", (200, 52), (0, -SMALL[1] / 2 + 46), CLOSE, active=False)),
        translated(button("Continue Large", "Continue", (200, 52), (0, -LARGE[1] / 2 + 50), CLOSE, active=False)),
        cross("Close", SMALL, CLOSE), cross("Close Large", LARGE, CLOSE, active=False),
        element("Pictures", (LARGE[0], 72), (0, LARGE[1] / 2 + 50), components={"LayoutGroup": {"direction": "Horizontal", "spacing": [8, 0], "alignment": [0.5, 0.5]}}),
        picture_of_item, cycle, label("Numbers", "", (100, 48), (0, -SMALL[1] / 2 - 40), active=False)])
    tab = lambda name, x: translated(button(name, name, (190, 48), (x, LARGE[1] / 2 + 30), active=False))
    long = element("Long Parchment", (420, 200), active=False, components=picture("parchment", (6, 6)), children=[
        text("Title", (380, 36), (0, 70), 26), text("Text", (380, 130), (0, -20), 20)])
    window = element("Alert", LARGE, active=False, children=[
        tab("Info", -300), tab("Guide", -100), tab("Hints", 100), view, tab("Tutorials", 300), long,
        element("Upper Place", (0, 0), (0, 200)), element("Lower Place", (0, 0), (0, -200))])
    at = lambda way: "./View/" + way
    window["components"]["AlertController"] = {
        "displayText": at("Parchment/Text"), "displayTextNormal": at("Parchment/Text"), "parchment": at("Parchment"), "alertRect": at("Parchment"),
        "titleDarkeningPanel": at("Titled"), "displayTitleText1": at("Titled/Title"), "displayTextAlternate": at("Titled/Text"),
        "largeParchment": at("Large"), "displayTitleText2": at("Large/Title"), "displayTextAlternate2": at("Large/Text"),
        "longParchment": "./Long Parchment", "displayLongTitleText1": "./Long Parchment/Title", "displayLongText1": "./Long Parchment/Text",
        "upperPos": "./Upper Place", "lowerPos": "./Lower Place",
        "itemInstance": at("Picture"), "itemInstanceHolder": at("Pictures"), "itemImageInstance": at("Picture/Item"), "itemImage": at("Picture/Item"),
        "spellImage": at("Picture/Spell"), "yesButton": at("Yes"), "noButton": at("No"), "continueButton": at("Continue"), "continueButton2": at("Continue Large"),
        "smallCloseButton": at("Close"), "largeCloseButton": at("Close Large"), "CycleButtons": at("Cycle Buttons"), "tooltipNumbers": at("Numbers")}
    return window


def lead_home(made, depth=0):
    """Buttons name the window by the way up to it."""
    for binding in made["components"].get("Button", {}).get("onClick", []):
        if binding.get("on") == "WINDOW":
            binding["on"] = "/".join([".."] * depth)
    return made | {"children": [lead_home(child, depth + 1) for child in made.get("children", [])]}


if __name__ == "__main__":
    file = Path(__file__).resolve().parents[2] / "content" / "templates" / "Prefabs" / "Game" / "alertController.json"
    file.write_text(json.dumps(lead_home(alert()), ensure_ascii=False, indent=1) + "\n")
