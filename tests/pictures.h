#pragma once
#include "engine/render/display.h"
#include "engine/render/image.h"
#include <cstdlib>
#include <filesystem>
#include <string>

// Returns the folder for screenshots from the tests, which is set by `PICTURES=DIR ./test ...`. Null: none are saved.
inline const char* PicturesFolder() { return std::getenv("PICTURES"); }

// Saves the current screen as `name`.png in that folder.
inline void SavePicture(gfx::Display& display, const std::string& name) {
    std::filesystem::create_directories(PicturesFolder());
    display.Draw();
    gfx::SavePng(std::string(PicturesFolder()) + "/" + name + ".png", *display.Read());
}
