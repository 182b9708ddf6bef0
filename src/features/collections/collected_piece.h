#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item.h"

// Returns the IDs of all clothes, furniture or artifacts that the player has ever owned.
List<int32_t> RecordedIDs(TItemType kind);
bool IsRecorded(TItem piece);

// One item of a collection, on the same object as a TItemView. It is grey if the player has never owned it.
class CollectedPiece final : public Component {
public:
    void Show(TItem piece);
    void ShowTooltip();
    void HideTooltip();
};
