#pragma once
#include "features/storage/storage_item_slot.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/t_item_view.h"

// Beside the storage's list: the goods that are chosen for a parcel, and how many, which it writes into their cell.
class PackageItemChoice final : public Component {
public:
    void Show(Ref<StorageCellData> cell); // null: it asks for a choice. A fresh one begins with as many as may be sent
    void OnClickPlusPackageItem() { SetCount(chosen->UsedCount + 1); }
    void OnClickMinusPackageItem() { SetCount(chosen->UsedCount - 1); }

private:
    int MostCount() const;
    void SetCount(int wanted);

    Child<SceneObject> description{"Desc"}, item{"Item"};
    Child<TItemView> slot{"Item/Slot"};
    Child<TextLabel> count{"Item/Count"};
    Child<TButtonEnabler> plus{"Item/Plus"}, minus{"Item/Minus"}, select{"Item/Select"};
    Ref<StorageCellData> chosen;
};
