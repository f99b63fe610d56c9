#include "lifecycle/Database.h"
#include "core/HeroBase.h"
#include "core/Parts.h"
#include "core/SceneBase.h"
#include "core/Tracker.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "lifecycle/SavedRecords.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "rules/ItemBase.h"
#include "story/AlertController.h"
#include "story/QuestBase.h"
#include "text/LocalizationHelper.h"
#include "ui/UIController.h"
#include <map>
#include <set>

// A saved game is looked over as a whole before it touches the one in play: a fault that shows half way would cost the player both.
namespace {

std::string Words(const char* key, const char* english) {
    return LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, english);
}

// What earlier versions of the game did not save is as in a new record.
class Completion {
public:
    void Complete(Record& root) {
        Reach(&root);
        while (!reached_.empty()) {
            Record& record = *reached_.back();
            reached_.pop_back();
            const Record& fresh = FreshOf(record.Info());
            for (const std::uint32_t i : record.Info().others) {
                const Field& field = record.Info().fields[i];
                Fill(*field.type, Place(record, field), Place(fresh, field));
            }
        }
    }

private:
    static char* Place(const Record& record, const Field& field) {
        return static_cast<char*>(const_cast<void*>(dynamic_cast<const void*>(&record))) + field.offset;
    }
    void Reach(Record* record) {
        if (record && seen_.insert(record).second) reached_.push_back(record);
    }
    const Record& FreshOf(const ClassInfo& info) {
        Ref<Record>& fresh = fresh_[&info];
        if (!fresh) fresh = Ref<Record>(info.makeRecord());
        return *fresh;
    }

    void Fill(const FieldType& type, void* place, const void* usual) {
        if (type.kind == Kind::Record) {
            if (!type.record(place) && type.record(usual)) type.refer(place, DeepCopy(*type.record(usual)).OrNull());
            Reach(type.record(place));
        } else if (type.kind == Kind::List) {
            if (!type.identity(place) && type.identity(usual)) {
                type.copy(usual, place);
                type.own(place);
            }
            if (type.identity(place) && type.item().kind == Kind::Record)
                for (int i = 0; i < type.count(place); ++i) Reach(type.item().record(type.at(place, i)));
        }
    }

    std::set<const Record*> seen_;
    std::vector<Record*> reached_;
    std::map<const ClassInfo*, Ref<Record>> fresh_;
};

template <class T> bool IsWhole(const List<Ref<T>>& list) { return list && !list.Contains(nullptr); }

bool HasStrangers(const TransferData& game) {
    for (const Ref<HeroBase>& hero : game.heroBase) if (!Content::Template("Prefabs/Characters/" + hero->originalName)) return true;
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
    if (!game.myVariables || !game.inventoryItems || !IsWhole(game.heroBase) || game.heroBase.IsEmpty()) return false;
    return IsWhole(game.heroBaseCollection) && IsWhole(game.lookupScene) && IsWhole(game.myQuests);
}

bool IsWorthKeeping(const Files::Path& file) {
    const Files::Contents contents = Files::Read(file);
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
    const std::string damaged = Words("SaveDamaged", "This saved game is damaged.");
    if (!Files::Exists(file)) return refuse(Words("SaveMissing", "There is no saved game here."), "there is none");
    const Files::Contents contents = Files::Read(file);
    if (!contents) return refuse(damaged, contents.whyNot);
    std::string fault;
    const Ref<TransferData> game = ReadGraph<TransferData>(contents.bytes, library, fault);
    if (!game) return refuse(damaged, fault);
    // Saved again by this version, it would lose whatever only the later one knows.
    if (game->myVariables && IsLater(game->myVariables->versionNumber, currentVersion))
        return refuse(Words("SaveFromLater", "This game was saved by a later version of Tessarine."), game->myVariables->versionNumber);
    if (!IsComplete(*game) || HasStrangers(*game)) return refuse(damaged, "a part of it is missing");
    if (!Content::HasScene(game->sceneName))
        return refuse(Words("SavePlaceGone", "The place where this game was saved no longer exists."), game->sceneName);
    Completion().Complete(*game);
    whyNot.clear();
    return game;
}

void Database::TellOfGame(const char* key, const char* english, const std::string& whyNot) const {
    Tracker::ST->uiController->alertController->OpenAlert(whyNot, 0, false, Words(key, english), true, false, false, {}, false);
}
