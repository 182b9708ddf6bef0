// Two players in one town: each sees what the other does. The checks at the end of every play test verify this. With
// COMPANY_SEED=7, the other player does different things.
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "foundation/text/format.h"
#include "play/companion.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/artifact.h"
#include "protocol/dweller.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/login.h"
#include "protocol/town.h"
#include "requests/games/pond_fishing_requests.h"
#include "services/rules/guild/race.h"
#include "services/rules/people/left_things.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include <set>

namespace {
// Holds the players that the tests use and two tools: Watch drives a Companion and collects
// faults, ThingsOnScreen turns the scene into text that can be compared.
class CompanyPlay : public PlayTest {
protected:
    static constexpr int64_t rosa = Rules::Neighbours[0], host = Rules::Neighbours[2], stranger = player + 1;

    const int seed = Setting("COMPANY_SEED", 1);

    // Lets the other player do everything they can, in random order, on two days. Reports each fault with the request
    // after which it first appeared.
    void Watch(Companion& other, size_t leastKinds, std::vector<const RecordType*> requests = Companion::Requests()) {
        constexpr int rounds = 4;
        SCOPED_TRACE(Format("COMPANY_SEED={0}", seed));
        std::mt19937 dice{uint32_t(seed)};
        std::set<std::string> faults;
        std::set<const RecordType*> done;
        for (int round = 0; round < rounds; ++round) {
            // Rounds 0 and 1 fall on the first day, 2 and 3 on the next, so each request gets two
            // turns on either.
            if (round == rounds / 2) SkipTime(Days(1));
            std::ranges::shuffle(requests, dice);
            for (auto* request : requests) {
                // A refusal isn't a fault here. The count of kinds at the end makes sure that
                // enough of them went through.
                if (!other.Do(*request)) continue;
                NoteStep("the other player: " + std::string(request->ShortName()));
                done.insert(request);
                // Gives the game time to take in the notices before the faults are read.
                Play(0.3f);
                // insert tells whether the fault is new, so one that stays is reported just once,
                // after the request that brought it.
                for (auto& fault : Faults())
                    if (faults.insert(fault).second) ADD_FAILURE() << "after " << request->name << ": " << fault;
            }
        }
        EXPECT_GE(done.size(), leastKinds);
    }

    static Texts ThingsOnScreen() { // with their models
        Texts things;
        auto& scene = *GameManager->Scene;
        for (auto& group : {scene.BuildingGroup, scene.OutdoorPropGroup, scene.PlantGroup})
            for (auto& thing : group->Children()) {
                Vec3 at = thing->WorldPosition();
                auto identity = thing->Get<Identity>();
                if (!identity) continue;
                things.push_back(Format("{0} at {1:0}, {2:0}, turned {3:0}:", identity->ID().ToString(), at.x, at.z,
                    thing->WorldAngles().y));
                // A set sorts the names and drops repeated ones, so the order in which the
                // children were attached makes no difference.
                std::set<std::string> parts;
                for (auto& part : thing->Children()) parts.insert(part->name);
                for (auto& part : parts) things.back() += " " + part;
            }
        std::ranges::sort(things);
        return things;
    }
};
}

TEST_F(CompanyPlay, ATownIsNotRenewedWhileAnotherPlayerIsThere) {
    StartGrown();
    for (int64_t town : {player, host}) {
        if (town == host) Visit(host);
        SkipTime(Days(2));
        // Both guests live until the end of the loop's body, so they are still in the town when
        // the faults are read.
        Guest guest(*service, rosa, town, [this] { Step(); });
        Guest owner(*service, host, host, [this] { Step(); });
        Play(1);
        EXPECT_EQ(Faults(), Texts()) << town;
    }
}

