/*
 * Connects a script's table to a scene object. Initialize stores the table, fills it with the
 * object, its children and its button handlers, and then calls Awake. Later hooks look up their
 * function in the same table by name and run it guarded, so an error in a script is logged and
 * doesn't stop the game. Update and FixedUpdate run in helper components, which are added only for
 * tables that have these functions.
 */
#include "ui/framework/script/script_component.h"
#include "engine/object/component_type.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/script/script_util.h"
#include "ui/framework/widget_base.h"

COMPONENT(ScriptComponentBase, Component)
COMPONENT(ScriptComponent, ScriptComponentBase, (), (OnNavigateBack))
COMPONENT(ScriptUpdateComponent, ScriptComponentBase)
COMPONENT(ScriptFixedUpdateComponent, ScriptComponentBase)

void ScriptComponentBase::Initialize(const ScriptValue& table, const std::string& name) {
    Table = table;
    Name = name;
}

ScriptValue ScriptComponentBase::Call(const std::string& func, const ScriptArgs& args) {
    // A component that hasn't been initialized has no table yet, so its hooks do nothing.
    if (!Table.IsTable()) return {};
    return ScriptManager::RunGuarded("ScriptComponent.Call is error func:" + func + "  ", [&] {
        auto f = Table.Get(func);
        return f.IsNull() ? ScriptValue() : f.Call(args);
    });
}

void ScriptUpdateComponent::Update() {
    ScriptComponentBase::Update();
    Call(StringUpdate);
}

void ScriptFixedUpdateComponent::FixedUpdate() {
    ScriptComponentBase::FixedUpdate();
    Call(StringFixedUpdate);
}

void ScriptComponent::Initialize(const ScriptValue& table, const std::string& name) {
    // Must come first, because the binding functions and Call read the stored Table.
    ScriptComponentBase::Initialize(table, name);
    // The first script on a widget's object becomes the widget's script; later ones leave it
    // alone.
    if (auto widget = Get<WidgetBase>(); widget && !widget->scriptComponent) widget->scriptComponent = this;
    if (table.Get(ScriptUpdateComponent::StringUpdate).IsFunction())
        GetOrAdd<ScriptUpdateComponent>()->Initialize(table, name);
    if (table.Get(ScriptFixedUpdateComponent::StringFixedUpdate).IsFunction())
        GetOrAdd<ScriptFixedUpdateComponent>()->Initialize(table, name);
    // Set before the bindings and Awake, so that the script's code can already use them.
    table.Set("gameObject", object);
    table.Set("transform", object);
    table.Set("com", Ptr(this));
    if (table.Get("Objects").IsTable()) BindObjects();
    if (table.Get("Buttons").IsTable()) BindButtons();
    Call("Awake");
}

// An entry without a Path means the object itself.
static Ptr<SceneObject> ChildNamedIn(const ScriptValue& entry, Ptr<SceneObject> under) {
    auto path = entry.Get("Path");
    return path.IsNull() ? under : under->Find(path.Text());
}

void ScriptComponent::BindObjects() {
    for (auto& [key, entry] : Table.Get("Objects").Entries()) {
        ScriptValue found = ChildNamedIn(entry, object), type = entry.Get("Component");
        // The same as found:Get(type) in a script, hence found is also the first argument. A child
        // that wasn't found stays null in the table.
        if (!found.IsNull() && !type.IsNull()) found = found.Get("Get").Call({found, type});
        Table.Set(key, found);
    }
}

void ScriptComponent::BindButtons() {
    // Click is the name of a function in the table. The true removes handlers that the button had
    // before.
    for (auto& [number, entry] : Table.Get("Buttons").Entries())
        ScriptUtil::RegisterOnClick(ChildNamedIn(entry, object), Table.Get(entry.Get("Click")), true);
}

void ScriptComponentExtension::CallScript(Ptr<SceneObject> object, const std::string& func, const ScriptArgs& args) {
    if (!object) return;
    for (auto& script : object->GetAll<ScriptComponent>()) script->Call(func, args);
}
