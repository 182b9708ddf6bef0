/*
 * Turns the publisher's numeric error codes into English messages, and converts errors from and to
 * JSON. E looks a code up in the table, and FromMessage falls back to E when it can't read its
 * input. ToJsonString writes the same three keys that FromMessage reads, so an error can be passed
 * on as text and rebuilt at the other end.
 */
#include "platform/publisher/zentro_error.h"
#include "engine/app/log.h"
#include "foundation/text/format.h"
#include "foundation/text/json_util.h"
#include <map>

// Must stay a key of the table below: E looks it up with at() when a code is unknown, and would
// throw without it, even from within FromMessage's catch block.
static constexpr int64_t unspecificError = 9999;

// The order of the entries doesn't matter, since the map sorts them by code, but a code may appear
// just once, because a map keeps a single entry for each key. The map is built during static
// initialization, so static initializers in other files must not call E.
static const std::map<int64_t, const char*> errors{{0, "No error"}, {100, "Failed to install"},
    {101, "Failed to connect to config server"}, {102, "Config server request data failed"},
    {103, "Parse config failed"}, {104, "Invalid configuration"}, {105, "Reflection error"},
    {106, "No local configuration found"}, {1101, "Wrong signature"},
    {1102, "There was a server error when creating your Zentro ID, please try again later"},
    {1103, "Incorrect game ID"}, {1104, "Please input the correct email address"}, {1105, "Password format is wrong"},
    {1106, "Incorrect GUID"}, {1107, "This account already exists, please input an unique email address"},
    {1108, "There was a server error when creating your account"}, {1109, "This Zentro ID has already been bound"},
    {1110, "There is no account with this email address"}, {1111, "Your email or password is incorrect"},
    {1112, "Password must be 6~20 characters"}, {1113, "Failed to reset password"}, {1114, "Failed to reset password"},
    {1115, "Failed to reset password"}, {1116, "The new password cannot be the same as the old password"},
    {1117, "Failed to change password"}, {1118, "Failed to change password"}, {1119, "Failed to change password"},
    {1120, "Wrong game settings"}, {1121, "Failed to reset temp password"}, {1122, "Please give a valid ZTID"},
    {1123, "Facebook ID is not correct"}, {1124, "failed to bind with facebook"}, {1125, "Reach register limit"},
    {1126, "Email address is too long"}, {1127, "Session is empty"}, {1128, "Failed to find session"},
    {1129, "Session has expired"}, {1130, "Session and game do not match"}, {1131, "Platform token is invalid"},
    {1132, "Platform type is invalid"}, {1133, "Platform type is invalid"},
    {1134, "Platform ID and Zentro ID do not match"}, {1135, "Platform information is not found"},
    {1136, "Mobile country code is invalid"}, {1137, "Mobile number is invalid"},
    {1138, "This mobile number has been taken"}, {1139, "This mobile number does not exist"},
    {1140, "Failed to generate confirmation code"}, {1141, "Confirmation code is invalid"},
    {1142, "This mobile number has not been confirmed"}, {1143, "Failed to reset password for this mobile number"},
    {1200, "Unknown account type"}, {1201, "User is not logged in"}, {1202, "User has already logged in"},
    {1203, "Please wait until the previous login process completes"}, {1204, "Invalid login parameters"},
    {1205, "Login failed"}, {1206, "Bind account failed"}, {1207, "Failed to connect zentro passport server"},
    {1208, "Failed to parse the response from zentro passport server"}, {2000, "WeChat: Client error"},
    {2001, "WeChat: User cancelled action"}, {2002, "WeChat: User login failed"},
    {2003, "WeChat: Inconsistent WeChat accounts"}, {2004, "WeChat: Not in White List"},
    {2005, "WeChat: Zentro ID is already bound to another account"}, {2006, "WeChat: Get user data failed"},
    {2007, "WeChat: Undefined exception"}, {2008, "WeChat: Get friends data failed"},
    {2100, "Facebook user not logged in"}, {2101, "Facebook user login failed"},
    {2102, "Facebook failed to get user data"}, {2103, "Facebook Failed to send game request"},
    {2104, "Facebook user canceled the action"}, {2105, "Facebook exception"},
    {2106, "Facebook has been bound to another account"}, {2107, "Facebook failed to get game friends"},
    {2108, "Facebook need user_friends permission"}, {2200, "VK user not logged in"}, {2201, "VK user login failed"},
    {2202, "VK captcha error"}, {2203, "VK access denied"}, {2204, "VK failed to accept user token"},
    {2205, "VK failed to receive new token"}, {2206, "VK failed to renew token"}, {2207, "VK exception"},
    {2208, "VK user canceled the action"}, {2209, "VK failed to get user data"},
    {2210, "VK has been bound to another account"}, {2211, "VK failed to get game friends"},
    {2300, "Google Plus current person is null"}, {2301, "Google Plus failed to get access token"},
    {2302, "Google Plus connection failed"}, {2303, "Google Plus failed to get game friends"},
    {3000, "Failed to submit data to zentro payment server"}, {3001, "Invalid Payment Request Data"},
    {3002, "Failed to parse payment response"}, {3003, "Got a unsuccessful response from payment ser"},
    {3900, "Non-successful get_local_pacakges response"}, {3901, "Error parsing get_local_pacakges response"},
    {3902, "Error sending get_local_pacakges request"}, {3100, "Failed to initialize Google IAB"},
    {3101, "Failed to buy product via Google IAB"}, {3102, "Google account is not configured"},
    {3103, "Failed to consume product via Google IAB"}, {3104, "User canceld the purchase"},
    {3105, "The item is not available"},
    {3106, "The item is already owned, you could try restart the game to get the item"}, {4000, "No such BI event"},
    {4001, "BI event properties are not valid"}, {9999, "Unspecific error"}};

// An unknown code is kept and only its text is replaced: E(5) gives code 5 with "Unspecific
// error". Callers can therefore still compare or log the code they received. Both messages get the
// same English text, so nothing is localized here.
ZentroError ZentroError::E(int64_t code) {
    const char* text = errors.at(errors.contains(code) ? code : unspecificError);
    return {code, text, text};
}

ZentroError ZentroError::FromMessage(const std::string& json) {
    try {
        // Each of the three keys must be there with the right type. A missing key, a null message
        // or a code written as a string such as "1205" throws, and the catch block then replaces
        // the whole error.
        auto error = JsonUtil::ReadObject(json);
        return {error.at("errorCode"), error.at("errorMsg"), error.at("errorLocalizedMsg")};
    } catch (const std::exception& e) {
        Log::Error(std::string("[zensdk] JSON parse error: ") + e.what());
        // Nothing of a partly readable error survives: {"errorCode": 1205} without its messages
        // becomes 9999, not 1205.
        return E(unspecificError);
    }
}

// The doubled braces stand for single ones in the output, and Quote has to supply the quotation
// marks, as the template has none around the messages. E(1205) becomes {"errorCode": 1205,
// "errorMsg": "Login failed", "errorLocalizedMsg": "Login failed"}.
std::string ZentroError::ToJsonString() const {
    return Format(R"({{"errorCode": {0}, "errorMsg": {1}, "errorLocalizedMsg": {2}}})", ErrorCode,
        JsonUtil::Quote(ErrorMsg), JsonUtil::Quote(ErrorLocalizedMsg));
}
