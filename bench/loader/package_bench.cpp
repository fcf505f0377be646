/*
 * Times three uses of a package: loading entries of 1 MB, loading blocks of 200 bytes, and opening
 * a package with 20,000 entries. Each run packs its own Sample, which holds the package opened by
 * VornFileSystem and a bare descriptor of the same file. The measured sides go through the
 * package, while the reading baselines use pread at offsets worked out from the entry's number.
 * The opening baseline deciphers the index bytes with nettle and does nothing else with them.
 */
#include <fcntl.h>
#include <fmt/core.h>
#include <nettle/cbc.h>
#include <nettle/des.h>
#include <unistd.h>

#include <array>
#include <map>
#include <string>
#include <vector>

#include "foundation/crypto/bit_cryto.h"
#include "foundation/crypto/key_utils.h"
#include "foundation/text/a10001.h"
#include "loader/package/vorn_file_system.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
constexpr size_t Megabyte = 1 << 20;
constexpr size_t LargeCount = 64;
constexpr size_t TableCount = 16;
constexpr size_t SmallCount = 20'000;
constexpr size_t BlockSize = 200;

// A world with an open package. Entry n lies at n times the size, if that is whole pages.
struct Sample {
  Sample(size_t count, size_t size) {
    a10001::LoadLocal();
    std::map<std::string, std::string> entries;
    for (size_t number = 0; number < count; ++number) {
      // The padding makes the map's sorted order the order of the numbers: 7 becomes
      // module_000/script_00007 and 12345 becomes module_123/script_12345. The offsets of the
      // pread baselines rest on this.
      names.push_back(fmt::format("data/lua/module_{:03}/script_{:05}.lua", number / 100, number));
      entries[names.back()] = std::string(size, 'a');
    }
    platform::Files::Write(path, VornFileSystem::Pack(entries));
    package.Init(path);
    // Opened after the package is written, since the call does not create the file. The destructor
    // closes it.
    descriptor = open(path.c_str(), O_RDONLY);
  }
  ~Sample() { close(descriptor); }

  const bench::World world;
  const std::string path = platform::Folders::Instance().data + "/package";
  std::vector<std::string> names;
  VornFileSystem package;
  int descriptor;
};

void ReadEntries(benchmark::State& state) {
  Sample sample(LargeCount, Megabyte);
  size_t turn = 0;
  // The turn goes up before the remainder is taken, so reading starts at entry 1 and walks round
  // all 64, not the same one each time.
  for (auto _ : state) benchmark::DoNotOptimize(sample.package.LoadFile(sample.names[++turn % LargeCount]));
}

void ReadAndUnscramble(benchmark::State& state) {
  const Sample sample(LargeCount, Megabyte);
  // Nothing looks at the decoded bytes, so this key need not be the one that the package was
  // packed with.
  BitCryto scrambler(std::array<int16_t, 8>{1, 2, 3, 4, 5, 6, 7, 8});
  std::string buffer(Megabyte, '\0');
  size_t turn = 0;
  for (auto _ : state) {
    // The remainder is taken first and then multiplied: turn 65 gives entry 1 and so the offset
    // 1,048,576.
    benchmark::DoNotOptimize(
        pread(sample.descriptor, buffer.data(), Megabyte, ++turn % LargeCount * Megabyte));
    scrambler.Decode(buffer);
  }
}

// An entry holds 1,048,576 / 200 = 5242 whole blocks. The last one starts at 5241 * 200 =
// 1,048,200 and ends at 1,048,400, so no read runs past the entry.
uint32_t BlockOffset(size_t turn) { return turn % (Megabyte / BlockSize) * BlockSize; }

void ReadBlocks(benchmark::State& state) {
  Sample sample(TableCount, Megabyte);
  size_t turn = 0;
  for (auto _ : state)
    benchmark::DoNotOptimize(sample.package.LoadFileBlock(sample.names[0], BlockOffset(++turn), BlockSize));
}

// An offset within entry 0 is also its offset in the file, as that entry lies at the start. Both
// block runs therefore read the same places.
void ReadBareBlocks(benchmark::State& state) {
  const Sample sample(TableCount, Megabyte);
  char block[BlockSize];
  size_t turn = 0;
  for (auto _ : state)
    benchmark::DoNotOptimize(pread(sample.descriptor, block, BlockSize, BlockOffset(++turn)));
}

void OpenPackage(benchmark::State& state) {
  // Entries of one byte keep the file small beside its index, so opening is mostly work on the
  // index. Sample has opened the package once already before the timing starts.
  Sample sample(SmallCount, 1);
  for (auto _ : state) sample.package.Init();
}

void DecipherIndex(benchmark::State& state) {
  const Sample sample(SmallCount, 1);
  const std::string bytes = platform::Files::Read(sample.path).value();
  const size_t offset = loader::PackageIndex::GetPackageInfo(bytes).IndexOffset;
  // The index reaches from its offset up to the package info, which closes the file.
  const std::vector<uint8_t> index(bytes.begin() + offset, bytes.end() - PackageInfo::GetPackageSize());
  std::vector<uint8_t> plain(index.size());

  const auto* key = reinterpret_cast<const uint8_t*>(KeyUtils::GetIndexNumber().data());
  struct CBC_CTX(des_ctx, DES_BLOCK_SIZE) chain;
  // DES takes its key from the first 8 bytes, and CBC_SET_IV below copies 8 bytes from the same
  // place, so the key must have at least that many.
  des_set_key(&chain.ctx, key);
  for (auto _ : state) {
    // Deciphering leaves the last cipher block in the chain, so it is set back each round to start
    // the index from the same state. CBC_DECRYPT needs a length that is a multiple of 8.
    CBC_SET_IV(&chain, key);
    CBC_DECRYPT(&chain, des_decrypt, index.size(), plain.data(), index.data());
  }
}

const bench::Row PackageRead({.name = "package_read",
                              .measured = ReadEntries,
                              .atMost = 1.5,
                              .baseline = ReadAndUnscramble,
                              .baselineText = "pread of 1 MB into a reused buffer, then unscrambling"});
const bench::Row PackageBlock({.name = "package_block",
                               .measured = ReadBlocks,
                               .atMost = 2,
                               .baseline = ReadBareBlocks,
                               .baselineText = "pread of 200 bytes"});
const bench::Row PackageOpen({.name = "package_open",
                              .measured = OpenPackage,
                              .atMost = 2,
                              .baseline = DecipherIndex,
                              .baselineText = "nettle deciphers the index of 20,000 entries"});
}  // namespace
