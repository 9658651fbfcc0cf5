#pragma once

#include <string>

namespace KorvaneFramework::Runtime {

// Something in the scene that speaks the player's language.
class ILocalizedCom {
public:
    virtual ~ILocalizedCom() = default;
    virtual bool EnableLocalization() const = 0;
    virtual std::string GetLocalizationKey() const = 0;
    virtual std::string GetContent() const = 0;
    virtual void DoLocalize() = 0; // takes its content from the current dictionaries
};

} // namespace KorvaneFramework::Runtime
