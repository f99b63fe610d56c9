/*
 * Fills in a sheet for the hero of a new game, or of one begun once more with a carried leader,
 * and writes it onto the party's first hero. Opening it offers traits and abilities as copied
 * buttons; presses change the points, the trait and the abilities, and ShowSheet draws the result.
 * Accept works only with no points left, one trait and two abilities. Shape then writes the
 * choices both to the saved record and to the living hero. It still reads what was carried along,
 * so that is forgotten last.
 */
#include "lifecycle/CharacterCreation.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/AbilityBase.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "core/TraitBase.h"
#include "exploration/PartyController.h"
#include "input/BinaryChoiceController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Random.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/SoundNames.h"
#include "presentation/SwappedTextures.h"
#include "rules/Attributes.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "tutorial/TutorialManager.h"
#include "ui/DeedFacts.h"
#include "ui/UIState.h"
#include <algorithm>
#include <numeric>

using LocalizationHelper::Say;

DESCRIBE(CharacterCreation, ShowCharacterCreationUI, AskAboutCharCreationTutorial, CloseCharacterCreationUI, Accept, ChangeCharacterSex,
         ChangeStatAmountPlus, ChangeStatAmountMinus, ExplainAttribute, ResetStatPoints, RandomizeCharacterStats, RandomizePointDistribution, SelectTrait, SelectAbility);

static constexpr Color ordinary{1, 1, 1, 1}, high{0, 1, 1, 1}, low{1, 0, 0, 1}, dimmed{0.45f, 0.45f, 0.45f, 1};

// The place of strength in points_, which has the same order as heroAttributes. It is needed where
// a trait's strReq is compared.
constexpr std::size_t strength = 0;

// ---- Opening and closing

void CharacterCreation::ShowCharacterCreationUI() {
    const HeroBase* before = Saved().CarriedLeader();
    object.SetActive(true);
    pointer_ = Input::Pointer();
    // A sheet that was closed without a carried leader comes back as it was left. The exchange
    // uses this up, and a carried leader overrules it.
    const bool isKept = std::exchange(isKept_, false) && !before;
    if (!isKept) {
        nameField->SetText(before ? before->ShownName() : "");
        charSexIndex_ = before ? Clamp(before->myTextureIndex, 1, charImages.Count()) : 1;
    }
    // The buttons must exist before the sheet is shown, because ShowSheet marks the chosen ones
    // among them.
    Offer();
    // ResetStatPoints writes an explanation of its own, so the greeting has to follow it.
    isKept ? ShowSheet() : ResetStatPoints();
    if (before) Explain(Say("Once more"), Say("Your strength, your recipes and a few coins stay with you. Choose one trait and two abilities."));
    else Explain(Say("A new game"), Say("Spend all points, and choose one trait and two abilities."));
    Sounds().Play(Cues::windowOpens);
    Interface::Select(attributeRows[0]->Child("More"));
    // Noted before the question is put, so that closing the sheet can undo the answer.
    wereLessonsWanted_ = TutorialManager::IsWanted();
    AskAboutCharCreationTutorial();
    Tracker::ST->binaryChoiceController->isAboutAllLessons = true;          // later it is asked about the sheet alone
}

void CharacterCreation::AskAboutCharCreationTutorial() {
    constexpr int aboutThisSheet = 5;
    TriggerController& trigger = *Tracker::ST->floatingTrigger;
    trigger.inputInt = aboutThisSheet;
    trigger.inputName = "OpenATutorialTutorial";
    Tracker::ST->binaryChoiceController->questionText->text = LocalizationHelper::GetLocalizedStringOrFallback("Tutorial_Main", "Tutorial_Query", "Tutorial?");
    trigger.ActivateBinaryChoice();
    // The trigger is shared, so the name is there only for this one call and does not stay for the
    // next user.
    trigger.inputName.clear();
}

// No game begins: other games are taught as before.
void CharacterCreation::CloseCharacterCreationUI() {
    TutorialManager::SetWanted(wereLessonsWanted_);
    object.SetActive(false);
    // Has to be asked before the carried leader is forgotten, or a sheet that was filled from one
    // would be kept as well.
    isKept_ = !Saved().CarriedLeader();
    Saved().ForgetCarried();
    Sounds().Play(Cues::windowCloses);
}

