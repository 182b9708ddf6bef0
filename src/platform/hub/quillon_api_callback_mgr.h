/*
 * Names the hub's responses and declares how they reach the game. Receive takes a response and
 * calls On of the top listener before it returns, so the handler runs on the caller's stack. The
 * names of the enumerators also serve as text, in the debugging record and in the titles of some
 * dialogs, so renaming one changes what is logged and shown.
 */
#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"
#include <string>

// The callbacks of all login hubs. This game's hub calls only those for initialization, logins, versions, pop-ups,
// countries, shards, names, push IDs and deleting an account.
NAMED_ENUM(QuillonCallback, onCheckExternalAccountStatus, onRegisterExternalAccount, onSuccessExternalLogin,
    onFailedExternalLogin, onCheckClientVersion, onFailedToCheckClientVersion, onCheckLoginPopup,
    onFailedToCheckLoginPopup, onInitialize, onFailedToInitialize, onValidSession, onInvalidSession, onLogin,
    onFailedToLogin, onLogout, onFailedToLogout, onUnRegister, onFailedToUnRegister, onLocalUser, onFailedToLocalUser,
    onSendMessage, onFailedToSendMessage, onFriends, onFailedToFriends, onInviteBySms, onFailedToInviteBySms,
    onShowProfilePage, onShowArticlePage, onShowArticleContentPage, onShowLoginGuidePage, onShowAccountSettingPage,
    onRequestGameFriend, onFailedToRequestGameFriend, onAcceptFriend, onFailedToAcceptFriend, onRefuseFriend,
    onFailedToRefuseFriend, onGetFriendRequestList, onFailedToGetFriendRequestList, onRandomGameUserList,
    onFailedToRandomGameUserList, onStoreLinkUrl, onFailedToStoreLinkUrl, onSendSms, onFailedToSendSms,
    onModifyNickName, onFailedToModifyNickName, onGetSmsAuthCode, onFailedToGetSmsAuthCode, onVerifySmsCode,
    onFailedToVerifySmsCode, onQueryUserForReward, onFailedToQueryUserForReward, onOldUser, onFailedToOldUser,
    onGetRejoinTimestamp, onFailedToGetRejoinTimestamp, onShowClanArticlePage, onHasNewArticle, onHasNewClanArticle,
    onRegistPhoneNumber, onFailedToRegistPhoneNumber, onQueryRegistedPhoneInfo, onFailedToQueryRegistedPhoneInfo,
    onGetInvitationList, onGetInflowFriends, onGetFriendsEx, onFailedToGetFriendsEx, onInitTimeline, onNewTimeline,
    onRefreshTimeline, onGetTimelineList, onSendTimelineMessage, onFailedToSendTimelineMessage, onSystemPopup,
    onInviteByIMessage, onFailedToInviteByIMessage, onQueryInvitedUserReward, onFailedToSendInvitationMessage,
    onFailedGetCountryList, onGetCountryList, onFailedSetShardId, onSetShardId, onAndroidPushMessage,
    onGetRecommendCodeFromSMSMMS, onFailedToGetRecommendCodeFromSMSMMS, onReconnectRequired, onIOSPushMessage,
    onSetPushId, onFailedToSetPushId)

struct QuillonAPIInterface : Obj {
    // The listener in this directory gets the bare external ID for onSuccessExternalLogin, so
    // don't parse every message as JSON.
    virtual void On(QuillonCallback callback, const std::string& msg) = 0; // `msg`: usually a JSON object
};

// Passes the hub's responses to the most recently pushed listener.
namespace QuillonAPICallbackMgr {
// The stack holds a reference until the pop. A null listener on top swallows the responses,
// because those below it aren't asked.
void PushListener(Ref<QuillonAPIInterface> listener);
// Removes the top listener, whoever pushed it, so pushes and pops must be nested. Does nothing on
// an empty stack.
void PopListener();
void Receive(QuillonCallback callback, const std::string& msg = "");

// These call the delegates passed to QuillonHubPlugin.
void onWebApi(const std::string& msg);
// Expects a JSON object with a number in "status".
void onStatusChanged(const std::string& msg);
void onUpload(const std::string& msg);
// Expects the bare number as text, not JSON. Other text is ignored.
void onDeviceVolumeChanged(const std::string& volume);
void onShowYesNoDialog(const std::string& selection);
}
