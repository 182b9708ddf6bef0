// The two screens that sell what a shop displays, and their base. UIStateTryOn and UIStateDisplayFurniture show them.
#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_slide_h.h"

class NetMessageContext;
class ShopDisplay;

class DisplayPurchaseWidget : public PopupBaseSlideH {
public:
    void SetDisplay(const ShopDisplay& display); // copies `display`, which can be destroyed afterwards
    void MarkSoldOut(int soldSlotNo);            // does nothing if the screen shows another slot

protected:
    struct Offer {
        TItem item, price;
        int levLimit = 0;
        bool isOneEnough = false; // a player who owns one can't buy another
    };
    void ShowOffer(Offer shown);
    // Returns null, and sends nothing, if the player isn't in a shop.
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

// Sells clothes. Unless the player already owns them, their character wears the clothes while the screen is open, and
// keeps them on if they are bought. So the screen opens only for clothes that fit.
class TryOnWidget final : public DisplayPurchaseWidget {
public:
    static constexpr char Id[] = "TryOn Widget";
    static const char* WhyItDoesNotFit(int32_t equipmentRef); // key of an alert for the player; null: it fits
    void OnClickBuy();

protected:
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    bool isBuying = false; // a purchase was sent: its response decides what the character wears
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
