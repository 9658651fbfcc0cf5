/*
 * Bakes content step by step and redoes only what is out of date. Static Makers register their
 * lists of steps, AllSteps gathers them, and Bake compares a digest of each step's sources with
 * the stamp of the last run. Steps that differ run in parallel, each in a working folder of its
 * own, and their files are then moved into the output. At the end, files that no stamp claims any
 * more are deleted and the new stamps are saved.
 */
#include "workshop/Bake.h"

#include <algorithm>
#include <atomic>
#include <fstream>
#include <iostream>
#include <iterator>
#include <mutex>
#include <nlohmann/json.hpp>
#include <openssl/evp.h>
#include <set>
#include <stdexcept>
#include <tbb/parallel_for_each.h>
#include <unistd.h>

namespace Workshop {
namespace {

// Lives inside a function so that it exists at first use. Makers in other files are constructed
// before main in no fixed order, and one may come before anything at namespace level here.
std::vector<Maker::List>& Makers() {
    static std::vector<Maker::List> makers;
    return makers;
}

// What a step left behind: the digest of its sources and the files it made, relative to the output
// folder. An empty digest matches no real one and makes the step run again.
struct Stamp {
    std::string Digest;
    std::vector<std::string> Files;
};

// Covers the path of each source as well as its bytes, and their order, so a renamed file counts
// as a change. A source that can't be read throws and fails the step.
std::string Digest(const Step& step) {
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(context.get(), EVP_sha256(), nullptr);
    const auto add = [&](const std::string& text) {
        const size_t size = text.size(); // keeps "ab" + "c" apart from "a" + "bc"
        EVP_DigestUpdate(context.get(), &size, sizeof size);
        EVP_DigestUpdate(context.get(), text.data(), size);
    };
    // A new version of the workshop makes every step out of date.
    add(WORKSHOP_VERSION);
    for (const fs::path& source : step.Sources) {
        add(fs::absolute(source).lexically_normal().string());
        add(ReadFile(source));
    }
    unsigned char bytes[EVP_MAX_MD_SIZE];
    unsigned count = 0;
    EVP_DigestFinal_ex(context.get(), bytes, &count);
    std::string text;
    for (unsigned i = 0; i < count; i++) {
        // Two digits for each byte, the high half first: 167 becomes "a7".
        text += "0123456789abcdef"[bytes[i] >> 4];
        text += "0123456789abcdef"[bytes[i] & 15];
    }
    return text;
}

// Moved into place one by one, so that a game starting meanwhile never reads half a file.
std::vector<std::string> MoveFiles(const fs::path& from, const fs::path& output) {
    std::vector<std::string> names;
    for (const fs::path& file : FilesBelow(from)) {
        const fs::path name = fs::relative(file, from);
        fs::create_directories((output / name).parent_path());
        // Replaces an older file of that name. A rename needs both places on one file system,
        // which is why the working folder lies inside the output.
        fs::rename(file, output / name);
        names.push_back(name.string());
    }
    return names;
}

std::map<std::string, Stamp> ReadStamps(const fs::path& file) {
    std::map<std::string, Stamp> stamps;
    std::ifstream stream(file);
    // The false turns exceptions off, so a missing or broken file gives a value that is no object.
    const auto json = nlohmann::json::parse(stream, nullptr, false);
    if (!json.is_object()) return stamps; // first run, or a damaged file: bake everything
    for (const auto& [name, stamp] : json.items())
        if (stamp.is_object() && stamp.contains("Digest") && stamp.contains("Files"))
            stamps[name] = {stamp["Digest"], stamp["Files"]};
    return stamps;
}

void WriteStamps(const fs::path& file, const std::map<std::string, Stamp>& stamps) {
    nlohmann::json json = nlohmann::json::object();
    for (const auto& [name, stamp] : stamps) json[name] = {{"Digest", stamp.Digest}, {"Files", stamp.Files}};
    WriteFile(file, json.dump(1));
}

} // namespace

Maker::Maker(List steps) { Makers().push_back(steps); }

std::vector<Step> AllSteps(const fs::path& content) {
    std::vector<Step> all;
    for (const Maker::List list : Makers()) std::ranges::move(list(content), std::back_inserter(all));
    return all;
}

// A failed step doesn't stop the others. It is reported, and the result is false once all are
// through.
bool Bake(std::vector<Step> steps, const fs::path& output) {
    // Two of one name would share a folder, and each remove what the other is writing.
    std::set<std::string> names;
    for (const Step& step : steps)
        if (!names.insert(step.Name).second) {
            std::cerr << "error: " << step.Name << " is there twice\n";
            return false;
        }

    const fs::path stampFile = output / ".stamps.json";
    // Not changed after this, so the threads read it without the lock. The new stamps are shared
    // and take the mutex.
    const std::map<std::string, Stamp> old = ReadStamps(stampFile);
    std::map<std::string, Stamp> stamps;
    std::mutex mutex;
    std::atomic<bool> good = true, changed = false;

    tbb::parallel_for_each(steps, [&](const Step& step) {
        try {
            Stamp stamp{Digest(step), {}};
            const auto before = old.find(step.Name);
            // Files are looked for as well, so deleting one from the output is enough to have its
            // step run again.
            const bool current = before != old.end() && before->second.Digest == stamp.Digest &&
                                 std::ranges::all_of(before->second.Files, [&](const std::string& file) {
                                     return fs::exists(output / file);
                                 });
            if (current) {
                stamp = before->second;
            } else {
                changed = true;
                // The name keeps steps apart, and the process number keeps two bakes running at
                // once apart.
                const fs::path folder = output / (".making." + step.Name + "." + std::to_string(getpid()));
                // A shared_ptr calls its deleter even for a null pointer, so the folder goes away
                // however this block is left, also when Make throws.
                const std::shared_ptr<void> cleanUp(nullptr, [&](void*) { fs::remove_all(folder); });
                fs::create_directories(folder);
                step.Make(folder);
                stamp.Files = MoveFiles(folder, output);
            }
            const std::lock_guard lock(mutex);
            stamps[step.Name] = std::move(stamp);
        } catch (const std::exception& error) {
            const std::lock_guard lock(mutex);
            std::cerr << "error: " << step.Name << ": " << error.what() << "\n";
            good = false;
            // What was baked from the last good sources stays, and the step runs again next time.
            if (const auto before = old.find(step.Name); before != old.end())
                stamps[step.Name] = {"", before->second.Files};
        }
    });

    // Gathered over all steps before anything is deleted, so a file that has moved from one step
    // to another stays. If a step made a.png and b.png and now makes only a.png, b.png goes. A
    // failed step still lists its old files and keeps them.
    std::set<std::string> made;
    for (const auto& [name, stamp] : stamps) made.insert(stamp.Files.begin(), stamp.Files.end());
    for (const auto& [name, stamp] : old)
        for (const std::string& file : stamp.Files)
            if (!made.contains(file)) {
                fs::remove(output / file);
                changed = true;
            }
    // The sizes are compared for a step that is gone and had no files: nothing was deleted for it,
    // but its stamp has to go.
    if (changed || !good || stamps.size() != old.size()) WriteStamps(stampFile, stamps);
    return good;
}

// The extension includes its dot. Directories are listed in no fixed order, and Digest depends on
// the order of sources, hence the sort. A missing folder counts as empty.
std::vector<fs::path> FilesBelow(const fs::path& folder, std::string_view extension) {
    std::vector<fs::path> files;
    if (!fs::exists(folder)) return files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && (extension.empty() || entry.path().extension() == extension))
            files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

void WriteFile(const fs::path& file, std::string_view bytes) {
    fs::create_directories(file.parent_path());
    std::ofstream stream(file, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Closed before the check, because some errors only show when the last bytes are flushed.
    stream.close();
    if (!stream) throw std::runtime_error("can't write " + file.string());
}

std::string ReadFile(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw std::runtime_error("can't read " + file.string());
    return {std::istreambuf_iterator<char>(stream), {}};
}

} // namespace Workshop
