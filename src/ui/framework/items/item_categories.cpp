/*
 * Gives filter lists and items the same category numbers. SetCategoryOptions builds a drop-down
 * whose option 0 is "all" and whose categories start at 1, and CategoryOf reads an item's table
 * row and converts it to that numbering. Both treat whatever is neither equipment nor furniture as
 * an artifact.
 */
#include "ui/framework/items/item_categories.h"
#include "core/locale/string_util.h"
#include "protocol/artifact.h"
#include "protocol/avatar.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/tables/category_tabs.h"
#include "ui/framework/buttons/drop_down.h"

namespace {
struct Categories {
    const char* textPrefix;
    int count; // not counting the option "all"
    std::string (*iconOf)(int category);
};

Categories CategoriesOf(TItemType kind) {
    if (kind == TItemType::Equipment) return {"AllCategory_Cloth_", 3, DataHelper::ConvertNumToClothIconName};
    if (kind == TItemType::Furniture) return {"AllCategory_Furniture_", 6, DataHelper::ConvertNumToFurnitureIconName};
    return {"AllCategory_Artifact_", 6, DataHelper::ConvertNumToArtifactIconName};
}
}

void SetCategoryOptions(DropDown& filter, TItemType kind) {
    auto categories = CategoriesOf(kind);
    std::string prefix = categories.textPrefix;
    std::vector texts{StringUtil::GetUIString(prefix + "Title")};
    // This entry belongs to option 0 and keeps the icons aligned with the texts.
    std::vector<std::string> icons{""};
    for (int n = 1; n <= categories.count; ++n) {
        // The text keys count from 0 but the categories from 1: category 1 of clothes takes its
        // text from "AllCategory_Cloth_0" and its icon from iconOf(1).
        texts.push_back(StringUtil::GetUIString(prefix + std::to_string(n - 1)));
        icons.push_back(categories.iconOf(n));
    }
    filter.SetOptions(texts);
    filter.SetIcons(icons);
}

int CategoryOf(TItem item) {
    using namespace DataHelper;
    if (item.type == TItemType::Equipment)
        return ConvertClothSocketToNum(OrNew(Row<Blueprint::Equipment>(item.itemRef))->Socket);
    if (item.type == TItemType::Furniture)
        return ConvertFurnitureTypeToNum(OrNew(Row<Blueprint::Furniture>(item.itemRef))->Fillter);
    return ConvertArtifactTypeToNum(OrNew(Row<Blueprint::Artifact>(item.itemRef))->Type);
}
