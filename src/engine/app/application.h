#pragma once
#include "engine/rx/stream.h"
#include <string>

// The program as the system sees it. Its events reach the hooks of all components that are on, then the streams.
struct Application {
    static void Quit(); // after this frame
    static bool Quitting();
    static Stream<bool> Focus(); // gained or lost
    static Stream<bool> Pause(); // sent to the background, or back
    static Stream<Unit> LowMemory();
    static Stream<Unit> End(); // while everything still stands

    static void OpenURL(const std::string& url);        // in the system's browser
    static void OpenFile(const std::string& path);      // of the game's own, in the system's program for its kind
    static inline Action<const std::string&> browser;   // when set, it gets what these two would open
    static const std::string& DataFolder();             // what must outlast the program
    static void SetDataFolder(std::string folder = ""); // none: the user's own
    static std::string PicturesFolder();                // of the desktop, where the user looks for pictures
    static inline std::string picturesFolder;           // when set, it is given instead

    // The main loop tells what the system reports.
    static void TellFocus(bool on);
    static void TellPause(bool on);
    static void TellLowMemory();
    static void TellEnd();
};
