// What both sides of the networking kit speak of.
#pragma once
#include "engine/object/enum_type.h"
#include <array>
#include <string>
#include <string_view>

using HostId = int32_t; // names one host, or one group of hosts
inline constexpr HostId noHost = 0, serverHost = 1;
using NetVersion = std::array<uint8_t, 16>; // a client joins only a server with the same one

struct SendContext {
    bool reliable = true; // arrives, and in order
    bool loopback = true; // a call to a group comes back to its sender too
};

NAMED_ENUM(NetError, None, NoAnswer, WrongVersion, ClosedByServer, Lost, Malformed, UnknownCall)
struct NetProblem {
    NetError error = NetError::None;
    std::string comment;
};

struct NetTimes {        // in seconds of Time::unscaled
    float join = 10;     // a server that has not let us in by then won't
    float silence = 5;   // without a sign of life: offline
    float recovery = 30; // an offline host that is not back by then has left
    float retry = 6;     // between two attempts to come back, each of which takes two round trips
};

struct Membership { // a host joined or left a group, or went silent or came back in it
    HostId member = noHost, group = noHost;
    int count = 0;           // of members, after the change
    std::string_view custom; // what the server says of the member that joins
};
