#pragma once
#include "core/game/instance_id.h"
#include "features/wardrobe/cloth_bags.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// The wardrobe: dresses the avatar from the player's bags. UIStateMyCostume shows it.
class AvatarEquipWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Avatar Equip Widget";

    void SetTargetID(InstanceID target); // `target`: the player's avatar; this screen can't dress mannequins
    void ResetLayout();
    void OnTabChanged();
    void OnClickItemSlot(int32_t equipmentRef); // 0: takes off the clothes of the current tab's type
    void OnClickClose() override;

protected:
    void OnStart() override;
    void OnUpdateView() override;

private:
    ClothBags::Type BagType() const { return ClothBags::TypeOfTab(tabs->Current()); }
    bool IsForMannequin() const { return equipTargetID.Type == IdentifierType::Mannequin; }
    void PutOn(int32_t equipmentRef);
    void TakeOffEquipment();
    Routine TutorialTalk();

    InstanceID equipTargetID;
    Child<TWidgetTitle> title{"Child/Title"};
    Child<TabBar> tabs{"Child/Tab"};
    Child<ScrollGrid> list{"Child/Slots"};
    Child<ClothBagView> bag{"Child/Bag"};
};

class AvatarEquipSlot final : public ClothSlot {
public:
    void OnClickSlot() { object->GetInParents<AvatarEquipWidget>()->OnClickItemSlot(ItemRef()); }
};
