#include "engine/render/gl/device.h"
#include "engine/device/device_info.h"
#include "engine/render/frame_pace.h"
#include "engine/render/screen.h"
#include <SDL.h>
#include <algorithm>
#include <cstdlib>
#include <malloc.h>
#include <stdexcept>

// Declared here, because Xlib.h defines macros such as None.
using X11ErrorHandler = int (*)(void* display, void* error);
extern "C" X11ErrorHandler XSetErrorHandler(X11ErrorHandler);

namespace gfx {
// Without a desktop, SDL falls back to one of these drivers, whose windows are invisible.
static bool IsHeadlessDriver(std::string_view name) {
    return name == "offscreen" || name == "dummy" || name == "evdev";
}

// Sets what SDL reads when it starts. The player's environment variables take precedence.
static void ReportToDesktop(const std::string& name) {
    SDL_SetHint(SDL_HINT_APP_NAME, name.c_str()); // shown in the desktop's volume control
    for (auto forTheDock : {"SDL_VIDEO_X11_WMCLASS", "SDL_VIDEO_WAYLAND_WMCLASS"}) setenv(forTheDock, name.c_str(), 0);
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // a town that is left open must not keep the computer awake
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the click that activates the window also reaches the game
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"); // otherwise KDE disables its effects for all windows
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"); // otherwise only the end of a long composed text arrives
}

// If the desktop has too little room for the window and its frame, the window fills the available space.
static void FitIntoDesktop(SDL_Window* window, int width, int height) {
    constexpr int titleBar = 40; // the maximum height; the desktop reports the real one too late
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room)) return;
    if (width <= room.w && height + titleBar <= room.h) return;
    SDL_SetWindowSize(window, std::min(width, room.w), std::min(height, room.h));
    SDL_SetWindowPosition(window, room.x, room.y);
    SDL_MaximizeWindow(window); // only has an effect if there is a window manager
}

Device::Context::Context(int width, int height, bool headless, const std::string& title) {
    if (headless) {
        // A normal hint wouldn't override the environment.
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        // Draws without the graphics card even if there is one, so that the frames are the same everywhere.
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
    } else
        ReportToDesktop(title);
    // Without a graphics card, the driver allocates and frees megabytes for each frame. Keeping this memory saves half
    // of the main thread's time.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    mallopt(M_TOP_PAD, 64 << 20);
    auto closeAndTell = [this](const char* what) {
        std::string reason = std::string(what) + ": " + SDL_GetError();
        Close();
        return reason;
    };
    // Ignores errors that the X server reports. Xlib would otherwise end the game, for example if GLX is too old, or if
    // a program closes while it pastes from the game.
    XSetErrorHandler([](void*, void*) { return 0; });
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) throw std::runtime_error(closeAndTell("no display"));
    if (!headless && IsHeadlessDriver(SDL_GetCurrentVideoDriver())) {
        Close();
        throw std::runtime_error("no display");
    }
    if (!Open(title, width, height, SDL_GL_CONTEXT_PROFILE_CORE, /*minor=*/3)) {
        // Many remote desktops have no GLX or an old one, but EGL works there. SDL only reads this hint when it starts.
        Close();
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        // Falls back to ES, because small graphics cards, such as the Raspberry Pi's, don't support OpenGL 3.3.
        if (!Open(title, width, height, SDL_GL_CONTEXT_PROFILE_CORE, /*minor=*/3) &&
            !Open(title, width, height, SDL_GL_CONTEXT_PROFILE_ES, /*minor=*/0))
            throw NoOpenGL(closeAndTell("neither OpenGL 3.3 nor ES 3.0"));
    }
    if (!headless) {
        SDL_SetWindowMinimumSize(window, 640, 360); // text would be unreadable in a smaller one
        FitIntoDesktop(window, width, height);
    }
    SDL_GL_SetSwapInterval(headless ? 0 : 1);
}

// Creates a window and its context for OpenGL 3.`minor`. The window is replaced, because it only supports one profile.
bool Device::Context::Open(const std::string& title, int width, int height, int profile, int minor) {
    if (window) SDL_DestroyWindow(window);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, profile);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, minor);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // not needed: our own targets have depth buffers
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    gl = window ? SDL_GL_CreateContext(window) : nullptr;
    return gl;
}

void Device::Context::Close() {
    if (gl) SDL_GL_DeleteContext(gl);
    if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Device::Context::~Context() { Close(); }

Device::Device(int width, int height, bool headless, const std::string& title)
    : headless_(headless), context_(width, height, headless, title) {
    ThisDevice->graphics = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    ThisDevice->shaderLevel = epoxy_gl_version() < 43 ? 40 : 50;
    ThisDevice->hasWindow = !headless;
}

std::pair<int, int> Device::WindowSize() const {
    int width, height;
    SDL_GetWindowSize(context_.window, &width, &height);
    return {width, height};
}

const Texture& Device::TextureOf(const Image& image) {
    auto* drawn = dynamic_cast<const RenderTexture*>(&image);
    return drawn ? targets.Of(*drawn).color : textures.Of(image);
}

// Shows each frame for the same number of screen refreshes. With the clock alone, some frames would be shown for one or
// three refreshes instead of two, and movements would stutter. This is checked for each frame, because the window may
// have been moved to another screen.
void Device::UpdateSwapInterval() {
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(context_.window), &mode);
    const int refreshes = RefreshesPerFrame(mode.refresh_rate, Screen->frameRate);
    if (refreshes != std::exchange(refreshesPerFrame_, refreshes)) SDL_GL_SetSwapInterval(refreshes);
}

void Device::Present(const Target& t) {
    textures.FreeUnused();
    meshes.FreeUnused();
    targets.FreeUnused();
    if (headless_) return;
    int width, height;
    SDL_GL_GetDrawableSize(context_.window, &width, &height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, t.framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glDisable(GL_SCISSOR_TEST);
    bool same = width == t.width && height == t.height;
    glBlitFramebuffer(0, 0, t.width, t.height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, same ? GL_NEAREST : GL_LINEAR);
    UpdateSwapInterval();
    SDL_GL_SwapWindow(context_.window);
}
}
