#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

// Compares the client's copy of the state with the service's, at the end of every play test. Each subject adds its part
// with AUDIT, in any .cpp file of the tests. There, Me and Town of the rules return the service's state:
//   AUDIT(Trees) {
//       for (auto& [no, tree] : Data().Trees) audit.AddClientValues("tree", no, tree->TreeRef->ID, tree->RemainCount);
//       for (auto& tree : Rules::Town().TreeList)
//           audit.AddServiceValues("tree", tree->TreeNo, tree->TreeRef, tree->RemainCount);
//   }
class Audit {
public:
    // Adds the values, numbers or strings, that one side has under this kind and number. Both sides must add the same
    // values in the same order.
    template<class... Values> void AddClientValues(const std::string& kind, int64_t no, const Values&... values) {
        entries[Key(kind, no)].client = JoinValues(values...);
    }
    template<class... Values> void AddServiceValues(const std::string& kind, int64_t no, const Values&... values) {
        entries[Key(kind, no)].service = JoinValues(values...);
    }
    template<class A, class B> void Compare(const std::string& what, const A& client, const B& service) {
        entries[what] = {JoinValues(client), JoinValues(service)};
    }

    template<class Lockable> void CheckUnlocked(const std::string& what, const Lockable& lockable) { // null is allowed
        if (lockable && lockable->IsLocked()) locked.push_back(what + " is locked");
    }
    template<class Map> void CheckAllUnlocked(const std::string& kind, const Map& lockables) {
        for (auto& [key, lockable] : lockables) CheckUnlocked("a " + kind, lockable);
    }

    // Returns one line for each difference, and for each lock that is still set. Call this within GameService::ActAs.
    static std::vector<std::string> Findings();
    static bool Add(void (*subject)(Audit&));

private:
    struct Sides {
        std::string client = "none", service = "none";
    };
    static std::string Key(const std::string& kind, int64_t no) { return kind + " " + std::to_string(no); }
    template<class Value> static std::string Text(const Value& value) {
        if constexpr (std::is_convertible_v<const Value&, std::string>)
            return value;
        else
            return std::to_string(int64_t(value));
    }
    template<class... Values> static std::string JoinValues(const Values&... values) {
        std::string list;
        ((list += (list.empty() ? "" : ",") + Text(values)), ...);
        return list;
    }

    std::map<std::string, Sides> entries;
    std::vector<std::string> locked;
};

#define AUDIT(Subject)                                                                                                 \
    static void Audit##Subject(Audit&);                                                                                \
    static const bool audits##Subject = Audit::Add(Audit##Subject);                                                    \
    static void Audit##Subject(Audit& audit)
