/*
 * Decides what happens when a response arrives: the success handler, a handler for one named
 * result, the general fallback, or the context's automatic warning. It also provides the handler
 * for full storage, which keeps several refusals from opening the same window again and again.
 */
#include "requests/request_helper.h"
#include "features/storage/storage_full_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/messages.h"

namespace NetworkHelper {
namespace {
struct FullStorageReports final : Obj {
    int shown = 0;
};
PerGame<FullStorageReports> fullStorageReports;
}

Action<> StorageFullHandler(Blueprint::StuffType store) {
    return [store] {
        // On a slow connection, several things may be refused before the player has read about the first one.
        if (WidgetManager::Instance().IsActive(StorageFullWidget::Id)) return;
        // The count is read when the refusal arrives and compared when the UI is free. If two
        // refusals wait with shownBefore 0, the first raises `shown` to 1 and opens the window,
        // and the second finds 1 instead of 0 and stops. A refusal after that starts from 1 and
        // can open it again.
        UIManager::Instance().OpenNowOrWhenFree([store, shownBefore = fullStorageReports->shown] {
            if (fullStorageReports->shown != shownBefore) return;
            ++fullStorageReports->shown;
            Screens::StorageFull(store);
        });
    };
}

void ResponseHandler::SetAlertFor(std::string result, std::string textKey, bool isProhibition) {
    auto type = isProhibition ? AlertMessageType::Prohibition : AlertMessageType::Info;
    // Replaces any handler already set for the same result.
    exceptions[result] = [type, textKey](Ref<Record>) { WidgetManager::Instance().Alert(type, textKey); };
}

void ResponseHandler::ListenTo(NetMessageContext& context) {
    context.Ack<Record>([SELF](const Record& response) { return ResultIfExpectedType(response); },
        [SELF](Ref<Record> response, Ref<NetMessageContext> context) { Handle(response, *context); });
}

// A response of a different type doesn't count as a success.
std::string ResponseHandler::ResultIfExpectedType(const Record& response) const {
    // Types are compared by address, so `responseType` must point to the very descriptor that
    // type() returns.
    return &response.type() == responseType ? ResultName(response) : "";
}

void ResponseHandler::Handle(Ref<Record> response, NetMessageContext& context) const {
    if (&response->type() != responseType) return;
    std::string result = ResultIfExpectedType(*response);
    // Success returns before the exceptions are searched, so a handler registered for "Success"
    // would not run.
    if (result == "Success") return onSuccess(response);
    auto exception = exceptions.find(result);
    bool isNamed = exception != exceptions.end();
    // The automatic warning is turned off only if a handler takes over. A result with neither a
    // named handler nor a fallback keeps it, so the player still learns of the failure.
    if (isNamed || otherwise) context.NoAutoWarning();
    Call(isNamed ? exception->second : otherwise, response);
}
}
