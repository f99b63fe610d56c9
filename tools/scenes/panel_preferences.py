"""The page of the settings: what the player sets stands on the left in words, on the right as it is now."""
from interface import *

SETTINGS = "/GameManager/SettingsController"

# Name: what it sets, its label there, operation, lowest, highest, at first
SLIDERS = {
    "Sounds": ("sfxSlider", "sfxText", "SetSoundFXVolume", 0, 1, 1),
    "Music": ("musicSlider", "musicText", "SetMusicVolume", 0, 1, 1),
    "Battle Speed": ("combatSpeedSlider", "combatSpeedText", "SetCombatSpeed", 0.5, 3, 1),
    "Speed of Approach": ("combatEntrySpeedSlider", "combatEntrySpeedText", "SetEntryCombatSpeed", 0.5, 3, 1.5),
    "Difficulty": ("directDifficultySlider", "directDifficultyText", "SetDirectDifficultySlider", 0.5, 3, 1),
    "Tiredness": ("tiredSlider", "tiredText", "SetTiredValue", 0, 3, 0),
    "Monsters Return": ("spawnSlider", "spawnText", "SetSpawnValue", 1, 11, 10),
}
SWITCHES = {
    "Save in new Places": ("autoSaveImage", "ToggleAutoSave"),
    "Ask about Loot": ("askLootSprite", "ToggleAskAboutLoot"),
    "Tell Actions in Battles": ("combatTextSprite", "ToggleCombatText"),
    "Life under the Pointer": ("hpOnBarSprite", "ToggleDisplayHPOnBar"),
    "Life of Everybody": ("hpAlwaysSprite", "ToggleDisplayHPOnAlways"),
}
PAGE = "/GameManager/Interface/Panels/Preferences/"


def slider_row(row, name, operation, low, high, value):
    y = 298 - 62 * row
    made = slider(name, (360, 32), (50, y), value, low, high, [{"on": SETTINGS, "call": "SettingsController." + operation, "withObject": PAGE + name}])
    return [translated(label(name + " Name", name, (260, 40), (-270, y), alignment=(0, 0.5))), made,
            label(name + " Value", "", (180, 40), (355, y), color=COPPER, alignment=(0, 0.5))]


def switch(place, name, operation):
    at = (-195 + 430 * (place % 2), -168 - 58 * (place // 2))
    box = element("Box", (32, 32), (16, 0), anchor=(0, 0.5), components=picture("toggle_0"), children=[element("Mark", (32, 32), stretch=(0, 0, 0, 0), components=picture("toggle_1"))])
    words = translated(label("Text", name, alignment=(0, 0.5), more={"isTarget": True}, stretch=(46, 0, 0, 0)))
    return element(name, (410, 44), at, components={"Button": {"onClick": [{"on": SETTINGS, "call": "SettingsController." + operation}]}}, children=[box, words])


def languages():
    made, caption = dropdown("Language", [], (360, 48), (50, -358))
    made["children"] = [option_list(360, 152, upwards=True)]
    made["components"]["LanguageDropdown"] = {"languageDropdown": "."}
    return made, caption


SCREEN_MODE = button("Screen", "Windowed", (300, 50), (180, -284), [{"on": SETTINGS, "call": "SettingsController." + step} for step in ("ToggleWindowed", "ApplyWindowMode")])

CONTENT = [part for i, (name, (_, _, *rest)) in enumerate(SLIDERS.items()) for part in slider_row(i, name, *rest)]
CONTENT += [switch(i, name, operation) for i, (name, (_, operation)) in enumerate(SWITCHES.items())] + [SCREEN_MODE]
CONTENT += [translated(label("Language Name", "Language", (260, 40), (-270, -358), alignment=(0, 0.5))), *languages()]
FIELDS = {}

# What the settings have to know of the page
WAYS = {"screenStateText": PAGE + "Screen/Text", "masterWindowSize": 0.6667,
        **{field: PAGE + name for name, (field, *_) in SLIDERS.items()}, **{text: f"{PAGE}{name} Value" for name, (_, text, *_) in SLIDERS.items()},
        **{mark: f"{PAGE}{name}/Box/Mark" for name, (mark, _) in SWITCHES.items()}}
