// A component whose behaviour is defined by a script's table. The table can contain:
//   Objects = { title = { Path = "Child/Title", Component = "TextLabel" }, badge = { Path = "Child/New" } }
//   Buttons = { { Path = "Child/Go", Click = "OnClickGo" } }
//   Awake  Update  FixedUpdate  OnNavigateBack      functions without arguments, called like a component's hooks
// In the table, `gameObject` and `transform` are its object, and `com` is this component. With the Objects above,
// `title` is the label and `badge` is the child object.
#pragma once
#include "engine/object/component.h"
#include "engine/script/script_value.h"

class ScriptComponentBase : public Component {
public:
    std::string Name;
    ScriptValue Table;

    virtual void Initialize(const ScriptValue& table, const std::string& name);
    ScriptValue Call(const std::string& func, const ScriptArgs& args = {}); // null if the table has no such function
};

class ScriptComponent : public ScriptComponentBase {
public:
    void Initialize(const ScriptValue& table, const std::string& name = "") override; // throws if the table is invalid
    void OnNavigateBack() { Call("OnNavigateBack"); }

private:
    void BindObjects();
    void BindButtons();
};

// ScriptComponent adds the next two components if its table has an Update or FixedUpdate function. An object has at
// most one of each.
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
// Calls `func` in all scripts of the object.
void CallScript(Ptr<SceneObject> object, const std::string& func, const ScriptArgs& args = {});
}
