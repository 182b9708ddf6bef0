// One message <-> the bytes that travel.
#pragma once
#include "protocol/record.h"

std::string WriteMessage(const Record& message);
Ref<Record> ReadMessage(std::string_view bytes); // null: unknown or malformed
