#include "app/sample_data.h"
#include "app/sample_game.h"
#include "app/sample_map.h"
#include "app/startup/first_journey.h"
#include "client/auto_login.h"
#include "client/chosen_view.h"
#include "client/options.h"
#include "core/config/game_config.h"
#include "engine/app/application.h"
#include "engine/app/log.h"
#include "engine/app/restart.h"
#include "engine/audio/audio_device.h"
#include "engine/device/device_info.h"
#include "engine/input/window_input.h"
#include "engine/object/scene.h"
#include "engine/render/display.h"
#include "engine/render/library.h"
#include "engine/render/screen.h"
#include "engine/rx/main_thread.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include <SDL.h>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>

namespace {
// Waits until the next frame is due, and returns its length in seconds of game time.
class FrameClock {
public:
    explicit FrameClock(const Options& o) : isCounted(o.frames), isPaced(!o.headless) {}

    float Next() {
        if (isCounted) return 1 / 60.f; // a fixed length, so that the images are the same on every machine
        uint64_t due = last + uint64_t(isPaced ? 1000 / std::max(1, Screen->frameRate) : 1), now = SDL_GetTicks64();
        if (now < due) SDL_Delay(uint32_t(due - now));
        now = SDL_GetTicks64();
        return float(now - std::exchange(last, now)) / 1000;
    }

private:
    const bool isCounted, isPaced;
    uint64_t last = SDL_GetTicks64();
};
}

static void HandleWindow(const SDL_WindowEvent& e) {
    if (e.event == SDL_WINDOWEVENT_FOCUS_GAINED || e.event == SDL_WINDOWEVENT_FOCUS_LOST)
        Application::NotifyFocus(e.event == SDL_WINDOWEVENT_FOCUS_GAINED);
    if (e.event == SDL_WINDOWEVENT_MINIMIZED || e.event == SDL_WINDOWEVENT_RESTORED)
        Application::NotifyPause(e.event == SDL_WINDOWEVENT_MINIMIZED);
    if (e.event == SDL_WINDOWEVENT_RESIZED) { // the player has resized the window
        Screen->width = std::max(e.data1, 1);
        Screen->height = std::max(e.data2, 1);
    }
}

static void HandleInput() {
    for (SDL_Event e; SDL_PollEvent(&e);) {
        if (e.type == SDL_QUIT) Application::Quit();
        if (e.type == SDL_WINDOWEVENT) HandleWindow(e.window);
        if (e.type == SDL_APP_LOWMEMORY) Application::NotifyLowMemory();
        WindowInput::Read(e);
    }
    WindowInput::SyncTextInputAndClipboard();
}

// The log file contains all lines; the terminal shows only warnings and errors.
static void PrintWarningsAndErrors(const LogLine& line) {
    if (line.type != LogType::Log) std::fprintf(stderr, "%s\n", line.FullText().c_str());
}

static void Configure(const Options& o) {
    Log::console = PrintWarningsAndErrors;
    if (!o.dataFolder.empty()) Application::SetDataFolder(o.dataFolder);
    if (o.language != Language::System) GameConfig::Build->Locale = o.language;
    if (o.width) {
        Screen->width = o.width;
        Screen->height = o.height;
    }
    GameConfig::CurrentSetting->ScreenResMode = 0; // draws as many pixels as the window has
    if (!o.entryMeta.empty()) {
        GameConfig::Build->EntryMetaUrl = o.entryMeta;
        GameConfig::Build->EntryMetaFallbackUrl = "";
    }
    // If the servers are on this machine, no network is needed.
    if (o.entryMeta.starts_with("http://127.0.0.1") || o.entryMeta.starts_with("http://localhost"))
        ThisDevice->network = [] { return Reachability::LocalNetwork; };
}

static void ShowSample(const Options& o) {
    if (!o.scene.empty()) {
        CreateSamplePlayerAndTown();
        Scene::Load(o.scene);
        Scene::RunFrame(0); // replaces the current scene
        WidgetManager::Instance().Start();
    } else
        StartSampleGame();
    constexpr int newcomer = 1, veteran = 100;
    if (o.map) ShowSampleMap(std::abs(o.map), o.map < 0 ? newcomer : veteran);
    if (!o.shown.empty()) ShowSampleOrTemplate(o.shown);
}

