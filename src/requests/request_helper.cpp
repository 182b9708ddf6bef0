#include "requests/request_helper.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/messages.h"

namespace NetworkHelper {
Action<> StorageFullHandler(Blueprint::StuffType store) {
    return [store] { UIManager::Instance().OpenNowOrWhenFree([store] { Screens::StorageFull(store); }); };
}

void ResponseHandler::SetAlertFor(std::string result, std::string textKey, bool isProhibition) {
    auto type = isProhibition ? AlertMessageType::Prohibition : AlertMessageType::Info;
    exceptions[result] = [type, textKey](Ref<Record>) { WidgetManager::Instance().Alert(type, textKey); };
}

void ResponseHandler::ListenTo(NetMessageContext& context) {
    context.Ack<Record>([SELF](const Record& response) { return ResultIfExpectedType(response); },
        [SELF](Ref<Record> response, Ref<NetMessageContext> context) { Handle(response, *context); });
}

// A response of a different type doesn't count as a success.
std::string ResponseHandler::ResultIfExpectedType(const Record& response) const {
    return &response.type() == responseType ? ResultName(response) : "";
}

void ResponseHandler::Handle(Ref<Record> response, NetMessageContext& context) const {
    if (&response->type() != responseType) return;
    std::string result = ResultIfExpectedType(*response);
    if (result == "Success") return onSuccess(response);
    auto exception = exceptions.find(result);
    bool isNamed = exception != exceptions.end();
    if (isNamed || otherwise) context.NoAutoWarning();
    Call(isNamed ? exception->second : otherwise, response);
}
}
