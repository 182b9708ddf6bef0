/*
 * Labels a cell with its item's image name and index, such as "sword 3", and ignores other data.
 */
#include "ui/framework/lists/test_cell.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"

COMPONENT(TestCell, UIReuseScrollViewCell, (label))

void TestCell::UpdateData(Ref<IReuseCellData> cellData) {
    if (auto item = As<ItemCellData>(cellData)) label->text = Format("{0} {1}", item->ImgName, item->Index);
}
