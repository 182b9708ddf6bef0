/*
 * Sends, reads and removes letters, and buys letter paper with crystals. Adding a letter and
 * buying paper both return the current paper state, which replaces the one in MyAvatar. Reading
 * applies the letter's change first and then opens the letter screen once the UI is free.
 */
#include "requests/social/letter_requests.h"
#include "features/gifts/leaving.h"
#include "features/gifts/letter_widget.h"
#include "jobs/social/left_things_jobs.h"
#include "platform/eventlog/change_events.h"
#include "platform/eventlog/social_events.h"
#include "protocol/mail.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// A response without paper info leaves the stored state as it is, so callers can pass the field on
// unchecked.
static void ApplyLetterPaper(Ref<LetterPaperInfo> paper) {
    if (paper) Push([paper] { DataManager::Instance().MyAvatar->LetterPaper = paper; });
}

Ref<NetMessageContext> SendLetterAdd(std::string text, Ref<GrPos> pos) {
    auto req = New<LetterAddReq>();
    req->Text = text;
    req->Pos = pos;
    req->TownRef = DataManager::Instance().Town->TownRefID;
    // Text and resident ID are captured at sending time, because the player may have left the town
    // before the response arrives and the log needs the original values.
    auto onSuccess = [text, residentID = DataManager::Instance().Resident->ID](auto ack, auto& jobs) {
        ApplyLetterPaper(ack->LetterPaperInfo);
        jobs.ApplyChanges(ack->LetterChangeList, ack->BingoChangeList);
        // Comes after the change list with the new letter, as with the other things that are left
        // in a town.
        Push(Leaving::MovePlayerAside);
        jobs.ApplyNonAssets(ack->MainQuestChangeList, ack->DailyMissionChangeList);
        jobs.Log(Analytics::OnLetterAdd, residentID, text);
    };
    return Send<LetterAddAck>(req, onSuccess) // after these failures, the screen stays open with the player's text
        .AlertInfo(LetterResult::OverflowTownLetter, "Alert_OverflowLetter")
        .AlertInfo(LetterResult::UnderflowLetterPaper, "Alert_NoLetterPaper")
        .AlertInfo(LetterResult::BadParentControlMode, "Alert_TakesNoMail")
        .AlertProhibition(LetterResult::BadText, "Alert_Filter_Words");
}

Ref<NetMessageContext> SendLetterRead(int letterNo) {
    auto req = New<LetterReadReq>();
    req->LetterNo = letterNo;
    return Send<LetterReadAck>(req,
        [letterNo](auto ack, auto& jobs) {
            jobs.ApplyChanges(ack->LetterChangeList);
            // Only the screen is skipped here; the change list above has already been applied.
            if (!ack->LetterDetail) return;
            // Everything is captured by copy, as `open` may run after this handler has returned,
            // when the UI becomes free.
            auto open = [=] {
                UIManager::Instance().ChangeToGUIView<LetterWidget>(
                    GUIViewOption::Default, [=](auto screen) { screen->SetReadMode(letterNo, ack->LetterDetail); });
            };
            Push([open] { UIManager::Instance().OpenNowOrWhenFree(open); });
        })
        .AlertInfo(LetterResult::BadLetterNo, "Alert_GoneMeanwhile")
        ->OnCatch("BadLetterNo", [letterNo] { Jobs::RemoveLetter(letterNo); });
}

Ref<NetMessageContext> SendLetterRemove(int letterNo) {
    auto req = New<LetterRemoveReq>();
    req->LetterNo = letterNo;
    // The pointer to the member tells SendForChanges which list of the response to apply, so no
    // handler is needed. A letter that is already gone is what the player wanted, hence the
    // Ignore.
    return SendForChanges(req, &LetterRemoveAck::LetterChangeList).Ignore(LetterResult::BadLetterNo);
}

Ref<NetMessageContext> SendLetterPaperAddNow(int crystalCost) {
    auto req = New<LetterPaperAddNowReq>();
    req->CostCrystal = crystalCost;
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.ApplyAssets(ack->MoneyChangeList);
        ApplyLetterPaper(ack->LetterPaperInfo);
        // Captures just the money list, which is all that the event needs from the response.
        jobs.Log(
            [money = ack->MoneyChangeList] { Analytics::OnMoneyChanged(Analytics::Source::LetterPaperAddNow, money); });
    };
    return Send<LetterPaperAddNowAck>(req, onSuccess);
}
}
