#pragma once
#include "features/avatar/look_chooser.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// Sells hair, faces and their colours while the player sits in the chair. UIStateBeautyShop shows it.
class BeautyShopWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "Beauty Shop Widget";

    void OnLookChanged();
    void OnClickSubmit();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void BeginFrom(Ref<CharacterAppearenceData> look);
    void UpdatePrice();
    void SendPacket();
    // The player may sit in the chair again when the answer comes. What he has chosen there by then stays.
    void GoOnFromNewLook();

    Child<LookChooser> chooser{"Child/Chooser"};
    Child<PriceView> heart{"Child/Price/Heart"};
    Child<PriceView> crystal{"Child/Price/Crystal"};
    Child<TButtonEnabler> button{"Child/Submit"};
    Ref<Orvo::AvatarOutfit> ownAtBegin; // what differs from it he has chosen
    bool removeHeadAcc = false;         // it covered the hair
    bool isOrdered = false;             // the answer decides how the avatar looks
};
