/*
 * Opens an SDL window with an OpenGL 3.3 core context and copies finished targets to it. Present
 * ends a frame by swapping the window's buffers.
 */
#include "engine/render/device.h"
#include "engine/render/target.h"
#include <SDL.h>
#include <cstdlib>
#include <stdexcept>

namespace gfx {
Device::Device(int width, int height, bool headless, const std::string& title) {
    if (headless) {
        SDL_SetHintWithPriority(
            SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE); // a plain hint loses against the environment
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);                   // also where there is a GPU: the same pictures
    }
    if (SDL_Init(SDL_INIT_VIDEO)) throw std::runtime_error(std::string("SDL: ") + SDL_GetError());
    // SDL reads these attributes when it creates the window and context, so they must be set
    // before.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // depth lives in our own targets
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    if (!window_ || !(context_ = SDL_GL_CreateContext(window_)))
        throw std::runtime_error(std::string("GL: ") + SDL_GetError());
    // This applies to the current context, so it follows the creation. An interval of 1 waits for
    // the display's refresh; headless, nothing should wait.
    SDL_GL_SetSwapInterval(headless ? 0 : 1);
}

Device::~Device() {
    // The context goes before its window, and SDL itself last.
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_Quit();
}

void Device::Present(const Target& t) {
    int width, height;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, t.resolved);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // The scissor test would also clip the blit.
    glDisable(GL_SCISSOR_TEST);
    // At equal sizes pixels are copied exactly; otherwise they are blended while scaling.
    bool same = width == t.width && height == t.height;
    glBlitFramebuffer(0, 0, t.width, t.height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, same ? GL_NEAREST : GL_LINEAR);
    SDL_GL_SwapWindow(window_);
}
}
