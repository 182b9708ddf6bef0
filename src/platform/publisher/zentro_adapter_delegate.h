/*
 * Collects the callbacks of the publisher's SDK and of the regional SDK in a single object, so
 * that install, login, session and purchase results meet in shared state. The public handlers hold
 * what is waiting for an installation, a login or a session, while sdkInstalled and loginResult
 * keep what is known between callbacks. Purchase callbacks are separate: they work on the purchase
 * state in zentro_payments.cpp instead of the fields here. Other code reaches the object through
 * ZentroAdapter::sdkDelegate.
 */
#pragma once
#include "engine/object/per_game.h"
#include "platform/publisher/koru/koru_one_sdk.h"
#include "platform/publisher/zentro_account.h"
#include "platform/publisher/zentro_adapter.h"
#include "platform/publisher/zentro_sdk.h"
#include <nlohmann/json.hpp>

// Receives all messages of the publisher's SDKs and stores the state of ZentroAdapter.
class ZentroAdapterDelegate : public Obj,
                              public ZentroSdk::IDelegate,
                              public ZentroSdkUtils::IDelegate,
                              public ZentroAccount::IDelegate,
                              public ZentroPayment::IDelegate,
                              public ZentroHelpshift::IDelegate,
                              public KoruOneSDK::ICallBack {
public:
    using Text = const std::string&;

    ZentroAdapter::InstallHandler installHandler;
    ZentroAdapter::LoginHandler loginHandler;
    Ref<GOAction<bool>> openSessionHandler;
    bool sdkInstalled = false;
    nlohmann::json loginResult; // null: not logged in

    static void AskToQuit();

    // ---- the publisher's own SDK
    void OnSdkInstallSuccess(Text config) override;
    void OnSdkInstallError(const ZentroError& error) override;
    void OnReceiveNotificationMessage(Text message) override;
    void OnZentroSdkPushRegisterReadyMessage(Text message) override; // this device can receive notifications
    void OnReceiveMarketingMessage(Text message) override;
    // Not marked override like its neighbours, so the compiler won't report it if its signature
    // drifts away from its callers' expectations.
    void OnPushNotificationClickBack(Text message); // the player tapped a notification, which may contain a reward
    void OnZentroSdkUtilsGetGaidSuccess(Text) override {}
    void ztDidReceiveUnreadMessagesCount(int count) override;

    void OnOpenSession(bool isLoggedIn) override;
    void OnLoginSuccess(const ZentroSession& session) override;
    void OnLoginError(const ZentroError& error) override;
    void OnResetPasswordSuccess(Text ztid) override;
    void OnResetPasswordError(const ZentroError& error) override;
    void OnLogout() override;
    void OnBindAccountSuccess(const ZentroSession& session) override;
    void OnBindAccountError(const ZentroError& error) override;
    void OnUnbindAccountSuccess(const ZentroSession& session) override;
    void OnUnbindAccountError(const ZentroError& error) override;
    void OnCloseUserCenter() override;
    void OnGetUserData(Text userInfo) override;
    void OnShareSuccess() override;
    void OnShareError(Text message) override;
    void OnWeChatInstalled(bool isInstalled) override;

    // ---- the regional SDK
    void onKoruSdkInitSuccess() override;
    void onKoruSdkInitFail(Text errorMsg) override;
    void onKoruSdkLoginSuccess(Text loginJson) override;
    void onKoruSdkLoginFail(Text errorMsg) override;
    void onKoruSdkLoginCancel() override;
    void onKoruSdkLogoutSuccess() override;
    void onKoruSdkLogoutFailed(Text msg) override;
    void onKoruSdkSwitchAccount(Text msg) override;
    void commonCallBack(Text json) override;
    void onKoruSDKComplete() override;
    void onKoruSdkChannelHasExitView() override; // the player chose to quit in the store's dialog
    void onKoruSdkGameHasExitView() override;
    void onKoruSdkUnreadCacheCount(Text count) override;
    void onKoruSDKShareCallback(Text resp) override;

    // ---- purchases: zentro_payments.cpp
    void OnInitializeSuccess(const std::vector<ZentroProduct>& products) override; // `products`: what the store sells
    void OnInitializeError(const ZentroError& error) override;
    // The store's word isn't enough to hand out goods: this starts polling the town server.
    // `throughCargo` is the order's data, JSON text in which "orderId" names the server's order.
    void OnPurchaseSuccess(Text productId, Text throughCargo) override;
    void OnCheckRestore(const std::vector<RestoreProduct>& products) override;
    // Comes without the order's data, so it can only be logged and passed to the scripts. The
    // variant below can also close the order.
    void OnPurchaseError(const ZentroError& error) override;
    void OnPurchaseErrorWithThroughCargo(const ZentroError& error, Text throughCargo) override;
    // The order's data is the text under "msg" in this JSON, whereas onKoruSdkPayCancel receives
    // the data directly as its argument.
    void onKoruSdkPaySuccess(Text payJson) override;
    void onKoruSdkPayFail(Text errorMsg) override;
    void onKoruSdkPayCancel(Text msg) override;
    // Remembers that the player has ordered, which makes a later onKoruSdkPayCancel ask the server
    // instead of closing the order at once.
    void onKoruSdkPayOrdered(Text msg) override;

private:
    void CallInstallHandler(Text error, Text config);
    void FailInstall(Text error);
    void CallLoginHandler(int code, Text value);
    void OnLoggedOut();
};

namespace ZentroAdapter {
// Being inline, this is one and the same variable in each source file that includes the header, so
// they all see the same handlers and login state.
inline PerGame<ZentroAdapterDelegate> sdkDelegate;
}
