/*
 * Turns JSON files into objects, records and layer names, led by the class and field descriptions
 * instead of code for each class. Reader walks the JSON and writes values straight into the
 * fields, but sets links to objects aside, as their targets may come later in the file. For scenes
 * and templates the order is ReadObject, then Connect, then Inspector, which looks for needed
 * fields still empty. Templates and assets met on the way are asked of Content, which may call
 * back into these functions for another file. Mistakes go to Content::Complain with their place,
 * and reading goes on where it can.
 */
#include "platform/ContentReader.h"
#include "platform/Content.h"
#include <algorithm>
#include <fstream>
#include <nlohmann/json.hpp>
#include <set>

using Json = nlohmann::ordered_json;

namespace {

// Where in a file a value stands; put into words only when something is wrong there.
struct Place {
    // Places are chained on the stack, from the innermost value out to the file.
    const Place* outer = nullptr;
    // Just a view: the text has to outlive the Place, so callers pass JSON keys or locals of their
    // own.
    std::string_view step;
    int index = -1;
    // Puts the outer words first. A file step "scenes/Town.json: ", then "Chest", "children" and
    // index 0 give "scenes/Town.json: Chest.children[0]". No dot follows a step that ends in ": ",
    // and an object without a name adds nothing.
    std::string Words() const {
        const std::string before = outer ? outer->Words() : "";
        if (index >= 0) return before + "[" + std::to_string(index) + "]";
        if (step.empty()) return before;
        return before.empty() ? std::string(step) : before + (before.ends_with(": ") ? "" : ".") + std::string(step);
    }
};

void Complain(const Place& place, const std::string& what) {
    const std::string words = place.Words();
    // Content::Complain puts its own ": " between place and fault, so one at the end is cut off.
    Content::Complain(words.ends_with(": ") ? words.substr(0, words.size() - 2) : words, what);
}

std::string NameFor(const std::filesystem::path& file) { return file.lexically_relative(Content::Folder()).generic_string(); }

std::optional<Json> ReadJson(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) { Content::Complain(NameFor(file), "it cannot be read"); return {}; }
    try {
        // Syntax errors are thrown, and caught below as a complaint with the parser's own words.
        return Json::parse(stream, nullptr, true, true);        // comments are welcome
    } catch (const Json::exception& error) {
        Content::Complain(NameFor(file), error.what());
        return {};
    }
}

// A missing key and a value that is no text both come out as "", so callers cannot tell them from
// an empty text.
std::string TextOf(const Json& json, const char* key) {
    const auto it = json.find(key);
    return it != json.end() && it->is_string() ? it->get<std::string>() : "";
}

// References to objects and components wait until the whole file stands.
struct Reference { const FieldType* type; void* place; std::string way; Object* from; std::string words; };

// One Reader serves one file together with the parts it takes in. It keeps raw addresses of fields
// between ReadObject and Connect, so the things read must stay in place until then.
class Reader {
public:
    explicit Reader(const std::filesystem::path& file) : fileName_(NameFor(file) + ": "), top_{nullptr, fileName_} {}

    const Place& Top() const { return top_; }

    // Gives null if the JSON is no object or its part cannot be used. Other mistakes are
    // complained about and the object is made all the same.
    Handle<Object> ReadObject(const Json& json, Handle<Object> parent, const Place& place) {
        if (!json.is_object()) { Complain(place, "an object is written as {...}"); return {}; }
        if (json.contains("part")) return ReadPartFile(json, parent, place);
        const std::string name = TextOf(json, "name");
        const Place here{&place, name};
        // Inside a template's copy a child of this name is changed where it stands. A child
        // without a name cannot be matched and is added.
        Handle<Object> object = parent && !name.empty() && overriding_ ? parent->Child(name) : Handle<Object>();
        // The flag holds for this object and what lies below it; it is put back at the end, so the
        // next sibling starts with its parent's.
        const bool outer = overriding_;
        if (const std::string path = TextOf(json, "template"); !path.empty()) {
            // Asked first, so that the complaint names the place that uses the template. A null
            // from Template after that means the file could not be used, or is being read at this
            // moment.
            if (!Content::HasTemplate(path)) Complain(here, "there is no template " + path);
            else if (Handle<Object> source = Content::Template(path)) { object = source->Copy(parent); overriding_ = true; }
            else Complain(here, "the template " + path + " is broken, or names itself");
        }
        // Also reached when the template failed: an empty object takes its place. Nothing in a new
        // object comes from a template, so what stands below is added, not matched.
        if (!object) { object = Object::Make(name, parent); overriding_ = false; }
        if (!name.empty()) object->name = name;
        // ordered_json keeps the order of the file, so components and children are added as they
        // were written.
        for (auto& [key, value] : json.items()) ReadPart(*object, key, value, {&here, key});
        overriding_ = outer;
        return object;
    }

