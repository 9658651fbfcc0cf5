#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

namespace KorvaneFramework::Runtime {

// Copies a file through gzip, at once or one buffer with each Update, so that a large one stops no frame. A copy that
// fails is removed.
class GZipFile {
public:
    bool IsDone = false, IsFailed = false;
    int64_t BytesTotalToProcess = 0; // of the source
    int64_t BytesTotalProcessed = 0; // of the uncompressed bytes
    float Progress = 0;              // to 1

    void Start(); // throws when there is no source
    void Update();

protected:
    static constexpr int Buffersize = 20480;

    GZipFile(std::filesystem::path fromFile, std::filesystem::path toFile, int buffersize, bool nonStop,
             bool compresses);
    ~GZipFile();

private:
    struct Streams;
    void Open();
    void CopyBuffer();
    void Fail();

    std::filesystem::path m_FromFile, m_ToFile;
    std::string m_Buffer;
    bool m_NonStop, m_Compresses;
    std::unique_ptr<Streams> m_Streams;
};

struct GZipFileCompress : GZipFile {
    GZipFileCompress(std::filesystem::path fromFile, std::filesystem::path toFile, int buffersize = Buffersize,
                     bool nonStop = false)
        : GZipFile(std::move(fromFile), std::move(toFile), buffersize, nonStop, true) {}
};

struct GZipFileDecompress : GZipFile { // also throws when it fails
    GZipFileDecompress(std::filesystem::path fromFile, std::filesystem::path toFile, int buffersize = Buffersize,
                       bool nonStop = false)
        : GZipFile(std::move(fromFile), std::move(toFile), buffersize, nonStop, false) {}
};

} // namespace KorvaneFramework::Runtime
