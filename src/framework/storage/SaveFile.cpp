/*
 * Builds and takes apart the bytes of a save. Packing compresses the graph and puts four numbers
 * before it; unpacking takes the numbers off the front in the same order, checks versions and
 * length, and only then decompresses. Changing the order or size of the header on one side breaks
 * the other.
 */
#include "framework/storage/SaveFile.h"

#include "framework/debug/Log.h"
#include "framework/storage/GZipUtil.h"

#include <stdexcept>

namespace KorvaneFramework::Runtime {
namespace {

void Append(std::string& bytes, int32_t number) {
    // Lowest byte first, whatever the machine's own order: 22 becomes 16 00 00 00 in hexadecimal.
    for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(static_cast<uint32_t>(number) >> shift);
}

int32_t TakeNumber(std::string_view& bytes) {
    if (bytes.size() < 4) throw std::runtime_error("the save is cut off in its header");
    uint32_t number = 0;
    for (int i = 3; i >= 0; --i) number = number << 8 | static_cast<unsigned char>(bytes[static_cast<std::size_t>(i)]);
    // The caller's view moves on, so each call yields the next number and the body is what
    // remains.
    bytes.remove_prefix(4);
    return static_cast<int32_t>(number);
}

} // namespace

std::string SaveFile::Pack(std::string_view graph) {
    const std::string body = GZipUtil::Compress(graph);
    Log::Debug("存档长度:{0}", body.size());
    std::string bytes;
    for (const int32_t number :
         {SaveFileSignature, SaveFileMainVersion, SaveFileSubVersion, static_cast<int32_t>(body.size())})
        Append(bytes, number);
    return bytes + body;
}

SaveFile SaveFile::Unpack(std::string_view bytes) {
    if (TakeNumber(bytes) != SaveFileSignature) Log::Error("存档签名不正确");
    const int32_t mainVersion = TakeNumber(bytes);
    SaveFile file;
    file.SubVersion = TakeNumber(bytes);
    const int32_t length = TakeNumber(bytes);
    if (mainVersion < SaveFileMainVersion) throw std::runtime_error("本地存档太老，需要重新构建");
    file.IsFromNewerGame = mainVersion > SaveFileMainVersion || file.SubVersion > SaveFileSubVersion;
    if (file.SubVersion < 0) throw std::runtime_error("the save has a version that never was");
    // The sign is tested before the cast, which would turn -1 into a huge size. Bytes beyond the
    // length are ignored.
    if (length < 0 || static_cast<std::size_t>(length) > bytes.size())
        throw std::runtime_error("the save is cut off in its body");
    const std::string_view body = bytes.substr(0, static_cast<std::size_t>(length));
    // A body without the gzip mark is taken as the plain graph.
    file.Graph = GZipUtil::IsGZipHeader(body) ? GZipUtil::Decompress(body, Limit) : std::string(body);
    return file;
}

bool SaveFile::IsSound(std::string_view bytes) {
    try {
        // Decompresses everything and throws the result away; what the graph means isn't looked
        // at.
        Unpack(bytes);
        return true;
    } catch (const std::exception& failure) {
        Log::Error(failure.what());
        return false;
    }
}

} // namespace KorvaneFramework::Runtime
