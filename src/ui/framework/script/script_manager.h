// The scripts that come with the game's data: KivScript/Main.kiv and whatever it loads. The game calls their global
// functions, and functions of their global tables, by name. Those that a script has not are nothing, and what fails in a
// script is a line in the log:
//   if (ScriptManager::Check("CheckActionValid", true, {action})) ...
//   ScriptManager::CallFunc("Payment", "OnPurchaseSuccess", {productID});
// Scripts find print, log, loadFile, ScriptUtil (script_util.h), EntryInfoText, Application and SystemInfo.
#pragma once
#include "engine/script/script_interpreter.h"

namespace ScriptManager {
void Initialize(); // once the game's data is there; throws when there can be no scripts
void Reset();      // until then all calls give nothing
bool IsInitialize();
Ref<ScriptInterpreter> GetScript();
void SetEntryInfoText(std::string text); // of the meta file that the start has loaded

ScriptValue LoadFile(const std::string& file); // once each
ScriptValue LoadString(const std::string& text);
ScriptValue Call(const std::string& func, const ScriptArgs& args = {});
ScriptValue CallFunc(const std::string& table, const std::string& func, const ScriptArgs& args = {});
bool Check(const std::string& func, bool otherwise, const ScriptArgs& args = {});
bool CheckFunc(const std::string& table, const std::string& func, bool otherwise, const ScriptArgs& args = {});

void OnApplicationFocus(bool focus);
void OnApplicationPause(bool pause);

ScriptValue Guarded(const std::string& what, const Fn<ScriptValue()>& run); // a failure is a line that begins so
}
