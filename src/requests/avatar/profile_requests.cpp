/*
 * Changes the player's name, greeting, preferences and push setting, and fetches previews of
 * avatars. The name and the greeting change here only after the server has accepted them. The
 * preferences and the push setting change at once, and are set back after a failure. Functions
 * that change local data from a handler do so in queued jobs.
 */
#include "requests/avatar/profile_requests.h"
#include "engine/object/text_marks.h"
#include "foundation/log/log_channels.h"
#include "jobs/social/peer_jobs.h"
#include "jobs/social/social_info_jobs.h"
#include "platform/eventlog/social_events.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/avatar.h"
#include "protocol/list_search.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "ui/states/screens/currency_shops.h"

namespace NetworkHelper {
using namespace Orvo;

static void RenamePlayer(std::string typed) {
    auto& data = DataManager::Instance();
    // The request carries the text as typed, while the game keeps the escaped form, so that markup
    // in a name is shown as plain text.
    std::string nickname = EscapeMarkup(typed);
    data.MyAvatar->Nickname = nickname;
    // In another town, the name of the resident there must stay as it is.
    if (data.Resident && data.IsInMyTown()) data.Resident->ChangeNickname(nickname);
    QuillonHubMain::SetGameNickName(nickname, data.MyAvatar->Level);
    // Takes no name, so it has to come after the new one has been stored.
    Jobs::SendOwnDetails();
}

Ref<NetMessageContext> SendAvatarNicknameChange(std::string nickname) {
    auto req = New<AvatarNicknameChangeReq>();
    req->NewNickname = nickname;
    // The old name is read when sending, because RenamePlayer has replaced it by the time the log
    // entry is made.
    auto onSuccess = [nickname, oldName = DataManager::Instance().MyAvatar->Nickname.Get()](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->NicknameChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        Push([nickname] { RenamePlayer(nickname); });
        jobs.Log(Analytics::OnAvatarNicknameChange, oldName, nickname, ack->MoneyChangeList);
    };
    // If the crystals don't suffice, the shop opens instead of an alert.
    auto offerCrystals = [](auto, auto&) { Push([] { Screens::ShowDiamondShopWidget(); }); };
    return Send<AvatarNicknameChangeAck>(req, onSuccess)
        .AlertProhibition(NicknameResult::BadNickname, "Alert_BadNickname")
        .AlertProhibition(NicknameResult::DuplicatedNickname, "Alert_DuplicatedNickname")
        .OnResult(NicknameResult::UnderflowCrystal, offerCrystals);
}

Ref<NetMessageContext> SendAvatarGreetingChange(std::string newGreeting) {
    auto req = New<AvatarGreetingChangeReq>();
    req->NewGreeting = newGreeting;
    // Checks the town when the job runs, not when the request is sent, since the player may have
    // travelled in between.
    auto greet = [newGreeting] {
        auto& data = DataManager::Instance();
        if (data.Resident && data.IsInMyTown()) data.Resident->Greeting = EscapeMarkup(newGreeting);
    };
    return Send<AvatarGreetingChangeAck>(req, [greet](auto, auto&) {
        Push(greet);
    }).AlertProhibition(AvatarResult::BadGreeting, "Alert_Filter_Words");
}

void SendAvatarPreferenceUpdate(List<Ref<AvatarPreference>> avatarPreferenceList) {
    auto req = New<AvatarPreferenceUpdateReq>();
    req->AvatarPreferenceList = avatarPreferenceList;
    auto remember = [avatarPreferenceList] {
        for (auto& preference : OrEmpty(avatarPreferenceList))
            DataManager::Instance().MyAvatar->AvatarPreferences[preference->Type] = preference->Active;
    };
    // Must be created before `remember` runs, because it captures the preferences as they are now.
    // It puts back the whole set, not just the changed entries.
    auto undo = [before = DataManager::Instance().MyAvatar->AvatarPreferences] {
        DataManager::Instance().MyAvatar->AvatarPreferences = before;
    };
    remember(); // at once, so that the settings show the last choice
    // Remembers the choice a second time, because the failure of an earlier request may have
    // undone it. Say that one call switches A off and the next one B. If the first fails, its
    // `undo` brings back the set from before both, and the success of the second switches B off
    // again.
    Send<AvatarPreferenceUpdateAck>(req, [remember](auto, auto&) { Push(remember); })->OnFailure(undo);
}

void SendAvatarPushEnable(bool enable) {
    auto req = New<AvatarPushEnableReq>();
    req->Enable = enable;
    auto remember = [](bool enabled) { DataManager::Instance().PushEnabled = enabled; };
    remember(enable);
    // Success stores the value that the server reports, which has priority over the one requested.
    auto onSuccess = [=](auto ack, auto&) { Push([=] { remember(ack->Enable); }); };
    // Takes the opposite of `enable` as the old value, so this function is meant for real
    // switches, not for repeating the current setting.
    auto onFailure = [=](auto, auto&) { Push([=] { remember(!enable); }); };
    Send<AvatarPushEnableAck>(req, onSuccess).Otherwise(onFailure)->Then([enable](std::string result) {
        LCon::Log("设置交互推送 : {0}  返回结果 : {1}", enable ? "True" : "False", result);
    });
}

Ref<NetMessageContext> SendAvatarPreview(int64_t avatarId) {
    auto req = New<AvatarPreviewReq>();
    req->AvatarId = avatarId;
    auto onSuccess = [avatarId](auto ack, auto&) { Push(Jobs::ApplyAvatarSocialInfo(avatarId, ack->Preview)); };
    // No preview has arrived, but the refresh still lets the screens that wait for this avatar
    // react.
    return Send<AvatarPreviewAck>(req, onSuccess).Otherwise([avatarId] { Jobs::RefreshSocialInfo(avatarId); });
}
}
