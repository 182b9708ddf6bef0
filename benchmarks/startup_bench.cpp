/*
 * Measures how long the real client takes from its launch until its login request reaches a
 * service inside this process. The service's handler only sets a flag, and a loop pumps the
 * service until the flag is set or patience runs out. Both starts use the same data folder, so the
 * second finds what the first left there.
 */
#include "bench.h"
#include "engine/time/time.h"
#include "protocol/login.h"
#include "services/game_service.h"
#include "temporary_folder.h"
#include <csignal>
#include <fcntl.h>
#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>
#include <thread>

namespace {
// The real client, without a window and without output.
class ClientProcess {
public:
    ClientProcess(const std::string& serviceUrl, const std::string& dataFolder) {
        const char* words[] = {CLIENT_PROGRAM, "--headless", "--until", "login", "--entry-meta", serviceUrl.c_str(),
            "--data", dataFolder.c_str(), nullptr};
        posix_spawn_file_actions_t silence;
        posix_spawn_file_actions_init(&silence);
        for (int output : {STDOUT_FILENO, STDERR_FILENO})
            posix_spawn_file_actions_addopen(&silence, output, "/dev/null", O_WRONLY, 0);
        int error = posix_spawn(&id, CLIENT_PROGRAM, &silence, nullptr, const_cast<char**>(words), environ);
        posix_spawn_file_actions_destroy(&silence);
        // A constructor that throws gets no destructor call, so kill never runs with an ID that
        // wasn't set by a successful start.
        if (error) throw std::runtime_error("cannot start " CLIENT_PROGRAM);
    }
    ~ClientProcess() {
        kill(id, SIGKILL);
        // Waiting collects the killed process, so it is gone before the next one starts.
        waitpid(id, nullptr, 0);
    }

private:
    pid_t id = 0;
};

double MillisUntilFirstLoginRequest(const std::string& dataFolder) {
    constexpr double patienceInSec = 20;
    GameService service;
    bool hasCome = false;
    service.OnRequest<Orvo::DSAccountAuthReq, Orvo::DSAccountAuthAck>([&](auto&, auto&, auto&) { hasCome = true; });
    auto start = std::chrono::steady_clock::now();
    ClientProcess client(service.Url(), dataFolder);
    double seconds = 0;
    // If no request comes, the result is at least 20,000 ms, which is far over the limit of 1,000.
    while (!hasCome && seconds < patienceInSec) {
        std::this_thread::sleep_for(std::chrono::microseconds(200));
        // The exchange stores the new time and returns the old one. Going from 0.5000 to 0.5003
        // seconds moves the engine's clock by 0.0003, since no frames run here to do it.
        double before =
            std::exchange(seconds, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        Time::unscaled += seconds - before;
        service.Pump();
    }
    return seconds * 1000;
}
}

BENCHMARK_OF(startup) {
    TemporaryFolder data;
    bench::ReportAtMost(
        "from the program's first start to its login request", MillisUntilFirstLoginRequest(data.path), 1000, "ms");
    bench::ReportAtMost("the same at its second start", MillisUntilFirstLoginRequest(data.path), 1000, "ms");
}
