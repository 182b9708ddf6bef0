#pragma once
#include <string>

// The developers' hub: accounts, countries, logs.
namespace QuillonHubMain {                      // TODO
inline std::string GetLanguage() { return ""; } // a tag such as zh-CN; none: the hub does not say
inline void OnApplicationPause(bool /*pause*/) {}
inline void DisconnectHub() {}
inline bool InProgressIAP() { return false; } // the player is buying something
inline std::string GetAccessToken() { return ""; }
inline std::string GetStoreLinkUrl() { return ""; } // of the newest client; empty until it has been asked for
inline void RequestStoreLinkUrl() {}
}
