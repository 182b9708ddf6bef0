// For the .cpp files beside it.
#pragma once
#include "engine/object/obj.h"

namespace NetworkHelper {
template<class Req> Ref<Req> ToGuild(int64_t guildId) {
    auto req = New<Req>();
    req->GuildId = guildId;
    return req;
}
}
