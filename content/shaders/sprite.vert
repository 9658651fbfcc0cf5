// A sprite of the battlefield: a square of 1 × 1 that stands on the point of its matrix.
layout(location = 0) in mat4 _Matrix;
layout(location = 4) in vec4 _MainTex_UV; // width, height, x, y; the whole part of x names the page
layout(location = 5) in vec4 _Color;
layout(location = 6) in float _White;

uniform mat4 _ViewProjection;
uniform float _Layers[64]; // where each page is in the texture; below 0: still to come, nothing is seen of it

out vec2 Uv;
out vec4 Tint;
out float White;
flat out float Page;

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    float page = floor(_MainTex_UV.z + 0.5 * _MainTex_UV.x);
    Page = _Layers[int(page)];
    Uv = _MainTex_UV.zw + corner * _MainTex_UV.xy - vec2(page, 0.0);
    Tint = vec4(_Color.rgb * _Color.a, _Color.a);
    White = _White;
    vec4 place = _ViewProjection * (_Matrix * vec4(corner.x - 0.5, corner.y, 0.0, 1.0));
    gl_Position = Page < 0.0 ? vec4(2.0, 2.0, 2.0, 1.0) : vec4(place.xy, 0.0, 1.0);
}
