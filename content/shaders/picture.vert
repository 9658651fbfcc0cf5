layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv; // the whole part of x names the page; below 0: no picture, only the colour
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 place;

uniform mat4 _ViewProjection;
uniform float _Layers[64]; // where each page is in the texture; below 0: still to come, nothing is seen of it
uniform float _LastPage;

out vec2 Position;   // as the caller gave it
out vec2 Place;      // 0 to 1 over the whole drawn shape
out vec2 Uv;
out vec4 Tint;       // multiplied by its alpha, as the textures are
flat out float Page; // below 0: no picture

void main() {
    float page = min(floor(uv.x), _LastPage);
    Page = page < 0.0 ? -1.0 : _Layers[int(page)];
    Uv = vec2(uv.x - page, uv.y);
    Tint = vec4(color.rgb * color.a, color.a);
    Position = position;
    Place = place;
    gl_Position = vec4((_ViewProjection * vec4(position, 0.0, 1.0)).xy, 0.0, 1.0);
    if (page >= 0.0 && Page < 0.0) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
}
