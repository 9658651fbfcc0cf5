#include "framework/utility/Mail.h"
#include "framework/debug/Log.h"

namespace KorvaneFramework::Runtime::Utility {

// Nothing in a browser could name the server and its password.
void Mail::SendEmail(const std::string&, const std::vector<std::filesystem::path>&, const std::string&,
                     std::function<void()>) {
    Log::Warning("mail is not configured");
}

} // namespace KorvaneFramework::Runtime::Utility
