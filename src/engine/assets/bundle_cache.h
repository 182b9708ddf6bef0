// Asset bundles from a server. Each version is identified by its content's hash, downloaded once, and kept on disk.
//   auto download = BundleCache::Load(url, hash, size);
//   YIELD(download);
//   if (download->bundle) Use(download->bundle); else Report(download->status, download->error);
#pragma once
#include "engine/assets/asset_bundle.h"
#include "engine/web/web_request.h"

class BundleDownload final : public Wait {
public:
    BundleDownload(std::string url, std::string hash, int64_t size, float timeout);
    bool Done() override;
    float Progress() const { return bundle ? 1 : request_->Progress(); }

    Ref<AssetBundle> bundle; // null while it downloads, and if the download has failed
    // The status of the HTTP response. Below 400, a failure is due to the network, the disk or the content.
    int status = 0;
    std::string error;
    std::exception_ptr saveFailure; // set if the file couldn't be written

private:
    void Finish();
    std::string file_;
    Ref<WebRequest> request_; // null: the version is already on disk
};

namespace BundleCache { // a hash is what `pack_bundle` and `xxh128sum` print: 32 hexadecimal digits
bool Has(const std::string& url, const std::string& hash);
// Opens the cached version. If it is missing or damaged, downloads it first. `size` is the announced size in bytes: a
// response that is much larger is cancelled.
Ref<BundleDownload> Load(std::string url, std::string hash, int64_t size, float timeout = 0);
bool HasHash(const std::string& file, const std::string& hash); // whether the file exists and has this hash
void DeleteOtherVersions(const std::string& url, const std::string& hash);
void DeleteUnused(int days); // deletes versions that haven't been loaded for this many days
}
