/*
 * Carries out http requests on one worker thread and brings the replies back to the main thread.
 * Start checks the address against the rules, packs request, form and body into a Transfer and
 * hands it to the Worker under a lock. The worker drives all transfers through one curl multi
 * handle, follows redirects itself and ends each transfer by delivering its reply to the place
 * reserved when it was made. Answer then finishes the request on the main thread. Settings belong
 * to the main thread, and the worker reads the copy inside each transfer.
 */
#include "engine/net/Http.h"

#include "engine/app/MainThread.h"
#include "engine/net/Reach.h"

#include <algorithm>
#include <chrono>
#include <curl/curl.h>
#include <memory>
#include <mutex>
#include <thread>

namespace Engine {
namespace {

// The sixth redirect is the first to be refused.
constexpr int MostRedirects = 5;

struct Settings {
    Http::Limits Limits;
    std::vector<std::string> PlainHosts;
};
Settings s_Settings; // main thread; every transfer takes a copy

// Makes a deleter out of a C function, so that curl's objects are released on each way out.
template <auto Free> struct Freer {
    template <class T> void operator()(T* object) const { Free(object); }
};
using Easy = std::unique_ptr<CURL, Freer<curl_easy_cleanup>>;
using Mime = std::unique_ptr<curl_mime, Freer<curl_mime_free>>;
using HeaderList = std::unique_ptr<curl_slist, Freer<curl_slist_free_all>>;
using Url = std::unique_ptr<CURLU, Freer<curl_url_cleanup>>;

// An address taken apart by curl and held against the rules. It may be used if Error is empty. The
// first address and each redirect go through here.
struct Address {
    std::string Text, Scheme, Host;
    std::string Error; // why it's refused

    Address(const std::string& text, const Settings& settings) {
        const Url url(curl_url());
        if (const CURLUcode code = curl_url_set(url.get(), CURLUPART_URL, text.c_str(), CURLU_URLENCODE)) {
            Error = curl_url_strerror(code);
            // Leaves now, or the empty scheme would replace curl's reason with a less useful one.
            return;
        }
        // A part that can't be read comes back as an empty string. Curl allocates the value, so it
        // is copied and then given back with curl_free.
        const auto part = [&](CURLUPart which) {
            char* value = nullptr;
            if (curl_url_get(url.get(), which, &value, 0)) return std::string();
            const std::unique_ptr<char, Freer<curl_free>> owned(value);
            return std::string(value);
        };
        Text = part(CURLUPART_URL);
        Scheme = part(CURLUPART_SCHEME);
        Host = part(CURLUPART_HOST);
        const auto& plain = settings.PlainHosts;
        if (Scheme != "http" && Scheme != "https")
            Error = "only http and https are allowed";
        else if (Scheme == "http" && !Reach::IsThisMachine(Host) &&
                 std::find(plain.begin(), plain.end(), Host) == plain.end())
            Error = "plain http is not allowed for " + Host;
        else if (!Reach::Allows(Host))
            Error = "only this machine may be asked";
    }
};

// On the main thread.
void Answer(const HttpRequest& request, const std::string& host, const HttpReply& reply) {
    // A request that is already done gets no warning, though Finish is still called.
    if (reply.Failed() && !request.IsDone())
        EngineLog::Warning("http request to '" + host + "' failed: " + reply.Error);
    request.Finish(reply);
}

// One exchange, on the worker from Begin to its end.
class Transfer {
public:
    enum class Method { Get, Post, Put };
    using Clock = std::chrono::steady_clock;

    Transfer(HttpRequest request, Method method, Address address)
        : Request(std::move(request)), m_Method(method), m_Address(std::move(address)) {}

    // A copy that stands for the same request as the one the caller holds.
    HttpRequest Request;
    HttpForm Form;
    // Curl reads these bytes in place while sending, so they must stay unchanged until the
    // transfer ends.
    std::string Body;

    // Taken in the constructor, when Start makes the transfer, and used by End for the delivery.
    const MainThread::Place Place = MainThread::Expect();

    CURL* Handle() const { return m_Easy.get(); }
    const std::string& Host() const { return m_Address.Host; }

    void Begin() {
        m_Easy.reset(curl_easy_init());
        // Lets FinishDone get from curl's handle back to this object. Since curl also keeps
        // pointers to members, a transfer must not move in memory; the worker holds it by
        // unique_ptr.
        Set(CURLOPT_PRIVATE, this);
        // Keeps curl from using signals for its timeouts, which don't go well with several
        // threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L); // a name lookup that hangs must not hold up quitting
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(m_Settings.Limits.ConnectSeconds * 1000));
        // Counts for one exchange: a redirect is added as a new one and starts the time again.
        // Limits are in seconds, so 2.5 becomes 2500.
        Set(CURLOPT_TIMEOUT_MS, static_cast<long>(m_Settings.Limits.Seconds * 1000));
        // Progress calls are off by default, and without them OnProgress would not notice silence.
        Set(CURLOPT_NOPROGRESS, 0L);
        Set(CURLOPT_XFERINFOFUNCTION, &Transfer::OnProgress);
        Set(CURLOPT_XFERINFODATA, this);
        Set(CURLOPT_ERRORBUFFER, m_ErrorText);
        Set(CURLOPT_WRITEFUNCTION, &Transfer::OnBody);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_HEADERFUNCTION, &Transfer::OnHeader);
        Set(CURLOPT_HEADERDATA, this);
        SetBody();
        SetAddress();
    }

