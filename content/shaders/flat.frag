// One colour, whatever the picture.
uniform vec4 _BaseColor;

void main() {
    Result = vec4(_BaseColor.rgb * _BaseColor.a, _BaseColor.a) * Tint;
}
