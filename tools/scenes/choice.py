"""The window that asks yes or no."""
from interface import *

CHOICE = "/GameManager/Interface/Choice"


def choice():
    answer = lambda name, x: translated(button(name, name, (170, 56), (x, -70), [{"on": CHOICE, "call": f"BinaryChoiceController.{name}Button"}]))
    question = label("Question", "", (560, 110), (0, 40), font_size=26, color=INK)
    return element("Choice", (640, 260), active=False, children=[question, answer("Yes", -110), answer("No", 110)], components={
        **picture("parchment", (6, 6)), "BinaryChoiceController": {"questionText": "./Question", "yesButton": "./Yes", "noButton": "./No"}})
