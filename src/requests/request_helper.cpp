#include "requests/request_helper.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace NetworkHelper {
Action<> StorageFull(Blueprint::StuffType store) {
    return [store] { UIManager::Instance().OpenForAnswer([store] { UIManager::Instance().StorageFull(store); }); };
}

void AnswerHandler::AlertOf(std::string result, std::string textKey, bool prohibits) {
    auto type = prohibits ? AlertMessageType::Prohibition : AlertMessageType::Info;
    exceptions[result] = [type, textKey](Ref<Record>) { WidgetManager::Instance().Alert(type, textKey); };
}

void AnswerHandler::ListenTo(Ref<NetMessageContext> context) {
    if (context) context->Ack([SELF](Ref<Record> answer, Ref<NetMessageContext>) { Handle(answer); });
}

void AnswerHandler::LeaveWarningTo(Ref<NetMessageContext> context) {
    warns = false;
    if (!context) return;
    context->Ack<Record>([SELF](const Record& answer) { return ResultOf(answer); },
        [SELF](Ref<Record> answer, Ref<NetMessageContext> context) {
            Handle(answer);
            if (exceptions.contains(ResultOf(*answer))) context->NoAutoWarning();
        });
}

// The success of something else is none.
std::string AnswerHandler::ResultOf(const Record& answer) const {
    return &answer.type() == answerType ? ResultName(answer) : "";
}

void AnswerHandler::Handle(Ref<Record> answer) const {
    if (&answer->type() != answerType) {
        if (warns) Push(Jobs::WarningMessage(ResultOf(*answer), answer));
        return;
    }
    Guard("answer", [&] { HandleResult(answer); }); // whatever it throws, the caller is told
    Call(last, answer);
}

void AnswerHandler::HandleResult(Ref<Record> answer) const {
    std::string result = ResultOf(*answer);
    if (result == "Success") return onSuccess(answer);
    if (auto exception = exceptions.find(result); exception != exceptions.end())
        Call(exception->second, answer);
    else if (otherwise)
        otherwise(answer);
    else if (warns)
        PushWarning(answer);
}
}
