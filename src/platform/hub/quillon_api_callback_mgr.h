#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"
#include <string>

// What a hub answers. Ours sends those of logins, versions, pop-ups, countries, shards, names and leaving.
NAMED_ENUM(QuillonCallback, onCheckExternalAccountStatus, onRegisterExternalAccount, onSuccessExternalLogin,
    onFailedExternalLogin, onCheckClientVersion, onFailedToCheckClientVersion, onCheckLoginPopup,
    onFailedToCheckLoginPopup, onInitialize, onFailedToInitialize, onLogin, onFailedToLogin, onUnRegister,
    onFailedToUnRegister, onStoreLinkUrl, onFailedToStoreLinkUrl, onModifyNickName, onFailedToModifyNickName,
    onGetCountryList, onSetShardId, onFailedSetShardId, onSetPushId, onFailedToSetPushId)

struct QuillonAPIInterface : Obj {
    virtual void On(QuillonCallback callback, const std::string& msg) = 0; // as a rule a JSON object
};

// Takes the hub's answers to whoever listens. The latest listener hears them alone.
namespace QuillonAPICallbackMgr {
void PushListener(Ref<QuillonAPIInterface> listener);
void PopListener();
void Receive(QuillonCallback callback, const std::string& msg = "");
}
