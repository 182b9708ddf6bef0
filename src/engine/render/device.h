#pragma once
#include <string>

struct SDL_Window;

namespace gfx {
class Target;

// The window and its GL context. Headless it draws the same pictures without a display.
class Device {
public:
    Device(int width, int height, bool headless, const std::string& title = "client");
    ~Device();
    Device(const Device&) = delete;
    void Present(const Target& t);

private:
    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
};
}
