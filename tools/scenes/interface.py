"""Pieces of the game's interface, as objects of a scene or template.

    panel("Shop", (600, 400), children=[label("Title", "Shop", at=(0, 170), size=(560, 40), font_size=32),
                                        button("Close", "Close", at=(0, -160), size=(160, 48), click=[{"call": "Hide"}])])

Sizes are in units of a 1920 x 1080 screen; places count from the middle of the parent unless an anchor is given.
"""

INK, LIGHT, COPPER = "#2b2018", "#f3e6c8", "#e0a458"


def element(name, size, at=(0, 0), anchor=(0.5, 0.5), pivot=None, components=None, children=None, active=True, stretch=None):
    """`stretch` gives (left, bottom, right, top) margins to the parent's sides instead of a size and a place."""
    if stretch is not None:
        left, bottom, right, top = stretch
        rectangle = {"anchorMin": [0, 0], "anchorMax": [1, 1], "pivot": [0.5, 0.5],
                     "sizeDelta": [-left - right, -bottom - top], "anchoredPosition": [(left - right) / 2, (bottom - top) / 2]}
    else:
        rectangle = {"anchorMin": list(anchor), "anchorMax": list(anchor), "pivot": list(pivot or (0.5, 0.5)),
                     "sizeDelta": list(size), "anchoredPosition": list(at)}
    made = {"name": name, "components": {"Element": rectangle, **(components or {})}}
    if not active:
        made["active"] = False
    if children:
        made["children"] = children
    return made


def picture(sprite, border=(0, 0), **more):
    return {"Image": {"sprite": "Interface/" + sprite, "border": list(border), **more}}


def image(name, sprite, size, at=(0, 0), border=(0, 0), is_target=False, **place):
    look = {"Image": {"sprite": sprite, "border": list(border), "isTarget": is_target}}
    return element(name, size, at, components=look, **place)


def words(text, font_size=24, color=LIGHT, font=None, alignment=(0.5, 0.5), **more):
    return {"text": text, "fontSize": font_size, "color": color, "alignment": list(alignment), "isTarget": False, **({"font": font} if font else {}), **more}


def label(name, text, size=(0, 0), at=(0, 0), font_size=24, color=LIGHT, font=None, alignment=(0.5, 0.5), more=None, **place):
    return element(name, size, at, components={"Label": words(text, font_size, color, font, alignment, **(more or {}))}, **place)


def panel(name, size, at=(0, 0), children=(), kind="panel", **place):
    border = {"panel": 8, "panel_dark": 4, "parchment": 6}[kind]
    return element(name, size, at, components=picture(kind, (border, border)), children=list(children), **place)


def button(name, text, size=(200, 56), at=(0, 0), click=(), **place):
    look = {**picture("button_0", (5, 5)), "Button": {"onClick": list(click)}}
    return element(name, size, at, components=look, children=[label("Text", text, stretch=(12, 4, 12, 4))], **place)


def cross(name, size, click, **place):
    """Closes a window of this size, from its upper right corner."""
    made = button(name, "", (44, 44), (size[0] / 2 - 14, size[1] / 2 - 14), click, **place)
    made["children"] = [image("Cross", "Interface/cross", (24, 24))]
    return made


def translated(made, key=None):
    """A label, or a button's, that speaks the player's language: its own text is the English one."""
    parts = made["components"] if "Label" in made["components"] else made["children"][0]["components"]
    english = parts["Label"]["text"]
    parts["LocalizedUIText"] = {"localizationKey": key or english, "fallbackText": english}
    return made


def slider(name, size=(300, 32), at=(0, 0), value=0.5, low=0, high=1, changed=(), **place):
    track = element("Track", size, stretch=(16, 8, 16, 8), components=picture("slider", (3, 3)),
                    children=[image("Knob", "Interface/slider_knob", (32, 32), anchor=(0, 0.5))])
    look = {"Slider": {"minValue": low, "maxValue": high, "value": value, "knob": "./Track/Knob", "onValueChanged": list(changed)}}
    return element(name, size, at, components=look, children=[track], **place)


