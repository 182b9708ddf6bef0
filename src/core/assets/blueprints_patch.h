// The list of the game's data files that are newer than those in the application.
#pragma once
#include <map>
#include <string>

struct BlueprintsPatch {
    std::string Path; // the folder of the files, below that of the list
    bool Compress = false;
    std::map<std::string, std::string> Files; // names, and what tells one version from another

    bool Has(const std::string& file, const std::string& version) const {
        auto found = Files.find(file);
        return found != Files.end() && found->second == version;
    }
    void Save(const std::string& file, const std::string& content, const std::string& folder) const; // throws
};
BlueprintsPatch ParseBlueprintsPatch(const std::string& text); // throws when it is no such list, or reaches elsewhere
