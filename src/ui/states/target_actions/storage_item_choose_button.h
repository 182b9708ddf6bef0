#pragma once
#include "ui/framework/items/price_view.h"
#include "ui/states/target_actions/action_button_base.h"

// Offers an item for an action, such as a seed, feed or a float, and shows how many the player has. The player pulls
// the button down out of its row and drags it onto objects in the town; a sideways swipe only scrolls the row. The code
// that creates the button must set `action` first.
class StorageItemChooseButton final : public ActionButtonBase {
public:
    static constexpr char Id[] = "Storage Item Choose Button";
    // Counts the goods in the barn if `stuffType` is Barn, otherwise those in the silo.
    static int32_t StoredCount(int32_t stuffRefID, Blueprint::StuffType stuffType);

    Ptr<SceneObject> target; // the plot that a seed is offered for; null for other items
    int32_t stuffRefId = 0;  // 0: none

    void SetupStuffItem(Ref<Blueprint::Stuff> stuffRef); // shows the item's icon, and how many the player has
    void SetupQty1(Ref<Blueprint::Stuff> stuffRef, int32_t qty);
    // Shows the count minus what the current work uses up.
    void UpdateQty1InProgress(int32_t stuffRefID, Blueprint::StuffType stuffType);
    void UpdatePriceView(const std::string& textureName, int32_t coinValue); // shows a price instead of the count

    void CopyActionOf(Ptr<SceneObject> source) override;
    void OnClick();
    void OnDrag(Vec2);
    void OnStorageItemPress();
    void OnStorageItemRelease();

protected:
    void ShowState() override;

private:
    void ShowIcon(const std::string& textureName, bool withPrice);
    void UpdateQty1Value(int32_t qty);

    Child<SceneObject> qty1{"Qty"}, price{"Price"};
    Child<TextLabel> mine{"Qty/Mine"};
    Child<PriceView> coins{"Price/Coin"};
};
