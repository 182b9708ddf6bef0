// Tutorial for the first craft shop. Its keeper shows the workbench, what a design requires, and where to get designs
// and materials.
#include "features/craft_shop/craft_design_widget.h"
#include "features/craft_shop/craft_shop_widget.h"
#include "features/orders/willow/willow_order_buy_widget.h"
#include "features/settings/faq_widget.h"
#include "features/tutorials/tutorial_base.h"
#include "ui/framework/widget_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/workshop_controllers.h"
#include "world/interiors/interior_manager.h"
#include "world/interiors/workshop_interiors.h"

namespace craft_shop_tutorial {
template<class Screen> bool IsClosed() { return !TutorialBase::IsOpen<Screen>(); }

class TT_CraftShop final : public TriggerTutorial {
    Routine Play() override {
        auto shop = BuildingManager::Instance().FindCraftShop();
        if (!shop) {
            CancelTutorial();
            co_return;
        }
        YIELD(LeadInto(shop->GetSceneObject()));
        HideIndoorWarp();
        YIELD(WaitForSeconds(1));
        YIELD(Say("Hello", /*walksUp=*/true));
        YIELD(WaitForSeconds(1));
        YIELD(GoToWorkbench());
        YIELD(ShowDesigns());
        YIELD(Say("Touch", /*walksUp=*/true));
        YIELD(GoToWorkbench());
        YIELD(Say("HowtogetMaterial"));
        YIELD(ShowOrders());
        YIELD(Say("End", /*walksUp=*/true));
    }

    Routine Say(const std::string& text, bool walksUp = false) {
        return Talk(NpcRefID_Willow, "Craft_tu_" + text, walksUp);
    }

    Ptr<Running> GoToWorkbench() {
        auto room = InteriorManager::Instance().Find<CraftShopInteriorController>();
        return PointInTownUntil(room->GetCraftMaking(), IsOpen<CraftShopWidget>);
    }

    Routine ShowDesigns() {
        for (auto text : {"CraftUI_Expain", "List_Explain", "Material_Expalin", "Design_Explain"}) YIELD(Say(text));
        YIELD(FollowTip(WidgetManager::Instance().Get<CraftShopWidget>()->recipeView, IsOpen<CraftDesignWidget>));
        YIELD(Say("Design_Shop"));
        PointAt(WidgetManager::Instance().Get<CraftDesignWidget>()->closeButton);
        YIELD(WaitUntil(IsClosed<CraftDesignWidget>));
    }

    // If the player already has an order from Willow, the tip leads to the FAQ about her orders instead of her shop.
    Routine ShowOrders() {
        auto isThere = [] { return IsOpen<WillowOrderBuyWidget>() || IsOpen<FAQWidget>(); };
        YIELD(FollowTip(WidgetManager::Instance().Get<CraftShopWidget>()->mat1View, isThere));
        YIELD(Say("WillowQuest"));
        const std::string screen = IsOpen<FAQWidget>() ? FAQWidget::Id : WillowOrderBuyWidget::Id;
        PointAt(WidgetManager::Instance().Find(screen)->Find("Child/Close"));
        YIELD(WaitUntil([screen] { return !IsOpen(screen); }));
    }

    // Leads the player to another screen: they tap the slot, and then the button in its tooltip.
    static Routine FollowTip(Ptr<SceneObject> slot, Condition isThere) {
        auto tip = WidgetManager::Instance().Get<CraftShopWidget>()->tooltipShowMe;
        PointAt(slot);
        YIELD(WaitUntil([tip] { return tip->IsExpanded(); }));
        PointAt(tip->buttonShowMe);
        YIELD(WaitUntil(isThere));
    }
};
TUTORIAL(TT_CraftShop)
}
