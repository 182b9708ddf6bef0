/*
 * Logs a failed download and turns it into a result, with codes that depend on what was being
 * downloaded.
 */
#include "core/assets/download_failure.h"
#include "foundation/log/log_channels.h"

// The values are positional: network, http, fileNotFound, exception.
const DownloadFailureCodes DownloadFailureCodes::Meta{SystemResultCode::Meta_NetworkFailed,
    SystemResultCode::Meta_HttpFailed, SystemResultCode::Meta_FileNotFound, SystemResultCode::Meta_Exception};
const DownloadFailureCodes DownloadFailureCodes::Blueprints{SystemResultCode::Blueprints_NetworkFailed,
    SystemResultCode::Blueprints_HttpFailed, SystemResultCode::Blueprints_FileNotFound,
    SystemResultCode::Blueprints_Exception};
const DownloadFailureCodes DownloadFailureCodes::AssetBundle{SystemResultCode::AssetBundle_NetworkFailed,
    SystemResultCode::AssetBundle_HttpFailed, SystemResultCode::AssetBundle_FileNotFound,
    SystemResultCode::AssetBundle_Exception};

Ref<SystemResult> DownloadFailure(
    std::string url, int status, const std::string& error, const DownloadFailureCodes& codes) {
    // 404 is tested first, because it is also in the range for http. So 404 gives fileNotFound,
    // 503 gives http and 0 gives network.
    auto code = status == 404 ? codes.fileNotFound : status >= 400 ? codes.http : codes.network;
    // Has to come before the address is moved into the result.
    LCon::LogWarning("[assetbundle] GET error {0} : {1} [{2}] {3}", Name(code), url, status, error);
    auto result = SystemResult::New(std::move(url), code);
    return status >= 400 ? result->SetHttpError(status) : result->SetLog(error);
}