    void ReadFields(Described& thing, const Json& values, Object* from, const Place& place) {
        if (!values.is_object()) return Complain(place, "fields are written as {...}");
        const ClassInfo& info = thing.Info();
        // Field offsets count from the start of the whole object, and the Described part need not
        // lie there. The cast to void* gives the address of the most derived object.
        auto* whole = static_cast<char*>(dynamic_cast<void*>(&thing));
        for (auto& [key, value] : values.items()) {
            if (key == "class" || (from && key == "enabled")) continue;
            const Place here{&place, key};
            if (const Field* field = info.Find(key)) ReadValue(*field->type, whole + field->offset, value, from, here);
            else Complain(here, std::string(info.name) + " has no such field");
        }
    }

    // The field's kind decides which JSON fits and how the memory at the address is written, so
    // the description has to match the real type of the member. A text where a number is due is
    // complained about and the number stays as it was.
    void ReadValue(const FieldType& type, void* field, const Json& json, Object* from, const Place& place) {
        switch (type.kind) {
            case Kind::Flag: return Read<bool>(field, json, json.is_boolean(), "true or false", place);
            case Kind::Whole: return Read<int>(field, json, json.is_number_integer(), "a whole number", place);
            case Kind::Long: return Read<std::int64_t>(field, json, json.is_number_integer(), "a whole number", place);
            case Kind::Real: return Read<float>(field, json, json.is_number(), "a number", place);
            case Kind::Double: return Read<double>(field, json, json.is_number(), "a number", place);
            case Kind::Text: return Read<std::string>(field, json, json.is_string(), "a text", place);
            case Kind::MaybeText:
                // Null empties the field, which is something else than the empty text "".
                if (json.is_null()) static_cast<std::optional<std::string>*>(field)->reset();
                else if (json.is_string()) *static_cast<std::optional<std::string>*>(field) = json.get<std::string>();
                else Complain(place, json.dump() + " is not a text");
                return;
            case Kind::Choice:
                // The value is written through an int pointer, so an enumeration described as a
                // Choice must have the size of an int.
                if (const auto value = json.is_string() ? type.choices().Find(json.get_ref<const std::string&>()) : std::nullopt) *static_cast<int*>(field) = *value;
                else Complain(place, json.dump() + " is no " + std::string(type.choices().type));
                return;
            case Kind::Vec2: return ReadNumbers(&static_cast<Vec2*>(field)->x, 2, 2, json, place);
            // Writes on from x through the floats behind it. With two numbers z keeps its value:
            // [3, 4] over (1, 1, 5) gives (3, 4, 5).
            case Kind::Vec3: return ReadNumbers(&static_cast<Vec3*>(field)->x, 2, 3, json, place);
            case Kind::Color: return ReadColor(*static_cast<Color*>(field), json, place);
            case Kind::Cell: {
                // Read as floats and cut to whole numbers; the third starts at 0, so [3, 4] gives
                // {3, 4, 0} whatever stood there before.
                float numbers[3] = {};
                ReadNumbers(numbers, 2, 3, json, place);
                *static_cast<Cell*>(field) = {int(numbers[0]), int(numbers[1]), int(numbers[2])};
                return;
            }
            case Kind::Layers: return ReadLayerSet(*static_cast<Layers*>(field), json, place);
            case Kind::List: return ReadList(type, field, json, from, place);
            case Kind::Record: return ReadRecord(type, field, json, from, place);
            // Null takes effect at once, while a way waits for Connect. Its place is put into
            // words now, because the chain of Places is gone by then. Without an object to start
            // from, as in a record's own file, no way can be followed.
            case Kind::Link:
                if (json.is_null()) type.link(field, nullptr);
                else if (!json.is_string()) Complain(place, json.dump() + " is not the way to an object");
                else if (!from) Complain(place, "objects cannot be named here");
                else references_.push_back({&type, field, json.get<std::string>(), from, place.Words()});
                return;
        }
    }

