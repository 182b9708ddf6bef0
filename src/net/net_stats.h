#pragma once
#include <cstddef>

struct RecordType;

// Counts the messages of each type and estimates what they cost on the wire. For developers.
namespace NetStats {
void Log(const RecordType& type, size_t size);
void Clear();
void Print(); // to the developers' log
}
