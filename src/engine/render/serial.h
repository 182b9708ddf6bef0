#pragma once
#include <cstdint>

// A number of its own for each object, copies too. Things are sorted by it where addresses would differ from run to run.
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