    // To be called once, after all top objects have been read, as a way may lead to any of them. A
    // way that fails is complained about and its field stays as it is.
    void Connect(const std::vector<Handle<Object>>& tops) {
        for (const Reference& r : references_) {
            const Handle<Object> target = Follow(r.way, *r.from, tops);
            if (!target) Content::Complain(r.words, "there is no object " + r.way);
            else if (!Link(r, *target)) Content::Complain(r.words, r.way + " has no component that fits");
        }
    }

private:
    // As if the part's file stood here: its ways lead through the whole scene.
    Handle<Object> ReadPartFile(const Json& json, Handle<Object> parent, const Place& place) {
        // The step ends in ": " like a file name, so what follows reads "part Interface/Quests:
        // Panel".
        const std::string path = TextOf(json, "part"), step = "part " + path + ": ";
        const Place here{&place, step};
        const auto file = Content::FileOf("parts", path);
        if (!file) { Complain(here, "there is no such part"); return {}; }
        // Holds the parts being read at this moment, outermost first. The same part twice side by
        // side is fine, since it is taken off in between; one found within itself would go on
        // without end.
        const bool isInItself = std::find(openParts_.begin(), openParts_.end(), path) != openParts_.end();
        if (isInItself) { Complain(here, "a part cannot lie in itself"); return {}; }
        auto part = ReadJson(*file);
        if (!part) return {};
        Json changes = json;
        // If it stayed, the merged object would name the same part again and ReadObject would come
        // back here. A "part" inside the part's own file is kept and followed.
        changes.erase("part");
        // Merged as JSON before any object is made, so the result is read in one go. Anything but
        // an object is left to ReadObject, which complains.
        if (part->is_object()) Change(*part, changes);
        openParts_.push_back(path);
        Handle<Object> object = ReadObject(*part, parent, here);
        openParts_.pop_back();
        return object;
    }

    // Fields by name, children by theirs; lists are replaced.
    static void Change(Json& old, const Json& changes) {
        for (auto& [key, value] : changes.items()) {
            // A key the part lacks is created here as null; null is neither list nor object, so
            // the new value is taken whole.
            Json& own = old[key];
            if (key == "children" && own.is_array() && value.is_array())
                for (const Json& child : value) {
                    const std::string name = child.is_object() ? TextOf(child, "name") : "";
                    // Children without a name match nothing and are added. Over children "Title"
                    // and "List", a change with "List" and "Hint" alters "List" where it stands
                    // and puts "Hint" at the end.
                    const auto isSame = [&](const Json& c) { return c.is_object() && !name.empty() && TextOf(c, "name") == name; };
                    if (const auto same = std::find_if(own.begin(), own.end(), isSame); same != own.end()) Change(*same, child);
                    else own.push_back(child);
                }
            else if (own.is_object() && value.is_object()) Change(own, value);
            else own = value;
        }
    }

