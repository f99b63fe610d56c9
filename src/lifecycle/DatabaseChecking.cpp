#include "lifecycle/Database.h"
#include "core/HeroBase.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "lifecycle/SavedRecords.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Object.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/AlertController.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include <map>
#include <set>

using LocalizationHelper::Say;

// A saved game is looked over as a whole before it touches the one in play: a fault that shows half way would cost the player both.
namespace {

void* Place(const Record& record, const Field& field) {
    return static_cast<char*>(const_cast<void*>(dynamic_cast<const void*>(&record))) + field.offset;
}
bool HoldsRecords(const FieldType& type, const void* place) { return type.kind == Kind::List && type.identity(place) && type.item().kind == Kind::Record; }

// Every record of a saved game once, with whatever the visit itself adds; until a visit says that it has seen enough.
template <class Visit> void VisitAll(const Record& root, Visit&& visit) {
    std::set<const Record*> seen;
    std::vector<Record*> waiting;
    const auto reach = [&](Record* record) { if (record && seen.insert(record).second) waiting.push_back(record); };
    reach(const_cast<Record*>(&root));
    while (!waiting.empty()) {
        Record& record = *waiting.back();
        waiting.pop_back();
        if (visit(record)) return;
        for (const std::uint32_t i : record.Info().others) {
            const FieldType& type = *record.Info().fields[i].type;
            const void* const place = Place(record, record.Info().fields[i]);
            if (type.kind == Kind::Record) reach(type.record(place));
            else if (HoldsRecords(type, place)) for (int at = 0; at < type.count(place); ++at) reach(type.item().record(type.at(place, at)));
        }
    }
}

const std::string things = "Prefabs/Items/";

// What earlier versions of the game did not save, and numbers and kinds that mean nothing, are as in a new record.
class Completion {
public:
    void Complete(const Record& root) {
        VisitAll(root, [this](const Record& record) {
            const Record& fresh = FreshOf(record.Info());
            for (const Field& field : record.Info().fields) {
                Fill(*field.type, Place(record, field), Place(fresh, field));
                MendNumbers(*field.type, Place(record, field), Place(fresh, field));
                if (field.type->kind == Kind::Choice) MendKind(record, field);
            }
            return false;
        });
    }

private:
    const Record& FreshOf(const ClassInfo& info) {
        Ref<Record>& fresh = fresh_[&info];
        if (!fresh) fresh = Ref<Record>(info.makeRecord());
        return *fresh;
    }

    static void Fill(const FieldType& type, void* place, const void* usual) {
        if (type.kind == Kind::Record) {
            if (!type.record(place) && type.record(usual)) type.refer(place, DeepCopy(*type.record(usual)).OrNull());
        } else if (type.kind == Kind::List && !type.identity(place) && type.identity(usual)) {
            type.copy(usual, place);
            type.own(place);
        }
    }

    // Neither places nor times nor progress ever come near this.
    template <class Number> static void Mend(Number& number, Number usual) { if (!(std::abs(number) < Number(1e9))) number = usual; }

    static void MendNumbers(const FieldType& type, void* place, const void* usual) {
        switch (type.kind) {
            case Kind::Real: case Kind::Vec2: case Kind::Vec3: case Kind::Color:
                for (std::size_t i = 0; i < type.size / sizeof(float); ++i) Mend(static_cast<float*>(place)[i], static_cast<const float*>(usual)[i]);
                break;
            case Kind::Double: Mend(*static_cast<double*>(place), *static_cast<const double*>(usual)); break;
            case Kind::List: {
                static constexpr double zeros[4] = {};
                if (type.identity(place) && type.item().kind != Kind::List) for (int i = 0; i < type.count(place); ++i) MendNumbers(type.item(), type.at(place, i), zeros);
                break;
            }
            default: break;
        }
    }

    // A kind that does not exist. A thing has those of its model, which is found by its name.
    void MendKind(const Record& record, const Field& field) {
        const auto kind = [&](const Record& of) -> std::int32_t& { return *static_cast<std::int32_t*>(Place(of, field)); };
        if (!field.type->choices().NameOf(kind(record)).empty()) return;
        const auto* const thing = dynamic_cast<const ItemBase*>(&record);
        const Ref<ItemBase> model = thing ? ModelOf(thing->prefabName) : nullptr;
        kind(record) = kind(model ? *model : FreshOf(record.Info()));
    }

    static Ref<ItemBase> ModelOf(const std::string& thing) {
        for (const auto& [folder, type] : ChoicesOf<ItemBase::ItemType>().names)
            if (const std::string path = things + std::string(folder) + "/" + thing; Content::HasTemplate(path)) return Content::Template(path)->Get<ItemHolder>()->itemBase;
        return {};
    }

