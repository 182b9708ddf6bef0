#include "actions/buildings/building_actions.h"
#include "core/game/server_clock.h"
#include "features/specialties/specialty_widget.h"
#include "net/net_message_context.h"
#include "protocol/specialty.h"
#include "requests/production/specialty_requests.h"
#include "state/data_manager.h"
#include "state/production/specialty_maker_data.h"
#include "state/town/town_data.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

// Collects the finished product of the player's own maker. Otherwise, opens the maker's screen, except in the NPC town.
class SpecialtyMakerSelect final : public TargetActionBaseWithNew<SpecialtyMakerSelect> {
public:
    SpecialtyMakerSelect() : TargetActionBaseWithNew(ActionButtonID::SpecialtyMakerSelect) {}

    void Run() override {
        auto& data = DataManager::Instance();
        auto tap = Context();
        auto maker = At(data.SpecialtyMakers, tap->inputTarget.ID().No);
        // Deselects the maker, otherwise the next tap on it would only do that.
        if (!maker || maker->IsLocked()) return UIManager::Instance().DeselectObject();
        int no = int(maker->SpecialtyMakerID);
        if (data.IsInMyTown() && maker->FinishAt <= ServerClock->Now()) {
            maker->TryLock();
            NetworkHelper::SendSpecialtyMakerCollect(no, maker->SpecialtyMakerRef->ID, tap->target()->WorldPosition())
                ->Unlock(maker);
        } else if (!data.Town->IsNpcTown()) {
            UIManager::Instance().ChangeToGUIView<SpecialtyWidget>(
                GUIViewOption::Default, [no](auto screen) { screen->specialtyMakerNo = no; });
        }
        BuildingActions::PlayTouchVFX(*tap);
    }

    // Shows the name and the field points of the row `refId` below the maker.
    void ShowItemToolTip(int refId, IdentifierType idType) {
        auto& widgets = WidgetManager::Instance();
        widgets.Hide(TooltipOutdoorProp::Id);
        widgets.Show<TooltipOutdoorProp>()->UpdateView(refId, Context()->target(), idType);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::SpecialtyMaker) SetActionRunAsDefault();
    }
};
TARGET_ACTION(SpecialtyMakerSelect, 84)
