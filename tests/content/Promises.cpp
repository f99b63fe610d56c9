/*
 * Compares what one part of the content asks for with what another part holds, reading it both as
 * raw text through regular expressions and as built objects. Everything prepares a game with the
 * default holders and a hero, works out which things the party can come by, and offers sets of
 * names drawn from these and from the files. The large table then subtracts what is held from what
 * is asked, and nothing may be left. The later tests apply the same idea to quests, to the prices
 * of brewing, and to the exits of places, where Journey takes the party into a place and searches
 * for a way out.
 */
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "combat/TraitHolder.h"
#include "core/AbilityBase.h"
#include "core/FindPathing.h"
#include "core/ParserLevels.h"
#include "core/Parts.h"
#include "core/SpellBase.h"
#include "core/TileGeometry.h"
#include "core/TraitBase.h"
#include "core/VariableBase.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "economy/ShopBase.h"
#include "economy/ShopController.h"
#include "platform/Files.h"
#include "platform/NumberText.h"
#include "platform/Tilemap.h"
#include "rules/ItemAttributeModifier.h"
#include "story/DialogueGraph.h"
#include "story/PlaqueController.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include "tests/Game.h"
#include "tests/Play.h"
#include "text/LocalizationHelper.h"
#include "ui/ItemCardText.h"
#include "world/ArcaneController.h"
#include "world/ContainerDataHandler.h"
#include "world/DoorController.h"
#include "world/KeystoneController.h"
#include "world/KioskController.h"
#include "world/SceneController.h"
#include "world/SecretController.h"
#include "world/SpawnEntites.h"
#include "world/StashController.h"
#include "world/StoneController.h"
#include "world/ToggleController.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <regex>

// What content asks for, the world holds, and what it offers is of use.

namespace {

using Names = std::set<std::string>;

// The left set is taken by value, so the result is a new set and neither operand changes.
Names operator+(Names some, const Names& others) { some.insert(others.begin(), others.end()); return some; }
// The difference works in one direction: names that are held but not asked for are no mistake.
// With an empty second set the first comes back whole, which is how lists of mistakes are checked.
Names Without(Names asked, const Names& held) { std::erase_if(asked, [&](const std::string& name) { return held.count(name); }); return asked; }

// The first group of each match in these files and folders of the content, and how often it is there.
std::map<std::string, int> Count(const char* pattern, std::initializer_list<const char*> places) {
    // Counts add up over all the files and folders given. The pattern needs a group, since without
    // one each match would be counted under the empty name.
    std::map<std::string, int> found;
    const std::regex form(pattern);
    // The file is searched as plain text and not parsed, so one function serves JSON, talks and
    // tables. It also means that a pattern finds its words wherever they stand in the file,
    // whatever they belong to there.
    const auto read = [&](const std::filesystem::path& file) {
        const std::string text = Files::Read(file).bytes;
        for (std::sregex_iterator match(text.begin(), text.end(), form), end; match != end; ++match) ++found[(*match)[1]];
    };
    for (const std::filesystem::path place : places) {
        const std::filesystem::path path = contentFolder / place;
        // A single file is read directly, and anything else is walked with its subfolders. A path
        // that does not exist makes the iterator throw, so a renamed folder ends the test instead
        // of quietly giving an empty set.
        if (std::filesystem::is_regular_file(path)) { read(path); continue; }
        for (const auto& file : std::filesystem::recursive_directory_iterator(path)) if (file.is_regular_file()) read(file.path());
    }
    return found;
}
Names Written(const char* pattern, std::initializer_list<const char*> places) {
    Names names;
    for (const auto& [name, count] : Count(pattern, places)) names.insert(name);
    return names;
}

// What stands there more than once
Names Shared(const char* pattern, std::initializer_list<const char*> places) {
    // A name written twice in one file counts as shared, just like one that stands in two files.
    Names names;
    for (const auto& [name, count] : Count(pattern, places)) if (count > 1) names.insert(name);
    return names;
}

const std::string items = "Prefabs/Items/";
// This gives the component of the template itself, not of a copy. The handle is empty if the
// template has no such component, so callers that walk whole folders test it first.
template <class T> Handle<T> Model(const std::string& path) { return Content::Template(path)->Get<T>(); }
// Takes the short form "folder/template" and does not test the holder, so it is meant for names
// out of `things`, whose holders were tested in the constructor.
const ItemBase& Record(const std::string& thing) { return *Model<ItemHolder>(items + thing)->itemBase; }

// The order of the constructor matters: the holders come first, then the hero for whom cards are
// written, then `things`, from which FindThings picks `held`, and last the names of what is held.
// A method that reads one of these sets before it is filled would see it empty and report far too
// much or nothing at all.
struct Everything : Game {
    Everything() {
        database.defaultSkillsHolder = Model<SkillsHolder>("Prefabs/Game/skills");
        database.traitHolder = Model<TraitHolder>("Prefabs/Game/traits");
        database.defaultRecipeHolder = Model<RecipeHolder>("Prefabs/Game/recipes");
        AddHero("Kara");
        // Templates without an ItemHolder are passed over, and so are natural weapons, so neither
        // has to be obtainable. The common prefix is cut off, which leaves names such as
        // "Weapon/shepherds_crook_1-1".
        for (const std::string& path : Content::Paths("templates", "Prefabs/Items"))
            if (const Handle<ItemHolder> holder = Model<ItemHolder>(path); holder && holder->itemBase->m_WeaponClass != ItemBase::WeaponClass::Natural) things.insert(path.substr(items.size()));
        FindThings();
        for (const std::string& thing : held) heldNames.insert(Record(thing).identifiedName);
    }
    Names things, held, heldNames;          // "folder/template" of all there are, and of those that the party can come by

