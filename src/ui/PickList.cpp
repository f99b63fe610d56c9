/*
 * Lays out a row of buttons from which the player picks a spell to cast or a thing to use.
 * ShowSpells and ShowItems both call Open, fill the shared holder with buttons and call Finish,
 * which closes the list again if nothing was added. A button's name carries what it stands for,
 * and Cast reads slot and spell back from it. Update closes the list once it is used up or a panel
 * covers it, and Close brings back what Open put away.
 */
#include "ui/PickList.h"
#include "core/GameVariables.h"
#include "core/ParserLevels.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/Navigation.h"
#include "magic/FieldMagic.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Screen.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "ui/Bag.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(PickList, Cast, Close);

static const Handle<Object>& Holder() { return Shown().skillAbilitySpellButtonHolder; }

// ---- Opening and closing

void PickList::Open() {
    UIState& shown = Shown();
    if (isOpen_) Close();
    // Finish takes a holder without children for an empty list, so leftovers must be gone before
    // the filling starts.
    for (const Handle<Object>& old : Holder()->Children()) old->DestroyNow();
    Holder()->SetLocalScale({1, 1, 1});
    isOpen_ = true;
    fieldShade->SetActive(!Scene().inCombat);
    for (const Handle<Object>& panel : shown.campingUIElements) Show(panel, false);
    shown.DisableButtons();
    Show(shown.tooltipButton, false);
    shown.ToggleJoystick(false);
}

void PickList::Finish(const char* whyEmpty) {
    // Open has already hidden the camp and the buttons, so even an empty list must go through
    // Close to bring them back.
    if (Holder()->ChildCount() == 0) {
        Variables().WarnParty(whyEmpty);
        return Close();
    }
    Show(Tracker::ST->spellDetails->cancelCastingButton, true);
    Shown().SetWorldSpeed();
}

void PickList::Close() {
    // A second call does nothing, and clearing the flag first also stops a call that comes back
    // here from within.
    if (!std::exchange(isOpen_, false)) return;
    fieldShade->SetActive(false);
    UIState& shown = Shown();
    if (shown.consuming) {
        shown.consuming = Party().usingOptionOnCharacter = false;
        shown.highlightHolder->DestroyChildren();
    }
    Navigation::Forget();
    if (shown.Bags().itemHighlighter) shown.Bags().itemHighlighter->Destroy();
    for (const Handle<Object>& button : Holder()->Children()) button->DestroyNow();
    Show(Tracker::ST->spellDetails->cancelCastingButton, false);
    // The camp returns only if it is still open and no menu covers the screen.
    for (const Handle<Object>& panel : shown.campingUIElements) Show(panel, shown.campingToggle && !shown.screenIsCoveredByMenu);
    for (int i = 0; i < shown.upperLeftButtons.Count(); ++i) Show(shown.upperLeftButtons[i], i != CornerRow::Lore || Progress().loreEnabled);
    shown.ToggleButtonLineup();
    shown.ToggleJoystick(Progress().joystickUse);
    shown.SetWorldSpeed();
    Leader().upClickDamper = 2;                     // the same press is no order to walk
}

// Whoever has used something, or opens a panel, is done with it. Notes on its buttons are no panels.
void PickList::Update() {
    if (isOpen_ && (Holder()->ChildCount() == 0 || Shown().screenIsCoveredByMenu || Input::WasPressed(KeyCode::Escape))) Close();
}

// ---- Spells

void PickList::ShowSpells() {
    // Each hero who stands adds a row beside its own portrait. Finish looks at the sum, so one
    // spell from one hero keeps the list open.
    Open();
    for (int i = 0; i < Party().partyMembers.Count(); ++i)
        if (Party().allCharacterStats[i]->Stands()) AddSpells(i);
    Finish("Nobody knows a spell for this");
}