    void ReadPart(Object& object, const std::string& key, const Json& value, const Place& place) {
        // ReadObject has dealt with both before coming here.
        if (key == "name" || key == "template") return;
        if (key == "tag") Read<std::string>(&object.tag, value, value.is_string(), "a text", place);
        else if (key == "active") { if (value.is_boolean()) object.SetActive(value.get<bool>()); else Complain(place, "is true or false"); }
        else if (key == "layer") {
            // A value that is no text is treated like an unknown name: both give a negative number
            // and leave the layer alone.
            const int layer = value.is_string() ? Layers::Number(value.get<std::string>()) : -1;
            if (layer < 0) Complain(place, "there is no layer " + value.dump());
            else object.SetLayer(layer);
        }
        else if (key == "position") { Vec3 p = object.LocalPosition(); ReadNumbers(&p.x, 2, 3, value, place); object.SetLocalPosition(p); }
        else if (key == "scale") {
            // Starts at 1, not at the present scale as position does: [2, 3] gives (2, 3, 1) even
            // in a template's copy, and the single number 2 gives (2, 2, 1).
            Vec3 s{1, 1, 1};
            if (value.is_number()) s = {value.get<float>(), value.get<float>(), 1};
            else ReadNumbers(&s.x, 2, 3, value, place);
            object.SetLocalScale(s);
        }
        else if (key == "rotation") {
            Vec3 angles;
            // A single number turns about z, the usual case in a flat scene; a list needs all
            // three angles.
            if (value.is_number()) angles.z = value.get<float>();
            else ReadNumbers(&angles.x, 3, 3, value, place);
            object.SetLocalRotation(Turn::Degrees(angles));
        }
        else if (key == "components") ReadComponents(object, value, place);
        else if (key == "children") {
            if (!value.is_array()) return Complain(place, "is a list");
            // The index in the Place tells children without names apart in complaints.
            for (std::size_t i = 0; i < value.size(); ++i) ReadObject(value[i], object, {&place, {}, int(i)});
        }
        else Complain(place, "an object has no such part");
    }

    void ReadComponents(Object& object, const Json& json, const Place& place) {
        // Each entry is again a {"Class": {...}} of its own, which allows a class to appear more
        // than once.
        if (json.is_array())
            for (std::size_t i = 0; i < json.size(); ++i) ReadComponents(object, json[i], {&place, {}, int(i)});
        else if (json.is_object())
            for (auto& [name, fields] : json.items()) ReadComponent(object, name, fields, {&place, name});
        else Complain(place, "components are written as {\"Class\": {...}}");
    }

    void ReadComponent(Object& object, const std::string& name, const Json& fields, const Place& place) {
        const ClassInfo* info = ClassInfo::Named(name);
        // A class may be known and still be no component; the missing maker tells.
        if (!info || !info->makeComponent) return Complain(place, "there is no such component");
        Component* component = nullptr;
        // In a template's copy the first component of exactly this class is changed; one of a
        // derived class does not count. Elsewhere a new one is added each time.
        if (overriding_)
            for (int i = 0; i < object.ComponentCount() && !component; ++i)
                if (&object.ComponentAt(i).Info() == info) component = &object.ComponentAt(i);
        if (!component) component = &object.Add(*info);
        if (fields.is_object() && fields.contains("enabled") && fields["enabled"].is_boolean()) component->SetEnabled(fields["enabled"].get<bool>());
        // The object goes along as the starting point for ways such as "./Lid".
        ReadFields(*component, fields, &object, place);
    }

    template <class T> static void Read(void* field, const Json& json, bool fits, const char* expected, const Place& place) {
        // The caller has tested the JSON type, because get would throw on a wrong one. For whole
        // numbers that test also refuses 3.0.
        if (fits) *static_cast<T*>(field) = json.get<T>();
        else Complain(place, json.dump() + " is not " + expected);
    }

    static void ReadNumbers(float* numbers, int least, int most, const Json& json, const Place& place) {
        // The whole list is checked before the first number is written, so a faulty one leaves the
        // target untouched. A list shorter than most leaves the last numbers as they were.
        const bool fits = json.is_array() && int(json.size()) >= least && int(json.size()) <= most && std::all_of(json.begin(), json.end(), [](const Json& n) { return n.is_number(); });
        if (!fits) return Complain(place, json.dump() + " is not a list of " + std::to_string(most) + " numbers");
        for (const Json& n : json) *numbers++ = n.get<float>();
    }

