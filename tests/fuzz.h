// A fuzz target checks what must hold for any input. Each is in its own file, whose name ends in _fuzz.cpp.
//   FUZZ_TARGET(DecodeAnything) { ... input ... }                    throws when something is wrong
// clang's fuzzer runs it as a program (preset fuzz). In the tests, Fuzz calls it with damaged copies of good input.
#pragma once
#include <random>
#include <string>
#include <string_view>
#include <vector>

#ifdef FUZZER
#define FUZZ_TARGET(name)                                                                                              \
    void name(std::string_view input);                                                                                 \
    extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size);                                           \
    extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {                                          \
        name({reinterpret_cast<const char*>(data), size});                                                             \
        return 0;                                                                                                      \
    }                                                                                                                  \
    void name(std::string_view input)
#else
#define FUZZ_TARGET(name)                                                                                              \
    void name(std::string_view input);                                                                                 \
    void name(std::string_view input)
#endif

// Calls the target with good inputs after cutting, repeating, removing, inserting or overwriting a few bytes.
inline void Fuzz(void (*target)(std::string_view), const std::vector<std::string>& good, int inputs) {
    std::mt19937 random(1);
    auto below = [&](size_t n) { return n ? random() % n : 0; };
    for (int i = 0; i < inputs; ++i) {
        std::string input = good[below(good.size())];
        for (size_t changes = 1 + below(4); changes--;) {
            size_t at = below(input.size()), length = 1 + below(8);
            switch (below(6)) {
            case 0: input.resize(at); break;
            case 1: input.insert(at, input.substr(at, length)); break;
            case 2: input.erase(at, length); break;
            case 3: input.insert(at, length, char(0xFF)); break; // makes lengths and counts huge
            default:
                if (!input.empty()) input[at] = char(below(2) ? random() : input[at] ^ 1 << below(8));
            }
        }
        target(input);
    }
}
