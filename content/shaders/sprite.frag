in vec2 Uv;
in vec4 Tint;
in float White;
flat in float Page;

uniform sampler2DArray _MainTex;

out vec4 Result;

void main() {
    vec4 color = texture(_MainTex, vec3(Uv, Page)) * Tint;
    // Outlines hold out longest, so that a struck figure glows and doesn't turn into mist.
    float light = max(max(color.r, color.g), color.b) + 0.5 * pow(White, 8.0);
    Result = vec4(mix(color.rgb, vec3(color.a), White * smoothstep(0.1, 0.4, light)), color.a);
}
