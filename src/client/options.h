#pragma once
#include "core/locale/language.h"
#include <string>

struct Options {
    Options(int argc, char** argv); // throws if an option is wrong

    std::string scene, shown, screenshot, entryMeta, dataFolder;
    std::string sky, camera, look;        // what the last frame shows: see ApplyViewOptions
    int map = 0;                          // 0: not given
    Language language = Language::System; // System: not given
    int width = 0, height = 0;            // 0: not given
    bool headless = false, untilLogin = false, help = false, listsSamples = false;
    int64_t visitedTown = 0; // 0: not given
    int frames = 0;          // 0: until the player quits

    static const char* const Help;

private:
    void Set(const std::string& name, const std::string& value);
};
