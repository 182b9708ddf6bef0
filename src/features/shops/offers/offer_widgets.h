// Screens for limited-time offers. They show the contents, the price and the time left, and close when the time is up.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"
#include <optional>

class NetMessageContext;

// Returns the goods in `row`, except specialties and portrait frames. `row` is a table row or a record that has all
// fields used below.
template<class Row> TItems GoodsOf(const Row& row) {
    TItems goods;
    goods.Add(TItem::Coins(row.Coin)).Add(TItem::Crystals(row.Crystal)).Add(TItem::Hearts(row.Heart));
    goods.Add(TItemType::Stuff, row.Stuff).Add(TItemType::Equipment, row.Equipment);
    goods.Add(TItemType::Furniture, row.Furniture).Add(TItemType::Artifact, row.Artifact);
    return goods.Add(TItemType::Ticket, row.Ticket);
}

class OfferWidget : public PopupBaseType1 {
public:
    void ChangeState() { ForceUpdateView(); }
    void OnClickPayment();

protected:
    struct Offer {
        Ref<Orvo::SaleItem> item; // null: the offer is no longer sold
        std::string title, text;  // empty: keeps the template's text
        std::string picture;      // URL or name of the image
        TItems goods;
        Fn<Ref<NetMessageContext>()> buy; // sends the purchase of an offer that costs in-game currency
        bool countsDays = false;          // shows the time left as 1d 6h, not as 30:05:09
    };
    virtual Offer Find() const = 0;
    virtual std::optional<DateTime> ExpireAt() const = 0; // nullopt: the offer has ended; DateTime(): it has no end

    void OnUpdateView() override;
    bool ShouldClose() const override;

    Child<PriceView> price{"Child/Button"};

private:
    Child<TWidgetTitle> title{"Child/Title"};
    Child<TextLabel> text{"Child/Text"};
    Child<TextureView> picture{"Child/Image"};
    Child<TItemGrid> goods{"Child/Goods"};
    Child<TTimer> timer{"Child/Time"};
};

// An offer for a player who has often looked at a price without paying.
class ChanceShopWidget final : public OfferWidget {
public:
    static constexpr char Id[] = "ChanceShop Widget";
    int32_t chanceShopRef = 0;

protected:
    Offer Find() const override;
    std::optional<DateTime> ExpireAt() const override;
};

// An offer for a player who has reached a new level. That level is the offer's ID.
class LevelChanceShopWidget final : public OfferWidget {
public:
    static constexpr char Id[] = "LevelChanceShop Widget";
    int32_t chanceShopRef = 0;

protected:
    Offer Find() const override;
    std::optional<DateTime> ExpireAt() const override;
};

// An offer that is available for only a few hours.
class FlashItemEventWidget final : public OfferWidget {
public:
    static constexpr char Id[] = "FlashItemEvent Widget";
    Ref<Orvo::AvatarFlashItemEvent> AvatarFlashItemEvent;

protected:
    Offer Find() const override;
    std::optional<DateTime> ExpireAt() const override;
};
