// Whatever players see for the first time must not hold up the game. ./run uses the debug build, so measure that, too:
//   tools/build.sh debug bench && build/debug/bench openings
#include "app/sample_game.h"
#include "bench.h"
#include "engine/assets/assets.h"
#include "engine/object/per_game.h"
#include "engine/object/scene.h"
#include "engine/render/display.h"
#include "engine/render/library.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include <optional>

namespace {
constexpr double LongestFrameInMs = 50;

double MillisOfFrame(gfx::Display& display) {
    return bench::CpuMicros([&] {
        Scene::RunFrame(0.05f);
        display.Draw();
    }) / 1000;
}

// The display of a program that has just shown its title. Renew() creates a new one, because drawing is slowest the
// first time.
class FreshDisplay {
public:
    FreshDisplay() { Renew(); }
    void Renew() {
        constexpr int framesOfTheTitle = 60; // meanwhile, the display prepares its shaders
        EndGame();
        display.reset();
        display.emplace(/*headless=*/true);
        for (int i = 0; i < framesOfTheTitle; ++i) MillisOfFrame(*display);
    }
    gfx::Display& operator*() { return *display; }

private:
    std::optional<gfx::Display> display;
};

// Finds the slowest of several operations. One that is above the limit is measured again, because another program may
// have slowed it down, and is printed if it is still too slow. The second measurement needs a new display, because
// operations are slowest the first time.
class Costliest {
public:
    explicit Costliest(FreshDisplay& display) : display(display) {}
    template<class F> void Add(const std::string& name, F measureMillis) {
        double millis = measureMillis();
        if (millis > LongestFrameInMs) {
            display.Renew();
            millis = std::min(millis, measureMillis());
        }
        worst = std::max(worst, millis);
        if (millis > LongestFrameInMs) bench::Info("  " + name, millis, "ms");
    }
    void Print(const std::string& what) const { bench::ReportAtMost(what, worst, LongestFrameInMs, "ms"); }

private:
    FreshDisplay& display;
    double worst = 0;
};

// Returns the longest frame until the screen is open. Each screen opens in a new game, which has loaded only what it
// needs when the player arrives: the HUD and the player's character.
double MillisToOpen(const Sample& sample, gfx::Display& display) {
    constexpr int framesToOpen = 12;
    StartSampleGame();
    ShowSampleOrTemplate("Stage");
    WidgetManager::Instance().Show("Main HUD Widget");
    LookViews::Instance().TakeMyAvatarPicture();
    for (int i = 0; i < 3; ++i) MillisOfFrame(display);
    double longest = bench::CpuMicros([&] { sample.Show(); }) / 1000 + MillisOfFrame(display);
    for (int i = 1; i < framesToOpen; ++i) longest = std::max(longest, MillisOfFrame(display));
    EndGame();
    return longest;
}
}

BENCHMARK_OF(openings) {
    FreshDisplay display;
    Costliest screens(display), models(display);
    for (auto* sample : Sample::All()) {
        bool isAScreenAsItOpens = sample->Name() == sample->TemplateName() && IsScreenTemplate(sample->Name());
        if (isAScreenAsItOpens) screens.Add(sample->Name(), [&] { return MillisToOpen(*sample, *display); });
    }
    screens.Print("the longest frame while a screen opens for the first time");
    for (auto& name : Assets::Names("models"))
        models.Add(name, [&] { return bench::CpuMicros([&] { Library::Model(name); }) / 1000; });
    models.Print("the longest time to read a model");
}
