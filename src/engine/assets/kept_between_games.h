#pragma once
#include <map>
#include <string>

inline bool keepsBetweenGames = false;

// What was made of the application's own files, for the next game of the same program. The game reads each file once, and
// keeps nothing here. Tests begin thousands of games, and set keepsBetweenGames.
//   if (auto* known = built.Find(name)) return known->Again();
//   auto model = Build(name);
//   built.Keep(name, *model);
template<class Made> class KeptBetweenGames { // Made: plain data, made of an object of the game
public:
    const Made* Find(const std::string& name) const { // null: has to be made
        auto known = made_.find(name);
        return known == made_.end() ? nullptr : &known->second;
    }
    template<class Object> void Keep(const std::string& name, const Object& object) {
        if (keepsBetweenGames) made_.try_emplace(name, object);
    }

private:
    std::map<std::string, Made> made_;
};
