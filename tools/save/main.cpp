/*
 * Turns a player's save into JSON, or lays changes given as JSON over it and writes it back. Run
 * unpacks the file, rebuilds the UserData from its graph and brings an older one up to the present
 * SubVersion, all in memory. Just printing leaves the file as it was, even if it was migrated on
 * the way.
 */
#include "engine/assets/Files.h"
#include "engine/assets/Json.h"
#include "engine/reflect/Graph.h"
#include "framework/storage/SaveFile.h"
#include "playerdata/save/SaveMigration.h"
#include "tables/ConfigComponent.h"

#include <cstdio>
#include <cstring>
#include <stdexcept>

using namespace Dusktide;
using KorvaneFramework::Runtime::SaveFile;

namespace {

constexpr const char* Usage = R"(usage: save FILE [CHANGES]
Prints a player's save as JSON, or changes it: save FILE '{"CurrentChapterIndex": 2}'. A list or table
is given whole. Saves lie in the folder Save of the player's data and bear the account's name. The one before the change
stays as FILE.bak.
)";

void Run(const char* name, const char* changes) {
    const std::optional<std::string> bytes = Files::Read(name);
    if (!bytes) throw std::runtime_error("can't be read");
    const SaveFile file = SaveFile::Unpack(*bytes);
    ConfigComponent::LoadNow();
    const auto player = ReadGraph<UserData>(file.Graph);
    if (file.SubVersion < SaveFile::SaveFileSubVersion) MigrateSave(*player, file.SubVersion);
    if (!changes) return void(std::puts(ToJson(*player).c_str()));
    // Reads into the player already loaded, after the migration, so the changes use today's names
    // and whatever they don't mention stays.
    ReadJson(TypeOf<UserData>(), player.get(), changes);
    if (!Files::WriteSafely(name, SaveFile::Pack(WriteGraph(*player)), true))
        throw std::runtime_error("can't be written");
}

} // namespace

int main(int count, char** arguments) {
    if (count < 2 || count > 3 || std::strcmp(arguments[1], "--help") == 0) return std::fputs(Usage, stderr), 2;
    try {
        Run(arguments[1], count == 3 ? arguments[2] : nullptr);
        return 0;
    } catch (const std::exception& error) {
        return std::fprintf(stderr, "%s: %s\n", arguments[1], error.what()), 1;
    }
}
