// Thrift's binary and JSON protocols. As in the compact protocol, fields that the schema doesn't have are skipped. The
// game itself uses only the compact one (record.h), so this code is meant to be simple, not fast.
#pragma once
#include "protocol/record.h"

// All throw FormatError. The decoders read one record and remove it from the front of `data`.
std::string EncodeBinary(const Record& record);
void DecodeBinary(std::string_view& data, Record& record);
std::string EncodeThriftJson(const Record& record);
void DecodeThriftJson(std::string_view& data, Record& record);
