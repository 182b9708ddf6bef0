#pragma once
#include "engine/render/display.h"
#include "engine/render/image.h"
#include <cstdlib>
#include <filesystem>
#include <string>

// PICTURES=DIR ./test ... : the folder for pictures of what the tests see. Null: none are wanted.
inline const char* PicturesFolder() { return std::getenv("PICTURES"); }

// What is on screen now, as `name`.png in that folder.
inline void SavePicture(gfx::Display& display, const std::string& name) {
    std::filesystem::create_directories(PicturesFolder());
    display.Draw();
    gfx::SavePng(std::string(PicturesFolder()) + "/" + name + ".png", *display.Read());
}
