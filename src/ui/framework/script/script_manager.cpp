/*
 * Keeps one script interpreter per game and passes the game's calls to it. Initialize creates the
 * interpreter, defines the globals, runs Main.kiv and calls its Start. Files, strings and calls
 * then run through RunGuarded, which turns exceptions into log entries and a null result. While
 * there is no interpreter, loads and calls return null at once. SetEntryMetaText must come before
 * Initialize to reach the scripts, because the text is copied into a global there.
 */
#include "ui/framework/script/script_manager.h"
#include "core/assets/asset_bundle_loader.h"
#include "core/config/game_config.h"
#include "core/resources/resource_helper.h"
#include "engine/object/scene.h"
#include "foundation/files/table_reader.h"
#include "foundation/log/log_channels.h"
#include "foundation/log/logger.h"
#include "ui/framework/script/script_bindings.h"
#include "ui/framework/script/script_scene_object.h"
#include "ui/framework/script/script_util.h"
#include <algorithm>
#include <set>

namespace {
// Reset clears the interpreter and the loaded files, but keeps entryInfoText and the receiver for
// the next Initialize.
struct ScriptHost final : Obj {
    Ref<ScriptInterpreter> script; // null unless initialized
    std::set<std::string> loadedFiles;
    std::string entryInfoText;
    Ptr<SceneObject> receiver; // holds the ScriptSceneObject
};

PerGame<ScriptHost> host;
}

ScriptValue ScriptManager::RunGuarded(const std::string& what, const Fn<ScriptValue()>& run) {
    try {
        return run();
    } catch (const ScriptError& e) {
        // A script error also has the script's stack, which goes between the prefix and the
        // message.
        logger::error(what + e.stack + e.what());
    } catch (const std::exception& e) {
        logger::error(what + e.what());
    }
    return {};
}

// ---- what scripts can use
static std::string LineOf(const ScriptArgs& args) {
    auto at = host->script->Where();
    std::string line = at.chunk + ":" + std::to_string(at.line) + " : ";
    for (auto& a : args) line += a.Text() + "  ";
    return line;
}

static void RegisterGlobals(ScriptInterpreter& script) {
    // Scripts can call print, but it does nothing; their output goes through log.
    script.SetGlobal("print", ScriptFunction([](const ScriptArgs&) { return ScriptValue(); }));
    script.SetGlobal("log", ScriptFunction([](const ScriptArgs& args) {
        LCon::Log(LineOf(args));
        return ScriptValue();
    }));
    script.SetGlobal("loadFile", ScriptFunction([](const ScriptArgs& args) {
        return args.empty() ? ScriptValue() : ScriptManager::LoadFile(args[0].Text());
    }));
    // Null instead of an empty text, so that scripts can test whether there is one.
    script.SetGlobal("EntryInfoText", host->entryInfoText.empty() ? ScriptValue() : host->entryInfoText);
    ScriptClassManager::Initialize(script);
    ScriptUtil::Initialize(script);
    ScriptTypeFactory::Initialize(script);
}

// ---- start and end
void ScriptManager::Initialize() {
    // A second call changes nothing; to start the scripts afresh, call Reset first.
    if (host->script) return;
    // The receiver outlives Reset and scene loads, so it is created only if it doesn't exist yet.
    if (!host->receiver) {
        host->receiver = SceneObject::Create("__ScriptObject");
        host->receiver->Add<ScriptSceneObject>();
        Scene::KeepThroughLoads(host->receiver);
    }
    try {
        host->loadedFiles.clear();
        // Stored in the host before the globals are registered, since functions such as log and
        // loadFile find the interpreter there.
        host->script = New<ScriptInterpreter>();
        RegisterGlobals(*host->script);
    } catch (const std::exception& e) {
        // Without this, IsInitialize would report true for an interpreter with only some of its
        // globals, and the next Initialize would return early.
        host->script = nullptr;
        LCon::LogError("初始化脚本系统失败 : " + std::string(e.what()));
        throw;
    }
    // Outside the try block: an error in Main.kiv is logged by LoadFile and doesn't make
    // Initialize throw.
    LoadFile("Main.kiv");
    Call("Start");
}

