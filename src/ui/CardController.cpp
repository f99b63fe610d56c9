/*
 * Shows the guide: a list of titles and the text of one card. The table below and allCards share
 * their index, so a title, its button and its text belong together by position. Enabled writes the
 * titles and opens the first card; a press goes through EnableCard and TellAbout to ShowCard. That
 * one chooses the words for pointer or buttons, adds the counts of marks and runes to the card
 * about them, and colours the chosen title.
 */
#include "ui/CardController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "input/ButtonNames.h"
#include "input/UIJoystickController.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"

using LocalizationHelper::Say;

DESCRIBE(CardController, EnableCard);

namespace {
// The key also leads to "_Title" and "_Buttons", so "Guide_Map" has "Guide_Map_Title" and
// "Guide_Map_Buttons". Without byButtons one text serves every way of playing.
struct Card { const char *key, *title, *text, *byButtons = nullptr; };        // keys and pads may need other words
// The order is that of allCards, and the first card is the one that opens. Words in braces, such
// as {walk}, belong in byButtons only: the other text does not go through ButtonNames::FillIn.
constexpr Card cards[] = {
    {"Guide_Walking", "On the Way", "Press on the ground and the party walks there; hold, and it follows the pointer. W, A, S and D or a stick lead it as well.\n\nPress on what you meet: doors, chests, people. If it is too far away, the party walks there first.",
     "The party walks with {walk}.\n\n{use} uses what stands before the leader: doors, chests, people. Hold {near} to choose among all that is near. With {buttons} you reach the buttons around the field."},
    {"Guide_Party", "The Party", "The portraits show life in red and mana in blue. Press one to see what that hero wears and can do. Drag one onto another to change the order: the first leads.\n\nIn the inventory, Formation tells where everybody stands when a battle begins.",
     "The portraits show life in red and mana in blue. {bags} shows what each hero wears and can do. Hold {confirm} on a portrait and move to another one to change the order: the first leads.\n\nIn the inventory, Formation tells where everybody stands when a battle begins."},
    {"Guide_Map", "The Map", "The map shows what the party has seen, and what it has found. Drag it, or turn the wheel to come nearer.\n\nA right press sets a flag, and the button with the leader's face sends the party there. Two quick presses do both at once.",
     "The map shows what the party has seen, and what it has found. Move over it with {walk}, come nearer with {nearer}, and go farther away with {farther}.\n\n{use} sets a flag in the middle, and {confirm} sends the party there."},
    {"Guide_Hands", "Eyes and Hands", "Search for one kind of thing, and the party will sooner notice it. It can look around anew every fifteen seconds.\n\nThe hand casts spells, uses things, digs, and whispers words that you have learned."},
    {"Guide_Battle", "In Battle", "Everybody has a turn, in the order shown above. Walk as many steps as are left, and act: press an enemy to strike it, or choose a skill below first.\n\nSmall pictures over somebody's head show what works on them. Point there, and the upper line says what it is, and for how many rounds.\n\nA turn can be ended, or put off until the next one has had his.\n\nThe difficulty in the preferences makes monsters stronger or weaker.",
     "Everybody has a turn, in the order shown above. Walk as many steps as are left, and act: move the frame onto a tile or an enemy and press {confirm}. With {skills} you reach the skills below.\n\nSmall pictures over somebody's head show what works on them. Move the frame there, and the upper line says what it is, and for how many rounds.\n\n{end turn} ends a turn. It can also be put off until the next one has had his.\n\nThe difficulty in the preferences makes monsters stronger or weaker."},
    {"Guide_Camp", "Camp and Night", "Rest heals wounds and brings mana back. One hero may tend the others, one keeps watch, one plays.\n\nAt night you see less, and are seen less. A torch changes both.\n\nLong ways tire the party, and the tired recover less. The preferences say how much."},
    {"Guide_Moons", "Three Moons", "Tethrys, Gammon and Miala go round on the clock in the corner. When one stands highest, whatever belongs to it is stronger, and some doors open."},
    {"Guide_Marks", "Marks and Runes", "Old places are full of signs. Plaques explain them: what the party has read, it knows."},
    {"Guide_Crafting", "Crafting", "Potions are brewed at a kettle: one stands in the vale, in front of the house near the well. A recipe says what goes in, and in which order. Anything else only boils away.\n\nIn Dizaruz, Dorn forges and sharpens, Irikag identifies and engraves, and Kazimar enchants. Ask them for their services."},
};
constexpr Color gold{0.98f, 0.79f, 0.38f, 1}, plain{0.95f, 0.9f, 0.78f, 1};
}

