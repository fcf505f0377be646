#pragma once

#include <bit>
#include <limits>
#include <typeinfo>

#include "foundation/text/one_line.h"
#include "platform/data/wire.h"
#include "platform/types/type_registry.h"
#include "proto/codec/error.h"
#include "proto/codec/fields.h"
#include "proto/codec/map_entry.h"
#include "proto/codec/subtypes.h"

// The rules of the wire, once for each kind of field. Everybody else calls `DataSerializer`.
//
// A fault begins as a `wire::Error`. The nearest record makes an `Error` of it, with its name and the
// field's.
namespace proto {
namespace wire = platform::wire;
using EventPtr = std::shared_ptr<ACTEventBase>;

template <Record T> void WriteRecord(const T& record, wire::Writer& out);
template <Record T> void ReadRecord(T& record, wire::Reader& in);
// The part of an event that `T` declares, with those of its subtypes inside.
template <Event T> void WritePart(const T& event, wire::Writer& out);
// `event` is null or a `T`, and afterwards a `T`: perhaps another object, of a class further down.
template <Event T> void ReadPart(EventPtr& event, wire::Reader& in);

// What errors call a type.
template <class T> std::string NameOf() {
  if constexpr (IsA<T, MapEntry>) {
    return "entry of " + NameOf<decltype(T::value)>();
  } else if constexpr (IsA<T, platform::OrderedMap>) {
    return "map of " + NameOf<typename T::mapped_type>();
  } else if constexpr (IsA<T, std::vector>) {
    return "list of " + NameOf<typename T::value_type>();
  } else if constexpr (IsA<T, std::optional> || IsA<T, std::shared_ptr>) {
    return NameOf<std::remove_reference_t<decltype(*T())>>();
  } else {
    return std::convertible_to<T, std::string_view> ? "text" : platform::ClassName(typeid(T));
  }
}

// `number` is 0 between two fields; `field` is empty where the number has no name. It stands apart, so that
// no record has a copy of it.
[[noreturn]] void Blame(std::string (*nameOfType)(), int number, std::string_view field,
                        const wire::Error& fault);
template <class T> [[noreturn, gnu::noinline]] void Blame(int number, const wire::Error& fault) {
  std::string_view field;
  if constexpr (Record<T>) field = NameOfField<T>(number);
  Blame(NameOf<T>, number, field, fault);
}

// Calls `read` with the number of each field of a `T`'s message.
template <class T, class Read> void ReadFields(wire::Reader& in, Read&& read) {
  int number = 0;
  try {
    for (; (number = in.Next()); number = 0) read(number);
  } catch (const wire::Error& fault) {
    Blame<T>(number, fault);
  }
}

// As `ForEachField`, but an error names the field at hand.
template <Record T, class Work> void WorkOnEachField(Work&& work) {
  int number = 0;
  try {
    ForEachField<T>([&](auto field) {
      number = field.number;
      work(field);
    });
  } catch (const wire::Error& fault) {
    Blame<T>(number, fault);
  }
}

// The wire would take a group for a message, too.
template <class Read> void ReadMessage(wire::Reader& in, Read&& read) {
  in.Expect(wire::Type::Bytes);
  in.Message(read);
}

// --- The kinds. `Write` writes what is there, a zero too. `Read` merges into what is there. ---

template <class T> struct Kind;

template <std::integral T> struct Kind<T> {
  static constexpr wire::Type PackedAs = wire::Type::Varint;

  static void Write(int number, T value, wire::Writer& out) {
    out.Varint(number, static_cast<uint64_t>(value));
  }
  // 32 bits are cut from a wider number, since servers put negative coordinates into unsigned fields.
  static void Read(T& value, wire::Reader& in) {
    const uint64_t bits = in.Varint();
    if constexpr (sizeof(T) < sizeof(int32_t)) {
      constexpr uint64_t Largest = std::numeric_limits<T>::max();
      if (bits > Largest) throw wire::Error("{} is more than {}", bits, Largest);
    }
    value = static_cast<T>(bits);
  }
};

template <> struct Kind<float> {
  static constexpr wire::Type PackedAs = wire::Type::Fixed32;

  static void Write(int number, float value, wire::Writer& out) { out.Float(number, value); }
  static void Read(float& value, wire::Reader& in) { value = std::bit_cast<float>(in.Fixed32()); }
};

template <class T>
requires std::is_enum_v<T>
struct Kind<T> {
  static void Write(int number, T value, wire::Writer& out) {
    out.Int32(number, static_cast<int32_t>(Checked(value)));
  }
  static void Read(T& value, wire::Reader& in) {
    value = Checked(static_cast<T>(static_cast<int32_t>(in.Varint())));
  }

