#pragma once
#include "engine/object/date_time.h"
#include "foundation/log/console_buffer.h"
#include <string>

struct ConsoleMessage {
    DateTime time; // in local time
    std::string message;
};

// The latest lines of one of the developers' consoles.
class Console {
public:
    explicit Console(std::string name = "", bool showTime = false);
    void Add(std::string text);
    void Clear();

    const std::string name;
    const bool ShowTime; // true: each line begins with its time
    ConsoleBuffer<ConsoleMessage> buffer;
    int32_t StartLine = 0; // how many lines the view has scrolled back
    DateTime UpdatedAt;
    int32_t ErrorCount = 0, WarningCount = 0; // since the console was cleared
};
