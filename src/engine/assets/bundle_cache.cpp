/*
 * Stores each bundle version on disk under its address's file name and its hash. Load makes a
 * BundleDownload, which opens a cached file at once if its content still has the right hash, and
 * otherwise requests it into a ".new" file. The caller then polls Done, which runs Finish when the
 * request ends. Finish gives the file its final name only after the hash matched and the bundle
 * opened.
 */
#include "engine/assets/bundle_cache.h"
#include "engine/app/application.h"
#include "engine/assets/files.h"
#include "engine/device/digest.h"
#include "engine/object/parse.h"
#include <chrono>
#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

static std::string CacheFolder() { return Application::DataFolder() + "/bundles/"; }

// The same bundle may be available at several addresses, so only the file name identifies it.
static std::string FolderOf(const std::string& url) {
    std::string name = url.substr(url.rfind('/') + 1);
    // A name like ".." would lead out of the cache folder, and an empty one would mean the folder
    // itself.
    if (name.empty() || name[0] == '.') throw std::invalid_argument("not the address of a bundle: " + url);
    return CacheFolder() + name;
}

static std::string FileOf(const std::string& url, std::string hash) {
    // Both spellings of a hash must lead to the same file, so the path uses lower case.
    hash = LowerCase(std::move(hash));
    if (hash.size() != 32 || hash.find_first_not_of("0123456789abcdef") != hash.npos)
        throw std::invalid_argument("not the hash of a bundle: " + hash);
    return FolderOf(url) + "/" + hash;
}

BundleDownload::BundleDownload(std::string url, std::string hash, int64_t size, float timeout)
    : file_(FileOf(url, hash)) {
    // Ignores errors, because the folder may be read-only. Bundles can still be read from it, and a download would
    // report the error.
    std::error_code ignored;
    if (BundleCache::HasHash(file_, hash)) {
        bundle = AssetBundle::Open(file_);
        // DeleteUnused goes by this time, so each load from the cache has to renew it.
        fs::last_write_time(file_, fs::file_time_type::clock::now(), ignored);
        return;
    }
    fs::remove_all(file_, ignored);
    constexpr size_t leeway = 1 << 20; // the announced size is meant for a progress bar, and may be rounded
    request_ = WebRequest::Get(url);
    // A size of 5000000 allows 6048576 bytes. Without a positive size, the request keeps its own
    // limit.
    if (size > 0) request_->largestResponse = size_t(size) + leeway;
    request_->timeout = timeout;
    request_->saveTo = file_ + ".new";
    request_->Send();
}

bool BundleDownload::Done() {
    // `bundle` must be tested first: request_ is null if the version came from the disk.
    if (!bundle && error.empty() && request_->Done()) Finish();
    return bundle || !error.empty();
}

void BundleDownload::Finish() {
    status = request_->status;
    error = request_->error;
    saveFailure = request_->saveFailure;
    if (request_->Failed()) return;
    const std::string& file = request_->saveTo;
    try {
        // The last part of file_ is the expected hash, already checked and in lower case by
        // FileOf.
        if (!BundleCache::HasHash(file, fs::path(file_).filename()))
            throw std::runtime_error("its hash isn't the expected one");
        auto opened = AssetBundle::Open(file);
        fs::rename(file, file_);
        bundle = opened;
    } catch (std::exception& e) {
        error = request_->url + ": " + e.what();
        fs::remove(file);
    }
}

bool BundleCache::Has(const std::string& url, const std::string& hash) { return fs::exists(FileOf(url, hash)); }

Ref<BundleDownload> BundleCache::Load(std::string url, std::string hash, int64_t size, float timeout) {
    return New<BundleDownload>(url, hash, size, timeout);
}

bool BundleCache::HasHash(const std::string& file, const std::string& hash) {
    auto bytes = ReadFile(file);
    return bytes && ToHex(Xxh128(*bytes)) == LowerCase(hash);
}

void BundleCache::DeleteOtherVersions(const std::string& url, const std::string& hash) {
    std::string keep = FileOf(url, hash);
    // FilesBelow returns relative paths, so they are joined just as FileOf does it, to make the
    // strings comparable.
    for (auto& version : FilesBelow(FolderOf(url)))
        if (FolderOf(url) + "/" + version != keep) fs::remove(FolderOf(url) + "/" + version);
}

void BundleCache::DeleteUnused(int days) {
    auto oldest = fs::file_time_type::clock::now() - std::chrono::hours(24 * days);
    for (auto& version : FilesBelow(CacheFolder()))
        if (fs::last_write_time(CacheFolder() + version) < oldest) fs::remove(CacheFolder() + version);
}
