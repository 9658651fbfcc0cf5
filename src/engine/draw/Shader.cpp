/*
 * Builds OpenGL programs from shader files and sets their uniforms for each draw. Get links a
 * program the first time a pair of names is asked for and notes where its uniforms are. Then Use
 * makes it current, Apply gives it the values of a material and SetTexture the main texture. Use
 * has to come before the other two, because uniforms go to the current program. Errors in a shader
 * are logged and don't stop the caller.
 */
#include "engine/draw/Shader.h"

#include "engine/assets/Files.h"
#include "engine/core/Log.h"
#include "engine/draw/Device.h"
#include "engine/draw/Painter.h"

#include <GLES3/gl3.h>

#include <utility>

namespace Engine {
namespace {

std::string Source(const std::string& name) {
    const auto file = Files::FindContent("shaders/" + name);
    return file ? Files::Read(*file).value_or("") : "";
}

GLuint Compile(GLenum stage, const std::string& name, const std::string& source) {
    // The version has to be the very first line, so the files must not bring one of their own.
    const std::string whole = "#version 300 es\nprecision highp float;\nprecision highp sampler2DArray;\n" + source;
    const char* text = whole.c_str();
    const GLuint shader = glCreateShader(stage);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    // A shader that failed is returned all the same; the log has the reason.
    if (!compiled) {
        char reason[1024] = "";
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        EngineLog::Error("content/shaders/" + name + (source.empty() ? " is missing" : std::string(": ") + reason));
    }
    return shader;
}

GLuint Link(const std::string& vertex, const std::string& fragment) {
    const std::string head = vertex == "picture" ? Source("picture.glsl") + "#line 1\n" : "";
    const GLuint program = glCreateProgram();
    const GLuint stages[] = {Compile(GL_VERTEX_SHADER, vertex + ".vert", Source(vertex + ".vert")),
                             Compile(GL_FRAGMENT_SHADER, fragment + ".frag", head + Source(fragment + ".frag"))};
    for (const GLuint stage : stages) {
        glAttachShader(program, stage);
        // Only marks it: an attached shader lives as long as the program needs it.
        glDeleteShader(stage);
    }
    glLinkProgram(program);
    return program;
}

// Stand in where no picture is given.
struct StandIns {
    std::shared_ptr<Texture> White = Pixel(0xFFFFFFFF), Empty = Pixel(0);

    static std::shared_ptr<Texture> Pixel(uint32_t rgba) {
        auto texture = std::make_shared<Texture>(Int2{1, 1}, 1);
        texture->SetPixels(0, {0, 0, 1, 1}, std::span(&rgba, 1));
        return texture;
    }
    static const StandIns& Get() {
        static const StandIns standIns;
        return standIns;
    }
};

} // namespace

Shader& Shader::Get(const std::string& vertex, const std::string& fragment) {
    static std::map<std::pair<std::string, std::string>, Shader> shaders;
    static int context = 0;
    // Programs belong to the context they were made in, so a new one empties the map. References
    // from before are then gone, and a shader should be fetched anew for each use.
    if (std::exchange(context, Device::Context()) != Device::Context()) shaders.clear();
    const auto [at, isNew] = shaders.try_emplace({vertex, fragment});
    Shader& shader = at->second;
    if (!isNew) return shader;

    shader.m_Program = Link(vertex, fragment);
    // The texture units set below go to the current program.
    glUseProgram(shader.m_Program);
    GLint count = 0;
    glGetProgramiv(shader.m_Program, GL_ACTIVE_UNIFORMS, &count);
    int units = 1; // the first one is for "_MainTex"
    for (int i = 0; i < count; ++i) {
        char name[64] = "";
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(shader.m_Program, static_cast<GLuint>(i), sizeof name, nullptr, &size, &type, name);
        const int location = glGetUniformLocation(shader.m_Program, name);
        // Uniforms are told apart by name; OpenGL reports an array under its first element, hence
        // "[0]" for the layers.
        if (std::string_view(name) == "_ViewProjection")
            shader.m_ViewProjection = location;
        else if (std::string_view(name) == "_Layers[0]")
            shader.m_Layers = location;
        else if (std::string_view(name) == "_LastPage")
            shader.m_LastPage = location;
        else if (std::string_view(name) == "_MainTex")
            glUniform1i(location, 0);
        else if (std::string_view(name) == "_IsGlyphs")
            shader.m_IsGlyphs = location;
        else {
            // Each further texture gets a unit of its own, from 1 up, which is set once and stays.
            // A shader with "_NoiseTex" and "_Intensity" has the texture at unit 1 and the number
            // marked with -1.
            const bool isTexture = type == GL_SAMPLER_2D_ARRAY;
            if (isTexture) glUniform1i(location, units);
            shader.m_Values.push_back({name, location, isTexture ? units++ : -1, type == GL_FLOAT});
        }
    }
    return shader;
}

void Shader::Use(const Float4x4& viewProjection) {
    glDisable(GL_DEPTH_TEST);
    glEnable(GL_BLEND);
    // Expects colours already multiplied by their alpha: half transparent red is (0.5, 0, 0, 0.5).
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glUseProgram(m_Program);
    glUniformMatrix4fv(m_ViewProjection, 1, GL_FALSE, &viewProjection.C0.X);
}

void Shader::Apply(const Material& material) {
    // Goes by what the shader has, not by what the material gives. A uniform keeps its value
    // between draws, so one that the material leaves out is set as well, or it would show the
    // value of an earlier material.
    for (const Value& value : m_Values) {
        if (value.Unit >= 0) {
            const auto texture = material.Textures.find(value.Name);
            const bool given = texture != material.Textures.end() && texture->second;
            glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(value.Unit));
            glBindTexture(GL_TEXTURE_2D_ARRAY, (given ? texture->second : StandIns::Get().Empty)->Handle());
            // Back to the first unit, where the main texture is bound.
            glActiveTexture(GL_TEXTURE0);
            continue;
        }
        const auto number = material.Values.find(value.Name);
        const Float4 v = number != material.Values.end() ? number->second : Float4{};
        // A uniform that is neither a texture nor a single float is set as four numbers, so it has
        // to be a vec4.
        if (value.Single)
            glUniform1f(value.Location, v.X);
        else
            glUniform4f(value.Location, v.X, v.Y, v.Z, v.W);
    }
}

void Shader::SetTexture(const std::shared_ptr<Texture>& texture, PageSet pages) {
    Texture& shown = *(texture ? texture : StandIns::Get().White);
    glActiveTexture(GL_TEXTURE0);
    const unsigned handle = shown.Handle(pages, !Texture::IsHidden);
    // A handle of 0 would leave nothing to read from, so the white pixel stands in.
    glBindTexture(GL_TEXTURE_2D_ARRAY, handle ? handle : StandIns::Get().White->Handle());
    glUniform1fv(m_Layers, shown.Pages(), shown.Layers().data());
    // Pages count from 0: with three of them the last is 2.
    glUniform1f(m_LastPage, static_cast<float>(shown.Pages() - 1));
    glUniform1i(m_IsGlyphs, shown.Kind() == TextureKind::Glyphs);
}

} // namespace Engine
