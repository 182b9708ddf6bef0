#pragma once
#include <cstddef>
#include <unordered_map>
#include <utility>
#include <vector>

// A map that iterates in insertion order, and finds a key in constant time. It is used like std::map, but adding or
// erasing an entry invalidates all iterators and references, as in a vector. Erasing an entry moves all later ones.
//   for (auto& [no, farm] : farms) ...        if (auto farm = At(farms, no)) ...
template<class K, class V> class OrderedMap {
public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<K, V>; // the values may be changed while iterating, but never the keys
    using iterator = typename std::vector<value_type>::iterator;
    using const_iterator = typename std::vector<value_type>::const_iterator;

    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }

    bool contains(const K& key) const { return positions.contains(key); }
    iterator find(const K& key) { return begin() + PositionOf(key); }
    const_iterator find(const K& key) const { return begin() + PositionOf(key); }
    const V& at(const K& key) const { return entries[positions.at(key)].second; } // throws if there is no such key

    V& operator[](const K& key) { return try_emplace(key).first->second; }
    void insert_or_assign(const K& key, V value) { (*this)[key] = std::move(value); } // an existing key keeps its place
    std::pair<iterator, bool> try_emplace(const K& key, V value = V()) {              // false: the key already existed
        auto [position, added] = positions.try_emplace(key, entries.size());
        if (added) entries.emplace_back(key, std::move(value));
        return {begin() + position->second, added};
    }

    bool erase(const K& key) {
        size_t position = PositionOf(key);
        if (position == size()) return false;
        positions.erase(key);
        entries.erase(begin() + position);
        for (; position < size(); ++position) positions[entries[position].first] = position;
        return true;
    }
    void clear() {
        positions.clear();
        entries.clear();
    }

private:
    size_t PositionOf(const K& key) const { // size() if there is no such key
        auto position = positions.find(key);
        return position == positions.end() ? size() : position->second;
    }

    std::vector<value_type> entries;
    std::unordered_map<K, size_t> positions;
};
