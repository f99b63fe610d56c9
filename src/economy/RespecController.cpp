/*
 * Lets the player click a station and move the shown hero's attribute points about for gold. A
 * click in reach passes the station's position to the controller, which copies the hero's own
 * values into before_ and values_. The plus and minus buttons change only these working copies and
 * the free points, through Step; after each change UpdateInfo redraws the window and decides
 * whether the accept button works. Nothing reaches the hero until AcceptStats writes the values
 * back, takes the gold and closes the window.
 */
#include "economy/RespecController.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "economy/Station.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/CameraShake.h"
#include "presentation/LevelUpEffect.h"
#include "presentation/SoundNames.h"
#include "rules/Attributes.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

using LocalizationHelper::Say;

DESCRIBE(RespecController, ChangeStatAmountPlus, ChangeStatAmountMinus, AcceptStats, CloseRespec);
DESCRIBE(RespecStation);

static constexpr int pricePerChange = 500;

// ---- The mirror

void RespecStation::Start() { Scene().respecController = *this; }

// The leader must be near enough, with the telekinesis range added to the station's own, and no
// menu nor this window may be open already.
bool RespecStation::IsInReach() const {
    const UIState& shown = Shown();
    if (!Scene().TakesClicks() || shown.aMenuIsOpen() || shown.respeccing || !Tracker::ST->respecMenu) return false;
    return Distance(Vec2(Leader().object.Position()), Vec2(object.Position())) <= clickdistance + Tracker::ST->spellDetails->telekinesisRange;
}

void RespecStation::OnMouseDown() { if (IsInReach()) Leader().StopPlayerMovement(false, false); }

void RespecStation::OnMouseUp() {
    const float reach = clickdistance + Tracker::ST->spellDetails->telekinesisRange;
    // This comes before the test of reach, which would simply drop a click from afar. On arrival
    // the same method runs again and opens the window.
    if (Leader().IsSentTo(object, reach)) return Leader().GoAndUse(object, reach, [it = Handle<RespecStation>(*this)] { it->OnMouseUp(); });
    if (!IsInReach()) return;
    Leader().upClickDamper = 2;
    Tracker::ST->respecMenu->SetupRespeccer(object.Position());
}

// ---- Opening and closing

void RespecController::SetupRespeccer(Vec3 station) {
    station_ = station;
    Station::Enter(Shown().respeccing);
    // The hold on clicking lasts until CloseRespec resets hands_; each way out of the window has
    // to pass there.
    hands_ = Scene().disableAllClicking.Hold();
    object.SetActive(true);
    ResetRespeccer();
}

void RespecController::ResetRespeccer() {
    hero_ = Shown().characterStats;
    points_ = 0;
    // Both arrays start alike, so the cost begins at zero. Only the hero's own values are copied;
    // bonuses stay out and are merely shown beside them.
    for (std::size_t i = 0; i < values_.size(); ++i) before_.at(i) = values_.at(i) = (*hero_).*heroAttributes[i].own;
    charImage->sprite = Shown().ui_SlotImages[Party().allCharacterStats.IndexOf(hero_)]->sprite;
    statName->text = infoText->text = "";
    UpdateInfo();
}

void RespecController::CloseRespec() {
    object.SetActive(false);
    hands_.reset();
    Station::Leave(Shown().respeccing);
}

// ---- Points

void RespecController::Step(const std::string& name, int by) {
    const auto* const attribute = std::ranges::find_if(heroAttributes, [&](const HeroAttribute& a) { return a.name == name; });
    // An unknown attribute name changes nothing, not even the explanation.
    if (attribute == std::end(heroAttributes)) return;
    statName->text = Say(attribute->title);
    infoText->text = Say(attribute->about);
    float& value = values_.at(std::size_t(attribute - heroAttributes));
    // The price is taken at the lower end of the step, whichever way it goes: 12 to 13 and 13 to
    // 12 both use StepCost(12). Thus a step back returns exactly what the step cost. Going down
    // makes the price negative, which frees points.
    const int price = by * HeroAttribute::StepCost(int(std::min(value, value + float(by))));
    // A refused step still leaves the explanation of the attribute on show, since the texts are
    // set above.
    if (value + float(by) < HeroAttribute::lowest || price > points_) return;
    value += float(by);
    points_ -= price;
    UpdateInfo();
}

