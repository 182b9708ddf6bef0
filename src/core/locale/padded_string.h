#pragma once
#include <string>

// Pads text for a column of a printed table. Wide characters take two columns.
//   PaddedString(name).ToString("-15")    left-aligned in 15 columns    PaddedString("").ToString("L30")    a line
struct PaddedString {
    explicit PaddedString(std::string text) : value(std::move(text)) {}
    // Returns the text, padded to the width in `format`: "8" aligns it right, and "-8" left. "L8" and "L-8" fill with
    // dashes instead of spaces. An empty format doesn't pad. Throws a BadFormat if the width is missing.
    std::string ToString(std::string_view format) const;

    std::string value;
};
