#include "engine/app/secrets.h"
#include <algorithm>
#include <array>
#include <cctype>
#include <string_view>

static constexpr std::array<std::string_view, 13> names{"password", "passwd", "pwd", "passcode", "passphrase", "token",
    "secret", "secretkey", "sessionkey", "authkey", "accesskey", "apikey", "privatekey"};
static constexpr std::array<std::string_view, 2> headers{"authorization", "cookie"}; // secret up to the end of the line

// Returns the name before text[at], in lower case and without underscores and hyphens.
static std::string NameBefore(std::string_view text, size_t at) {
    while (at > 0 && std::string_view(" \t\"'\\").find(text[at - 1]) != text.npos) --at;
    std::string name;
    for (; at > 0 && name.size() < 64; --at) {
        char c = text[at - 1];
        if (std::isalnum(uint8_t(c)))
            name += char(std::tolower(uint8_t(c)));
        else if (c != '_' && c != '-')
            break;
    }
    std::ranges::reverse(name);
    return name;
}

static size_t Find(std::string_view text, std::string_view any, size_t at) {
    return std::min(text.find_first_of(any, at), text.size());
}

// Returns where the value that begins at text[at] ends. `quote` is the quotation mark before it, or 0. `escaped`: the
// mark is written as \", because it is in a string within another string.
static size_t EndOf(std::string_view text, size_t at, char quote, bool escaped) {
    if (!quote) {
        for (std::string_view scheme : {"Bearer ", "Basic "})
            if (text.substr(at).starts_with(scheme)) at += scheme.size();
        return Find(text, " \t\r\n,;&\"'})]<", at);
    }
    for (; at < text.size() && text[at] != quote; ++at)
        if (text[at] == '\\' && (escaped || ++at == text.size())) break; // the end of a \"nested string\"
    return at;
}

std::string WithoutSecrets(std::string text) {
    for (size_t at = 0; at < text.size(); ++at) {
        if (text[at] != ':' && text[at] != '=') continue;
        std::string name = NameBefore(text, at);
        auto fits = [&](std::string_view end) { return std::string_view(name).ends_with(end); };
        bool header = std::ranges::any_of(headers, fits);
        if (!header && std::ranges::none_of(names, fits)) continue;
        size_t from = std::min(text.find_first_not_of(" \t\\", at + 1), text.size());
        char quote = from < text.size() && (text[from] == '"' || text[from] == '\'') ? text[from] : 0;
        if (quote) ++from;
        size_t to =
            header && !quote ? Find(text, "\r\n", from) : EndOf(text, from, quote, quote && text[from - 2] == '\\');
        if (to > from) text.replace(from, to - from, "***");
        at = from;
    }
    return text;
}
