/*
 * Sorts the goods of a departing transport into two lists, depending on whether a helper's id
 * comes with them.
 */
#include "requests/orders/cargo.h"
#include "protocol/factory.h"

namespace NetworkHelper {
Cargo Cargo::Empty() { return {New<List<Ref<Orvo::MaterialItem>>>(), New<List<Ref<Orvo::MaterialItem>>>()}; }

void Cargo::Load(int32_t itemRef, int16_t count, int64_t helper) {
    auto item = New<Orvo::MaterialItem>();
    item->ItemRef = itemRef;
    item->Count = count;
    (helper ? helped : supplied).push_back(item);
}
}
