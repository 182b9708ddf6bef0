#include "foundation/log/not_built.h"
#include "state/data_manager.h"
#include "ui/framework/not_open_yet.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "ui/states/views/shop_states.h"
#include "world/effects/select_vfx.h"
#include "world/interiors/shop_display.h"

// A stand in a shop: shows its furniture in a room, or lets the player try its clothes on.
class DisplayActionSelect final : public TargetActionBaseWithNew<DisplayActionSelect> {
public:
    DisplayActionSelect() : TargetActionBaseWithNew(ActionButtonID::DisplaySelect) {}

    void Run() override {
        SceneHelper::SelectVFX::Play(Context()->target(), /*multiSelect=*/false);
        auto display = Context()->target()->Get<ShopDisplay>();
        if (!display) return;
        if (DataManager::Instance().IsInMyTown() && display->BuyerId() != 0)
            NotBuilt("SendShopItemRewardCollect"); // TODO shops: send it for this stand, and forget its buyer at once
        else if (display->storageType == StorageType::Equipment)
            NotOpenYet::Refuses("TryOn Widget"); // TODO looks: walk to within 1 of the stand, then UIStateTryOn
        else if (display->storageType == StorageType::Furniture && CanOpen("DisplayFurniture Widget"))
            UIManager::Instance().ChangeState(New<UIStateDisplayFurniture>(display));
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Display) SetActionRunAsDefault();
    }

private:
    static bool CanOpen(const std::string& screen) {
        return !WidgetManager::Instance().IsActive(screen) && !NotOpenYet::Refuses(screen);
    }
};
TARGET_ACTION(DisplayActionSelect, 58)