static void SaveScreenshot(const std::string& file, std::unique_ptr<gfx::Display>& display) {
    if (!display) display = std::make_unique<gfx::Display>(true);
    display->Draw();
    gfx::SavePng(file, *display->Read());
}

// Sets the icon for docks and window lists. Under Wayland, only installed programs can have one.
static void ShowIcon() {
    auto icon = Library::Texture("Window Icon");
    auto* picture = SDL_CreateRGBSurfaceWithFormatFrom(
        icon->pixels.data(), icon->width, icon->height, 32, icon->width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(SDL_GL_GetCurrentWindow(), picture);
    SDL_FreeSurface(picture);
}

// Throws if no window can be opened, so that the player doesn't wait for one. In headless mode, the game runs even if
// nothing can be drawn: then this returns null.
static std::unique_ptr<gfx::Display> OpenDisplay(const Options& o) {
    std::unique_ptr<gfx::Display> display;
    if (o.headless) {
        if (!o.untilLogin || !o.screenshot.empty())
            Guard("no picture", [&] { display = std::make_unique<gfx::Display>(/*headless=*/true); });
        return display;
    }
    try {
        display = std::make_unique<gfx::Display>(/*headless=*/false, "Hollowmere");
        Guard("no icon", ShowIcon);
        return display;
    } catch (const std::exception& e) {
        const bool mayDoWithoutCard = dynamic_cast<const gfx::NoOpenGL*>(&e) && !std::getenv("LIBGL_ALWAYS_SOFTWARE");
        throw std::runtime_error(
            std::string("No window can be opened (") + e.what() + "). " +
            (mayDoWithoutCard ? "LIBGL_ALWAYS_SOFTWARE=1 ./run draws without the graphics card."
                              : "Start the game from your own desktop, not through SSH or as another user. "
                                "--headless runs it without a window."));
    }
}

static bool IsWindowHidden() {
    return SDL_GetWindowFlags(SDL_GL_GetCurrentWindow()) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED);
}

// When the terminal is closed, ends the game in the same way as when the window is closed: settings are saved, and the
// servers are notified. Later output is discarded.
static void QuitWhenTerminalCloses() {
    const bool isIgnored = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN;
    if (isIgnored) std::signal(SIGHUP, SIG_IGN); // the game was started with nohup
    std::signal(SIGPIPE, [](int) {});
}

static int Run(const Options& o) {
    Configure(o);
    auto display = OpenDisplay(o);
    QuitWhenTerminalCloses();
    std::optional<AutoLogin> autoLogin;
    if (o.untilLogin) autoLogin.emplace();
    std::unique_ptr<AudioDevice> sound; // null: the game runs without sound
    if (!o.headless) // posted, because a failure only reaches the log file once the first scene has been loaded
        MainThread::Post([&] { Guard("no sound", [&] { sound = std::make_unique<AudioDevice>(); }); });
    if (o.scene.empty() && o.shown.empty() && !o.map)
        Scene::Load("FrontendMenu");
    else
        ShowSample(o);

    FirstJourney journey(o.visitedTown);
    FrameClock clock(o);
    for (int frame = 0; !Application::Quitting() && (!o.frames || frame < o.frames); ++frame) {
        HandleInput();
        Scene::RunFrame(clock.Next());
        const bool isSeen = o.headless ? !o.untilLogin : !IsWindowHidden();
        if (display && isSeen) display->Draw();
        if (sound) isSeen ? sound->Update() : sound->Suspend();
        journey.Update();
        if (autoLogin) autoLogin->Update(/*travelsOn=*/journey.IsPending());
        if (autoLogin && autoLogin->IsOver()) break;
    }
    ApplyViewOptions(o);
    if (!o.screenshot.empty()) SaveScreenshot(o.screenshot, display);
    Application::NotifyEnding();
    return autoLogin ? autoLogin->ExitStatus() : 0;
}

int main(int argc, char** argv) try {
    Options options(argc, argv);
    if (options.help) {
        std::printf("%s", Options::Help);
        return 0;
    }
    if (options.listsSamples) {
        for (auto* sample : Sample::All()) std::puts(sample->Name().c_str());
        return 0;
    }
    int status = Run(options);
    EndGame();
    Restart::IfRequested(argv);
    return status;
} catch (const std::exception& e) {
    Log::Error(e.what()); // also reaches the log file once a scene has been loaded, so that players can report it
    return 1;
}
