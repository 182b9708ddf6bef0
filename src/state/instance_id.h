#pragma once
#include <cstdint>

enum class IdentifierType : int32_t { Undefined = 0, Tree = 3, Farm = 18, Ranch = 19 }; // TODO the other kinds

// The name of everything that stands in a town: its kind and the server's number for it.
struct InstanceID {
    IdentifierType Type = IdentifierType::Undefined;
    int64_t No = 0;
    friend bool operator==(const InstanceID&, const InstanceID&) = default;
};
