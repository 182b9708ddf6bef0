// Two players in one town: what one of them does, the other sees. The checks of every play compare it.
#include "characters/presence/avatar_manager.h"
#include "play/companion.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/artifact.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/login.h"
#include "protocol/town.h"
#include "requests/games/pond_fishing_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include <set>

namespace {
class CompanyPlay : public PlayTest {
protected:
    static constexpr int64_t rosa = Rules::Neighbours[0], host = Rules::Neighbours[2], stranger = player + 1;

    // All that he can do there, over some days. Each fault is told with the deed after which it was first found.
    void Watch(Companion& other) {
        constexpr int days = 4, tries = 10;
        std::set<std::string> known, undone;
        for (auto& deed : other.Deeds()) undone.insert(deed);
        for (int day = 0; day < days; ++day) {
            for (auto& deed : other.Deeds()) {
                for (int i = 0; i < tries; ++i)
                    if (other.Do(deed)) {
                        undone.erase(deed);
                        break;
                    }
                Play(0.3f);
                for (auto& fault : Faults())
                    if (known.insert(fault).second) ADD_FAILURE() << "after " << deed << ": " << fault;
            }
            Skip(Days(1));
        }
        EXPECT_EQ(undone, std::set<std::string>());
    }
};
}

TEST_F(CompanyPlay, WhoArrivesRenewsNothingBeforeTheEyesOfAnother) {
    StartGrown();
    for (int64_t town : {player, host}) {
        if (town == host) Visit(host);
        Skip(Days(2));
        Guest guest(*service, rosa, town, [this] { Step(); });
        Guest owner(*service, host, host, [this] { Step(); });
        Play(1);
        EXPECT_EQ(Faults(), Texts()) << town;
    }
}

TEST_F(CompanyPlay, AGuestSeesAllThatTheOwnerDoes) {
    StartGrown();
    service->ActAs(host, host, [] { // for the saw
        for (int tree : {0, 1}) Rules::Town().TreeList[tree]->State = Orvo::TreeState::Dead;
    });
    Visit(host);
    Companion owner(*service, host, host);
    Watch(owner);
}

TEST_F(CompanyPlay, TheOwnerSeesAllThatAGuestDoes) {
    constexpr int mixerArea = 2, slots = 2;
    StartGrown([] {
        Rules::MyTown().TownRefList.push_back(mixerArea);
        Rules::Add(Rules::MyTown().ArtifactMixerList, Rules::Make<Orvo::ArtifactMixer>(1, mixerArea, slots));
        Rules::Announce(Rules::Renewal{}); // there is something to help with
    });
    NetworkHelper::SendPondFishingContestOpen();
    Companion guest(*service, stranger, player);
    Watch(guest);
}

TEST_F(CompanyPlay, WhoIsBuiltOverByTheOwnerStandsBesideItAtOnce) {
    StartGrown();
    Visit(host);
    Companion owner(*service, host, host);
    auto place = owner.FreePlace();
    StandAt({place->X, place->Y});
    Guest other(*service, rosa, host, [this] { Step(); });
    other.Send(other.SpawnAt(Player()->currentPosition, MathFunctions::InvalidHeight));
    service->Play(
        host, host, *Rules::Make<Orvo::AquariumMoveReq>(Rules::MainTownRef, place, Blueprint::Direction::South));
    Play(1);
    for (Ptr<CharacterBase> who :
        {Ptr<CharacterBase>(Player()), AvatarManager::Instance().GetAvatar(rosa)->Character}) {
        auto [x, y] = who->CurrentGridPos();
        EXPECT_TRUE(GridSystem::Instance().IsWalkable(/*outdoor=*/true, x, y)) << who->object->name;
        EXPECT_LT(Length(who->currentPosition - Vec2{float(place->X), float(place->Y)}), 8);
    }
}
