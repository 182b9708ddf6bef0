// The categories of clothes, furniture and decorations, by which lists of them are filtered. 0 stands for all.
#pragma once
#include "ui/framework/items/t_item.h"

class DropDown;

void OfferCategories(DropDown& filter, TItemType kind);
int CategoryOf(TItem item); // one without an option, as 0 or a name plate's 7: it is only listed among all
