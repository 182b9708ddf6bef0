#pragma once
#include "features/events/event_page.h"

class BannerEventData;

// A picture with a link, or with the messenger's bot and its reward.
class BannerEventView final : public EventPage {
public:
    BannerEventView() : EventPage({PayEventType::CafeEvent}) {}
    void UpdateView(Ref<EventData> event) override;
    void OnClickWebLink();

private:
    Child<SceneObject> link{"Button"}, messenger{"FBMessenger"};
    Ref<BannerEventData> eventData;
};
