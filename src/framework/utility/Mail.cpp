/*
 * Sends a mail with attachments over SMTP by libcurl. SendEmail() reads the account from the
 * environment on the calling thread and gives up with a warning when a part is missing. Otherwise
 * a Loom task runs Send(), which blocks until the transfer has ended. Send() throws on failure, so
 * the lines that queue the callback for the main thread are reached only after a success.
 */
#include "framework/utility/Mail.h"

#include "framework/core/Loom.h"

#include <algorithm>
#include <cstdlib>
#include <curl/curl.h>
#include <memory>
#include <stdexcept>

namespace KorvaneFramework::Runtime::Utility {
namespace {

struct Account {
    std::string Server, Sender, Password, Recipients;

    static Account Configured() {
        // getenv() gives null for an unset name, and a std::string can't be built from that. Unset
        // and empty thus count alike in IsComplete().
        const auto read = [](const char* name) {
            const char* value = std::getenv(name);
            return std::string(value ? value : "");
        };
        return {read("DUSKTIDE_MAIL_SERVER"), read("DUSKTIDE_MAIL_SENDER"), read("DUSKTIDE_MAIL_PASSWORD"),
                read("DUSKTIDE_MAIL_RECIPIENTS")};
    }
    bool IsComplete() const { return !Server.empty() && !Sender.empty() && !Password.empty() && !Recipients.empty(); }
};

// Owns a curl list. curl copies the lines but not the list it is given as an option, so this must
// live until the transfer is over.
struct List {
    curl_slist* First = nullptr;
    ~List() { curl_slist_free_all(First); }
    void Add(const std::string& line) { First = curl_slist_append(First, line.c_str()); }
};

void Send(const Account& account, std::string subject, const std::vector<std::filesystem::path>& files,
          const std::string& body) {
    // Declared before the lists and the mail, so it is cleaned up after them.
    const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    // curl_easy_setopt() is variadic and converts nothing, so a number must be passed as the long
    // it expects: 60L, not 60.
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };

    List recipients, headers;
    for (std::string_view rest = account.Recipients; !rest.empty();) {
        // Without a comma find() gives npos, which min() turns into the end. "a,b" yields "a",
        // then "b", and the second min() keeps remove_prefix() inside the text after the last one.
        const std::size_t comma = std::min(rest.find(','), rest.size());
        recipients.Add(std::string(rest.substr(0, comma)));
        rest.remove_prefix(std::min(comma + 1, rest.size()));
    }
    std::erase_if(subject, [](char c) { return c == '\r' || c == '\n'; }); // would begin another header
    headers.Add("From: " + account.Sender);
    headers.Add("To: " + account.Recipients);
    headers.Add("Subject: " + subject);

    const std::unique_ptr<curl_mime, void (*)(curl_mime*)> mail(curl_mime_init(curl.get()), curl_mime_free);
    curl_mimepart* text = curl_mime_addpart(mail.get());
    curl_mime_data(text, body.data(), body.size());
    curl_mime_type(text, "text/plain; charset=utf-8");
    for (const std::filesystem::path& file : files)
        if (curl_mime_filedata(curl_mime_addpart(mail.get()), file.c_str()) != CURLE_OK)
            throw std::runtime_error("a mail can't have " + file.string() + " with it");

    // With CURLUSESSL_ALL the transfer fails if the server offers no TLS. CURLOPT_NOSIGNAL keeps
    // curl's timeouts from using signals, which concern the whole process and not just this worker
    // thread.
    const std::string address = "smtp://" + account.Server;
    set(CURLOPT_URL, address.c_str());
    set(CURLOPT_USE_SSL, static_cast<long>(CURLUSESSL_ALL)); // before the password is sent
    set(CURLOPT_USERNAME, account.Sender.c_str());
    set(CURLOPT_PASSWORD, account.Password.c_str());
    set(CURLOPT_MAIL_FROM, account.Sender.c_str());
    set(CURLOPT_MAIL_RCPT, recipients.First);
    set(CURLOPT_HTTPHEADER, headers.First);
    set(CURLOPT_MIMEPOST, mail.get());
    set(CURLOPT_TIMEOUT, 60L);
    set(CURLOPT_NOSIGNAL, 1L);
    const CURLcode result = curl_easy_perform(curl.get());
    if (result != CURLE_OK) throw std::runtime_error(std::string("a mail is not sent: ") + curl_easy_strerror(result));
}

} // namespace

void Mail::SendEmail(const std::string& subject, const std::vector<std::filesystem::path>& filePath,
                     const std::string& body, std::function<void()> callback) {
    const Account account = Account::Configured();
    if (!account.IsComplete()) return Log::Warning("mail is not configured");
    // Captures copies, because the caller's references may be gone by the time the task runs.
    Loom::RunAsync([=] {
        Send(account, subject, filePath, body);
        Loom::QueueOnMainThread([=] {
            Log::Info("success");
            if (callback) callback();
        });
    });
}

} // namespace KorvaneFramework::Runtime::Utility