void PickList::AddSpells(int slot) {
    const PartyController& party = Party();
    const EntityStats& caster = *party.allCharacterStats[slot];
    const List<Ref<SpellBase>>& spells = caster.skillsHolder->mySpells;
    const List<Ref<ItemBase>>& worn = caster.myWornEquipmentIB;
    List<Ref<ItemBase>> lending(newList);           // weapon, book, trinket and finger
    for (const int place : {3, 6, 9, 11}) if (place < worn.Count() && worn[place]) lending.Add(worn[place]);
    // The better of the two bonuses plus 1 is the highest tier the hero can manage: bonuses of 2
    // and -1 give 3. A best bonus of -3 is held at 0, which leaves only spells of tier 0.
    const float gate = std::max(0.f, std::max(party.GetStatBonus(caster.totalSPI), party.GetStatBonus(caster.totalMND)) + 1);
    std::vector<Ref<SpellBase>> offered;
    for (const Ref<SpellBase>& spell : spells) {
        // Has to come before IsAtHand, so that the test takes account of what the worn things
        // lend.
        Parser::ToggleBookSpell(*spell, lending);
        if (FieldMagic::Has(spell->skillName) && spell->IsAtHand()) offered.push_back(spell);
    }
    // A long row moves closer together.
    const float unit = Shown().canvasScale, half = 40 * unit;
    Vec3 place = Shown().ui_playerSlots[slot]->Position() + Vec3(130 * unit, 0);
    // Buttons stand 76 units apart until the last would pass the right edge. With a unit of 1, a
    // width of 1000 and a start at 190, 770 are left: 8 spells keep 76, while 15 get 770 / 14 = 55
    // and end at 960. Counting at least two spells avoids a division by zero.
    const float step = std::min(76 * unit, (float(Screen::width) - half - place.x) / float(std::max<std::size_t>(offered.size(), 2) - 1));
    for (const Ref<SpellBase>& spell : offered) {
        const bool isTooHard = gate < float(spell->spellTier);
        const Handle<Object> button = spellButton->Copy(place, Holder());
        button->name = NumberText(slot) + "/" + spell->skillName;
        button->SetLocalScale({1, 1, 1});
        button->Get<Image>()->sprite = Content::Load<Sprite>("Abilities/" + spell->skillName);
        // A spell that is too hard or too costly stays visible but cannot be pressed; only the too
        // hard one also gets the mark of child 0.
        button->Get<Button>()->interactable = !isTooHard && caster.totalManaPoints >= Parser::GetSpellCost(caster, spells, spell->skillName, false);
        button->Child(0)->SetActive(isTooHard);
        button->SetActive(true);
        place.x += step;
    }
}

void PickList::Cast() {
    const Handle<Object> button = Interface::Selected();
    const std::size_t slash = button ? button->name.find('/') : std::string::npos;
    if (slash == std::string::npos) return;
    // The part before the first slash is the slot, the rest the spell: "2/" and a name means the
    // third hero.
    const Handle<EntityStats> caster = Party().allCharacterStats[ReadWhole(button->name.substr(0, slash)).value_or(0)];
    const Ref<SpellBase> spell = Parser::GetSpellBase(caster->skillsHolder->mySpells, button->name.substr(slash + 1));
    // Destroys the pressed button, so caster and spell must have been read from its name before
    // this.
    Close();
    SpellDetails& spells = *Tracker::ST->spellDetails;
    spells.casterStats = caster;
    spells.thisSpell = spell;
    spells.SpellOutOfCombat();
}

// ---- Things

void PickList::ShowItems() {
    // In a battle, a press while buttons are on show takes them away again; outside one, it leaves
    // an open list alone.
    if (Scene().inCombat && Holder()->ChildCount() > 0) return Tracker::ST->spellDetails->CancelSpellsCasting();
    if (isOpen_ || Scene().disableAllClicking) return;
    Open();
    const PartyController& party = Party();
    // Keeps the index in the inventory, not the position in the row, because the picture and the
    // button's name are both taken from it.
    std::vector<int> places;                        // in the inventory
    for (int i = 0; i < std::min(party.inventoryItems.Count(), party.inventoryHolder->ChildCount()); ++i)
        if (const Ref<ItemBase>& item = party.inventoryItems[i]; item && item->consumable && item->prefabName != "blank_item") places.push_back(i);
    constexpr int inRow = 10;
    const float unit = Shown().canvasScale, step = 84 * unit;
    // Centres the first row, and later rows start at the same left edge. With a unit of 1 and a
    // width of 1000, three things stand at 416, 500 and 584; with eleven, the row starts at 122
    // and the last one stands there too, 84 further in y.
    const float left = float(Screen::width) / 2 - float(std::min(int(places.size()), inRow) - 1) / 2 * step;
    for (int i = 0; i < int(places.size()); ++i) {
        const ItemBase& item = *party.inventoryItems[places[std::size_t(i)]];
        const Handle<Object> button = itemButton->Copy(Vec3(left + float(i % inRow) * step, 210 * unit + float(i / inRow) * step), Holder());
        button->name = NumberText(places[std::size_t(i)]) + "/" + item.prefabName + "/0";
        button->SetLocalScale({1, 1, 1});
        // A thing without a renderer leaves the template's picture on the button.
        if (const Handle<SpriteRenderer> look = party.inventoryHolder->Child(places[std::size_t(i)])->Get<SpriteRenderer>()) button->Child("Picture")->Get<Image>()->sprite = look->sprite;
        button->Child("Number")->SetActive(item.numberInStack > 1);
        button->Child("Number")->Get<TextGraphic>()->text = NumberText(item.numberInStack);
        button->SetActive(true);
    }
    Finish("Nothing to use");
}
