// A list of the game's data files and their versions. A file in the server's list is downloaded if the application's
// own list doesn't contain it, or contains another version of it.
#pragma once
#include <map>
#include <string>

struct BlueprintsPatch {
    std::string Path; // folder of the files, relative to the list's own folder
    bool Compress = false;
    std::map<std::string, std::string> Files; // the MD5 of each file, keyed by file name

    bool Has(const std::string& file, const std::string& version) const {
        auto found = Files.find(file);
        return found != Files.end() && found->second == version;
    }
    void Save(const std::string& file, const std::string& content, const std::string& folder) const; // throws on errors
};
// Reads the list from its text. Throws if this isn't possible, or if a file would be outside of the files' folder.
BlueprintsPatch ParseBlueprintsPatch(const std::string& text);