  static T Checked(T value) {
    if (!FindMember(value))
      throw wire::Error("{} is no member of {}", static_cast<int32_t>(value), NameOf<T>());
    return value;
  }
};

template <> struct Kind<std::string> {
  static void Write(int number, const std::string& text, wire::Writer& out) { out.Bytes(number, text); }
  static void Read(std::string& text, wire::Reader& in) { text = in.Bytes(); }
};

template <> struct Kind<NullableText> {
  static void Write(int number, const NullableText& text, wire::Writer& out) {
    if (text.HasValue()) out.Bytes(number, text);
  }
  static void Read(NullableText& text, wire::Reader& in) { text = in.Bytes(); }
};

template <> struct Kind<NullableBytes> {
  static void Write(int number, const NullableBytes& bytes, wire::Writer& out) {
    if (bytes) out.Bytes(number, *bytes);
  }
  static void Read(NullableBytes& bytes, wire::Reader& in) {
    const std::string_view more = in.Bytes();
    (bytes ? *bytes : bytes.emplace()) += more;
  }
};

// A class travels as its name. One that is not known here changes nothing.
template <> struct Kind<const platform::Type*> {
  static void Write(int number, const platform::Type* type, wire::Writer& out) {
    if (type) out.Bytes(number, type->name);
  }
  static void Read(const platform::Type*& type, wire::Reader& in) {
    const platform::Type* found = platform::TypeRegistry::Instance().Find(in.Bytes());
    if (found && found->kind == platform::Type::Kind::Class) type = found;
  }
};

template <Record T> struct Kind<T> {
  static void Write(int number, const T& record, wire::Writer& out) {
    out.Message(number, [&] { WriteRecord(record, out); });
  }
  static void Read(T& record, wire::Reader& in) {
    ReadMessage(in, [&] { ReadRecord(record, in); });
  }
};

template <Record T> struct Kind<std::optional<T>> {
  static void Write(int number, const std::optional<T>& record, wire::Writer& out) {
    if (record) Kind<T>::Write(number, *record, out);
  }
  static void Read(std::optional<T>& record, wire::Reader& in) {
    Kind<T>::Read(record ? *record : record.emplace(), in);
  }
};

template <Record T> struct Kind<std::shared_ptr<T>> {
  static_assert(std::is_final_v<T>, "a subclass would be written as its base, unnoticed");

  static void Write(int number, const std::shared_ptr<T>& record, wire::Writer& out) {
    if (record) Kind<T>::Write(number, *record, out);
  }
  static void Read(std::shared_ptr<T>& record, wire::Reader& in) {
    if (!record) record = std::make_shared<T>();
    Kind<T>::Read(*record, in);
  }
};

// Numbers are written one by one, and read that way or packed.
template <class T> struct Kind<std::vector<T>> {
  static void Write(int number, const std::vector<T>& list, wire::Writer& out) {
    for (const T& element : list) Kind<T>::Write(number, element, out);
  }
  static void Read(std::vector<T>& list, wire::Reader& in) {
    // Messages don't live long, so room to spare is cheaper than growing from one.
    constexpr size_t FirstRoom = 8;
    if constexpr (Message<T>) list.reserve(FirstRoom);

    if constexpr (std::is_arithmetic_v<T>) {
      if (in.GetType() == wire::Type::Bytes) return in.Packed(Kind<T>::PackedAs, [&] { Append(list, in); });
    }
    Append(list, in);
  }

  static void Append(std::vector<T>& list, wire::Reader& in) {
    if constexpr (Record<T>) {
      Kind<T>::Read(list.emplace_back(), in);
    } else {
      T element{};
      Kind<T>::Read(element, in);
      list.push_back(std::move(element));
    }
  }
};

// The bytes tell each event's class, which must be the list's or derive from it.
template <Event T> struct Kind<std::vector<std::shared_ptr<T>>> {
  static void Write(int number, const std::vector<std::shared_ptr<T>>& list, wire::Writer& out) {
    for (const std::shared_ptr<T>& event : list) {
      if (!event) throw wire::Error("an event is missing");
      out.Message(number, [&] { WritePart<TravelsAs<T>>(*event, out); });
    }
  }
  static void Read(std::vector<std::shared_ptr<T>>& list, wire::Reader& in) {
    EventPtr event;
    ReadMessage(in, [&] { ReadPart<TravelsAs<T>>(event, in); });
    if (!dynamic_cast<T*>(event.get()))
      throw wire::Error("an {} is no {}", platform::ClassName(typeid(*event)), NameOf<T>());
    list.push_back(std::static_pointer_cast<T>(std::move(event)));
  }
};

template <class Key, class Value> struct Kind<platform::OrderedMap<Key, Value>> {
  using Map = platform::OrderedMap<Key, Value>;
  using Entry = MapEntry<Map>;

  static void Write(int number, const Map& map, wire::Writer& out) {
    for (const auto& [key, value] : map) {
      const Entry entry{key, value};
      WithKey(entry, [&] { Kind<Entry>::Write(number, entry, out); });
    }
  }
  static void Read(Map& map, wire::Reader& in) {
    Entry entry;
    WithKey(entry, [&] { Kind<Entry>::Read(entry, in); });
    if constexpr (std::same_as<Key, std::string>) {
      if (!entry.key.HasValue()) throw wire::Error("an entry has no key");
    }
    if (!map.Add(entry.key, std::move(entry.value)))
      throw wire::Error("the key {} is there already", Show(entry.key));
  }

  // Among thousands of records, the key tells which one is at fault. 0 may be one that has not come yet.
  static void WithKey(const Entry& entry, auto&& work) {
    try {
      work();
    } catch (const Error& error) {
      if (entry.key == typename Entry::Key()) throw;
      throw Error("key {}: {}", Show(entry.key), error.what());
    }
  }
  static std::string Show(int32_t key) { return std::to_string(key); }
  static std::string Show(std::string_view key) { return fmt::format("\"{}\"", foundation::OneLine(key)); }
};

// --- Records ---

template <class T> void WriteField(auto field, const T& value, wire::Writer& out) {
  if constexpr (!field.isRequired && (std::is_scalar_v<T> || std::same_as<T, std::string>)) {
    if (value == T()) return;  // -0 too, but not NaN
  }
  Kind<T>::Write(field.number, value, out);
}

template <Record T> void WriteRecord(const T& record, wire::Writer& out) {
  WorkOnEachField<T>([&](auto field) { WriteField(field, record.*field.member, out); });
  if constexpr (Message<T>) {
    if (record.extensionObject) out.Raw(*record.extensionObject);
  }
}

template <Record T, auto Member> [[gnu::noinline]] void ReadKnownField(T& record, wire::Reader& in) {
  Kind<std::remove_reference_t<decltype(record.*Member)>>::Read(record.*Member, in);
}

template <Record T> void ReadUnknownField([[maybe_unused]] T& record, wire::Reader& in) {
  if constexpr (Message<T>) {
    const std::string_view unknown = in.Raw();
    *record.GetExtensionObject(true) += unknown;
  } else {
    in.Skip();
  }
}

// The readers by field number. A walk over the fields would compile to a chain of comparisons.
template <Record T> consteval auto MakeFieldReaders() {
  std::array<void (*)(T&, wire::Reader&), HighestNumberOf<T> + 1> readers;
  readers.fill(ReadUnknownField<T>);
  ForEachField<T>([&](auto field) { readers[field.number] = ReadKnownField<T, field.member>; });
  return readers;
}

template <Record T> void ReadField(T& record, int number, wire::Reader& in) {
  static constexpr auto Readers = MakeFieldReaders<T>();
  Readers[number <= HighestNumberOf<T> ? number : 0](record, in);
}

// A short cut for what is read in every frame: servers write by rising number, so the next header can be
// foreseen. It leaves all that comes otherwise. Among so many records the compiler would inline too little.
template <Record T> [[gnu::flatten]] void ReadForeseenFields(T& record, wire::Reader& in) {
  WorkOnEachField<T>([&](auto field) {
    using Value = std::remove_reference_t<decltype(record.*field.member)>;
    if constexpr (std::integral<Value>) {
      if (in.NextIs(field.number, wire::Type::Varint)) Kind<Value>::Read(record.*field.member, in);
    } else {
      while (in.NextIs(field.number, wire::Type::Bytes)) ReadKnownField<T, field.member>(record, in);
    }
  });
}

template <Record T> void ReadRecord(T& record, wire::Reader& in) {
  if constexpr (Message<T>) ReadForeseenFields(record, in);
  ReadFields<T>(in, [&](int number) { ReadField(record, number, in); });
}

// --- Events ---

template <Event T> void WritePart(const T& event, wire::Writer& out) {
  const bool isSubtype = SubtypesOf<T>::VisitClassOf(
      event, [&](int tag, const auto& subtype) { out.Message(tag, [&] { WritePart(subtype, out); }); });
  if (!isSubtype && typeid(event) != typeid(T))
    throw Error("unexpected subtype of {}: {}", NameOf<T>(), platform::ClassName(typeid(event)));
  WriteRecord(event, out);
}

// For a tag that comes after other fields. What was read so far reaches the new event through the wire, so a
// zero or a false is lost on the way.
template <Event T> void Become(EventPtr& event) {
  if (event->As<T>()) return;
  if (typeid(*event) != typeid(typename T::Parent))
    throw wire::Error("an {} cannot become an {}", platform::ClassName(typeid(*event)), NameOf<T>());

  wire::Writer out;
  WritePart(*event, out);
  wire::Reader in(out.GetBytes());
  event = std::make_shared<T>();
  ReadPart<ACTEventBase>(event, in);
}

template <Event T> void ReadPart(EventPtr& event, wire::Reader& in) {
  // The event is made as late as can be: a tag that comes first makes the event of its own class.
  const auto made = [&]() -> T& { return static_cast<T&>(*(event ? event : event = std::make_shared<T>())); };
  ReadFields<T>(in, [&](int number) {
    const bool isTag = SubtypesOf<T>::Any([&]<class Row>(Row) {
      if (Row::tag != number) return false;
      if (event) Become<typename Row::Type>(event);
      ReadMessage(in, [&] { ReadPart<typename Row::Type>(event, in); });
      return true;
    });
    if (!isTag) ReadField(made(), number, in);
  });
  made();
}
}  // namespace proto
