/*
 * Turns a talk written as plain text into a DialogueGraph. ReadTalk, bound to .txt files under
 * talks by `kind`, hands the stream to a TalkReader, which sorts each line by its opening mark.
 * The reader remembers the node it added last, and the speech or answer that takes values, so the
 * order of lines decides what belongs to what. Arrows are only gathered while reading and become
 * connections in JoinWays after the last line, since a part may be named before it is written. A
 * mistake is complained about with its line, and reading goes on.
 */
#include "core/Named.h"
#include "core/Parts.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Unicode.h"
#include "story/DialogueGraph.h"
#include "story/QuestBase.h"
#include "story/QuestHolder.h"
#include <fstream>
#include <map>

// Talks as writers write them; content/README.md tells how. Each speech becomes a node, joined to the next one.
namespace {

using Unicode::Trimmed;

// "a -> b" into "a" and "b"; without the mark the second is empty.
std::pair<std::string_view, std::string_view> Halves(std::string_view text, std::string_view mark) {
    // Only the first mark divides: "a: b: c" at ":" gives "a" and "b: c".
    const std::size_t at = text.find(mark);
    if (at == text.npos) return {Trimmed(text), {}};
    return {Trimmed(text.substr(0, at)), Trimmed(text.substr(at + mark.size()))};
}

// What writers call a value of a speech. All others go by the names of their fields.
struct Word { std::string_view plain, field; };
constexpr Word words[] = {
    {"teaches", "highlightWords"},
    {"offers", "questsToAdd"},
    {"advances", "questsToCheck"},
    {"solves", "phasesToComplete"},
    {"gives", "giveOnSpeak"},
    {"names", "referencedCharacterName"},
    {"invites", "showInviteButton"},
    {"after", "questPhaseCondition"},
    {"with", "itemCondition"},
    {"quest", "hasQuest"},
    {"yes", "affirmative"},
    {"no", "negative"},
};

// Looks for a field of that name as a flag, a text, a list and then a number; false means that
// there is none, or that the value is no number where one is needed. A list is replaced, not added
// to: "offers: a, b" leaves just those two in questsToAdd, whatever stood there before.
bool SetValue(Described& thing, std::string_view key, std::string_view value) {
    // A key that is not in the table stays as it is, so "questsToAdd" works as well as "offers".
    for (const Word& word : words) if (word.plain == key) key = word.field;
    // Everything but "no" switches a flag on, even an empty value: a bare "* invites" sets
    // showInviteButton.
    if (bool* flag = FieldOf<bool>(thing, key)) { *flag = value != "no"; return true; }
    if (std::string* text = FieldOf<std::string>(thing, key)) { *text = value; return true; }
    if (List<std::string>* list = FieldOf<List<std::string>>(thing, key)) {
        *list = newList;
        for (const std::string_view part : Parts(value, ',')) list->Add(std::string(Trimmed(part)));
        return true;
    }
    const std::optional<float> number = ReadFloat(value);
    return number && SetNumber(thing, key, *number);
}

// Everybody who may ask.
constexpr const char* heroes[] = {"Reziri", "Zezu", "Veriviv", "Vevura", "Voduraze", "Duvivizir", "OldDuvivizir", "Zudero", "Rezuzov", "Varur", "Divaza"};

class TalkReader {
public:
    TalkReader(DialogueGraph& talk, std::string file) : talk_(talk), file_(std::move(file)) {
        for (const char* hero : heroes) cast_[hero] = hero;
    }

    void Read(std::istream& text) {
        std::string line;
        while (std::getline(text, line)) {
            // Counted before blank lines and remarks are passed over, so that complaints name the
            // line as an editor shows it.
            ++line_;
            const std::string_view words = Trimmed(line);
            if (!words.empty() && !words.starts_with("//")) ReadLine(words);
        }
        JoinWays();
    }

private:
    // The order matters: until a part has begun, each line is an introduction, whatever its mark.
    // A mark counts only with the space after it; all that has none is spoken.
    void ReadLine(std::string_view line) {
        if (line.starts_with("= ")) return BeginPart(Trimmed(line.substr(2)));
        if (part_.empty()) return Introduce(line);
        if (line.starts_with("-> ")) {
            if (last_) ways_.push_back({last_->id + ".exit", std::string(Trimmed(line.substr(3))), line_});
        }
        else if (line.starts_with("> ")) AddAnswer(Trimmed(line.substr(2)));
        else if (line.starts_with("* ")) ReadValue(Trimmed(line.substr(2)));
        else if (line.starts_with("! ")) AddAction(Trimmed(line.substr(2)));
        else if (line.starts_with("? ")) AddQuestion(Trimmed(line.substr(2)));
        else Speak(line);
    }

