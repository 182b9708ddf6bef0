#pragma once
#include "net/net_kit_client.h"

// The connection to the town server, which also carries the messages between the players of a town.
class TownNetClient final : public NetKitClient {
public:
    explicit TownNetClient(Handlers handlers);

protected:
    bool OnSendRoute(HostId groupId, const Record& route, SendContext context, std::string_view bytes) override;
    void OnP2PMemberJoin(const Membership& m) override;
    void OnP2PMemberLeave(const Membership& m) override;
};
