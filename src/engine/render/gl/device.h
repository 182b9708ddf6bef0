#pragma once
#include "engine/render/copies.h"
#include "engine/render/gl/mesh_buffer.h"
#include "engine/render/gl/target.h"
#include <stdexcept>

struct SDL_Window;

namespace gfx {
struct NoOpenGL final : std::runtime_error { // there is a display, but no usable OpenGL
    using std::runtime_error::runtime_error;
};

// The window, its GL context, and the objects in the graphics card's memory. In headless mode, it draws the same frames
// without a display.
class Device {
public:
    // Throws if there is no display, or a NoOpenGL if there is neither OpenGL 3.3 nor ES 3.0.
    Device(int width, int height, bool headless, const std::string& title = "client");
    std::pair<int, int> WindowSize() const; // smaller than requested if the desktop has too little room
    void Present(const Target& t);          // shows the frame, and frees the copies of destroyed images and meshes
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
    void UpdateSwapInterval();
    const bool headless_;
    Context context_;
    int refreshesPerFrame_ = 1;

public: // these are destroyed before the context
    Copies<Image, Texture> textures;
    Copies<Mesh, MeshBuffer> meshes;
    Copies<RenderTexture, Target> targets;
};
}
