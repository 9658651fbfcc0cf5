/*
 * Sends HTTP requests by way of JavaScript in the browser. Get, Put and Post all end in Start,
 * which files the request under a new id and calls Fetch. The answer comes in through HttpAnswered
 * with the same id; it takes the entry out of the table, builds the reply and has MainThread
 * finish the request. So an id must be on file when it is answered, and can be answered once.
 */
#include "engine/net/Http.h"

#include "engine/app/MainThread.h"

#include <cstdio>
#include <emscripten.h>
#include <map>

// tools/web/fetch.js
extern "C" void Fetch(int id, const char* method, const char* address, const char* type, const char* body, int size,
                      double silentSeconds, double seconds);

namespace Engine {
namespace {

Http::Limits s_Limits;

struct Asked {
    HttpRequest Request;
    MainThread::Place Place;
};
std::map<int, Asked> s_Asked;

// Escapes byte by byte, so an é in UTF-8 becomes %C3%A9 and a space %20. The bytes are unsigned
// because isalnum takes no negative characters.
std::string Encoded(const std::string& text) {
    std::string encoded;
    for (const unsigned char c : text) {
        char hex[4];
        std::snprintf(hex, sizeof hex, "%%%02X", c);
        if (std::isalnum(c) || std::string_view("-._~").find(static_cast<char>(c)) != std::string_view::npos)
            encoded += static_cast<char>(c);
        else
            encoded += hex;
    }
    return encoded;
}

HttpRequest Start(const char* method, const std::string& address, const char* type, const std::string& body) {
    HttpRequest request;
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        // Posted and not finished here, so that the caller can add its callback first.
        MainThread::Post([=] { request.Finish({.Error = "no address"}); });
        return request;
    }
    static int id = 0;
    // Filed before Fetch is called, so that an answer finds its entry however soon it comes.
    s_Asked.emplace(++id, Asked{request, MainThread::Expect()});
    Fetch(id, method, address.c_str(), type, body.data(), static_cast<int>(body.size()), s_Limits.SilentSeconds,
          s_Limits.Seconds);
    return request;
}

} // namespace

extern "C" EMSCRIPTEN_KEEPALIVE void HttpAnswered(int id, int status, const char* error, const char* headers,
                                                  const char* body, int size) {
    const auto asked = s_Asked.extract(id);
    HttpReply reply{status, std::string(body, static_cast<size_t>(size)), error, {}};
    // Starts the reply anew: the status falls back to 0 and the body is dropped, while the headers
    // are still added below.
    if (reply.Body.size() > s_Limits.ReplyBytes) reply = {.Error = "the reply is too long"};
    for (std::string_view rest = headers; !rest.empty();) {
        const std::string_view line = rest.substr(0, rest.find('\n'));
        // The last line may lack its newline, hence the smaller of the two: of "a:1\nb:2" this
        // removes 4 characters, then 3.
        rest.remove_prefix(std::min(line.size() + 1, rest.size()));
        const size_t colon = std::min(line.find(':'), line.size() - 1);
        reply.Headers.emplace_back(line.substr(0, colon), line.substr(colon + 1));
    }
    MainThread::Deliver(asked.mapped().Place, [request = asked.mapped().Request, reply = std::move(reply)] {
        // A request that was cancelled in the meantime is done already: no warning, and Finish
        // does nothing.
        if (reply.Failed() && !request.IsDone()) EngineLog::Warning("http request failed: " + reply.Error);
        request.Finish(reply);
    });
}

HttpRequest Http::Get(std::string address) { return Start("GET", address, "", ""); }
HttpRequest Http::Put(std::string address, std::string bytes) { return Start("PUT", address, "", bytes); }

HttpRequest Http::Post(std::string address, HttpForm form) {
    std::string body;
    if (!form.HasFiles()) {
        for (const HttpForm::Field& field : form.Fields())
            body += (body.empty() ? "" : "&") + Encoded(field.Name) + "=" + Encoded(field.Value);
        return Start("POST", address, "application/x-www-form-urlencoded", body);
    }
    const std::string boundary = "----DusktideForm7f3a9c51e2";
    for (const HttpForm::Field& field : form.Fields()) {
        // Two dashes and the boundary open a part, and an empty line ends its headers; two more
        // dashes behind the last boundary end the form.
        body += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + field.Name + "\"";
        if (!field.FileName.empty())
            body += "; filename=\"" + field.FileName + "\"\r\nContent-Type: " + field.ContentType;
        body += "\r\n\r\n" + field.Value + "\r\n";
    }
    return Start("POST", address, ("multipart/form-data; boundary=" + boundary).c_str(),
                 body + "--" + boundary + "--\r\n");
}

void Http::SetLimits(Limits limits) { s_Limits = limits; }
void Http::AllowPlainHttp(std::string) {} // the browser decides

} // namespace Engine
