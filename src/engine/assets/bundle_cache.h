// Asset bundles from the web. Each version, known by the fingerprint of its content, is downloaded once and kept on disk.
//   auto download = BundleCache::Load(url, hash);
//   YIELD(download);
//   if (download->bundle) Use(download->bundle); else Report(download->status, download->error);
#pragma once
#include "engine/assets/asset_bundle.h"
#include "engine/web/web_request.h"

class BundleDownload final : public Wait {
public:
    BundleDownload(std::string url, std::string hash, float timeout);
    bool Done() override;
    float Progress() const { return bundle ? 1 : request_->Progress(); }

    Ref<AssetBundle> bundle; // null until done, and when that failed
    int status =
        0; // of the web's answer: 400 or above is an HTTP error, else it was the network, the disk or the content
    std::string error;

private:
    void Finish();
    std::string file_, hash_;
    Ref<WebRequest> request_; // null: the version lies on disk
};

namespace BundleCache { // a hash is what `pack_bundle` and `xxh128sum` print: 32 hexadecimal digits
bool Has(const std::string& url, const std::string& hash);
Ref<BundleDownload> Load(std::string url, std::string hash, float timeout = 0);
void DropOthers(const std::string& url, const std::string& hash); // all other versions of this bundle
void DropUnused(int days);                                        // versions that nobody has loaded for so long
}
