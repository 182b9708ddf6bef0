#include "core/locale/locale.h"
#include "engine/app/application.h"
#include "engine/audio/audio_device.h"
#include "engine/device/device_info.h"
#include "engine/input/window_input.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "engine/render/display.h"
#include "engine/render/screen.h"
#include "state/sample_data.h"
#include "ui/framework/widget_manager.h"
#include <SDL.h>
#include <cstdio>
#include <stdexcept>

static const char* const help = R"(client [options]
  --scene NAME        begins in this scene
  --template NAME     shows this template alone
  --headless          draws without a window, at 60 frames a second of the game's time; ends after 60 frames
  --frames N          ends after N frames
  --screenshot FILE   saves the last picture as PNG
  --size WxH          of the picture, 1280x720 when not given
  --language CODE     of the texts: en or zh_s
  --entry-meta URL    where the road to the game servers begins
  --data DIR          where the game keeps what must outlast it
)";

namespace {
struct Options {
    std::string entryMeta; // TODO the start-up chain begins there
    std::string scene, shown, screenshot;
    Language language = Language::System;
    bool headless = false;
    int frames = 0; // 0: until the player quits

    Options(int argc, char** argv) {
        for (int i = 1; i < argc; ++i) {
            std::string name = argv[i];
            auto value = [&]() -> std::string {
                return i + 1 < argc ? argv[++i] : throw std::runtime_error(name + " needs a value");
            };
            if (name == "--scene")
                scene = value();
            else if (name == "--template")
                shown = value();
            else if (name == "--headless")
                headless = true;
            else if (name == "--frames")
                SetFrames(value());
            else if (name == "--screenshot")
                screenshot = value();
            else if (name == "--size")
                SetSize(value());
            else if (name == "--language")
                SetLanguage(value());
            else if (name == "--data")
                Application::SetDataFolder(value());
            else if (name == "--entry-meta")
                entryMeta = value();
            else if (name == "--help") {
                std::printf("%s", help);
                std::exit(0);
            } else
                throw std::runtime_error("unknown option " + name + "\n" + help);
        }
        if (headless && !frames) frames = 60; // popups have opened
    }

    void SetFrames(const std::string& text) {
        if (std::sscanf(text.c_str(), "%d", &frames) != 1 || frames < 1) throw std::runtime_error("--frames 60");
    }

    void SetLanguage(const std::string& code) {
        if (!Parse(code, language) || !Locale::IsSupportedLanguage(language)) throw std::runtime_error("--language en");
    }

    static void SetSize(const std::string& text) {
        int width, height;
        if (std::sscanf(text.c_str(), "%dx%d", &width, &height) != 2 || width < 1 || height < 1 || width > 8192 ||
            height > 8192)
            throw std::runtime_error("--size 1280x720");
        Screen->width = width;
        Screen->height = height;
    }
};

class FrameClock {
public:
    explicit FrameClock(bool counts) : counts_(counts) {}

    float Next() {                    // the seconds that the next frame takes; begins it when the wanted rate allows
        if (counts_) return 1 / 60.f; // the same pictures on every machine
        uint64_t due = last_ + uint64_t(1000 / std::max(1, Screen->frameRate)), now = SDL_GetTicks64();
        if (now < due) SDL_Delay(uint32_t(due - now));
        now = SDL_GetTicks64();
        return float(now - std::exchange(last_, now)) / 1000;
    }

private:
    const bool counts_;
    uint64_t last_ = SDL_GetTicks64();
};
}

static void HandleWindow(const SDL_WindowEvent& e) {
    if (e.event == SDL_WINDOWEVENT_FOCUS_GAINED || e.event == SDL_WINDOWEVENT_FOCUS_LOST)
        Application::TellFocus(e.event == SDL_WINDOWEVENT_FOCUS_GAINED);
    if (e.event == SDL_WINDOWEVENT_MINIMIZED || e.event == SDL_WINDOWEVENT_RESTORED)
        Application::TellPause(e.event == SDL_WINDOWEVENT_MINIMIZED);
    if (e.event == SDL_WINDOWEVENT_RESIZED) { // by the player
        Screen->width = std::max(e.data1, 1);
        Screen->height = std::max(e.data2, 1);
    }
}

static void HandleInput() {
    for (SDL_Event e; SDL_PollEvent(&e);) {
        if (e.type == SDL_QUIT) Application::Quit();
        if (e.type == SDL_WINDOWEVENT) HandleWindow(e.window);
        if (e.type == SDL_APP_LOWMEMORY) Application::TellLowMemory();
        WindowInput::Read(e);
    }
    WindowInput::OfferKeyboard();
}

static Ref<Template> Load(const std::string& name) {
    auto t = LoadTemplate(name);
    return t ? t : throw std::runtime_error("no template " + name);
}

// A widget on the screen, anything else on a stage of its own unless it brings a camera along.
static void ShowAlone(const std::string& name) {
    auto t = Load(name);
    if (std::ranges::any_of(t->root.comps, [](auto& c) { return c.type == "WidgetPosition"; })) {
        WidgetManager::Instance().Show(name);
        return;
    }
    if (!Instantiate(t)->GetInChildren<Camera>()) Instantiate(Load("Stage"));
}

static void Run(const Options& o) {
    std::unique_ptr<gfx::Display> display; // the game runs without either
    std::unique_ptr<AudioDevice> sound;
    Guard("no picture", [&] { display = std::make_unique<gfx::Display>(o.headless); });
    if (!o.headless) Guard("no sound", [&] { sound = std::make_unique<AudioDevice>(); });
    if (o.entryMeta.starts_with("http://127.0.0.1")) // the servers are on this machine, whatever its network
        ThisDevice->network = [] { return Reachability::LocalNetwork; };
    if (o.language != Language::System) Locale::Current() = New<Locale>(o.language, "");
    FillSampleData();
    if (!o.scene.empty()) {
        Scene::Load(o.scene);
        Scene::Frame(0); // takes the place of all that stands
    }
    WidgetManager::Instance().Start();
    if (!o.shown.empty()) ShowAlone(o.shown);
    FrameClock clock(o.frames);
    for (int frame = 0; !Application::Quitting() && (!o.frames || frame < o.frames); ++frame) {
        HandleInput();
        Scene::Frame(clock.Next());
        if (display) display->Draw();
        if (sound) sound->Update();
    }
    Application::TellEnd();
    if (!o.screenshot.empty() && display) gfx::SavePng(o.screenshot, *display->Read());
}

int main(int argc, char** argv) try {
    Run(Options(argc, argv));
    EndGame();

} catch (const std::exception& e) {

    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