    // Goes on to the next address when the reply names one. Done here and not by the library, so that each step is held
    // against the same rules as the first.
    bool Redirect() {
        // False means that the transfer is over, either because no further address was named or
        // because it was refused. In the second case m_Address.Error is set, and Finish reports
        // it.
        long status = 0;
        const char* next = nullptr;
        curl_easy_getinfo(Handle(), CURLINFO_RESPONSE_CODE, &status);
        curl_easy_getinfo(Handle(), CURLINFO_REDIRECT_URL, &next);
        if (!next) return false;
        Address address(next, m_Settings);
        // Holds even for hosts that are allowed plain http, because the exchange began encrypted.
        if (m_Address.Scheme == "https" && address.Scheme != "https") address.Error = "redirected from https to http";
        if (++m_Redirects > MostRedirects) address.Error = "too many redirects";
        m_Address = std::move(address);
        if (!m_Address.Error.empty()) return false;

        // After 301, 302 or 303 a Post goes on as a Get without its body and headers; 307 and 308
        // repeat it unchanged.
        if (m_Method == Method::Post && status < 307) {
            m_Method = Method::Get;
            Set(CURLOPT_HTTPHEADER, nullptr);
            Set(CURLOPT_HTTPGET, 1L);
        }
        SetAddress();
        return true;
    }

    // Call it once, as it moves the reply out. The status stays 0 if no response arrived.
    HttpReply Finish(CURLcode code) {
        HttpReply reply = std::move(m_Reply);
        long status = 0;
        curl_easy_getinfo(Handle(), CURLINFO_RESPONSE_CODE, &status);
        reply.Status = static_cast<int>(status);
        // The own reasons come first: a refused redirect arrives with CURLE_OK, and for a stopped
        // transfer curl would name just a failed write or an aborted callback. From 400 on the
        // body is kept beside the error.
        if (!m_Address.Error.empty())
            reply.Error = m_Address.Error;
        else if (m_TooLong)
            reply.Error = "the reply is too long";
        else if (m_IsSilent)
            reply.Error = "the server has fallen silent";
        else if (code != CURLE_OK)
            reply.Error = *m_ErrorText ? m_ErrorText : curl_easy_strerror(code);
        else if (status >= 400)
            reply.Error = m_StatusLine;
        return reply;
    }

private:
    // The library's function is variadic and converts nothing, so the value must have the exact
    // type the option expects, such as 1L or a curl_off_t.
    template <class T> void Set(CURLoption option, T value) { curl_easy_setopt(Handle(), option, value); }

    void SetAddress() {
        // Drops what a redirecting reply brought, so its headers and body neither mix with the
        // next reply nor count towards its limit.
        m_Reply = {};
        m_Received = 0;
        Set(CURLOPT_URL, m_Address.Text.c_str());
        // An empty proxy also overrides the environment, so requests to this machine go there
        // directly. The other branch has to undo that when a redirect leads elsewhere.
        if (Reach::IsThisMachine(m_Address.Host))
            Set(CURLOPT_PROXY, "");
        else
            Set(CURLOPT_PROXY, nullptr); // as the environment says
    }

