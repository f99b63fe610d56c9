#pragma once
#include "ui/ListPage.h"

// The party's quests, step by step. What is new is marked until it was read.
class QuestPage : public ListPage {
    DESCRIBED(QuestPage, ListPage)
    void Gather() override;
    void Chosen(const Entry& card) override;
};

// What the party can cook and brew.
class RecipePage : public ListPage {
    DESCRIBED(RecipePage, ListPage)
    void Gather() override;
};

// The monsters that the party has met, and what it has learned about them.
class BestiaryPage : public ListPage {
    DESCRIBED(BestiaryPage, ListPage)
    void Gather() override;
};

// The party's book in the corner of the screen: its options open the pages.
class LoreMenu : public Component {
    DESCRIBED(LoreMenu)
    void Open();
};
