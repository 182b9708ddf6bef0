/*
 * Sends changes to the town and brings the local town data in line with the outcome. New sites and
 * towns come from the change lists of the response. The name is instead written from the text that
 * was sent, and the sky setting is written before the response and rolled back on failure.
 */
#include "requests/town/town_requests.h"
#include "engine/object/text_marks.h"
#include "platform/eventlog/town_events.h"
#include "protocol/town.h"
#include "requests/request_helper.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendSiteOpen(int slotId) {
    auto req = New<SiteOpenReq>();
    req->FieldSlotRef = slotId;
    return Send<SiteOpenAck>(req, [slotId](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->LevelChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->SiteChangeList, ack->AchievementChangeList);
        jobs.Log(Analytics::OnSiteOpen, slotId);
    });
}

Ref<NetMessageContext> SendTownAdd(int townRefID) {
    auto req = New<TownAddReq>();
    req->TownRef = townRefID;
    return Send<TownAddAck>(req, [townRefID](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList, ack->TicketChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList, ack->TownChangeList, ack->ArtifactMixerChangeList);
        jobs.Log(Analytics::OnTownAdd, townRefID);
    }).Ignore(TownResult::AlreadyAdded); // the town has just been bought
}

void SendTownNameChange(std::string townName) {
    auto req = New<TownNameChangeReq>();
    req->TownName = townName;
    // Only the local copy is escaped; the request carries the name as typed. The closure owns its
    // copy of the name, because it runs after this function has returned.
    auto rename = [townName] { DataManager::Instance().Town->Name = EscapeMarkup(townName); };
    Send<TownNameChangeAck>(req, [rename](auto, auto&) {
        Push(rename);
    }).AlertProhibition(TownResult::BadTownName, "Alert_Filter_Words");
}

void SendTownDayNightStateChangeReq(TownDayNightState townDayNightState) {
    auto req = New<TownDayNightStateChangeReq>();
    req->State = townDayNightState;
    auto town = DataManager::Instance().Town;
    // Set at once, so that the settings show the last choice. The sky changes with the response.
    auto before = std::exchange(town->TownDayNightState, townDayNightState);
    // The failure handler holds copies of `town` and `before`, so it restores the earlier state on
    // the same town object.
    SendForChanges(req, &TownDayNightStateChangeAck::TownChangeList)->OnFailure([=] {
        town->TownDayNightState = before;
    });
}
}
