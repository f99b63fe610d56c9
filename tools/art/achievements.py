"""Pictures of achievements: signs like those of abilities, and each once more in grey for whoever has not got it yet."""
import numpy as np
from emblems import *           # the signs
from emblems import drawn
from files import save
from icons import _inside, tile

# name: ground, colour, sign
ACHIEVEMENTS = {
    "Walk1000": ("dirt", "tan", lambda: orbs((-3, -5, 4), (4, 5, 4))), "Walk10000": ("dirt", "straw", steps), "Walk31000": ("blue", "gold", lambda: most(steps() * 0.8, moon() * 0.7)),
    "GatherAllBooksNotes": ("wine", "linen", lambda: np.where((np.abs(X) < 11) & (np.abs(Y) < 8), np.where(np.abs(X) < 1, 0.1, np.where(Y % 4 < 1, 0.5, 1.1)), 0)),
    "HearAllConversations": ("teal", "linen", lambda: most(np.where(np.hypot(X / 12, (Y + 3) / 8) < 1, 0.9, 0), line(-6, -4, -9, -11, 2.4))),
    "LearnAllTopicWords": ("teal", "gold", lambda: most(np.where(np.hypot(X / 12, (Y + 3) / 8) < 1, 0.6, 0), orbs((-5, 3, 2.4), (0, 3, 2.4), (5, 3, 2.4)))),
    "CompleteAllQuests": ("leaf", "gold", lambda: most(line(-9, 0, -3, -8, 2.6), line(-3, -8, 10, 8, 2.6))),
    "LearnAllTraits": ("leaf", "tan", paw), "LearnAllCharacteristics": ("blue", "glow", eye), "BrewEveryPotion": ("violet", "slime", lambda: most(disc(8), line(0, 3, 0, 12, 2.6), line(-4, 12, 4, 12, 1.6))),
    "FindAllObelisks": ("dirt", "stonely", lambda: np.where((np.abs(X) < 4 + Y / 6) & (np.abs(Y) < 12), 1.0 - np.abs(X - 2) / 10, 0)),
    "Collect50Butterflies": ("leaf", "fire", lambda: most(orbs((-6, 4, 5), (6, 4, 5), (-5, -5, 3.6), (5, -5, 3.6)), line(0, 8, 0, -8, 1.4))),
    "ActivateAllAngels": ("blue", "linen", wings), "FindAllUniqueWeapons": ("ember", "steel", lambda: most(line(-9, -9, 10, 10, 2.4), line(9, -9, -10, 10, 2.4))),
    "MemorizeAllSpellbookSpells": ("violet", "glow", spiral), "FindAllSecrets": ("black", "gold", lambda: most(ring(6, 2.2) * (Y < 3), line(0, 0, 0, -11, 2.2), line(0, -10, 5, -10, 1.8))),
    "DecalcifyAllBleakHalls": ("wine", "gold", lambda: most(note(-5, 0), note(5, -2))), "Take50000Damage": ("wine", "red", lambda: most(shield() * 0.7, crack())),
    "Deal200000Damage": ("ember", "fire", burst), "TalkToAllZizavevare": ("green", "straw", lambda: np.where((np.abs(X) < 9) & (Y > 0) & (Y < 11) | (np.abs(X) < Y + 12) & (Y <= 0), 1 - np.abs(X) / 20, 0)),
    "TalkToAllDizaruz": ("copper", "linen", lambda: most(line(-12, 0, 0, 10, 2), line(0, 10, 12, 0, 2), orbs((-6, -6, 3), (0, -4, 3), (6, -6, 3)))),
    "BreakCallorsPottery": ("ember", "gold", lambda: most(burst(10, 13) * 0.8, crack())), "TalkToAllGuards": ("blue", "steel", shield),
    "Flee50Times": ("dirt", "linen", lambda: most(steps() * 0.8, arrow(180, (-1, -11), 20, 1.4))), "FindAllOres": ("dirt", "copper", rocks),
    "MineAllGems": ("black", "ice", lambda: np.where(np.abs(X) + np.abs(Y) < 11, 1.2 - (X + Y + 11) / 24, 0)), "VisitAllMoons": ("blue", "bone", lambda: orbs((-6, 5, 6), (7, 3, 4), (1, -8, 3.4))),
    "TalkToRurora": ("leaf", "linen", lambda: orbs((-5, 2, 5), (2, 3, 5.4), (7, -1, 4.4), (-3, -4, 4.6))), "TalkToYssandra": ("blue", "lake", waves),
    "MilkNonBovine": ("leaf", "slime", lambda: most(np.where((np.abs(X) < 8 - Y / 6) & (Y > -4) & (Y < 10), 0.9, 0), drop(0, 9, 0.4))),
    "MineWithTelekenesis": ("violet", "ice", lambda: most(rocks() * 0.7, ring(13, 1.4))), "PetrifyOcculant": ("dirt", "stonely", lambda: most(eye(), ring(13, 2))),
    "Deal500DamageSingle": ("ember", "gold", bolt), "WinOnNightmare": ("black", "wine", skull), "WinWithoutDying": ("copper", "gold", sun), "DontUseRespecc": ("teal", "gold", lambda: most(ring(10, 2.2), disc(4))),
}


def make():
    for name, (ground, ramp, sign) in ACHIEVEMENTS.items():
        picture = _inside(tile(ground), drawn(sign(), ramp))
        save("Achievements/" + name, picture)
        grey = picture.copy()
        grey[..., :3] = (picture[..., :3].mean(-1, keepdims=True) * 0.55 + 12).astype(np.uint8)
        save("Achievements/" + name + "_UF", grey)
