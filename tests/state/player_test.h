#pragma once
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/parse.h"
#include "game_test.h"
#include "records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"

// A player at level 10 who has nothing, and two clocks that advance only with the frames. The device's clock is years
// behind the server's, so that a test fails if the tested code uses the wrong one.
class PlayerTest : public GameTest {
protected:
    static constexpr int64_t myID = 42;
    static constexpr TimeSpan tick{1};
    const DateTime noon = Moment("2025-03-10 12:00"); // the server's initial time
    const Ref<MyAvatarData> me = DataManager::Instance().NewMyAvatar(myID);

    PlayerTest() {
        GameManager->Account->Level = 10; // also starts the game's log, so that tests must expect its errors
        me->Level = 10;
        LocalClock::Set(Moment("2019-07-01 12:00"));
        ServerClock->Set(noon);
    }
    static DateTime Moment(std::string_view text) {
        DateTime moment;
        EXPECT_TRUE(Parse(text, moment)) << text;
        return moment;
    }
    static void SetDeviceClock(DateTime now) { // doesn't change the server's
        DateTime server = ServerClock->Now();
        LocalClock::Set(now);
        ServerClock->Set(server);
    }

    // Returns true if the condition holds exactly from `first` to `last`.
    template<class F> static testing::AssertionResult HoldsDuring(DateTime first, DateTime last, F holds) {
        DateTime before = ServerClock->Now();
        std::string seen;
        for (DateTime moment : {first - tick, first, last, last + tick}) {
            ServerClock->Set(moment);
            seen += holds() ? "yes " : "no ";
        }
        ServerClock->Set(before);
        return testing::AssertionResult(seen == "no yes yes no ") << "before, first, last, after: " << seen;
    }

    // Returns true if the condition holds exactly until `last`.
    template<class F> static testing::AssertionResult HoldsUntil(DateTime last, F holds) {
        DateTime before = ServerClock->Now();
        ServerClock->Set(last);
        bool then = bool(holds());
        ServerClock->Set(last + tick);
        bool after = bool(holds());
        ServerClock->Set(before);
        return testing::AssertionResult(then && !after) << "then: " << then << ", a tick later: " << after;
    }
};
