#pragma once
#include "ui/ListPage.h"
#include <functional>

class Button;
class Clip;
class ItemBase;

// One service of a keeper: on the left the things of the party that it can be done to, on the right the chosen one, with what would be
// done to it and the price. Nothing happens before the button is pressed. What somebody wears stands last, and says that it has to be
// taken off first.
class Workbench : public ListPage {
    DESCRIBED(Workbench, ListPage)
    NEEDED(Handle<TextGraphic>, offer);                 // what would be done, and the price
    NEEDED(Handle<Button>, workButton);
    FIELD(Ref<Clip>, sound);                            // of the work

    void Work();                                        // on the chosen thing

protected:
    struct Piece { Handle<Object> thing; Ref<ItemBase> item; std::string wearer; };
    virtual bool Takes(const ItemBase& item) const = 0;
    virtual void Prepare(const Piece&) {}               // writes the offer, and says whether the button can be pressed
    virtual void Do(const Piece& piece) = 0;
    virtual Color Glow(const ItemBase&) const { return {0, 0, 0, 0}; }                  // of its picture, once that is done; none: it does not

    void Gather() override;
    void Chosen(const Entry& card) override;
    Handle<Button> Deed() const override { return workButton; }
    bool IsStale() const override;                      // another hero looks on
    void Finish(const Ref<ItemBase>& item, Color glow); // it has changed: the list anew, and the same thing chosen
    // What the card will say after this change, as far as that is certain: the lines that become others.
    static std::string Foresee(const Piece& piece, const std::function<void(ItemBase&)>& change);
    const Piece* Picked() const { return chosen_ < int(pieces_.size()) ? &pieces_[std::size_t(chosen_)] : nullptr; }

    static std::string Line(const char* key, const char* english);                     // in the player's language
    static std::string Price(const std::string& what, bool isPayable);                  // red if it is not

private:
    void AddPiece(const Handle<Object>& thing, const std::string& wearer);
    void ReFindItem(const Ref<ItemBase>& item);
    std::vector<Piece> pieces_;
    Handle<Object> onlooker_;
};
