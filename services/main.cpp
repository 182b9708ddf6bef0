// game_service [--new-player] [--update] [--fail REQUEST=FAULT ...]: prints the address of its entry meta and runs
// until it is stopped or nobody reads its output any more. Faults: services/fault.h
#include "engine/time/time.h"
#include "services/game_service.h"
#include <chrono>
#include <cstdio>
#include <memory>
#include <poll.h>
#include <stdexcept>

static std::unique_ptr<GameService> Make(int argc, char** argv) {
    GameService::Options options;
    std::map<std::string, Fault> faults;
    for (int i = 1; i < argc; ++i) {
        std::string name = argv[i];
        auto value = [&]() -> std::string {
            return i + 1 < argc ? argv[++i] : throw std::runtime_error(name + " needs a value");
        };
        if (name == "--new-player")
            options.newPlayers = true;
        else if (name == "--update")
            options.update = true;
        else if (name == "--fail") {
            std::string fault = value();
            size_t equals = fault.find('=');
            if (equals == std::string::npos) throw std::runtime_error("--fail REQUEST=FAULT");
            faults[fault.substr(0, equals)] = Fault::Parse(fault.substr(equals + 1));
        } else
            throw std::runtime_error("unknown option " + name);
    }
    auto service = std::make_unique<GameService>(options);
    for (auto& [request, fault] : faults) service->Fail(request, fault);
    return service;
}

int main(int argc, char** argv) try {
    auto service = Make(argc, argv);
    std::printf("%s\n", service->EntryMetaUrl().c_str());
    std::fflush(stdout);
    auto start = std::chrono::steady_clock::now();
    for (pollfd output{STDOUT_FILENO, 0, 0}; poll(&output, 1, 2) == 0;) {
        Time::unscaled = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        service->Pump();
    }
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
