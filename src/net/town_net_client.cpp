/*
 * Translates between route types and the numbers they travel under, and turns players joining or
 * leaving a group into jobs.
 */
#include "net/town_net_client.h"
#include "core/jobs/job_helper.h"
#include "foundation/log/log_channels.h"
#include "jobs/social/peer_jobs.h"
#include "protocol/route_calls.h"

static constexpr std::string_view comesBack = "Orvo.LemurGameHitRoute"; // a message that its sender also receives

TownNetClient::TownNetClient(Handlers handlers) : NetKitClient(true, std::move(handlers)) {
    // The result tells the kit whether the number belongs to a known route; an unknown one is not
    // passed on.
    kit.onCall = [this](HostId sender, uint16_t number, std::string_view payload) {
        auto type = RouteWithNumber(number);
        if (type) OnReceiveRmi(sender, *type, payload);
        return type != nullptr;
    };
}

// These two push their jobs even while the queue is locked for a change of town.
void TownNetClient::OnP2PMemberJoin(const Membership& m) {
    // A member without custom data gets no join job, yet its leaving still pushes one.
    if (!m.custom.empty()) JobHelper::Push(Jobs::SyncP2PJoin(m.member, m.group), true);
}

void TownNetClient::OnP2PMemberLeave(const Membership& m) {
    JobHelper::Push(Jobs::SyncP2PLeave(m.member, m.group), true);
}

bool TownNetClient::OnSendRoute(HostId groupId, const Record& route, SendContext context, std::string_view bytes) {
    auto number = NumberOfRoute(route.type());
    if (!number) {
        NCon::LogError("[OnSendRoute] Unknown message, payload:{0}", route.type().name);
        return false;
    }
    // The context is a copy, so setting loopback affects this call alone.
    context.loopback = route.type().name == comesBack;
    return kit.Call({groupId}, context, *number, bytes);
}
