/*
 * Joins the policy domain and the page to an address once, when the button is set up. The page has
 * to bring its own leading slash, since none is put between them.
 */
#include "ui/settings/PolicyLink.h"

#include "engine/app/Platform.h"
#include "framework/build/BuildConfiguration.h"

namespace Dusktide {

void LinkToPolicy(Engine::Button& button, const std::string& page) {
    const std::string& domain = KorvaneFramework::Runtime::BuildConfiguration::Instance().PolicyDomain;
    button.Owner().SetActive(!domain.empty());
    button.Clicked.Add(&button, [address = "https://" + domain + page] { Engine::Platform::OpenLink(address); });
}

} // namespace Dusktide
