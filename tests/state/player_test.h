#pragma once
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "engine/object/parse.h"
#include "game_test.h"
#include "records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"

// A player of level 10 who has nothing, and two clocks that stand still. The device's is years off the server's, so
// that a model that asks the wrong one is found out.
class PlayerTest : public GameTest {
protected:
    static constexpr int64_t myID = 42;
    static constexpr TimeSpan tick{1};
    const DateTime noon = Moment("2025-03-10 12:00"); // the server's time at first
    const Ref<MyAvatarData> me = DataManager::Instance().NewMyAvatar(myID);

    PlayerTest() {
        GameManager->Account->Level = 10; // with the game its log begins, whose errors a test must take
        me->Level = 10;
        LocalClock::Set(Moment("2019-07-01 12:00"));
        ServerClock->Set(noon);
    }
    static DateTime Moment(std::string_view text) {
        DateTime moment;
        EXPECT_TRUE(Parse(text, moment)) << text;
        return moment;
    }
    static void SetDeviceClock(DateTime now) { // the server's stays
        DateTime server = ServerClock->Now();
        LocalClock::Set(now);
        ServerClock->Set(server);
    }

    // Whether it holds from exactly the one moment to exactly the other.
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

    // Whether it holds up to exactly that moment.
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
