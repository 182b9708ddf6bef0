#pragma once
#include "engine/object/obj.h"
#include "platform/publisher/payments/zentro_product.h"
#include "platform/publisher/sdk_delegate.h"
#include "platform/publisher/zentro_error.h"
#include <optional>

// The publisher's own SDK, for builds without a store. The game uses the regional one (KoruOneSDK), and never installs
// this one. Before the installation, its parts accept no delegates.
namespace ZentroSdk {
struct IDelegate {
    virtual ~IDelegate() = default;
    virtual void OnSdkInstallSuccess(const std::string& config) = 0;
    virtual void OnSdkInstallError(const ZentroError& error) = 0;
    virtual void OnReceiveNotificationMessage(const std::string& message) = 0;
    virtual void OnZentroSdkPushRegisterReadyMessage(const std::string& message) = 0;
    virtual void OnReceiveMarketingMessage(const std::string& message) = 0;
};
inline constexpr char SDK_VERSION[] = "3.1.2";

void SetDelegate(Ptr<IDelegate> sdkDelegate);
void Install(std::string gameId, std::string gameKey, std::string environment); // the result arrives in a later frame
bool IsSdkInstalled();
// These three return an empty string before the installation.
std::string GameId();
std::string GameKey();
std::string Environment();

template<class I> void SetPartDelegateOnce(Ptr<I>& kept, Ptr<I> sdkDelegate) {
    if (sdkDelegate && !IsSdkInstalled()) return Log::Error("[zensdk] Please call ZentroSdk.Instance.Install() first.");
    SetDelegateOnce(kept, sdkDelegate);
}
}

// On this platform, the next three parts do nothing, and their delegates are never called.
namespace ZentroSdkUtils {
struct IDelegate {
    virtual ~IDelegate() = default;
    virtual void OnZentroSdkUtilsGetGaidSuccess(const std::string& gaid) = 0;
};
void SetDelegate(Ptr<IDelegate> sdkDelegate);
inline std::optional<std::string> GetDeviceName() { return {}; }
inline std::optional<std::string> GetOsName() { return {}; }
inline std::optional<std::string> GetOsVersion() { return {}; }
}

namespace ZentroPayment {
struct IDelegate {
    virtual ~IDelegate() = default;
    virtual void OnInitializeSuccess(const std::vector<ZentroProduct>& products) = 0;
    virtual void OnInitializeError(const ZentroError& error) = 0;
    virtual void OnPurchaseSuccess(const std::string& productId, const std::string& throughCargo) = 0;
    virtual void OnCheckRestore(const std::vector<RestoreProduct>& products) = 0;
    virtual void OnPurchaseError(const ZentroError& error) = 0;
    virtual void OnPurchaseErrorWithThroughCargo(const ZentroError& error, const std::string& throughCargo) = 0;
};
void SetDelegate(Ptr<IDelegate> sdkDelegate);
}

namespace ZentroHelpshift {
struct IDelegate {
    virtual ~IDelegate() = default;
    virtual void ztDidReceiveUnreadMessagesCount(int count) = 0;
};
void SetDelegate(Ptr<IDelegate> sdkDelegate);
}
