/*
 * Runs HTTP requests on libcurl. Send creates a Transfer, which configures a curl handle from the
 * request's fields, and adds it to WebTransfers; its Run advances the added transfers once per
 * frame and ends the finished ones. SendAndWait drives such a handle to its end at once. Received
 * data passes through Take into `response` or a file, then End derives the outcome before the
 * callback runs. The Transfer stays with its request afterwards, so headers and sizes remain
 * readable, and a request can be sent only once. Set its fields before sending.
 */
#include "engine/web/web_request.h"
#include "engine/assets/new_file.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include "engine/rx/stream.h"
#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <curl/curl.h>
#include <optional>

// The part of a request that deals with libcurl.
struct WebRequest::Transfer {
    Transfer(WebRequest& request, Action<Ref<WebRequest>> done);
    Transfer(const Transfer&) = delete;
    ~Transfer();
    void SetBody();
    void SetHeaders();
    bool Take(std::string_view data);
    void Save(Action<NewFile&> step);
    void End(CURLcode code);
    int Status() const;
    bool IsSaved() const { return !request.saveTo.empty() && Status() < 300; } // "304 Not Modified" has no new content

    WebRequest& request;
    Action<Ref<WebRequest>> done;
    Ref<WebRequest> keep; // keeps the request alive until `done` is called
    CURL* easy = curl_easy_init();
    curl_slist* headers = nullptr;
    curl_mime* form = nullptr;
    // libcurl writes its error message here, so the buffer has to live as long as the handle uses
    // it.
    char reason[CURL_ERROR_SIZE] = "";
    std::optional<NewFile> file;
    size_t taken = 0; // bytes of the response, decompressed
};

// All running requests. They make progress once per frame.
struct WebTransfers final : Obj {
    using Transfer = WebRequest::Transfer;
    ~WebTransfers() override;
    void Add(Transfer& t);
    void Remove(Transfer& t);
    void Run();
    static void End(Transfer& t, CURLcode code);

    CURLM* multi = curl_multi_init();
    std::vector<Transfer*> running;
    Ref<Disposable> everyFrame = EveryFrame().Subscribe(nullptr, [this](int) { Run(); });
};

static PerGame<WebTransfers> transfers;

WebTransfers::~WebTransfers() {
    // The subscription captured a bare `this`, so it ends before anything is torn down.
    everyFrame->Dispose();
    std::vector<Ref<WebRequest>> kept; // destroyed last, when nothing refers to them any more
    while (!running.empty()) {
        // Taken out of the transfer first, since releasing the last Ref here would destroy the
        // transfer that the next line uses. It is null for requests sent without a callback. When
        // `kept` goes, ~Transfer may call Remove again, which then finds `running` empty and
        // doesn't touch `multi`.
        kept.push_back(std::move(running.back()->keep));
        Remove(*running.back());
    }
    curl_multi_cleanup(multi);
}

void WebTransfers::Add(Transfer& t) {
    running.push_back(&t);
    curl_multi_add_handle(multi, t.easy);
}

void WebTransfers::Remove(Transfer& t) {
    // Does nothing for a transfer that isn't listed, for example one that has ended or that
    // SendAndWait ran. This lets ~Transfer call it in any state.
    if (std::erase(running, &t)) curl_multi_remove_handle(multi, t.easy);
}

void WebTransfers::Run() {
    if (running.empty()) return;
    auto start = std::chrono::steady_clock::now();
    int under_way, ready;
    do { // one round moves 16 KB per request; large downloads take as many rounds as fit into 4 ms
        curl_multi_perform(multi, &under_way);
        // With a timeout of 0 this doesn't wait; it only tells whether more data can be moved now.
        // If not, the loop ends early.
        curl_multi_poll(multi, nullptr, 0, 0, &ready);
    } while (under_way && ready && std::chrono::steady_clock::now() - start < std::chrono::milliseconds(4));
    int left;
    while (CURLMsg* message = curl_multi_info_read(multi, &left)) {
        Transfer* t;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &t);
        // Copied, because removing the handle invalidates the message.
        CURLcode code = message->data.result;
        // Must precede End: the callback may release the request, and its Transfer with it.
        Remove(*t);
        End(*t, code);
    }
}

void WebTransfers::End(Transfer& t, CURLcode code) {
    // Keeps the request, and so `t`, alive until the callback has returned.
    Ref<WebRequest> request(&t.request);
    // Breaks the cycle in which the request owns the transfer and the transfer holds the request.
    t.keep = nullptr;
    t.End(code);
    // Moving `done` out also frees what it captured after the call. A callback that captured its
    // own request would otherwise keep it alive forever.
    if (auto done = std::exchange(t.done, nullptr)) Guard("web request", [&] { done(request); });
}

