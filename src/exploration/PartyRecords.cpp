/*
 * Creates the saved records of heroes, supplies their first items and handles their names.
 * NewRecord turns a hero's stats and its list of item texts into a record, and itemsMadeSoFar
 * remembers by template name what was made, so a known hero gets just what is new in the list.
 * Naming takes two steps: AskForName opens the input dialog for a hero, and ApplyInputName later
 * reads the state of that dialog and writes the name into the saved record.
 */
#include "exploration/PartyController.h"
#include "core/GFText.h"
#include "core/HeroBase.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "presentation/SoundNames.h"
#include "rules/Attributes.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/AlertController.h"
#include "story/BookController.h"
#include "story/InputController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- What somebody begins with

// "Weapon/dagger_1-1/Iron/Carried/3": folder, template, material or "Default", "Standard" to be worn or "Carried", and perhaps
// a count. None, with a line in the log, if there is no such thing.
struct InitialItem {
    Ref<ItemBase> record;
    bool isWorn = false;
    explicit InitialItem(const std::string& text) {
        const std::vector<std::string_view> parts = Parts(text);
        // Fewer than four parts are treated like a missing template. The record then stays null,
        // and callers have to test it before use.
        const Handle<Object> origin = parts.size() < 4 ? nullptr : Content::Template("Prefabs/Items/" + std::string(parts[0]) + "/" + std::string(parts[1]));
        if (!origin) { Log::Warning("There is nothing like \"", text, "\" to begin with."); return; }
        // A deep copy, because name, material and count are set below and must not change the
        // template's own record.
        record = DeepCopy(origin->Get<ItemHolder>()->itemBase);
        record->prefabName = parts[1];
        record->SetMaterialType(parts[2]);
        if (parts.size() > 4) record->numberInStack = ReadWhole(parts[4]).value_or(1);
        // Whatever is not "Standard" counts as carried.
        isWorn = parts[3] == "Standard";
    }
};

static Ref<HeroBase> NewRecord(const EntityStats& stats) {
    const Ref<HeroBase> hero = New<HeroBase>();
    hero->originalName = stats.object.name;
    // "Reziri-1" contains "-1" and begins with its display name; a name without it is used as it
    // stands.
    hero->renamedName = hero->originalName.find("-1") == std::string::npos ? hero->originalName : stats.displayName;
    hero->LVL = int(stats.LVL);
    // The conversion to int cuts off fractions: 12.7 is saved as 12.
    for (const HeroAttribute& a : heroAttributes) (*hero).*a.ownSaved = int(stats.*a.own);
    hero->iconSize = TowardZero(stats.iconSize);
    // Takes over the controller's list rather than a copy, which is why AddAllHeroesToDatabase
    // replaces it for heroes made from templates.
    hero->unmetKeywords = stats.object.Get<EntityController>()->unmetKeywords;
    if (!stats.initialItems) return hero;
    for (const std::string& text : stats.initialItems) {
        const InitialItem item(text);
        if (!item.record) continue;
        (item.isWorn ? hero->myStandardItems : hero->myCarriedItems).Add(item.record);
        // Worn and carried things are both noted, so that CheckForNewItems does not make them
        // again.
        hero->itemsMadeSoFar.Add(item.record->prefabName);
    }
    return hero;
}

void PartyController::AddHeroToDatabase(Object& character) {
    const List<Ref<HeroBase>>& everybody = Saved()._heroBaseCollection;
    EntityStats& stats = *character.Get<EntityStats>();
    // A known hero is linked to its record and given new items, but its health and mana are not
    // set to starting values. The link comes first because CheckForNewItems works on
    // stats.heroBase.
    if (const Ref<HeroBase> known = Parser::GetHeroBase(everybody, character.name)) {
        stats.heroBase = known;
        CheckForNewItems(stats);
        return;
    }
    stats.heroBase = NewRecord(stats);
    everybody.Add(stats.heroBase);
    SetInitialHealthAndMana(stats);
}

void PartyController::AddAllHeroesToDatabase() {
    List<Ref<HeroBase>>& everybody = Saved()._heroBaseCollection;
    if (!everybody) everybody = newList;
    for (const Handle<Object>& hero : partyCollection) {
        // Despite its name, the lookup here searches the collection of all heroes, so a second
        // call adds nobody twice.
        if (Parser::IsHeroInParty(everybody, hero->name)) continue;
        everybody.Add(NewRecord(*hero->Get<EntityStats>()));
        everybody.Last()->unmetKeywords = everybody.Last()->unmetKeywords.Copy();       // templates stay as they were made
    }
}

