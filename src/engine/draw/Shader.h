#pragma once

#include "engine/draw/Texture.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

struct Material;

// A program for the graphics card, made of content/shaders/<vertex>.vert and <fragment>.frag. Fragment shaders that
// follow picture.vert are headed by picture.glsl.
class Shader {
public:
    static Shader& Get(const std::string& vertex, const std::string& fragment); // compiled when first asked for

    void Use(const Float4x4& viewProjection); // and paints over what is there
    void Apply(const Material& material);     // what the material leaves out is 0, or an empty picture
    void SetTexture(const std::shared_ptr<Texture>& texture, PageSet pages); // "_MainTex", and the pages to be drawn

private:
    struct Value {
        std::string Name;
        int Location;
        int Unit; // of a texture; below 0 for numbers
        bool Single;
    };
    unsigned m_Program = 0;
    int m_ViewProjection = -1, m_Layers = -1, m_LastPage = -1, m_IsGlyphs = -1;
    std::vector<Value> m_Values;
};

} // namespace Engine
