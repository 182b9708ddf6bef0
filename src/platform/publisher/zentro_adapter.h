#pragma once

// The publisher's account, payments and statistics.
namespace ZentroAdapter { // TODO
void TraceLogout();
void EndGameServer();
void LogoutUser();
}
