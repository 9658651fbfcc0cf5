// A disturbed screen: stripes of noise bleed into the picture.
uniform sampler2DArray _NoiseTex;
uniform float _Intensity;

void main() {
    vec4 noise = texture(_NoiseTex, vec3(Place, 0.0));
    float torn = step(1.0 - 0.6 * _Intensity, noise.r);
    vec4 color = PictureAt(Uv);
    vec3 stripe = mix(color.rgb, noise.gbr * color.a, 0.8);
    Result = vec4(mix(color.rgb, stripe, torn * step(0.0001, _Intensity)), color.a);
}
