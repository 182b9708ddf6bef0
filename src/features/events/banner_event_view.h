#pragma once
#include "features/events/event_page.h"

class BannerEventData;

// The page of an event that shows an image, and either a link to a web page or the messenger bot and its reward.
class BannerEventView final : public EventPage {
public:
    BannerEventView() : EventPage({PayEventType::CafeEvent}) {}
    void UpdateView(Ref<EventData> event) override;
    void OnClickWebLink();

private:
    Child<SceneObject> link{"Button"}, messenger{"FBMessenger"};
    Ref<BannerEventData> eventData;
};
