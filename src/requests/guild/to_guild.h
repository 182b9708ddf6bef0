// Common steps of the requests to a guild. Used by the .cpp files in this folder.
#pragma once
#include "requests/request_helper.h"

namespace NetworkHelper {
template<class Req> Ref<Req> NewGuildRequest(int64_t guildId) {
    auto req = New<Req>();
    req->GuildId = guildId;
    return req;
}

Action<> LostGuildHandler(); // for OnResult: handles the result for a player who has left the guild

// Like Send. If the player no longer belongs to the guild, its data is removed, and its screens close.
template<class Ack, class F> SentRequest<Ack> SendToGuild(Ref<Record> request, F onSuccess) {
    return Send<Ack>(request, onSuccess).OnResult(SentRequest<Ack>::Result::KickedOutFromGuild, LostGuildHandler());
}
}
