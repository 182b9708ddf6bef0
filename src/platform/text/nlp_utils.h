// The services that translate what players write, and detect texts that others shouldn't read. Error code 0: success;
// -1: the service can't be reached or understood, and the text is returned unchanged. Screens use them through
// StringUtil (text_service.h).
//   YIELD(NLPUtils->SpamText(text, [](int64_t code, float probability) { ... }));
#pragma once
#include "engine/object/fn.h"
#include "engine/object/per_game.h"
#include "engine/routine/routine.h"
#include <map>
#include <string>

class WebRequest;

// Translates texts and checks them for bad words and spam, by asking a web service. The requests are forms, signed with
// a key that the service also knows. The URLs and keys are in assets/deployment.ini.
class TextService final : public Obj {
public:
    TextService();
    std::string endpointHost, postFilterUrl, postSpamUrl; // the entry meta can replace them

    bool CanTranslate() const { return !postUrl.empty(); } // false: there is no such service
    Routine Translate(                                     // without a translation, alerts the player and passes ""
        std::string source, std::string sourceLanguage, std::string targetLanguage, Action<std::string> cb);
    // Blocks the whole game until the response arrives. Returns the source if there is no translation.
    std::string Translate(std::string source, std::string sourceLanguage, std::string targetLanguage);
    // With isStop, text that contains bad words is refused. Otherwise these words are replaced.
    Routine FilterText(std::string source, Action<int64_t, std::string> cb, bool isStop);
    Routine SpamText(std::string source, Action<int64_t, float> cb); // passes the probability of spam

    static std::string UrlEncode(std::string_view data, bool path) { return UrlEncode(3986, data, path); }
    static std::string UrlEncode(int rfcNumber, std::string_view data, bool path); // rfcNumber 1738: also escapes ~
    static std::string SignAndBase64Encode(std::string_view data, std::string_view key);

private:
    using Parameters = std::map<std::string, std::string>; // in the order they are signed
    Ref<WebRequest> SignedRequest(const std::string& url, std::string_view path, Parameters parameters) const;
    Ref<WebRequest> TranslationRequest(
        std::string source, std::string sourceLanguage, std::string targetLanguage) const;

    std::string GAME_ID, SECRET_KEY, postUrl;
};
inline PerGame<TextService> NLPUtils;

// The text check for one region. It only returns whether a text is acceptable; error code 2 means that it isn't.
class RegionalTextCheck final : public Obj {
public:
    RegionalTextCheck();
    std::string Url; // the entry meta can replace it
    Routine CheckText(std::string source, Action<int64_t, std::string> cb);
};
inline PerGame<RegionalTextCheck> NLPChineseUtils;
