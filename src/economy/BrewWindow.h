#pragma once
#include "economy/BrewController.h"
#include "ui/ListPage.h"

class Button;
class Image;

// The kettle from near by, with what the party could put in. A press lays a thing on the table, a press there takes it back.
class BrewWindow : public ListPage {
    DESCRIBED(BrewWindow, ListPage)
    NEEDED(List<Handle<Object>>, places, newList);              // on the table; each with "Picture" and "Number", as the next
    NEEDED(Handle<Object>, output);
    NEEDED(Handle<Button>, brewButton);
    NEEDED(Handle<Button>, takeButton);

    void BrewToggle(BrewController& kettle);
    void Close();                                               // the party takes everything along
    void ToggleRecipesWithinBrew();                             // beside it
    void Choose();
    void TakeBack();                                            // from the place that was pressed
    void Brew();
    void Take();
    void ReadPotion();                                          // about the one that waits

private:
    void Gather() override;
    void Chosen(const Entry& card) override;
    bool IsStale() const override;                              // another hero brews, or a recipe was put in
    void RefreshBrewingMenu();
    static void Draw(const Object& place, const Handle<Object>& thing, int count);

    Handle<BrewController> kettle_;
    std::vector<Handle<Object>> things_;
    Handle<Object> brewer_;
    std::array<BrewController::Place, 3> drawn_;
};
