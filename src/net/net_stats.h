#pragma once
#include <cstddef>

struct RecordType;

// Counts the messages of each type and estimates how many bytes they take on the wire. For developers.
namespace NetStats {
void LogSend(const RecordType& type, size_t size);
inline void LogReceive(const RecordType& type, size_t size) { LogSend(type, size); } // counted together with sent ones
void Clear();
void Print(); // prints the counts to the developers' log
}
