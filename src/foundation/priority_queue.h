#pragma once
#include <map>
#include <queue>
#include <stdexcept>

// The value with the lowest priority comes out first. Values with equal priority come out in insertion order.
template<class P, class V> class PriorityQueue {
public:
    void Enqueue(P priority, V value) { list[priority].push(std::move(value)); }
    V Dequeue() {
        V value = Peek();
        auto first = list.begin();
        first->second.pop();
        if (first->second.empty()) list.erase(first);
        return value;
    }
    const V& Peek() const {
        if (IsEmpty()) throw std::out_of_range("the PriorityQueue is empty");
        return list.begin()->second.front();
    }
    bool IsEmpty() const { return list.empty(); }
    void Clear() { list.clear(); }

private:
    std::map<P, std::queue<V>> list; // never contains an empty queue
};
