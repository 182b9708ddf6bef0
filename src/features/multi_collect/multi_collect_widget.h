#pragma once
#include "features/multi_collect/ready_products.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

// Collects the ripe crops of all plots in this area of the town, or the finished goods of all its factories, in one
// request. This only works for a limited time after using a ticket. When the screen opens, it selects as much as the
// storage has room for.
class MultiCollectWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "MultiCollect Widget";
    Blueprint::MultiCollectType collectType = {};

    // If the storage has no room for what they would select, these two functions only show an alert.
    void ToggleProduct(ProductCellData& product);
    void ToggleProducer(ProducerCellData& producer); // deselects its products if any is selected, otherwise selects all

    void OnClickCollect();
    void OnClickUseTicket();
    void OnTicketTimeout();

protected:
    void OnSetupView() override;

private:
    void HandleResponseOrClose(Ref<NetMessageContext> request, Action<> onResponse);
    void LockSelectedDuring(Ref<NetMessageContext> request) const;
    int SelectedCount() const;
    bool IsStorageFull(int count) const; // true if there is no room for `count` products besides the selected ones
    void ShowSelection();
    void UpdateGauge();
    void UpdateButton();
    Ref<Blueprint::MultiCollect> FindBooster() const; // the booster that the player has a ticket for; null: none

    Child<ScrollGrid> producerGrid{"Child/List"};
    Child<SpriteView> emblem{"Child/Emblem/Icon"}, storageIcon{"Child/GaugePanel/Storage/Icon"};
    Child<SlideBar> gauge{"Child/GaugePanel/Storage/Gauge"}, expectGauge{"Child/GaugePanel/Storage/ExpectGauge"};
    Child<TextLabel> selection{"Child/GaugePanel/Storage/Text"};
    Child<SceneObject> collect{"Child/GaugePanel/Button"}, useTicket{"Child/GaugePanel/ButtonUseTicket"};
    Child<TextureView> ticketIcon{"Child/GaugePanel/ButtonUseTicket/Ticket"};
    Child<TTimer> remainTime{"Child/RemainTime"};
    std::vector<Ref<ProducerCellData>> producers;
};
