// For recycling lists whose cells are filled by a script. The grid's itemTable is that script's class.
#pragma once
#include "engine/script/script_value.h"
#include "ui/framework/lists/ui_reuse_grid.h"

struct ScriptReuseCellData final : IReuseCellData {
    ScriptReuseCellData(int index, ScriptValue data) : Data(std::move(data)) { Index = index; }
    ScriptValue Data; // visible to scripts, like Index
};

class ScriptReuseScrollViewCell : public UIReuseScrollViewCell {
public:
    void UpdateData(Ref<IReuseCellData>) override {}
};
