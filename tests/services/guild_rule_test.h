// Two players, and functions for their requests about the guild.
#pragma once
#include "protocol/avatar.h"
#include "protocol/money.h"
#include "services/rule_test.h"
#include "services/rules/guild/guild.h"

// Gives each test the same start: `player` and `other` both have level 20, 10000 coins, 100
// crystals and 20 eggs, and both have entered the game. Sums in the tests, such as 40 eggs in
// total, rest on these numbers.
class GuildRuleTest : public RuleTest {
protected:
    static constexpr int64_t other = 1000000000000020001, mei = 30001, bao = 130001;
    static constexpr int egg = 20112, milk = 20111;

    GuildRuleTest() {
        for (int64_t who : {player, other})
            service->ActAs(who, who, [] {
                Rules::CreatePlayer();
                Rules::Me().AvatarLevel->Level = 20;
                Rules::Me().AvatarMoney->Coin = 10000;
                Rules::Me().AvatarMoney->Crystal = 100;
                Rules::Gain(egg, 20);
            });
        Enter();
        EnterAs(other);
    }
    void EnterAs(int64_t who) {
        service->ActAs(who, who, [] {
            // The bags are filled and thrown away, because only what arriving does to the stored
            // state matters here.
            auto bags = New<Orvo::AvatarTownLoginVisitAck>();
            Rules::Arrive(*bags, /*isAnybodyThere=*/false);
        });
    }
    template<class Ack = Record> Ref<Ack> AskAs(int64_t who, Ref<Record> request) {
        return As<Ack>(service->HandleRequestFrom(who, who, *request));
    }
    std::string ResultAs(int64_t who, Ref<Record> request) { return ResultName(*AskAs(who, request)); }

    static Ref<Orvo::GuildAddReq> Founding(const std::string& name) {
        // Level 16 is the least level for joining, so both players qualify, and Auto admits them
        // without an application.
        return Rules::Make<Orvo::GuildAddReq>(
            name, "Hello!", Rules::Make<Orvo::GuildEmblem>(1, 1, 1, 1), "en", 16, Orvo::GuildJoinType::Auto);
    }
    int64_t Found(const std::string& name = "Sunrise") {
        return Ask<Orvo::GuildAddAck>(Founding(name))->Guild->GuildId;
    }
    // Callers must name T, because it can't be deduced from a lambda. It must be
    // default-constructible.
    template<class T> T Of(int64_t who, Fn<T()> read) {
        T value{};
        service->ActAs(who, who, [&] { value = read(); });
        return value;
    }
};
