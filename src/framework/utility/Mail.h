#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

// Mails to the developers. Nothing is built in: the environment names the server (DUSKTIDE_MAIL_SERVER, host:port), the
// sender's address and password (DUSKTIDE_MAIL_SENDER, DUSKTIDE_MAIL_PASSWORD) and the recipients, separated by commas
// (DUSKTIDE_MAIL_RECIPIENTS). Where they are missing, no mail leaves.
namespace KorvaneFramework::Runtime::Utility::Mail {

// Returns at once. The callback runs on the main thread when the server has taken the mail, and not at all when it
// hasn't.
void SendEmail(const std::string& subject, const std::vector<std::filesystem::path>& filePath, const std::string& body,
               std::function<void()> callback = {});

} // namespace KorvaneFramework::Runtime::Utility::Mail