// What only beasts can have is not for this hero, nor what must be learned from monsters first. Whoever begins once more has met
// them, but is no longer surprised by anything.
bool CharacterCreation::IsOffered(const TraitBase& trait) const {
    if (trait.usableOnlyByAnimals || (Saved().newGamePlus && trait.actualName == "Acuity")) return false;
    return trait.lockedByMonster.empty() || unlocked_.Contains(trait.actualName);
}

using Choose = void (CharacterCreation::*)(const std::string&);
// The first child is the pattern and is never a choice itself. The listener keeps its own copy of
// the name but only a reference to the sheet, so the sheet must outlive its buttons.
static void AddChoice(const Handle<Object>& list, const std::string& name, CharacterCreation& sheet, Choose choose) {
    const Handle<Object> choice = list->Child(0)->Copy(list);
    choice->name = name;
    choice->Child("Picture")->Get<Image>()->sprite = Content::Load<Sprite>("Abilities/" + name);
    choice->Get<Button>()->listeners.push_back([&sheet, name, choose] { (sheet.*choose)(name); });
    choice->SetActive(true);
}

void CharacterCreation::Offer() {
    // IsOffered reads this list, so it has to be fetched before the traits are gone through.
    unlocked_ = Saved().UnlockedTraits();
    // The loop asks for the number of children after each removal. They must be gone at once, or
    // it would not end.
    for (const Handle<Object>& list : {traitList, abilityList}) while (list->ChildCount() > 1) list->Child(1)->DestroyNow();
    for (const Ref<TraitBase>& trait : Catalogue().myTraits)
        if (IsOffered(*trait)) AddChoice(traitList, trait->actualName, *this, &CharacterCreation::SelectTrait);
    for (const std::string& ability : Variables().startingAbilityOptions)
        AddChoice(abilityList, ability, *this, &CharacterCreation::SelectAbility);
}

// ---- What is seen

static void Mark(const Object& list, bool isFull, const auto& isChosen) {
    // Starts at 1 to pass over the pattern. Once the list is full, the choices not taken are
    // dimmed, but they can still be pressed and then take the place of an earlier one.
    for (int i = 1; i < list.ChildCount(); ++i) {
        const Object& choice = *list.Child(i);
        const bool isMine = isChosen(choice.name);
        choice.Child("Mark")->SetActive(isMine);
        choice.Child("Picture")->Get<Image>()->color = isFull && !isMine ? dimmed : ordinary;
    }
}

void CharacterCreation::ShowSheet() {
    for (int i = 0; i < attributeRows.Count(); ++i) {
        const Object& row = *attributeRows[i];
        // Rows, points_ and heroAttributes must have the same order, since one index serves all
        // three. A row too many throws here instead of reading beyond the end.
        const int points = points_.at(std::size_t(i));
        Label& value = *row.Child("Value")->Get<Label>();
        value.text = std::to_string(points);
        value.color = points > HeroAttribute::usual ? high : points < HeroAttribute::usual ? low : ordinary;
        for (const char* button : {"Less", "More"}) row.Child(button)->SetActive(!isRolled_);
        const HeroBase* carried = Saved().CarriedLeader();
        // What a carried leader has gained for good is shown beside the points and is not part of
        // them, so it plays no role in prices.
        const int lasting = carried ? carried->*heroAttributes[i].enhancedSaved : 0;
        row.Child("Carried")->SetActive(lasting > 0);
        row.Child("Carried")->Get<Label>()->text = "+" + std::to_string(lasting);
    }
    statPointDisplay->text = std::to_string(statPoints_);
    // The index counts from 1, as myTextureIndex in the record does.
    chooseCharImage->sprite = charImages[charSexIndex_ - 1];
    Mark(*traitList, bool(trait_), [this](const std::string& name) { return trait_ && trait_->actualName == name; });
    Mark(*abilityList, abilities_.size() == 2, [this](const std::string& name) { return HasAbility(name); });
    acceptButton->interactable = CheckAcceptConditions();
}

void CharacterCreation::Explain(const std::string& title, const std::string& text) const {
    statNameDispaly->text = title;
    statInfoDispaly->text = text;
}

void CharacterCreation::Explain(const Ref<TraitBase>& trait) const {
    Explain(LocalizationHelper::GetTraitInfo(trait, LocalizationHelper::TraitTextType::DisplayName, "Skills_Main"),
            LocalizationHelper::GetTraitInfo(trait, LocalizationHelper::TraitTextType::Info, "Skills_Main"));
}

