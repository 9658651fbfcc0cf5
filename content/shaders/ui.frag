void main() {
    Result = PictureAt(Uv);
}