TEST_F(CompanyPlay, AGuestSeesTheOwnersChangesAsIfTheyHadJustArrived) {
    StartGrown();
    Companion owner(*service, stranger, stranger, seed); // nobody renews this player's town
    service->ActAs(stranger, stranger, [] {              // so that the saw can be used, and a lemur game played
        for (int tree : {0, 1}) Rules::Town().TreeList[tree]->State = Orvo::TreeState::Dead;
        Rules::Town().LemurSchedule = Rules::Make<Orvo::LemurSchedule>(Rules::Now());
    });
    Visit(stranger);
    Watch(owner, /*leastKinds=*/100);
    // Left after Watch but before the first list is taken, so that letters which arrive while the
    // player looks on belong to the comparison.
    service->ActAs(stranger, stranger, [] {
        for (int letter = 0; letter < 3; ++letter)
            Rules::LeaveLetter(rosa, {Rules::MainTownRef, Rules::FindFreePlaceOnStreet()}, "Hello!");
    });

    Play(3); // the dust settles
    // This list comes from changes seen as they happened and must be taken before leaving. The
    // second one, after going home and back, shows what a new arrival sees.
    Texts seen = ThingsOnScreen(), differences;
    Visit(player);
    Visit(stranger);
    // Needs both lists sorted, which ThingsOnScreen sees to. A thing that stands elsewhere after
    // the return shows up twice, once with each position.
    std::ranges::set_symmetric_difference(seen, ThingsOnScreen(), std::back_inserter(differences));
    EXPECT_EQ(differences, Texts());
}

TEST_F(CompanyPlay, TheOwnerSeesAllThatAGuestDoes) {
    constexpr int mixerArea = 2, slots = 2;
    StartGrown([] {
        Rules::MyTown().TownRefList.push_back(mixerArea);
        Rules::Add(Rules::MyTown().ArtifactMixerList, Rules::Make<Orvo::ArtifactMixer>(1, mixerArea, slots));
        Rules::Announce(Rules::Renewal{}); // creates something to help with
    });
    NetworkHelper::SendPondFishingContestOpen();
    Companion guest(*service, stranger, player, seed);
    Watch(guest, /*leastKinds=*/30);
}

TEST_F(CompanyPlay, AGuildMemberSeesAllThatAnotherDoesForTheGuild) {
    StartGrown();
    Companion member(*service, stranger, stranger, seed);
    TimeSpan untilRace;
    service->ActAs(stranger, stranger, [&] {
        auto guild = Rules::JoinedOrAppliedGuildOf(stranger);
        ASSERT_EQ(guild, Rules::JoinedOrAppliedGuildOf(player));
        Rules::MemberOf(*guild, stranger)->MemberGrade = Orvo::GuildMemberGrade::SubMaster;
        // Aims at two days and an hour into the turn. If the turn began 24 hours ago, 25 hours are
        // left to skip.
        untilRace = Rules::CurrentRaceTurn().startAt + Days(2) + Hours(1) - Rules::Now();
    });
    SkipTime(untilRace);
    LogInAgain();
    LeaveScreens();
    auto requests = Companion::Requests();
    // Keeps the guild requests except two: after a kick or a leave the players might no longer
    // share a guild, and there would be nothing to watch.
    std::erase_if(requests, [](auto* request) {
        auto name = request->ShortName();
        return name.find("Guild") == name.npos || name == "GuildKickReq" || name == "GuildMemberLeaveReq";
    });
    Watch(member, /*leastKinds=*/20, requests);
}

TEST_F(CompanyPlay, PlayersAreMovedAsideIfTheOwnerBuildsWhereTheyStand) {
    StartGrown();
    Visit(host);
    Companion owner(*service, host, host, seed);
    auto place = owner.FindFreePlace();
    // FindFreePlace returned the middle of a free 7 by 7 square. The player and the other guest
    // are both put there, and then the aquarium is moved to the same spot.
    TeleportTo({place->X, place->Y});
    Guest other(*service, rosa, host, [this] { Step(); });
    other.Send(other.SpawnAt(Player()->currentPosition, MathFunctions::InvalidHeight));
    service->HandleRequestFrom(
        host, host, *Rules::Make<Orvo::AquariumMoveReq>(Rules::MainTownRef, place, Blueprint::Direction::South));
    Play(1);
    for (Ptr<CharacterBase> who :
        {Ptr<CharacterBase>(Player()), AvatarManager::Instance().GetAvatar(rosa)->Character}) {
        auto [x, y] = who->CurrentGridPos();
        EXPECT_TRUE(GridSystem::Instance().IsWalkable(/*outdoor=*/true, x, y)) << who->object->name;
        // Being moved aside also means staying near: less than 8 from the spot, not just anywhere
        // that is walkable.
        EXPECT_LT(Length(who->currentPosition - Vec2{float(place->X), float(place->Y)}), 8);
    }
}