    void Complain(const std::string& what) const { Content::Complain(Log::Joined(file_, ", line ", line_), what); }

    // Before the first part stands who speaks: "Odvar: farmer_1-1".
    void Introduce(std::string_view line) {
        const auto [name, object] = Halves(line, ":");
        if (object.empty()) Complain("before the first part, only those who speak are named");
        else cast_[std::string(name)] = object;
    }

    // Forgetting last_ keeps the first speech here from being joined to the end of the part
    // before, and forgetting the speaker means that he has to be named anew. The first part in the
    // file becomes the start, unless the talk has one already.
    void BeginPart(std::string_view name) {
        // Ports are written as node, dot and port, as in "hello.exit", so the dot is kept for
        // them.
        if (name.find('.') != name.npos) Complain("the name of a part has no dots");
        part_ = name;
        speeches_ = 0;
        last_ = {};
        speaker_.clear();
        if (talk_.start.empty()) talk_.start = part_;
        if (part_ == "topics") talk_.keywords = part_;
    }

    // The first node of a part "hello" is called "hello", which is what arrows look for; those
    // after it are "hello 2", "hello 3" and so on. The join needs the old last_, so it comes
    // before last_ moves on to the new node.
    DialogueNode& Add(const Ref<DialogueNode>& node) {
        // Asked before the node is in the talk, or it would find itself. Only the first speech
        // asks, as the later ones carry a number.
        if (++speeches_ == 1 && talk_.Node(part_)) Complain("there are two parts " + part_);
        node->id = node->nodeName = speeches_ == 1 ? part_ : Log::Joined(part_, " ", speeches_);
        node->whatIHaveToSay = newList;
        node->itemsToGive = newList;
        node->giveOnSpeak = newList;
        talk_.nodes.Add(node);
        if (last_) Join(last_->id + ".exit", node->id);
        last_ = node;
        lastValues_ = node.OrNull();
        return *node;
    }

    void Join(const std::string& port, const std::string& to) {
        const Ref<GraphConnection> way = New<GraphConnection>();
        way->from = port;
        way->to = to + ".enter";
        talk_.connections.Add(way);
    }

    // A line of somebody named begins a speech, unless the same one goes on; others belong to whoever spoke last.
    void Speak(std::string_view line) {
        std::string speaker = speaker_;
        // "Wait: who is there" is cut here too, but nobody in the cast is called "Wait", so the
        // line stays whole and goes to whoever spoke last.
        const auto [name, words] = Halves(line, ": ");
        if (cast_.contains(std::string(name)) && !words.empty()) {
            speaker = name;
            line = words;
        }
        // Only a plain speech without answers can go on. Comparing the type keeps words out of
        // actions and questions, which are nodes of derived types.
        const bool goesOn = last_ && last_->options.IsEmpty() && &last_->Info() == &DialogueNode::StaticInfo() && speaker == speaker_;
        if (!goesOn) {
            DialogueNode& speech = Add(New<DialogueNode>());
            speech.characterInt = speaker.empty() ? 100 : 99;
            // With "Odvar: farmer_1-1" introduced, trueSpeaker is "farmer_1-1" and displaySpeaker
            // "Odvar". A hero stands for himself in the cast, so the two are equal and
            // displaySpeaker is left alone.
            speech.trueSpeaker = speaker.empty() ? "" : cast_[speaker];
            if (speech.trueSpeaker != speaker) speech.displaySpeaker = speaker;         // heroes go by the names that they have now
        }
        speaker_ = speaker;
        last_->whatIHaveToSay.Add(std::string(line));
    }

    // Several answers may lead the same way: "Zezu / Veriviv -> hello".
    void AddAnswer(std::string_view line) {
        const auto [texts, to] = Halves(line, "->");
        // A question, or an action that chooses its way, already has its two options. Answers
        // below it add none, but say where option 1 (yes) and option 0 (no) lead.
        const bool isFork = last_ && last_->characterInt == 9999 && !last_->options.IsEmpty();
        if (isFork) {
            const int place = texts == "yes";
            if (place == 0 && texts != "no") Complain("a question is answered with yes or no");
            ways_.push_back({Log::Joined(last_->id, ".options ", place), std::string(to), line_});
            return;
        }
        // Answers need a node to hang on. At the start of a part, or below an action without
        // options, one without words is made for them.
        if (!last_ || last_->characterInt == 9999) Add(New<DialogueNode>()).characterInt = 100;
        std::vector<std::string> all;
        if (texts == "anybody") all.assign(std::begin(heroes), std::end(heroes));
        else for (const std::string_view text : Parts(texts, '/')) all.emplace_back(Trimmed(text));
        for (const std::string& text : all) {
            const Ref<DialogueOption> option = New<DialogueOption>();
            option->text = text;
            // The count before adding is the new answer's own place: "Zezu / Veriviv -> hello" on
            // a fresh node gives ways from options 0 and options 1, both to "hello". Without an
            // arrow the answer gets no way.
            if (!to.empty()) ways_.push_back({Log::Joined(last_->id, ".options ", last_->options.Count()), std::string(to), line_});
            last_->options.Add(option);
            lastValues_ = option.OrNull();
        }
    }

