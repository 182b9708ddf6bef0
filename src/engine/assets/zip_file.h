#pragma once
#include <ctime>
#include <memory>
#include <string>
#include <vector>

// The files inside a zip file. Failures throw a std::runtime_error that names the file and the reason.
class ZipFile {
public:
    struct Entry {
        std::string name, file;
        std::time_t changed = 0; // modification date; 0: that of `file`
    };
    static constexpr size_t LargestEntry = 256 << 20; // bytes; Read throws if an entry is larger

    explicit ZipFile(const std::string& path);
    const std::vector<std::string>& Names() const { return names_; }
    std::string Read(const std::string& name) const;

    // level: from 0 (uncompressed) to 9 (smallest). The zip file changes only when all entries have been added.
    static void Make(const std::string& path, const std::vector<Entry>& entries, int level = 5);
    static void Add(const std::string& path, const std::vector<Entry>& entries, int level = 5); // creates it if needed

private:
    std::shared_ptr<struct zip> zip_;
    std::vector<std::string> names_;
};
