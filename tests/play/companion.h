#pragma once
#include "protocol/login.h"
#include <random>

class GameService;

// Another player, who does things in the town on screen: as its owner, or as a guest. He needs neither a figure nor a
// connection (that is a Guest), so the game hears of him only what the service notifies. He is rich.
//   Companion owner(*service, host, /*town=*/host);
//   for (auto& deed : owner.Deeds()) owner.Do(deed);
class Companion {
public:
    Companion(GameService& service, int64_t id, int64_t town, uint32_t seed = 1);

    // What he can do there, by the names of the requests. To what, and where to, is drawn anew each time.
    std::vector<std::string> Deeds() const;
    bool Do(const std::string& deed); // false: there is nothing to do it with now, or the service has refused

    // ---- for the deeds
    struct Impossible {}; // what the last two throw when there is none; the deed is then left undone
    Orvo::TownBag town;   // as the service has it
    template<class T> T Any(List<T> things) {
        return things.empty() ? throw Impossible() : things[dice() % things.size()];
    }
    Ref<Orvo::GrPos> FreePlace(); // with room for whatever there is

private:
    void LookAround();

    GameService& service;
    const int64_t id, townID;
    std::mt19937 dice;
};
