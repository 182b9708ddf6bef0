// The results that are shown to players when a download has failed.
#pragma once
#include "core/config/system_result.h"

struct DownloadFailures {                                    // the codes of one kind of download
    SystemResultCode network, http, fileNotFound, exception; // exception: the content can't be used
    static const DownloadFailures Meta, Blueprints, AssetBundle;
};
// status: the HTTP status. Below 400, the network, the disk or the content has failed, and `error` says more.
Ref<SystemResult> DownloadFailure(std::string url, int status, const std::string& error, const DownloadFailures& codes);
