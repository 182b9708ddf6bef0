/*
 * Fills the interpreter's global names before scripts run, and converts a vector for callbacks.
 * The values are copied into plain tables once, so scripts see them as they were at that time.
 */
#include "ui/framework/script/script_bindings.h"
#include "core/config/game_config.h"
#include "engine/device/device_info.h"
#include "ui/framework/script/script_manager.h"

void ScriptClassManager::Initialize(ScriptInterpreter& script) {
    auto application = script.NewTable(), system = script.NewTable();
    application.Set("version", GameConfig::GetVersionString());
    application.Set("identifier", GameConfig::GetBundleID());
    system.Set("deviceModel", ThisDevice->model);
    system.Set("operatingSystem", ThisDevice->operatingSystem);
    system.Set("systemMemorySize", ThisDevice->memory);
    system.Set("processorCount", ThisDevice->processors);
    script.SetGlobal("Application", application);
    script.SetGlobal("SystemInfo", system);
}

void ScriptTypeFactory::Initialize(ScriptInterpreter& script) {
    // Each global holds its own name as a string, so a script can write BoxCollider without
    // quotes.
    for (const char* type : {"BoxCollider", "TouchBox", "RigidBody", "FlatBody"}) script.SetGlobal(type, type);
}

// Needs an initialized ScriptManager, whose interpreter creates the table.
ScriptValue ScriptDelegateFactory::Argument(Vec2 value) {
    auto table = ScriptManager::GetScript()->NewTable();
    table.Set("x", value.x);
    table.Set("y", value.y);
    return table;
}
