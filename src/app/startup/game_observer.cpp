/*
 * Subscribes to a chain and handles both ways in which it can end. Completion only writes a log
 * line, while an error is unpacked into a result and passed to Report.
 */
#include "app/startup/game_observer.h"
#include "foundation/log/log_channels.h"
#include "platform/publisher/zentro_adapter.h"
#include "ui/states/screens/system_result_alert.h"

Ref<Disposable> GameObserver::Run(const FlowStep& chain) const {
    // The callback holds a copy of the observer, because callers run chains on temporary observers
    // that are gone before the chain ends.
    return chain.Subscribe(
        nullptr, nullptr, [observer = *this](rx::Error error) { observer.OnError(error); },
        [line = Kind() + " completed  tag : " + tag] { LCon::Log(line); });
}

void GameObserver::OnError(rx::Error error) const {
    try {
        // Rethrowing is the way to get at the type of a stored exception. The more specific type
        // is caught first, as it already carries a result code.
        std::rethrow_exception(error);
    } catch (const SystemResultException& e) {
        Report(e.Result, " result : " + Name(e.Result->ResultCode) + " ", e.what());
    } catch (const std::exception& e) {
        Report(SystemResult::New(SystemResultCode::UnknownResult)->SetException(error), "", e.what());
    }
}

void GameObserver::Report(Ref<SystemResult> result, const std::string& logDetail, const std::string& errorText) const {
    using enum Screens::ResultAction;
    std::string message = Kind() + " is error tag : " + tag;
    Screens::ProcessSystemResult(result, inTown ? RemainTown : Default);
    LCon::LogError(message + logDetail + " error : " + errorText);
    ZentroAdapter::TraceZLog(int(result->ResultCode), message, errorText);
}
