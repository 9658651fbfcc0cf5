/*
 * Settles the platform while compiling, by the compiler's own macros: any Apple target counts as
 * iOS, and what is neither becomes "Linux".
 */
#pragma once

namespace KorvaneFramework::Runtime::Utility::Platform {

#ifdef __ANDROID__
inline constexpr bool IsAndroid = true;
#else
inline constexpr bool IsAndroid = false;
#endif
#ifdef __APPLE__
inline constexpr bool IsiOS = true;
#else
inline constexpr bool IsiOS = false;
#endif

// As the servers know it.
constexpr const char* GetPlatform() { return IsAndroid ? "Android" : IsiOS ? "Ios" : "Linux"; }

} // namespace KorvaneFramework::Runtime::Utility::Platform
