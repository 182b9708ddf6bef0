/*
 * Measures what 30 walking visitors add to a frame of the sample town. Visitors arrive through the
 * same jobs that handle a peer's join, spawn and move, with messages built here in place of a
 * server's. The frames of the town alone are timed before anyone arrives and subtracted at the
 * end. An untimed round first sets all visitors walking, and a count afterwards confirms that most
 * of them still are.
 */
#include "app/sample_game.h"
#include "app/sample_map.h"
#include "bench.h"
#include "characters/looks/character_outfit.h"
#include "characters/presence/avatar_manager.h"
#include "core/jobs/job_helper.h"
#include "engine/object/scene.h"
#include "foundation/math/protocol_extensions.h"
#include "jobs/social/peer_jobs.h"
#include "protocol/avatar.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/avatar_data.h"
#include "state/avatar/character_appearence_data.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/ground_casts.h"

namespace {
constexpr int visitorCount = 30, firstVisitor = 100; // a visitor's number is the ID of their host and avatar

// Visitors stand in a row on the town's land, and walk back and forth between two such rows.
Vec2 GoalOfVisitor(int number, int64_t syncID) {
    // Visitors stand half a unit apart, from x = -12 for number 100 to 2.5 for number 129. Odd
    // sync IDs lead to the row at 8, even ones to the row at -12.
    return {float(number - firstVisitor) / 2 - 12, syncID % 2 ? 8.f : -12.f};
}

void VisitorArrives(int number) {
    constexpr int group = 50, presets = 8;
    // The presets used are 1 to 8: visitor 100 gets 1 + 100 % 8 = 5.
    auto look = CharacterHelper::LookOfPreset(*Row<Blueprint::PcPreset>(1 + number % presets));
    auto spawn = New<Orvo::PositionSpawnRoute>();
    spawn->ActorId = number;
    spawn->TownRef = DataManager::Instance().Town->TownRefID;
    spawn->CurPos = ToProtocolVector2(GoalOfVisitor(number, /*syncID=*/0));
    spawn->CurHeight = MathFunctions::InvalidHeight;
    spawn->PeerInfo = New<Orvo::PeerInfo>();
    spawn->PeerInfo->Nickname = "Visitor " + std::to_string(number);
    spawn->PeerInfo->Gender = look->Gender;
    spawn->PeerInfo->Outfit = look->GetAvatarOutfit();
    spawn->PeerInfo->LevelPoint = 1;
    JobHelper::Run(Jobs::SyncP2PJoin(number, group));
    JobHelper::Run(Jobs::SyncAvatarSpawn(number, spawn));
    // Loads the character's parts now, so that this work doesn't fall into the measured frames.
    AvatarManager::Instance().GetAvatar(number)->Character->EnsurePartsLoaded();
}

void VisitorTurnsBack(int number) {
    auto move = New<Orvo::PositionMoveRoute>();
    move->ActorId = number;
    // One more than the newest ID turns even into odd or back, so the goal is always in the other
    // row.
    move->SyncId = DataManager::Instance().PeerLocations.at(number)->NewestSyncID + 1;
    move->TarPos = ToProtocolVector2(GoalOfVisitor(number, move->SyncId));
    JobHelper::Run(Jobs::SyncAvatarMove(number, move));
}
}

BENCHMARK_OF(visitors) {
    constexpr int framesBetweenRoutes = 4; // so each visitor gets one every two seconds
    constexpr int framesOfARound = visitorCount * framesBetweenRoutes;
    StartSampleGame();
    ShowSampleMap(/*mapType=*/1, /*ownerLevel=*/100);
    UIManager::Instance().ChangeState(New<UIStateBase>(UIState::Normal)); // in this state, name plates follow visitors
    double alone = bench::Micros(framesOfARound, [] { Scene::RunFrame(1 / 60.f); });

    for (int i = 0; i < visitorCount; ++i) VisitorArrives(firstVisitor + i);
    int frames = 0;
    auto frame = [&] {
        // The counter has already grown when the next line reads it, but the division hides that:
        // frame 4 gives 5 / 4 = 1, the second visitor. At frame 120 the turn returns to the first.
        if (frames++ % framesBetweenRoutes == 0)
            VisitorTurnsBack(firstVisitor + frames / framesBetweenRoutes % visitorCount);
        Scene::RunFrame(1 / 60.f);
    };
    while (frames < framesOfARound) frame(); // until all of them walk
    // A round of 120 frames gives each visitor exactly one new route, and is as long as the
    // measurement without visitors.
    double crowded = bench::Micros(framesOfARound, frame);
    auto walks = [](auto& visitor) { return visitor->Character->IsOnItsWay(); };
    // Without this check, visitors who had stopped would make the result look better than it is.
    bench::ReportAtLeast(
        "walking visitors", double(std::ranges::count_if(AvatarManager::Instance().OnlineFriends, walks)), 25, "");
    bench::ReportAtMost("frame, what 30 walking visitors add", crowded - alone, 1500, "us");
}
