// Functions that let scripts add behaviour to scene objects. In scripts, a component can be used in place of its
// object:
//   ScriptUtil.AddComponent(object, "RoadSign")     ScriptUtil.RegisterOnClick(object, function() ... end, true)
#pragma once
#include "engine/object/scene_object.h"
#include "engine/script/script_interpreter.h"

namespace ScriptUtil {
// Adds a script to the object: a table, or the global table with that name. Returns the table, or null if there
// is none.
ScriptValue AddComponent(Ptr<SceneObject> object, const ScriptValue& tableOrName, const std::string& name = "");
ScriptValue GetComponent(Ptr<SceneObject> object); // the table of the object's script; null: it has none
ScriptValue GetComponent(Ptr<SceneObject> object, const std::string& name);
void DelComponent(Ptr<SceneObject> object); // removes only the object's first script
void DelComponent(Ptr<SceneObject> object, const std::string& name);
void RegisterOnClick(Ptr<SceneObject> object, const ScriptValue& func, bool clear); // clear: replaces other handlers
ScriptValue CloneTable(const ScriptValue& table);

void Initialize(ScriptInterpreter& script); // defines the scripts' table ScriptUtil
}
