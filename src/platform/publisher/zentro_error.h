#pragma once
#include <cstdint>
#include <string>

// An error reported by the publisher, with its message: ZentroError::E(1111).ErrorMsg
struct ZentroError {
    int64_t ErrorCode;
    std::string ErrorMsg, ErrorLocalizedMsg;

    static ZentroError E(int64_t code);
    static ZentroError E(int64_t code, std::string msg, std::string localizedMsg) { return {code, msg, localizedMsg}; }
    static ZentroError FromMessage(const std::string& json); // returns error 9999 if the JSON can't be read
    std::string ToJsonString() const;

    int64_t GetErrorCode() const { return ErrorCode; }
    std::string GetErrorMsg() const { return ErrorMsg; }
    std::string GetErrorLocalizedMsg() const { return ErrorLocalizedMsg; }
};
