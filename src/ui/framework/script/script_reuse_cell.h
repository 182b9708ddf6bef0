// For recycling lists whose cells are filled by a script. The grid's itemTable is that script's class.
#pragma once
#include "engine/script/script_value.h"
#include "ui/framework/lists/ui_reuse_grid.h"

struct ScriptReuseCellData final : IReuseCellData {
    ScriptReuseCellData(int index, ScriptValue data) : Data(std::move(data)) { Index = index; }
    ScriptValue Data; // the item that the cell shows; scripts can also read and replace it
};

class ScriptReuseScrollViewCell : public UIReuseScrollViewCell {
public:
    void UpdateData(Ref<IReuseCellData>) override {}
};
