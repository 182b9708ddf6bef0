#pragma once
#include <map>
#include <string>

inline bool keepsBetweenGames = false;

// Keeps data built from the program's own files, so that later games in the same process can reuse it. Only tests use
// this: they start thousands of games and set keepsBetweenGames. The client starts one game and reads each file once.
//   if (auto* known = built.Find(name)) return known->Again();
//   auto model = Build(name);
//   built.Keep(name, *model);
template<class Made> class KeptBetweenGames { // Made: plain data, constructed from an object of the game
public:
    const Made* Find(const std::string& name) const { // null: not built yet
        auto known = made_.find(name);
        return known == made_.end() ? nullptr : &known->second;
    }
    template<class Object> void Keep(const std::string& name, const Object& object) {
        if (keepsBetweenGames) made_.try_emplace(name, object);
    }

private:
    std::map<std::string, Made> made_;
};
