/*
 * Sells lessons in one skill to the hero on show. TrainSkillSetup takes the keeper's offer and
 * opens the panel; Write then works out texts, price and whether the button can be pressed, from
 * the current hero, skill and gold. TrainSkill relies on that button state as its only check, so
 * whatever changes level or gold has to be followed by Write.
 */
#include "economy/TrainingPanel.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "economy/ShopController.h"
#include "exploration/PartyController.h"
#include "input/Navigation.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"

DESCRIBE(TrainingPanel, TrainSkill);

static constexpr float lesson = 10;                     // points of progress

static std::string Line(const char* key, const char* english) { return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, english); }
static std::string In(const char* color, const std::string& text) { return std::string("<color=") + color + ">" + text + "</color>"; }

// An offer with fewer than three parts leaves the panel as it was. A level that cannot be read
// becomes 0, and with an upper level of 0 the button stays off for every skill level from 0 up.
void TrainingPanel::TrainSkillSetup(const ShopController& keeper, const std::string& offer) {
    const std::vector<std::string_view> parts = Parts(offer);
    if (parts.size() < 3) return;
    skill_ = parts[0];
    lowest_ = ReadWhole(parts[1]).value_or(0);
    stop_ = ReadWhole(parts[2]).value_or(0);
    costPerLevel_ = float(keeper.costToTrain);
    object.SetActive(true);
    Write();
}

void TrainingPanel::Update() {
    // Write notes both values anew, so the texts and the picture are made again after a change and
    // not in every frame.
    if (pupil_ != Shown().characterStats || gold_ != Party().goldCoins) Write();
}

Ref<SkillBase> TrainingPanel::Skill() const { return Parser::GetSkillBase(pupil_->skillsHolder->mySkills, skill_); }

void TrainingPanel::Write() {
    pupil_ = Shown().characterStats;
    gold_ = Party().goldCoins;
    // Button and price are reset first, because the early return for a hero without the skill
    // leaves them like this.
    trainButton->interactable = false;
    price->text.clear();
    picture->sprite = Content::Load<Sprite>("Abilities/" + skill_);
    const Ref<SkillBase> skill = Skill();
    skillName->text = pupil_->displayName + " – " + (skill ? LocalizationHelper::GetSkillInfo(skill, LocalizationHelper::SkillTextType::Text, "Skills_Main") : skill_);
    if (!skill || !skill->doIHaveThisSkill) {
        facts->text = In("#FF0000", Line("You_do_not_have_this_skill", "You do not have this skill") + "!");
        return;
    }
    const int missing = Tracker::ST->leveler->PointsToNextLevel(pupil_, *skill, int(skill->skill_Lvl));
    facts->text = In("#FAC960", Line("Add_10_Points_To_Progress", "Add 10 Points To Progress"))
        + "\n" + Line("Current_Skill_Level", "Current Skill Level") + ": " + In("#FFA000", NumberText(skill->skill_Lvl))
        + "\n" + Line("Points_to_Next_Level", "Points to Next Level") + ": " + In("#FFA000", NumberText(missing))
        + "\n" + Line("Min_Level_To_Train", "Min Level To Train") + ": " + (skill->skill_Lvl < 1 ? In("#FF0000", "1") : In("#00BFFF", NumberText(lowest_)))
        + "\n" + Line("Max_Level_To_Train", "Max Level To Train") + ": " + In("#00BFFF", NumberText(stop_));
    // The price grows with the level: at 20 gold per level, a skill of level 3 costs 60. The upper
    // level is exclusive, so an offer until 5 ends once level 5 is reached.
    const float cost = skill->skill_Lvl * costPerLevel_;
    const bool isPayable = cost <= float(gold_);
    price->text = In(isPayable ? "#FFFFFF" : "#FF0000", Line("Gold_Cost", "Cost") + ": " + NumberText(cost) + " ");
    trainButton->interactable = isPayable && skill->skill_Lvl >= float(lowest_) && skill->skill_Lvl < float(stop_);
}

void TrainingPanel::TrainSkill() {
    if (!trainButton->interactable) return;
    const Ref<SkillBase> skill = Skill();
    // The price is taken before SetSkillLvl can raise the level it depends on. Rounding cannot
    // overdraw: 12.5 is payable from 13 gold on and takes 12.
    Party().goldCoins -= int(HalfEven(skill->skill_Lvl * costPerLevel_));
    skill->skill_Progress += lesson;
    Tracker::ST->leveler->SetSkillLvl(pupil_, pupil_->object, *skill);
    pupil_->CalculateEquipmentBonuses();
    SoundController& sounds = Sounds();
    sounds.Play(Cues::coinsFall);
    Write();
    FocusOnLesson();
}

void TrainingPanel::FocusOnLesson() const { if (trainButton->interactable) Navigation::GoOnAt(trainButton->object); }
