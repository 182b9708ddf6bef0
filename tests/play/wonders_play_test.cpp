// The expensive decorations that characters can ride.
#include "characters/players/player_character.h"
#include "play/play_test.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace {
// Ride has to come first, because it starts the game and seats the player. GetOff ends a ride and
// checks that the player is back at ground height.
class WondersPlay : public PlayTest {
protected:
    static constexpr int lawnX = 16, lawnY = 42;

    // Places the decoration and lets the player sit on it.
    void Ride(int32_t wonder) {
        StartGrown([=] {
            using namespace Rules;
            auto decos = MyTown().FieldDecoList;
            auto no = NextNo(decos, &Orvo::FieldDeco::FieldDecoNo);
            Add(decos, Make<Orvo::FieldDeco>(no, wonder, MainTownRef, Make<GrPos>(lawnX, lawnY)));
        });
        // Five tiles lower in x than the decoration, which is the same tile that GetOff taps
        // later.
        TeleportTo({lawnX - 5, lawnY});
        Tap(Thing(IdentifierType::FieldDeco, wonder));
        WaitFor(Orvo::E_CHARACTER_STATE::SIT_IDLE);
        Play(1);
    }
    void GetOff() {
        const GridPos beside{lawnX - 5, lawnY};
        Tap(beside);
        WaitUntil("the player has got off", [] { return !Player()->GetOccupyingProp(); });
        WaitUntilCalm();
        // This height is relative to the bone's parent, unlike the position from Figure, so 0
        // means that no seat height is left over.
        EXPECT_NEAR(Player()->RootBone()->position.y, 0, 0.01f);
    }
    static Vec3 Figure() { return Player()->RootBone()->WorldPosition(); }
};

TEST_F(WondersPlay, APlayerOnACarouselHorseGoesRoundWithIt) {
    constexpr int32_t carousel = 50806;
    Ride(carousel);
    CheckScreen("on a horse");
    const Vec3 before = Figure();
    Play(4);
    // The distance is a straight line, so it would be near 0 if the horse had just come full
    // circle.
    EXPECT_GT(Length(Figure() - before), 0.8f);
    CheckScreen("later");
    Play(4);
    CheckScreen("still later");
    GetOff();
}

TEST_F(WondersPlay, TheShipSwingsWithThePlayerInIt) {
    constexpr int32_t ship = 50807;
    Ride(ship);
    CheckScreen("in the ship");
    float lowest = 99, highest = -99;
    // Forty samples in steps of 0.1 follow the swing, whereas two samples could meet the ship at
    // the same x.
    for (int i = 0; i < 40; ++i) {
        Play(0.1f);
        lowest = std::min(lowest, Figure().x);
        highest = std::max(highest, Figure().x);
        if (i == 10 || i == 20) CheckScreen("swinging " + std::to_string(i));
    }
    EXPECT_GT(highest - lowest, 1);
    GetOff();
}
}
