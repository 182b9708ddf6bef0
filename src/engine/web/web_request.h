#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <exception>
#include <map>
#include <memory>
#include <string>
#include <vector>

// A request to the web: any address but http and https is a network error. Any number run side by side without holding
// up a frame, and every answer arrives on the main thread. Letting go of the last Ref gives a request up.
//   auto request = WebRequest::Get(url);
//   request->timeout = 60;
//   YIELD(request);                       // or, outside a routine: request->Send([](auto request) { ... });
//   if (request->Failed()) Report(request->status, request->error);
//   else Show(request->answer);
class WebRequest final : public Wait {
public:
    struct FormPart { // a text, or a file when it has a file name
        std::string name, value, fileName, type;
    };
    static Ref<WebRequest> Get(std::string url);
    static Ref<WebRequest> Put(std::string url, std::string body, std::string type = "application/octet-stream");
    static Ref<WebRequest> Post(std::string url, std::string body, std::string type = "application/octet-stream");
    static Ref<WebRequest> PostForm(std::string url, std::vector<FormPart> form); // multipart
    static Ref<WebRequest> Delete(std::string url);
    static std::string Escape(const std::string& text); // as a value in an address or a form

    WebRequest(std::string method, std::string url, std::string body = "");
    ~WebRequest() override;

    std::string url;
    std::map<std::string, std::string> headers;
    float timeout = 0;                // of the whole exchange, in real seconds; 0: none
    std::string saveTo;               // a file that takes what else becomes `answer`; it changes only when all has come
    size_t largestAnswer = 256 << 20; // bytes, also saved ones: more is a network error, for some addresses never end
    bool mayBeLocalFile = false;      // "file:///..." is read too; never for an address that came from outside

    void Send(Action<Ref<WebRequest>> done = nullptr); // with `done` it lives until it is answered
    void SendAndWait();                                // holds up the frame until it is answered
    void Begin() override { Send(); }
    bool Done() override { return outcome_ > Outcome::Running; }

    bool NetworkError() const { return outcome_ == Outcome::NetworkError; } // no whole answer, or nowhere to save it
    bool HttpError() const { return outcome_ == Outcome::HttpError; }       // status 400 or above
    bool Failed() const { return NetworkError() || HttpError(); }
    int status = 0; // 0: none came, or a local file
    std::string error, answer;
    std::exception_ptr saveFailure;                    // what NewFile threw
    std::string Header(const std::string& name) const; // of the answer; empty when it has none
    int64_t Received() const;                          // bytes
    float Progress() const;                            // of the answer: 0 while its size is unknown, 1 when it is there

private:
    friend struct WebTransfers;
    enum class Outcome { NotSent, Running, Success, NetworkError, HttpError };
    struct Transfer;
    Outcome outcome_ = Outcome::NotSent;
    std::string method_, body_;
    std::vector<FormPart> form_;
    std::unique_ptr<Transfer> transfer_;
};
