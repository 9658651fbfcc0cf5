// Marks where the picture is opaque; the colour is never seen.
void main() {
    if (PictureAt(Uv).a < 0.5) discard;
    Result = vec4(1.0);
}
