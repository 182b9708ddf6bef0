#pragma once
#include "engine/render/texture.h"

struct SDL_Window;

namespace gfx {
class Target;

// The window, its GL context, and what lies in the graphics card's memory. Headless it draws the same pictures without a
// display.
class Device {
public:
    Device(int width, int height, bool headless, const std::string& title = "client"); // throws where GL is missing
    void Present(const Target& t);                                                     // ends a frame

private:
    struct Context {
        Context(int width, int height, bool headless, const std::string& title);
        ~Context();
        Context(const Context&) = delete;
        void Close();
        SDL_Window* window = nullptr;
        void* gl = nullptr;
    };
    const bool headless_;
    Context context_;

public:
    Textures textures; // gone before the context
};
}
