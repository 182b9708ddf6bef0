/*
 * Sends the requests that set and remove the parental lock, and on success brings the rest of the
 * game into line with the new mode. Both use PushParentControl, so a removal is just a change to
 * the mode None. The mode is stored on the avatar first, because the checks that follow ask the
 * avatar for it.
 */
#include "requests/avatar/parent_control_requests.h"
#include "core/config/game_config.h"
#include "features/chat/one_to_one_invitations.h"
#include "jobs/social/peer_jobs.h"
#include "platform/eventlog/social_events.h"
#include "protocol/login.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "world/pickups/letter_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// Everything happens in a single job, so no other job runs between storing the mode and applying
// it.
static void PushParentControl(ParentControlMode mode, std::string password) {
    Push([=] {
        auto me = DataManager::Instance().MyAvatar;
        me->ParentControlMode = mode;
        me->ParentControlPassward = password;
        // This only switches the setting on. Leaving the mode doesn't switch it off again.
        if (me->IsParentControlValue(ParentControlMode::ProtectCrystal))
            GameConfig::CurrentSetting->DiaDoubleTouch.Choose(true); // spending them then takes a second tap
        // An invitation that is still open is declined as if the player had tapped the button.
        if (me->IsParentControlValue(ParentControlMode::ProtectChat))
            WidgetManager::Instance().TryWith<OneToOneNotiWidget>([](auto proposal) { proposal->OnClickDeny(); });
        PackageManager::Instance().ApplyParentControl();
        LetterManager::Instance().ApplyParentControl();
        Jobs::SendOwnDetails();
    });
}

// After a failure, the screen that has sent the request closes without a warning.
static constexpr auto LeaveToTheScreen = [](auto, auto&) {};

Ref<NetMessageContext> SendParentControlModify(ParentControlMode mode, std::string password) {
    auto req = New<ParentControlModifyReq>();
    req->Mode = mode;
    req->Password = password;
    // Nothing is read from the response: the mode and password that were sent are the ones that
    // get stored.
    auto onSuccess = [=](auto, auto& jobs) {
        PushParentControl(mode, password);
        jobs.Log(Analytics::OnParentControlModify, int32_t(mode));
    };
    return Send<ParentControlModifyAck>(req, onSuccess).Otherwise(LeaveToTheScreen);
}

Ref<NetMessageContext> SendParentControlRemove() {
    auto onSuccess = [](auto, auto& jobs) {
        PushParentControl(ParentControlMode::None, "");
        jobs.Log(Analytics::OnParentControlRemove);
    };
    return Send<ParentControlRemoveAck>(New<ParentControlRemoveReq>(), onSuccess).Otherwise(LeaveToTheScreen);
}
}
