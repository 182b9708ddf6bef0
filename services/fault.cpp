#include "services/fault.h"

Fault Fault::Parse(std::string text) {
    Fault f;
    if (size_t star = text.find('*'); star != std::string::npos) {
        f.times = std::stoi(text.substr(star + 1));
        text.resize(star);
    }
    if (text.starts_with("late:") || text.starts_with("slow:")) {
        f.kind = text.starts_with("late:") ? Late : Slow;
        f.seconds = std::stod(text.substr(5));
    } else if (text.starts_with("popup:")) {
        f.kind = Popup;
        f.result = text.substr(6);
    } else {
        f.kind = text == "never" ? Never : text == "garbage" ? Garbage : text == "cut" ? Cut : Result;
        f.result = text;
    }
    return f;
}
