#pragma once
#include "input/Claim.h"
#include "platform/Component.h"

class Button;
class EntityController;
class Image;
class Sprite;
class TextGraphic;

// The window in which the party gives something to a creature, sends its pet away, or harvests with a bucket. The world stands still
// behind it.
class ExchangeController : public Component {
    DESCRIBED(ExchangeController)
    NEEDED(Handle<TextGraphic>, titleText);
    NEEDED(Handle<Button>, giveButton);
    NEEDED(Handle<Button>, toolButton);
    FIELD(Handle<Image>, givePicture);                  // what is asked for
    FIELD(Handle<Image>, toolPicture);
    FIELD(Ref<Sprite>, exchangeDefaultSprite);          // when it is nothing
    FIELD(List<Ref<Sprite>>, toolSprites, newList);     // the second is a bucket
    FIELD(int, giveIndex, 99);                          // which of its wishes
    FIELD(Handle<EntityController>, entityController);  // with whom: one of these
    FIELD(Handle<class ToggleController>, lastToggle);

    void Open(Handle<EntityController> eC);             // none: for a thing of the scene, which says what it yields
    void SetButtonStates(Handle<EntityController> eC, const std::string& titleTextTX);
    void SetToggleTakes(const std::string& harvestMethod, const std::string& harvestItem, const Ref<Sprite>& takeSprite);
    void GiveItem();
    void UseHarvestTool();
    void Harvest(const std::string& harvestItem);       // a bucket becomes what it is filled with
    void CloseExchangeController();

private:
    bool IsPet() const;
    void OfferGift();
    void SendAway();
    void Adopt();
    Held hands_;
};
