#pragma once
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

struct AssetArgs;

// Shows the contents of a mystery box, which already belong to the player. They fly to the HUD when the popup closes.
class RandomBoxRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RandomBox Reward Widget";

    // Opens the popup only if the RandomBoxWidget is open. Otherwise, the player gets the contents without a popup.
    static void Open(Ref<Orvo::RandomBox> opened, Ref<Orvo::RandomBoxRewardCollectAck> response);
    void SetData(Ref<Orvo::RandomBox> opened, Ref<Orvo::RandomBoxRewardCollectAck> response, Ref<AssetArgs> held);

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;
    void OnBeginShrink() override { AcquireRewards(/*flies=*/true); }
    void OnDestroy() override;

private:
    void AcquireRewards(bool flies);

    Child<TWidgetTitle> title{"Child/Title"};
    Child<TItemGrid> rewards{"Child/Rewards"};
    Ref<Orvo::RandomBox> randomBox;
    Ref<Orvo::RandomBoxRewardCollectAck> payload;
    Ref<AssetArgs> gains; // null once they are on their way to the HUD
};
