// What every shader of a picture starts with. Colours are multiplied by their alpha throughout.
in vec2 Position;
in vec2 Place;
in vec2 Uv;
in vec4 Tint;
flat in float Page;

uniform sampler2DArray _MainTex;
uniform bool _IsGlyphs; // one byte a pixel

out vec4 Result;

vec4 PictureAt(vec2 uv) {
    vec4 picture = texture(_MainTex, vec3(uv, Page));
    return Page < 0.0 ? Tint : (_IsGlyphs ? picture.rrrr : picture) * Tint;
}
