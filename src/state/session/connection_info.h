#pragma once
#include "engine/object/obj.h"
#include <cstdint>
#include <string>

// The addresses and keys of the servers that the client currently uses.
struct ConnectionInfo final : Obj {
    std::string DispatchUrl;
    int32_t DispatchPort = 0;
    std::string TownUrl;
    int32_t TownPort = 0;
    std::string ProfileImageDownloadUrl, ProfileImageUploadUrl;
    std::string ShardName;
    int32_t GlobalSessionKey = 0; // from the entry service; required by servers and for image transfers
    int32_t P2pGroupID = 0;       // for peer messages to all players in the town
};
