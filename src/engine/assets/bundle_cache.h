// Asset bundles from the web. Each version, known by the fingerprint of its content, is downloaded once and kept on disk.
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

    Ref<AssetBundle> bundle; // null until done, and when that failed
    int status = 0;          // of the web's answer; below 400 a failure lies with the network, the disk or the content
    std::string error;
    std::exception_ptr saveFailure; // when it was the disk

private:
    void Finish();
    std::string file_;
    Ref<WebRequest> request_; // null: the version lies on disk
};

namespace BundleCache { // a hash is what `pack_bundle` and `xxh128sum` print: 32 hexadecimal digits
bool Has(const std::string& url, const std::string& hash);
// A stored copy that is damaged is downloaded again. size: in bytes, as announced; an answer far beyond it is broken off.
Ref<BundleDownload> Load(std::string url, std::string hash, int64_t size, float timeout = 0);
bool IsWhole(const std::string& file, const std::string& hash);   // it is there, and has this fingerprint
void DropOthers(const std::string& url, const std::string& hash); // all other versions of this bundle
void DropUnused(int days);                                        // versions that nobody has loaded for so long
}
