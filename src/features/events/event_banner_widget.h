#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_slide_h.h"

class GridLayout;

// The panel at the edge of the screen with a banner for each kind of offer that is currently available. A tap on a
// banner opens the offer.
class EventBannerWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "EventBanner Widget";
    Ptr<GridLayout> uiGrid; // its cells are the banners

    void RefreshView(); // call this after the offers change
    void OnClickWidget(Ptr<SceneObject> banner);

protected:
    void OnBeginExpand() override;
    void OnUpdateState() override;

private:
    struct EventBannerSlot {
        std::string spriteName;
        DateTime endTime;
        Action<> onClick;
    };
    void UpdateSlotData();
    void ResetLayout();
    void ShowTimesLeft();

    std::vector<EventBannerSlot> slots;
    int64_t shownSecond = 0;
};