def toggle(name, text, size=(300, 40), at=(0, 0), on=False, changed=(), **place):
    box = element("Box", (32, 32), (16, 0), anchor=(0, 0.5), components=picture("toggle_0"),
                  children=[element("Mark", (32, 32), stretch=(0, 0, 0, 0), components=picture("toggle_1"))])
    look = {"Toggle": {"isOn": on, "mark": "./Box/Mark", "onValueChanged": list(changed)}}
    return element(name, size, at, components=look, children=[box, label("Text", text, alignment=(0, 0.5), more={"isTarget": True}, stretch=(44, 0, 0, 0))], **place)


def option_list(width, height, upwards=False, components=None):
    """The hidden template that a drop-down copies when it opens."""
    row = element("Item", (0, 44), stretch=None, components={**picture("panel_dark", (4, 4)), "Toggle": {}},
                  children=[label("Item Label", "", alignment=(0, 0.5), stretch=(12, 0, 12, 0))])
    content = element("Content", (0, 0), stretch=(6, 6, 6, 6), components={"LayoutGroup": {"stretches": True, "spacing": [0, 2]}}, children=[row])
    window = element("Viewport", (0, 0), stretch=(0, 0, 0, 0), components={"ClipArea": {}}, children=[content])
    side = {"anchor": (0.5, 1), "pivot": (0.5, 0)} if upwards else {"anchor": (0.5, 0), "pivot": (0.5, 1)}
    return element("Template", (width, height), (0, 2 if upwards else -2), active=False, components={**picture("panel", (8, 8)), **(components or {})}, children=[window], **side)


def dropdown(name, options, size=(260, 48), at=(0, 0), value=0, changed=(), list_height=200, **place):
    """Its only child while closed is the hidden template of the list; the caption stands beside it, under the button's own picture."""
    look = {**picture("button_0", (5, 5)), "Dropdown": {"value": value, "options": [{"text": o} if isinstance(o, str) else o for o in options],
                                                          "caption": f"../{name} Caption", "onValueChanged": list(changed)}}
    return [element(name, size, at, components=look, children=[option_list(size[0], list_height)], **place),
            label(name + " Caption", "", size=(size[0] - 24, size[1]), at=at, **place)]


def scroll_list(name, rows, size=(300, 240), at=(0, 0), row_height=40, **place):
    lines = [label(f"Row {i}", text, size=(0, row_height), alignment=(0, 0.5)) for i, text in enumerate(rows)]
    content = {"name": "Content", "components": {
        "Element": {"anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0, 1], "sizeDelta": [0, 0], "anchoredPosition": [0, 0]},
        "LayoutGroup": {"stretches": True, "fitsContent": True, "paddingLow": [12, 4], "paddingHigh": [4, 4]}}, "children": lines}
    window = element("Viewport", (0, 0), stretch=(6, 6, 26, 6), components={"ClipArea": {}}, children=[content])
    bar = {"name": "Bar", "components": {
        "Element": {"anchorMin": [1, 0], "anchorMax": [1, 1], "pivot": [1, 0.5], "sizeDelta": [16, -12], "anchoredPosition": [-6, 0]},
        **picture("scroll_bar", (3, 3)), "Scrollbar": {"knob": "./Knob"}},
        "children": [element("Knob", (0, 0), stretch=(0, 0, 0, 0), components=picture("scroll_handle", (3, 3)))]}
    look = {**picture("panel_dark", (4, 4)), "ScrollView": {"content": "./Viewport/Content", "viewport": "./Viewport", "verticalBar": "./Bar"}}
    return element(name, size, at, components=look, children=[window, bar], **place)


def canvas(name, children, order=0):
    return {"name": name, "components": {"Element": {}, "Canvas": {"sortingOrder": order}}, "children": children}
