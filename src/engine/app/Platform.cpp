/*
 * Asks the system under the game for its language, model, name, network and battery, through SDL,
 * Linux system files and the list of network interfaces. Where a source gives nothing, a plain
 * answer such as Unknown, "Computer" or None takes its place. Only the language is remembered
 * between calls; the rest is asked anew each time.
 */
#include "engine/app/Platform.h"

#include "engine/assets/Files.h"
#include "engine/core/Log.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <cstring>
#include <sstream>

namespace Engine {
namespace {

// Empty until SDL has named a language or SetLanguage has been called. From then on SDL isn't
// asked again.
std::optional<SystemLanguage> s_Language;

SystemLanguage LanguageOf(std::string_view code, std::string_view country) {
    using enum SystemLanguage;
    // Chinese needs the country too, so it is settled before the table: "zh" with "TW" is
    // traditional, and with "CN" or no country simplified.
    if (code == "zh")
        return country == "TW" || country == "HK" || country == "MO" ? ChineseTraditional : ChineseSimplified;
    // Codes must match exactly, and several may share one language, as "nb", "nn" and "no" do.
    static constexpr std::pair<std::string_view, SystemLanguage> codes[] = {
        {"af", Afrikaans}, {"ar", Arabic},    {"eu", Basque},        {"be", Belarusian},    {"bg", Bulgarian},
        {"ca", Catalan},   {"cs", Czech},     {"da", Danish},        {"nl", Dutch},         {"en", English},
        {"et", Estonian},  {"fo", Faroese},   {"fi", Finnish},       {"fr", French},        {"de", German},
        {"el", Greek},     {"he", Hebrew},    {"hu", Hungarian},     {"is", Icelandic},     {"id", Indonesian},
        {"it", Italian},   {"ja", Japanese},  {"ko", Korean},        {"lv", Latvian},       {"lt", Lithuanian},
        {"nb", Norwegian}, {"nn", Norwegian}, {"no", Norwegian},     {"pl", Polish},        {"pt", Portuguese},
        {"ro", Romanian},  {"ru", Russian},   {"sr", SerboCroatian}, {"hr", SerboCroatian}, {"bs", SerboCroatian},
        {"sk", Slovak},    {"sl", Slovenian}, {"es", Spanish},       {"sv", Swedish},       {"th", Thai},
        {"tr", Turkish},   {"uk", Ukrainian}, {"vi", Vietnamese}};
    const auto found =
        std::find_if(std::begin(codes), std::end(codes), [&](const auto& each) { return each.first == code; });
    return found == std::end(codes) ? Unknown : found->second;
}

} // namespace

SystemLanguage Platform::Language() {
    if (s_Language) return *s_Language;
    SDL_Locale* locales = SDL_GetPreferredLocales(); // the best one first
    // This failure isn't remembered, so the next call asks SDL again.
    if (!locales) return SystemLanguage::Unknown;
    // SDL leaves the country null when it doesn't know it, and a string_view must not be made from
    // null.
    const auto text = [](const char* part) { return std::string_view(part ? part : ""); };
    s_Language = LanguageOf(text(locales->language), text(locales->country));
    SDL_free(locales);
    return *s_Language;
}
void Platform::SetLanguage(SystemLanguage language) { s_Language = language; }

std::string Platform::DeviceModel() {
    std::string model = Files::Read("/sys/class/dmi/id/product_name").value_or("");
    while (!model.empty() && std::isspace(static_cast<unsigned char>(model.back()))) model.pop_back();
    // A file that is missing and one that holds only white space both come out empty here.
    return model.empty() ? "Computer" : model;
}

std::string Platform::OperatingSystem() {
    std::istringstream lines(Files::Read("/etc/os-release").value_or(""));
    // The key includes the opening quote, and the closing one is cut off below:
    // PRETTY_NAME="Example 1" has 23 characters, less 13 for the key and 1 for the quote leaves
    // the 9 of Example 1.
    constexpr std::string_view key = "PRETTY_NAME=\"";
    for (std::string line; std::getline(lines, line);)
        if (line.starts_with(key)) return line.substr(key.size(), line.size() - key.size() - 1);
    return SDL_GetPlatform();
}

NetworkKind Platform::Network() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return NetworkKind::None;
    auto kind = NetworkKind::None;
    for (const ifaddrs* each = all; each; each = each->ifa_next) {
        // Interfaces are listed once for each address, and some entries have none, so the pointer
        // is tested before its family is read.
        const bool carries =
            each->ifa_addr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
        if (!carries || !(each->ifa_flags & IFF_RUNNING) || each->ifa_flags & IFF_LOOPBACK) continue;
        const bool modem = std::strncmp(each->ifa_name, "wwan", 4) == 0 || std::strncmp(each->ifa_name, "ppp", 3) == 0;
        // Relies on the order of NetworkKind: a local network outranks mobile data, whichever is
        // listed first.
        kind = std::max(kind, modem ? NetworkKind::MobileData : NetworkKind::LocalNetwork);
    }
    freeifaddrs(all);
    return kind;
}

std::optional<float> Platform::BatteryLevel() {
    // Stays negative when SDL can't tell the charge, which keeps an unknown level apart from an
    // empty battery at 0.
    int percent = -1;
    SDL_GetPowerInfo(nullptr, &percent);
    if (percent < 0) return {};
    return static_cast<float>(percent) / 100;
}

bool Platform::OpenLink(const std::string& address) {
    // Anything but a web address is refused before an opener sees it.
    if (!address.starts_with("https://") && !address.starts_with("http://")) {
        EngineLog::Warning("The link '" + address + "' isn't opened: only web pages are");
        return false;
    }
    EngineLog::Info("Opens " + address);
    return !LinkOpener || LinkOpener(address);
}

} // namespace Engine
