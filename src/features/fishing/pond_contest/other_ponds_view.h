// The tab of PondFishingWidget with the contests that run in other players' towns.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/portrait_view.h"

class OtherPondsView final : public Component {
public:
    void Show();    // asks for the contests when those that are known have expired
    void OnPaper(); // they have come in

private:
    void ShowContests();
    void StopWaiting();

    Child<TWaitPanel> waitPanel{"WaitPanel"};
    Child<ScrollGrid> list{"View"};
};

class PondFishingSlot final : public Component {
public:
    void UpdateSlot(Ref<Orvo::PondFishingPaperItem> item);
    void OnClickInfo();
    void OnVisit();
    void OnClosed(); // that contest is over

private:
    bool CanVisit() const;

    Ref<Orvo::PondFishingPaperItem> pondFishingPaperItem;
    Child<TextLabel> name{"Profile/Name"};
    Child<PortraitView> picture{"Profile/User"};
    Child<TTimer> time{"Profile/Time"};
    Child<TButtonEnabler> visit{"Visit"};
};
