/*
 * Finds the best velocity by taking in the lines one at a time. While the present result satisfies
 * the next line it stays; otherwise the new best point lies on that line, and a search along it
 * settles the matter. If a line leaves no point at all, a second pass goes on from the last good
 * result and evens out the violations, using the same solver in direction mode.
 */
#include "battle/movement/LinearProgram.h"

#include "tables/Constant.h"

#include <array>

namespace ORCA {
namespace {

constexpr float Epsilon = Dusktide::Constant::RVO_EPSILON;

// The best point on the last line that the earlier ones and the circle leave. In direction mode `wanted` is a way to go
// as far as possible.
bool SolveOnLine(std::span<const ORCALine> lines, float radius, Float2 wanted, bool isDirection, Float2& result) {
    const ORCALine& line = lines.back();
    // Points on the line are Pos + Dir * t. With Pos (0, 3), Dir (1, 0) and radius 5, nearest is 0
    // and reachSq 16, so the circle leaves t from -4 to 4.
    const float nearest = -Dot(line.Pos, line.Dir);
    const float reachSq = nearest * nearest + radius * radius - LengthSq(line.Pos);
    if (reachSq < 0) return false;
    float left = nearest - std::sqrt(reachSq), right = nearest + std::sqrt(reachSq);

    for (const ORCALine& earlier : lines.first(lines.size() - 1)) {
        const float crossing = Det(line.Dir, earlier.Dir);
        const float distance = Det(earlier.Dir, line.Pos - earlier.Pos);
        // Parallel lines never cross, so the earlier one permits either this whole line or nothing
        // of it.
        if (std::abs(crossing) <= Epsilon) {
            if (distance < 0) return false;
            continue;
        }
        if (crossing >= 0)
            right = std::min(right, distance / crossing);
        else
            left = std::max(left, distance / crossing);
        if (left > right) return false;
    }

    const float along = isDirection ? (Dot(wanted, line.Dir) > 0 ? right : left)
                                    : std::min(std::max(Dot(line.Dir, wanted - line.Pos), left), right);
    result = line.Pos + line.Dir * along;
    return true;
}

// Returns the number of lines that could be satisfied, from the first one on.
size_t Solve(std::span<const ORCALine> lines, float radius, Float2 wanted, bool isDirection, Float2& result) {
    const bool isTooLong = LengthSq(wanted) > radius * radius;
    result = isDirection ? wanted * radius : isTooLong ? NormalizeSafe(wanted) * radius : wanted;
    for (size_t i = 0; i < lines.size(); ++i) {
        if (Det(lines[i].Dir, lines[i].Pos - result) <= 0) continue;
        // A failure leaves result untouched, at the best point for the first i lines;
        // SolveLeastBad starts from there.
        if (!SolveOnLine(lines.first(i + 1), radius, wanted, isDirection, result)) return i;
    }
    return lines.size();
}

// Moves the result until the worst violation from the failed line on is as small as it can be.
void SolveLeastBad(std::span<const ORCALine> lines, size_t failed, float radius, Float2& result) {
    // Takes up to one entry for each earlier line, so callers must keep the number of lines within
    // MaxNeighborCount.
    std::array<ORCALine, Dusktide::Constant::MaxNeighborCount> between;
    float worst = 0;
    for (size_t i = failed; i < lines.size(); ++i) {
        const ORCALine& line = lines[i];
        if (Det(line.Dir, line.Pos - result) <= worst) continue;
        size_t count = 0;
        for (const ORCALine& earlier : lines.first(i)) {
            const float crossing = Det(line.Dir, earlier.Dir);
            ORCALine& middle = between[count];
            if (std::abs(crossing) > Epsilon)
                middle.Pos = line.Pos + line.Dir * (Det(earlier.Dir, line.Pos - earlier.Pos) / crossing);
            else if (Dot(line.Dir, earlier.Dir) > 0)
                continue;
            else
                middle.Pos = (line.Pos + earlier.Pos) * 0.5f;
            // Along this line both are violated equally. If one asks for y >= 2 and the other for
            // y <= 1, it runs at y = 1.5 and each is missed by 0.5.
            middle.Dir = NormalizeSafe(earlier.Dir - line.Dir);
            ++count;
        }
        const Float2 before = result;
        if (Solve({between.data(), count}, radius, {-line.Dir.Y, line.Dir.X}, true, result) < count) result = before;
        worst = Det(line.Dir, line.Pos - result);
    }
}

} // namespace

Float2 BestVelocity(std::span<const ORCALine> lines, float maxSpeed, Float2 wanted) {
    Float2 result;
    const size_t satisfied = Solve(lines, maxSpeed, wanted, false, result);
    if (satisfied < lines.size()) SolveLeastBad(lines, satisfied, maxSpeed, result);
    return result;
}

} // namespace ORCA
