/*
 * Keeps the installation state and the delegates of all four SDK parts in one per-game object.
 * Install stores its settings and posts FinishInstall, which decides the outcome and reports it to
 * the main delegate. SetDelegate has to come before that step runs, because FinishInstall calls
 * the delegate unconditionally. The other three parts accept a delegate only once the installation
 * has succeeded.
 */
#include "platform/publisher/zentro_sdk.h"
#include "engine/rx/main_thread.h"
#include "platform/native/device_answers.h"

namespace {
struct ZentroSdkState final : Obj {
    bool installed = false;
    std::string gameId, gameKey, environment;
    Ptr<ZentroSdk::IDelegate> delegate;
    Ptr<ZentroSdkUtils::IDelegate> utilsDelegate;
    Ptr<ZentroPayment::IDelegate> paymentDelegate;
    Ptr<ZentroHelpshift::IDelegate> helpshiftDelegate;
};
PerGame<ZentroSdkState> zentro;

void FinishInstall() {
    constexpr int failedToInstall = 100;
    // An empty failure text means success. The flag is set before the delegate is called, so
    // OnSdkInstallSuccess can already register the other parts' delegates.
    zentro->installed = DeviceAnswers->Failure("init").empty();
    if (zentro->installed)
        zentro->delegate->OnSdkInstallSuccess("{}");
    else
        zentro->delegate->OnSdkInstallError(ZentroError::E(failedToInstall));
}
}

namespace ZentroSdk {
void SetDelegate(Ptr<IDelegate> sdkDelegate) { SetDelegateOnce(zentro->delegate, sdkDelegate); }

void Install(std::string gameId, std::string gameKey, std::string environment) {
    zentro->gameId = std::move(gameId);
    zentro->gameKey = std::move(gameKey);
    zentro->environment = std::move(environment);
    MainThread::Post(&FinishInstall);
}

bool IsSdkInstalled() { return zentro->delegate && zentro->installed; }

std::string GameId() { return zentro->gameId; }

std::string GameKey() { return zentro->gameKey; }

std::string Environment() { return zentro->environment; }
}

void ZentroSdkUtils::SetDelegate(Ptr<IDelegate> sdkDelegate) {
    ZentroSdk::SetPartDelegateOnce(zentro->utilsDelegate, sdkDelegate);
}

void ZentroPayment::SetDelegate(Ptr<IDelegate> sdkDelegate) {
    ZentroSdk::SetPartDelegateOnce(zentro->paymentDelegate, sdkDelegate);
}

void ZentroHelpshift::SetDelegate(Ptr<IDelegate> sdkDelegate) {
    ZentroSdk::SetPartDelegateOnce(zentro->helpshiftDelegate, sdkDelegate);
}