// A sign has the name of its place in what the party knows.
static bool IsKnown(const Object& sign, const List<bool>& knowledge) {
    // A name that is no number becomes -1 and counts as unknown. So does a place beyond the list:
    // sign "7" is unknown while only five entries are stored.
    const int place = ReadWhole(sign.name).value_or(-1);
    return place >= 0 && place < knowledge.Count() && knowledge[place];
}

static std::string Known(const char* what, const Object& signs, const List<bool>& knowledge) {
    int known = 0;
    // A bool adds 0 or 1. The total is the number of signs under the object, not the length of the
    // stored list, so three known among twelve signs read "3 / 12".
    for (const Handle<Object>& sign : signs.Children()) known += IsKnown(*sign, knowledge);
    return "\n" + Say(what, what) + ": " + std::to_string(known) + " / " + std::to_string(signs.ChildCount());
}

void CardController::Enabled() {
    for (int i = 0; i < std::min(allCards.Count(), int(std::size(cards))); ++i) allCards[i]->text = Say(std::string(cards[i].key) + "_Title", cards[i].title);
    // The titles need no game, but ShowCard reads the progress and the tracker, so it waits until
    // both are there.
    if (Tracker::ST && Tracker::ST->gameVariables && Variables().myVariables) ShowCard(0);
}

// The number is not checked here. Callers pass 0 or an index below the lengths of both table and
// list, and a new caller has to do the same.
void CardController::ShowCard(int card) {
    const Card& shown = cards[card];
    titleText->text = Say(std::string(shown.key) + "_Title", shown.title);
    // byButtons is tested first, so the controller is asked only where there are other words to
    // choose.
    const bool isForButtons = shown.byButtons && Tracker::ST->uiJoystickController->IsPlayedByButtons();
    cardText->text = isForButtons ? ButtonNames::FillIn(Say(shown.key + std::string("_Buttons"), shown.byButtons)) : Say(shown.key, shown.text);
    // Compared as string_view, by its characters; two plain pointers would be compared by address.
    const bool isAboutSigns = shown.key == std::string_view("Guide_Marks");
    // Has to follow the assignment above, which replaces the whole text; that way the counts do
    // not pile up when the card is opened again.
    if (isAboutSigns) cardText->text += "\n" + Known("Marks known", *markKnowledge, Progress().markKnowledge) + Known("Runes known", *runeKnowledge, Progress().runeKnowledge);
    signs->SetActive(isAboutSigns);
    CheckMarkAndRuneKnowledge();
    // Goes through the whole list, so the title chosen before turns plain again without being
    // remembered.
    for (int i = 0; i < allCards.Count(); ++i) allCards[i]->color = i == card ? gold : plain;
}

// A sign must have a child "Unknown" and a child "Known"; exactly one of them is switched on.
// IsKnown decides here as it does for the counts, so pictures and numbers agree.
void CardController::CheckMarkAndRuneKnowledge() const {
    const auto show = [](const Object& pictures, const List<bool>& knowledge) {
        for (const Handle<Object>& sign : pictures.Children()) {
            sign->Child("Unknown")->SetActive(!IsKnown(*sign, knowledge));
            sign->Child("Known")->SetActive(IsKnown(*sign, knowledge));
        }
    };
    show(*markKnowledge, Progress().markKnowledge);
    show(*runeKnowledge, Progress().runeKnowledge);
}

void CardController::TellAbout(const Object& button) {
    // A title is matched by its parent, so the text has to lie directly under its button. For a
    // button that belongs to no title the present card stays.
    for (int i = 0; i < std::min(allCards.Count(), int(std::size(cards))); ++i) if (allCards[i]->object.Parent().OrNull() == &button) ShowCard(i);
}

void CardController::EnableCard() {
    // The sound below is played even if nothing is selected.
    if (const Handle<Object> button = Interface::Selected()) TellAbout(*button);
    Sounds().Play(Cues::listOpens, 0.25f);
}
