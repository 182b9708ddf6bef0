#pragma once
#include "engine/rx/stream.h"
#include <string>

// The program's connection to the operating system. An event first calls the hooks of all active components, and then
// the subscribers of its stream.
struct Application {
    static void Quit(); // takes effect after this frame
    static bool Quitting();
    static Stream<bool> FocusChanges(); // true: gained; false: lost
    static Stream<bool> PauseChanges(); // true: sent to the background; false: back in the foreground
    static Stream<Unit> LowMemory();
    static Stream<Unit> Ending(); // the program is ending, but everything still exists

    static void OpenURL(const std::string& url);        // opens the address in the system's browser
    static void OpenFile(const std::string& path);      // opens a file of the game in the default program for its type
    static inline Action<const std::string&> browser;   // if set, OpenURL and OpenFile call this instead
    static const std::string& DataFolder();             // for data that is kept between runs
    static void SetDataFolder(std::string folder = ""); // empty: the user's default folder
    static std::string PicturesFolder();                // the user's folder for pictures
    static inline std::string picturesFolder;           // if set, PicturesFolder returns this instead

    // The main loop calls these when the system reports something.
    static void NotifyFocus(bool on);
    static void NotifyPause(bool on);
    static void NotifyLowMemory();
    static void NotifyEnding();
};
