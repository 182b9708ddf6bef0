#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type0.h"

class LockableBase;
struct Identity;

// Shown beside anything under construction, with the time left and a button that finishes the work for crystals. Closes
// when the thing is deselected. BuildingActions::ShowConstructionScreen opens this popup, but facilities have their own
// action for that. What differs between factories, ranches and other things is in building_site.cpp.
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
    void UpdateTimeAndPriceOrClose();

    Child<TextLabel> thingName{"Child/Name"};
    Child<TextLabel> timeView{"Child/Time/Label"};
    Child<PriceView> crystalCount{"Child/Button"};
    Child<TButtonEnabler> tButtonEnabler{"Child/Button"};
    Ptr<Identity> identity;
    DateTime buildAt;
    Ptr<LockableBase> model;
};
