#pragma once
#include "engine/render/copies.h"
#include "engine/render/gl/mesh_buffer.h"
#include "engine/render/gl/target.h"
#include <stdexcept>

struct SDL_Window;

namespace gfx {
struct NoOpenGL final : std::runtime_error { // there is a display, but it can't draw
    using std::runtime_error::runtime_error;
};

// The window, its GL context, and what lies in the graphics card's memory. Headless it draws the same pictures without a
// display.
class Device {
public:
    // Throws where there is neither OpenGL 3.3 nor ES 3.0.
    Device(int width, int height, bool headless, const std::string& title = "client");
    std::pair<int, int> WindowSize() const; // less than wanted where the desktop lacks room
    void Present(const Target& t);          // ends a frame
    const Texture& TextureOf(const Image& image);

private:
    struct Context {
        Context(int width, int height, bool headless, const std::string& title);
        ~Context();
        Context(const Context&) = delete;
        bool Open(const std::string& title, int width, int height, int profile, int minor);
        void Close();
        SDL_Window* window = nullptr;
        void* gl = nullptr;
    };
    void KeepPace();
    const bool headless_;
    Context context_;
    int turnsOfFrame_ = 1;

public: // gone before the context
    Copies<Image, Texture> textures;
    Copies<Mesh, MeshBuffer> meshes;
    Copies<RenderTexture, Target> targets;
};
}
