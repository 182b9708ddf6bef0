/*
 * Writes the content to a new file beside the target, flushes it to the disk and renames it over
 * the target. A failure before the rename leaves the old content in place.
 */
#include "engine/app/save_file.h"
#include <cerrno>
#include <fcntl.h>
#include <system_error>
#include <unistd.h>

namespace {
struct Descriptor {
    int number;

    ~Descriptor() { ::close(number); }
};
}

void SaveFile(const std::filesystem::path& file, std::string_view content) {
    auto check = [&](bool fine) {
        if (!fine) throw std::system_error(errno, std::generic_category(), "cannot save " + file.string());
    };
    auto folder = file.parent_path();
    if (!folder.empty()) std::filesystem::create_directories(folder);
    auto fresh = file;
    fresh += ".new";
    {
        Descriptor out{::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)};
        check(out.number >= 0);
        // A write may take only part of the content, so the loop continues after the bytes taken.
        // EINTR means that a signal interrupted it, and it is repeated.
        while (!content.empty()) {
            auto written = ::write(out.number, content.data(), content.size());
            check(written >= 0 || errno == EINTR);
            if (written > 0) content.remove_prefix(size_t(written));
        }
        // Must come before the rename, or a power failure could leave the file's name on
        // incomplete content.
        check(::fsync(out.number) == 0);
    }
    check(::rename(fresh.c_str(), file.c_str()) == 0);
    Descriptor in{::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
    if (in.number >= 0) ::fsync(in.number); // the new name, too
}
