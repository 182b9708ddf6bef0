// The services that translate what players write, and tell what should not be read by others. Error code 0: it has
// answered; -1: it can't be reached or understood, and the text comes back as it was. Screens ask through StringUtil.
//   YIELD(NLPUtils->SpamText(text, [](int64_t code, float probability) { ... }));
#pragma once
#include "engine/object/fn.h"
#include "engine/object/per_game.h"
#include "engine/routine/routine.h"
#include <map>
#include <string>

class WebRequest;

// Its requests are forms, signed with a key that the service knows too. Addresses and keys: assets/deployment.ini
class TextService final : public Obj {
public:
    TextService();
    std::string endpointHost, postFilterUrl, postSpamUrl; // the entry meta may name others

    bool CanTranslate() const { return !postUrl.empty(); } // such a service is named
    Routine Translate(                                     // empty, after an alert, when there is no translation
        std::string source, std::string sourceLanguage, std::string targetLanguage, Action<std::string> cb);
    // Holds up the whole game until the answer is there. Without a translation it gives the source.
    std::string Translate(std::string source, std::string sourceLanguage, std::string targetLanguage);
    Routine FilterText(std::string source, Action<int64_t, std::string> cb, bool isStop); // stop: refused, not censored
    Routine SpamText(std::string source, Action<int64_t, float> cb);                      // with the probability

    static std::string UrlEncode(std::string_view data, bool path) { return UrlEncode(3986, data, path); }
    static std::string UrlEncode(int rfcNumber, std::string_view data, bool path); // RFC 1738 escapes ~ too
    static std::string SignAndBase64Encode(std::string_view data, std::string_view key);

private:
    using Parameters = std::map<std::string, std::string>; // in the order in which they are signed
    Ref<WebRequest> SignedRequest(const std::string& url, std::string_view path, Parameters parameters) const;
    Ref<WebRequest> TranslationRequest(
        std::string source, std::string sourceLanguage, std::string targetLanguage) const;

    std::string GAME_ID, SECRET_KEY, postUrl;
};
inline PerGame<TextService> NLPUtils;

// The check of one region: it only says whether a text is acceptable. Error code 2: it is not.
class RegionalTextCheck final : public Obj {
public:
    RegionalTextCheck();
    std::string Url; // the entry meta may name another
    Routine CheckText(std::string source, Action<int64_t, std::string> cb);
};
inline PerGame<RegionalTextCheck> NLPChineseUtils;
