in vec2 Uv;
in vec4 Tint;
in float White;
flat in float Page;

uniform sampler2DArray _MainTex;

out vec4 Result;

void main() {
    vec4 color = texture(_MainTex, vec3(Uv, Page)) * Tint;
    Result = vec4(mix(color.rgb, vec3(color.a), White), color.a);
}
