#include "platform/native/notice_messages.h"
#include "foundation/text/json_util.h"
#include "platform/native/notice_net_client.h"

std::string PlayerLoginRst::ToJson() const {
    return JsonUtil::Write(nlohmann::ordered_json{{"playerId", playerId}, {"token", token}});
}

void PlayerLoginAck::Read(const nlohmann::json& fields) {
    error = int(JsonUtil::GetNumber(fields, "error"));
    errorMessage = JsonUtil::GetText(fields, "errorMessage");
}

void PlayerLoginAck::OnReceive() {
    if (error != 0) NoticeNetClient::Stop();
}

void PaymentCallbackNoti::Read(const nlohmann::json& fields) {
    auto payment = JsonUtil::Get(fields, "Payment");
    Payment = {int(JsonUtil::GetNumber(payment, "PaymentRef")), int(JsonUtil::GetNumber(payment, "SaleItemRef"))};
    OrderId = JsonUtil::GetText(fields, "OrderId");
}
