// A picture with a round hole, for guides that point at one thing.
uniform vec4 _Center;  // in the units of the vertices
uniform float _Silder; // radius

void main() {
    float outside = distance(Position, _Center.xy) - _Silder;
    Result = PictureAt(Uv) * (_Silder > 0.0 ? clamp(outside / fwidth(outside) + 0.5, 0.0, 1.0) : 1.0);
}
