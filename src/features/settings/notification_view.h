#pragma once
#include "features/settings/notification_slot.h"
#include "features/settings/preference_choices.h"
#include "ui/framework/lists/scroll_grid.h"

// The settings' page of what the player's phone may tell him, as a whole and by kind.
class NotificationView final : public Component {
public:
    Ref<PreferenceChoices> preferences; // of the screen

    void ResetPushView();  // as all is now
    void UpdatePushView(); // the player may have changed what his phone allows
    void SendPushEnable(); // whether he wants to hear of others at all, if that has changed

    void OnClickTogglePushAllow();
    void OnChanged(const NotificationSlot::PushKind& kind, bool value);

private:
    void DrawRows();
    void AllPushChange(bool value);
    bool ValueOf(const NotificationSlot::PushKind& kind) const;

    bool pushAllAllow = false; // the phone lets the game notify, and the player wants it
    bool pushMutuallyAllow = false;
    Child<Toggle> allPush{"PushAllow"};
    Child<ScrollGrid> list{"List"};
};
