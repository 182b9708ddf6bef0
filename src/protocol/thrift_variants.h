// Thrift's binary and JSON protocols, by the rules of the compact one: what the schema doesn't know is passed over.
// The game itself speaks only the compact one (record.h), so these are written to be plain, not fast.
#pragma once
#include "protocol/record.h"

// All throw FormatError. The readers take one record off the front of `data`.
std::string EncodeBinary(const Record& record);
void DecodeBinary(std::string_view& data, Record& record);
std::string EncodeThriftJson(const Record& record);
void DecodeThriftJson(std::string_view& data, Record& record);
