// Types that both ends of the networking kit use.
#pragma once
#include "engine/object/enum_type.h"
#include <array>
#include <string>
#include <string_view>

using HostId = int32_t; // identifies a host, or a group of hosts
inline constexpr HostId noHost = 0, serverHost = 1;
using NetVersion = std::array<uint8_t, 16>; // a client can only join a server of the same version

struct SendContext {
    bool reliable = true; // guaranteed to arrive, and in order
    bool loopback = true; // a call to a group also reaches its sender
};

NAMED_ENUM(NetError, None, NoResponse, WrongVersion, ClosedByServer, Lost, Malformed, UnknownCall)
struct NetProblem {
    NetError error = NetError::None;
    std::string comment;
};

struct NetTimes {        // in seconds of Time::unscaled
    float join = 10;     // the time limit for joining
    float silence = 5;   // a host that is silent for longer counts as offline
    float recovery = 30; // an offline host that isn't back within this time counts as gone
    float retry = 6;     // between two attempts to reconnect, each of which takes two round trips
};

struct Membership { // a host has joined or left a group, or a member of it has gone offline or come back
    HostId member = noHost, group = noHost;
    int count = 0;           // members after the change
    std::string_view custom; // the server's data about the member that joins
};
