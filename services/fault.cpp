/*
 * Turns the short notation for simulated errors into a Fault and checks whether a given request
 * can fail that way. Parse knows nothing about requests: a word that it doesn't recognize becomes
 * the name of a result. Only CheckFitsRequest can reject such a word, by looking the request up as
 * a message or a web request and applying the rules for that group. So a fault should pass through
 * both, in this order.
 */
#include "services/fault.h"
#include "engine/object/parse.h"
#include "protocol/login.h"
#include "protocol/message.h"
#include "services/turn.h"
#include <algorithm>
#include <array>
#include <stdexcept>

template<class Number> static Number NumberOfFault(std::string_view text, const std::string& whole) {
    Number number;
    // Written as a negated comparison so that NaN is rejected as well; `number < 0` would let it
    // through.
    if (!::Parse(text, number) || !(number >= 0))
        throw std::runtime_error("the fault " + whole + " needs a number, such as late:5, popup:9 or never*1");
    return number;
}

Fault Fault::Parse(std::string text) {
    const std::string whole = text;
    Fault f;
    // The count is cut off first, because the rest is compared as a whole: "never*1" becomes times
    // 1 and the text "never".
    if (size_t star = text.find('*'); star != std::string::npos) {
        f.times = NumberOfFault<int>(text.substr(star + 1), whole);
        text.resize(star);
    }
    // Without a colon, find returns npos, and adding 1 wraps around to 0, so this is the whole
    // text. It is used only after a prefix with a colon: "late:5" gives "5".
    std::string argument = text.substr(text.find(':') + 1);
    if (text.starts_with("late:") || text.starts_with("slow:")) {
        f.kind = text.starts_with("late:") ? Late : Slow;
        f.seconds = NumberOfFault<double>(argument, whole);
    } else if (text.starts_with("popup:")) {
        f.kind = Popup;
        f.result = std::to_string(NumberOfFault<int>(argument, whole));
    } else {
        f.kind = text == "never" ? Never : text == "garbage" ? Garbage : text == "cut" ? Cut : Result;
        f.result = text;
    }
    return f;
}

// ---- which request can fail in which way

static bool IsHubAction(std::string_view name) {
    static constexpr std::array actions = {
        "timecheck", "loginEx", "version", "login", "nickname", "debug", "regist", "leave", "report", "s3"};
    return std::ranges::count(actions, name);
}

static bool IsOtherWebRequest(std::string_view name) {
    bool isFile = name.ends_with(".json") || name.ends_with(".fwrs") || name.ends_with(".bytes");
    return isFile || name == "entry" || name == "words" || name == "ProfileImage";
}

// Tries the name on a new record, which is then discarded. An exception from SetResult means that
// there is no such result.
static bool HasResult(const RecordType& response, const std::string& name) try {
    SetResult(*response.New(), name);
    return true;
} catch (const std::exception&) {
    return false;
}

static bool FitsMessage(const Fault& fault, const RecordType& response) {
    if (fault.kind != Fault::Result) return fault.kind != Fault::Slow && fault.kind != Fault::Popup;
    int errorCode = 0;
    // A number is an error code here. 0 is excluded, because OnMessage treats a code of 0 as no
    // error and would go on to Respond.
    return Parse(fault.result, errorCode) ? errorCode != 0 : HasResult(response, fault.result);
}

static bool FitsWebRequest(const Fault& fault, const std::string& request) {
    if (fault.kind == Fault::Popup) return request == "version" || request == "login";
    if (fault.kind != Fault::Result) return true;
    // Hub actions accept any number, other web requests only an HTTP error status: 404 fits
    // "words", but 200 doesn't. Of the requests that aren't messages, only "entry" accepts a
    // result by name.
    if (int status = 0; Parse(fault.result, status)) return IsHubAction(request) || (status >= 400 && status < 600);
    return request == "entry" && HasResult(New<Orvo::ESEntryPointAck>()->type(), fault.result);
}

void Fault::CheckFitsRequest(const std::string& request) const {
    const RecordType* message = FindRecord("Orvo." + request);
    // Stays null for an unknown record and for one that has no response. The name must then be one
    // of the web requests.
    const RecordType* response = message ? ResponseTypeOf(*message) : nullptr;
    if (!response && !IsHubAction(request) && !IsOtherWebRequest(request))
        throw std::runtime_error("there is no request " + request + "; --help has examples");
    if (response ? FitsMessage(*this, *response) : FitsWebRequest(*this, request)) return;
    std::string what = kind == Result ? "has no result " + result : "can't fail in that way";
    throw std::runtime_error(request + " " + what + "; --help lists the faults");
}
