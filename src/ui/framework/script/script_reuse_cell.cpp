/*
 * Lets scripts use the data of a list's cell as an object with Index and Data.
 */
#include "ui/framework/script/script_reuse_cell.h"
#include "engine/object/component_type.h"

COMPONENT(ScriptReuseScrollViewCell, UIReuseScrollViewCell)

namespace {
struct CellDataView final : ScriptViewOf<Ref<ScriptReuseCellData>> {
    using ScriptViewOf::ScriptViewOf;
    std::string Text() const override { return "item " + std::to_string(seen->Index); }
    ScriptValue Get(const ScriptValue& key) override {
        auto name = key.Text();
        return name == "Index" ? ScriptValue(seen->Index) : name == "Data" ? seen->Data : ScriptValue();
    }
    void Set(const ScriptValue& key, const ScriptValue& value) override {
        // Only Data can be replaced here; other keys, Index among them, go to the base class.
        if (key.Text() != "Data") return ScriptObject::Set(key, value);
        seen->Data = value;
    }
};

// Registers the view at program start. Null means that the object isn't cell data.
const bool seen = AddScriptView([](const Ref<Obj>& object) -> Ref<ScriptObject> {
    auto data = As<ScriptReuseCellData>(object);
    return data ? New<CellDataView>(data) : nullptr;
});
}