    static void ReadColor(Color& color, const Json& json, const Place& place) {
        if (!json.is_string()) return ReadNumbers(&color.r, 3, 4, json, place);
        const std::string text = json.get<std::string>();
        // Checked in full first, as stoi would throw on other characters.
        if ((text.size() != 7 && text.size() != 9) || text[0] != '#' || text.find_first_not_of("0123456789abcdefABCDEF", 1) != text.npos)
            return Complain(place, text + " is not a colour like #ffcc00");
        // Two hex digits become 0 to 1, and a pair beyond the end counts as 1. "#ff8000" gives
        // 255/255 = 1, 128/255 = about 0.5, 0, and alpha 1.
        const auto part = [&](std::size_t at) { return at < text.size() ? float(std::stoi(text.substr(at, 2), nullptr, 16)) / 255 : 1.f; };
        color = {part(1), part(3), part(5), part(7)};
    }

    static void ReadLayerSet(Layers& layers, const Json& json, const Place& place) {
        if (json == "all") { layers = Layers::all; return; }
        if (!json.is_array()) return Complain(place, "layers are written as a list of their names");
        // The list replaces the old set instead of adding to it. Names found at 3 and 5 give bits
        // 8 + 32 = 40; unknown ones are complained about and the rest still count.
        layers = {};
        for (const Json& name : json) {
            const int layer = name.is_string() ? Layers::Number(name.get<std::string>()) : -1;
            if (layer < 0) Complain(place, "there is no layer " + name.dump());
            else layers.bits |= 1u << layer;
        }
    }

    void ReadList(const FieldType& type, void* field, const Json& json, Object* from, const Place& place) {
        // Null is passed on as -1, to keep it apart from the empty list, which is 0.
        if (json.is_null()) return type.renew(field, -1);
        if (!json.is_array()) return Complain(place, json.dump() + " is not a list");
        // Brought to its full size before the first item is read: links among the items note their
        // addresses for Connect, and growing step by step could move them.
        type.renew(field, int(json.size()));
        for (std::size_t i = 0; i < json.size(); ++i) ReadValue(type.item(), type.at(field, int(i)), json[i], from, {&place, {}, int(i)});
    }

    void ReadRecord(const FieldType& type, void* field, const Json& json, Object* from, const Place& place) {
        const ClassInfo* info = &type.recordClass();
        if (json.is_null()) { type.refer(field, nullptr); return; }
        if (json.is_string()) {                         // an asset, by its path
            const Ref<Record> asset = describing::LoadAsset(*info, json.get<std::string>());
            // The file names its own class, so what was loaded may not fit this field; refer then
            // says no, and the complaint is the same as for a missing asset.
            if (!asset || !type.refer(field, asset.OrNull())) Complain(place, "there is no " + std::string(info->name) + " " + json.dump());
            return;
        }
        if (!json.is_object()) return Complain(place, json.dump() + " is not a record");
        if (json.contains("class")) {
            const ClassInfo* named = ClassInfo::Named(TextOf(json, "class"));
            // The class named must be the field's own or one derived from it.
            if (!named || !named->Is(*info)) return Complain(place, json["class"].dump() + " is no " + std::string(info->name));
            info = named;
        }
        if (!info->makeRecord) return Complain(place, "a " + std::string(info->name) + " cannot be made here");
        Record* record = type.record(field);
        // Changed in place just inside a template's copy, and when the class is the same; fields
        // not mentioned then keep the template's values. Without a "class" the field's own class
        // counts, so a record of a derived class is replaced by a new one.
        if (!record || !overriding_ || &record->Info() != info) { record = info->makeRecord(); type.refer(field, record); }
        ReadFields(*record, json, from, place);
    }

