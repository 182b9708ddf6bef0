#pragma once
#include "features/settings/notification_slot.h"
#include "features/settings/preference_choices.h"
#include "ui/framework/lists/scroll_grid.h"

// The settings page for the notifications on the player's phone. They can be disabled altogether or by kind.
class NotificationView final : public Component {
public:
    Ref<PreferenceChoices> preferences; // shared with the SettingWidget, which sends them

    void ResetPushView();  // shows the current settings
    void UpdatePushView(); // updates the page if the phone's permission has changed
    void SendPushChoice(); // sends whether the player wants any notifications about other players, if this has changed

    void OnClickTogglePushAllow();
    void OnChanged(const NotificationSlot::PushKind& kind, bool value);

private:
    void UpdateRows();
    void AllPushChange(bool value);
    bool IsKindEnabled(const NotificationSlot::PushKind& kind) const;

    bool pushAllAllow = false; // the phone allows notifications, and the player has enabled them
    bool pushMutuallyAllow = false;
    Child<Toggle> allPush{"PushAllow"};
    Child<ScrollGrid> list{"List"};
};