// Puts the description first, then the facts as worked out for the party's first hero, and last
// the ability this one leads on to, if there is one.
void CharacterCreation::Explain(const Ref<AbilityBase>& ability) const {
    std::string text = LocalizationHelper::GetSkillInfo(ability, LocalizationHelper::SkillTextType::Description, "Skills_Main");
    for (const std::string& fact : DeedFacts(*ability, *Party().allCharacterStats[0])) text += " " + fact;
    if (const Ref<AbilityBase> next = Named::First(Catalogue().myAbilities, &AbilityBase::skillName, ability->givesAbility))
        text += "\n" + Say("Leads on to") + ": " + LocalizationHelper::GetSkillInfo(next, LocalizationHelper::SkillTextType::Text, "Skills_Main");
    Explain(LocalizationHelper::GetSkillInfo(ability, LocalizationHelper::SkillTextType::Text, "Skills_Main"), text);
}

// One row of an attribute has several buttons.
void CharacterCreation::TellAbout(const Object& button) {
    const Handle<Object> holder = button.Parent();
    if (holder == traitList) {
        if (const Ref<TraitBase> trait = Named::First(Catalogue().myTraits, &TraitBase::actualName, button.name)) Explain(trait);
    } else if (holder == abilityList) {
        if (const Ref<AbilityBase> ability = Named::First(Catalogue().myAbilities, &AbilityBase::skillName, button.name)) Explain(ability);
    } else ExplainAttribute(holder->name);
}

void CharacterCreation::Update() {
    const Vec2 pointer = Input::Pointer();
    // A resting pointer changes nothing, so an explanation that came from a press or a key stays
    // until the pointer is moved.
    if (pointer == std::exchange(pointer_, pointer)) return;
    const std::vector<Handle<Object>> under = Interface::ElementsUnder(pointer);
    const Handle<Object> holder = under.empty() ? nullptr : under.front()->Parent();
    // TellAbout takes whatever is in neither list for an attribute, so other elements have to be
    // kept away from it here.
    if (holder && (holder == traitList || holder == abilityList || attributeRows.Contains(holder))) TellAbout(*under.front());
}

void CharacterCreation::ChangeCharacterSex() {
    // Stays within 1 to the number of pictures: with four, 3 becomes 4, and 4 % 4 + 1 leads back
    // to 1.
    charSexIndex_ = charSexIndex_ % charImages.Count() + 1;
    ShowSheet();
    Sounds().Play(Cues::choiceIsMade);
}

// ---- Attributes

void CharacterCreation::ExplainAttribute(const std::string& name) {
    const auto attribute = std::ranges::find(heroAttributes, name, &HeroAttribute::name);
    if (attribute == std::end(heroAttributes)) return;
    const int price = HeroAttribute::StepCost(points_.at(std::size_t(attribute - heroAttributes)));
    // Rolled points cannot be moved, so no price is named for them.
    Explain(Say(attribute->title), Say(attribute->about) + (isRolled_ ? "" : "\n" + Say("The next step up costs") + ": " + std::to_string(price)));
}

void CharacterCreation::Step(const std::string& name, int by) {
    const auto attribute = std::ranges::find(heroAttributes, name, &HeroAttribute::name);
    if (isRolled_ || attribute == std::end(heroAttributes)) return;
    int& points = points_.at(std::size_t(attribute - heroAttributes));
    // The lower of the two values sets the price, so a step back returns just what the step up had
    // cost. From 12 to 13 costs StepCost(12), and from 13 to 12 gives -StepCost(12), which is then
    // subtracted and so added to the free points.
    const int price = by * HeroAttribute::StepCost(std::min(points, points + by));
    // Downwards the lowest value is the limit; upwards only the price is, as no highest value is
    // checked here.
    const bool isPossible = points + by >= HeroAttribute::lowest && price <= statPoints_;
    if (isPossible) {
        points += by;
        statPoints_ -= price;
    }
    // Comes after the change, so it names the price of the step that is next now. It is also told
    // when the step was refused.
    ExplainAttribute(name);
    if (!isPossible) return Sounds().Play(Cues::windowCloses);
    ShowSheet();
    Sounds().Play(Cues::choiceIsMade);
}

void CharacterCreation::ChangeStatAmountPlus(const std::string& attribute) { Step(attribute, 1); }
void CharacterCreation::ChangeStatAmountMinus(const std::string& attribute) { Step(attribute, -1); }

