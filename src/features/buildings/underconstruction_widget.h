#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type0.h"

class LockableBase;
struct Identity;

// Stands beside a thing in its scaffold: the time left, and a button that ends the work for crystals. It goes when the
// thing is deselected. BuildingActions::ShowConstruction shows it; building_site.cpp has what differs between the kinds.
class UnderconstructionWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "UnderConstruction Widget";

    void SetBuildTimeData(Ptr<Identity> thing, DateTime endsAt);
    void OnClickFinishNow();
    void OnNavigateBack() override;

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    void ShowTimeLeft();

    Child<TextLabel> thingName{"Child/Name"};
    Child<TextLabel> timeView{"Child/Time/Label"};
    Child<PriceView> crystalCount{"Child/Button"};
    Child<TButtonEnabler> tButtonEnabler{"Child/Button"};
    Ptr<Identity> identity;
    DateTime buildAt;
    Ptr<LockableBase> model;
};