void ScriptManager::Reset() {
    host->script = nullptr;
    host->loadedFiles.clear();
}

bool ScriptManager::IsInitialize() { return bool(host->script); }

Ref<ScriptInterpreter> ScriptManager::GetScript() { return host->script; }

void ScriptManager::SetEntryMetaText(std::string text) { host->entryInfoText = std::move(text); }

// ---- files
static std::string ReadScript(const std::string& path) {
    // LoadFile calls this inside RunGuarded, so a path such as "../Other.kiv" ends as a log entry
    // and a null result.
    if (path.find("..") != path.npos) throw std::runtime_error("the path leads out of the scripts' folder");
    // Without asset bundles the path is used as it is; in a bundle the same file has ".bytes"
    // added to its name.
    if (!GameConfig::Build->UseAssetBundle()) return EngineBinaryResourceInApp(path);
    auto loader = ResourceHelper::GetAssetBundleLoader();
    std::string name = path + ".bytes";
    // Only logs that the file is an external one; the reader below is used in both cases.
    if (std::ranges::count(loader->BlueprintsExternals, name)) LCon::Log("KivScript 使用外部文件 : " + name);
    return loader->GetBlueprintsReader()("Blueprints/" + name);
}

ScriptValue ScriptManager::LoadFile(const std::string& file) {
    std::string path = "KivScript/" + file;
    // The path is marked as loaded before the file runs. So two files that load each other don't
    // go round in circles, and a file that failed isn't tried again until the scripts are
    // restarted.
    if (!host->script || !host->loadedFiles.insert(path).second) return {};
    LCon::Log("LoadScript : " + path);
    return RunGuarded("LoadFile [" + file + "] is error : ", [&] { return host->script->Run(ReadScript(path), file); });
}

ScriptValue ScriptManager::LoadString(const std::string& text) {
    if (!host->script || text.empty()) return {};
    return RunGuarded("LoadString [" + text + "] is error : ", [&] { return host->script->Run(text, "text"); });
}

// ---- calls
ScriptValue ScriptManager::Call(const std::string& func, const ScriptArgs& args) {
    if (!host->script) return {};
    return RunGuarded("CallFunction [" + func + "] is error stack : ", [&] {
        auto f = host->script->Global(func);
        // A missing function is normal here and isn't logged, unlike in CallFunc, which warns
        // about a missing table or function.
        return f.IsNull() ? ScriptValue() : f.Call(args);
    });
}

ScriptValue ScriptManager::CallFunc(const std::string& table, const std::string& func, const ScriptArgs& args) {
    if (!host->script) return {};
    return RunGuarded("CallFunction [" + table + ":" + func + "] is error stack : ", [&]() -> ScriptValue {
        auto t = host->script->Global(table);
        if (!t.IsTable()) {
            LCon::LogWarning("CallFunc can't found table : " + table);
            return {};
        }
        if (auto f = t.Get(func); f.IsFunction()) return f.Call(args);
        LCon::LogWarning("CallFunc can't found table function : " + table + "." + func);
        return {};
    });
}

// `otherwise` stands in for any null result: no scripts, no such function, an error, or a function
// that returned null. With otherwise = true, only a function that returns a false value gives
// false.
bool ScriptManager::Check(const std::string& func, bool otherwise, const ScriptArgs& args) {
    auto result = Call(func, args);
    return result.IsNull() ? otherwise : result.IsTruthy();
}

bool ScriptManager::CheckFunc(
    const std::string& table, const std::string& func, bool otherwise, const ScriptArgs& args) {
    auto result = CallFunc(table, func, args);
    return result.IsNull() ? otherwise : result.IsTruthy();
}

void ScriptManager::OnApplicationFocus(bool focus) { Call("OnApplicationFocus", {focus}); }

void ScriptManager::OnApplicationPause(bool pause) { Call("OnApplicationPause", {pause}); }
