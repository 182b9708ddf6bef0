// Recycling lists whose cells a script fills: the grid's itemTable names its class.
#pragma once
#include "engine/script/script_value.h"
#include "ui/framework/lists/ui_reuse_grid.h"

struct ScriptReuseCellData final : IReuseCellData {
    ScriptReuseCellData(int index, ScriptValue data) : Data(std::move(data)) { Index = index; }
    ScriptValue Data; // scripts see it, and Index
};

class ScriptReuseScrollViewCell : public UIReuseScrollViewCell {
public:
    void UpdateData(Ref<IReuseCellData>) override {}
};
