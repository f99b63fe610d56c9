#pragma once
#include <initializer_list>

// What waits for the player, the topmost first. Only presses answer it: whatever opens something, by key or button, asks here before.
enum class Asked {
    Nothing,
    Question,       // a choice or a text, or somebody acts or speaks: nothing comes before it
    Speech,         // one that lets the menu open
    Lock,           // or an animal: what to do with it
    Notice,         // to be read
    Trade,          // or a kettle, a lesson: in the eyes of one of the heroes
    Talk,
    Chest,
    Target,         // of a spell, or who eats
};
Asked WhatIsAsked();

// What is open can always be closed. Else something opens only over what can wait, and what was to be read is read.
bool MayOpen(bool isOpen, std::initializer_list<Asked> over = {});
