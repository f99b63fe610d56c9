#pragma once
#include "platform/Component.h"

class AchievementBase;
class Label;
class VariableBase;

// All achievements, the banner of a new one, and the page that lists them.
class AchievementController : public Component {
    DESCRIBED(AchievementController)
    FIELD(List<Ref<AchievementBase>>, allAchievements, newList);    // as authored. Every game has copies of its own, which count.
    FIELD(Handle<Object>, banner);                                  // to be copied
    FIELD(Handle<Object>, achievementImages);                       // on the page; the first child is the pattern of the others
    FIELD(Handle<Label>, achievementNameText);
    FIELD(Handle<Label>, descriptionText);
    FIELD(Handle<Label>, numbersText);

    void TestAchivement(const std::string& toTest);                 // counts again what it asks for, and looks whether that is enough
    void PopAchievement(const AchievementBase& achieved);
    void EnableAchievementWindow();                                 // opens the page, or closes it
    void DisplayAchievment(const std::string& achievement);

    void Update() override;

private:
    void UpdateAchievementList(const VariableBase& progress) const;
    void PopulateAchievements();
    Routine ScaleAndWait(Handle<Object> shown);
    Ref<VariableBase> known_;                                       // whose list is up to date
    int numberOfPopUps_ = 0;
    Handle<Object> told_;                                           // by a press, or by keys and pads that came to it
};
