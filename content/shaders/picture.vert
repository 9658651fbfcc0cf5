layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv; // the whole part of x names the page; below 0: no picture, only the colour
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 place;

uniform mat4 _ViewProjection;
uniform sampler2DArray _MainTex;

out vec2 Position;   // as the caller gave it
out vec2 Place;      // 0 to 1 over the whole drawn shape
out vec2 Uv;
out vec4 Tint;       // multiplied by its alpha, as the textures are
flat out float Page; // below 0: no picture

void main() {
    Page = min(floor(uv.x), float(textureSize(_MainTex, 0).z - 1));
    Uv = vec2(uv.x - Page, uv.y);
    Tint = vec4(color.rgb * color.a, color.a);
    Position = position;
    Place = place;
    gl_Position = vec4((_ViewProjection * vec4(position, 0.0, 1.0)).xy, 0.0, 1.0);
}