// Clears the choices but draws nothing, so callers have to show the sheet afterwards.
void CharacterCreation::ForgetChoices() {
    points_.fill(HeroAttribute::usual);
    statPoints_ = freePoints;
    if (const HeroBase* carried = Saved().CarriedLeader()) {
        // A carried leader starts with the points it had and none to spend. They can still be
        // moved: lowering one attribute frees points for another.
        for (std::size_t i = 0; i < points_.size(); ++i) points_[i] = carried->*heroAttributes[i].ownSaved;
        statPoints_ = 0;
    }
    isRolled_ = false;
    trait_ = nullptr;
    abilities_.clear();
}

void CharacterCreation::ResetStatPoints() {
    ForgetChoices();
    ShowSheet();
    Explain(Say("Reset"), Say("Everything is as it was."));
    Sounds().Play(Cues::pointIsSpent);
}

// Nobody comes out of this a weakling. Who wants to choose can begin again.
void CharacterCreation::RandomizeCharacterStats() {
    static constexpr int least = 70;
    ForgetChoices();
    // All attributes are thrown again together until the sum is enough: 69 is discarded, 70
    // stands.
    do for (int& points : points_) points = GF::DiceRoll(3, 6);
    while (std::accumulate(points_.begin(), points_.end(), 0) < least);
    statPoints_ = 0;
    // Set before anything is selected, because SelectTrait draws the sheet, and the buttons for
    // single steps must be hidden by then.
    isRolled_ = true;
    do {
        // Selecting the trait that is already chosen would take it away. Without this line a
        // second draw of the same one would leave nothing for the condition below to look at.
        trait_ = nullptr;
        SelectTrait(traitList->Child(Random::Whole(1, traitList->ChildCount()))->name);
    } while (trait_->strReq > points_[strength]);           // it could do nothing
    while (abilities_.size() < 2)
        if (const Object& choice = *abilityList->Child(Random::Whole(1, abilityList->ChildCount())); !HasAbility(choice.name)) SelectAbility(choice.name);
    // Selecting wrote explanations of trait and abilities, which this one replaces.
    Explain(Say("Rolled"), Say("The dice have made a hero. They cannot be argued with, only thrown again."));
}

// What the attributes would cost, had they all been the usual ones.
static int WorthOf(const HeroBase& hero) {
    int worth = 0;
    for (const HeroAttribute& attribute : heroAttributes) {
        const int points = hero.*attribute.ownSaved;
        for (int lower = HeroAttribute::usual; lower < points; ++lower) worth += HeroAttribute::StepCost(lower);
        for (int lower = points; lower < HeroAttribute::usual; ++lower) worth -= HeroAttribute::StepCost(lower);
    }
    return std::max(worth, 0);
}

// Spends the points one step at a time on a random attribute that can still be paid for. Trait and
// abilities stay as they are, unlike after a roll.
void CharacterCreation::RandomizePointDistribution() {
    const HeroBase* carried = Saved().CarriedLeader();
    isRolled_ = false;
    std::vector<int*> affordable;
    do {
        // If one point is left and the cheapest step costs two, nothing is affordable, and the
        // next round begins again from the usual values. That repeats until the points come out
        // even. With 0 to spend the loop ends at once and leaves the usual values.
        if (affordable.empty()) {               // at first, and when what is left buys nothing any more
            points_.fill(HeroAttribute::usual);
            statPoints_ = carried ? WorthOf(*carried) : freePoints;
        }
        affordable.clear();
        for (int& points : points_) if (HeroAttribute::StepCost(points) <= statPoints_) affordable.push_back(&points);
        if (affordable.empty()) continue;
        int& points = *affordable[std::size_t(Random::Whole(0, int(affordable.size())))];
        // The price is that of the value before the step, which is why the increment stands inside
        // the call.
        statPoints_ -= HeroAttribute::StepCost(points++);
    } while (statPoints_ > 0);
    ShowSheet();
    Explain(Say("Distributed"), Say("The points have found their places. They can still be moved."));
    Sounds().Play(Cues::choiceIsMade);
}

// ---- Trait and abilities

void CharacterCreation::SelectTrait(const std::string& name) {
    const Ref<TraitBase> trait = Named::First(Catalogue().myTraits, &TraitBase::actualName, name);
    // Asked again here, since a name may come from elsewhere than a button that was offered.
    if (!trait || !IsOffered(*trait)) return;
    // A second press takes the trait away again, and another trait replaces it directly. It is
    // explained in both cases.
    trait_ = trait_ == trait ? nullptr : trait;
    Explain(trait);
    ShowSheet();
    Sounds().Play(Cues::choiceIsMade);
}

