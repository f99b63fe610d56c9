#pragma once
#include "platform/Screen.h"
#include "platform/World.h"
#include <ctime>

enum class System { Linux, Windows, Mac, Android, iPhone };     // NameOf gives the name to show

// The machine the game runs on. Window, options and tests write what it is; a new world begins with the values below.
struct Device {
    static inline ClassWide<System> system{System::Linux};
    static bool IsPhone() { return system == System::Android || system == System::iPhone; }

    static inline ClassWide<Box> margins{};                     // notches and bars. low: left and bottom, high: right and top
    static Box SafeArea() { return {margins->low, Screen::Size() - margins->high}; }
    static inline ClassWide<float> dotsPerInch{96};

    // What the game asks of it. The window and the main loop see to these.
    static inline ClassWide<int> frameRate{-1};                 // frames a second to aim at; -1: as many as suit the machine
    static inline ClassWide<int> refreshesPerFrame{1};          // 0: does not wait for the display
    static inline ClassWide<bool> staysAwake{true};             // or the screen goes dark while a pad is in use
    static inline ClassWide<bool> isQuitting{false};            // set it to end the game; closing the window does the same

    // Web pages and prepared mails only (http, https, mailto); any other link is refused, with false.
    static bool OpenLink(std::string_view link);
    static std::string InLink(std::string_view text);           // a text to go into a link, such as the body of a mail
    static void Copy(const std::string& text);                  // to the clipboard

    static std::tm Now();                                       // local date and time of Time::Milliseconds

    // How a real machine does it. Without these links open nothing and nothing is copied.
    struct Services {
        std::function<void(const std::string& link)> openLink;
        std::function<void(const std::string& text)> copy;
    };
    static inline ClassWide<Services> services;
};
