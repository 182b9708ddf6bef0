#pragma once
#include "engine/ui/element.h"
#include "state/avatar/storage_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/lists/ui_reuse_grid.h"

// One kind of thing in a list of what is stored.
struct StorageCellData final : IReuseCellData {
    StorageCellData(::StorageType storageType, int refID, int totalCount)
        : StorageType(storageType), RefID(refID), TotalCount(totalCount) {}
    TItem Item() const;

    ::StorageType StorageType;
    int RefID;
    int TotalCount;
    int UsedCount = 0;        // how many are chosen
    bool PackageMode = false; // it is offered for a parcel to the town's owner
    bool IsChosen = false;    // for that parcel
    bool IsLock = false;      // it may not be sent
    bool IsExchange = false;  // a piece of which there are enough to exchange them; the slot says so
    Action<Ref<StorageCellData>> OnClick;
};

// Shows one. Pressing it tells what it is; a piece does so at a tap, and offers its exchange.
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
    void ShowLevel();
    void ShowLevelLimit();
    void ShowCount();

    Child<SceneObject> view{"Child"}, dim{"Child/Dim"}, level{"Child/Level"};
    Child<SpriteView> background{"Child/BG"};
    Child<TextureView> icon{"Child/Icon"};
    Child<TextLabel> name{"Child/Name"}, count{"Child/Count"}, limitLevel{"Child/Dim/LimitLevel"};
    Child<TextLabel> levelValue{"Child/Level/Value"};
    Ref<StorageCellData> data;
    bool isEnableTouch = true;
};
