// A list of the game's data files and their versions. Files of the server's list that aren't in the application's, or
// have another version there, are downloaded.
#pragma once
#include <map>
#include <string>

struct BlueprintsPatch {
    std::string Path; // the folder of the files, relative to that of the list
    bool Compress = false;
    std::map<std::string, std::string> Files; // the MD5 of each file, by name

    bool Has(const std::string& file, const std::string& version) const {
        auto found = Files.find(file);
        return found != Files.end() && found->second == version;
    }
    void Save(const std::string& file, const std::string& content, const std::string& folder) const; // throws
};
// Throws if it isn't such a list, or if a file is outside of the folder.
BlueprintsPatch ParseBlueprintsPatch(const std::string& text);
