// Behaviour that is a script's table. The table may have:
//   Objects = { title = { Path = "Child/Title", Component = "TextLabel" }, badge = { Path = "Child/New" } }    fills self.title
//   Buttons = { { Path = "Child/Go", Click = "OnClickGo" } }
//   Awake  Update  FixedUpdate  OnNavigateBack      functions without arguments, called as a component's hooks
// It finds its object as `gameObject` and `transform`, and this component as `com`.
#pragma once
#include "engine/object/component.h"
#include "engine/script/script_value.h"

class ScriptComponentBase : public Component {
public:
    std::string Name;
    ScriptValue Table;

    virtual void Initialize(const ScriptValue& table, const std::string& name);
    ScriptValue Call(const std::string& func, const ScriptArgs& args = {}); // nothing when the table has none
};

class ScriptComponent : public ScriptComponentBase {
public:
    void Initialize(const ScriptValue& table, const std::string& name = "") override; // throws when the table is wrong
    void OnNavigateBack() { Call("OnNavigateBack"); }

private:
    void BindObjects();
    void BindButtons();
};

// These two stand only beside tables that have such a function; one of each on an object.
class ScriptUpdateComponent : public ScriptComponentBase {
public:
    static constexpr char StringUpdate[] = "Update";
    void Update() override;
};

class ScriptFixedUpdateComponent : public ScriptComponentBase {
public:
    static constexpr char StringFixedUpdate[] = "FixedUpdate";
    void FixedUpdate() override;
};

namespace ScriptComponentExtension {
void CallScript(Ptr<SceneObject> object, const std::string& func, const ScriptArgs& args = {}); // of all scripts on it
}
