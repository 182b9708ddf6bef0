/*
 * Checks how characters share space while they walk and stand: they go around each other, get past
 * someone in a corridor or a narrow lane, and step aside when they overlap. A test adds its NPCs
 * and starts their agents first, then puts everybody in place, orders a walk with Send, and
 * measures distances or positions while time runs in Until, Play or Step.
 */
#include "characters/movement/company.h"
#include "characters/people_test.h"
#include "state/avatar/avatar_data.h"

namespace {
class CompanyTest : public PeopleTest {
protected:
    void PutNpc(int32_t id, Vec2 place) {
        if (!Npc(id)) AddNpc(id, "OutdoorFixed_Default");
        if (!Npc(id)) StartAgents();
        NTAgentHelper::SetPosition(Agent(id), place);
    }
    // Returns the smallest distance between the two until both have stopped walking.
    float NearestWhileWalking(Ptr<CharacterBase> one, Ptr<CharacterBase> other) {
        // The starting distance counts too. Send must come before this call: if neither is on its
        // way at the first check, the wait ends at once.
        float nearest = one->DistanceTo(*other);
        EXPECT_TRUE(Until([&] {
            nearest = std::min(nearest, one->DistanceTo(*other));
            return !one->IsOnItsWay() && !other->IsOnItsWay();
        }));
        return nearest;
    }
    // The second ground coordinate becomes z; the height is 0.
    static void Send(Ptr<CharacterBase> character, Vec2 place) { character->MoveTo({place.x, 0, place.y}); }
};
}

TEST_F(CompanyTest, CharactersWalkAroundEachOther) {
    // The middle lies exactly on the straight line from -17 to -9, so only a detour keeps the
    // distance above 0.6.
    const Vec2 middle{-13, -1}, apart{-13, 5};
    for (int32_t id : {James, El}) AddNpc(id, "OutdoorFixed_Default");
    StartAgents();
    NTAgentHelper::SetPosition(Agent(James), middle);
    Ptr<CharacterBase> guest = AddFriend(7, apart)->Character;
    for (Ptr<CharacterBase> other : {Ptr<CharacterBase>(Npc(James)), guest}) {
        other->WarpTo(middle);
        player->WarpTo({-17, -1});
        Send(player, {-9, -1});
        EXPECT_GT(NearestWhileWalking(player, other), 0.6f);
        EXPECT_TRUE(IsAt(player, {-9, -1}));
        // Frees the middle, or the guest would be put on top of James in the next round.
        other->WarpTo(apart);
    }

    // The player still stands at -9, -1 from the loop, so the two now walk towards each other.
    NTAgentHelper::SetPosition(Agent(El), {-17, -1});
    Send(player, {-17, -2});
    Send(Npc(El), {-9, -1});
    EXPECT_GT(NearestWhileWalking(player, Npc(El)), 0.5f) << "when two characters meet, both make room";
    EXPECT_TRUE(IsAt(player, {-17, -2}) && IsAt(Npc(El), {-9, -1}));
}

TEST_F(CompanyTest, NobodyBlocksTheOnlyPath) {
    AddNpc(James, "OutdoorFixed_Default");
    StartAgents();
    GoInto({IdentifierType::HouseInterior, 101});
    auto corridor = New<CData::GridByteData>();
    // The corridor is a single cell wide, so James, at 0, 0, can't be passed with a detour on the
    // way from -3 to 3.
    corridor->Initialize(9, 1);
    for (int x = 0; x < 9; ++x) corridor->Set(x, 0, 1);
    grids.LoadIndoor(corridor, {4, 0}, nullptr, {});
    NTAgentHelper::SpawnAtIndoor(Agent(James), {IdentifierType::HouseInterior, 101}, New<Pos>(0, 0), true);
    Play(0.5f);
    NTAgentHelper::SetPosition(Agent(James), {0, 0});
    player->WarpTo({-3, 0});
    Send(player, {3, 0});
    EXPECT_TRUE(Until([&] { return IsAt(player, {3, 0}); }, /*seconds=*/6));
}

