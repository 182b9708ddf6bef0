#pragma once
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_spinner.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// A closed seed. It opens once the player has given it enough flowers of its own kind. Missing flowers can be bought.
class FlowerOpenSlot final : public Component {
public:
    void UpdateSlot(int32_t flowerRef); // also resets the number of chosen flowers
    int32_t FlowerRef() const { return currentFlowerRef; }

    void UpDateDeliveryArrow(); // called when the number of chosen flowers changes
    void OnClickSend() { FlowerSeedSupply(delivery->value()); }
    void OnClickOpen();

private:
    int HaveCount() const;
    int MissingCount() const; // how many flowers the seed still needs to open
    void FlowerSeedSupply(int deliveryCount);

    Child<TextureView> icon{"Child/Flower/Icon"};
    Child<TextLabel> title{"Child/Title"}, stock{"Child/Flower/num"}, progress{"Child/Slider/Rate"};
    Child<SlideBar> slider{"Child/Slider"}, deliverySlider{"Child/DeliverySlider"};
    Child<TSpinner> delivery{"Child/Delivery"};
    Child<TButtonEnabler> send{"Child/Send"};
    Child<PriceView> crystal{"Child/Crystal"};
    int32_t currentFlowerRef = 0;
    int supplyCount = 0, maxCount = 0; // how many flowers the seed has, and how many it needs in total
};

// Lists the closed seeds. The screen closes once one of them has opened.
class FlowerOpenWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Flower Open Widget";

    void UpdateSlot(int32_t flowerRef); // call this when its flowers have been bought or handed in

private:
    void OnSetupView() override;
    void OnUpdateView() override;

    Child<ScrollGrid> grid{"Child/List"};
};
