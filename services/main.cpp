// Prints the service's address and the ID of the town where its players meet. Then runs the service until it is
// stopped, or until the reader of its output has closed it.
#include "engine/object/parse.h"
#include "engine/time/local_clock.h"
#include "engine/time/time.h"
#include "services/game_service.h"
#include "services/rules/player.h"
#include <cstdio>
#include <memory>
#include <poll.h>
#include <stdexcept>
#include <unistd.h>

static const char* const help = R"(The local game service:
  --grown                new players have the highest level and one of everything. ./run --grown neither uses nor changes
                         your saved town
  --alone                simulated neighbours don't come to visit
  --update               offers new data, which takes 30 seconds to download
  --save FILE            saves all towns in this file; with ./run it is saves/my.town by default
  --skip MINUTES         sets the clock ahead, permanently
  --port N               listens for web requests on this port, unless it is in use
  --host NAME            all players arrive in the town of this neighbour, such as Rosa, Oskar or Mei. By default they
                         arrive in the first player's town
  --fail REQUEST=FAULT   lets a request fail. REQUEST is a message (TSAccountAuthReq) or the end of a web address
                         (loginEx, entry, EntryP3.json). FAULT is never, cut, garbage, late:5, slow:5, the name of a
                         result (UnderMaintenance), an HTTP status (404), or popup:9 (for version and login). With *1
                         after it, only the first request fails
)";

static TimeSpan ParseSkippedTime(const std::string& text) {
    constexpr double tenYears = 10 * 365 * 24 * 60;
    double minutes = 0;
    // The range is tested in negated form so that NaN, for which both comparisons are false, is
    // refused too. The limits themselves pass: 0 and 5256000 minutes.
    if (!Parse(text, minutes) || !(minutes >= 0 && minutes <= tenYears))
        throw std::runtime_error("--skip needs a number of minutes, such as --skip 60");
    return Minutes(minutes);
}

static int64_t TownOfHost(GameService& service, const std::string& name) {
    if (name.empty()) return HubAccounts::FirstAvatar;
    for (auto& person : Rules::SimulatedPlayers())
        if (Rules::MatchesEitherLanguage(person.name, name)) {
            // Creates the neighbour, acting in their own town, before main prints the ID that
            // players will use to go there.
            service.ActAs(person.id, person.id, Rules::CreatePlayer);
            return person.id;
        }
    throw std::runtime_error("--host needs a neighbour's name, such as --host Rosa");
}

// Reads all options before it constructs the service, so a bad argument ends the program without
// one. Skipped time and faults are collected first because they are applied to the finished
// service. `host` is an output, and stays empty without --host.
static std::unique_ptr<GameService> Make(int argc, char** argv, std::string& host) {
    GameService::Options options{.company = true, .tutorials = true};
    std::map<std::string, Fault> faults;
    TimeSpan skipped;
    for (int i = 1; i < argc; ++i) {
        std::string name = argv[i];
        // Moves `i` on to the value, so that the loop doesn't read it as an option. With `--port
        // 7000` as the first arguments, `i` goes from 1 to 2, and the loop continues at 3.
        auto value = [&]() -> std::string {
            return i + 1 < argc ? argv[++i] : throw std::runtime_error(name + " needs a value");
        };
        if (name == "--grown")
            options.grown = true;
        else if (name == "--alone")
            options.company = false;
        else if (name == "--save")
            options.save = value();
        else if (name == "--host")
            host = value();
        else if (name == "--port") {
            if (!Parse(value(), options.port)) throw std::runtime_error("--port needs a number, such as --port 7000");
        } else if (name == "--skip")
            skipped = ParseSkippedTime(value());
        else if (name == "--update") {
            options.update = true;
            // Doesn't replace a fault that --fail has already set for this file, while a later
            // --fail overwrites this one. So the user's choice wins in either order.
            faults.try_emplace("game_data.fwrs", Fault::Parse("slow:30")); // leaves time for the download screen's game
        } else if (name == "--fail") {
            std::string fault = value();
            size_t equals = fault.find('=');
            if (equals == std::string::npos)
                throw std::runtime_error("--fail needs REQUEST=FAULT, such as loginEx=404");
            // Splits at the first equals sign: loginEx=404 becomes the request loginEx and the
            // fault 404. If a request is named twice, the last fault counts.
            std::string request = fault.substr(0, equals);
            faults[request] = Fault::Parse(fault.substr(equals + 1));
            faults[request].CheckFitsRequest(request);
        } else
            throw std::runtime_error("unknown option " + name);
    }
    // With --grown, the player is created as soon as the dispatch server authenticates them.
    // Otherwise that waits until they register.
    options.newPlayers = !options.grown;
    auto service = std::make_unique<GameService>(options);
    service->Skip(skipped);
    for (auto& [request, fault] : faults) service->Fail(request, fault);
    return service;
}

int main(int argc, char** argv) try {
    // Help is recognised only as the sole argument. Next to others it reaches Make, which rejects
    // it as an unknown option.
    if (argc == 2 && (argv[1] == std::string("--help") || argv[1] == std::string("-h"))) {
        std::printf("%s", help);
        return 0;
    }
    std::string host;
    auto service = Make(argc, argv, host);
    std::printf("%s %s\n", service->Url().c_str(), std::to_string(TownOfHost(*service, host)).c_str());
    // Output to a pipe is buffered, and the loop below may run for hours, so without this the
    // reader would wait for the address.
    std::fflush(stdout);
    const DateTime start = LocalClock::Now(); // this clock also advances while the machine sleeps, like the client's
    // No events are requested, so poll reports only errors and hang-ups of the output. A result of
    // 0 means that the timeout of 2 or 10 milliseconds has passed, which paces the loop. Once the
    // reader closes the pipe, the result is 1 and the program ends normally.
    for (pollfd output{STDOUT_FILENO, 0, 0}; poll(&output, 1, service->IsIdle() ? 10 : 2) == 0;) {
        // Set before Pump, because the delays of HTTP responses are measured on this clock.
        Time::unscaled = (LocalClock::Now() - start).Seconds();
        service->Pump();
    }
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
