// Shared by the screens for furniture sets and clothing sets.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "state/lockable_base.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

struct CollectibleSet {
    static std::vector<CollectibleSet> AllOf(TItemType kind); // Equipment or Furniture, in the order of its table

    int32_t id = 0;
    std::string name;
    TItems pieces;
    int rewardCrystal = 0;
    bool isRewarded = false;

    int ExistItemCount() const; // how many of the pieces the player has ever owned
};

class SetCollectionWidget : public PopupBaseType1 {
public:
    void UpdateList();
    void OnClickSort();
    virtual Ref<NetMessageContext> RequestReward(int32_t setRef) const = 0;
    virtual void ShowPreview(int32_t /*setRef*/) const {} // called by the preview button, if the rows have one

protected:
    virtual TItemType Kind() const = 0; // the type of the items in the sets
    void OnUpdateView() override { UpdateList(); }
    void OnEndShrink() override;

private:
    Child<ScrollGrid> list{"Child/Slots"};
    Child<TextLabel> labelSort{"Child/Sort/Label"};
    bool isSort = false; // sorted by how many pieces the player has ever owned; otherwise in the table's order
};

// A set in the list, with its pieces and its reward.
class SetCollectionSlot final : public Component {
public:
    void UpdateData(const CollectibleSet& set);
    void OnClickReward();
    void OnClickPreview() { object->GetInParents<SetCollectionWidget>()->ShowPreview(setRef); }

private:
    void UpdateRewardBtn(const CollectibleSet& set);

    Child<TextLabel> title{"Title"};
    Child<TextLabel> count{"Count"};
    Child<TItemGrid> pieces{"Pieces"};
    Child<SceneObject> rewardComplete{"Reward/Complete"};
    Child<PriceView> rewardOn{"Reward/On"};
    Child<PriceView> rewardOff{"Reward/Off/Amount"};
    const Ref<LockableBase> request = New<LockableBase>(); // one lock per row: several rewards can be collected at once
    int32_t setRef = 0;
};