    std::map<const ClassInfo*, Ref<Record>> fresh_;
};

// What decides how much is made, or where in a list somebody is looked for
void MendCounts(const TransferData& game) {
    constexpr int smallestBag = 240, tilesOfFormation = 12;
    int& places = game.myVariables->inventoryItemCount;
    places = Clamp(places, smallestBag, std::max(smallestBag, game.inventoryItems.Count()));
    for (const List<Ref<HeroBase>>& heroes : {game.heroBase, game.heroBaseCollection})
        for (const Ref<HeroBase>& hero : heroes) hero->formationIndex = Clamp(hero->formationIndex, 0, tilesOfFormation - 1);
}

// A satchel of an unknown model would lose all that lies in it.
void MendSatchels(const TransferData& game) {
    for (const Ref<ItemBase>& item : game.inventoryItems) {
        if (!item || !item->chest || Content::HasTemplate(things + NameOf(item->m_ItemType) + "/" + item->prefabName)) continue;
        item->m_ItemType = ItemBase::ItemType::Chest;
        item->prefabName = "satchel_1-1";
    }
}

// A list of records with an empty place. Only in the bag there may be some: they become free places.
bool HasGaps(const TransferData& game) {
    bool isFound = false;
    VisitAll(game, [&](const Record& record) {
        for (const std::uint32_t i : record.Info().others) {
            const Field& field = record.Info().fields[i];
            const void* const list = Place(record, field);
            if (!HoldsRecords(*field.type, list) || field.name.starts_with("inventoryItems")) continue;
            for (int at = 0; at < field.type->count(list); ++at) isFound |= !field.type->item().record(field.type->at(list, at));
        }
        return isFound;
    });
    return isFound;
}

bool HasStrangers(const TransferData& game) {
    for (const Ref<HeroBase>& hero : game.heroBase) if (!Content::HasTemplate("Prefabs/Characters/" + hero->originalName)) return true;
    return false;
}

bool IsLater(std::string_view version, std::string_view present) {
    const auto numbers = [](std::string_view text) {
        std::vector<int> all;
        for (const std::string_view part : Parts(text, '.')) all.push_back(ReadWhole(part).value_or(0));
        all.resize(4);
        return all;
    };
    return numbers(version) > numbers(present);
}

} // namespace

bool IsComplete(const TransferData& game) {
    return game.myVariables && game.inventoryItems && game.heroBase && !game.heroBase.IsEmpty() && game.heroBaseCollection && game.lookupScene && game.myQuests &&
           !HasGaps(game);
}

bool IsWorthKeeping(const Files::Path& file) {
    const Files::Contents contents = Files::Read(file);
    if (!contents && !Files::IsReady(file)) return Files::Exists(file);         // it may not be read: nobody knows what is in it
    const auto isGame = [](const Record& root) { return IsComplete(static_cast<const TransferData&>(root)); };
    return contents && CanReadGraph(contents.bytes, library, TransferData::StaticInfo(), isGame);
}

Ref<TransferData> Database::ReadSlot(int index, std::string& whyNot) {
    FinishSaving();
    return ReadGame(GetLoadPath(index), whyNot);
}

Ref<TransferData> Database::ReadGame(const Files::Path& file, std::string& whyNot) {
    FinishSaving();
    const auto refuse = [&](const std::string& words, const std::string& detail) {
        whyNot = words;
        Log::Warning("The game in ", file.string(), " cannot be played: ", detail);
        return Ref<TransferData>();
    };
    const std::string damaged = Say("SaveDamaged", "This saved game is damaged.");
    if (!Files::Exists(file)) return refuse(Say("SaveMissing", "There is no saved game here."), "there is none");
    const Files::Contents contents = Files::Read(file);
    if (!contents) return refuse(damaged, contents.whyNot);
    std::string fault;
    const Ref<TransferData> game = ReadGraph<TransferData>(contents.bytes, library, fault);
    if (!game) return refuse(damaged, fault);
    // Saved again by this version, it would lose whatever only the later one knows.
    if (game->myVariables && IsLater(game->myVariables->versionNumber, currentVersion))
        return refuse(Say("SaveFromLater", "This game was saved by a later version of Tessarine."), game->myVariables->versionNumber);
    if (!IsComplete(*game) || HasStrangers(*game)) return refuse(damaged, "a part of it is missing");
    if (!Content::HasScene(game->sceneName))
        return refuse(Say("SavePlaceGone", "The place where this game was saved no longer exists."), game->sceneName);
    // Some earlier versions saved a time without end.
    VariableBase& progress = *game->myVariables;
    if (progress._globalTime == INFINITY) progress._globalTime = progress._playTime / 1000;
    Completion().Complete(*game);
    MendCounts(*game);
    MendSatchels(*game);
    whyNot.clear();
    return game;
}

void Database::TellOfGame(const char* key, const char* english, const std::string& whyNot) const {
    Shown().alertController->OpenAlert(whyNot, 0, false, Say(key, english), true, false, false, {}, false);
}