TEST_F(CompanyTest, ACharacterWhoMeetsAnotherInANarrowLaneWalksOn) {
    for (int32_t id : {James, El}) AddNpc(id, "OutdoorFixed_Default");
    StartAgents();
    struct Lane {
        Vec2 middle, onward, elsewhere; // elsewhere: the place of another character, with room beside it
    };
    // The walk is centred on the middle: the first lane leads from -11, -1 to -11, -7, the second
    // from -22, -26 to -18, -26.
    for (auto [middle, onward, elsewhere] :
        {Lane{{-11, -4}, {0, -3}, {-24, -3}}, Lane{{-20, -26}, {2, 0}, {-20, -23.5f}}}) {
        NTAgentHelper::SetPosition(Agent(James), middle);
        NTAgentHelper::SetPosition(Agent(El), elsewhere);
        player->WarpTo(middle - onward);
        Send(player, middle + onward);
        float aside = 0;
        EXPECT_TRUE(Until(
            [&] {
                const Vec2 from = player->currentPosition - middle;
                // The cross product divided by the length of onward is the distance from the
                // straight line. With onward 0, -3 and from 0.3, 1 it is 0.9 / 3 = 0.3.
                aside = std::max(aside, std::abs(from.x * onward.y - from.y * onward.x) / Length(onward));
                return IsAt(player, middle + onward);
            },
            /*seconds=*/3));
        EXPECT_LT(aside, 0.4f);
    }
}

TEST_F(CompanyTest, AnNpcMakesRoomForACharacterWhoStandsInTheSamePlace) {
    for (int32_t id : {James, El, Daniel}) AddNpc(id, "OutdoorFixed_Default");
    StartAgents();
    const Vec2 place{-13, -1};
    NTAgentHelper::SetPosition(Agent(El), place);
    for (Ptr<CharacterBase> other : {Ptr<CharacterBase>(Npc(James)), Ptr<CharacterBase>(player)}) {
        other->WarpTo(Npc(El)->currentPosition);
        EXPECT_TRUE(Until([&] { return other->DistanceTo(*Npc(El)) > 0.7f; }, /*seconds=*/2));
        // Lets El finish stepping aside before the place is recorded.
        Play(1);
        const Vec2 aside = Npc(El)->currentPosition;
        Play(5);
        EXPECT_TRUE(IsAt(Npc(El), aside)) << "and doesn't return";
    }

    player->WarpTo(Npc(Daniel)->currentPosition + Vec2{0, 0.5f}); // there is a shop behind him
    EXPECT_TRUE(Until([&] { return player->DistanceTo(*Npc(Daniel)) > 0.7f; }, /*seconds=*/2));
    Play(1);
    // Looks at ten frames in a row, since a single look could miss a short change of state.
    for (int frame = 0; frame < 10; ++frame, Step()) EXPECT_TRUE(Npc(Daniel)->IsInState({IDLE, IDLE_LOOK_AT}));

    // The agent's position is 0.5 from the player, Daniel himself 0.7. Walking back would bring
    // him below the limit of 0.6.
    npcs.SetAgentPosition(Agent(Daniel), place);
    player->WarpTo(place + Vec2{0.5f, 0});
    Npc(Daniel)->WarpTo(place + Vec2{1.2f, 0});
    for (int frame = 0; frame < 20; ++frame, Step())
        EXPECT_GT(player->DistanceTo(*Npc(Daniel)), 0.6f) << "he returns only to a free place";

    const Vec3 right = Company::CameraRight();
    Npc(Daniel)->WarpTo(place);
    // Daniel stands between the player and a friend, so stepping away from one brings him closer
    // to the other.
    player->WarpTo(place + Vec2{right.x, right.z} * 0.7f);
    AddFriend(7, place - Vec2{right.x, right.z});
    Play(1);
    const Vec2 between = Npc(Daniel)->currentPosition;
    for (int frame = 0; frame < 20; ++frame, Step())
        EXPECT_TRUE(IsAt(Npc(Daniel), between)) << "he doesn't walk back and forth";
}

TEST_F(CompanyTest, ThePlayerGetsAroundACornerWhereOthersStand) {
    for (int32_t id : {James, El, Daniel}) AddNpc(id, "OutdoorFixed_Default");
    StartAgents();
    // A straight line to the goal passes Daniel at a distance of about 0.3: at z = -16.1 its x is
    // -23.05.
    const std::pair<int32_t, Vec2> others[] = {{James, {-25, -17.8f}}, {El, {-25, -17.2f}}, {Daniel, {-23.4f, -16.1f}}};
    for (auto [id, place] : others) {
        NTAgentHelper::SetPosition(Agent(id), place);
        Npc(id)->moveType = CharacterBase::MoveType::Undefined; // he makes no room for others
    }
    player->WarpTo({-22, -14});
    Send(player, {-25, -20});
    EXPECT_TRUE(Until([&] { return IsAt(player, {-25, -20}); }, /*seconds=*/6));
}
