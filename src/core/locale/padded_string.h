#pragma once
#include <string>

// Pads text for a column of a printed table. Wide characters take two columns.
//   PaddedString(name).ToString("-15")    left-aligned in 15 columns    PaddedString("").ToString("L30")    a line
struct PaddedString {
    explicit PaddedString(std::string text) : value(std::move(text)) {}
    // The format is the width. A leading "L" fills with dashes, and a "-" directly before the width aligns left. Throws
    // a BadFormat if the width is missing. An empty format doesn't pad.
    std::string ToString(std::string_view format) const;

    std::string value;
};
