/*
 * Turns bytes into gzip and back in memory with zlib, and hexadecimal text into bytes. Compressing
 * knows the largest possible result beforehand and needs one call; decompressing can't know it, so
 * it grows its buffer turn by turn up to a limit. Failures come out as exceptions, after the zlib
 * state is freed.
 */
#include "framework/storage/GZipUtil.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <stdexcept>
#include <zlib.h>

namespace KorvaneFramework::Runtime {
namespace {

// The 16 on top of the window bits tells zlib to write and expect a gzip header and trailer
// instead of its own.
constexpr int GZipFormat = MAX_WBITS + 16;

Bytef* Input(std::string_view bytes) { return reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data())); }

// Frees the zlib state however Decompress is left, as its loop can throw halfway.
struct Inflater : z_stream {
    Inflater() : z_stream{} {
        if (inflateInit2(this, GZipFormat) != Z_OK) throw std::runtime_error("no memory to decompress");
    }
    ~Inflater() { inflateEnd(this); }
};

} // namespace

bool GZipUtil::IsGZipHeader(std::string_view bytes) { return bytes.starts_with("\x1F\x8B"); }

std::string GZipUtil::Compress(std::string_view uncompressed) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GZipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("no memory to compress");
    // deflateBound covers the worst case, so a single deflate with Z_FINISH can reach the end of
    // the stream. The string is cut to the real size afterwards.
    std::string compressed(deflateBound(&stream, uncompressed.size()), '\0');
    stream.next_in = Input(uncompressed);
    stream.avail_in = static_cast<uInt>(uncompressed.size());
    stream.next_out = Input(compressed);
    stream.avail_out = static_cast<uInt>(compressed.size());
    const int result = deflate(&stream, Z_FINISH);
    compressed.resize(stream.total_out);
    deflateEnd(&stream);
    if (result != Z_STREAM_END) throw std::runtime_error("these bytes can't be compressed");
    return compressed;
}

std::string GZipUtil::Decompress(std::string_view compressed, std::size_t limit) {
    Inflater stream;
    stream.next_in = Input(compressed);
    stream.avail_in = static_cast<uInt>(compressed.size());
    std::string bytes;
    int result = Z_OK;
    while (result == Z_OK) {
        const std::size_t size = bytes.size();
        if (size > limit) throw std::runtime_error("the compressed data is larger than anything the game writes");
        // Doubles from 4096 bytes, but stops one byte above the limit: that byte tells a result
        // that just fits from one that is too large. With a limit of 5000 the sizes are 4096 and
        // then 5001.
        bytes.resize(std::min(std::max<std::size_t>(size * 2, 4096), limit + 1));
        stream.next_out = Input(bytes) + size;
        stream.avail_out = static_cast<uInt>(bytes.size() - size);
        // When the input ends too early, a turn without progress gives Z_BUF_ERROR, which ends the
        // loop.
        result = inflate(&stream, Z_NO_FLUSH);
        bytes.resize(stream.total_out);
    }
    // A stream may end just as it fills the spare byte, and then the check in the loop never sees
    // it.
    if (result != Z_STREAM_END || bytes.size() > limit)
        throw std::runtime_error(stream.msg ? stream.msg : "the compressed data is cut off");
    return bytes;
}

std::string GZipUtil::ToByteArray(std::string hexString) {
    std::erase(hexString, '-');
    std::string bytes;
    for (std::size_t i = 0; i < hexString.size(); i += 2) {
        uint8_t byte = 0;
        const char* digits = hexString.data() + i;
        // The test for a lone last digit comes first, so that from_chars isn't given an end beyond
        // the text. With "0G" it stops after one digit, and the pair is refused.
        if (i + 1 == hexString.size() || std::from_chars(digits, digits + 2, byte, 16).ptr != digits + 2)
            throw std::invalid_argument("'" + hexString + "' isn't made of pairs of hexadecimal digits");
        bytes += static_cast<char>(byte);
    }
    return bytes;
}

} // namespace KorvaneFramework::Runtime