    // They lie somewhere, are sold, carried or given, or chance may draw them before the road ends.
    void FindThings() {
        // A thing above this tier counts as held only if some file names it outright; chance is
        // not trusted to draw it.
        constexpr int highestTier = 6;
        // The form is a quote, a folder with a capital and a template with a small letter, as in
        // "Weapon/shepherds_crook_1-1. It can also catch paths that are no items, which does no
        // harm, because only members of `things` are looked up in it.
        const Names named = Written(R"("([A-Z]\w+/[a-z][\w-]+))", {"scenes", "parts", "templates/Prefabs/Townsfolk", "templates/Prefabs/Characters", "templates/Prefabs/Monsters",
                                                                  "templates/Prefabs/Plants", "templates/Prefabs/Containers", "templates/Prefabs/Game/quests.json"})
                          + Written(R"("template": "Prefabs/Items/([\w/-]+))", {"templates/Prefabs/Items"})         // others are made from them
                          + Names{"Weapon/shepherds_crook_1-1"};                                                    // nobody begins without
        // Takes the kind out of entries such as "Weapon/Random". These do not match the pattern
        // above, where the part after the slash begins with a small letter.
        const Names drawn = Written(R"("([A-Z]\w+)/Random)", {"scenes", "parts", "templates"});
        for (const std::string& thing : things) {
            const ItemBase& item = Record(thing);
            // Chance can bring a thing only if all three hold: some place draws its kind, its tier
            // is not above the highest, and it may be generated or sold. A thing of tier 7 fails
            // here even if its kind is drawn everywhere.
            const bool isDrawn = drawn.count(NameOf(item.m_ItemType)) && item.itemTier <= highestTier && (item.canBeGenerated || item.shopOnly);
            if (isDrawn || named.count(thing)) held.insert(thing);
        }
    }
    // The class of the field is a template parameter of its own, because a pointer to an inherited
    // field has the type of the base class and would not match T. Empty fields are dropped, so a
    // recipe with an unused place for an ingredient does not ask for a thing without a name.
    template <class T, class Named> static Names Each(const List<Ref<T>>& records, std::string Named::*name) {
        Names names;
        for (const Ref<T>& record : records) names.insert((*record).*name);
        names.erase("");
        return names;
    }
    Names Ingredients() const {
        const auto& recipes = database.defaultRecipeHolder->potionRecipes;
        Names all;
        for (const auto part : {&RecipeList::firstIngredient, &RecipeList::secondIngredient, &RecipeList::thirdIngredient}) all = all + Each(recipes, part);
        // An ingredient with a star at its end is not the name of one template, so it could not be
        // found among the things held. NobodyGrowsRichByBrewing has its own way with these.
        std::erase_if(all, [](const std::string& ingredient) { return ingredient.ends_with('*'); });
        return all;
    }
    // In books, known from the start, or lent by a thing that is no work of chance. Only embergits burst.
    Names SpellsToBeHad() const {
        Names all = Written(R"("modExtraSpell": "(\w+))", {"templates/Prefabs/Items"}) + Names{"Explode"};
        // Only books that the party can come by count, so a spell whose one book lies nowhere is
        // still reported.
        for (const std::string& thing : held) if (Record(thing).m_ItemType == ItemBase::ItemType::SpellBook) for (const std::string& spell : Record(thing).attributeList) all.insert(spell);
        for (const std::string& hero : Content::Paths("templates", "Prefabs/Characters")) for (const std::string& spell : Model<EntityStats>(hero)->myStartingSpells) all.insert(spell);
        return all;
    }
    // Those that a card tells of
    static Names Bonuses() {
        const Ref<ItemBase> weapon = New<ItemBase>();
        weapon->m_ItemType = ItemBase::ItemType::Weapon;
        Names all;
        // Goes through the fields by reflection, so a bonus that is added to the class and told on
        // cards is demanded of the content without a change here.
        for (const Field& field : ItemAttributeModifier::StaticInfo().fields) {
            // A new block for each field keeps the others at their defaults, so any text that
            // comes back is owed to this one field. Fields that are not floats give no pointer and
            // are skipped.
            const Ref<ItemAttributeModifier> block = New<ItemAttributeModifier>();
            float* const amount = FieldOf<float>(*block, field.name);
            if (!amount) continue;
            *amount = 1;
            if (!block->CheckForBonuses(weapon).empty()) all.insert(std::string(field.name));
        }
        return all;
    }
    Names Instruments() const {
        Names all;
        // A song looks for one word within a name, so each name is split: a "Bone Flute" would
        // give both "Bone" and "Flute". The needless words do not matter, as this set stands on
        // the side of what is held.
        for (const std::string& thing : held) if (thing.starts_with("Instrument/") && Record(thing).canBeEquipped) for (const std::string_view word : Parts(Record(thing).identifiedName, ' ')) all.insert(std::string(word));
        return all;
    }
    // Written from a copy, so the template stays as it is, and for the first hero of the party,
    // who must have been added before this is called.
    std::string Card(const std::string& thing) const { return ItemCardText::Of(*Content::Template(items + thing)->Copy(), *party.allCharacterStats[0], false).Write(); }
    Names Explained() const {
        Names all;
        for (const std::string& thing : things) if (!Card(thing).empty()) all.insert(thing);
        return all;
    }
    // Those whose card shows what is written about them
    Names Described() const {
        Names all;
        for (const std::string& thing : things) {
            // The key is built from the item's kind and prefabName, not from the path. The method
            // returns keys and not things, because it is compared with the rows of the table of
            // texts: a row whose thing was renamed or removed is then found as well.
            const std::string key = "ItemNotes_" + NameOf(Record(thing).m_ItemType) + "_" + LocalizationHelper::SanitizeKeyPart(Record(thing).prefabName);
            // The empty fallback tells a missing note from a present one. Without the test for
            // emptiness, a missing note would count as shown, because an empty string is found in
            // every text.
            const std::string notes = LocalizationHelper::GetLocalizedStringOrFallback("ItemNotes_Main", key, "");
            if (!notes.empty() && Card(thing).find(notes) != std::string::npos) all.insert(key);
        }
        return all;
    }
    // What happens as something is worn for the first time
    Names Woken() const {
        Names all;
        // Looks at everything there is and not only at what is held, so a thing nobody can get
        // must still name a trigger that exists.
        for (const std::string& thing : things) if (Record(thing).activateTriggersOnEquip) for (const std::string& trigger : Record(thing).activateTriggersOnEquip) all.insert(trigger);
        return all;
    }
    // At least so many of these kinds come to meet three heroes as strong as they are.
    static int Met(const List<std::string>& kinds) {
        // Counted once and kept for all later calls, since it reads every scene. The number for a
        // kind is how often its mark stands there, for which a set of names would not be enough.
        static const std::map<std::string, int> marks = Count(R"re("name": "(\w+-\w+)/)re", {"scenes", "parts/Places"});
        int met = 0;
        for (const std::string& kind : kinds) {
            const FeatController& body = *Model<FeatController>("Prefabs/Monsters/" + kind);
            // Each mark brings two monsters, moved into the range that the kind allows. With a
            // range of 3 to 5 and two marks this adds 2 * 3 = 6; with a range of 1 to 1 it adds 2.
            // A kind without marks adds nothing.
            if (const auto mark = marks.find(kind); mark != marks.end()) met += mark->second * Clamp(2, body.minSpawnNumber, body.maxSpawnNumber);
        }
        return met;
    }
    // The kinds of monsters of which this is true
    template <class Test> static Names Kinds(const Test& test) {
        Names all;
        // Gathers the objects' own names, not their paths, so both sides of a comparison have to
        // be made with this method.
        for (const Handle<Object>& kind : Content::Templates("Prefabs/Monsters")) if (test(*kind)) all.insert(kind->name);
        return all;
    }
    // A copied monster that still has its old name: the bestiary would take it for the other.
    static Names Misnamed() {
        Names all;
        for (const std::string& path : Content::Paths("templates", "Prefabs/Monsters"))
            if (const std::string& name = Content::Template(path)->name; !path.ends_with("/" + name)) all.insert(path + ".json is called " + name);
        return all;
    }
    static bool HasCompanions(const Object& kind) { return !kind.Get<FeatController>()->monsterCompanions.IsEmpty(); }
    // Two ways to bring companions: the kind demands some for each main monster, or it may appear
    // in greater number than its default. A list of companions on a kind with neither is reported.
    static bool BringsCompanions(const Object& kind) {
        const FeatController& body = *kind.Get<FeatController>();
        return body.requireMinionsPerMain > 0 || body.maxSpawnNumber > body.defaultSpawnNumber;
    }
    // "ghast_1-1 Release": what it would do, and never has the mana for
    static Names TooDear() {
        Names all;
        for (const Handle<Object>& kind : Content::Templates("Prefabs/Monsters")) {
            // The cost is worked out from the stats and skills of a living monster, so a specimen
            // is made from each template.
            const Handle<Object> monster = GenerateMonsterRoster::Specimen(*kind);
            const EntityStats& stats = *monster->Get<EntityStats>();
            // One function weighs both abilities and spells; the matching rule for the cost is
            // handed in with the list.
            const auto weigh = [&](const auto& skills, const auto& cost) {
                // Measured against the full mana and not what is left at the moment, so a cost
                // equal to the total is still within reach. Bosses are excused.
                for (const auto& skill : skills) if (cost(stats, skills, skill->skillName, true) > stats.totalManaPoints && !stats.isBoss) all.insert(kind->name + " " + skill->skillName);
            };
            weigh(stats.skillsHolder->myAbilities, Parser::GetAbilityCost);
            weigh(stats.skillsHolder->mySpells, Parser::GetSpellCost);
            // The specimen hangs below a parent, which goes with it. Without this, the specimens
            // would pile up while the other kinds are weighed.
            monster->Parent()->DestroyNow();
        }
        return all;
    }
    // Where there is nothing to raise, the best quality is an empty word.
    Names Raisable(bool byPromise) const {
        // Gives both sides of one promise. With true it lists the things that claim they can be
        // superior, with false those whose first block of modifiers has something to raise. Only
        // the first block is asked, and a thing without blocks has nothing to raise.
        Names all;
        for (const std::string& thing : things) {
            const ItemBase& item = Record(thing);
            if (byPromise ? item.canBeSuperior : !item.itemAttributeModifiers.IsEmpty() && item.itemAttributeModifiers[0]->CanBeSuperior()) all.insert(thing);
        }
        return all;
    }
    // Of a set, three pieces give a bonus. What matches any set lies nearby.
    Names PiecesOf(const std::string& set) const {
        Names all;
        // Pieces that cannot be worn are left out, and so are those that nobody can come by, as
        // they do not help to complete a set.
        for (const std::string& thing : held) if (Record(thing).setName == set && Record(thing).canBeEquipped) all.insert(thing);
        return all;
    }
    Names Keys() const {
        Names all;
        // Gives the shown names of the keys and not their templates, because a door asks for its
        // key by that name.
        for (const std::string& thing : held) if (thing.starts_with("Key/")) all.insert(Record(thing).identifiedName);
        return all;
    }
    // The kinds that come again, as "cave_rat"
    static Names Returning() {
        Names all;
        // The pattern takes a whole list up to its closing bracket as one string, even over
        // several lines, and splitting it at the quotes yields the names. The commas between them
        // come along as pieces of their own and match no creature.
        for (const std::string& den : Written(R"("whoCanSpawnHere": \[([^\]]*))", {"scenes"}))
            for (const std::string_view kind : Parts(den, '"')) all.insert(std::string(kind.substr(0, kind.rfind('_'))));
        return all;
    }
    static Names Offered() {
        Names all;
        for (const char* folder : {"Prefabs/Townsfolk", "Prefabs/Characters"}) for (const std::string& one : Content::Paths("templates", folder))
            if (const Handle<EntityController> body = Model<EntityController>(one)) for (const std::string& quest : body->questWords) all.insert(quest);
        return all;
    }
    template <class Test> static void EachPlace(const Test& test) {
        // Each place is built by itself within World::Apart. The test is called once for every
        // root object and not once for the place, so whatever it has to remember about a place
        // must be kept outside it.
        for (const std::string& place : Content::SceneNames()) World::Apart([&] { for (const Handle<Object>& root : Content::BuildScene(place)) test("scenes/" + place + ".json", *root); });
    }
    // By the file of the place: with fog on its ground, and with a SceneController that lifts it
    static Names Foggy(bool isLifted) {
        // The two sides come from different signs: one from a map of tiles called "FogBlocker",
        // the other from a SceneController whose field is filled. A place with the map but without
        // the filled field is the mistake that the table looks for.
        Names all;
        EachPlace([&](const std::string& place, const Object& root) {
            if (isLifted) for (const Handle<SceneController>& scene : root.GetAll<SceneController>(true)) { if (scene->fogBlockerTilemap) all.insert(place); }
            else for (const Handle<Tilemap>& map : root.GetAll<Tilemap>(true)) if (map->object.name == "FogBlocker") all.insert(place);
        });
        return all;
    }
    // Records of a place find their things by name: two of one name would be one, and what one of them held is lost.
    static Names Namesakes() {
        // `seen` lives outside the function given to EachPlace, so namesakes are found even when
        // they hang below different roots of a place.
        Names seen, all;
        EachPlace([&](const std::string& place, const Object& root) {
            const auto see = [&](const std::string& kind, const std::string& name) {
                // The place and the kind belong to the key, so a door and a stash may share a
                // name, and so may two doors in different places.
                const std::string thing = place + ": " + kind + " " + name;
                if (!seen.insert(thing).second) all.insert(thing);
            };
            // The name of the class serves as the kind, which saves writing it out for each call
            // below.
            const auto seeAll = [&]<class T>(const List<Handle<T>>& things) { for (const Handle<T>& thing : things) see(std::string(T::StaticInfo().name), thing->object.name); };
            seeAll(root.GetAll<StashController>(true));
            seeAll(root.GetAll<DoorController>(true));
            seeAll(root.GetAll<SecretController>(true));
            seeAll(root.GetAll<ToggleController>(true));
            seeAll(root.GetAll<ArcaneController>(true));
            // Stones are told apart by their stoneName, and the names of their objects do not
            // matter.
            for (const Handle<StoneController>& stone : root.GetAll<StoneController>(true)) see("stone", stone->stoneName);
            // Triggers and people are the direct children of two holders. They are kept as two
            // kinds, so a person may be named like a trigger.
            for (const Handle<ContainerDataHandler>& containers : root.GetAll<ContainerDataHandler>(true))
                for (const auto& [kind, holder] : {std::pair{"trigger", containers->triggerContainerTransform}, {"person", containers->townsfolkContainerTransform}})
                    for (const Handle<Object>& thing : holder->Children()) see(kind, thing->name);
            for (const Handle<SpawnEntites>& marks : root.GetAll<SpawnEntites>(true)) for (const Handle<Object>& mark : marks->object.Children()) see("mark", mark->name);
            seeAll(root.GetAll<KioskController>(true));
        });
        return all;
    }
    // What stands on signs, by its keys: "outdoor_Zezivarod_Vale_Signpost_0"
    static Names Signs() {
        Names all;
        EachPlace([&](const std::string& place, const Object& root) {
            for (const Handle<PlaqueController>& sign : root.GetAll<PlaqueController>(true)) {
                // The key joins the file name of the place, without folder and ending, to the name
                // of the sign. Renaming either one therefore cuts the sign off from its text.
                const std::string key = LocalizationHelper::SanitizeKeyPart(std::filesystem::path(place).stem().string() + "_" + sign->object.name);
                // A sign with three messages asks for three rows, ending in _0, _1 and _2. One
                // with a single text asks for the bare key, and a message board without several
                // messages asks for none.
                if (sign->multipleMessages) for (int i = 0; i < sign->plaqueMessages.Count(); ++i) all.insert(key + "_" + std::to_string(i));
                else if (!sign->isMessageBoard) all.insert(key);
            }
        });
        return all;
    }
    template <class Test> static void EachSpeech(const Test& test) {
        for (const std::string& path : Content::Paths("talks")) {
            const Ref<DialogueGraph> talk = Content::Load<DialogueGraph>(path);
            // Every node is cast without a test, so a graph may hold nothing but DialogueNodes.
            // The text handed on names the file and the node, and the callers put it in front of
            // what they report.
            for (const Ref<GraphNode>& node : talk->nodes) test("talks/" + path + ".txt, " + node->id + ": ", *talk, static_cast<DialogueNode&>(*node));
        }
    }
    static Names Unheard() {
        // The templates of townsfolk are not read here: one of them counts as known only when a
        // scene or a part uses the name.
        const Names somebody = Written(R"re("name": "([^"]+))re", {"scenes", "parts", "templates/Prefabs/Characters"});
        Names all;
        EachSpeech([&](const std::string& place, const DialogueGraph&, const DialogueNode& speech) {
            if (!speech.trueSpeaker.empty() && !somebody.count(speech.trueSpeaker)) all.insert(place + speech.trueSpeaker);
        });
        return all;
    }
    // What answers wait for (`after`, `with`), and what never comes. Topics, and answers in the scroll, know only steps of quests.
    Names NeverComing() const {
        // `steps` may be waited for anywhere, `others` only where an answer is really said. Both
        // are filled completely before the first talk is read, since a talk may wait for any
        // quest.
        Names steps, others{"joined", "all lamps"}, all;
        for (const Ref<QuestBase>& quest : Model<QuestHolder>("Prefabs/Game/quests")->myQuests) {
            others.insert(quest->questName);
            steps = steps + Each(quest->phases, &QuestPhaseBase::phaseName);
        }
        others = others + Written(R"re("inputName": "([^"]+))re", {"scenes", "parts"}) + Written(R"(\* invokeString: (.+))", {"talks"});       // counters
        // Never changed; it serves to ask whether VariableBase has a bool field of a given name.
        const VariableBase progress;
        EachSpeech([&](const std::string& place, const DialogueGraph& talk, const DialogueNode& speech) {
            Names topics;
            if (talk.keywordsNode) topics = Each(talk.keywordsNode->options, &DialogueOption::text);
            for (const Ref<DialogueOption>& answer : speech.options) {
                // In a talk with a keywords node, everything outside that node is said. In a talk
                // without one, only answers with the text "later" are, and the rest may wait for
                // nothing but steps of quests.
                const bool isSaid = talk.keywordsNode ? talk.keywordsNode.OrNull() != &speech : answer->text == "later";
                const std::string& what = answer->questPhaseCondition;
                // No condition or a step of a quest is fine in any answer. The remaining ways need
                // an answer that is said: a quest, a counter, a topic, a bool field, a lamp or a
                // beaten monster. For "lamp 3" the text from the fifth character on is read as a
                // number and must be below the number of keystones; if it is no number, the count
                // itself is put in its place and the test fails.
                const bool comes = what.empty() || steps.count(what) || (isSaid && (others.count(what) || topics.count(what) || FieldOf<bool>(progress, what)
                    || (what.starts_with("lamp ") && ReadWhole(what.substr(5)).value_or(Keystones::count) < Keystones::count)
                    || (what.starts_with("beaten ") && Content::HasTemplate("Prefabs/Monsters/" + what.substr(7)))));
                if (!comes) all.insert(place + what);
                // A second condition, checked apart from the first, so one answer can be reported
                // twice. It asks for the shown name of a thing and not for its template.
                if (!answer->itemCondition.empty() && !heldNames.count(answer->itemCondition)) all.insert(place + answer->itemCondition);
            }
        });
        return all;
    }
    static Names People() {
        // The full paths are kept, because scenes and parts name people by path.
        const std::vector<std::string> all = Content::Paths("templates", "Prefabs/Townsfolk");
        return {all.begin(), all.end()};
    }
    static Names Mute() {
        Names all;
        for (const std::string& hero : Content::Paths("templates", "Prefabs/Characters")) if (!Model<EntityController>(hero)->myDialogue) all.insert(hero);
        return all;
    }
};

TEST(Promises, AreKept) {
    Everything world;
    const SkillsHolder& skills = *world.database.defaultSkillsHolder;
    // Counted as held although no item has them. A bonus that gets its first item can leave this
    // list, and a new one without an item has to be added or the table reports it.
    const Names noThingHas{
        "modStrReq", "modKnockback",                                    // well made armour and the horns of beetles get them
        "modMaxAbilityLvl",                                             // for all abilities at once: too much for any weapon
        "modResistMind", "modResistEvil", "modResistAlteration",        // no foe attacks like that
        "modSpellRange"};                                               // most spells that are aimed at somebody would not heed it
    // Used twice in the table, once as asked and once as held: every door needs a key that can be
    // had, and every such key needs a door.
    const Names doors = Written(R"("keyName": "([^"]+))", {"scenes", "parts", "templates"});
    struct Promise { const char* what; Names asked, held; };
    // All the sets are built before the first comparison runs. A broken promise does not stop the
    // loop, so one run reports them all, each with its own words.
    for (const Promise& promise : {
        // The type is written out for this first entry so that the compiler can deduce the type of
        // the list; the entries after it are plain braces.
        Promise{"things that can be had",                   world.things, world.held},
        {"ingredients of recipes",                          world.Ingredients(), world.held},
        {"spells that can be learned",                      Everything::Each(skills.mySpells, &SpellBase::skillName), world.SpellsToBeHad()},
        {"bonuses that some thing has",                     Everything::Bonuses(), Written(R"re("(mod\w+|manaCostReduction)")re", {"templates/Prefabs/Items", "templates/Prefabs/Game/items.json"}) + noThingHas},
        {"what some weapon's blows do besides",             {"stunChance", "rootChance", "diminishChance", "modFear", "modBleeding", "modManaBleed"}, Written(R"re("(\w+)": \d)re", {"templates/Prefabs/Items/Weapon"})},
        {"whom some monster chooses",                       {"Nearest", "Furthest", "MiddleX", "Single", "Weakest", "HighMana", "Random", "Self", "Allied"},
                                                            Written(R"re("(?:Attack|Move|Ability|Spell) (\w+) )re", {"templates/Prefabs/Monsters"})},
        {"places by whose name saved games know them",      Shared(R"re("sceneAbbrev": "(\w+)")re", {"scenes"}), {"CI"}},           // two fields of battle
        {"monsters with the name of their file",            Everything::Misnamed(), {}},
        {"companions that come along",                      Everything::Kinds(Everything::HasCompanions), Everything::Kinds(Everything::BringsCompanions)},
        {"what monsters have the mana for",                 Everything::TooDear(), {}},
        {"what only a monster does to heroes",              {"Petrify"}, Written(R"re("Spell \w+ Spell (\w+)")re", {"templates/Prefabs/Monsters"})},
        {"monsters that keep to an order",                  {"patternActions"}, Written(R"re("(patternActions)": \["\w)re", {"templates/Prefabs/Monsters"})},
        {"elements in weapons",                             {"Fire"}, Written(R"re("m_SecondaryDamageType": "(\w+)")re", {"templates/Prefabs/Items/Weapon"})},
        {"instruments that songs look for",                 {"Flute", "Tabor", "Trumpet", "Shawm"}, world.Instruments()},
        {"keys of doors",                                   doors, world.Keys()},
        {"pieces of a set, which are sure to be found",     world.PiecesOf("Wayfarer"), Written(R"re("(Armor/[a-z][\w-]+)/Default)re", {"scenes"})},
        {"rules that some thing calls on",                  {"allCharacters", "agiReq", "cannotStrip", "keyword", "wordsToAdd"}, Written(R"re("(\w+)": (?:true|\d+|"\w+"|\["\w+")[,}\]])re", {"templates/Prefabs/Items", "templates/Prefabs/Townsfolk"})},
        {"cloaks that match every set",                     {"Any"}, Written(R"re("setName": "(\w+)")re", {"templates/Prefabs/Items/Armor"})},
        {"doors for keys",                                  world.Keys(), doors},
        {"creatures to be studied for a trait, who return", Everything::Each(skills.myTraits, &TraitBase::lockedByMonster), Everything::Returning()},
        {"signs of the moons that can be bound",            Written(R"re("name": "(Sign [^"]+)", "template": "Prefabs/Props/moon_rune")re", {"scenes", "parts"}), Written(R"re("otherRunes": \["[^"]*/([^"/]+)"\])re", {"scenes"})},
        {"quests that somebody has to offer",               Written(R"(\* offers: (.+))", {"talks"}), Everything::Offered()},
        {"people who stand somewhere",                      Everything::People(), Written(R"re((Prefabs/Townsfolk/[^"]+)")re", {"scenes", "parts", "templates"})},
        {"speakers whom some place knows",                  Everything::Unheard(), {}},
        {"what answers wait for, by 'after' and 'with'",    world.NeverComing(), {}},
        {"fog that lifts: the fogBlockerTilemap is named",  Everything::Foggy(false), Everything::Foggy(true)},
        {"things with a name of their own in their place",  Everything::Namesakes(), {}},
        {"signs with a text, which are read by place and name", Everything::Signs(), Written(R"((\w+),)", {"text/en/Plaque_Main.csv"})},
        {"things whose card says something",                world.things, world.Explained() + Names{"Blank/blank_item"}},
        {"triggers that wait for something to be worn",     world.Woken(), Written(R"("name": "([^"]+))", {"scenes", "parts/Triggers"})},
        {"descriptions that a card shows",                  Written(R"((ItemNotes_\w+),)", {"text/en/ItemNotes_Main.csv"}), world.Described()},
        {"kinds of lessons that a post gives",              {"setSpell", "skillToAdvance"}, Written(R"re("(setSpell|skillToAdvance)": (?:true|"\w+"))re", {"scenes"})},
        {"heroes who can be fetched from a post by a talk", Everything::Mute(), {}},
        {"bonuses of things that may be superior",          world.Raisable(true), world.Raisable(false)},
        {"bare stone for the rats of the caverns",          {"tst_cave"}, Written(R"("Tiles/(\w+)_\d+)", {"templates/Grounds/combat_underground.json"})},
        {"tables of loot",                                  {"always", "common", "uncommon", "rare", "unique"}, Written(R"re("(\w+)ItemDrops": \[")re", {"templates/Prefabs"})},
        {"rules that only one place or thing leads to",
         {"vein_silver", "fadeWithMoon", "toggleController", "affectedByLight", "MonsterBlockers", "FadeOut", "revealObject", "Flicker", "childLight", "weaponFakeRimLighting",
          "shieldFakeRimLighting", "VolumeController", "spawnerClips", "dayOnly", "pulsing", "runeSymbols"},
         Written(R"re((\w+)")re", {"scenes", "templates/Prefabs/Game", "templates/Prefabs/Outdoor", "templates/Prefabs/Props", "templates/Prefabs/Townsfolk"})},
    }) EXPECT_THAT(Without(promise.asked, promise.held), testing::IsEmpty()) << promise.what;
}

TEST(Promises, HelpShowsTheSignsThatPlaquesExplain) {
    // Equality demands both directions: a sign in the scenes that the help does not show is a
    // mistake, and so is one in the help that no plaque uses. For "mark", the numbers behind
    // "Props/marks_" are set against those of "markIndex".
    for (const std::string kind : {"mark", "rune"})
        EXPECT_EQ(Written(("Props/" + kind + "s_(\\d+)").c_str(), {"parts/Interface/Windows/Alert.json"}), Written(("\"" + kind + "Index\": (\\d+)").c_str(), {"scenes"})) << kind;
}

TEST(Promises, QuestsCanBeFinished) {
    Everything world;
    for (const Ref<QuestBase>& quest : Model<QuestHolder>("Prefabs/Game/quests")->myQuests) for (const Ref<QuestPhaseBase>& step : quest->phases) {
        SCOPED_TRACE(quest->questName + ", " + step->phaseName);
        const std::string& way = step->solveMethod;
        // These three ways need creatures, and the marks in all places together must bring at
        // least the number asked for.
        if (way == "Kill" || way == "Confirm" || way == "Gather") EXPECT_GE(Everything::Met(step->entitiesToTarget), step->numberNeeded);
        // Here itemToAcquire holds a kind without its number, so "_1-1" is added to get the name
        // of a template. One such creature is enough.
        if (way == "ClearArea") EXPECT_GE(Everything::Met({step->itemToAcquire + "_1-1"}), 1);
        if (way != "Give" && way != "Acquire") continue;
        // Each part of the list must be held, while the names within a part, divided by '|', are
        // alternatives: "A|B" is fulfilled when the party can come by either one.
        for (const std::string_view choices : Parts(step->itemToAcquire)) {
            bool isHeld = false;
            for (const std::string_view name : Parts(choices, '|')) isHeld |= world.heldNames.count(std::string(name)) > 0;
            EXPECT_TRUE(isHeld) << choices;
        }
    }
}

// Whoever buys what a recipe needs, and sells what comes of it, has worked for nothing, even if the kettle fills two bottles.
TEST(Promises, NobodyGrowsRichByBrewing) {
    Everything world;
    const auto worth = [](const std::string& thing) -> const ItemBase& {
        const Ref<ItemBase> item = Model<ItemHolder>(items + thing)->itemBase;
        // The value is worked out on the template's own record before any price is asked of it.
        // The reference that is returned outlives the local Ref because the template holds the
        // record too.
        item->CalculateValue();
        return *item;
    };
    const auto sale = [&](const ItemBase& item, float barter) {
        int best = 0;
        for (const std::string& path : Content::Paths("templates", "Prefabs/Townsfolk"))
            if (const Handle<ShopController> shop = Model<ShopController>(path)) best = std::max(best, ShopBase::PriceToKeeper(item, barter, shop->shopBase->Buys(item)));
        return best;
    };
    // Every recipe is tried with three degrees of skill in barter, since skill moves the price to
    // the party and the price to the keeper alike.
    for (const Ref<RecipeList>& recipe : world.database.defaultRecipeHolder->potionRecipes) for (const float barter : {0.f, 10.f, 18.f}) {
        if (!recipe->Problem(nullptr).empty()) continue;        // told as it is read
        int cost = 0;
        // An ingredient with a star can be filled by various things, so the price of an apple
        // stands in for it.
        for (const std::string& part : {recipe->firstIngredient, recipe->secondIngredient, recipe->thirdIngredient})
            cost += ShopBase::PriceToParty(worth(part.ends_with('*') ? "Food/apple_1-1" : part), barter);
        const ItemBase& potion = worth(recipe->category + "/" + recipe->craftResult);
        // Two bottles must not bring more than the ingredients cost. With a cost of 12, a potion
        // may sell for 6, as 2 * 6 = 12, but not for 7. Breaking even is allowed.
        EXPECT_LE(2 * sale(potion, barter), cost) << recipe->recipeName << ", Barter " << barter;
    }
}

// The empty TestBody makes the class complete, so that a test can create one as an ordinary object
// and use the play it provides.
struct Journey : Play {
    void TestBody() override {}
    // Gathers everything into a list of its own first, so callers can switch objects off while
    // they go through it.
    template <class T> static List<Handle<T>> Everywhere() {
        const List<Handle<T>> all(newList);
        for (const Handle<Object>& root : World::Roots()) all.AddAll(root->GetAll<T>(true));
        return all;
    }
    // Doors open, and what hides a passage is gone for those who come back through it.
    static void OpenPassages() {
        // Doors are switched off as objects, not unlocked, so no key is asked for. Both steps act
        // on the world as it stands and must be repeated for each place that is loaded.
        for (const Handle<DoorController>& door : Everywhere<DoorController>()) door->object.SetActive(false);
        for (const Handle<SecretController>& secret : Everywhere<SecretController>()) for (const Handle<Object>& wall : secret->setInactives) wall->SetActive(false);
    }
    static bool IsExit(const LoadNewArea& way) { return way.colliderName || !way.levelName.empty(); }         // the scene's own is none
    // Tells whether the arrival lies so near to an exit that a click would reach it, by that
    // exit's own range. A distance equal to the range still counts.
    static bool IsAtExit(Cell arrival) {
        for (const Handle<LoadNewArea>& exit : Everywhere<LoadNewArea>())
            if (IsExit(*exit) && Distance(Vec2(exit->object.Position()), {float(arrival.x), float(arrival.y)}) <= exit->rangeToClick) return true;
        return false;
    }
    static bool CanLeave(Cell arrival) {
        // The search begins at the arrival and not where the leader stands, so one loaded place
        // can be tested for many arrivals. The leader lends the path finder and the stats.
        const FindPathing::Reached reached = Leader().findPaths->FindAllPaths(Leader().myEntityController->entityStats, arrival);
        // An exit counts as reachable if one of the tiles around it is, since the exit itself may
        // stand in a wall. Positions are rounded to the nearest tile: a plain cast would turn -2.6
        // into -2 instead of -3.
        for (const Handle<LoadNewArea>& exit : Everywhere<LoadNewArea>()) if (IsExit(*exit)) for (const Vec3 offset : GF::surroundingTiles)
            if (const Vec3 tile = exit->object.Position() + offset; reached.Has({int(std::lround(tile.x)), int(std::lround(tile.y))})) return true;
        return false;
    }
};

// In a wall, or beyond the edge of the ground, the party would be shut in for good.
TEST(Promises, WhoeverArrivesCanLeaveAgain) {
    struct Way { std::string from; Cell arrival; };
    std::map<std::string, std::vector<Way>> ways;               // by the place to which they lead
    Journey journey;
    // All exits are gathered first, so that afterwards each place is entered once for all the ways
    // that lead into it.
    for (const std::string& place : Content::SceneNames()) World::Apart([&] {
        for (const Handle<Object>& root : Content::BuildScene(place)) for (const Handle<LoadNewArea>& way : root->GetAll<LoadNewArea>(true))
            if (Journey::IsExit(*way)) ways[way->levelName.empty() ? place : way->levelName].push_back({"scenes/" + place + ".json: " + way->object.name, {way->playerNewLocX, way->playerNewLocY}});
    });
    for (const auto& [place, arrivals] : ways) {
        // The party is put at the origin whatever the arrivals are, because the checks take the
        // arrival as an argument.
        journey.GoTo(place, Vec2(), 30);
        // Must follow GoTo, as the doors and secrets are those of the place just entered.
        Journey::OpenPassages();
        for (const auto& [from, arrival] : arrivals) {
            SCOPED_TRACE(from + " leads to (" + std::to_string(arrival.x) + ", " + std::to_string(arrival.y) + ") in " + place);
            // Both checks are needed. An arrival right beside an exit would pass the first easily,
            // and one walled in far from all exits would pass the second.
            EXPECT_TRUE(Journey::CanLeave(arrival)) << "a wall, or ground without a way out";
            EXPECT_FALSE(Journey::IsAtExit(arrival)) << "the next press leads out again";
        }
    }
}

} // namespace
