#pragma once
#include "engine/rx/subject.h"

// A list that reports when an item is added, and when all items are replaced:
//   for (auto& town : opened) ...      opened.Added().Subscribe(this, [this](auto& town) { ShowOpening(town); });
template<class T> class ValueList {
public:
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }
    size_t size() const { return items_.size(); }
    void Add(T v) {
        items_.push_back(v);
        added_.OnNext(v);
    }
    void Reset(std::vector<T> items = {}) {
        items_ = std::move(items);
        reset_.OnNext({});
    }
    Stream<T> Added() const { return added_.AsStream(); }
    Stream<Unit> Resets() const { return reset_.AsStream(); }

private:
    std::vector<T> items_;
    Subject<T> added_;
    Subject<Unit> reset_;
};