    void SetBody() {
        if (m_Method == Method::Get) return;
        // "Expect:" leaves the header out: waiting for the server's leave costs a second with those that don't know it.
        curl_slist* headers = curl_slist_append(nullptr, "Expect:");
        if (m_Method == Method::Put) {
            headers = curl_slist_append(headers, "Content-Type;"); // this library's way to write an empty one
            // The body options below make it a POST; this changes just the method's name.
            Set(CURLOPT_CUSTOMREQUEST, "PUT");
        }
        // Curl doesn't copy the list, so it is kept for as long as the transfer.
        m_Headers.reset(headers);
        Set(CURLOPT_HTTPHEADER, headers);
        // Files need a multipart body; a form without them is sent as encoded text.
        if (Form.HasFiles()) {
            SetMultipart();
            return;
        }
        if (m_Method == Method::Post) Body = Encoded(Form);
        // With the size given, a body may contain zero bytes; otherwise curl would measure it as a
        // C string.
        Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(Body.size()));
        Set(CURLOPT_POSTFIELDS, Body.c_str());
    }

    void SetMultipart() {
        m_Mime.reset(curl_mime_init(Handle()));
        for (const HttpForm::Field& field : Form.Fields()) {
            curl_mimepart* part = curl_mime_addpart(m_Mime.get());
            curl_mime_name(part, field.Name.c_str());
            // Curl copies name and data here, but the mime structure itself must outlive the
            // exchange.
            curl_mime_data(part, field.Value.data(), field.Value.size());
            if (field.FileName.empty()) continue;
            curl_mime_filename(part, field.FileName.c_str());
            curl_mime_type(part, field.ContentType.c_str());
        }
        Set(CURLOPT_MIMEPOST, m_Mime.get());
    }

    // The fields q = "a b" and n = "1&2" become "q=a%20b&n=1%262".
    std::string Encoded(const HttpForm& form) const {
        std::string text;
        const auto add = [&](const std::string& part) {
            if (part.empty()) return; // the library would measure it itself
            const std::unique_ptr<char, Freer<curl_free>> encoded(
                curl_easy_escape(Handle(), part.data(), static_cast<int>(part.size())));
            text += encoded.get();
        };
        for (const HttpForm::Field& field : form.Fields()) {
            // Once a field is written the text holds at least its "=", so even an empty first
            // field is followed by a separator.
            if (!text.empty()) text += '&';
            add(field.Name);
            text += '=';
            add(field.Value);
        }
        return text;
    }

    // Headers and body count together. With a limit of 1000, byte 1000 still passes and 1001 does
    // not; the callbacks then return 0, which makes curl stop.
    bool Accept(size_t size) {
        m_Received += size;
        m_TooLong = m_Received > m_Settings.Limits.ReplyBytes;
        return !m_TooLong;
    }

    // Asked about once a second. The library's own limit of speed lets a silent server have twice its time.
    static int OnProgress(Transfer* self, curl_off_t, curl_off_t received, curl_off_t, curl_off_t sent) {
        const auto now = Clock::now();
        // The exchange stores the new total and yields the old one; a difference means that bytes
        // have moved. While connecting the total stays the same, so that time counts as silence
        // too.
        if (std::exchange(self->m_Moved, received + sent) != received + sent) self->m_LastMove = now;
        self->m_IsSilent = now - self->m_LastMove > std::chrono::duration<float>(self->m_Settings.Limits.SilentSeconds);
        // Anything but 0 makes curl abort the transfer.
        return self->m_IsSilent;
    }

    static size_t OnBody(const char* bytes, size_t, size_t size, Transfer* self) {
        if (!self->Accept(size)) return 0;
        self->m_Reply.Body.append(bytes, size);
        return size;
    }

    static size_t OnHeader(const char* bytes, size_t, size_t size, Transfer* self) {
        if (!self->Accept(size)) return 0;
        std::string_view line(bytes, size);
        while (!line.empty() && (line.back() == '\r' || line.back() == '\n')) line.remove_suffix(1);
        const size_t colon = line.find(':');
        // Each status line starts the headers afresh, so those of the last reply remain. The line
        // itself serves as the error text from status 400 on.
        if (line.starts_with("HTTP/")) { // also after an interim reply
            self->m_StatusLine = line;
            self->m_Reply.Headers.clear();
        } else if (colon != line.npos) {
            std::string_view value = line.substr(colon + 1);
            // For a value that is blank throughout the search gives npos, and min turns that into
            // its full length, leaving an empty value.
            value.remove_prefix(std::min(value.find_first_not_of(' '), value.size()));
            self->m_Reply.Headers.emplace_back(line.substr(0, colon), value);
        }
        return size;
    }

    const Settings m_Settings = s_Settings;
    Method m_Method;
    // The address of the current hop; after a refused redirect, the refused one with its reason.
    Address m_Address;
    Easy m_Easy;
    Mime m_Mime;
    HeaderList m_Headers;
    HttpReply m_Reply;
    std::string m_StatusLine;
    size_t m_Received = 0;
    int m_Redirects = 0;
    bool m_TooLong = false, m_IsSilent = false;
    curl_off_t m_Moved = 0; // bytes, both ways
    Clock::time_point m_LastMove = Clock::now();
    char m_ErrorText[CURL_ERROR_SIZE] = "";
};

// One thread that moves all transfers.
class Worker {
public:
    static Worker& Instance() {
        static Worker worker;
        return worker;
    }

