#pragma once
#include <string>

// A text for a column of a printed table. Wide letters count twice.
//   PaddedString(name).ToString("-15")    set left in 15 columns        PaddedString("").ToString("L30")    a rule
struct PaddedString {
    explicit PaddedString(std::string text) : value(std::move(text)) {}
    // The format is the width; before it "L" fills with dashes, then "-" sets left. Throws a BadFormat without a width.
    std::string ToString(std::string_view format) const;

    std::string value;
};
