#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type0.h"

class FarmController;

// Shown beside a plot, with the time until its crop is ripe, and a button that ends the wait in exchange for crystals.
// Closes when the crop is ripe.
class CropInfoWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Crop Info Widget";

    void OnClickCrystal();
    void OnNavigateBack() override;

private:
    void OnUpdateView() override;
    void OnUpdateState() override;
    bool IsCropGrowing() const;
    void ShowTimeAndPrice();

    Child<TextLabel> cropName{"Child/Name"}, remainedTime{"Child/Time/Rate"};
    Child<TextureView> icon{"Child/Icon"};
    Child<SlideBar> progress{"Child/Time"};
    Child<PriceView> crystalCount{"Child/Crystal"};
    Child<TButtonEnabler> tButtonEnabler{"Child/Crystal"};
    Ptr<FarmController> farmCtrl;
};
