#pragma once
#include "engine/object/date_time.h"
#include <map>
#include <optional>
#include <string>

// All that the service remembers: records as their bytes, each under the name of its type and a number; likewise pictures,
// and moments as their ticks.
// With a file, a change is on the disk before it counts, and the file is at any moment either the old or the new one.
// Records of a type that this version of the game doesn't know are kept as they are.
class Store {
public:
    using Key = std::pair<std::string, int64_t>;               // {"Orvo.TownBag", its owner}
    using Changes = std::map<Key, std::optional<std::string>>; // none: forgotten

    // Without a file nothing is kept. A damaged one is set aside under another name, with a warning, and the store
    // begins empty. Throws when the file can't be read, or another store has it.
    explicit Store(std::string file = "");
    Store(const Store&) = delete;
    ~Store();

    const std::map<Key, std::string>& Records() const { return content_.records; }
    const std::string& DamagedFile() const { return damaged_; } // the new name of one that was set aside, or nothing

    // The service's clock is ahead of the machine's by both of these.
    TimeSpan Lead() const { return content_.lead; } // for good
    TimeSpan CatchUp() const;                       // while the machine's clock is far behind
    DateTime LatestChange() const;                  // by the service's clock; none: nothing has been kept yet

    // All throw when the file can't be written, and have then changed nothing.
    void Apply(const Changes& changes, DateTime at = {}); // none: without a moment, as for a device's account
    void AddToLead(TimeSpan span);
    void SetCatchUp(TimeSpan span);

private:
    struct Content {
        std::map<Key, std::string> records;
        TimeSpan lead;
    };
    static std::string Write(const Content& content);
    static std::optional<Content> Read(std::string_view bytes); // none: damaged

    int64_t TicksAt(const Key& key) const; // 0: there are none
    void Load();
    void Lock();
    void Replace(Content content);

    std::string file_, damaged_;
    int lock_ = -1;
    Content content_;
};
