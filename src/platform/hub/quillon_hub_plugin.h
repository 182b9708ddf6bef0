#pragma once
#include <string>

// The way to the hub's servers.
namespace QuillonHubPlugin {                   // TODO
inline std::string GetCountry() { return ""; } // a code such as kr
inline void ShowEventPopupPage(bool /*isShowBootomFlag*/, int /*level*/) {}
}
