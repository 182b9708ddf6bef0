/*
 * Applies changes to the one facility attraction that QuestManager holds.
 * ApplyFacilityAttractionChanges takes the list in order: an add replaces the held data, while
 * state and play changes edit it in place and are dropped if there is none. The helpers then
 * refresh the building's mark, the attraction's screen and the messages about help. QuestManager
 * itself is told once, after the whole list.
 */
#include "jobs/orders/attraction_jobs.h"
#include "core/locale/string_util.h"
#include "features/facilities/facility_attraction_widget.h"
#include "features/quests/quest_manager.h"
#include "jobs/changes/town_notice.h"
#include "protocol/avatar.h"
#include "protocol/facility.h"
#include "state/avatar/avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/facility_manager.h"

namespace Jobs {
static void UpdateMarkOf(const Orvo::FacilityAttraction& attraction) {
    if (auto ctrl = FacilityManager::Instance().Ctrls.GetOrNull(attraction.FacilityNo)) ctrl->UpdateAttractionMark();
}

static void SetAttractionState(Orvo::FacilityAttraction& attraction, Orvo::FacilityAttractionState state) {
    attraction.State = state;
    if (state == Orvo::FacilityAttractionState::Accepted)
        UIManager::Instance().OpenInOwnTownWhenFree([] {
            // The view may open later than this call, and the attraction can be gone by then, so
            // the data is checked again at that moment.
            if (QuestManager::Instance().FacilityAttractionData)
                UIManager::Instance().ChangeToGUIView<FacilityAttractionWidget>(GUIViewOption::Quest);
        });
    UpdateMarkOf(attraction);
}

// What is told depends on whose town is on screen. In another town, only the player's own help
// gets a message, with the resident's name. At home the helper is named if `Avatars` knows the id;
// otherwise the text says that someone helped.
static void TellOfAttractionHelp(int64_t helperId) {
    auto& data = DataManager::Instance();
    auto tell = [](const char* key, const std::string& nickname) {
        auto text = StringUtil::GetUIString(key, "[00b080]" + nickname + "[-]");
        WidgetManager::Instance().AlertWithString(AlertMessageType::Info, text);
    };
    if (!data.IsInMyTown()) {
        if (helperId == data.MyAvatarID) tell("facility_alert_help_done", data.Resident->Nickname);
    } else if (auto helper = At(data.Avatars, helperId))
        tell("facility_alert_help_received_from", helper->Nickname);
    else
        WidgetManager::Instance().Alert(AlertMessageType::Info, "facility_alert_help_received_from_someone");
}

static void CountAttractionPlay(FacilityAttractionData& current, const Orvo::FacilityAttractionChangeHelperPlay& play) {
    auto& attraction = *current.FacilityAttraction;
    bool hasHelper = play.HelperId() > 0; // false: the owner has paid for the plays
    attraction.PlayValue = play.PlayValue;
    // The list can still be null here. It is created even for a play without a helper.
    if (!attraction.HelperInfoList) attraction.HelperInfoList = New<List<Ref<Orvo::AvatarBaseInfo>>>();
    if (hasHelper) attraction.HelperInfoList.push_back(play.HelperInfo);
    UpdateMarkOf(attraction);
    current.isAction = true;
    WidgetManager::Instance().TryWith<FacilityAttractionWidget>([](auto screen) { screen->UpdateView(); });
    if (hasHelper) TellOfAttractionHelp(play.HelperId());
}

void ApplyFacilityAttractionChanges(List<Ref<Orvo::FacilityAttractionChangeBase>> changes) {
    auto& quests = QuestManager::Instance();
    for (auto& change : changes) {
        // Read again for each change, so that a state change after an add in the same list reaches
        // the new attraction. It also keeps the old data at hand for its mark, once the add has
        // replaced it.
        auto current = quests.FacilityAttractionData;
        if (auto add = change->FacilityAttractionChangeAdd) {
            quests.FacilityAttractionData = New<FacilityAttractionData>(add->NewFacilityAttraction);
            if (current) UpdateMarkOf(*current->FacilityAttraction); // the previous attraction has expired
        } else if (auto state = change->FacilityAttractionChangeState; state && current)
            SetAttractionState(*current->FacilityAttraction, state->State);
        else if (auto play = change->FacilityAttractionChangePlay; play && current)
            CountAttractionPlay(*current, *play);
    }
    if (quests.FacilityAttractionData) quests.UpdateFacilityAttraction();
}

Routine ApplyFacilityAttractionChangesNoti(List<Ref<Orvo::FacilityAttractionChangeBase>> changes) {
    ApplyFacilityAttractionChanges(changes);
    co_return;
}
CHANGE_JOB(FacilityAttractionChangeBase, ApplyFacilityAttractionChangesNoti)
TOWN_NOTICE(FacilityAttractionChangeNoti, FacilityAttractionChangeList)
}
