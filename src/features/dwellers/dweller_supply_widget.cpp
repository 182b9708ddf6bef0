/*
 * Shows how full one mission box is and sends goods for it. Only the mission and box numbers are
 * kept; the box itself is looked up in the town's data at each refresh and again before sending,
 * so the newest state is used. A tap on a button leads through a confirmation to the request, and
 * the request lock prevents a second delivery while one is pending.
 */
#include "features/dwellers/dweller_supply_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "net/net_message_context.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "requests/town/dweller_requests.h"
#include "state/data_manager.h"
#include "state/town/dweller_missions.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"

COMPONENT(DwellerSupplyWidget, DwellerScreen, (), (OnClickSupply))

static DwellerMissions::Mission FindSuppliedMission(int32_t missionNo) {
    return FindBy(DataManager::Instance().Town->DwellerMissions, &Orvo::DwellerMission::MissionNo, missionNo);
}

// Box numbers are unique only within a mission, so the mission is found first. It must be in the
// town's list.
static Ref<Orvo::DwellerMissionBox> FindSuppliedBox(int32_t missionNo, int16_t boxNo) {
    return FindBy(FindSuppliedMission(missionNo)->MissionBoxList, &Orvo::DwellerMissionBox::BoxNo, boxNo);
}

void DwellerSupplyWidget::Open(int32_t missionNo, int16_t boxNo) {
    WidgetManager::Instance().Show<DwellerSupplyWidget>([=](auto screen) {
        screen->missionNo = missionNo;
        screen->boxNo = boxNo;
    });
}

void DwellerSupplyWidget::Refresh() {
    auto box = FindSuppliedBox(missionNo, boxNo);
    const int needed = OrNew(DwellerMissions::NeedOf(*box, *FindSuppliedMission(missionNo)))->Count;
    const int supplied = needed - box->RemainCount;
    // The item view must be set first: the held count below, the buttons and the confirmation all
    // read the goods from it.
    itemView->SetItem(TItemType::Stuff, box->ItemRef, 1);
    held->text = StringUtil::GetUIString("Dweller_Supply_Held", ToNumberString(itemView->Item().OwnedCount()));
    // If 10 are needed and 4 remain, 6 are supplied and the bar stands at 0.6. The minimum of 1
    // avoids a division by zero when the need isn't found.
    gage->value = float(supplied) / float(std::max(needed, 1));
    value->text = ToNumberString(supplied) + "/" + ToNumberString(needed);
    buttons->SetActive(box->RemainCount > 0);
    complete->SetActive(box->RemainCount == 0);
    UpdateButtons(*box);
}

void DwellerSupplyWidget::UpdateButtons(const Orvo::DwellerMissionBox& box) {
    const int held = itemView->Item().OwnedCount(), exp = Row<Blueprint::Stuff>(box.ItemRef)->DwellerMissionExp;
    for (auto& choice : buttons->Children()) {
        // The name must be a number, as std::stoi throws otherwise. A button named 5 offers five
        // goods.
        const int count = std::stoi(choice->name);
        choice->Find("Text")->Get<TextLabel>()->text =
            StringUtil::GetUIString("Dweller_Supply_Count", std::to_string(count));
        // Experience is counted per piece: 5 goods at 3 each show +15.
        choice->Find("Exp/Label")->Get<TextLabel>()->text = "+" + ToNumberString(count * exp);
        // The whole amount must be held and must fit. With 3 held and 10 missing, a button for 5
        // stays disabled.
        choice->Find("Button")->Get<TButtonEnabler>()->enableButton = count <= held && count <= box.RemainCount;
    }
}

void DwellerSupplyWidget::OnClickSupply(int count) {
    // The lock is only checked here and is taken in SendSupply, so cancelling the confirmation
    // leaves nothing locked.
    if (requests->IsLocked()) return;
    auto goods = New<Orvo::MaterialItem>();
    goods->ItemRef = itemView->ItemRefID;
    goods->Count = int16_t(count);
    WidgetManager::Instance().CropSeedConfirm({goods}, [SELF, count] { SendSupply(count); });
}

void DwellerSupplyWidget::SendSupply(int count) {
    // The box may have been filled in the meantime.
    bool hasRoom = count <= FindSuppliedBox(missionNo, boxNo)->RemainCount;
    // Room is checked before the lock is tried, so a refused delivery doesn't keep the lock.
    if (!hasRoom || !requests->TryLock()) return;
    // The button is found again by its name, the count, and its screen position goes along with
    // the request.
    const Vec2 from = GUIUtil::UIWorldToUIScreenPoint(buttons->Find(std::to_string(count))->WorldPosition());
    NetworkHelper::SendDwellerMissionBoxSupply(from, missionNo, boxNo, int16_t(count))->Unlock(requests);
}
