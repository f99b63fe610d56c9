#pragma once
#include "platform/Component.h"

class Sprite;
class TextGraphic;

// A list on the left, and a card on the right for whatever is chosen in it. Each page says what it lists.
class ListPage : public Component {
    DESCRIBED(ListPage)
    NEEDED(Handle<Object>, rows);                       // of the list
    NEEDED(Handle<Object>, rowTemplate);
    NEEDED(Handle<TextGraphic>, nameText);
    NEEDED(Handle<TextGraphic>, stateText);
    NEEDED(Handle<TextGraphic>, description);

    void Choose();                                      // the row that was pressed
    void Enabled() override { isStale_ = true; }
    void Update() override;

protected:
    struct Entry {
        Handle<Object> row;
        std::string name, title, level, state, text, action;
        Ref<Sprite> icon;
        bool isBright = false, canLearn = false, fitsBar = false;
    };
    virtual void Gather() = 0;                           // adds what there is
    virtual void Chosen(const Entry&) {}                // none: an empty one
    virtual bool IsStale() const { return isStale_; }   // something else is to be shown

    void Fill();
    void Add(Entry entry);
    void Show(int entry);
    const Entry* Present() const { return chosen_ < int(entries_.size()) ? &entries_[std::size_t(chosen_)] : nullptr; }
    static std::string Say(const char* english);        // in the player's language
    static Ref<Sprite> SkillPicture(const std::string& name);

    std::vector<Entry> entries_;
    int chosen_ = 0;

private:
    bool isStale_ = true;
};
