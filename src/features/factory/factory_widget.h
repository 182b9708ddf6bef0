#pragma once
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/grid_layout.h"
#include "features/factory/factory_drags.h"
#include "features/factory/factory_recipe_strip.h"
#include "features/factory/factory_skill_bar.h"
#include "features/factory/factory_tooltip_widget.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"
#include <map>
#include <set>

class AssetBasketData;
class FactoryCompleteSlot;
class FactoryData;
class FactoryProductSlot;
class FactoryRecipeSlot;
class NetMessageContext;
struct Touch;

// The screen of one of the player's factories, with its recipes at the top, its finished products in the middle, and
// its queue at the bottom. To make a product, the player drags its recipe down. A finger that sweeps over finished
// products collects them. Each request locks the factory. After each response, the screen is refilled from
// `factoryData`, even if the server has refused the request.
class FactoryWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Factory Widget";
    // The maximum number of slots in the queue, including the one in progress.
    static constexpr int MaxProductCapacity = 6;
    static constexpr int32_t LightningTicketRef = 3002;
    Ref<Template> completeSlot; // the template of a finished product; must have a FactoryCompleteSlot

    // ---- the whole screen, and making products: factory_widget.cpp
    void SetFactoryWidgetData(int64_t factoryId);
    void ChangeFactoryStatus();                                  // refills the screen, if it is expanded
    void SetEfftTargetID(int64_t id) { effectProductId = id; }   // the product's slot will pulse at the next refill
    Ptr<SceneObject> GetButton(int32_t refId) const;             // the recipe's slot; null: it isn't shown
    Ptr<SceneObject> GetSlot(int idx) const;                     // the slot for a waiting product, counted from 0
    Ptr<SceneObject> ProductOrRecipeSlotOf(int32_t goods) const; // the recipe's slot if no such product is finished

    void ShowTooltipView(Ptr<FactoryRecipeSlot> slot);
    void HideTooltipView();
    void UpdateTooltipPos(Ptr<SceneObject> target);
    bool IsRecipeDragging() const { return isRecipeDragging; }
    void OnDragStartFactorySlot();
    void OnDragReleaseFactorySlot();
    void ShowPossibleSlot(int64_t recipeRef); // previews the recipe's product in the next free slot
    void HidePossibleSlot();
    void OnMakeStart(int64_t recipeRef);

    // ---- the queue, and speeding it up: factory_widget_queue.cpp
    void FinishNow();
    void OnClickLightning();
    void OnClickLightningQuick();
    void OnClickGoTicketShop();
    void OnClickExpandSlot();

    // ---- reordering and removing: factory_widget_reorder.cpp
    bool CanReorder() const;                  // whether the factory's skill for reordering is active
    void ChangeProductOrderMode(bool active); // false: leaves the mode and discards the new order
    void OnClickProductOrderModeExit();       // leaves the mode and sends the new order
    void OnDragFactoryProductSlot(int64_t no);
    void OnMoveFactoryProductSlot(DragDropFactoryProductSlot::Move move);
    void OnReleaseFactoryProductSlot(int64_t no);
    void RemoveProductSlot(int64_t no, int32_t itemRef); // asks first, unless the player has disabled the question
    void OnClickRemoveOkay();
    void HideRemoveProductMsg();

protected:
    void OnSetupView() override;
    void OnBeginExpand() override { Refresh(); }
    void OnEndExpand() override;
    void OnBeginShrink() override;
    void OnEndShrink() override;
    void OnUpdateState() override;

private:
    using Products = std::vector<Ref<Orvo::FactoryProduct>>;

    void Refresh();
    // Handles the response to a request sent with the factory locked. If the server refuses because there is no room
    // for the goods, tells the player that `fullStore` is full.
    void HandleResponseTo(
        Ref<NetMessageContext> request, Blueprint::StuffType fullStore = Blueprint::StuffType::Undefined);
    void MakeNextDroppedRecipe();
    static Routine MakeDroppedRecipesWhileClosed(Ref<FactoryData> factory);
    void SendMakeStart(int32_t recipeRef);

    void SetQueue(Products waiting);
    void ResetProductLayout();
    void ShowWorkingInfo();
    void UpdateTimeView();
    void ShowTimeAndPrices();
    Ptr<FactoryProductSlot> SlotInQueue(size_t index) const; // 0: the slot of the product in progress
    bool IsWorking() const; // false: the queue is empty, or its first product is on hold
    bool IsFinishNowFree() const;
    bool HasLightningOrOpenShop(int needed); // `needed`: the number of lightning tickets
    void HandleResponseToSpeedUp(Ref<NetMessageContext> request);

    void CheckProductOrder();
    void RemoveProduct(int64_t no, int32_t itemRef);
    void InterruptReordering(const std::string& alert);

    // ---- collecting: factory_widget_collecting.cpp
    void UpdateCompleteRow(const Products& completeList);
    void ResetCompleteLayout(const Products& completeList);
    void FitTouchBoxToProducts();
    Routine PlayCompleteProductsFx();
    void UpdateCollectingSweep();
    void AddTouchedProducts(const Touch& finger);
    void CollectTouchedProducts();
    bool CollectProduct(Ptr<FactoryCompleteSlot> slot); // false: the barn is full, which ends the sweep
    void SendCollectedProducts();

    Child<TextLabel> factoryName{"Child/Info/Name"};
    Child<FactoryRecipeStrip> recipes{"Child/T"};
    Child<FactoryTooltipWidget> tooltipView{"Child/Tooltip"};
    Child<FactorySkillBar> skills{"Child/Skill"};
    Child<GridLayout> completeGrid{"Child/Complete"};
    Child<GridLayout> productGrid{"Child/Queue/Slots"};
    Child<SceneObject> orderModeView{"Child/Queue/Collider"};
    Child<SceneObject> removeQuestion{"Child/Msg"};
    Child<Toggle> neverAsk{"Child/Msg/Check"};
    Child<TextLabel> hint{"Child/Bottom/Hint"};
    Child<SceneObject> timeView{"Child/Bottom/Time"};
    Child<TextLabel> timeLeft{"Child/Bottom/Time/Label"};
    Child<TextLabel> curLightningCount{"Child/Bottom/Time/Tickets/Count"};
    Child<TextLabel> lightningSpan{"Child/Bottom/Time/Span"};
    Child<PriceView> lightningPrice{"Child/Bottom/Time/Button"};
    Child<PriceView> quickPrice{"Child/Bottom/Time/QuickButton"};
    Child<PriceView> crystalPrice{"Child/Bottom/Time/Crystal"};
    Child<TextLabel> lightningEffect{"Child/Bottom/Effect"};

    Ref<FactoryData> factoryData;
    Products productList; // the queue as it was last read: the product in progress first
    int64_t effectProductId = 0;
    int64_t secondsShown = -1; // what the countdown shows; -1: it must be refreshed
    bool isRecipeDragging = false;

    bool orderChangeMode = false;
    bool isOrderFinal = false;  // the player has tapped "Done", and the new order is sent after a pending response
    Products reOrderList;       // the queue as the player has rearranged it so far
    int64_t draggedProduct = 0; // 0: none
    Action<> removeAskedProduct;

    std::vector<int64_t> completeRow;  // the finished product in each position, even if it has been collected
    std::set<int64_t> touchedProducts; // products to collect as soon as no request locks the factory
    bool isSweepOver = false;          // the barn is full, so nothing more is collected until the finger is lifted
    std::map<int64_t, int32_t> collectProducts; // products that the finger has collected so far, with their counts
    Ref<AssetBasketData> assetBasket; // what the current sweep has already shown as collected; null: nothing yet
};
