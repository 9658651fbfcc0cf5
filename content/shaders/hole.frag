// A picture with a round hole, for guides that point at one thing.
uniform vec4 _Center;  // in the units of the vertices; z: half of what makes the hole longer than wide
uniform float _Silder; // radius

void main() {
    vec2 way = Position - _Center.xy;
    way.x -= clamp(way.x, -_Center.z, _Center.z);
    float outside = length(way) - _Silder;
    Result = PictureAt(Uv) * (_Silder > 0.0 ? clamp(outside / fwidth(outside) + 0.5, 0.0, 1.0) : 1.0);
}
