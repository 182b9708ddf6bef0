#pragma once
#include "engine/object/template.h"
#include "features/orders/box_menu.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class DragonBoat;

// The screen of the dragon boats and their boxes: the player's own, or those of the town that they are visiting.
class DragonBoatWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "DragonBoat Widget";
    std::vector<Ptr<DragonBoat>> dragonBoatList; // in the order of the Boat table

    // The following functions update the view of all boats, or of one. SetDragonBoatView and UpdateRewardCoolTime skip
    // boats that are moving.
    void InitDragonBoat(); // makes the next boats appear without sailing in
    void SetDragonBoatView(bool isMove);
    void SetDragonBoatView(bool isMove, int32_t boatRef);
    void MoveOutBoatForSend(int32_t boatRef);
    void UpdateRewardCoolTime(int32_t boatRef) { SetDragonBoatView(/*isMove=*/true, boatRef); }

    void BuildBoat(int32_t boatRef);
    void ShowMenu(Ptr<BoxSlot> slot, int32_t boatRef);
    void HideActionMenu() { menu->Close(); }

    void OnClickActionMenuClose() { HideActionMenu(); }
    void OnClickActionRaft(); // fills the box; missing goods can be bought first
    void OnClickActionHelp();
    void OnClickShortCut(); // shows the player where the goods are made
    void OnClickReward();   // shows what the boats can bring

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    void SendBoatBoxSupply();
    void CloseOffersForFilledBox();
    Ptr<DragonBoat> FindBoat(int32_t boatRef) const; // null: no such boat

    int32_t curTabIndex = 1; // the boat of the selected box
    DeliveryBox selected;

    Child<BoxMenu> menu{"Child/Action"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};

// The rewards that the boats can bring, and the level that each of them needs.
class DragonBoatRewardListWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "DragonBoat Reward List Widget";

protected:
    void OnUpdateView() override;

private:
    Child<ScrollGrid> list{"Child/List"};
};
