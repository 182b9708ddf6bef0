#pragma once
#include "features/gacha/gacha_slot.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

struct AssetArgs;

// The capsule machine. A light runs around its twelve prizes and stops on the one that the player has drawn. Draws
// cost tickets. If the screen is destroyed before the light has stopped, the HUD shows the prize immediately.
class GachaWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Gacha Widget";

    // How the lights move. maxSpeed, minSpeed and breakSpeed are in boxes per second, the other values in seconds.
    float playSec = 3, maxSpeed = 10, minSpeed = 1, breakSpeed = 1;
    float slotLightPlaySpeed = 0.2f, frameLightPlaySpeed = 0.5f, slotLightWaitSpeed = 0.7f, frameLightWaitSpeed = 0.5f;

    bool IsRunning() const { return bool(spinning); }
    void UpdateView();
    void UpdateNoti(); // call this when anybody draws a prize

    void OnClickStart();
    void OnClickRefresh();
    void OnClickReceiveFreeTicket();
    void OnClickTicketBuy();
    void OnClickGuide();
    void OnClickClose() override;

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnEndExpand() override;
    void OnEndShrink() override;
    void OnDestroy() override;

private:
    // ---- gacha_widget.cpp
    bool IsBoardExpired() const;
    int NextDrawCost() const; // in tickets; 0: no draw is left
    void AlertIfCostRises();  // tells the player if the next draw costs more than the last one
    int GetTicketCount() const;
    void UpdateSlots();
    void UpdateButton();
    void UpdateTicket();
    void UpdateFreeTicket();
    void RequestBoard();

    // ---- gacha_lights.cpp
    Routine PlaySlotAnim();
    Routine PlayFrameAnim();
    Routine WaitSlotAnim();
    Routine WaitFrameAnim();
    void PlayIdleLights();
    bool MoveLight(); // false: there is no box to move to
    void FlashFrame(float seconds, Fn<bool(int)> isAffected);
    void ShowRewardItem();
    Ptr<GachaSlot> SlotOf(int number) const;

    Child<SceneObject> slots{"Panel/Left/Slots"}, lights{"Panel/Left/Lights"};
    Child<SceneObject> btnStart{"Panel/Left/BtnStart"}, btnClose{"Panel/Close"};
    Child<SceneObject> btnRestart{"Panel/Left/BtnRestart"}, btnChallenge{"Panel/Left/BtnChallenge"};
    Child<PriceView> cost{"Panel/Left/BtnStart"};
    Child<TextLabel> ticketCount{"Panel/Left/Ticket/Count"};
    Child<TButtonEnabler> btnFreeTicket{"Panel/Right/FreeTicket/BtnFree"};
    Child<SceneObject> freeLabel{"Panel/Right/FreeTicket/BtnFree/Label"};
    Child<TTimer> freeTimer{"Panel/Right/FreeTicket/Timer"};
    Child<ScrollGrid> history{"Panel/Right/HistoryView"};
    Child<ScrollView> historyScroll{"Panel/Right/HistoryView/View"};

    Ptr<Running> spinning, frameAnim, slotAnim;
    int reservedTickets = 0;   // the price of the current draw, which hasn't been deducted yet
    int selectedSlotBoxNo = 0; // the box that is lit; 0: none yet
    int boxNo = 0;             // the box that the server has drawn; 0: no response yet
    Ref<AssetArgs> assetArgs;  // the drawn prize, until the light has stopped
};