// Counts the distance from the starting values, not the presses, so a step taken back costs
// nothing. One attribute down by 1 and another up by 1 are two changes: 2 * 500 = 1000 gold.
int RespecController::GoldCost() const {
    float changes = 0;
    for (std::size_t i = 0; i < values_.size(); ++i) changes += std::abs(values_.at(i) - before_.at(i));
    return int(changes * pricePerChange);
}

// Reads the number back out of the text, so the text must be set first; what cannot be read counts
// as usual and stays white.
void RespecController::CheckStat(TextGraphic& value) {
    constexpr Color high{0, 1, 1, 1}, usual{1, 1, 1, 1}, low{1, 0, 0, 1};
    const float number = ReadFloat(value.text).value_or(HeroAttribute::usual);
    value.color = number > HeroAttribute::usual ? high : number < HeroAttribute::usual ? low : usual;
}

void RespecController::UpdateInfo() {
    // Rows, values_ and heroAttributes are matched by index alone; a row out of order would show
    // another attribute's value.
    for (int i = 0; i < rows.Count(); ++i) {
        const float value = values_.at(std::size_t(i)), enhanced = (*hero_).*heroAttributes[i].enhanced;
        TextGraphic& text = *rows[i]->Child("Value")->Get<TextGraphic>();
        text.text = NumberText(value);
        CheckStat(text);
        rows[i]->Child("Bonus")->Get<TextGraphic>()->text = enhanced != 0 ? "+" + NumberText(enhanced) : "";
    }
    pointsDisplay->text = Say("Free points") + ": " + NumberText(points_);
    const int cost = GoldCost();
    const bool isPayable = Party().CheckGoldAmount(cost);
    goldCostText->text = (isPayable ? "<color=#FFFFFF>" : "<color=#FF0000>") + Say("Gold_Cost", "Cost") + ": " + NumberText(cost)
        + " / " + NumberText(Party().goldCoins) + "</color>";
    // Free points left over block the button as well as too little gold. AcceptStats relies on
    // this state instead of testing again, so whatever changes values_ or points_ must end in
    // UpdateInfo.
    acceptButton->interactable = points_ == 0 && isPayable;
}

// ---- Done

void RespecController::AcceptStats() {
    if (!acceptButton->interactable) return;
    const int cost = GoldCost();
    for (std::size_t i = 0; i < values_.size(); ++i) (*hero_).*heroAttributes[i].own = values_.at(i);
    hero_->CalculateEquipmentBonuses();                             // life and mana follow
    const Handle<CombatController> fighter = hero_->entityController->combatController;
    fighter->iveBeenActivatedAlready = true;
    fighter->checkedIn = false;
    fighter->moveLimit = 100;
    fighter->numberOfActionsLeft = hero_->numberOfActions;

    // The light is only decoration: without its template the change still goes through.
    if (const Handle<Object> model = Content::Template("Prefabs/Effects/lvl_up_1-1")) {
        LevelUpEffect& light = *model->Copy(Vec3(station_.x, station_.y, 10))->Get<LevelUpEffect>();
        light.endScale = 2;
        light.scaleSpeed = 5;
    }
    Variables().StartOutlineFlash(0, fighter, Party().FigureOf(*hero_).outlinerSpriteRenderer, {1, 1, 1, 1}, 1, 1, 2, true, true, 3, 1, 0, false);
    CameraShake::Shake(2, 0.075f);
    Sounds().Play(Cues::heroJoins);
    Party().goldCoins -= cost;
    // Accepting with nothing changed is free and does not count as a use.
    if (cost > 0) Progress().usedRespecc = true;
    CloseRespec();
}
