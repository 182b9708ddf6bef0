// The smallest example of a list's two classes: a data item, and a cell that shows it.
#pragma once
#include "engine/ui/element.h"
#include "ui/framework/lists/ui_reuse_grid.h"

struct ItemCellData final : IReuseCellData {
    explicit ItemCellData(std::string imgName = "") : ImgName(std::move(imgName)) {}
    std::string ImgName, Value;
};

class TestCell final : public UIReuseScrollViewCell {
public:
    Ptr<TextLabel> label;
    void UpdateData(Ref<IReuseCellData> cellData) override;
};
