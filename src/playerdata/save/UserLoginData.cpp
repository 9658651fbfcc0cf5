/*
 * Makes account ids and finds them inside other text, so that they can be taken out of what is
 * logged.
 */
#include "playerdata/save/UserLoginData.h"

#include "engine/core/Guid.h"
#include "framework/debug/LogPoint.h"

namespace Dusktide {
namespace {

constexpr std::string_view Beginning = "KorvaneAccount"; // of every id; a guid follows
constexpr size_t GuidLength = 36;

} // namespace

std::string UserLoginData::NewId() { return std::string(Beginning) + Engine::NewGuid(); }

std::string_view UserLoginData::IdIn(std::string_view text) {
    constexpr size_t length = Beginning.size() + GuidLength;
    // A beginning without a complete guid after it is skipped, and the search goes on one
    // character later. At the end of the text substr yields fewer than the 14 + 36 = 50
    // characters, which the size check below turns down.
    for (size_t at = text.find(Beginning); at != text.npos; at = text.find(Beginning, at + 1)) {
        const std::string_view id = text.substr(at, length);
        const size_t end = id.find_first_not_of("0123456789abcdef-", Beginning.size());
        if (id.size() == length && end == id.npos) return id;
    }
    return {};
}

std::string UserLoginData::WithoutIds(std::string text) {
    // The id is copied because replace changes the text that the view points into. The loop ends
    // when no full id is left, so the short form must not contain one.
    for (std::string id(IdIn(text)); !id.empty(); id = IdIn(text))
        text.replace(text.find(id), id.size(), "player " + LogPoint::ShortId(id));
    return text;
}

} // namespace Dusktide
