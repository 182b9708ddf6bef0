#include "bench.h"
#include "core/game/game_manager.h"
#include "core/quality/quality_controller.h"
#include "engine/object/scene.h"
#include "engine/render/display.h"
#include "real_town.h"
#include "world/cached_scene_objects.h"
#include "world/environment/sky_manager.h"
#include <map>

// Compares the quality levels by the processor time of all threads, which other programs hardly affect.
BENCHMARK_OF(quality) {
    using enum GameConfig::QualityLevel;
    RealTown town(/*things=*/1500, /*characters=*/30);
    SkyManager::Instance().ChangeSky(E_SKY_STATE::Outdoor_ClearDay, 0);
    gfx::Display display(/*headless=*/true);
    auto frame = [&] {
        Scene::RunFrame(1 / 60.f);
        display.Draw();
        glFinish();
    };
    town.Play(2, frame); // until all shaders are compiled
    constexpr int rounds = 30, frames = 10;
    std::map<GameConfig::QualityLevel, double> best;
    for (int round = 0; round < rounds; ++round)
        for (auto level : {High, Normal, Low}) { // alternately, so that other programs disturb all levels equally
            GameManager->Scene->QualityController->ApplyPreset(level);
            frame();
            auto draw = [&] {
                for (int i = 0; i < frames; ++i) frame();
            };
            const double millis = bench::CpuMicros(draw, CLOCK_PROCESS_CPUTIME_ID) / frames / 1000;
            auto& least = best.try_emplace(level, millis).first->second;
            least = std::min(least, millis);
        }
    bench::Info("a frame's processor time in all threads, at high quality", best[High], "ms");
    bench::ReportAtMost("  at medium quality, against that", best[Normal] / best[High], 0.85, "");
    bench::ReportAtMost("  at low quality", best[Low] / best[High], 0.5, "");
}