    // Goes step by step from the object that holds the link. From a chest in a room, "../Table"
    // goes up to the room and down to its child "Table". Null means that some step found nothing.
    static Handle<Object> Follow(std::string_view way, Object& from, const std::vector<Handle<Object>>& tops) {
        if (way.starts_with("template:")) return Content::HasTemplate(way.substr(9)) ? Content::Template(way.substr(9)) : nullptr;
        Handle<Object> at = from;
        bool fromTop = false;
        if (way.starts_with('/')) { fromTop = true; way.remove_prefix(1); }
        while (!way.empty()) {
            const std::string_view step = way.substr(0, way.find('/'));
            // The last step has no slash behind it, hence the min: "Lid/Hinge" loses 4 characters,
            // then "Hinge" loses 5, not 6.
            way.remove_prefix(std::min(way.size(), step.size() + 1));
            // Holds for one step, which is looked up among the top objects; the first of that name
            // wins.
            if (fromTop) {
                at = nullptr;
                for (Handle<Object> top : tops) if (top->name == step) { at = top; break; }
                fromTop = false;
            }
            else if (step == ".") continue;
            else if (step == "..") { at = at->Parent(); fromTop = !at; if (fromTop) continue; }
            else at = at->Child(step);
            if (!at) return {};
        }
        return at;
    }

    static bool Link(const Reference& r, Object& target) {
        // The object itself is offered first, then its components in order; link refuses what does
        // not fit the field, and the first one accepted stays.
        if (r.type->link(r.place, &target)) return true;
        for (int i = 0; i < target.ComponentCount(); ++i) if (r.type->link(r.place, &target.ComponentAt(i))) return true;
        return false;
    }

    std::string fileName_;
    // Its step is a view of fileName_, which therefore has to be declared before it. A copied
    // Reader would still look at the old one's text.
    Place top_;
    bool overriding_ = false;       // inside an object that began as a template: parts of the same name are changed, not added
    std::vector<Reference> references_;
    std::vector<std::string> openParts_;
};

} // namespace

namespace {

// Looks through all that a file made, once its links are connected: for needed fields that were left empty, and for what a
// thing itself knows to be wrong, such as the name of an operation that nobody has.
class Inspector {
public:
    explicit Inspector(const std::filesystem::path& file) : top_(NameFor(file) + ": ") {}

    // Walks the object and all below it, building the way as it goes, so that a complaint reads
    // "scenes/Town.json: Chest/Lid: SpriteRenderer: it needs its sprite".
    void Look(const Object& object, const std::string& before = {}) {
        const std::string way = before + object.name;
        for (int i = 0; i < object.ComponentCount(); ++i) Look(object.ComponentAt(i), &object, way + ": ");
        for (int i = 0; i < object.ChildCount(); ++i) Look(*object.Child(i), way + "/");
    }

    // The bearer is the object whose component is looked at, also for records within it; it is
    // null for a record from a file of its own.
    void Look(const Described& thing, const Object* bearer, const std::string& way = {}) {
        const ClassInfo& info = thing.Info();
        const auto say = [&](const std::string& what) { Content::Complain(top_ + way + std::string(info.name), what); };
        const auto* whole = static_cast<const char*>(dynamic_cast<const void*>(&thing));
        for (std::uint32_t i : info.others) {
            const Field& field = info.fields[i];
            if (field.isNeeded && IsMissing(*field.type, whole + field.offset)) say("it needs its " + std::string(field.name));
            LookInto(*field.type, whole + field.offset, bearer, way);
        }
        // Asked last, with the links already connected; an empty text means there is nothing to
        // report.
        if (const std::string problem = thing.Problem(bearer); !problem.empty()) say(problem);
    }

private:
    // Numbers, texts and the like do not count as missing. A list does if it is null, empty or has
    // a missing item at any depth: three links with the second one empty are enough.
    static bool IsMissing(const FieldType& type, const void* field) {
        if (type.kind == Kind::Link) return !type.mortal(field);
        if (type.kind == Kind::Record) return !type.record(field);
        if (type.kind != Kind::List) return false;
        const int count = type.identity(field) ? type.count(field) : 0;
        for (int i = 0; i < count; ++i) if (IsMissing(type.item(), type.at(field, i))) return true;
        return count == 0;
    }

    // Records that stand in this file; assets are looked through where they are read.
    void LookInto(const FieldType& type, const void* field, const Object* bearer, const std::string& way) {
        if (type.kind == Kind::Record) {
            // Going into a record just once avoids repeated complaints and brings records that
            // point at each other to an end.
            if (const Record* record = type.record(field); record && !record->IsAsset() && seen_.insert(record).second) Look(*record, bearer, way);
        } else if (type.kind == Kind::List && (type.item().kind == Kind::Record || type.item().kind == Kind::List) && type.identity(field))
            for (int i = 0, count = type.count(field); i < count; ++i) LookInto(type.item(), type.at(field, i), bearer, way);
    }

