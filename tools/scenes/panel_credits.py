"""Who and what stands behind the game."""
from interface import *

CREDITS = [
    ("Tessarine", "A tale of caverns, three moons and those who walk beneath them"),
    ("Story, Rules and World", "The Tessarine company"),
    ("Pictures, Music and Sounds", "Made for this game by the same hands"),
    ("Thanks", "To everybody who shares a campfire with Reziri, Zezu and Veriviv"),
]


def entry(row, heading, text):
    y = 250 - 170 * row
    return [translated(label(heading, heading, (1300, 48), (0, y), font_size=34, font="Title", color=COPPER)), translated(label(heading + " Text", text, (1300, 40), (0, y - 48), font_size=26))]


CONTENT = [part for row, credit in enumerate(CREDITS) for part in entry(row, *credit)]
FIELDS = {}
