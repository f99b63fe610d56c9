#pragma once
#include "input/Teller.h"
#include "platform/Component.h"

class Button;
class Image;
class Sprite;
class TextGraphic;

// A list on the left, and a card on the right for whatever is chosen in it. Each page says what it lists.
//
// A row has a Name, a Level and an Icon; it may also have a Note, which stands small below the name, and a Bar for what is half done.
class ListPage : public Component, public Teller {
    DESCRIBED(ListPage)
    NEEDED(Handle<Object>, rows);                       // of the list
    NEEDED(Handle<Object>, rowTemplate);
    NEEDED(Handle<TextGraphic>, nameText);
    NEEDED(Handle<TextGraphic>, stateText);
    NEEDED(Handle<TextGraphic>, description);
    FIELD(Handle<Image>, picture);                      // the icon once more, larger
    FIELD(Handle<TextGraphic>, count);                  // "2 / 17"
    FIELD(Handle<Object>, lines);                       // holds the description, and below it what belongs to it, thing by thing
    FIELD(Handle<Object>, lineTemplate);

    void Choose();                                      // the row that was pressed
    virtual void Forget();                              // where it lay open, and what was left out: another game begins
    void TellAbout(const Object& row) override;
    std::pair<std::string, std::string> CardOf(const Object& row) const;        // its title and text; empty if it is open anyway
    Handle<Object> ChosenRow() const { return Present() ? Present()->row : nullptr; }      // whose card is open
    void Enabled() override { isStale_ = true; }
    void Update() override;

protected:
    struct Entry {
        Handle<Object> row;
        std::string name, title, level, state, text, action;
        Ref<Sprite> icon;
        bool isBright = false, canLearn = false, fitsBar = false;
        std::string note;
        float part = -1;                                // done, from 0 to 1; below 0: there is no bar
    };
    virtual void Gather() = 0;                           // adds what there is
    virtual void Chosen(const Entry&) {}                // none: an empty one
    virtual Handle<Button> Deed() const;                // whoever presses a row by keys or pad is led on to it; none: the card is all there is
    virtual bool IsStale() const { return isStale_; }   // something else is to be shown

    void Fill();
    void Refill();                                      // with the same entry chosen, wherever it is now
    void Add(Entry entry);
    void Show(int entry);
    bool ShowNamed(std::string_view name);              // false: it is not in the list
    void AddLine(const std::string& text, const Ref<Sprite>& icon = nullptr, float part = -1);
    static void Clear(const Object& holder, int from = 0);
    static void ShowNote(const Object& row, const std::string& note);
    const Entry* Present() const { return std::size_t(chosen_) < entries_.size() ? &entries_[std::size_t(chosen_)] : nullptr; }
    static Ref<Sprite> SkillPicture(const std::string& name);

    std::vector<Entry> entries_;
    int chosen_ = 0;                                    // -1: none, until the player chooses

private:
    void StackRows() const;
    void FollowSelection();
    float HeightOf(const TextGraphic& text, float indent) const;

    bool isStale_ = true;
    Handle<Object> followed_;
};
