#pragma once
#include "input/Teller.h"
#include "platform/Component.h"

class ShopController;
class TrainingPanel;

// What a keeper does for the party besides trading: one row for each service, then one for each skill that can be learned here.
// Whatever is pressed opens its panel beside the rows.
class ServicesMenu : public Component, public Teller {
    DESCRIBED(ServicesMenu)
    NEEDED(Handle<Object>, column);
    NEEDED(Handle<Object>, entry);                              // to be copied for each row
    NEEDED(Handle<Object>, heading);                            // and before the skills
    NEEDED(List<Handle<Object>>, panels, newList);              // a keeper's flags have the same order
    NEEDED(Handle<TrainingPanel>, training);

    void ServicesToggleProxy(const Handle<ShopController>& keeper);
    void ServicesToggle();                                              // the row that was pressed
    void TellAbout(const Object& row) override;                         // a workbench stays open while the frame passes the others

private:
    void AddRow(const std::string& name, const std::string& text);
    void Show(const Object& row);
    Handle<ShopController> keeper_;
};
