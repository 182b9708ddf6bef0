#pragma once
#include "state/events/event_data.h"
#include "ui/framework/popups/popup_base_type1.h"

// The running events, a tab for each.
class LoginEventWidget final : public PopupBaseType1 { // TODO the tabs and their pages
public:
    static constexpr char Id[] = "Login Event Widget";
    Ref<EventData> forcedTab; // with which it opens; null: the first
    void SetForceActivateTab(Ref<EventData> event) { forcedTab = std::move(event); }
};
