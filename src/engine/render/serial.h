#pragma once
#include <cstdint>

// A unique number for each object, including copies. Sorting by it gives the same order in every run, unlike addresses.
class Serial {
public:
    Serial() = default;
    Serial(const Serial&) {}
    Serial& operator=(const Serial&) { return *this; }
    operator uint32_t() const { return number_; }

private:
    static inline uint32_t last_ = 0;
    uint32_t number_ = ++last_;
};
