// The UIEvent table defines which of the running events greets the player, and what opens after a tutorial.
#include "features/events/attendance/login_event_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rankings/fame_effect_widget.h"
#include "foundation/time/local_day.h"
#include "protocol/achievement.h"
#include "protocol/change_list.h"
#include "protocol/constant.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/avatar_event_data.h"
#include "state/session/player_local_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/states/manager/ui_manager.h"
#include <strings.h>

namespace {
enum ShowType { AfterLogin = 1, AfterTutorial = 2 };
}

static bool BelongsToTutorial(const Blueprint::UIEvent& row, int32_t tutorialRef) {
    return row.Tutorial == 0 || row.Tutorial == tutorialRef;
}

// Returns the running event that matches the row, or null if there is none.
static Ref<EventData> FindEventOf(const Blueprint::UIEvent& row) {
    return AvatarEventData::FindActiveEvent<EventData>([&](const EventData& event) {
        bool isOfType = strcasecmp(Name(event.EventType).c_str(), row.Type.c_str()) == 0;
        return isOfType && (row.EventID == 0 || row.EventID == event.EventID) && (!row.IsNew || event.IsNew());
    });
}

// Returns the event of the first row that is wanted and names a running event.
static Ref<EventData> FindGreetingEvent(ShowType showType, const Fn<bool(const Blueprint::UIEvent&)>& isWanted) {
    for (auto [id, row] : Table<Blueprint::UIEvent>())
        if (row->IsEventPopup && row->ShowType == showType && isWanted(*row))
            if (auto event = FindEventOf(*row)) return event;
    return nullptr;
}

void UIManager::AddEventPopup() {
    constexpr auto LastPass = PlayerLocalData::Key::EventPopup_Time;
    auto local = DataManager::Instance().Local;
    bool showDailyPopup = !IsToday(local->GetTime(LastPass));
    // True only for the first login. A later one may just follow a lost connection.
    bool isLoginPass = !std::exchange(isAddLoginEvent, true);
    if (auto event = FindGreetingEvent(AfterLogin, [=](auto& row) { return row.IsNew ? isLoginPass : showDailyPopup; }))
        popupEvent = event;
    if (showDailyPopup) local->Set(LastPass, LocalClock::Now());
}

void UIManager::AddTutorialEventPopup(int32_t tutorialRef) {
    if (auto event = FindGreetingEvent(AfterTutorial, [=](auto& row) { return BelongsToTutorial(row, tutorialRef); }))
        popupEvent = event;
}

void UIManager::ShowTutorialUIPopup(int32_t tutorialRef) {
    for (auto [id, row] : Table<Blueprint::UIEvent>())
        if (!row->IsEventPopup && BelongsToTutorial(*row, tutorialRef))
            OpenNowOrWhenFree([screen = row->Type] { Instance().ChangeToGUIView(screen, GUIViewOption::Default); });
}

static bool IsLevelToCelebrate() { // a new level's reward is due: its screen and tutorial come first
    auto me = DataManager::Instance().MyAvatar;
    return me && me->RewardLevel < me->Level;
}

void UIManager::ShowEventPopUp() {
    if (HasTutorial() || IsTutorialMode() || IsLevelToCelebrate()) return;
    if (popupEvent && BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::EventUI)) {
        // Looks the event up again, because the list of events may have been reloaded, perhaps for another player.
        auto event =
            AvatarEventData::FindActiveEvent<EventData>([chosen = std::exchange(popupEvent, nullptr)](auto& e) {
                return e.EventType == chosen->EventType && e.EventID == chosen->EventID;
            });
        if (event)
            OpenWhenFree([event] {
                Instance().ChangeToGUIView<LoginEventWidget>(
                    GUIViewOption::HUD, [event](auto screen) { screen->SetForceActivateTab(event); });
            });
    }
    ShowFameEffect();
}

// Shows the player's new grade of fame if it has changed, but only once.
void UIManager::ShowFameEffect() {
    auto me = DataManager::Instance().MyAvatar;
    if (!me) return;
    auto changes = std::exchange(me->FameChangeList, nullptr);
    for (auto& change : ChangesOfKind(changes, &Orvo::FameChangeBase::FameChangeFame)) {
        me->FamePoint = change->NewFamePoint;
        me->FameRefID = change->NewFameRef;
        if (change->OldFameRef == change->NewFameRef) continue;
        return OpenWhenFree([change] {
            Instance().ChangeToGUIView<FameEffectWidget>(GUIViewOption::Default, [change](auto screen) {
                screen->oldFameRef = change->OldFameRef;
                DataManager::Instance().MyAvatar->IsShowRankingNewIcon = true;
                MainHUDWidget::SetDirtyNewIcon();
            });
        });
    }
}
