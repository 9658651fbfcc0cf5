#pragma once

#include "engine/net/Request.h"

#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

struct HttpReply {
    int Status = 0;    // 0: no server answered
    std::string Body;  // text or bytes; also that of an error page
    std::string Error; // of the network or the server (a status from 400 on)
    std::vector<std::pair<std::string, std::string>> Headers;

    bool Failed() const { return !Error.empty(); }
    std::string Header(std::string_view name) const; // empty when the reply hasn't got it
};
using HttpRequest = Request<HttpReply>;

// The fields of a form, sent in this order: URL-encoded, or as multipart when there is a file among them.
class HttpForm {
public:
    struct Field {
        std::string Name, Value;
        std::string FileName, ContentType; // of a file
    };

    HttpForm& Add(std::string name, std::string value);
    HttpForm& AddFile(std::string name, std::string fileName, std::string bytes,
                      std::string contentType = "application/octet-stream");
    const std::vector<Field>& Fields() const { return m_Fields; }
    bool HasFiles() const;

private:
    std::vector<Field> m_Fields;
};

// Talks http and https only, redirects included, and always checks certificates. Plain http reaches this machine and
// the hosts that are allowed by name, no others.
namespace Http {

HttpRequest Get(std::string address);
HttpRequest Post(std::string address, HttpForm form);
HttpRequest Put(std::string address, std::string bytes); // with an empty "Content-Type"

struct Limits {
    float ConnectSeconds = 10;
    float SilentSeconds = 10; // without a byte in either direction
    float Seconds = 60;       // for the whole exchange
    size_t ReplyBytes = 64 << 20;
};
void SetLimits(Limits limits); // of the requests to come
void AllowPlainHttp(std::string host);

} // namespace Http
} // namespace Engine
