// A band of light that sweeps over the picture while the value runs from 0 to 1; nothing to see at either end.
uniform float _WaveSlider;

void main() {
    vec4 color = PictureAt(Uv);
    float band = 1.0 - abs(Place.x + 0.4 * Place.y - mix(-0.25, 1.65, _WaveSlider)) / 0.22;
    color.rgb = mix(color.rgb, vec3(color.a), 0.75 * smoothstep(0.0, 1.0, band));
    Result = color;
}
