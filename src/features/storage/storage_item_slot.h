#pragma once
#include "engine/ui/element.h"
#include "state/avatar/storage_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/lists/ui_reuse_grid.h"

// One kind of item in a list of stored items.
struct StorageCellData final : IReuseCellData {
    StorageCellData(::StorageType storageType, int refID, int totalCount)
        : StorageType(storageType), RefID(refID), TotalCount(totalCount) {}
    TItem Item() const;

    ::StorageType StorageType;
    int RefID;
    int TotalCount;
    int UsedCount = 0;        // the selected count
    bool PackageMode = false; // the list is for a parcel to the town's owner
    bool IsChosen = false;    // selected for that parcel
    bool IsLock = false;      // the item can't be sent
    bool IsExchange = false;  // there are enough of these pieces to exchange them; set by the slot
    Action<Ref<StorageCellData>> OnClick;
};

// Shows one kind of stored item. Pressing it shows its tooltip. Pieces show their tooltips when they are tapped, with a
// button for exchanging them.
class StorageItemSlot final : public UIReuseScrollViewCell {
public:
    static void HideTooltip();

    void UpdateData(Ref<IReuseCellData> cellData) override;
    void UpdateView();
    void OnPressItemSlot();
    void OnDragOutItemSlot() { HideTooltip(); }
    void OnClickItemSlot();

private:
    bool IsPiece() const;
    void UpdateLevel();
    void UpdateLevelLimit();
    void ShowCount();

    Child<SceneObject> view{"Child"}, dim{"Child/Dim"}, level{"Child/Level"};
    Child<SpriteView> background{"Child/BG"};
    Child<TextureView> icon{"Child/Icon"};
    Child<TextLabel> name{"Child/Name"}, count{"Child/Count"}, limitLevel{"Child/Dim/LimitLevel"};
    Child<TextLabel> levelValue{"Child/Level/Value"};
    Ref<StorageCellData> data;
    bool isEnableTouch = true;
};
