#pragma once

#include "engine/draw/Picture.h"
#include "engine/draw/Texture.h"

namespace Engine {

// Atlas pages are stored as the graphics card wants them, smaller copies included: decoding PNG would take most of the
// time that the game needs to start. Pages that come over a network hold only the first size (tools/web/pack.py).
bool SaveAtlasPage(const Picture& page, const std::filesystem::path& file);
void LoadAtlasPage(const std::filesystem::path& file, Int2 size, const Texture::TakeRows& take);

} // namespace Engine