    void Start(std::unique_ptr<Transfer> transfer) {
        {
            std::scoped_lock lock(m_Lock);
            m_New.push_back(std::move(transfer));
        }
        // One of the few curl calls allowed from another thread. If the worker isn't waiting at
        // that moment, its next poll returns at once, so the new transfer isn't left lying.
        curl_multi_wakeup(m_Multi);
    }

private:
    Worker() {
        curl_global_init(CURL_GLOBAL_ALL);
        m_Multi = curl_multi_init();
        // Last, because Run uses the multi handle right away.
        m_Thread = std::thread([this] { Run(); });
    }
    // The thread has to be joined before its list is touched, and the easy handles go before the
    // multi handle they were used with. Transfers still under way end without a reply.
    ~Worker() {
        m_Stop = true;
        curl_multi_wakeup(m_Multi);
        m_Thread.join();
        m_Running.clear();
        curl_multi_cleanup(m_Multi);
    }

    void Run() {
        while (!m_Stop) {
            BeginNew();
            int running = 0;
            curl_multi_perform(m_Multi, &running);
            FinishDone();
            DropCancelled();
            // Sleeps until there is traffic, a timer or a wakeup, for a second at most. Nothing
            // here wakes it for a cancelled request, so that second also bounds how long one waits
            // to be noticed.
            curl_multi_poll(m_Multi, nullptr, 0, 1000, nullptr);
        }
        for (const auto& transfer : m_Running) curl_multi_remove_handle(m_Multi, transfer->Handle());
    }

    void BeginNew() {
        std::vector<std::unique_ptr<Transfer>> arrived;
        {
            std::scoped_lock lock(m_Lock);
            // Takes the whole list in one go, so that Begin runs without the lock and Start hardly
            // ever waits.
            arrived.swap(m_New);
        }
        for (auto& transfer : arrived) {
            transfer->Begin();
            curl_multi_add_handle(m_Multi, transfer->Handle());
            m_Running.push_back(std::move(transfer));
        }
    }

    void FinishDone() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(m_Multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            const CURLcode code = message->data.result; // the message dies with the next call
            Transfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            // A finished handle must leave before it can be added again for the next hop.
            curl_multi_remove_handle(m_Multi, transfer->Handle());
            if (code == CURLE_OK && transfer->Redirect())
                curl_multi_add_handle(m_Multi, transfer->Handle());
            else
                End(*transfer, transfer->Finish(code));
        }
    }

    void DropCancelled() {
        // Backwards, because End erases the entry: with the second of three cancelled, the third
        // moves into its place but has been looked at already.
        for (size_t i = m_Running.size(); i-- > 0;) {
            Transfer& transfer = *m_Running[i];
            if (!transfer.Request.IsCancelled()) continue;
            curl_multi_remove_handle(m_Multi, transfer.Handle());
            End(transfer, {});
        }
    }

    // Copies what the delivery needs, since the transfer is destroyed here before the main thread
    // gets to it. Callers must not use the reference afterwards.
    void End(Transfer& transfer, HttpReply reply) {
        MainThread::Deliver(transfer.Place, [request = transfer.Request, host = transfer.Host(),
                                             reply = std::move(reply)] { Answer(request, host, reply); });
        std::erase_if(m_Running, [&](const auto& each) { return each.get() == &transfer; });
    }

    CURLM* m_Multi = nullptr;
    std::mutex m_Lock;
    // Guarded by m_Lock; filled by Start and emptied by the worker.
    std::vector<std::unique_ptr<Transfer>> m_New;
    std::vector<std::unique_ptr<Transfer>> m_Running; // the worker's own
    std::atomic<bool> m_Stop = false;
    std::thread m_Thread;
};

// For the main thread, as it reads s_Settings. Failures known at once are posted and not finished
// here, so the caller holds the request before its result arrives.
HttpRequest Start(Transfer::Method method, const std::string& text, HttpForm form, std::string body) {
    HttpRequest request;
    if (text.empty()) { // not worth a warning: there is no such server
        MainThread::Post([=] { request.Finish({.Error = "no address"}); });
        return request;
    }
    const Address address(text, s_Settings);
    if (!address.Error.empty()) {
        MainThread::Post([=] { Answer(request, address.Host, {.Error = address.Error}); });
        return request;
    }
    auto transfer = std::make_unique<Transfer>(request, method, address);
    transfer->Form = std::move(form);
    transfer->Body = std::move(body);
    Worker::Instance().Start(std::move(transfer));
    return request;
}

} // namespace

HttpRequest Http::Get(std::string address) { return Start(Transfer::Method::Get, address, {}, {}); }
HttpRequest Http::Post(std::string address, HttpForm form) {
    return Start(Transfer::Method::Post, address, std::move(form), {});
}
HttpRequest Http::Put(std::string address, std::string bytes) {
    return Start(Transfer::Method::Put, address, {}, std::move(bytes));
}

// Takes effect for requests started from now on.
void Http::SetLimits(Limits limits) { s_Settings.Limits = limits; }
// Compared with the host part alone, so the name goes in without scheme or port.
void Http::AllowPlainHttp(std::string host) { s_Settings.PlainHosts.push_back(std::move(host)); }

} // namespace Engine
