#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item.h"

// The ids of all that the player has ever owned of clothes, furniture or artifacts.
List<int32_t> RecordOfKind(TItemType kind);
bool IsRecorded(TItem piece);

// One piece of a collection, beside a TItemView. It is grey until it is recorded.
class CollectedPiece final : public Component {
public:
    void Show(TItem piece);
    void ShowTooltip();
    void HideTooltip();
};
