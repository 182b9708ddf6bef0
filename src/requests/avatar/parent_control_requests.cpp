#include "requests/avatar/parent_control_requests.h"
#include "protocol/login.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// TODO the event log's OnParentControlModify and OnParentControlRemove
static void PushParentControl(
    ParentControlResult result, ParentControlMode mode, std::string password, ParentControlHandler ackHandler) {
    Push([=] {
        if (result == ParentControlResult::Success) {
            auto me = DataManager::Instance().MyAvatar;
            me->ParentControlMode = mode;
            me->ParentControlPassward = password;
        }
        if (ackHandler) ackHandler->Do(result);
    });
}

void SendParentControlModify(ParentControlMode mode, std::string password, ParentControlHandler ackHandler) {
    auto req = New<ParentControlModifyReq>();
    req->Mode = mode;
    req->Password = password;
    SendToTS(req)->Ack<ParentControlModifyAck>(
        [=](auto ack, auto) { PushParentControl(ack->Result, mode, password, ackHandler); });
}

void SendParentControlRemove(ParentControlHandler ackHandler) {
    SendToTS(New<ParentControlRemoveReq>())->Ack<ParentControlRemoveAck>([=](auto ack, auto) {
        PushParentControl(ack->Result, ParentControlMode::None, "", ackHandler);
    });
}
}
