#pragma once

#include "engine/draw/Picture.h"
#include "engine/draw/Texture.h"

namespace Engine {

// Atlas pages are stored as the graphics card wants them, smaller copies included: decoding PNG would take most of the
// time that the game needs to start.
bool SaveAtlasPage(const Picture& page, const std::filesystem::path& file);
void LoadAtlasPage(const std::filesystem::path& file, Int2 size, const Texture::TakeRows& take);

} // namespace Engine
