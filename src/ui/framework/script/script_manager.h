#pragma once
#include "engine/script/script_value.h"

// The scripts that come with the game's data.
namespace ScriptManager { // TODO
inline ScriptValue Call(const std::string& /*function*/, const ScriptArgs& = {}) { return {}; }
inline void CallFunc(const std::string& /*table*/, const std::string& /*func*/, const ScriptArgs& = {}) {}
inline void OnApplicationFocus(bool /*focus*/) {}
inline void OnApplicationPause(bool /*pause*/) {}
}
