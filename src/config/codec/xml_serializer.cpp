/*
 * Routes a message to the codec for rows, entries or the record by its integer key. Both
 * directions first turn away keys out of range, then compare the value's own key with the
 * requested one, and only then unpack the variant, so that `std::get` meets the alternative it
 * asks for. The forms that work on strings wrap the others with a writer or reader of their own.
 */
#include "config/codec/xml_serializer.h"

#include "config/codec/row_codec.h"
#include "platform/core/error.h"

namespace GameData {
namespace {
using config::AnyEntry, config::AnyMessage, config::AnyRow;
using platform::Error, platform::wire::Reader, platform::wire::Writer;
using RecordPtr = std::shared_ptr<XMLDataMap>;

static_assert(XMLSerializer::RowKey(config::TableId::world_map) + 1 == XMLSerializer::RecordKey,
              "a table was added or removed, and the keys of those after it have moved");

constexpr bool IsKey(int key) { return key >= 0 && key < XMLSerializer::KeyCount; }
constexpr bool IsEntryKey(int key) { return key >= XMLSerializer::FirstEntryKey; }

// For the key of a row or an entry.
const config::TableType& TableOf(int key) {
  if (IsEntryKey(key)) return config::Tables[key - XMLSerializer::FirstEntryKey];
  // Closes the gap that the record leaves among the row keys: key 509 is place 509, but key 511 is
  // place 510.
  return config::Tables[key < XMLSerializer::RecordKey ? key : key - 1];
}

std::string TypeName(int key) {
  if (key == XMLSerializer::RecordKey) return "GameData.XMLDataMap";
  return fmt::format("{}GameData.{}", IsEntryKey(key) ? "a map entry of " : "", TableOf(key).name);
}

// False for none. Raises for a value of another type than the key's.
bool IsGiven(int key, const AnyMessage& value) {
  const int ownKey = XMLSerializer::GetKeyImpl(value);
  // This comes before the comparison, so a null row or record passes as none under whatever key
  // was asked for.
  if (ownKey == XMLSerializer::NoKey) return false;
  if (ownKey != key) throw Error("cannot take {} for {}", TypeName(ownKey), TypeName(key));
  return true;
}
}  // namespace

int XMLSerializer::GetKeyImpl(const AnyMessage& value) {
  if (const auto* row = std::get_if<AnyRow>(&value); row && *row) return RowKey(row->GetTable().id);
  if (const auto* record = std::get_if<RecordPtr>(&value); record && *record) return RecordKey;
  // An entry has a key even without a row, since it carries its table itself.
  if (const auto* entry = std::get_if<AnyEntry>(&value)) return EntryKey(entry->table);
  return NoKey;
}

void XMLSerializer::Serialize(int key, const AnyMessage& value, Writer& out) {
  if (!IsKey(key)) return;
  if (!IsGiven(key, value)) throw Error("there is no value to write as {}", TypeName(key));

  if (key == RecordKey) return config::WriteRecord(*std::get<RecordPtr>(value), out);
  if (IsEntryKey(key)) return WriteEntry(std::get<AnyEntry>(value), out);
  WriteRow(TableOf(key), std::get<AnyRow>(value), out);
}

AnyMessage XMLSerializer::Deserialize(int key, const AnyMessage& value, Reader& in) {
  if (!IsKey(key)) return {};
  const bool isGiven = IsGiven(key, value);

  if (key == RecordKey) {
    // A given record is shared rather than copied, so the caller's own record keeps what was read
    // before a failure.
    const RecordPtr record = isGiven ? std::get<RecordPtr>(value) : std::make_shared<XMLDataMap>();
    config::ReadRecord(*record, in);
    return record;
  }
  const config::TableType& table = TableOf(key);
  // A new entry must get its table here, as its message holds only the key and the row.
  if (IsEntryKey(key)) return ReadEntry(isGiven ? std::get<AnyEntry>(value) : AnyEntry{table.id}, in);
  return ReadRow(table, isGiven ? std::get<AnyRow>(value) : AnyRow(), in);
}

std::string XMLSerializer::Serialize(const AnyMessage& value) {
  Writer out;
  // For none the key is -1, which the other form ignores instead of raising, so the writer stays
  // untouched.
  Serialize(GetKeyImpl(value), value, out);
  return std::string(out.GetBytes());
}

AnyMessage XMLSerializer::Deserialize(int key, const AnyMessage& value, std::string_view bytes) {
  Reader in(bytes);
  return Deserialize(key, value, in);
}
}  // namespace GameData