static std::string BlanksEscaped(std::string url) { // names of files and images may contain spaces
    // "my map.png" becomes "my%20map.png". Other characters stay as they are, so an address that
    // is already escaped isn't escaped twice.
    for (size_t at; (at = url.find(' ')) != url.npos;) url.replace(at, 1, "%20");
    return url;
}

// Returns the hosts reached without a proxy: those that the environment lists, and this machine. A proxy would look for
// "localhost" on its own machine.
static std::string HostsWithoutProxy() {
    std::string hosts;
    for (const char* variable : {"NO_PROXY", "no_proxy"}) // the second takes precedence
        if (const char* value = std::getenv(variable); value && *value) hosts = value;
    // Setting CURLOPT_NOPROXY overrides the environment, so its list has to be included. "*" means
    // all hosts only when it stands alone; nothing may be appended to it.
    return hosts == "*" ? hosts : hosts + ",localhost,127.0.0.1,::1";
}

WebRequest::Transfer::Transfer(WebRequest& request, Action<Ref<WebRequest>> done)
    : request(request), done(std::move(done)) {
    // Tests the member, because the parameter of the same name has been moved from. Without a
    // callback, the caller's Ref alone keeps the request going.
    if (this->done) keep = Ref(&request);
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    // libcurl copies string options, so a temporary will do here. The body in SetBody is an
    // exception.
    curl_easy_setopt(easy, CURLOPT_URL, BlanksEscaped(request.url).c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, request.mayBeLocalFile ? "http,https,file" : "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https"); // a server must not redirect to our files
    curl_easy_setopt(easy, CURLOPT_NOPROXY, HostsWithoutProxy().c_str());
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, ""); // every compression that libcurl can decode
    curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, long(request.timeout * 1000));
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L); // cancelling must not wait for a DNS lookup
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, reason);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    // Returning fewer bytes than were offered makes libcurl abort the transfer. The plus sign
    // turns the lambda into a plain function pointer, which a variadic C function needs.
    curl_easy_setopt(
        easy, CURLOPT_WRITEFUNCTION, +[](char* data, size_t, size_t size, void* me) {
            return static_cast<Transfer*>(me)->Take({data, size}) ? size : 0;
        });
    SetBody();
    SetHeaders();
}

WebRequest::Transfer::~Transfer() {
    // The handle has to leave `multi` before its cleanup. The form and headers are freed last,
    // because the handle refers to them.
    if (transfers) transfers->Remove(*this);
    curl_easy_cleanup(easy);
    curl_mime_free(form);
    curl_slist_free_all(headers);
}

void WebRequest::Transfer::SetBody() {
    if (!request.form_.empty()) {
        form = curl_mime_init(easy);
        for (auto& part : request.form_) {
            curl_mimepart* p = curl_mime_addpart(form);
            curl_mime_name(p, part.name.c_str());
            curl_mime_data(p, part.value.data(), part.value.size());
            if (!part.fileName.empty()) curl_mime_filename(p, part.fileName.c_str());
            if (!part.type.empty()) curl_mime_type(p, part.type.c_str());
        }
        curl_easy_setopt(easy, CURLOPT_MIMEPOST, form);
    } else if (request.method_ == "POST" || request.method_ == "PUT") {
        // The explicit size allows zero bytes in the body. libcurl doesn't copy POSTFIELDS:
        // `body_` must stay unchanged while the request runs.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body_.size()));
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body_.data());
    }
    if (request.method_ == "PUT" || request.method_ == "DELETE") {
        // Replaces only the method's name: a PUT is otherwise set up like a POST, and a DELETE
        // like a GET.
        curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, request.method_.c_str());
        curl_easy_setopt(easy, CURLOPT_POSTREDIR, long(CURL_REDIR_POST_ALL)); // a redirected PUT keeps its body
    }
}

void WebRequest::Transfer::SetHeaders() {
    // Without this, curl waits a second for servers that don't support the header "Expect".
    headers = curl_slist_append(headers, "Expect:");
    for (auto& [name, value] : request.headers) {
        std::string line = name + ": " + value;
        // Without a line break the search gives npos, which min limits to the length, as erase
        // throws beyond the end.
        line.erase(std::min(line.find_first_of("\r\n"), line.size())); // otherwise the rest would become another header
        headers = curl_slist_append(headers, line.c_str());
    }
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);
}

int WebRequest::Transfer::Status() const {
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    return int(status);
}

// Returns false to stop the transfer. The size is checked after decompression, so a small
// compressed response can't grow past the limit. With a limit of 100, byte 101 fails. The body of
// an error response goes to `response` even if `saveTo` is set.
bool WebRequest::Transfer::Take(std::string_view data) {
    taken += data.size();
    if (taken > request.largestResponse)
        request.error = "the response is too large";
    else if (IsSaved())
        Save([data](NewFile& to) { to.Write(data); });
    else
        request.response += data;
    return request.error.empty();
}

