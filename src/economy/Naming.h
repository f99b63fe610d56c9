#pragma once
#include "economy/Workbench.h"

// Finds out what things are. It costs nothing, but it may fail; and who has just failed finds it harder for a while.
class IdentifyPanel : public Workbench {
    DESCRIBED(IdentifyPanel, Workbench)
    static float DifficultyOf(const ItemBase& item);                // for the hero on show
    static bool Identify(ItemBase& item);                           // by the hero on show, who learns from it
    void Enabled() override;

private:
    bool Takes(const ItemBase& item) const override;
    bool IsStale() const override;                                  // the hero may try as before
    void Chosen(const Entry& card) override;
    void Prepare(const Piece& piece) override;
    void Do(const Piece& piece) override;
    Color Glow(const ItemBase& item) const override;
    bool isWeary_ = false;
    Ref<ItemBase> revealed_;                                        // stays in the list, so that the player sees what it is
};

// Gives things names of the player's own.
class EngravePanel : public Workbench {
    DESCRIBED(EngravePanel, Workbench)
private:
    bool Takes(const ItemBase&) const override { return true; }
    bool IsStale() const override;                                  // the player has typed another name
    void Prepare(const Piece& piece) override;
    void Do(const Piece& piece) override;
    std::string name_;
};
