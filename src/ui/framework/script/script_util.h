// How scripts give behaviour to scene objects. In scripts, objects may also be components on them:
//   ScriptUtil.AddComponent(object, "RoadSign")     ScriptUtil.RegisterOnClick(object, function() ... end, true)
#pragma once
#include "engine/object/scene_object.h"
#include "engine/script/script_interpreter.h"

namespace ScriptUtil {
// Gives it the behaviour of a table, or of the global table with that name. Gives the table; nothing when there is none.
ScriptValue AddComponent(Ptr<SceneObject> object, const ScriptValue& tableOrName, const std::string& name = "");
ScriptValue GetComponent(Ptr<SceneObject> object); // its table; nothing when there is none
ScriptValue GetComponent(Ptr<SceneObject> object, const std::string& name);
void DelComponent(Ptr<SceneObject> object); // the first
void DelComponent(Ptr<SceneObject> object, const std::string& name);
void RegisterOnClick(Ptr<SceneObject> object, const ScriptValue& func, bool clear); // clear: in place of all others
ScriptValue CloneTable(const ScriptValue& table);

void Initialize(ScriptInterpreter& script); // gives all this to scripts
}
