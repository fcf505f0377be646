/*
 * Writes and reads the byte layout of a bundle. `Write` puts a JSON header with names, kinds and
 * sizes before the joined blobs. `Read` walks the same layout with a view that shrinks from the
 * front, so each `Take` begins where the last one ended. No offsets are stored, and the order of
 * the header alone says which blob is whose.
 */
#include "platform/assets/bundle_format.h"

#include <bit>
#include <cstring>

#include "platform/data/json.h"

namespace platform::bundle_format {
namespace {
// Numbers are copied as they lie in memory, which gives low byte first only on such a machine.
static_assert(std::endian::native == std::endian::little);

constexpr std::string_view Magic = "VBDL";
constexpr uint32_t Version = 1;

std::string BytesOf(uint32_t number) { return {reinterpret_cast<const char*>(&number), sizeof number}; }

std::string Quoted(std::string_view text) {
  std::string json = "\"";
  for (const unsigned char byte : text) {
    const bool isPlain = byte >= ' ' && byte != '"' && byte != '\\';
    json += isPlain ? std::string(1, byte) : fmt::format("\\u{:04x}", byte);
  }
  return json + '"';
}

std::string_view Take(std::string_view& rest, uint64_t count) {
  // Compared before anything is cut, so even a huge size from the header raises instead of reading
  // past the end.
  if (count > rest.size()) throw Error("it is cut short");
  const std::string_view taken = rest.substr(0, count);
  rest.remove_prefix(count);
  return taken;
}

uint32_t TakeNumber(std::string_view& rest) {
  uint32_t number;
  // Copied, because the view may start at an address that is not aligned for a number.
  std::memcpy(&number, Take(rest, sizeof number).data(), sizeof number);
  return number;
}

template <class T> T Member(const Value& record, std::string_view name) {
  // A record that is no map is treated like one without the member.
  const Map* members = record.GetIf<Map>();
  const Value* member = members ? members->Find(name) : nullptr;
  if (!member) throw Error("its header lacks {:?}", name);
  return member->As<T>();
}
}  // namespace

std::string Write(const std::vector<Item>& items) {
  std::string objects;
  for (const auto& [name, kind, blob] : items) {
    if (!objects.empty()) objects += ',';
    objects += fmt::format(R"({{"name":{},"kind":{},"size":{}}})", Quoted(name), Quoted(kind), blob.size());
  }
  const std::string header = fmt::format(R"({{"objects":[{}]}})", objects);

  // For the one object "tips" of 12 bytes the header has 53, so its blob starts at 4 + 4 + 4 + 53
  // = 65 and the bundle has 77.
  std::string bytes = std::string(Magic) + BytesOf(Version) + BytesOf(header.size()) + header;
  for (const Item& item : items) bytes += item.blob;
  return bytes;
}

std::vector<Item> Read(std::string_view bytes) {
  if (!bytes.starts_with(Magic)) throw Error("it is no bundle");
  std::string_view rest = bytes.substr(Magic.size());
  if (const uint32_t version = TakeNumber(rest); version != Version)
    throw Error("it is of version {}", version);
  const uint32_t headerSize = TakeNumber(rest);
  const Value header = ParseJson(Take(rest, headerSize));

  std::vector<Item> items;
  for (const Value& object : Member<List>(header, "objects")) {
    const std::string_view blob = Take(rest, Member<uint64_t>(object, "size"));
    items.emplace_back(Member<std::string>(object, "name"), Member<std::string>(object, "kind"), blob);
  }
  // The sizes must use up the input exactly: 15 bytes left for a last blob of 12 raise with 3.
  if (!rest.empty()) throw Error("{} bytes follow its last object", rest.size());
  return items;
}
}  // namespace platform::bundle_format
