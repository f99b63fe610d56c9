#pragma once
#include "ui/ListPage.h"

class Button;
class ItemBase;
class MonsterBase;
class QuestBase;
class QuestPhaseBase;
class RecipeList;
class Toggle;
class TraitBase;

// The party's quests, step by step. What is new is marked until it was read.
class QuestPage : public ListPage {
    DESCRIBED(QuestPage, ListPage)
    NEEDED(Handle<Toggle>, showAllQuests);              // what is listed; each adds to the others
    NEEDED(Handle<Toggle>, showFetchQuests);
    NEEDED(Handle<Toggle>, showKillQuests);
    NEEDED(Handle<Toggle>, showLeadQuests);
    NEEDED(Handle<Toggle>, showDoneQuests);             // and alone: nothing but those

    void SetQuestSortType() { Refill(); }               // another choice of them
    void FillQuestBoxes();                              // opens at the quest at questNum
    void Enabled() override;
    void Forget() override;

private:
    void Gather() override;
    void Chosen(const Entry& card) override;
    bool IsShown(const QuestBase& quest) const;
    static std::string ProgressOf(const QuestPhaseBase& step);
    void Describe(const Ref<QuestBase>& quest);
    void DescribeReward(const QuestBase& quest);
    bool opens_ = true;                                 // where it lay open the last time
};

// What the party can brew, and what it needs for that.
class RecipePage : public ListPage {
    DESCRIBED(RecipePage, ListPage)
    NEEDED(Handle<Button>, fillButton);                 // beside the kettle: puts the ingredients in

    void PutIntoKettle();
    void Close();                                       // back to the kettle, or to the field
    void FillRecipeBoxes() { Refill(); }

private:
    void Gather() override;
    void Chosen(const Entry& card) override;
    bool ShowIngredient(const std::string& ingredient, int before);     // so many of it are needed already; true: the party has one more
};

// The monsters that the party has met, and what it has learned about them.
class BestiaryPage : public ListPage {
    DESCRIBED(BestiaryPage, ListPage)
    NEEDED(Handle<Object>, facts);                      // holds them, two in a row
    NEEDED(Handle<Object>, factTemplate);
    NEEDED(Handle<Toggle>, showMonsterAll);             // whose strengths and weaknesses: of its species, its kind, its body
    NEEDED(Handle<Toggle>, showMonsterSpecies);
    NEEDED(Handle<Toggle>, showMonsterType);
    NEEDED(Handle<Toggle>, showMonsterBody);

    void SetMonsterSortType() { Show(chosen_); }
    void FillMonsterStatBoxes();                        // opens at monsterLoreIndex
    void Enabled() override;
    void Forget() override;

private:
    void Gather() override;
    void Chosen(const Entry& card) override;
    void AddFact(const char* name, bool isKnown, const std::string& value);
    void ShowNumbers(const MonsterBase& page, Object& monster);
    void ShowTraits(const MonsterBase& page, const Object& monster, int goodOrBad);
    void ShowTrait(const Ref<TraitBase>& trait, const char* color);
    void ShowLesson(const MonsterBase& page);
    bool opens_ = true;                                 // where it lay open the last time
};

// For whoever changes what stands in them.
namespace Journal {
void FillQuestBoxes();                                  // the quest being read
void FillMonsterStatBoxes();                            // the page at which the bestiary lies open
void CheckQuestAlerts();                                // marks the journal while it has something new
}

// The party's book in the corner of the screen: its options open the pages.
class LoreMenu : public Component {
    DESCRIBED(LoreMenu)
    void LoreOption();
    void SpecialToggleMonsterStatistics();              // at the monster after which the selected element is named: one of the fallen
};
