#pragma once
#include "input/Teller.h"
#include "platform/Component.h"
#include <array>
#include <vector>

class AbilityBase;
class Button;
class EntityStats;
class Image;
class InputField;
class Label;
class Sprite;
class TraitBase;

// The sheet on which a new game's hero is shaped: name, look, six attributes bought with points, one trait and two abilities.
// A hero who begins once more keeps the attributes of the last time, and may move them about.
class CharacterCreation : public Component, public Teller {
    DESCRIBED(CharacterCreation)
    NEEDED(Handle<InputField>, nameField);                      // left empty, the hero is a wanderer without a name
    NEEDED(Handle<Image>, chooseCharImage);
    NEEDED(List<Ref<Sprite>>, charImages, newList);             // one for each look
    NEEDED(List<Handle<Object>>, attributeRows, newList);       // named "STR" and so on; each with "Value", "Less", "More" and "Carried"
    NEEDED(Handle<Label>, statPointDisplay);
    NEEDED(Handle<Label>, statNameDispaly);                     // explains what was pressed last
    NEEDED(Handle<Label>, statInfoDispaly);
    NEEDED(Handle<Object>, traitList);                          // the first child of each list is the pattern of its buttons
    NEEDED(Handle<Object>, abilityList);
    NEEDED(Handle<Button>, acceptButton);

    void ShowCharacterCreationUI();
    void AskAboutCharCreationTutorial();                        // whether the player wants to be taught
    void CloseCharacterCreationUI();
    void Accept();                                              // the game begins

    void ChangeCharacterSex();
    void ChangeStatAmountPlus(const std::string& attribute);    // changes nothing if the points do not suffice
    void ChangeStatAmountMinus(const std::string& attribute);
    void ExplainAttribute(const std::string& attribute);        // what it is good for, and the price of more
    void ResetStatPoints();
    void RandomizeCharacterStats();                             // rolls the dice for everything; their result cannot be changed
    void RandomizePointDistribution();

    // A hero has one trait and two abilities. Another trait takes the place of the first, a third ability that of the one chosen
    // earlier. What is chosen and pressed again is given back.
    void SelectTrait(const std::string& trait);
    void SelectAbility(const std::string& ability);
    void TellAbout(const Object& button) override;
    void Update() override;                                     // wherever the pointer comes, it tells about that

private:
    void Offer();
    bool IsOffered(const TraitBase& trait) const;
    void ShowSheet();
    void Explain(const std::string& title, const std::string& text) const;
    void Explain(const Ref<TraitBase>& trait) const;
    void Explain(const Ref<AbilityBase>& ability) const;
    void Step(const std::string& attribute, int by);
    void ForgetChoices();
    bool HasAbility(const std::string& name) const;
    bool CheckAcceptConditions() const;
    void Shape(EntityStats& hero) const;

    static constexpr int freePoints = 24;
    std::array<int, 6> points_{};                               // of the attributes
    int statPoints_ = 0;                                        // still free
    int charSexIndex_ = 1;
    bool isRolled_ = false;
    bool isKept_ = false;                                       // whoever closed the sheet finds it as it was
    bool wereLessonsWanted_ = true;
    Ref<TraitBase> trait_;
    Vec2 pointer_;
    List<std::string> unlocked_;                                // traits that the monsters of the last time have taught
    std::vector<Ref<AbilityBase>> abilities_;
};
