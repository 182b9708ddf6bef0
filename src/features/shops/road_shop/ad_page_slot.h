// The sheets of the advert paper, and the adverts on them.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/pictures/portrait_view.h"

class SpecialItemEventData;

// An advert for goods at another player's stall. It is grey if the player has already visited the stall.
class AdItemSlot final : public Component {
public:
    void UpdateView(Ref<Orvo::RoadShopAdvertPaperItem> advert); // null: hides the advert
    void OnClickVisitTown();
    void OnClickGoods(); // like OnClickVisitTown, but ignores the end of a long press that has shown the tooltip

private:
    Child<SpriteView> back{"Back"};
    Child<TItemView> goods{"Thing"};
    Child<PriceView> price{"Price"};
    Child<PortraitView> seller{"Seller"};
    Child<TextLabel> name{"Name"};
    Child<SceneObject> raft{"Help/2"}, maker{"Help/3"}; // what the seller needs help with
    Ref<Orvo::RoadShopAdvertPaperItem> adProduct;
};

// A special offer on a page of the advert paper.
class SpecialAdView final : public Component {
public:
    void Show(Ref<SpecialItemEventData> event);
    void OnClickBuySpecialItem();

private:
    Child<TextLabel> title{"Title"}, text{"Text"}, bought{"Label"};
    Child<TItemGrid> goods{"Goods"};
    Child<TTimer> remainTime{"RemainTime"};
    Child<PriceView> price{"Buy"};
    Ref<Orvo::SaleItem> offer;
};

// A sheet of the advert paper. The front of the first sheet is the cover, and its back is page 1.
class AdPageSlot final : public Component {
public:
    static constexpr int AdvertsOnPage = 4;
    struct Paper {
        std::vector<Ref<Orvo::RoadShopAdvertPaperItem>> adverts;
        Ref<SpecialItemEventData> special; // null: the paper has no special offer
        int Pages() const { return (int(adverts.size()) + AdvertsOnPage - 1) / AdvertsOnPage; }
        int Sheets() const { return (Pages() + 1) / 2 + 1 + (special && adverts.empty()); }
    };
    void Init(int sheet, const Paper& paper);

private:
    void ShowPage(Ptr<SceneObject> side, int pageNo, const Paper& paper, bool offersSpecial);

    Child<SceneObject> front{"Front"}, back{"Back"};
};
