/*
 * Makes the mesh of a picture that may be plain, sliced, tiled or partly filled. Remake compares
 * all its inputs with those of the last call and stops if they are equal. Otherwise it places the
 * picture and either adds a radial fill as one fan of triangles, or splits it into pieces, cuts
 * them to the filled part and adds a quad for each. Places are in units of the rectangle, while
 * texture coordinates are scaled along with every cut.
 */
#include "engine/ui/Image.h"

#include <array>

namespace Engine {
namespace {

constexpr Float4 WholePicture{1, 1, 0, 0};
constexpr int MostTiles = 4096;

struct Piece {
    Rect Place;
    Float4 Uv; // width, height, x, y
};

Float4 UvOf(const SpritePtr& sprite) { return sprite ? sprite->Uv : WholePicture; }

Rect KeepAspect(Rect place, Float2 size) {
    if (size.X <= 0 || size.Y <= 0) return place;
    // The smaller ratio fits both ways: a 50 x 50 sprite in 200 x 100 gets a scale of 2 and stands
    // 100 x 100 in the centre.
    const float scale = std::min(place.Width / size.X, place.Height / size.Y);
    const Float2 kept = size * scale, corner = place.Center() - kept / 2;
    return {corner.X, corner.Y, kept.X, kept.Y};
}

// The part of a piece that lies in an area.
Piece Cut(const Piece& piece, Rect area) {
    const Float2 min{std::max(piece.Place.X, area.X), std::max(piece.Place.Y, area.Y)};
    const Float2 max{std::min(piece.Place.Max().X, area.Max().X), std::min(piece.Place.Max().Y, area.Max().Y)};
    // Without overlap the piece has no width, which Remake takes as a sign to skip it.
    if (min.X >= max.X || min.Y >= max.Y) return {};
    const Float2 size = max - min, from = min - piece.Place.Min();
    // The texture is cut in proportion. A piece from 0 to 10 with a texture width of 1, cut to 4
    // to 10, keeps 0.6 of it, starting 0.4 further in.
    const Float2 uvPerUnit{piece.Uv.X / piece.Place.Width, piece.Uv.Y / piece.Place.Height};
    return {{min.X, min.Y, size.X, size.Y},
            {size.X * uvPerUnit.X, size.Y * uvPerUnit.Y, piece.Uv.Z + from.X * uvPerUnit.X,
             piece.Uv.W + from.Y * uvPerUnit.Y}};
}

// Corners keep their size, edges stretch one way, the middle both.
std::vector<Piece> Slice(Rect place, const Sprite& sprite) {
    const Float4 border = sprite.Border;
    const float across = border.X + border.Z, up = border.Y + border.W;
    // Borders too large for the place shrink by one factor for both directions, so corners keep
    // their proportions. Two borders of 30 in a width of 40 give 2/3, and each becomes 20.
    const float shrink = std::min({1.0f, across > 0 ? place.Width / across : 1, up > 0 ? place.Height / up : 1});
    const Float2 low = Float2{border.X, border.Y} * shrink, high = Float2{border.Z, border.W} * shrink;
    const Float2 max = place.Max();

    const std::array xs{place.X, place.X + low.X, max.X - high.X, max.X};
    const std::array ys{place.Y, place.Y + low.Y, max.Y - high.Y, max.Y};
    // Texture cuts use the unshrunk borders, since a smaller corner still shows its whole part of
    // the picture.
    const std::array us{0.0f, border.X / sprite.Size.X, 1 - border.Z / sprite.Size.X, 1.0f};
    const std::array vs{0.0f, border.Y / sprite.Size.Y, 1 - border.W / sprite.Size.Y, 1.0f};
    std::vector<Piece> pieces;
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            const Rect part{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
            // A missing border, or a middle that the borders have used up, leaves nothing to draw.
            if (part.Width <= 0 || part.Height <= 0) continue;
            const Float4 uv = sprite.Uv;
            pieces.push_back({part,
                              {uv.X * (us[column + 1] - us[column]), uv.Y * (vs[row + 1] - vs[row]),
                               uv.Z + uv.X * us[column], uv.W + uv.Y * vs[row]}});
        }
    return pieces;
}

std::vector<Piece> Tile(Rect place, const Sprite& sprite) {
    const Float2 size = sprite.Size;
    std::vector<Piece> pieces;
    // The number of tiles is estimated from the areas; beyond the limit nothing is drawn at all.
    if (size.X <= 0 || size.Y <= 0 || place.Width / size.X * (place.Height / size.Y) > MostTiles) return pieces;
    // Tiles start in the lower left corner, and Cut trims those that stick out at the right and
    // the top.
    for (float y = place.Y; y < place.Max().Y; y += size.Y)
        for (float x = place.X; x < place.Max().X; x += size.X)
            pieces.push_back(Cut({{x, y, size.X, size.Y}, sprite.Uv}, place));
    return pieces;
}

Rect FilledPart(Rect place, FillMethod method, FillOrigin origin, float amount) {
    const Float2 size = method == FillMethod::Horizontal ? Float2{place.Width * amount, place.Height}
                                                         : Float2{place.Width, place.Height * amount};
    // An origin that doesn't belong to the direction counts as left or bottom. From the right,
    // 0.25 of a width of 200 covers the last 50.
    const bool fromRight = method == FillMethod::Horizontal && origin == FillOrigin::Right;
    const bool fromTop = method == FillMethod::Vertical && origin == FillOrigin::Top;
    return {fromRight ? place.Max().X - size.X : place.X, fromTop ? place.Max().Y - size.Y : place.Y, size.X, size.Y};
}

// The wedge that a hand sweeps over the picture, in fractions of it. The first point is the hand's pivot.
std::vector<Float2> Wedge(FillMethod method, FillOrigin origin, bool clockwise, float amount) {
    const Float2 edges[]{{0, 0.5f}, {0.5f, 0}, {1, 0.5f}, {0.5f, 1}}, corners[]{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    const Float2 middle{0.5f, 0.5f};
    const Float2 from =
        method == FillMethod::Radial90 ? corners[static_cast<int>(origin) % 4] : edges[static_cast<int>(origin) % 4];
    const Float2 pivot = method == FillMethod::Radial360 ? middle : from;
    const float whole = method == FillMethod::Radial360 ? 2 * Pi : method == FillMethod::Radial180 ? Pi : Pi / 2;
    const float turn = clockwise ? -1 : 1;
    const Float2 inward = method == FillMethod::Radial360 ? from - middle : middle - from;
    // A full turn starts at the chosen edge. The others start half their range before the
    // direction to the middle, so that a full amount covers the picture evenly: clockwise from
    // corner (0, 0) the hand goes from 90 degrees down to 0.
    const float start = std::atan2(inward.Y, inward.X) - (method == FillMethod::Radial360 ? 0 : turn * whole / 2);
    const float end = whole * amount;

    // Angles count from the start in the direction of the sweep. Corners the hand has passed are
    // added, or the outline would cut straight across them.
    std::vector<float> angles{0, end};
    for (const Float2 corner : corners) {
        if (corner == pivot) continue;
        const float angle = (std::atan2(corner.Y - pivot.Y, corner.X - pivot.X) - start) * turn;
        // Brings the angle into one turn from 0 up, so a corner just behind the start counts as
        // nearly a whole turn away.
        const float swept = angle - 2 * Pi * std::floor(angle / (2 * Pi));
        if (swept < end) angles.push_back(swept);
    }
    std::sort(angles.begin(), angles.end());

    std::vector<Float2> points{pivot};
    for (const float angle : angles) {
        const Float2 to{std::cos(start + turn * angle), std::sin(start + turn * angle)};
        // The nearest side ahead ends the ray; 2 is longer than any way through the unit square. A
        // direction almost parallel to a side skips it, as the division would blow up.
        float reach = 2;
        if (std::abs(to.X) > 1e-4f) reach = std::min(reach, ((to.X > 0 ? 1 : 0) - pivot.X) / to.X);
        if (std::abs(to.Y) > 1e-4f) reach = std::min(reach, ((to.Y > 0 ? 1 : 0) - pivot.Y) / to.Y);
        points.push_back(pivot + to * reach);
    }
    return points;
}

// Indices count from 0, so the mesh has to be empty before. Each triangle joins the pivot to two
// neighbouring points.
void AddFan(Mesh& mesh, const std::vector<Float2>& points, Rect place, Float4 uv) {
    for (const Float2 point : points) {
        const Float2 at = place.Min() + place.Size() * point;
        mesh.Vertices.push_back({{at.X, at.Y, 0}, {uv.Z + uv.X * point.X, uv.W + uv.Y * point.Y}});
    }
    for (std::size_t i = 2; i < points.size(); i++)
        for (const std::size_t corner : {std::size_t{0}, i - 1, i})
            mesh.Triangles.push_back(static_cast<uint16_t>(corner));
}

} // namespace

void Image::OnCreate() {
    Graphic::OnCreate();
    const RectTransform& rect = *Owner().Rectangle;
    // A size of zero with anchors that coincide means that none was set; anchors that stand apart
    // already stretch the rectangle.
    if (Sprite && rect.SizeDelta == Float2{} && rect.AnchorMin == rect.AnchorMax) SetNativeSize();
}

void Image::SetNativeSize() {
    if (Sprite) Owner().Rectangle->SetSize(Sprite->Size);
}

Float2 Image::PreferredSize(float width) const {
    if (!Sprite || Sprite->Size.X <= 0) return {std::max(width, 0.0f), 0};
    // With a width given and the aspect kept, height follows: a 100 x 40 sprite at width 50
    // prefers 50 x 20.
    return width >= 0 && PreserveAspect ? Sprite->Size * (width / Sprite->Size.X) : Sprite->Size;
}

bool Image::Remake(Mesh& mesh, Rect rect, float) {
    const SpritePtr& sprite = Override ? Override : Sprite;
    // Whatever shapes the mesh has to be in here; a change to anything left out wouldn't remake
    // it.
    Shape shape{rect, sprite, Type, PreserveAspect, Clockwise, Fill, Origin, Clamp01(FillAmount)};
    if (m_Shape == shape) return false;
    m_Shape = std::move(shape);

    mesh.Clear();
    mesh.Texture = sprite ? sprite->Texture : nullptr;
    const Rect place = sprite && PreserveAspect ? KeepAspect(rect, sprite->Size) : rect;
    const bool filled = Type == ImageType::Filled;
    // An empty mesh is a change too, and true makes it replace the old one.
    if (filled && FillAmount <= 0) return true;
    if (filled && Fill >= FillMethod::Radial90) {
        AddFan(mesh, Wedge(Fill, Origin, Clockwise, m_Shape->Amount), place, UvOf(sprite));
        return true;
    }

    std::vector<Piece> pieces{{place, UvOf(sprite)}};
    if (sprite && Type == ImageType::Tiled)
        pieces = Tile(place, *sprite);
    else if (sprite && Type != ImageType::Simple && sprite->Border != Float4{})
        pieces = Slice(place, *sprite);
    // Borders are laid out for the full place and cut afterwards, so a bar's corners aren't
    // squeezed while it fills.
    const Rect shown = filled ? FilledPart(place, Fill, Origin, m_Shape->Amount) : place;
    for (const Piece& piece : pieces) {
        const Piece part = filled ? Cut(piece, shown) : piece;
        if (part.Place.Width > 0) mesh.AddQuad(part.Place, part.Uv);
    }
    return true;
}

} // namespace Engine
