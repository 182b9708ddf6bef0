/*
 * Reads and writes zip archives with libzip. An archive being written is only a list of changes
 * until zip_close, which does the work. If anything throws before that, zip_discard drops the
 * changes and leaves the file on disk as it was.
 */
#include "engine/assets/zip_file.h"
#include <stdexcept>
#include <zip.h>

namespace {
using Zip = std::unique_ptr<zip_t, decltype(&zip_discard)>;

[[noreturn]] void Fail(const std::string& path, const char* why) { throw std::runtime_error(path + ": " + why); }

Zip OpenZip(const std::string& path, int flags) {
    int code = 0;
    if (zip_t* zip = zip_open(path.c_str(), flags, &code)) return {zip, zip_discard};
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    std::string why = zip_error_strerror(&error);
    zip_error_fini(&error);
    Fail(path, why.c_str());
}

void AddEntry(zip_t* zip, const ZipFile::Entry& entry, int level) {
    // Only names the file: libzip reads it during zip_close, so it must exist until then. A length
    // of -1 means up to its end.
    zip_source_t* source = zip_source_file(zip, entry.file.c_str(), 0, -1);
    zip_int64_t at = zip_file_add(zip, entry.name.c_str(), source, ZIP_FL_OVERWRITE | ZIP_FL_ENC_UTF_8);
    if (at < 0) {
        // The archive owns the source only if adding it succeeded.
        zip_source_free(source);
        Fail(entry.file, zip_strerror(zip));
    }
    auto index = zip_uint64_t(at);
    // Level 0 stores the data without compressing it.
    zip_set_file_compression(zip, index, level ? ZIP_CM_DEFLATE : ZIP_CM_STORE, zip_uint32_t(level));
    if (entry.changed) zip_file_set_mtime(zip, index, entry.changed, 0);
}

void WriteEntries(const std::string& path, int flags, const std::vector<ZipFile::Entry>& entries, int level) {
    Zip zip = OpenZip(path, flags);
    for (auto& entry : entries) AddEntry(zip.get(), entry, level);
    // If zip_close fails, the archive isn't freed. `zip` still owns it then, so its message can be
    // read, and it is discarded afterwards.
    if (zip_close(zip.get())) Fail(path, zip_strerror(zip.get()));
    (void)zip.release(); // zip_close has freed it
}
}

ZipFile::ZipFile(const std::string& path) : zip_(OpenZip(path, ZIP_RDONLY)) {
    for (zip_int64_t i = 0, count = zip_get_num_entries(zip_.get(), 0); i < count; ++i)
        names_.push_back(zip_get_name(zip_.get(), zip_uint64_t(i), 0));
}

std::string ZipFile::Read(const std::string& name) const {
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen(zip_.get(), name.c_str(), 0), zip_fclose);
    zip_stat_t about;
    // zip_stat fills in `about` only if it succeeds, so the size may be used only after this
    // check.
    if (!file || zip_stat(zip_.get(), name.c_str(), 0, &about)) Fail(name, zip_strerror(zip_.get()));
    if (about.size > LargestEntry) Fail(name, "too large");
    std::string bytes; // grows as data is read, because the stated size may be wrong
    char part[1 << 16];
    while (zip_int64_t count = zip_fread(file.get(), part, sizeof part)) { // verifies the checksum at the end
        if (count < 0) Fail(name, zip_file_strerror(file.get()));
        bytes.append(part, size_t(count));
        // Stops as soon as there is too much data, so at most one part of 64 KB is held beyond the
        // stated size. The comparison below then fails.
        if (bytes.size() > about.size) break;
    }
    if (bytes.size() != about.size) Fail(name, "its size isn't the one that the archive states");
    return bytes;
}

void ZipFile::Make(const std::string& path, const std::vector<Entry>& entries, int level) {
    // ZIP_TRUNCATE ignores what an existing archive contains.
    WriteEntries(path, ZIP_CREATE | ZIP_TRUNCATE, entries, level);
}

void ZipFile::Add(const std::string& path, const std::vector<Entry>& entries, int level) {
    // Existing entries stay, except those with the name of a new one, which AddEntry overwrites.
    WriteEntries(path, ZIP_CREATE, entries, level);
}
