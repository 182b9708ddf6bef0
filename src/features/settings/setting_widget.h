#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// The player's settings. Each holds at once, and at the next start.
// TODO quality, view, chat, language, account, pushes, protection and help
class SettingWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Setting Widget";

    void OnClickToggleMusic();
    void OnClickToggleEffect();
    void OnClickToggleDiaDoubleTouch(); // whether spending crystals takes a second tap
    void OnClickToggleHideWeatherEffect();
    void OnClickAvatarLook(); // another gender, hair and face

    void UpdateExternalAccountButton() {}
    void WaitPanelStop() {}                                  // the hub has answered
    void UpdatePushView() {}                                 // the player may have changed what the device allows
    void OnGetBanAvatarList(List<Ref<Orvo::BlockAvatar>>) {} // TODO the page of blocked players
    void RemoveBlockAvatarItem(int64_t /*avatarID*/) {}      // who is blocked no longer

protected:
    void OnUpdateView() override;

private:
    Child<Toggle> music{"Child/Sound/1"}, effects{"Child/Sound/2"};
    Child<Toggle> diaDoubleTouch{"Child/Other/1"}, hideWeatherEffect{"Child/Other/4"};
    Child<PriceView> avatarResetBtn{"Child/Look/Change"};
};
