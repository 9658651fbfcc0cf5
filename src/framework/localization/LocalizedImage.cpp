/*
 * Registers the image with the localization service for as long as it exists, and finds its sprite
 * by the text of its key.
 */
#include "framework/localization/LocalizedImage.h"

#include "framework/core/Game.h"
#include "framework/localization/LocalizationComponent.h"

namespace KorvaneFramework::Runtime {

void LocalizedImage::OnCreate() {
    Image::OnCreate();
    // Registering can call DoLocalize at once, so the base image is created first.
    if (auto* service = Game::GetFrameworkComponent<LocalizationComponent>()) service->RegisterLocalizedCom(this);
}

void LocalizedImage::OnDestroy() {
    // The service keeps a raw pointer, which must not outlive the image.
    if (auto* service = Game::GetFrameworkComponent<LocalizationComponent>()) service->RemoveLocalizedCom(this);
    Image::OnDestroy();
}

void LocalizedImage::DoLocalize() {
    const auto* service = Game::GetFrameworkComponent<LocalizationComponent>();
    if (EnableImage) Sprite = Engine::SpriteAtlas::Find(service->GetString(LocalizationKey));
}

} // namespace KorvaneFramework::Runtime
