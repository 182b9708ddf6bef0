// The two screens that sell what a shop displays. UIStateTryOn and UIStateDisplayFurniture show them.
#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_slide_h.h"

class NetMessageContext;
class ShopDisplay;

class DisplayPurchaseWidget : public PopupBaseSlideH {
public:
    void SetDisplay(const ShopDisplay& display); // copied: `display` may be gone afterwards
    void MarkSoldOut(int soldSlotNo);            // does nothing when the screen shows another piece

protected:
    struct Offer {
        TItem item, price;
        int levLimit = 0;
        bool isOneEnough = false; // whoever owns it can't buy another
    };
    void ShowOffer(Offer shown);
    // Null: the player is in no shop, and nothing is sent.
    Ref<NetMessageContext> SendBuy(const std::string& itemType) const;

    int32_t refId = 0;
    Offer offer;
    Child<PriceView> price{"Child/Price"};

private:
    Child<TextLabel> itemName{"Child/Name"};
    Child<TextureView> icon{"Child/Info/Icon"};
    Child<SceneObject> soldOut{"Child/Info/SoldOut"};
    Child<TextLabel> question{"Child/Info/Text"};
    Child<TextLabel> have{"Child/Have"};
    Child<TextLabel> level{"Child/Level/Label"};
    Child<SceneObject> btnBuy{"Child/Buy"};
    int slotNo = 0;
    bool isSoldOut = false;
};

// The avatar wears the piece while the screen is open, and keeps it on when it is bought. So it opens only for what fits
// him.
class TryOnWidget final : public DisplayPurchaseWidget {
public:
    static constexpr char Id[] = "TryOn Widget";
    static const char* WhyItDoesNotFit(int32_t equipmentRef); // the text that tells the player; null: it does
    void OnClickBuy();

protected:
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    bool isBuying = false; // until it has closed: the answer decides what the avatar wears
};

class DisplayFurnitureWidget final : public DisplayPurchaseWidget {
public:
    static constexpr char Id[] = "DisplayFurniture Widget";
    void OnClickBuy();

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> points{"Child/Point/Label"};
};
