#pragma once
#include "engine/object/component.h"
#include "platform/publisher/koru/koru_one_types.h"
#include "platform/publisher/koru/koru_sdk_engine_wrapper.h"

struct UserInfo { // the player's data for the publisher
    std::string balance, lv, partyName, roleCreateTime, roleId, roleName, vip;
    int zoneId = 0;
    std::string zoneName;
    std::string ToJson() const;
};

struct OrderParam { // a purchase order for the store
    std::string orderNum, price;
    int serverId = 0, appServerId = 0, exchangeRate = 0;
    std::string productName, productDesc;
    int productCount = 0;
    std::string productId, balance, vip, lv, partyName, roleName, roleId, serverName, company, currencyName;
    std::string gameExtra; // returned with the response
    std::string ToJson() const;
};

// The publisher's SDK: converts the game's values for it and passes its messages to the delegate.
class KoruOneSDK final : public Component {
public:
    struct ICallBack {
        virtual ~ICallBack() = default;
        virtual void onKoruSdkInitSuccess() = 0;
        virtual void onKoruSdkInitFail(const std::string& errorMsg) = 0;
        virtual void onKoruSdkLoginSuccess(const std::string& loginJson) = 0;
        virtual void onKoruSdkLoginFail(const std::string& errorMsg) = 0;
        virtual void onKoruSdkLoginCancel() = 0;
        virtual void onKoruSdkPaySuccess(const std::string& payJson) = 0;
        virtual void onKoruSdkPayFail(const std::string& errorMsg) = 0;
        virtual void onKoruSdkPayCancel(const std::string& msg) = 0;
        virtual void onKoruSdkPayOrdered(const std::string& msg) = 0;
        virtual void onKoruSdkLogoutSuccess() = 0;
        virtual void onKoruSdkLogoutFailed(const std::string& msg) = 0;
        virtual void onKoruSdkSwitchAccount(const std::string& msg) = 0;
        virtual void commonCallBack(const std::string& json) = 0;
        virtual void onKoruSDKComplete() = 0;
        virtual void onKoruSdkChannelHasExitView() = 0;
        virtual void onKoruSdkGameHasExitView() = 0;
        virtual void onKoruSdkUnreadCacheCount(const std::string& count) = 0;
        virtual void onKoruSDKShareCallback(const std::string& resp) = 0;
    };

    static constexpr char SDK_VERSION[] = "1.0.2";
    static Ptr<KoruOneSDK> Instance(); // null before the installation

    void Awake() override;
    void SetDelegate(Ptr<ICallBack> sdkDelegate); // only the first delegate is used
    static void SetGameObjectAndDelegate(const std::string& gameObjectName, Ptr<ICallBack> sdkDelegate);

    static void koruOpenSDKInit();
    static void koruOpenSDKLogout(); // without a login, this and koruOpenSDKPay fail immediately
    static void koruOpenSDKPay(const OrderParam& orderparam);
    static void koruOpenSDKTracePayment(const OrderParam& orderparam);
    static void koruOpenSDKSetLoginType(LoginType type);
    static void koruOpenSDKSubmitUserInfo(UserInfoType type, const UserInfo& user);
    static void koruOpenSDKShare(SharePlatformType platform, ShareType type, const std::string& title,
        const std::string& description, const std::string& content, const std::string& picPath,
        const std::string& picResid, const std::string& url, bool friendsOrCircle);
    static void koruOpenRunSupportedMethod(
        const std::string& method, const std::string& classPath, const std::vector<std::string>& param = {}) {
        KoruSdkEngineWrapper::koruOpenRunSupportedMethod(method, classPath, param);
    }

