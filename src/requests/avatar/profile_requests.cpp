#include "requests/avatar/profile_requests.h"
#include "platform/eventlog/social_events.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/avatar.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
using namespace Orvo;

static void RenamePlayer(std::string nickname) {
    auto& data = DataManager::Instance();
    data.MyAvatar->Nickname = nickname;
    if (data.Resident && data.IsInMyTown()) data.Resident->ChangeNickname(nickname);
    QuillonHubMain::SetGameNickName(nickname, data.MyAvatar->Level);
}

void SendAvatarNicknameChange(std::string nickname, Ref<GOAction<NicknameResult>> ackHandler) {
    auto req = New<AvatarNicknameChangeReq>();
    req->NewNickname = nickname;
    auto onSuccess = [nickname, oldName = DataManager::Instance().MyAvatar->Nickname.Get()](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->NicknameChangeList, ack->MoneyChangeList, ack->MoneyAchieveEventChangeList);
        Push([nickname] { RenamePlayer(nickname); });
        jobs.Log(Analytics::OnAvatarNicknameChange, oldName, nickname, ack->MoneyChangeList);
    };
    auto offerCrystals = [](auto, auto&) { Push([] { UIManager::Instance().ShowDiamondShopWidget(); }); };
    Send<AvatarNicknameChangeAck>(req, onSuccess)
        .Prohibit(NicknameResult::BadNickname, "Alert_BadNickname")
        .Prohibit(NicknameResult::DuplicatedNickname, "Alert_DuplicatedNickname")
        .Except(NicknameResult::UnderflowCrystal, offerCrystals)
        .Finally(ackHandler);
}
}
