"""What lives from the first picture of the game to its end: content/scenes/menu_start.json.

Here stand the registry with its services, the leader, the camera and the interface; all other scenes hold only themselves.
"""
import json
import math
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent
CONTENT = HERE.parents[1] / "content"
sys.path[:0] = [str(HERE), str(HERE.parent / "art")]
from battle_hud import COMBAT_BUTTONS, FIRST_SLOT
from container_window import NAVIGATION
from hero_choice import DISMISSAL
from interface import element
from choice import CHOICE
from lay import SIGNS
from panel_preferences import WAYS as PREFERENCES
from panel_spoils import BUTTONS as SPOILS
from panels import from_panel
from screen import PORTRAITS, interface

# Each has an object of its own below the manager: place in the registry, class.
SERVICES = {
    "settingsController": "SettingsController", "dayNightController": "DayNightController", "timeController": "TimeController", "leveler": "Leveler",
    "buffController": "BuffController", "generateMonsterRoster": "GenerateMonsterRoster", "wardMasterController": "WardMasterController",
    "achievementController": "AchievementController", "testPather": "FindPathing", "toggleLight": "ToggleLight", "spellDetails": "SpellDetails",
    "abilityDetails": "AbilityDetails", "itemUseController": "ItemUseController", "forgeController": "ForgeController",
    "mapController": "MapController", "keyMapperController": "KeyMapperController", "uiJoystickController": "UIJoystickController",
    "buttonHighlighter": "ButtonHighlighter", "buttonLists": "ButtonLists", "floatingTrigger": "TriggerController", "shadowController": "ShadowController",
}

WINDOWS = "/GameManager/Interface/Windows/"
ABOUT = WINDOWS + "Choice/_Words/About/"            # a choice of heroes
FIELDS = {"ButtonLists": {"combatButtons": ["/GameManager/Interface/Battle/" + button for button in COMBAT_BUTTONS],
                          "combatEndButtons": [from_panel("Spoils", way).replace("./", "/GameManager/Interface/", 1) for way in SPOILS],
                          "binaryChoiceButtons": [CHOICE + "/Yes", CHOICE + "/No"],
                          "alertButtons": [WINDOWS + "Alert/View/" + button for button in ("Yes", "No", "Continue", "Continue Large", "Close", "Close Large")], **NAVIGATION, "dismissButtons": DISMISSAL,
                          "playerButtons": [f"/GameManager/Interface/Portraits/UI_PlayerSlot_{i}" for i in PORTRAITS]},
          "ToggleLight": {"torchAnimation": "/Player/Flame", "torchAudio": "/Player/Flame"},
          "SpellDetails": {"cancelCastingButton": "/GameManager/Interface/Battle/Cancel"},
          "Leveler": {"messageQueuer": WINDOWS + "Message Log"},
          "SettingsController": {"dpiSlider": "./Size", **PREFERENCES},
          "MapController": {"dropTrail": "template:Prefabs/Highlighters/trail_dot", "dropTrack": "template:Prefabs/Highlighters/track_dot"}}

# How large the interface is
SIZE = element("Size", (0, 0), components={"Slider": {"minValue": 0.5, "maxValue": 3, "value": 1}})

# What the ground is made of, in the order in which the game reads the maps
SURFACES = [("dirt", ["tdi_cave"]), ("grass", ["tgras"]), ("grit", ["tgrav"]), ("wood", ["tw"]), ("stone", ["tst_cave", "tst_paving"]),
            ("water", ["water"]), ("path", ["tdi_path", "tdi_track"]), ("carpet", ["tc", "tc_blue"])]


def frames(sheet):
    return range(0, 32, 16) if sheet == "water" else range(16)


def painted(name, sheets):
    tiles = [f"Tiles/{sheet}_{i}" for sheet in sheets for i in frames(sheet)]
    keys = "".join(SIGNS[:len(tiles)])
    return {"name": name, "components": {"Tilemap": {"keys": keys, "palette": tiles, "rows": [keys]}}}


def clips(bank):
    return [f"{bank}/{file.stem}" for file in sorted((CONTENT / "sounds" / bank).glob("*.ogg"))]


