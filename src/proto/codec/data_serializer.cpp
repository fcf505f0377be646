/*
 * Writes and reads values whose type is known only at run time, by way of two tables built from
 * `KnownTypes`. `KeyRows` is indexed by key and works on a reader that the caller already holds,
 * while the rows behind `FindRow` are found by C++ type and read a whole message. Each row holds
 * pointers to template instances, so past the lookup the work is done with the static type. An
 * unknown key is passed over silently, but writing or reading by an unknown type throws.
 */
#include "proto/codec/data_serializer.h"

#include <array>
#include <typeindex>
#include <unordered_map>

#include "proto/codec/known_types.h"
#include "proto/codec/record_codec.h"

namespace proto {
namespace {
constexpr int OnlyField = 1;  // of a bare map, and of an enumeration on its own

// Takes a function rather than a name, so the name is only built when a cast has failed.
[[noreturn]] void RefuseCast(const AnyRecord& value, std::string (*nameOfType)()) {
  if (!value) throw Error("there is no {}", nameOfType());
  throw Error("cannot take {} for {}", platform::ClassName(value.GetType()), nameOfType());
}

template <class T> std::shared_ptr<T> Cast(const AnyRecord& value) {
  std::shared_ptr<T> cast = value.As<T>();
  if (!cast) RefuseCast(value, NameOf<T>);
  return cast;
}

// A given value is handed back itself, not a copy, so reading into the result changes the caller's
// object.
template <class T> std::shared_ptr<T> GivenOrNew(const AnyRecord& given) {
  return given ? Cast<T>(given) : std::make_shared<T>();
}

// For what is done to the only field outside `ReadFields`.
template <class T> void OnOnlyField(auto&& work) {
  try {
    work();
  } catch (const wire::Error& fault) {
    Blame<T>(OnlyField, fault);
  }
}

// --- What a key stands for ---

template <class T> void WriteByKey(const AnyRecord& any, wire::Writer& out) {
  const std::shared_ptr<T> value = Cast<T>(any);
  if constexpr (Event<T>) {
    WritePart(*value, out);
  } else if constexpr (Record<T>) {
    WriteRecord(*value, out);
  } else {
    OnOnlyField<T>([&] { Kind<T>::Write(OnlyField, *value, out); });
  }
}

// An event starts from null when none is given, which leaves its creation to `ReadPart`. A plain
// record is filled in place. Map entries, maps and enumerations are read into a copy, so the given
// value keeps its old content.
template <class T> AnyRecord ReadByKey(AnyRecord given, wire::Reader& in) {
  if constexpr (Event<T>) {
    EventPtr event = given ? Cast<T>(given) : nullptr;
    ReadPart<T>(event, in);
    return event;
  } else if constexpr (Record<T> && !IsA<T, MapEntry>) {
    std::shared_ptr<T> record = GivenOrNew<T>(given);
    ReadRecord(*record, in);
    return record;
  } else {
    T copy = *GivenOrNew<T>(given);
    if constexpr (Record<T>) {
      ReadRecord(copy, in);
    } else {
      OnOnlyField<T>([&] { Kind<T>::Read(copy, in); });
    }
    return AnyRecord::Of(std::move(copy));
  }
}

struct KeyRow {
  void (*write)(const AnyRecord& value, wire::Writer& out);
  AnyRecord (*read)(AnyRecord given, wire::Reader& in);
};

// A row's position is its key, so the order of `KnownTypes` decides which type a key reads and
// writes.
template <class... Types> constexpr auto MakeKeyRows(TypeList<Types...>) {
  return std::array{KeyRow{WriteByKey<Types>, ReadByKey<Types>}...};
}
constexpr auto KeyRows = MakeKeyRows(KnownTypes());

bool IsKey(int key) { return key >= 0 && key < std::ssize(KeyRows); }

// --- What a type stands for: a whole message ---

template <class T> void ReadOnlyField(T& value, wire::Reader& in) {
  bool hasCome = false;
  ReadFields<T>(in, [&](int number) {
    if (number != OnlyField) return in.Skip();
    Kind<T>::Read(value, in);
    hasCome = true;
  });
  // A bare map may come without its field and then keeps what it held, but an enumeration needs a
  // value.
  if (std::is_enum_v<T> && !hasCome) Blame<T>(OnlyField, wire::Error("it is missing"));
}

template <class T> AnyRecord ReadWhole(AnyRecord given, std::string_view bytes) {
  wire::Reader in(bytes);
  if constexpr (Event<T>) {
    if (!given && bytes.empty()) return std::make_shared<T>();  // no tag could say otherwise
    // The message is read as the type the event travels as, and the cast then refuses a result
    // that isn't a `T`.
    return Cast<T>(ReadByKey<TravelsAs<T>>(std::move(given), in));
  } else {
    std::shared_ptr<T> value = GivenOrNew<T>(given);
    if constexpr (Record<T>) {
      ReadRecord(*value, in);
    } else {
      ReadOnlyField(*value, in);
    }
    return value;
  }
}

struct TypeRow {
  int key;
  void (*write)(const AnyRecord& value, wire::Writer& out);
  AnyRecord (*read)(AnyRecord given, std::string_view bytes);
};
using TypeRows = std::unordered_map<std::type_index, TypeRow>;

template <class T> void AddRow(TypeRows& rows, int key) {
  rows.emplace(typeid(T), TypeRow{key, WriteByKey<TravelsAs<T>>, ReadWhole<T>});
  // The map type gets a row too, so a bare map can be written and read whole although it has no
  // key.
  if constexpr (IsA<T, MapEntry>) AddRow<typename T::Map>(rows, DataSerializer::NoKey);
}

template <class... Types> TypeRows MakeTypeRows(TypeList<Types...>) {
  TypeRows rows;
  (AddRow<Types>(rows, KeyOf<TravelsAs<Types>>), ...);
  return rows;
}

// Null for a type that the codec doesn't know.
const TypeRow* FindRow(const std::type_info& type) {
  // Built on the first call and not changed afterwards, so the returned pointers stay valid.
  static const TypeRows knownTypes = MakeTypeRows(KnownTypes());
  const auto found = knownTypes.find(type);
  return found == knownTypes.end() ? nullptr : &found->second;
}

const TypeRow& GetRow(const std::type_info& type) {
  const TypeRow* row = FindRow(type);
  if (!row) throw Error("{} has no key", platform::ClassName(type));
  return *row;
}
}  // namespace
}  // namespace proto

using proto::AnyRecord, platform::wire::Reader, platform::wire::Writer;

void DataSerializer::WriteAny(const AnyRecord& value, Writer& out) {
  if (!value) throw proto::Error("there is nothing to write");
  proto::GetRow(value.GetType()).write(value, out);
}

AnyRecord DataSerializer::ReadAny(std::string_view bytes, const std::type_info& type, AnyRecord given) {
  return proto::GetRow(type).read(std::move(given), bytes);
}

int DataSerializer::GetKeyImpl(const std::type_info& type) {
  const proto::TypeRow* row = proto::FindRow(type);
  // `NoKey` can mean an unknown type or a bare map, which does have a row.
  return row ? row->key : NoKey;
}

void DataSerializer::Serialize(int key, const AnyRecord& value, Writer& out) {
  if (proto::IsKey(key)) proto::KeyRows[key].write(value, out);
}

AnyRecord DataSerializer::Deserialize(int key, AnyRecord given, Reader& in) {
  // With an unknown key the reader isn't advanced and the given value is dropped from the result.
  return proto::IsKey(key) ? proto::KeyRows[key].read(std::move(given), in) : AnyRecord();
}
