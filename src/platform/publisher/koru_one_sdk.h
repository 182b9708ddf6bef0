#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

enum class LoginType : int32_t;
NAMED_ENUM(UserInfoType, CREATE_ROLE, LOGIN, ROLE_LEVEL_CHANGE, EXIST)
NAMED_ENUM(SharePlatformType, QQ, WECHAR)
NAMED_ENUM(ShareType, TEXT, PIC, VIDOE, WEBPAGE)

struct UserInfo { // the player as the publisher knows him
    std::string balance, lv, partyName, roleCreateTime, roleId, roleName, vip;
    int zoneId = 0;
    std::string zoneName;
    std::string ToJson() const;
};

struct ShareContent {
    SharePlatformType platform;
    ShareType type;
    std::string title, description, content, picPath, picResid, url;
    bool friendsOrCircle; // false: to a friend
    std::string ToJson() const;
};

// The publisher's SDK: turns what the game says into its words, and hands its answers on.
class KoruOneSDK final : public Component {
public:
    struct ICallBack : Obj {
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

    void Awake() override;
    void SetDelegate(Ref<ICallBack> sdkDelegate); // the first one stays

    void koruOpenSDKInit();
    void koruOpenSDKLogout();
    static void koruOpenSDKSetLoginType(LoginType type);
    static void koruOpenSDKSubmitUserInfo(UserInfoType type, const UserInfo& user);

    // The SDK's messages.
    void onKoruSdkInitSuccess() { callback->onKoruSdkInitSuccess(); }
    void onKoruSdkInitFail(std::string errorMsg) { callback->onKoruSdkInitFail(errorMsg); }
    void onKoruSdkLoginSuccess(std::string loginJson) { callback->onKoruSdkLoginSuccess(loginJson); }
    void onKoruSdkLoginFail(std::string errorMsg) { callback->onKoruSdkLoginFail(errorMsg); }
    void onKoruSdkLoginCancel();
    void onKoruSdkPaySuccess(std::string payJson) { callback->onKoruSdkPaySuccess(payJson); }
    void onKoruSdkPayFail(std::string errorMsg) { callback->onKoruSdkPayFail(errorMsg); }
    void onKoruSdkPayCancel(std::string msg) { callback->onKoruSdkPayCancel(msg); }
    void onKoruSdkPayOrdered(std::string msg) { callback->onKoruSdkPayOrdered(msg); }
    void onKoruSdkLogoutSuccess() { callback->onKoruSdkLogoutSuccess(); }
    void onKoruSdkLogoutFailed(std::string msg) { callback->onKoruSdkLogoutFailed(msg); }
    void onKoruSdkSwitchAccount(std::string msg) { callback->onKoruSdkSwitchAccount(msg); }
    void onKoruSdkCommonCallBack(std::string json) { callback->commonCallBack(json); }
    void onKoruSDKComplete() { callback->onKoruSDKComplete(); }
    void onKoruSdkChannelHasExitView() { callback->onKoruSdkChannelHasExitView(); }
    void onKoruSdkGameHasExitView() { callback->onKoruSdkGameHasExitView(); }
    void onKoruSdkUnreadCacheCount(std::string count) { callback->onKoruSdkUnreadCacheCount(count); }
    void onKoruSDKShareCallback(std::string resp) { callback->onKoruSDKShareCallback(resp); }

private:
    Ref<ICallBack> callback;
};
