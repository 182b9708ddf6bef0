#pragma once

// The scripts that come with the game's data.
namespace ScriptManager { // TODO
inline void OnApplicationFocus(bool /*focus*/) {}
inline void OnApplicationPause(bool /*pause*/) {}
}
