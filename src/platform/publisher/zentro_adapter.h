#pragma once

// The publisher's account, payments and statistics.
namespace ZentroAdapter { // TODO
void TraceLogout();
void EndGameServer();
void LogoutUser();
inline int GetChannelId() { return 0; } // the store that the game came from
void OpenSDKExit();                     // asks whether the player wants to leave the game

// ---- the help desk
inline bool IsHelpshiftAvailable() { return false; }
inline void OpenConversation() {}
inline void RequestUnreadMessagesCount() {}
}