void PartyController::CheckForNewItems(EntityStats& stats) {
    if (!stats.initialItems) return;
    HeroBase& hero = *stats.heroBase;
    // The names as they stood before this call: a new thing that is listed twice is made twice,
    // since the first does not block the second.
    const List<std::string> madeBefore = hero.itemsMadeSoFar.Copy();
    for (const std::string& text : stats.initialItems) {
        const std::vector<std::string_view> parts = Parts(text);
        // A thing that was made once is not made again, even if the hero no longer has it.
        if (parts.size() > 1 && madeBefore.Contains(std::string(parts[1]))) continue;
        const InitialItem item(text);
        if (!item.record) continue;
        // Later additions are carried even if their text says "Standard"; isWorn is not looked at
        // here.
        hero.myCarriedItems.Add(item.record);
        hero.itemsMadeSoFar.Add(item.record->prefabName);
    }
}

void PartyController::SetInitialHealthAndMana(EntityStats& stats) {
    stats.Start();
    // Current and highest values begin equal and never below 5: a leveler of 3 gives 5, one of 40
    // gives 40.
    stats.maxHP = stats.hitPoints = Clamp(stats.hitPointLeveler, 5.f, 9999.f);
    stats.maxMP = stats.manaPoints = Clamp(stats.magicPointLeveler, 5.f, 9999.f);
}

static bool IsThere(const Object& holder, const Ref<ItemBase>& item) {
    // Compares records, not names, so a second thing from the same template is not mistaken for
    // the first. Each child of the holder needs an ItemHolder.
    for (const Handle<Object>& thing : holder.Children()) if (thing->Get<ItemHolder>()->itemBase == item) return true;
    return false;
}

void PartyController::GenerateTownsfolkItems(EntityStats& stats, const List<Ref<ItemBase>>& items) {
    const List<std::string>& made = stats.heroBase->itemsMadeSoFar;
    for (const Ref<ItemBase>& item : items) {
        if (!made.Contains(item->prefabName)) made.Add(item->prefabName);
        const Handle<Object> origin = Content::Template("Prefabs/Items/" + NameOf(item->m_ItemType) + "/" + item->prefabName);
        if (!origin || IsThere(*stats.myCarriedHolder, item)) continue;         // characters may start more than once
        const Handle<Object> thing = origin->Copy(Vec3(), stats.myCarriedHolder);
        thing->name = item->prefabName;
        // The copy gives up the template's record for the hero's own. IsThere relies on this to
        // recognise the thing at the next call.
        thing->Get<ItemHolder>()->itemBase = item;
        thing->SetActive(false);
    }
}

// ---- Names

static void AskForName(const Handle<Object>& hero, int place, bool announces) {
    const std::string question = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Please_enter_a_name", "Please enter a name:\n");
    Shown().inputScroll->Get<InputController>()->OpenInput(question, true, hero, "character", place, announces);
}

void PartyController::CloseConversation() const {
    const UIState& shown = Shown();
    // The buttons are hidden one by one because each of them may be missing.
    if (const Handle<BookController> book = shown.bookController)
        for (const Handle<Object>& button : {book->inviteButton, book->renameButton, book->dismissButton}) if (button) button->SetActive(false);
    if (shown.dialogueBook && shown.dialogueBook->IsActiveInScene()) shown.bookController->CloseBook();
}

void PartyController::SetHeroName(int slot) { AskForName(partyMembers[slot], slot, true); }

void PartyController::SetGlobalHeroName(const std::string& heroName) {
    const int slot = Parser::GetHeroIndex(heroName);
    const Handle<ContainerDataHandler> containers = SceneController::sceneController->containerDataHandler;
    const Handle<Object> waiting = containers ? containers->heroContainerTransform : nullptr;
    // A member is found by its slot. A negative slot sends the search to the heroes waiting in the
    // scene, by object name; if that finds nobody, no dialog opens.
    const Handle<Object> hero = slot >= 0 ? partyMembers[slot] : waiting ? waiting->Child(heroName) : nullptr;
    if (!hero) return;
    CloseConversation();
    // With false at the end, the new name is not announced as somebody joining the party.
    AskForName(hero, slot >= 0 ? slot : hero->SiblingIndex(), false);
}

void PartyController::ApplyInputName() {
    const Database& saved = Saved();
    InputController& dialog = *Shown().inputScroll->Get<InputController>();
    const std::string name = GF::FirstLetterToUpperCaseOrConvertNullToEmptyString(dialog.inputEntry);
    if (dialog.nameCharacter) {
        // The original name decides between the members' records and the collection, as the new
        // name is not in either yet.
        const bool isMember = Parser::IsHeroInParty(saved._heroBase, dialog.originalName);
        (isMember ? saved._heroBase : saved._heroBaseCollection)[dialog.characterInt]->renamedName = name;
    }
    // Cleared after nameCharacter was used above, so that the next input does not rename a hero
    // unasked.
    dialog.inputOpen = dialog.nameCharacter = false;
    if (dialog.displayAlertMessage) {
        const std::string news = LocalizationHelper::GetPopUpMessage("JoinedParty", "{0} has joined the party!", {name});
        Shown().alertController->OpenAlert(news, 0, false, name, true, true, false, nullptr, true);
        Sounds().Play(Cues::heroJoins, 0.5f);
    }
    // Comes after the record has received its new name.
    AssignTrueNames();
    Sounds().Play(Cues::pointIsSpent, 0.5f);
}
