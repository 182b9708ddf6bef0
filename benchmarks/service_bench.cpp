/*
 * Fills a player's town with farms up to number 1,500, then times requests that move the last of
 * them, handled directly by the service.
 */
#include "bench.h"
#include "protocol/farm.h"
#include "protocol/town.h"
#include "services/game_service.h"
#include "services/rules/player.h"
#include "temporary_folder.h"

BENCHMARK_OF(service) {
    using namespace Rules;
    constexpr int64_t player = 1000000000000010001;
    constexpr int things = 1500, plot = 1009, wheat = 20101;
    TemporaryFolder folder;
    GameService service({.save = folder / "town"});
    service.ActAs(player, player, [] {
        CreateGrownPlayer();
        // Starts after the farms that the new player already has. Number 1234 is placed at (34,
        // 24).
        for (int no = NextNo(Town().FarmList, &Farm::FarmNo); no <= things; ++no)
            Add(Town().FarmList, Make<Farm>(no, plot, MainTownRef, Make<GrPos>(no % 50, no / 50), wheat, Now()));
    });
    int moves = 0; // each to another place, so that each is saved
    // The x coordinate grows with each call: 1, 2, 3 and so on.
    auto move = [&] { service.HandleRequestFrom(player, player, *Make<FarmMoveReq>(things, Make<GrPos>(++moves, 0))); };
    bench::ReportAtMost(
        "a request in a town of 1,500 things, saving included", bench::Micros(20, move) / 1000, 5, "ms");
}
