// Runs the scripts that come with the game's data: KivScript/Main.kiv, and whatever that loads. The game calls their
// global functions, and functions in their global tables, by name. If there is no such function, the call returns null.
// Errors in scripts are logged:
//   if (ScriptManager::Check("CheckActionValid", true, {action})) ...
//   ScriptManager::CallFunc("Payment", "OnPurchaseSuccess", {productID});
// Scripts can use log, loadFile, ScriptUtil (script_util.h), EntryInfoText, Application and SystemInfo.
#pragma once
#include "engine/script/script_interpreter.h"

namespace ScriptManager {
void Initialize(); // call this once the game's data is loaded; throws if scripts can't run
void Reset();      // discards all scripts; calls return null until the next Initialize
bool IsInitialize();
Ref<ScriptInterpreter> GetScript();
void SetEntryMetaText(std::string text); // sets the scripts' EntryInfoText: the meta file loaded at the start

ScriptValue LoadFile(const std::string& file); // loads each file only once
ScriptValue LoadString(const std::string& text);
ScriptValue Call(const std::string& func, const ScriptArgs& args = {});
ScriptValue CallFunc(const std::string& table, const std::string& func, const ScriptArgs& args = {});
bool Check(const std::string& func, bool otherwise, const ScriptArgs& args = {});
bool CheckFunc(const std::string& table, const std::string& func, bool otherwise, const ScriptArgs& args = {});

void OnApplicationFocus(bool focus);
void OnApplicationPause(bool pause);

ScriptValue RunGuarded(const std::string& what, const Fn<ScriptValue()>& run); // logs errors, prefixed with `what`
}
