/*
 * Keeps a stack of listeners for the game and passes each response from Receive to the top one
 * only. The other callbacks go round the stack: they unpack their text and call a delegate held by
 * QuillonHubPlugin.
 */
#include "platform/hub/quillon_api_callback_mgr.h"
#include "engine/app/log.h"
#include "engine/object/per_game.h"
#include "foundation/text/json_util.h"
#include "platform/hub/quillon_hub_plugin.h"
#include <vector>

namespace {
struct HubListeners final : Obj {
    std::vector<Ref<QuillonAPIInterface>> callbackStack;
};
PerGame<HubListeners> listeners;
}

namespace QuillonAPICallbackMgr {
void PushListener(Ref<QuillonAPIInterface> listener) { listeners->callbackStack.push_back(std::move(listener)); }

void PopListener() {
    if (!listeners->callbackStack.empty()) listeners->callbackStack.pop_back();
}

void Receive(QuillonCallback callback, const std::string& msg) {
    // Without a listener, the response is dropped, not kept for the next one.
    if (listeners->callbackStack.empty()) return;
    Ref<QuillonAPIInterface> listener = listeners->callbackStack.back(); // a copy, because the listener may pop itself
    if (listener) listener->On(callback, msg);
}

// The ID only serves to find the delegate. For {"requestId":7,"a":1} the delegate of request 7
// gets {"a":1}.
void onWebApi(const std::string& msg) {
    auto response = JsonUtil::ReadObject<nlohmann::ordered_json>(msg);
    if (!response.contains("requestId")) return;
    auto delegate = QuillonHubPlugin::popCallbackFunction(JsonUtil::GetNumber(response, "requestId"));
    response.erase("requestId");
    Call(delegate, JsonUtil::Write(response));
}

void onStatusChanged(const std::string& msg) {
    Log::Info("onStatusChanged msg:" + msg);
    Call(QuillonHubPlugin::getProfilePickerDelegate(), JsonUtil::GetNumber(JsonUtil::Read(msg), "status"));
}

void onUpload(const std::string& msg) {
    auto response = JsonUtil::ReadObject(msg);
    // A response without errorCode throws here, before the delegate is called.
    Call(QuillonHubPlugin::getOnUploadDelegate(), response.at("errorCode"),
        JsonUtil::GetText(response, "profile_image"));
}

void onDeviceVolumeChanged(const std::string& volume) {
    if (float number; Parse(volume, number)) Call(QuillonHubPlugin::getDeviceVolumeChangeDelegate(), number);
}

void onShowYesNoDialog(const std::string& selection) {
    // Only the exact text "yes" confirms. "Yes" or an empty text counts as a no.
    Call(QuillonHubPlugin::getYesNoDialogDelegate(), selection == "yes");
}
}