# The places by which the rules of spells and stances know their sounds.
SPELL_SOUNDS = {3: "missile", 7: "cast", 9: "cast", 10: "cast", 11: "cast", 17: "missile", 27: "heal", 36: "cast", 40: "heal"}


def spell_sounds():
    return ["spellSounds/" + SPELL_SOUNDS[place] if place in SPELL_SOUNDS else None for place in range(max(SPELL_SOUNDS) + 1)]


def sounds():
    banks = [folder.name for folder in sorted((CONTENT / "sounds").iterdir()) if folder.is_dir()]
    fields = ("soundFXBank menuSounds alertSounds battleAlerts exitSounds treasureSounds curseSounds campSounds abilitySounds musicSounds spellSounds dialogueSounds "
              "foodSounds elementalHits1 iceHitSound fireHitSound slashFleshHitSound pierceFleshHitSound bluntFleshHitSound acidHitSound genericFleshHitSound "
              "genericBigFleshHitSound hitSounds missSounds wingFlaps footstepsDirt footstepsGrass footstepsWood footstepsStone "
              "footstepsGrit footstepsCarpet footstepsWater").split()
    return {"sfxPlayer": ".", **{bank: clips(bank) for bank in fields if bank in banks}, "spellSounds": spell_sounds(), "treasureSounds": ["treasureSounds/" + sound for sound in MATERIALS["sounds"]]}


def pictures(kind, tiers):
    return {kind + "SpritesTiers": [{kind + "Sprites": ["Items/" + name for name in tier]} for tier in tiers]}


def monsters():
    kinds = sorted(file.stem.split("-")[0] for file in (CONTENT / "templates" / "Prefabs" / "Monsters").glob("*.json"))
    return [f"Characters/{kind}_atlas_1_0" for kind in kinds]


def ring(radius):
    """The tiles of a circle. Seen from its centre no gap is left between them."""
    return sorted({(round(radius * math.sin(math.tau * i / 360)), round(radius * math.cos(math.tau * i / 360)), 0) for i in range(360)})


# Numbers of damage: none, magic, earth, fire, ice, shock, poison, holy, any kind, acid; then wounds by point, edge and club, and the void
DAMAGE_COLORS = ["#ffffff", "#d58cff", "#c08a4e", "#ff7a2e", "#7fd0ff", "#ffe95c", "#8fe04a", "#fff3b0", "#ff5a5a", "#c6ff3d", "#ff5a5a", "#ff5a5a", "#ff5a5a", "#8a5cff"]

# What things are made of: cloth, paper, flesh, wood, iron, silver, coins, stone, bone, nothing, book, leather, chitin, dirt, plant, mineral, gem, food, corundum,
# potion, gold, metal. The words on an item's card have the colour, and whoever takes or wears it hears the sound.
MATERIALS = {
    "materialColor": ("#e8dcc0 #e8dcc0 #e3a98a #c98f5a #b9c4cf #dfeeff #f2c94c #a7a3b0 #efe6cf #b09a78 #d98aa0 #b98a5c #d98a4a #a5805c #8fd07a #7fd6c8 #c79bff #f0cf7a #ff7a6a "
                      "#8fe0b0 #f2c94c #b9c4cf").split(),
    "sounds": "cloth cloth leather wood metal metal coins_1 gem wood cloth leather leather leather cloth cloth gem gem cloth metal glass coins_2 metal".split(),
}

AROUND = [(x, y, 0) for y in (1, 0, -1) for x in (-1, 0, 1)]


def ring_on_ground(name):
    """How far something reaches in a battle."""
    line = {"LineRenderer": {"sortingLayer": "Default", "sortingOrder": 84}, "CircleProjector": {"width": 0.08}}
    return {"name": name, "active": False, "rotation": [90, 0, 0], "components": line}