    std::string top_;
    std::set<const Record*> seen_;          // several fields may share one
};

} // namespace

static std::optional<Json> ObjectsOf(const std::filesystem::path& file) {
    auto json = ReadJson(file);
    if (!json) return {};
    // Looks at the outer form alone; faults inside the objects come up when they are read.
    if (json->is_object() && json->contains("objects") && (*json)["objects"].is_array()) return std::move((*json)["objects"]);
    Content::Complain(NameFor(file), "a scene is written as {\"objects\": [...]}");
    return {};
}

bool ContentReader::CanReadScene(const std::filesystem::path& file) { return ObjectsOf(file).has_value(); }

std::vector<Handle<Object>> ContentReader::ReadScene(const std::filesystem::path& file) {
    std::vector<Handle<Object>> tops;
    const auto objects = ObjectsOf(file);
    if (!objects) return tops;
    Reader reader(file);
    // One Reader for all, so that links can cross from one top object to another. An object that
    // fails is left out and the others stay.
    for (const Json& one : *objects) if (Handle<Object> top = reader.ReadObject(one, {}, reader.Top())) tops.push_back(top);
    reader.Connect(tops);
    // After Connect, or links that wait would be taken for missing.
    Inspector inspector(file);
    for (const Handle<Object>& top : tops) inspector.Look(*top);
    return tops;
}

Handle<Object> ContentReader::ReadTemplate(const std::filesystem::path& file) {
    const auto json = ReadJson(file);
    if (!json) return {};
    Reader reader(file);
    Handle<Object> top = reader.ReadObject(*json, {}, reader.Top());
    if (!top) return {};
    // Before Connect and Look, since ways from the top and complaints both use the name:
    // "Prefabs/Coin.json" without one becomes "Coin".
    if (top->name.empty()) top->name = file.stem().string();
    // The template is its own single top, so apart from "template:" no way leads out of it.
    reader.Connect({top});
    Inspector(file).Look(*top);
    return top;
}

Ref<Record> ContentReader::ReadRecord(const std::string& path, const std::filesystem::path& file) {
    const auto json = ReadJson(file);
    if (!json) return {};
    Reader reader(file);
    const ClassInfo* info = json->is_object() ? ClassInfo::Named(TextOf(*json, "class")) : nullptr;
    // Here the file has to name a class that can be made; the class asked for at loading is not
    // known to this function.
    if (!info || !info->makeRecord) { Complain(reader.Top(), "the \"class\" of this record is missing or unknown"); return {}; }
    Ref<Record> record(info->makeRecord());
    const Ref<Asset> asset = As<Asset>(record);
    if (asset) { asset->path = path; asset->name = file.stem().string(); }
    // No object is passed, so links are refused with a complaint and there is nothing for Connect
    // to do.
    reader.ReadFields(*record, *json, nullptr, reader.Top());
    // Comes after the fields, so that Filled can work from them as well as from name and path.
    if (asset) asset->Filled();
    Inspector(file).Look(*record, nullptr);
    return record;
}

void ContentReader::ReadLayers(const std::filesystem::path& file) {
    const auto json = ReadJson(file);
    if (!json) return;
    const auto names = [&](const char* key) {
        std::vector<std::string> all;
        // An entry that is no text becomes an empty name instead of being dropped, so the names
        // behind it keep their positions.
        if (json->is_object() && json->contains(key) && (*json)[key].is_array())
            for (const Json& name : (*json)[key]) all.push_back(name.is_string() ? name.get<std::string>() : "");
        else Content::Complain(NameFor(file) + ": " + key, "is a list of names");
        return all;
    };
    // A list that is missing or wrong sets no names at all; a file that cannot be parsed leaves
    // the former names alone.
    Layers::SetNames(names("objects"));
    SortingLayers::SetNames(names("sorting"));
}
