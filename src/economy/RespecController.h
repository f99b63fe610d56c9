#pragma once
#include "input/Claim.h"
#include "platform/Component.h"
#include <array>

class Button;
class EntityStats;
class Image;
class TextGraphic;

// Moves a hero's points from one attribute to others, for gold. All of them must be spent before it is done.
class RespecController : public Component {
    DESCRIBED(RespecController)
    NEEDED(Handle<Image>, charImage);
    NEEDED(List<Handle<Object>>, rows, newList);                // named after the attributes, in their order; each with "Value" and "Bonus"
    NEEDED(Handle<TextGraphic>, pointsDisplay);
    NEEDED(Handle<TextGraphic>, statName);                      // explains what was pressed last
    NEEDED(Handle<TextGraphic>, infoText);
    NEEDED(Handle<TextGraphic>, goldCostText);
    NEEDED(Handle<Button>, acceptButton);

    void SetupRespeccer(Vec3 station);                          // for the leader; there stands what opened it
    void ResetRespeccer();                                      // for the hero on show, anew
    void ChangeStatAmountPlus(const std::string& attribute) { Step(attribute, 1); }
    void ChangeStatAmountMinus(const std::string& attribute) { Step(attribute, -1); }
    void AcceptStats();
    void CloseRespec();                                         // nothing has changed

    int GoldCost() const;

private:
    void Step(const std::string& attribute, int by);
    void UpdateInfo();
    static void CheckStat(TextGraphic& value);                  // coloured by how it stands to the usual

    Handle<EntityStats> hero_;
    std::array<float, 6> before_{}, values_{};
    int points_ = 0;                                            // free
    Vec3 station_;
    Held hands_;
};

// Where it can be done: a mirror that shows what one could have become.
class RespecStation : public Component {
    DESCRIBED(RespecStation)
    FIELD(float, clickdistance, 2);
    void Start() override;
    void OnMouseDown() override;
    void OnMouseUp() override;

private:
    bool IsInReach() const;
};
