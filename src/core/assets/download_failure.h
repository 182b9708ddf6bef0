// What players are told of a download that has failed.
#pragma once
#include "core/config/system_result.h"

struct DownloadFailures {                                    // the codes of one kind of download
    SystemResultCode network, http, fileNotFound, exception; // the last: what came can't be used
    static const DownloadFailures Meta, Blueprints, AssetBundle;
};
// status: the web's answer. Below 400 it was the network, the disk or the content, and `error` says what.
Ref<SystemResult> DownloadFailure(std::string url, int status, const std::string& error, const DownloadFailures& codes);
