#include "requests/request_helper.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/messages.h"

namespace NetworkHelper {
Action<> StorageFull(Blueprint::StuffType store) {
    return [store] { UIManager::Instance().OpenNowOrWhenFree([store] { Screens::StorageFull(store); }); };
}

void AnswerHandler::SetAlertFor(std::string result, std::string textKey, bool prohibits) {
    auto type = prohibits ? AlertMessageType::Prohibition : AlertMessageType::Info;
    exceptions[result] = [type, textKey](Ref<Record>) { WidgetManager::Instance().Alert(type, textKey); };
}

void AnswerHandler::ListenTo(NetMessageContext& context) {
    context.Ack<Record>([SELF](const Record& answer) { return ResultOf(answer); },
        [SELF](Ref<Record> answer, Ref<NetMessageContext> context) { Handle(answer, *context); });
}

// A response of another type doesn't count as a success.
std::string AnswerHandler::ResultOf(const Record& answer) const {
    return &answer.type() == answerType ? ResultName(answer) : "";
}

void AnswerHandler::Handle(Ref<Record> answer, NetMessageContext& context) const {
    if (&answer->type() != answerType) return;
    std::string result = ResultOf(*answer);
    if (result == "Success") return onSuccess(answer);
    auto exception = exceptions.find(result);
    bool isNamed = exception != exceptions.end();
    if (isNamed || otherwise) context.NoAutoWarning();
    Call(isNamed ? exception->second : otherwise, answer);
}
}
