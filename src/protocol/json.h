// Records as texts that people read and write, and back. Only what would travel is there:
//   {"Orvo.Blueprint.CropTable": {"Records": {"7": {"ID": 7, "Name": "Wheat"}}}}
// Enumerations stand by name, moments as "2026-01-01 12:30:00". After an answer its trailer may follow:
//   {"Orvo.FarmCropAddAck": {...}, "Orvo.GlobalAchievement": {...}}
#pragma once
#include "protocol/record.h"

std::string ToJson(const Record& record);    // throws FormatError: a text that is no UTF-8
Ref<Record> FromJson(std::string_view json); // throws FormatError, with the line and what is wrong there
