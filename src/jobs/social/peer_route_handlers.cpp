// Creates jobs for the routes, which are messages from other players' clients.
#include "core/jobs/job_helper.h"
#include "jobs/session/payload_job_dispatcher.h"
#include "jobs/social/peer_jobs.h"
#include "net/network_manager.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/facility.h"
#include "protocol/fish.h"
#include "protocol/interior.h"
#include "protocol/town.h"

namespace PayloadJobDispatcher {
// Route is deduced from the job's second parameter, so passing the job is enough to pick the
// message type. The sender's host ID goes along because the job compares it with the avatar that
// the route claims to act for.
template<class Route> static void HandleRouteBy(Routine (*job)(int, Ref<Route>)) {
    NetworkManager::Instance().On<Route>(
        [job](Ref<Route> route, HostId sender) { JobHelper::PushTown(job(sender, route)); });
}

// Suits a route type that has both ActorId and SyncId. They are read here, where the type is still
// known, because SyncAvatarAction receives the route as a plain Record.
template<class Route> static void HandleByPlayback() {
    NetworkManager::Instance().On<Route>([](Ref<Route> route, HostId sender) {
        JobHelper::PushTown(Jobs::SyncAvatarAction(sender, route->ActorId, route->SyncId, route));
    });
}

// The dice routes name their prop's number differently, hence the member pointer. Together with
// kind it forms the InstanceID: a FurnitureId of 12 becomes {Furniture, 12}. The sender is left
// out because SyncDice takes none.
template<class Route> static void HandleAsDice(IdentifierType kind, int64_t Route::* propNo) {
    NetworkManager::Instance().On<Route>([=](Ref<Route> route, HostId) {
        JobHelper::PushTown(Jobs::SyncDice({kind, (*route).*propNo}, route->Number));
    });
}

void InitializeP2PHandlers() {
    // These three have jobs of their own because they carry positions or angles that must be
    // checked before use.
    HandleRouteBy(Jobs::SyncAvatarSpawn);
    HandleRouteBy(Jobs::SyncAvatarMove);
    HandleRouteBy(Jobs::SyncAvatarEmotion);
    HandleByPlayback<Orvo::FurnitureSitRoute>();
    HandleByPlayback<Orvo::FieldDecoSitRoute>();
    HandleByPlayback<Orvo::FacilitySitRoute>();
    HandleByPlayback<Orvo::UnsitRoute>();
    HandleByPlayback<Orvo::FurnitureLieRoute>();
    HandleByPlayback<Orvo::FieldDecoLieRoute>();
    HandleByPlayback<Orvo::FacilityLieRoute>();
    HandleByPlayback<Orvo::UnlieRoute>();
    HandleByPlayback<Orvo::FurniturePlayRoute>();
    HandleByPlayback<Orvo::FieldDecoPlayRoute>();
    HandleByPlayback<Orvo::FacilityPlayRoute>();
    HandleByPlayback<Orvo::UnplayRoute>();
    HandleAsDice(IdentifierType::Furniture, &Orvo::FurnitureDiceRoute::FurnitureId);
    HandleAsDice(IdentifierType::FieldDeco, &Orvo::FieldDecoDiceRoute::FieldDecoId);
    HandleAsDice(IdentifierType::Facility, &Orvo::FacilityDiceRoute::FacilityId);
    HandleByPlayback<Orvo::PondFishingRoute>();
    HandleByPlayback<Orvo::UpdateStateRoute>();
    HandleByPlayback<Orvo::LemurGameHitRoute>();
}
}
