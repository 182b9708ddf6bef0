/*
 * Adds, finds and removes scripts on scene objects, and connects clicks to script functions. The
 * upper half is for C++ code. The lower half unpacks a script's arguments, calls the same
 * functions and publishes them as the global table ScriptUtil. Scripts are told apart by the name
 * that they were added with.
 */
#include "ui/framework/script/script_util.h"
#include "engine/ui/controls.h"
#include "foundation/log/log_channels.h"
#include "ui/framework/script/script_component.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/script/script_reuse_cell.h"

ScriptValue ScriptUtil::AddComponent(Ptr<SceneObject> object, const ScriptValue& tableOrName, const std::string& name) {
    // A global's name also becomes the script's name, in place of the `name` argument. So
    // AddComponent(object, "RoadSign") can later be found as "RoadSign".
    if (auto global = tableOrName.As<std::string>(); global && ScriptManager::IsInitialize())
        return AddComponent(object, ScriptManager::GetScript()->Global(*global), *global);
    // Also reached by a name when scripts aren't initialized; a string isn't a table, so the
    // result is null.
    if (!object || !tableOrName.IsTable()) return {};
    // Runs the script's Awake before this function returns.
    object->Add<ScriptComponent>()->Initialize(tableOrName, name);
    return tableOrName;
}

ScriptValue ScriptUtil::GetComponent(Ptr<SceneObject> object) {
    auto script = object ? object->Get<ScriptComponent>() : nullptr;
    return script ? script->Table : nullptr;
}

static std::vector<Ptr<ScriptComponent>> Named(Ptr<SceneObject> object, const std::string& name) {
    // An empty name finds nothing, although a table that was added without a name has an empty
    // one.
    if (!object || name.empty()) return {};
    auto scripts = object->GetAll<ScriptComponent>();
    std::erase_if(scripts, [&](auto& script) { return script->Name != name; });
    return scripts;
}

ScriptValue ScriptUtil::GetComponent(Ptr<SceneObject> object, const std::string& name) {
    auto scripts = Named(object, name);
    return scripts.empty() ? ScriptValue() : scripts[0]->Table;
}

void ScriptUtil::DelComponent(Ptr<SceneObject> object) {
    if (auto script = object ? object->Get<ScriptComponent>() : nullptr) Destroy(script);
}

void ScriptUtil::DelComponent(Ptr<SceneObject> object, const std::string& name) {
    // Removes every script with this name, not just the first.
    for (auto& script : Named(object, name)) Destroy(script);
}

void ScriptUtil::RegisterOnClick(Ptr<SceneObject> object, const ScriptValue& func, bool clear) {
    if (!object) return;
    // Handlers that were there before stay, even with `clear`, because this returns before they
    // are removed.
    if (func.IsNull()) return LCon::LogError("注册点击事件错误,回调为空 : " + object->Path());
    auto button = object->Get<PushButton>();
    // An object without a PushButton gets TouchEvents, so anything can be made clickable.
    auto& handlers = button ? button->onClick : object->GetOrAdd<TouchEvents>()->onClick;
    if (clear) handlers = nullptr;
    AddHandler(handlers, func.ToAction<>());
}

// Copies only the top level: a table inside this one is shared with the clone. Needs an
// initialized ScriptManager.
ScriptValue ScriptUtil::CloneTable(const ScriptValue& table) {
    auto clone = ScriptManager::GetScript()->NewTable();
    for (auto& [key, value] : table.Entries()) clone.Set(key, value);
    return clone;
}

// ---- for scripts
static const ScriptValue& Argument(const ScriptArgs& args, size_t i) {
    static const ScriptValue none;
    return i < args.size() ? args[i] : none;
}

// Accepts an object, or a component that stands for its object.
static Ptr<SceneObject> ObjectIn(const ScriptArgs& args) {
    auto& v = Argument(args, 0);
    if (auto object = v.As<Ptr<SceneObject>>()) return *object;
    auto component = v.To<Ptr<Component>>();
    return component ? component->object : nullptr;
}

static std::string NameIn(const ScriptArgs& args, size_t i) { return Argument(args, i).As<std::string>().value_or(""); }

// Fills a list whose cells are drawn by scripts: ScriptUtil.SetItems(grid, { "a", "b" }, RowTable)
static ScriptValue SetItems(const ScriptArgs& args) {
    auto grid = ::As<UIReuseGrid>(Argument(args, 0).To<Ptr<Component>>());
    grid->itemTable = Argument(args, 2);
    grid->ClearItem();
    for (auto& [number, data] : Argument(args, 1).Entries())
        grid->AddItem(New<ScriptReuseCellData>(number.As<int>().value_or(0), data));
    // Once, after all items are in, rather than for each item.
    grid->UpdateAll();
    return {};
}

void ScriptUtil::Initialize(ScriptInterpreter& script) {
    auto table = script.NewTable();
    table.Set("AddComponent", ScriptFunction([](const ScriptArgs& args) {
        return AddComponent(ObjectIn(args), Argument(args, 1), NameIn(args, 2));
    }));
    table.Set("GetComponent", ScriptFunction([](const ScriptArgs& args) {
        // The number of arguments decides, not their values. With a second argument that isn't a
        // string, the name is empty and nothing is found.
        return args.size() < 2 ? GetComponent(ObjectIn(args)) : GetComponent(ObjectIn(args), NameIn(args, 1));
    }));
    table.Set("DelComponent", ScriptFunction([](const ScriptArgs& args) {
        args.size() < 2 ? DelComponent(ObjectIn(args)) : DelComponent(ObjectIn(args), NameIn(args, 1));
        return ScriptValue();
    }));
    table.Set("RegisterOnClick", ScriptFunction([](const ScriptArgs& args) {
        // Without a third argument, the new handler is added to the existing ones.
        RegisterOnClick(ObjectIn(args), Argument(args, 1), Argument(args, 2).IsTruthy());
        return ScriptValue();
    }));
    table.Set("SetItems", ScriptFunction(SetItems));
    script.SetGlobal("ScriptUtil", table);
}
