#pragma once
#include "features/dwellers/dweller_screen.h"
#include "ui/framework/items/t_item_view.h"

class SlideBar;

// Puts goods into one box of a dweller's mission, a few at a time. Each delivery gives experience immediately.
class DwellerSupplyWidget final : public DwellerScreen {
public:
    static constexpr char Id[] = "Dweller Supply Widget";

    static void Open(int32_t missionNo, int16_t boxNo);
    int32_t missionNo = 0;
    int16_t boxNo = 0;

    void OnClickSupply(int count);

protected:
    void Refresh() override;

private:
    void UpdateButtons(const Orvo::DwellerMissionBox& box);
    void SendSupply(int count);

    Child<TItemView> itemView{"Child/Item"};
    Child<TextLabel> held{"Child/Held"}, value{"Child/Gauge/Rate"};
    Child<SlideBar> gage{"Child/Gauge"};
    Child<SceneObject> buttons{"Child/Buttons"}; // each button's name is the number of goods that it puts in
    Child<SceneObject> complete{"Child/Complete"};
};
