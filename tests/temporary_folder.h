/*
 * Gives a test a folder of its own under the system's temporary path, and helpers that write and
 * read files by a name relative to it.
 */
#pragma once
#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>
#include <string>
#include <unistd.h>

// A folder for one test, which is deleted with this object.
struct TemporaryFolder {
    TemporaryFolder() : path(std::filesystem::temp_directory_path() / "client_test_XXXXXX") {
        // mkdtemp replaces the six X's in place, so from here on `path` is the name of the created
        // folder.
        if (!mkdtemp(path.data())) throw std::runtime_error("cannot create " + path);
    }

    // A copy would delete the same folder while the other object still uses it.
    TemporaryFolder(const TemporaryFolder&) = delete;

    ~TemporaryFolder() { std::filesystem::remove_all(path); }

    std::string operator/(const std::string& name) const { return path + "/" + name; }

    void Write(const std::string& name, const std::string& text) const {
        std::filesystem::create_directories(std::filesystem::path(*this / name).parent_path());
        std::ofstream(*this / name, std::ios::binary) << text;
    }

    std::string Read(const std::string& name) const {
        std::ifstream file(*this / name, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }

    std::string path;
};
