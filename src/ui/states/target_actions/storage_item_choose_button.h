#pragma once
#include "ui/framework/items/price_view.h"
#include "ui/states/target_actions/action_button_base.h"

// Offers goods for an action, with how many the player holds: a seed, a feed, a bait. It is pulled down out of its row,
// which a sideways swipe only scrolls, and dragged onto the things of the town. Its maker sets `action` first.
class StorageItemChooseButton final : public ActionButtonBase {
public:
    static constexpr char Id[] = "Storage Item Choose Button";
    static int32_t HeldCount(int32_t stuffRefID, Blueprint::StuffType stuffType); // in the barn, or else in the silo

    Ptr<SceneObject> target; // to which its row belongs
    int32_t stuffRefId = 0;  // 0: none

    void SetupStuffItem(Ref<Blueprint::Stuff> stuffRef); // with what the player holds
    void SetupQty1(Ref<Blueprint::Stuff> stuffRef, int32_t qty);
    void UpdateQty1InProgress(int32_t stuffRefID, Blueprint::StuffType stuffType); // less what the work under way takes
    void UpdatePriceView(const std::string& textureName, int32_t coinValue);       // in place of the count

    void CopyActionOf(Ptr<SceneObject> source) override;
    void OnClick();
    void OnDrag(Vec2);
    void OnStorageItemPress();
    void OnStorageItemRelease();

protected:
    void ShowState() override;

private:
    void ShowFace(const std::string& textureName, bool withPrice);
    void UpdateQty1Value(int32_t qty);

    Child<SceneObject> qty1{"Qty"}, price{"Price"};
    Child<TextLabel> mine{"Qty/Mine"};
    Child<PriceView> coins{"Price/Coin"};
};
