/*
 * Times how a patch of 1,000 zipped scripts is applied to a package, against libzip reading the
 * same entries into one plain file. Patch writes the zip into a folder of its own and removes that
 * folder at the end. ApplyPatch builds a small package and its working copy outside the timing in
 * each round. It then times the checksum of the patch, the unpacking and the switch to the new
 * package, so the checksum is work that the baseline does not have.
 */
#include <fmt/core.h>
#include <unistd.h>
#include <zip.h>

#include <filesystem>
#include <random>
#include <string>

#include "foundation/crypto/key_utils.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/packing.h"
#include "loader/package/pkg_file_utils.h"
#include "loader/package/vorn_file_system.h"
#include "loader/package/working_copy.h"
#include "platform/data/zip_writer.h"
#include "platform/files/files.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using platform::Files;

constexpr int EntryCount = 1000;
constexpr size_t EntrySize = 16 * 1024;

// Packs about as well as a script.
std::string ScriptLikeText(std::mt19937& draw) {
  std::string text;
  // The last line overshoots, and the resize cuts the text to exactly 16,384 bytes. The order in
  // which the two numbers are drawn is up to the compiler, so texts may differ between builds, but
  // not their size.
  while (text.size() < EntrySize)
    text += fmt::format("local value{} = self:Get({})\n", draw() % 1000, draw());
  text.resize(EntrySize);
  return text;
}

std::string PackScripts(const std::string& password) {
  // The fixed seed gives the same scripts in each run of one build, so results can be compared.
  std::mt19937 draw(1);
  platform::ZipWriter zip(password);
  for (int number = 0; number < EntryCount; ++number)
    zip.Add(fmt::format("data/lua/script_{:04}.lua", number), ScriptLikeText(draw));
  return zip.Finish();
}

// A patch of new entries, in the client's password zip. It lies in memory, since only the client syncs its
// file, and that takes as long as the disk likes.
struct Patch {
  Patch() {
    a10001::LoadLocal();
    std::filesystem::create_directory(folder);
    // Being static, the zip is packed for the first Patch and reused by later ones in the process.
    // That works because each Patch forms its password from the same key.
    static const std::string zip = PackScripts(password);  // packing takes longer than all else here
    Files::Write(path, zip);
  }
  ~Patch() { std::filesystem::remove_all(folder); }

  const bench::World world;
  const std::string password = CommonUtils::PackArray(KeyUtils::GetResNumber(), ',');
  // The process id keeps two benchmarks that run at once from writing into, or removing, each
  // other's folder.
  const std::string folder = fmt::format("/dev/shm/vorn-bench-{}", getpid());
  const std::string path = folder + "/patch.pkg";
};

void ApplyPatch(benchmark::State& state) {
  const Patch patch;
  const std::string package = patch.folder + "/first_pkg";
  const loader::WorkingCopy copy(package);
  for (auto _ : state) {
    // Switching in changes the package, so each round needs a fresh one with a single entry and a
    // new working copy. The pause keeps this set-up out of the result.
    state.PauseTiming();
    Files::Write(package, VornFileSystem::Pack({{"main.lua", "return 1"}}));
    copy.Make({});
    state.ResumeTiming();

    benchmark::DoNotOptimize(MD5Utils::BuildFileMd5(patch.path));
    // The order counts: the copy is taken into use before the patch is unpacked, and is switched
    // in only once the unpacking has returned.
    copy.Use();
    PkgFileUtils::DecompressToVornFileAndDirectory(patch.folder, patch.path);
    copy.SwitchIn();
  }
}

void ReadIntoOneFile(benchmark::State& state) {
  const Patch patch;
  // The buffer is four times as large as an entry, so one read can take a whole entry.
  std::string buffer(64 * 1024, '\0');
  for (auto _ : state) {
    platform::File file =
        platform::File::OpenToWrite(patch.folder + "/entries", platform::File::Mode::Overwrite);
    zip_t* zip = zip_open(patch.path.c_str(), ZIP_RDONLY, nullptr);
    // zip_fopen_index takes this password for enciphered entries, so it must be set before the
    // first one is opened.
    zip_set_default_password(zip, patch.password.c_str());
    for (int number = 0; number < EntryCount; ++number) {
      zip_file_t* entry = zip_fopen_index(zip, number, 0);
      while (const auto count = zip_fread(entry, buffer.data(), buffer.size()))
        file.Write({buffer.data(), static_cast<size_t>(count)});
      zip_fclose(entry);
    }
    zip_close(zip);
  }
}

const bench::Row PatchApply({.name = "patch_apply",
                             .measured = ApplyPatch,
                             .atMost = 1.5,
                             .baseline = ReadIntoOneFile,
                             .baselineText = "libzip reads the entries into one file"});
}  // namespace
