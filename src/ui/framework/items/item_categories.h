// The categories for filtering lists of clothes, furniture or decorations. 0 means all.
#pragma once
#include "ui/framework/items/t_item.h"

class DropDown;

void SetCategoryOptions(DropDown& filter, TItemType kind);
// Some items have a category without an option, such as 0, or 7 for a name plate. They only appear while all items are
// listed.
int CategoryOf(TItem item);