def manager():
    ui = "./Interface/"
    services = [{"name": cls, "components": {cls: FIELDS.get(cls, {})}} for cls in SERVICES.values()]
    next(s for s in services if s["name"] == "SettingsController")["children"] = [SIZE]
    root = {
        "Tracker": {
            "gameManager": ".", "gameVariables": ".", "database": ".", "soundController": "./Sounds", "partyManager": "./Party", "partyController": "./Party",
            "uiController": "./Interface", "messageQueuer": ui + "Windows/Message Log", "quickSlotButton": FIRST_SLOT, "screenFade": ui + "screen_fade", "tutorialManager": ui + "banter_panel", "deathScreen": ui + "death_screen",
            "saveText": ui + "save_text", "alertText": ui + "alert_text", "overTopText": ui + "over_top_text", "endingText": ui + "ending_text",
            "floatingToolTip": ui + "tooltip_high", "floatingText": ui + "tooltip_high/Text", "floatingToolTip2": ui + "tooltip_low", "floatingText2": ui + "tooltip_low/Text",
            "leftTooltip": ui + "tooltip_left", "leftTooltipText": ui + "tooltip_left/Text", "mapTooltip": ui + "tooltip_map", "mapTooltipText": ui + "tooltip_map/Text",
            "binaryChoiceController": ui + "Choice", "player": "/Player", "playerController": "/Player", "camera": "/Camera",
            "cameraController": "/Camera", "torchImage": "/Player/Torch", "playerFakeRimLighterRenedrer": "/Player/Rim/Light", "shadowingLightObj": "/Player/Torchlight", "shadowingLight": "/Player/Torchlight",
            "spriteCollections": "./Pictures", "ringSprites": "./Pictures", "necklaceSprites": "./Pictures", "stashSprites": "./Pictures", "itemInvoker": "template:Prefabs/Game/itemInvoker",
            "speakingLine": "template:Prefabs/Highlighters/speaking_line",
            **{place: "./" + cls for place, cls in SERVICES.items()},
        },
        "GameVariables": {
            "popUpGameObject": "template:Prefabs/Game/pop_up", "popUpHolder": ui + "Pop-ups", "topPopUpHolder": ui + "Top pop-ups", "findPaths": "./FindPathing",
            "pieSlice": "template:Prefabs/Highlighters/pie_slice", "pieSliceHolder": "./Marks",
            "rangeRing": "./Rings/Outer", "rangeRingInner": "./Rings/Inner",
            "surfaceNameGenerators": [f"./Surfaces/{name}" for name, _ in SURFACES],
            "fogRingTestLocationsDark": ring(3), "fogRingTestLocationsNight": ring(5), "fogRingTestLocationsDay": ring(7), "surroundingLocations": AROUND,
            "formationPositions": [(x, y, 0) for y in (2, 0, -2) for x in (-6, -5, -4, -3)],
            "fogReplacer": "template:Prefabs/Effects/lifting_fog", "fogReplacer2": "template:Prefabs/Effects/lifting_fog",
            "waterAtlas": [f"Tiles/water_{i}" for i in range(32)],
            "chatBubbleSprites": ["Interface/Attention1", "Interface/Attention1", "Interface/QuestMarker", "Interface/QuestMarker"],
            "damageColor": DAMAGE_COLORS, "materialColor": MATERIALS["materialColor"],
            "approvedBowImages": list(range(88)), "affirmative": "#8fd07a", "negative": "#e07a5f", "neutral": "#f3e6c8", "defaultLighting": "#ffffff", "fakeRimLightingMaterial": "Materials/rim_light",
        },
        "MagicWordGenerator": {},
        "Database": {
            "partyManager": "./Party", "availableSkills": SKILLS, "defaultSkillsHolder": "template:Prefabs/Game/skills", "traitHolder": "template:Prefabs/Game/traits"},
    }
    party = {"name": "Party", "components": {"PartyController": {
        "database": "..", "uiController": "../Interface", "trainingTextTitle": ABOUT + "Title", "trainingText": ABOUT + "Text", "inventoryHolder": "../Inventory", "deadTint": "#6e2f36", "poisonedTint": "#a8e06a", "frostTint": "#9fd4ff", "partyCollection": [f"template:Prefabs/Characters/{name}" for name in HEROES]}}}
    return {"name": "GameManager", "template": "Prefabs/Game/items", "components": root, "children": [
        party, {"name": "Inventory"}, {"name": "Loot"}, {"name": "Marks"}, {"name": "Rings", "children": [ring_on_ground("Outer"), ring_on_ground("Inner")]},
        {"name": "Sounds", "components": {"AudioSource": {}, "SoundController": sounds()}},
        {"name": "Pictures", "components": {
            "RingSprites": pictures("ring", [["ring_1", "ring_2", "ring_3", "ring_4"]] * 3), "NecklaceSprites": pictures("necklace", [["necklace_1", "necklace_2", "necklace_3"]] * 3),
            "SpriteCollections": {"allEnemySprites": monsters()}, "StashSprites": pictures("stash", [["satchel_1"]] * 3)}},
        {"name": "Surfaces", "active": False, "children": [painted(*surface) for surface in SURFACES]},
        *services, interface()]}


