/*
 * A file is packed or unpacked one buffer at a time, with the same loop for both directions. Start
 * measures the source and opens both files; then it either copies everything at once or leaves one
 * buffer to each call of Update. CopyBuffer ends the work by closing the files, and any trouble
 * after the measuring goes through Fail, which removes the target. IsDone is set in either case,
 * so IsFailed has to be looked at as well.
 */
#include "framework/storage/GZipFile.h"

#include "framework/debug/Log.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>
#include <zlib.h>

namespace KorvaneFramework::Runtime {

struct GZipFile::Streams {
    FILE* Plain = nullptr;
    gzFile Packed = nullptr;

    ~Streams() { Close(); }
    // Both files are closed even if the first reports an error. The pointers are cleared on the
    // way, so the destructor can call this again without closing anything twice.
    bool Close() { // the last bytes are written now
        const bool isPlainClosed = !Plain || std::fclose(std::exchange(Plain, nullptr)) == 0;
        return (!Packed || gzclose(std::exchange(Packed, nullptr)) == Z_OK) && isPlainClosed;
    }
};

GZipFile::GZipFile(std::filesystem::path fromFile, std::filesystem::path toFile, int buffersize, bool nonStop,
                   bool compresses)
    : m_FromFile(std::move(fromFile)), m_ToFile(std::move(toFile)), m_Buffer(static_cast<size_t>(buffersize), '\0'),
      m_NonStop(nonStop), m_Compresses(compresses) {}
GZipFile::~GZipFile() = default;

void GZipFile::Start() {
    std::error_code failure;
    BytesTotalToProcess = static_cast<int64_t>(std::filesystem::file_size(m_FromFile, failure));
    if (failure) {
        // Set before the throw, so that whoever waits for the end doesn't wait forever.
        IsDone = true;
        throw std::runtime_error("there is no file " + m_FromFile.string());
    }
    Open();
    while (m_NonStop && !IsDone) CopyBuffer();
}

void GZipFile::Open() {
    const auto& [plain, packed] = m_Compresses ? std::tie(m_FromFile, m_ToFile) : std::tie(m_ToFile, m_FromFile);
    m_Streams = std::make_unique<Streams>(std::fopen(plain.c_str(), m_Compresses ? "rb" : "wb"),
                                          gzopen(packed.c_str(), m_Compresses ? "wb9" : "rb"));
    // zlib hands out a file that isn't packed just as it is. Without the last check, unpacking
    // such a file would pass for a success.
    if (!m_Streams->Plain || !m_Streams->Packed || (!m_Compresses && gzdirect(m_Streams->Packed))) Fail();
}

void GZipFile::Update() {
    if (m_Streams && !m_NonStop && !IsDone) CopyBuffer();
}

void GZipFile::CopyBuffer() {
    const auto size = static_cast<unsigned>(m_Buffer.size());
    auto& [plain, packed] = *m_Streams;
    const int read = m_Compresses ? static_cast<int>(std::fread(m_Buffer.data(), 1, size, plain))
                                  : gzread(packed, m_Buffer.data(), size);
    int error = Z_OK; // newer libraries forget by the next reading that the file was cut off
    if (!m_Compresses) gzerror(packed, &error);
    // fread gives 0 both at the end and after an error, so the error has to be ruled out before 0
    // is taken for the end.
    if (read < 0 || error != Z_OK || (m_Compresses && std::ferror(plain))) return Fail();
    if (read == 0) {
        // Buffered bytes may fail to reach the disk only now, so the work isn't done until closing
        // has succeeded.
        if (!m_Streams->Close()) return Fail();
        Progress = 1;
        IsDone = true;
        return;
    }
    const auto count = static_cast<unsigned>(read);
    const bool isWritten = m_Compresses ? gzwrite(packed, m_Buffer.data(), count) == read
                                        : std::fwrite(m_Buffer.data(), 1, count, plain) == count;
    if (!isWritten) return Fail();
    BytesTotalProcessed += read;
    // When unpacking, unpacked bytes are measured against the packed size: 1000 bytes that grow to
    // 4000 reach 1 after the first 1000. Only IsDone tells the end. An empty source that is being
    // packed ends above, before this division by its size.
    Progress = std::min(static_cast<float>(BytesTotalProcessed) / static_cast<float>(BytesTotalToProcess), 1.0f);
}

void GZipFile::Fail() {
    IsDone = IsFailed = true;
    // The files are closed before the removal, as some systems don't delete an open file.
    m_Streams.reset();
    std::error_code ignored;
    std::filesystem::remove(m_ToFile, ignored);
    const std::string what = "can't " + std::string(m_Compresses ? "compress " : "decompress ") + m_FromFile.string();
    // A failed unpacking throws out of Start or Update, while a failed packing is only logged and
    // shows in IsFailed.
    if (!m_Compresses) throw std::runtime_error(what);
    Log::Error(what);
}

} // namespace KorvaneFramework::Runtime
