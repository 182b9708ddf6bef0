/*
 * Shows a banner event's web link or its messenger part, depending on the event's action, and
 * hides both for other actions; a tap opens the link of the event last shown.
 */
#include "features/events/banner_event_view.h"
#include "engine/app/application.h"
#include "engine/object/component_type.h"
#include "protocol/event.h"

COMPONENT(BannerEventView, Component, (), (OnClickWebLink))

void BannerEventView::UpdateView(Ref<EventData> event) {
    eventData = As<BannerEventData>(event);
    link->SetActive(eventData->Data->BannerEventAction == Blueprint::BannerEventAction::Open);
    messenger->SetActive(eventData->Data->BannerEventAction == Blueprint::BannerEventAction::FacebookMessengerBot);
}

void BannerEventView::OnClickWebLink() {
    if (eventData) Application::OpenURL(eventData->Data->LinkUrl);
}
