#pragma once
#include "features/wardrobe/cloth_bags.h"
#include "features/wardrobe/cloth_drags.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows the closet in the house and the player's bags side by side. Clothes are dragged from one to the other, one
// piece at a time.
class ClosetCabinetWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Closet Cabinet Widget";

    void ChangeTab(int tab);
    void ResetLayout();
    void OnTabChanged();
    void OnClickBagItem(int32_t equipmentRef);     // moves it to the closet
    void OnClickCabinetItem(int32_t equipmentRef); // moves it to the bag
    void OnClickClose() override;
    Ptr<SceneObject> FindClosetSlot(int32_t equipmentRef) const; // the cell on the closet's current tab, or null
    bool IsExistClothBag(int32_t equipmentRef) const;            // whether any of the bags contains it

    // While a piece is dragged over the other side, that side shows where it would be.
    void ShowPossibleCabinet(int64_t equipmentRef);
    void ShowPossibleClothBag(int64_t equipmentRef);
    void HidePossibleCabinet() { SetDropPreview(possibleInCabinet, 0); }
    void HidePossibleClothBag() { SetDropPreview(possibleInBag, 0); }

protected:
    void OnUpdateView() override { OnTabChanged(); }

private:
    ClothBags::Type BagType() const { return ClothBags::TypeOfTab(curTabIndex); }
    void SetDropPreview(int32_t& side, int32_t equipmentRef);

    Child<TabBar> tabs{"Child/Tab"};
    Child<ScrollGrid> cabinetList{"Child/FG"};
    Child<ScrollGrid> bagList{"Child/BagFrame"};
    Child<ClothBagView> bag{"Child/Bag"};
    Child<SpriteView> arrowToCabinet{"Child/ToCabinet"};
    Child<SpriteView> arrowToBag{"Child/ToBag"};
    int curTabIndex = 0;
    int32_t possibleInCabinet = 0, possibleInBag = 0; // IDs of Equipment rows; 0: nothing is dragged there
};

// A cell in the bag.
class AvatarClothSlot final : public ClothSlot {
public:
    void DragEnd(DragDropClothSlot::Drop drop);
};

// A cell in the closet.
class AvatarCabinetSlot final : public ClothSlot {
public:
    void DragEnd(DragDropClothSlot::Drop drop);
    void OnPressItemSlot(); // shows a tooltip until the piece is released
    void OnReleaseItemSlot();
};
