// Converts records to JSON that people can read and edit, and back. Fields that Encode omits are missing:
//   {"Orvo.Blueprint.CropTable": {"Records": {"7": {"ID": 7, "Name": "Wheat"}}}}
// Enumerations are written by name, and dates like "2026-01-01 12:30:00". A response may be followed by its trailer:
//   {"Orvo.FarmCropAddAck": {...}, "Orvo.GlobalAchievement": {...}}
#pragma once
#include "protocol/record.h"

std::string ToJson(const Record& record);    // throws FormatError if a string isn't valid UTF-8
Ref<Record> FromJson(std::string_view json); // throws FormatError, with the line and the reason
