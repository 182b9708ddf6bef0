#include "app/startup/flow_step.h"
#include "bench.h"
#include "engine/object/per_game.h"
#include "engine/object/scene.h"
#include "engine/render/display.h"
#include "real_town.h"
#include "services/rules/player.h"
#include <fstream>
#include <numeric>

namespace {
constexpr int ordinaryThings = 1500, ordinaryCharacters = 30;

double MegabytesInUse() {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;)
        if (double kilobytes; word == "VmRSS:" && status >> kilobytes) return kilobytes / 1024;
    throw std::runtime_error("the system doesn't report how much memory is in use");
}

struct FrameWork {
    double usual = 0, longest = 0; // microseconds per frame: the average, and the longest frame
};

// Measures frames without drawing, while the visitors walk there and back. For each frame of the walk, the best round
// counts, because other programs rarely disturb the same frame twice. `draw` is called between frames, as in the game.
FrameWork WorkOfFrames(RealTown& town, const Action<>& draw = nullptr) {
    constexpr int rounds = 10, framesOfAWalk = 60;
    std::vector<double> best(2 * framesOfAWalk, 1e18);
    FrameWork work;
    for (int round = 0; round < rounds; ++round)
        for (size_t frame = 0; frame < best.size(); ++frame) {
            if (frame % framesOfAWalk == 0) town.MoveVisitors();
            double micros = bench::CpuMicros([] { Scene::RunFrame(1 / 60.f); });
            best[frame] = std::min(best[frame], micros);
            work.longest = std::max(work.longest, micros);
            Call(draw);
        }
    work.usual = std::accumulate(best.begin(), best.end(), 0.) / double(best.size());
    return work;
}

// Returns the processor time, in microseconds, from the town server's response until the curtain is up.
double WorkOfAnArrival(RealTown& town) {
    Bag watching;
    bool hasResponse = false;
    EndedSteps().Subscribe(&watching, [&](const StepReport& step) { hasResponse |= step.name == "LoadTown"; });
    double sum = 0;
    town.LogIn([&] {
        double micros = bench::CpuMicros([] { Scene::RunFrame(1 / 60.f); });
        if (hasResponse) sum += micros;
    });
    return sum;
}

// Returns the longest frame, including drawing, while the HUD appears and everything is shown for the first time.
double LongestFrameAfterTheCurtain(RealTown& town, gfx::Display& display) {
    constexpr float firstSeconds = 3;
    auto frame = [&] {
        Scene::RunFrame(1 / 60.f);
        display.Draw();
    };
    town.LogIn(frame);
    double longest = 0;
    town.Play(firstSeconds, [&] { longest = std::max(longest, bench::CpuMicros(frame)); });
    return longest;
}

double FrameWorkAmong(int things) {
    RealTown town(things, ordinaryCharacters);
    double work = WorkOfFrames(town).usual;
    EndGame();
    return work;
}
}

// A frame's "work" is the processor time of its thread, which other programs hardly affect. The times of whole frames
// are only right if the machine is idle.
BENCHMARK_OF(town) {
    {
        RealTown town(ordinaryThings, ordinaryCharacters);
        bench::ReportAtLeast("objects in the town", RealTown::Things(), ordinaryThings, "");
        bench::ReportAtLeast("characters", RealTown::Characters(), ordinaryCharacters, "");
        gfx::Display display(/*headless=*/true);
        auto draw = [&] {
            display.Draw();
            glFinish();
        };
        double drawing = 1e18;
        FrameWork work = WorkOfFrames(town, [&] { drawing = std::min(drawing, bench::MicrosOnce(draw)); });
        bench::ReportAtMost("a frame's work without drawing", work.usual, 2000, "us");
        bench::ReportAtMost("  as a share of the whole frame", work.usual / (work.usual + drawing), 0.2, "");
        bench::ReportAtMost("  the longest of them", work.longest / 1000, 50, "ms");
        bench::ReportAtMost("a whole frame, from the player's height", (work.usual + drawing) / 1000, 16, "ms");
        town.LookAt({-25, 0, -5});
        bench::ReportAtMost(
            "a frame's work without drawing, visitors off the screen", WorkOfFrames(town).usual, 2000, "us");
        bench::ReportAtMost("from the town server's response to the first frame of play, without drawing",
            WorkOfAnArrival(town) / 1000, 500, "ms");
        bench::ReportAtMost("the longest frame after the curtain, with its drawing",
            LongestFrameAfterTheCurtain(town, display) / 1000, 50, "ms");

        auto visit = [&](int times) {
            for (int i = 0; i < times; ++i) {
                town.Visit(Rules::Neighbours[i % std::size(Rules::Neighbours)]);
                draw();
                town.Visit(RealTown::player);
                draw();
            }
            return MegabytesInUse();
        };
        double afterTwo = visit(2), afterTwenty = visit(18);
        bench::ReportAtMost("memory after 2 visits, the service's share included", afterTwo, 400, "MB");
        bench::ReportAtMost("  after 20, compared with that", afterTwenty / afterTwo, 1.05, "");
    }
    EndGame();
    double once = 1e18, thrice = 1e18;
    for (int i = 0; i < 3; ++i) { // in turn, because a busy host can slow down all frames of one town
        once = std::min(once, FrameWorkAmong(ordinaryThings));
        thrice = std::min(thrice, FrameWorkAmong(3 * ordinaryThings));
    }
    bench::ReportAtMost("a frame's work with three times the objects, against once", thrice / once, 2, "");
}
