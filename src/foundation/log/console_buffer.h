#pragma once
#include <cassert>
#include <stddef.h>
#include <utility>
#include <vector>

// The newest lines of a console or a chat, in a buffer of fixed size.
template<class T> class ConsoleBuffer {
public:
    explicit ConsoleBuffer(int maxLineCount, T emptyValue = T())
        : emptyValue(emptyValue), lines(size_t(maxLineCount), emptyValue) {
        assert(maxLineCount > 0);
    }
    int GetCount() const { return int(count); }
    T Peek(int index) const { // 0: the newest line; returns the empty value if there are too few
        return size_t(index) < count ? lines[Slot(size_t(index))] : emptyValue;
    }
    T Pop() { // removes and returns the newest line
        if (count == 0) return emptyValue;
        T line = std::exchange(lines[Slot(0)], emptyValue);
        next = Slot(0);
        --count;
        return line;
    }
    void Add(T text) { // replaces the oldest line if the buffer is full
        lines[next] = std::move(text);
        next = (next + 1) % lines.size();
        if (count < lines.size()) ++count;
    }
    void Clear() { *this = ConsoleBuffer(int(lines.size()), emptyValue); }

private:
    size_t Slot(size_t index) const { return (next + lines.size() - 1 - index) % lines.size(); }
    T emptyValue;
    std::vector<T> lines;
    size_t next = 0, count = 0; // next: where Add writes
};
