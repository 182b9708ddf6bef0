// Types that describe the connections to the game's servers.
#pragma once
#include "engine/object/enum_type.h"

NAMED_ENUM(TSocketType, DS, TS) // the dispatch server, the town server
NAMED_ENUM(ConnectionState, Disconnected, Connected, Connecting)
NAMED_ENUM(P2POption, ReliableSend, UnreliableSend) // for messages between players
