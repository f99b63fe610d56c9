#pragma once
#include "platform/Component.h"

class Button;
class EntityStats;
class Image;
class ShopController;
class SkillBase;
class TextGraphic;

// A keeper teaches one of its skills to the hero on show: ten points each time. The better the hero, the dearer; and no keeper teaches
// beginners everything, nor masters anything.
class TrainingPanel : public Component {
    DESCRIBED(TrainingPanel)
    NEEDED(Handle<Image>, picture);
    NEEDED(Handle<TextGraphic>, skillName);
    NEEDED(Handle<TextGraphic>, facts);
    NEEDED(Handle<TextGraphic>, price);
    NEEDED(Handle<Button>, trainButton);

    void TrainSkillSetup(const ShopController& keeper, const std::string& offer);      // "Brew/1/5": from level 1 on, until 5
    void TrainSkill();
    void FocusOnLesson() const;                         // by keys and pads, as long as there is one to be had
    void Update() override;                             // another hero came on show, or the gold has changed

private:
    void Write();
    Ref<SkillBase> Skill() const;

    std::string skill_;
    int lowest_ = 0, stop_ = 0;
    float costPerLevel_ = 0;
    Handle<EntityStats> pupil_;
    int gold_ = 0;
};
