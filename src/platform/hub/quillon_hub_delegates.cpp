// The delegates for the hub's own pages.
#include "engine/object/per_game.h"
#include "engine/time/local_clock.h"
#include "foundation/text/json_util.h"
#include "foundation/time/time_util.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/native/device_answers.h"
#include <map>

namespace QuillonHubPlugin {
namespace {
struct HubDelegates final : Obj {
    // An entry is added by WebApi and removed by popCallbackFunction, so the table holds the
    // requests that still wait for a response.
    std::map<int64_t, WebApiDelegate> mCallbackTable; // keyed by request ID
    ProfilePickerStatusChangeDelegate mProfileDelegate;
    OnUploadDelegate mOnUploadDelegate;
    YesNoDialogDelegate mYesNoDialogDelegate;
    DeviceVolumeChangeDelegate mDeviceVolumeChangeDelegate;
};
PerGame<HubDelegates> delegates;
}

// No dialog is opened here: the title and message are ignored, and the delegate is kept for
// getYesNoDialogDelegate. A later call replaces it.
void ShowYesNoDialog(Text /*title*/, Text /*message*/, YesNoDialogDelegate dialogDelegate) {
    delegates->mYesNoDialogDelegate = std::move(dialogDelegate);
}

void UploadProfileImageFromPicker(ProfilePickerStatusChangeDelegate statusDelegate, OnUploadDelegate uploadDelegate) {
    delegates->mProfileDelegate = std::move(statusDelegate);
    delegates->mOnUploadDelegate = std::move(uploadDelegate);
}

void RegisterDeviceVolumeChangeDelegate(DeviceVolumeChangeDelegate dvcDelegate) {
    delegates->mDeviceVolumeChangeDelegate = std::move(dvcDelegate);
}

// This getter and the three below return a copy and leave the delegate stored, so it can be
// fetched again, unlike the callbacks of popCallbackFunction.
YesNoDialogDelegate getYesNoDialogDelegate() { return delegates->mYesNoDialogDelegate; }

ProfilePickerStatusChangeDelegate getProfilePickerDelegate() { return delegates->mProfileDelegate; }

OnUploadDelegate getOnUploadDelegate() { return delegates->mOnUploadDelegate; }

DeviceVolumeChangeDelegate getDeviceVolumeChangeDelegate() { return delegates->mDeviceVolumeChangeDelegate; }

void WebApi(Text url, Text method, Text param, WebApiDelegate webApiDelegate) {
    int64_t requestId = getCurrentTimeStamp();
    while (delegates->mCallbackTable.contains(requestId)) ++requestId; // several requests in one millisecond
    // An empty delegate gets no entry, so popCallbackFunction returns null for its ID.
    if (webApiDelegate) delegates->mCallbackTable[requestId] = std::move(webApiDelegate);
    auto request = param.empty() ? nlohmann::json::object() : JsonUtil::Read(param);
    if (!request.is_object()) return;
    request["requestId"] = requestId;
    DeviceAnswers->ReportCall("WebApi", method, url, JsonUtil::Write(request));
}

// extract takes the entry out of the table, so a callback is handed over once. An unknown or
// already used ID gives null.
WebApiDelegate popCallbackFunction(int64_t requestId) {
    auto entry = delegates->mCallbackTable.extract(requestId);
    return entry ? entry.mapped() : nullptr;
}

int64_t getCurrentTimeStamp() {
    // start lies nine hours after the epoch, which cancels a UTC offset of +9 hours. With an
    // offset of 0, the result is 32,400,000 ms lower than with +9.
    DateTime start = ToDateTimeFromEpoch(0) + Hours(9), localNow = LocalClock::Now() + LocalClock::UtcOffset();
    return int64_t((localNow - start).Seconds() * 1000);
}
}
