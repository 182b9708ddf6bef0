// The categories for filtering lists of clothes, furniture or decorations. 0 means all.
#pragma once
#include "ui/framework/items/t_item.h"

class DropDown;

void SetCategoryOptions(DropDown& filter, TItemType kind);
// Returns the item's category: the number of its option in the filter. Some items have a category without an option: 0,
// or 7 for a name plate. They are only listed when the filter is set to all items.
int CategoryOf(TItem item);
