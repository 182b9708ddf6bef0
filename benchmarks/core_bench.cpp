/*
 * Measures how long 100,000 log lines hold up their caller, and how long it takes until they are
 * written, using a temporary data folder.
 */
#include "bench.h"
#include "core/log/logger_manager.h"
#include "engine/app/application.h"
#include "engine/object/per_game.h"
#include <filesystem>

BENCHMARK_OF(log) {
    std::string folder = (std::filesystem::temp_directory_path() / "log_bench_XXXXXX").string();
    // mkdtemp replaces the X's inside the string itself, so folder holds the real name when it is
    // removed at the end.
    Application::SetDataFolder(::mkdtemp(folder.data()));
    auto& logger = LoggerManager::Instance();
    std::string line = "SCENE_CHANGED (@ConfigureTownJob): a line of the usual length, town=12 state=loaded";
    auto all = [&] {
        for (int i = 0; i < 100'000; ++i) logger.log(LoggerLevel::Info, line);
    };
    auto writeNow = [&] { logger.log(LoggerLevel::Error, "an error waits for the file"); };
    double adding = 1e18, writing = 1e18;
    for (int round = 0; round < 5; ++round) {
        adding = std::min(adding, bench::MicrosOnce(all));
        // Flushes the lines of the first measurement, which the second would otherwise pay for.
        writeNow();
        writing = std::min(writing, bench::MicrosOnce([&] {
            all();
            writeNow();
        }));
    }
    bench::ReportAtMost("100,000 lines, for the frame that logs them", adding / 1000, 16, "ms");
    bench::ReportAtMost("100,000 lines, until they are in the file", writing / 1000, 1000, "ms");
    EndGame();
    std::filesystem::remove_all(folder);
}
