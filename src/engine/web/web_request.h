#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <exception>
#include <map>
#include <memory>
#include <string>
#include <vector>

// An HTTP request. Addresses other than http and https cause a network error. Any number of requests can run at once
// without blocking the frame. Responses arrive on the main thread. Releasing the last Ref cancels a request.
//   auto request = WebRequest::Get(url);
//   request->timeout = 60;
//   YIELD(request);                       // or, outside a routine: request->Send([](auto request) { ... });
//   if (request->Failed()) Report(request->status, request->error);
//   else Show(request->response);
class WebRequest final : public Wait {
public:
    struct FormPart { // text, or a file if `fileName` is set
        std::string name, value, fileName, type;
    };
    static Ref<WebRequest> Get(std::string url);
    static Ref<WebRequest> Put(std::string url, std::string body, std::string type = "application/octet-stream");
    static Ref<WebRequest> Post(std::string url, std::string body, std::string type = "application/octet-stream");
    static Ref<WebRequest> PostForm(std::string url, std::vector<FormPart> form); // sends the form as multipart data
    static Ref<WebRequest> Delete(std::string url);
    static std::string Escape(const std::string& text); // escapes a value for a URL or a form

    WebRequest(std::string method, std::string url, std::string body = "");
    ~WebRequest() override;

    std::string url;
    std::map<std::string, std::string> headers;
    float timeout = 0; // for the whole request, in real seconds; 0: no limit
    // A file for the body of a successful response, in place of `response`. It changes only when the body is complete.
    std::string saveTo;
    // In bytes, also for saved responses. A longer response causes a network error, because some responses never end.
    size_t largestResponse = 256 << 20;
    bool mayBeLocalFile = false; // also allows "file:///..."; never set this for an address from a server

    void Send(Action<Ref<WebRequest>> done = nullptr); // with `done`, the request stays alive until it has finished
    void SendAndWait();                                // blocks the frame until it has finished
    void Begin() override { Send(); }
    bool Done() override { return outcome_ > Outcome::Running; }

    bool NetworkError() const { return outcome_ == Outcome::NetworkError; } // no complete response, or it wasn't saved
    bool HttpError() const { return outcome_ == Outcome::HttpError; }       // status 400 or above
    bool Failed() const { return NetworkError() || HttpError(); }
    int status = 0; // 0: no response, or a local file
    std::string error, response;
    std::exception_ptr saveFailure;                    // what NewFile threw
    std::string Header(const std::string& name) const; // a header of the response; empty: it is missing
    int64_t ReceivedBytes() const;
    float Progress() const; // how much of the response has arrived, 0 to 1; 0 while its size is unknown

private:
    friend struct WebTransfers;
    enum class Outcome { NotSent, Running, Success, NetworkError, HttpError };
    struct Transfer;
    Outcome outcome_ = Outcome::NotSent;
    std::string method_, body_;
    std::vector<FormPart> form_;
    std::unique_ptr<Transfer> transfer_;
};
