// The PondFishingWidget tab with the contests in other players' towns.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "state/lockable_base.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/portrait_view.h"

class OtherPondsView final : public Component {
public:
    void Start() override;
    void Show(); // shows the known contests and requests them again if the list has expired
    void ShowContests();

private:
    const Ref<LockableBase> paperRequest = New<LockableBase>(); // its own lock, so that other tabs don't block it
    Child<TWaitPanel> waitPanel{"WaitPanel"};
    Child<ScrollGrid> list{"View"};
};

class PondFishingSlot final : public Component {
public:
    void UpdateSlot(Ref<Orvo::PondFishingPaperItem> item);
    void OnClickInfo();
    void OnVisit();
    void OnClosed(); // called when the contest ends

private:
    bool CanVisit() const;

    Ref<Orvo::PondFishingPaperItem> pondFishingPaperItem;
    Child<TextLabel> name{"Profile/Name"};
    Child<PortraitView> picture{"Profile/User"};
    Child<TTimer> time{"Profile/Time"};
    Child<TButtonEnabler> visit{"Visit"};
};