bool CharacterCreation::HasAbility(const std::string& name) const {
    return std::ranges::find(abilities_, name, &AbilityBase::skillName) != abilities_.end();
}

void CharacterCreation::SelectAbility(const std::string& name) {
    const Ref<AbilityBase> ability = Named::First(Catalogue().myAbilities, &AbilityBase::skillName, name);
    if (!ability) return;
    // Erasing gives the number of entries removed, so 0 means that the ability was not chosen and
    // is to be added.
    if (!std::erase(abilities_, ability)) {
        // The older choice makes room: with A and B chosen, pressing C leaves B and C.
        if (abilities_.size() == 2) abilities_.erase(abilities_.begin());
        abilities_.push_back(ability);
    }
    Explain(ability);
    ShowSheet();
    Sounds().Play(Cues::choiceIsMade);
}

// ---- The game begins

bool CharacterCreation::CheckAcceptConditions() const { return statPoints_ == 0 && trait_ && abilities_.size() == 2; }

void CharacterCreation::Accept() {
    if (!CheckAcceptConditions()) return;
    Sounds().Play(Cues::windowOpens);
    Saved().PlayIntro();
    // The first hero is looked up only after PlayIntro has been called, not before.
    Shape(*Party().allCharacterStats[0]);
    Saved().ForgetCarried();
}

// Writes each choice twice, to the record that is saved and to the hero who acts, so both agree
// from the start. It relies on the check in Accept: trait_ is used without a test.
void CharacterCreation::Shape(EntityStats& hero) const {
    PartyController& party = Party();
    HeroBase& record = *hero.heroBase;
    std::string name = nameField->text;
    std::erase_if(name, [](char c) { return c == '@' || c == '#'; });                   // they mark names in talks
    // True for an empty name as well as for one of spaces only. From "@ #" a single space remains,
    // and the hero is called Wanderer.
    const bool isBlank = name.find_first_not_of(' ') == name.npos;
    record.renamedName = isBlank ? "Wanderer" : name;
    record.myTextureIndex = charSexIndex_;
    for (std::size_t i = 0; i < points_.size(); ++i) {
        record.*heroAttributes[i].ownSaved = points_[i];
        hero.*heroAttributes[i].own = float(points_[i]);
    }
    HeroAttribute::Recall(hero, record);

    const List<std::string> abilities = newList;
    hero.myQuickChoices = newList;
    // Only the two chosen abilities get a quick choice; what they give in addition is just
    // learned. The remaining places up to eight are filled with Blank, here six.
    for (const Ref<AbilityBase>& ability : abilities_) {
        abilities.Add(ability->skillName);
        hero.myQuickChoices.Add(ability->skillName);
        if (!ability->givesAbility.empty()) abilities.Add(ability->givesAbility);
    }
    while (hero.myQuickChoices.Count() < 8) hero.myQuickChoices.Add("Blank");
    record.myQuickChoices = hero.myQuickChoices;
    record.myRevisedStartingAbilities = hero.myStartingAbilities = abilities;
    // Emptied first, so that nothing from before mixes with the new abilities.
    hero.skillsHolder->myAbilities.Clear();
    party.AddAbilitiesToHero(0, abilities);
    for (const std::string& ability : Saved().CarriedAbilities())
        if (!Parser::FindAbility(hero.skillsHolder->myAbilities, ability)) party.AddAbilitiesToHero(0, {ability});

    party.AddTraitsToHero(0, {trait_->actualName});
    hero.Get<CombatController>()->featController->CatchUp();
    party.SetInitialHealthAndMana(hero);
    // The totals have to be worked out with the new trait before health and mana are filled up to
    // them.
    hero.CalculateEquipmentBonuses();
    hero.hitPoints = hero.totalMaxHP;                                                   // with what the trait adds
    hero.manaPoints = hero.totalMaxMP;
    // Worked out once more, now that health and mana have their final values.
    hero.CalculateEquipmentBonuses();
    party.AssignTrueNames();
    hero.Get<SwappedTextures>()->Start();
    // Taken after Start, so the slot shows the sprite the hero has from then on.
    Shown().ui_SlotImages[0]->sprite = hero.Get<SpriteRenderer>()->sprite;
    party.SwapPlayerSprites();
    Shown().CreateStatSliders();
}