# Every hero's skills, in this order
SKILLS = ("HandToHandWeapons Awareness Evasion OneHandedWeapons TwoHandedWeapons RangedWeapons MonsterLore Survival FirstAid Music Disarm Stealth Identify Barter "
          "Brew").split()
HEROES = ["Reziri", "Zezu", "Veriviv"]


def leader():
    return {"name": "Player", "template": "Prefabs/Game/creature", "layer": "PlayerLayer", "components": {
        "SpriteRenderer": {"sprite": "Characters/Reziri_atlas_1_0"},
        "EntityController": {"enabled": False},                     # its body: it goes where the leader goes
        "PlayerController": {
            "stealthSprites": ["Interface/hud_stealth", "Interface/hud_stealth_on"], "findPaths": ".", "mainCamera": "/Camera", "camController": "/Camera", "myEntityController": ".", "anim": ".", "mySpriteRenderer": ".", "myCollider": ".",
            "myShadowSpriteRenderer": "./Bender/Shadow", "myRimLighting": "./Rim/Light", "myFakeRimLighterRenedrer": "./Rim/Light", "partyController": "/GameManager/Party", "uiController": "/GameManager/Interface",
            "toggleLight": "/GameManager/ToggleLight", "fixedJoystick": "/GameManager/Interface/Stick"}},
        "children": [
            {"name": "Torch", "active": False, "components": {"SpriteRenderer": {"sortingLayer": "Characters"}}},
            {"name": "Flame", "active": False, "position": [0.35, 0.1], "scale": [0.5, 0.5, 1], "components": {
                "SpriteRenderer": {"sprite": "Props/torch_0", "sortingLayer": "Characters", "sortingOrder": 1},
                "AudioSource": {"clip": "ambience/campfire", "loop": True, "playsAtStart": True, "volume": 0.3}}},
            {"name": "Torchlight", "position": [0, -0.095], "components": {"PointLight": {"color": "#ffc070", "intensity": 1.35, "range": 9}}}]}


def camera():
    return {"name": "Camera", "position": [0, 0, -25], "components": {
        "Camera": {"isLit": True, "background": "#050408"}, "PixelPerfectCamera": {}, "AmbientLight": {"color": "#4a4660"},
        "CameraController": {"thisCamera": ".", "followTarget": "/Player"}}}


# Where fog lifts, its last bit thins out.
LIFTING_FOG = {"name": "Lifting fog", "components": {
    "SpriteRenderer": {"sprite": "Tiles/fog", "sortingLayer": "Foreground"},
    "FadeToNothing": {"fadeSpeed": 2.5, "destroyOnFade": True, "objectAlpha": "#ffffff"}}}


if __name__ == "__main__":
    (CONTENT / "templates" / "Prefabs" / "Effects" / "lifting_fog.json").write_text(json.dumps(LIFTING_FOG, indent=1) + "\n")
    scene = {"objects": [manager(), leader(), camera(), {"name": "SceneManager", "components": {"SceneController": {"sceneTitle": "Tessarine", "loadNewArea": "."}, "LoadNewArea": {}}}]}
    (CONTENT / "scenes" / "menu_start.json").write_text(json.dumps(scene, ensure_ascii=False, indent=1) + "\n")
