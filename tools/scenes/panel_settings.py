"""The menu behind the gear."""
from interface import *

SCREEN, MANAGER = "/GameManager/Interface", "/GameManager"
MENU = SCREEN + "/Panels/Settings/Menu"

# Name: on whom, what it calls, with what
BUTTONS = {
    "Continue": (SCREEN, "UIController.ToggleSettings"),
    "Save": (MANAGER, "Database.EnablePopUp", "Save"),
    "Load": (MANAGER, "Database.EnablePopUp", "Load"),
    "Preferences": (MENU, "GameMenu.ShowPreferences"),
    "Credits": (SCREEN, "UIController.ToggleCredits"),
    "Quit": (MENU, "GameMenu.Quit"),
}


def entry(row, name, on, operation, argument=None):
    press = {"on": on, "call": operation, **({"with": argument} if argument else {})}
    made = button(name, name, (340, 68), (0, 184 - 84 * row), [press])
    made["children"][0]["components"]["Label"]["fontSize"] = 30
    return made if name == "Quit" else translated(made)          # whose words change


CONTENT = [element("Menu", (0, 0), components={"GameMenu": {"quitText": "./Quit/Text"}}, children=[entry(i, name, *press) for i, (name, press) in enumerate(BUTTONS.items())])]
FIELDS = {}
