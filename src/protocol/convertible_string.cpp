#include "protocol/convertible_string.h"

namespace Orvo {
void ConvertibleString::Fail(const char* target) const {
    throw FormatError("Cannot convert \"" + sourceStr + "\" to " + target + " type.");
}

static bool ParseField(std::string_view text, const Field& f, void* value) {
    switch (f.kind) {
    case Kind::I16: return Parse(text, *static_cast<int16_t*>(value));
    case Kind::Float: return Parse(text, *static_cast<float*>(value));
    case Kind::I32: {
        auto& number = *static_cast<int32_t*>(value);
        auto named = f.names ? f.names->Find(text) : nullptr;
        if (named) number = *named;
        return named || Parse(text, number);
    }
    default: return false;
    }
}

void ConvertibleString::Fill(Record& record) const {
    std::string_view rest = sourceStr;
    bool more = true;
    for (auto f = record.type().fields; f->name; ++f) {
        if (!more) {
            record.setMissing(*f);
            continue;
        }
        size_t comma = rest.find(',');
        auto part = rest.substr(0, comma);
        if (!ParseField(part, *f, record.at(*f))) Fail(record.type().name);
        more = comma != rest.npos;
        rest.remove_prefix(more ? comma + 1 : rest.size());
    }
}
}