// Catches exceptions here, because they must not pass through libcurl's C code. The file is opened
// only when there is something to save, so a failed request without data doesn't create one.
void WebRequest::Transfer::Save(Action<NewFile&> step) {
    try {
        if (!file) file.emplace(request.saveTo);
        step(*file);
    } catch (std::exception& e) {
        request.error = e.what();
        request.saveFailure = std::current_exception();
    }
}

void WebRequest::Transfer::End(CURLcode code) {
    request.status = Status();
    // Also creates the file for an empty body, for which Take was never called. Finishing can fail
    // and set `error`, so it comes before the checks below.
    if (code == CURLE_OK && IsSaved()) Save([](NewFile& to) { to.Finish(); });
    file.reset();
    // A message from Take or Save is kept, since libcurl would only report that writing failed.
    if (code != CURLE_OK && request.error.empty()) request.error = *reason ? reason : curl_easy_strerror(code);
    // Status 200 with a failed save is a NetworkError, 404 an HttpError. 304 is a Success and
    // leaves the file alone.
    if (!request.error.empty())
        request.outcome_ = Outcome::NetworkError;
    else if (request.status >= 400) {
        request.error = "HTTP status " + std::to_string(request.status);
        request.outcome_ = Outcome::HttpError;
    } else
        request.outcome_ = Outcome::Success;
}

WebRequest::WebRequest(std::string method, std::string url, std::string body)
    : url(std::move(url)), method_(std::move(method)), body_(std::move(body)) {}

// Defined here because unique_ptr needs the complete Transfer to destroy it. That also cancels a
// running request.
WebRequest::~WebRequest() = default;

Ref<WebRequest> WebRequest::Get(std::string url) { return New<WebRequest>("GET", url); }

Ref<WebRequest> WebRequest::Put(std::string url, std::string body, std::string type) {
    auto request = New<WebRequest>("PUT", url, std::move(body));
    request->headers["Content-Type"] = type;
    return request;
}

Ref<WebRequest> WebRequest::Post(std::string url, std::string body, std::string type) {
    auto request = New<WebRequest>("POST", url, std::move(body));
    request->headers["Content-Type"] = type;
    return request;
}

Ref<WebRequest> WebRequest::PostForm(std::string url, std::vector<FormPart> form) {
    auto request = New<WebRequest>("POST", url);
    // No Content-Type is set, because libcurl adds one with the boundary between the parts.
    request->form_ = std::move(form);
    return request;
}

Ref<WebRequest> WebRequest::Delete(std::string url) { return New<WebRequest>("DELETE", url); }

std::string WebRequest::Escape(const std::string& text) {
    // "a b&c" becomes "a%20b%26c". The result belongs to libcurl's allocator, hence curl_free.
    std::unique_ptr<char, void (*)(void*)> escaped(curl_easy_escape(nullptr, text.data(), int(text.size())), curl_free);
    return escaped ? escaped.get() : "";
}

void WebRequest::Send(Action<Ref<WebRequest>> done) {
    if (transfer_) return;
    outcome_ = Outcome::Running;
    transfer_ = std::make_unique<Transfer>(*this, std::move(done));
    transfers->Add(*transfer_);
}

void WebRequest::SendAndWait() {
    if (transfer_) return;
    // Without a callback and without WebTransfers: only the caller's Ref holds the request, and
    // other requests don't advance meanwhile.
    transfer_ = std::make_unique<Transfer>(*this, nullptr);
    transfer_->End(curl_easy_perform(transfer_->easy));
}

std::string WebRequest::Header(const std::string& name) const {
    curl_header* header;
    // -1 selects the last response, the one after any redirects. Upper and lower case don't matter
    // in the name.
    if (!transfer_ || curl_easy_header(transfer_->easy, name.c_str(), 0, CURLH_HEADER, -1, &header)) return "";
    return header->value;
}

int64_t WebRequest::ReceivedBytes() const {
    curl_off_t bytes = 0;
    if (transfer_) curl_easy_getinfo(transfer_->easy, CURLINFO_SIZE_DOWNLOAD_T, &bytes);
    return bytes;
}

float WebRequest::Progress() const {
    if (outcome_ == Outcome::Success) return 1;
    curl_off_t size = 0;
    // Content-Length counts bytes before decompression, so `taken` can't be compared with it. 250
    // of 1000 bytes give 0.25; an unknown size is -1 and gives 0.
    if (transfer_) curl_easy_getinfo(transfer_->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
    return size > 0 ? float(double(ReceivedBytes()) / double(size)) : 0;
}
