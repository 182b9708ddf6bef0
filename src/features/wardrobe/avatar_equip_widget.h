#pragma once
#include "features/wardrobe/cloth_bags.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// The wardrobe: dresses the avatar from the player's bags. UIStateMyCostume shows it.
class AvatarEquipWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Avatar Equip Widget";

    void ResetLayout();
    void OnTabChanged();
    void OnClickItemSlot(int32_t equipmentRef); // 0: takes off what is worn of the open tab's kind
    void OnClickClose() override;

protected:
    void OnStart() override;
    void OnUpdateView() override { OnTabChanged(); }

private:
    ClothBags::Type BagType() const { return ClothBags::TypeOfTab(tabs->Current()); }
    void PutOn(int32_t equipmentRef);
    void TakeOffEquipment();
    Routine TutorialTalk();

    Child<TabBar> tabs{"Child/Tab"};
    Child<ScrollGrid> list{"Child/Slots"};
    Child<ClothBagView> bag{"Child/Bag"};
};

class AvatarEquipSlot final : public ClothSlot {
public:
    void OnClickSlot() { object->GetInParents<AvatarEquipWidget>()->OnClickItemSlot(ItemRef()); }
};