    // Functions of the SDK whose arguments don't have to be converted.
    static constexpr auto& koruOpenSDKSetRemateUrl = KoruSdkEngineWrapper::koruOpenSDKSetRemateUrl;
    static constexpr auto& koruOpenSDKCheckInit = KoruSdkEngineWrapper::koruOpenSDKCheckInit;
    static constexpr auto& koruOpenSDKLogin = KoruSdkEngineWrapper::koruOpenSDKLogin;
    static constexpr auto& koruOpenSDKCheckLogin = KoruSdkEngineWrapper::koruOpenSDKCheckLogin;
    static constexpr auto& koruOpenSDKGetUid = KoruSdkEngineWrapper::koruOpenSDKGetUid;
    static constexpr auto& koruOpenSDKGetToken = KoruSdkEngineWrapper::koruOpenSDKGetToken;
    static constexpr auto& koruOpenSDKGetUserSession = KoruSdkEngineWrapper::koruOpenSDKGetUserSession;
    static constexpr auto& koruOpenSDKGetChannelId = KoruSdkEngineWrapper::koruOpenSDKGetChannelId;
    static constexpr auto& koruOpenSDKGetChannelName = KoruSdkEngineWrapper::koruOpenSDKGetChannelName;
    static constexpr auto& koruOpenSDKExit = KoruSdkEngineWrapper::koruOpenSDKExit;
    static constexpr auto& koruOpenSDKGameServerIn = KoruSdkEngineWrapper::koruOpenSDKGameServerIn;
    static constexpr auto& koruOpenSDKGameServerOut = KoruSdkEngineWrapper::koruOpeSDKGameServerOut;
    static constexpr auto& koruOpenSDKTraceCustome = KoruSdkEngineWrapper::koruOpenSDKBiCustome;
    static constexpr auto& koruOpenSDKTraceNewUser = KoruSdkEngineWrapper::koruOpenSDKBiNewUser;
    static constexpr auto& koruOpenSDKTraceSessionStart = KoruSdkEngineWrapper::koruOpenSDKBiSessionStart;
    static constexpr auto& koruOpenSDKTraceSessionEnd = KoruSdkEngineWrapper::koruOpenSDKBiSessionEnd;
    static constexpr auto& koruOpenSDKTraceZLog = KoruSdkEngineWrapper::koruOpenSDKBiZLog;
    static constexpr auto& koruOpenSDKClientDelegate = KoruSdkEngineWrapper::koruOpenSDKClientDelegate;
    static constexpr auto& koruOpenSDKClientRequestUnreadMessageCount =
        KoruSdkEngineWrapper::koruOpenSDKClientRequestUnreadMessageCount;
    static constexpr auto& koruOpenSDKShowFAQs = KoruSdkEngineWrapper::koruOpenSDKClientFAQs;
    static constexpr auto& koruOpenSDKShowConversation = KoruSdkEngineWrapper::koruOpenSDKClientConversation;
    static constexpr auto& koruOpenIsMethodSupported = KoruSdkEngineWrapper::koruOpenIsMethodSupported;
    static constexpr auto& koruOpenRunSupportedMethodHasReturnString = KoruSdkEngineWrapper::koruOpenMethodReturnStr;

    // Messages from the SDK.
    void onKoruSdkInitSuccess() { Callback().onKoruSdkInitSuccess(); }
    void onKoruSdkInitFail(std::string errorMsg) { Callback().onKoruSdkInitFail(errorMsg); }
    void onKoruSdkLoginSuccess(std::string loginJson) { Callback().onKoruSdkLoginSuccess(loginJson); }
    void onKoruSdkLoginFail(std::string errorMsg) { Callback().onKoruSdkLoginFail(errorMsg); }
    void onKoruSdkLoginCancel();
    void onKoruSdkPaySuccess(std::string payJson) { Callback().onKoruSdkPaySuccess(payJson); }
    void onKoruSdkPayFail(std::string errorMsg) { Callback().onKoruSdkPayFail(errorMsg); }
    void onKoruSdkPayCancel(std::string msg) { Callback().onKoruSdkPayCancel(msg); }
    void onKoruSdkPayOrdered(std::string msg) { Callback().onKoruSdkPayOrdered(msg); }
    void onKoruSdkLogoutSuccess() { Callback().onKoruSdkLogoutSuccess(); }
    void onKoruSdkLogoutFailed(std::string msg) { Callback().onKoruSdkLogoutFailed(msg); }
    void onKoruSdkSwitchAccount(std::string msg) { Callback().onKoruSdkSwitchAccount(msg); }
    void onKoruSdkCommonCallBack(std::string json) { Callback().commonCallBack(json); }
    void onKoruSDKComplete() { Callback().onKoruSDKComplete(); }
    void onKoruSdkChannelHasExitView() { Callback().onKoruSdkChannelHasExitView(); }
    void onKoruSdkGameHasExitView() { Callback().onKoruSdkGameHasExitView(); }
    void onKoruSdkUnreadCacheCount(std::string count) { Callback().onKoruSdkUnreadCacheCount(count); }
    void onKoruSDKShareCallback(std::string resp) { Callback().onKoruSDKShareCallback(resp); }

private:
    static ICallBack& Callback();
};
