/*
 * Describes how an operation ended, from a bare code to details for sockets, HTTP or the hub. A
 * result is created with its code, which can't change afterwards, and setters can then add
 * details. Each setter returns the object itself, so that calls can be chained. When a failure
 * must travel as an exception, SystemResultException wraps the result and keeps it reachable for
 * the code that catches it.
 */
#pragma once
#include "core/config/system_result_code.h"
#include "engine/object/obj.h"
#include <exception>
#include <stdexcept>

// Declared early because the New functions of SystemResult name them in their return types.
class SystemResultWithHttp;
class SystemResultWithNetKit;

// The outcome of an operation such as a download or a login. If it has succeeded, `ResultCode` is Success.
class SystemResult : public Obj {
public:
    explicit SystemResult(SystemResultCode resultCode) : ResultCode(resultCode) {}
    static Ref<SystemResult> New(SystemResultCode resultCode) { return ::New<SystemResult>(resultCode); }
    static Ref<SystemResultWithNetKit> New(std::string serverAddr, int32_t serverPort, SystemResultCode resultCode);
    static Ref<SystemResultWithHttp> New(std::string url, SystemResultCode resultCode);
    static Ref<SystemResult> Success(); // always returns the same object

    // Returns the base type, so in a chain the setters of a derived class must come first: SetUrl,
    // SetHttpError, then SetLog.
    Ref<SystemResult> SetException(std::exception_ptr e) {
        Exception = std::move(e);
        return this;
    }
    Ref<SystemResult> SetLog(std::string log) {
        LogMessage = std::move(log);
        return this;
    }

    const SystemResultCode ResultCode;
    std::exception_ptr Exception;
    std::string LogMessage;
};

class SystemResultWithHttp final : public SystemResult {
public:
    using SystemResult::SystemResult;
    Ref<SystemResultWithHttp> SetUrl(std::string url) {
        Url = std::move(url);
        return this;
    }
    Ref<SystemResultWithHttp> SetHttpError(int64_t httpErrorCode) {
        HttpErrorCode = httpErrorCode;
        return this;
    }

    std::string Url;
    int64_t HttpErrorCode = 0; // the HTTP status, 400 or above; 0: there is none
};

class SystemResultWithNetKit final : public SystemResult {
public:
    using SystemResult::SystemResult;
    Ref<SystemResultWithNetKit> SetSocketAddr(std::string addr, int32_t port) {
        ServerAddr = std::move(addr);
        ServerPort = port;
        return this;
    }

    std::string ServerAddr;
    int32_t ServerPort = 0;
};

class SystemResultWithMessage final : public SystemResult {
public:
    SystemResultWithMessage(SystemResultCode resultCode, std::string message)
        : SystemResult(resultCode), Message(std::move(message)) {
        // Copied from the member, because the parameter has already been moved from.
        // SystemResultException takes its text from LogMessage.
        LogMessage = Message;
    }

    std::string Message;
};

class SystemResultOnQuillonHub final : public SystemResult {
public:
    SystemResultOnQuillonHub(SystemResultCode resultCode, int32_t statusCode, std::string message, std::string url = "")
        : SystemResult(resultCode), StatusCode(statusCode), Message(std::move(message)), Url(std::move(url)) {}

    int32_t StatusCode; // the hub's own status code
    std::string Message, Url;
};

// Carries a failed result as an exception.
class SystemResultException final : public std::runtime_error {
public:
    // The text is copied here, so a later SetLog doesn't change what(). The base class is
    // initialised before Result, so LogMessage is read before the reference is moved. The result
    // must not be null.
    explicit SystemResultException(Ref<SystemResult> result)
        : std::runtime_error(result->LogMessage), Result(std::move(result)) {}

    const Ref<SystemResult> Result;
};
