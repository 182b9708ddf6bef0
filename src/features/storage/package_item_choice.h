#pragma once
#include "features/storage/storage_item_slot.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/t_item_view.h"

// Shows the goods selected for a parcel, beside the storage's list. The player chooses the count, which is saved in the
// cell of the goods.
class PackageItemChoice final : public Component {
public:
    // If `cell` is null, asks the player to select goods. A newly selected cell starts with the highest possible count.
    void Show(Ref<StorageCellData> cell);
    void OnClickPlusPackageItem() { SetCount(chosen->UsedCount + 1); }
    void OnClickMinusPackageItem() { SetCount(chosen->UsedCount - 1); }

private:
    int MaxCount() const;
    void SetCount(int wanted);

    Child<SceneObject> description{"Desc"}, item{"Item"};
    Child<TItemView> slot{"Item/Slot"};
    Child<TextLabel> count{"Item/Count"};
    Child<TButtonEnabler> plus{"Item/Plus"}, minus{"Item/Minus"}, select{"Item/Select"};
    Ref<StorageCellData> chosen;
};
