// client [--entry-meta URL] [--data DIR] [--template NAME] [--headless] [--screenshot FILE] [--size 1280x720]
#include "engine/app/application.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/canvas_painter.h"
#include "engine/render/device.h"
#include "engine/ui/controls.h"
#include "engine/ui/ui_root.h"
#include "state/sample_data.h"
#include "ui/framework/widget_manager.h"
#include <SDL.h>
#include <cstdio>
#include <stdexcept>

namespace {
struct Options {
    std::string entryMeta; // TODO the start-up chain begins there
    std::string widget, screenshot;
    bool headless = false;
    int width = 1280, height = 720;

    Options(int argc, char** argv) {
        for (int i = 1; i < argc; ++i) {
            std::string name = argv[i];
            auto value = [&]() -> std::string {
                return i + 1 < argc ? argv[++i] : throw std::runtime_error(name + " needs a value");
            };
            if (name == "--headless")
                headless = true;
            else if (name == "--data")
                Application::SetDataFolder(value());
            else if (name == "--entry-meta")
                entryMeta = value();
            else if (name == "--template")
                widget = value();
            else if (name == "--screenshot")
                screenshot = value();
            else if (name == "--size") {
                if (std::sscanf(value().c_str(), "%dx%d", &width, &height) != 2)
                    throw std::runtime_error("--size 1280x720");
            } else
                throw std::runtime_error("unknown option " + name);
        }
    }
};
}

static void HandleWindow(const SDL_WindowEvent& e) {
    if (e.event == SDL_WINDOWEVENT_FOCUS_GAINED || e.event == SDL_WINDOWEVENT_FOCUS_LOST)
        Application::TellFocus(e.event == SDL_WINDOWEVENT_FOCUS_GAINED);
    if (e.event == SDL_WINDOWEVENT_MINIMIZED || e.event == SDL_WINDOWEVENT_RESTORED)
        Application::TellPause(e.event == SDL_WINDOWEVENT_MINIMIZED);
}

static void HandleInput(const Options& o) {
    for (SDL_Event e; SDL_PollEvent(&e);) {
        if (e.type == SDL_QUIT || (e.type == SDL_KEYDOWN && e.key.keysym.sym == SDLK_ESCAPE)) Application::Quit();
        if (e.type == SDL_WINDOWEVENT) HandleWindow(e.window);
        if (e.type == SDL_APP_LOWMEMORY) Application::TellLowMemory();
        if (e.type != SDL_MOUSEBUTTONDOWN) continue;
        int width, height; // of the window, which may have been resized
        SDL_GetWindowSize(SDL_GetWindowFromID(e.button.windowID), &width, &height);
        float x = float(e.button.x * o.width) / float(width), y = float(e.button.y * o.height) / float(height);
        if (auto button = UIRoot::ButtonAt(x, y, o.width, o.height)) Guard("click", [&] { button->OnClick(); });
    }
}

static void Run(const Options& o) {
    gfx::Device device(o.width, o.height, o.headless);
    gfx::Target target(o.width, o.height);
    gfx::CanvasPainter painter(device);
    gfx::Canvas canvas;
    FillSampleData();
    WidgetManager::Instance().Start();
    if (!o.widget.empty() && !WidgetManager::Instance().Show(o.widget))
        throw std::runtime_error("no widget " + o.widget);
    double last = 0;
    for (int frame = 0; !Application::Quitting(); ++frame) {
        HandleInput(o);
        double now = double(SDL_GetTicks64()) / 1000;
        Scene::Frame(o.headless ? 1 / 60.f : float(now - std::exchange(last, now)));
        target.Clear(0.30f, 0.45f, 0.32f); // TODO the world
        canvas.Clear();
        UIRoot::DrawAll(canvas, o.width, o.height);
        painter.Paint(canvas, target);
        if (!o.headless)
            device.Present(target);
        else if (frame == 60)
            break; // popups have opened
    }
    Application::TellEnd();
    if (!o.screenshot.empty()) gfx::SavePng(o.screenshot, *target.Read());
}

int main(int argc, char** argv) try {
    Run(Options(argc, argv));
    EndGame();

} catch (const std::exception& e) {

    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
