#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_slide_h.h"

class GridLayout;

// The panel at the edge of the screen that leads to the player's offers while they last: one banner for each kind.
class EventBannerWidget final : public PopupBaseSlideH {
public:
    static constexpr char Id[] = "EventBanner Widget";
    Ptr<GridLayout> uiGrid; // its cells are the banners

    void RefreshView(); // call it when the offers have changed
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
    int64_t secondShown = 0;
};
