#pragma once
#include "any_day.h"
#include "game_test.h"
#include "protocol/avatar.h"
#include "services/game_service.h"
#include "services/rules/player.h"

// Tests the service's rules without a client. There is a new player, whose requests are handled immediately.
class RuleTest : public GameTest {
protected:
    static constexpr int64_t player = 1000000000000010001;
    std::unique_ptr<GameService> service = std::make_unique<GameService>(GameService::Options{.now = AnyDay()});

    RuleTest() { AtHome(Rules::CreatePlayer); }

    void AtHome(Action<> work) { service->ActAs(player, player, work); } // calls the rules' own functions
    template<class Ack = Record> Ref<Ack> Ask(Ref<Record> request) {
        return As<Ack>(service->HandleRequestFrom(player, player, *request));
    }
    std::string ResultOf(Ref<Record> request) { return ResultName(*Ask(request)); }

    Ref<Orvo::AvatarTownLoginVisitAck> Enter(int64_t town = player) { // returns the bags that a client would get
        auto bags = New<Orvo::AvatarTownLoginVisitAck>();
        service->ActAs(player, town, [&] { Rules::Arrive(*bags, /*isAnybodyThere=*/false); });
        return bags;
    }
    std::string State() {
        std::string state;
        AtHome([&] { state = Encode(Rules::Me()) + Encode(Rules::Town()); });
        return state;
    }
    // Checks that each request is rejected with its result, and changes nothing.
    void ExpectRefusals(std::vector<std::pair<Ref<Record>, std::string>> cases) {
        const std::string before = State();
        for (auto& [request, result] : cases) {
            EXPECT_EQ(ResultOf(request), result) << request->type().name;
            EXPECT_EQ(State(), before) << request->type().name << ": " << result;
        }
    }
    void ExpectRefusal(Ref<Record> request, std::string result) { ExpectRefusals({{request, result}}); }
    void BeOfLevel(int level) {
        AtHome([=] { Rules::Me().AvatarLevel->Level = int16_t(level); });
    }
};
