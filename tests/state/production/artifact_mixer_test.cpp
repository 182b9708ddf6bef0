/*
 * Follows an artifact mixer from its installation through its run to the reward, for its owner and
 * for visitors, and checks which artifacts count as tiles. The mixer plans its end with the
 * current scheduler, which the fixture replaces by one that looks at the server's clock in each
 * frame. A test therefore sets the clock, runs a frame and then reads the mixer's flags.
 */
#include "engine/time/scheduler.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "state/player_test.h"
#include "state/production/artifact_data.h"
#include "state/production/artifact_mixer_data.h"
#include "state/town/town_data.h"

namespace artifact_mixer_test {
// Runs scheduled work by the server's clock, like the game's own scheduler in a town.
struct ServerScheduler final : Scheduler {
    DateTime Now() override { return ServerClock->Now(); }
    Ref<Disposable> Schedule(TimeSpan after, Action<> run) override {
        // The due time is fixed when the work is scheduled. Were Now() read inside the body, the
        // moment would keep moving away.
        auto isDue = [due = Now() + after](int) { return ServerClock->Now() >= due; };
        return EveryFrame().Where(isDue).First().Subscribe(nullptr, [run](int) { run(); });
    }
};

struct ArtifactMixerTest : PlayerTest {
    const Ref<ArtifactMixerData> mixer = New<ArtifactMixerData>();

    ArtifactMixerTest() {
        Scheduler::Use(New<ServerScheduler>());
        AddRow<Blueprint::ArtifactMixer>(0);
        AddRow<Blueprint::ArtifactMixer>(1, "'HelperCount':2");
        mixer->Set(5, 1);
        mixer->SetMixerState(Orvo::ArtifactMixerState::Processing);
        mixer->SetFinishAt(noon + Minutes(10));
    }
    void PassTo(DateTime moment) {
        // Setting the clock runs nothing by itself; the frame lets the scheduler notice it. The
        // frame has length 0, since a longer one would pass the end when a test stops a tick
        // before it.
        ServerClock->Set(moment);
        RunFrames(1, 0);
    }
    bool CanHelpAfter(const Texts& helpers) {
        mixer->SetHelperList(MakeRecords<Orvo::AvatarBaseInfo>(helpers));
        mixer->UpdatedAt.SetAndNotify(LocalClock::Now());
        return mixer->CanHelp;
    }
};

TEST_F(ArtifactMixerTest, TheOwnersRewardIsReadyWhenTheRunEnds) {
    DataManager::Instance().Town = New<TownData>(); // the player's own
    mixer->Install(myID);
    // The end moves from 12:10 to 12:05 after the installation, so the mixer must drop its first
    // plan and make a new one.
    mixer->SetFinishAt(noon + Minutes(5)); // somebody has helped
    PassTo(noon + Minutes(5) - tick);
    EXPECT_TRUE(mixer->IsProcessing && !mixer->CanReward && !mixer->CanHelp);
    PassTo(noon + Minutes(5));
    EXPECT_TRUE(!mixer->IsProcessing && mixer->CanReward);
    mixer->SetMixerState(Orvo::ArtifactMixerState::Idle);
    mixer->UpdatedAt.SetAndNotify(LocalClock::Now());
    EXPECT_FALSE(mixer->CanReward);
}

TEST_F(ArtifactMixerTest, AVisitorHelpsOnceWhileHelpersAreWanted) {
    mixer->Install(myID);
    EXPECT_TRUE(CanHelpAfter({"'AvatarID':7"}));
    // The mixer wants two helpers and has one, but that one is the player, 42, who can't help
    // twice.
    EXPECT_FALSE(CanHelpAfter({"'AvatarID':42"}));
    EXPECT_FALSE(CanHelpAfter({"'AvatarID':7", "'AvatarID':8"}));
    EXPECT_FALSE(CanHelpAfter({"'AvatarID':7", "'AvatarID':8", "'AvatarID':9"}));
}

TEST_F(ArtifactMixerTest, InstallingAgainAndUninstallingEndWhatRanBefore) {
    bool ended = false;
    mixer->Install(myID);
    mixer->AddTo(OnDispose([&] { ended = true; }));
    mixer->Install(myID);
    EXPECT_TRUE(ended);
    mixer->Uninstall();
    // The run would have ended at 12:10, so anything still scheduled would have happened by now.
    PassTo(noon + Days(1));
    EXPECT_FALSE(mixer->CanReward);
}

TEST_F(ArtifactMixerTest, FloorsFencesAndWaterwaysAreTiles) {
    auto placed = New<ArtifactData>();
    for (auto [type, isTile] :
        {std::pair{"FloorTile", true}, {"NamePlate", false}, {"Fence", true}, {"Waterway", true}}) {
        AddRow<Blueprint::Artifact>(1, "'Type':'" + std::string(type) + "'");
        placed->Set(5, 1, 1);
        EXPECT_EQ(placed->IsKindOfTile, isTile) << type;
    }
    // Artifact 99 has no row. The object still holds the waterway from the last pass, and Set must
    // clear both the reference and the tile flag.
    placed->Set(5, 99, 1);
    EXPECT_FALSE(placed->IsKindOfTile || placed->ArtifactRef);
}
}
