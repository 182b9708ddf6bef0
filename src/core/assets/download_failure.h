// The results shown to players when a download fails.
#pragma once
#include "core/config/system_result.h"

struct DownloadFailureCodes {                                // the result codes for one kind of download
    SystemResultCode network, http, fileNotFound, exception; // exception: the content can't be used
    static const DownloadFailureCodes Meta, Blueprints, AssetBundle;
};
// Returns the result for a failed download. `status` is the HTTP status. Below 400, the failure is due to the network,
// the disk or the content, and `error` describes it.
Ref<SystemResult> DownloadFailure(
    std::string url, int status, const std::string& error, const DownloadFailureCodes& codes);
