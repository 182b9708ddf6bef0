/*
 * Reads the format from left to right, first 'L', then '-', then the width: "ab" with "L-5"
 * becomes "ab---".
 */
#include "core/locale/padded_string.h"
#include "core/locale/string_util.h"
#include "engine/object/parse.h"
#include "foundation/text/format.h"

std::string PaddedString::ToString(std::string_view format) const {
    if (format.empty()) return value;
    auto take = [&](char sign) {
        bool isThere = format.starts_with(sign);
        if (isThere) format.remove_prefix(1);
        return isThere;
    };
    char filler = take('L') ? '-' : ' ';
    bool setLeft = take('-');
    int width;
    if (!Parse(format, width)) throw BadFormat("a padded text needs a width");
    // A text wider than its column is returned whole; without the max, the negative difference
    // would become a huge size.
    std::string fill(size_t(std::max(width - StringUtil::GetFixedWidth(value), 0)), filler);
    return setLeft ? value + fill : fill + value;
}
