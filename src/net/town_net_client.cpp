#include "net/town_net_client.h"
#include "core/jobs/job_helper.h"
#include "foundation/log/log_channels.h"
#include "jobs/social/peer_jobs.h"
#include "protocol/avatar.h"
#include <algorithm>
#include <array>

// The calls between players, numbered from the first. The number alone tells the receiver the type.
static constexpr uint16_t firstCall = 1001;
static constexpr std::array routeNames = {"Orvo.EmotionRoute", "Orvo.PositionSpawnRoute", "Orvo.PositionMoveRoute",
    "Orvo.FurnitureSitRoute", "Orvo.FieldDecoSitRoute", "Orvo.FacilitySitRoute", "Orvo.UnsitRoute",
    "Orvo.FurnitureLieRoute", "Orvo.FieldDecoLieRoute", "Orvo.FacilityLieRoute", "Orvo.UnlieRoute",
    "Orvo.FurniturePlayRoute", "Orvo.FieldDecoPlayRoute", "Orvo.FacilityPlayRoute", "Orvo.UnplayRoute",
    "Orvo.FurnitureDiceRoute", "Orvo.FieldDecoDiceRoute", "Orvo.FacilityDiceRoute", "Orvo.PondFishingRoute",
    "Orvo.UpdateStateRoute", "Orvo.LemurGameHitRoute"};
static constexpr std::string_view comesBack = "Orvo.LemurGameHitRoute"; // to the player who sent it, too

TownNetClient::TownNetClient(Handlers handlers) : NetKitClient(true, std::move(handlers)) {
    kit.onCall = [this](HostId sender, uint16_t number, std::string_view payload) {
        size_t index = size_t(number) - firstCall;
        if (number < firstCall || index >= routeNames.size()) return false;
        OnReceiveRmi(sender, *FindRecord(routeNames[index]), payload);
        return true;
    };
}

// Who comes and goes counts also while the jobs are locked for a change of town.
void TownNetClient::OnP2PMemberJoin(const Membership& m) {
    if (!m.custom.empty()) JobHelper::Push(Jobs::SyncP2PJoin(m.member, m.group), true);
}

void TownNetClient::OnP2PMemberLeave(const Membership& m) {
    JobHelper::Push(Jobs::SyncP2PLeave(m.member, m.group), true);
}

bool TownNetClient::OnSendRoute(HostId groupId, const Record& route, SendContext context, std::string_view bytes) {
    auto name = std::ranges::find(routeNames, std::string_view(route.type().name));
    if (name == routeNames.end()) {
        NCon::LogError("[OnSendRoute] Unknown message, payload:{0}", route.type().name);
        return false;
    }
    context.loopback = *name == comesBack;
    return kit.Call({groupId}, context, uint16_t(firstCall + (name - routeNames.begin())), bytes);
}