    void AddAction(std::string_view name) {
        // Marks the speech that the action follows, so it has to come before Add, which makes the
        // action the last node.
        if (last_ && last_->characterInt != 9999) last_->attachedInvokeNode = true;
        const Ref<InvokerNode> action = New<InvokerNode>();
        action->invokeFunction = name;
        if (name.ends_with("ForOptionPath")) action->options = {New<DialogueOption>(), New<DialogueOption>()};       // it leads on itself
        Add(action).characterInt = 9999;
        if (const std::string problem = action->Problem(nullptr); !problem.empty()) Complain(problem);
    }

    void AddQuestion(std::string_view name) {
        const Ref<BoolNode> question = New<BoolNode>();
        question->invokeFunction = name;
        // Both options exist from the start, so that AddAnswer knows the node as a fork.
        question->options = {New<DialogueOption>(), New<DialogueOption>()};
        Add(question).characterInt = 9999;
        if (const std::string problem = question->Problem(nullptr); !problem.empty()) Complain(problem);
    }

    void ReadValue(std::string_view line) {
        const auto [key, value] = Halves(line, ":");
        // A value may open a part. The new node also becomes lastValues_, which until then may
        // still point into the part before.
        if (!last_) Add(New<DialogueNode>()).characterInt = 100;
        if (!SetValue(*lastValues_, key, value)) Complain("nothing here is called " + std::string(key) + ", or not with this value");
        // Values of an answer are not checked, since CheckQuests reads the lists of the node.
        if (lastValues_ == static_cast<Described*>(last_.OrNull())) CheckQuests(key);
    }

    // Quests and their steps stand in plain words.
    void CheckQuests(std::string_view key) {
        if (key != "offers" && key != "advances" && key != "solves" && !key.starts_with("quests") && !key.starts_with("phases")) return;
        for (const List<std::string>& quests : {last_->questsToAdd, last_->questsToCheck})
            for (const std::string& quest : quests) if (!QuestHolder::Catalogue(quest)) Complain("there is no quest " + quest);
        // Each step has to exist in each of the quests. While either list is empty nothing is
        // compared, so "advances" and "solves" may come in either order: the later one brings the
        // check.
        for (const std::string& quest : last_->questsToCheck)
            for (const std::string& step : last_->phasesToComplete)
                if (const Ref<QuestBase> known = QuestHolder::Catalogue(quest); known && !Named::Last(known->phases, &QuestPhaseBase::phaseName, step)) Complain(quest + " has no step " + step);
    }

    void JoinWays() {
        for (const Way& way : ways_) {
            // Puts the line of the arrow back, so that Complain names it and not the end of the
            // file.
            line_ = way.line;
            if (talk_.Node(way.to)) Join(way.from, way.to);
            else Complain("there is no part " + way.to);
        }
    }

    struct Way { std::string from, to; int line; };
    DialogueGraph& talk_;
    std::string file_;
    int line_ = 0;
    std::map<std::string, std::string> cast_;       // whom each name stands for
    std::string part_, speaker_;
    int speeches_ = 0;                              // in this part
    Ref<DialogueNode> last_;
    Described* lastValues_ = nullptr;               // the speech or answer that values belong to
    std::vector<Way> ways_;
};

// A file that cannot be opened gives no lines and so ends in the same complaint as an empty one.
// The graph is returned even then, but without Filled.
Ref<Record> ReadTalk(const std::string& path, const std::filesystem::path& file) {
    const Ref<DialogueGraph> talk = New<DialogueGraph>();
    talk->path = path;
    talk->name = file.stem().string();
    std::ifstream text(file, std::ios::binary);
    TalkReader(*talk, "talks/" + path + ".txt").Read(text);
    if (talk->nodes.IsEmpty()) Content::Complain("talks/" + path + ".txt", "nobody says anything");
    else talk->Filled();
    return talk;
}

const AssetKind kind{&DialogueGraph::StaticInfo, "talks", ".txt", &ReadTalk};

} // namespace
