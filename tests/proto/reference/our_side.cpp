/*
 * Turns each type known to our codec into the neutral texts that are compared with those of the
 * protobuf library. OurTypes hands the type list to ListTypes, and AddType writes for each type a
 * description of its declaration and keeps a pointer to ListAny, which later lists the values of
 * one object of that type. Both paths choose their branch at compile time by the concepts Map,
 * List and Holder. The listing recurses between ListFields and ListValues, and all lines go into
 * the one string that ListMessage owns.
 */
#include "proto/reference/our_side.h"

#include "platform/types/type.h"
#include "proto/codec/data_serializer.h"
#include "proto/codec/fields.h"
#include "proto/codec/known_types.h"
#include "proto/reference/neutral.h"

namespace test {
namespace {
using proto::Event, proto::IsA, proto::MapEntry, proto::NullableBytes, proto::NullableText, proto::Record;
using ClassReference = const platform::Type*;

template <class T>
concept Map = IsA<T, platform::OrderedMap>;
// A Map counts as a List too, so code that treats them differently has to ask for Map first.
template <class T>
concept List = IsA<T, std::vector> || Map<T>;
// NullableBytes is kept out so that it is shown as a plain value: a null one then gives the line
// "absent", where an empty holder gives no line.
template <class T>
concept Holder = (IsA<T, std::optional> || IsA<T, std::shared_ptr>)&&!std::same_as<T, NullableBytes>;
// The dereference stands inside decltype and is not evaluated, so the empty T() does no harm.
template <class T> using Held = std::remove_reference_t<decltype(*T())>;

// --- Names ---

template <class T> constexpr std::string_view PlainName;
// A type without a specialization here has an empty name, and FieldType then falls back to its
// class name.
template <> constexpr std::string_view PlainName<bool> = "bool";
template <> constexpr std::string_view PlainName<char16_t> = "uint16";
template <> constexpr std::string_view PlainName<uint16_t> = "uint16";
template <> constexpr std::string_view PlainName<int32_t> = "int32";
template <> constexpr std::string_view PlainName<uint32_t> = "uint32";
template <> constexpr std::string_view PlainName<int64_t> = "int64";
template <> constexpr std::string_view PlainName<uint64_t> = "uint64";
template <> constexpr std::string_view PlainName<float> = "float";
template <> constexpr std::string_view PlainName<std::string> = "string";
template <> constexpr std::string_view PlainName<NullableText> = "string";
template <> constexpr std::string_view PlainName<NullableBytes> = "bytes";
template <> constexpr std::string_view PlainName<ClassReference> = "class";

template <class T> std::string ClassName() { return platform::ClassName(typeid(T)); }

// The schema names entries and maps after their values.
template <class Value> std::string ValueName() {
  // A map to shared records is named after the record's class. Other values count as texts: a
  // vector gives "Texts", a single one "Text".
  if constexpr (Holder<Value>) {
    return ClassName<Held<Value>>();
  } else {
    return List<Value> ? "Texts" : "Text";
  }
}

// Holders leave no trace in the type: a vector of optional int32_t reads "list of int32". Whether
// a field can be absent shows only in its start value.
template <class T> std::string FieldType() {
  if constexpr (Map<T>) {
    return "list of " + ValueName<typename T::mapped_type>() + "Entry";
  } else if constexpr (List<T>) {
    return "list of " + FieldType<typename T::value_type>();
  } else if constexpr (Holder<T>) {
    return FieldType<Held<T>>();
  } else if constexpr (proto::HasTag<T>) {
    // A class with a tag is written inside another type's message, so both names are given.
    return ClassName<T>() + " in " + ClassName<proto::TravelsAs<T>>();
  } else {
    return PlainName<T>.empty() ? ClassName<T>() : std::string(PlainName<T>);
  }
}

// For a map with std::string values this gives "TextMap", and "TextEntry" for its entry, the same
// name that FieldType puts after "list of".
template <class T> std::string MessageName() {
  if constexpr (IsA<T, MapEntry>) {
    return ValueName<decltype(T::value)>() + "Entry";
  } else if constexpr (Map<T>) {
    return ValueName<typename T::mapped_type>() + "Map";
  } else {
    return ClassName<T>() + (std::is_enum_v<T> ? "Alone" : "");
  }
}

// --- Values ---

template <class T>
requires std::is_arithmetic_v<T> std::string Show(T number) { return fmt::format("{}", +number); }
template <class T>
requires std::is_enum_v<T> std::string Show(T member) { return Show(static_cast<int32_t>(member)); }
std::string Show(const std::string& text) { return Quoted(text); }
// The word for a null text has no quotes, so it differs from an empty text and from a text that
// reads "absent".
std::string Show(const NullableText& text) { return text.HasValue() ? Quoted(text) : Description::Absent; }
std::string Show(const NullableBytes& bytes) { return bytes ? Quoted(*bytes) : Description::Absent; }
std::string Show(ClassReference type) { return type ? Quoted(type->name) : Description::Absent; }

// Declared ahead because ListFields and ListValues call each other.
template <class T> void ListValues(const T& value, const Place& place);

template <Record T> void ListFields(const T& record, const Place& place) {
  // The record itself gets a line, so one without any listed field still differs from a missing
  // one.
  place.Holds(Description::Present);
  proto::ForEachField<T>([&](auto field) { ListValues(record.*field.member, place.Field(field.name)); });
  if constexpr (Event<T>) {
    // The subtype's fields go below a place named after its class, and a subtype that is an event
    // itself nests one level deeper.
    proto::SubtypesOf<T>::VisitClassOf(record, [&]<class Subtype>(int, const Subtype& subtype) {
      ListFields(subtype, place.Field(ClassName<Subtype>()));
    });
  }
}

template <class T> void ListValues(const T& value, const Place& place) {
  if constexpr (Record<T>) {
    // The listing starts at the type that T travels as, and the visit of subtypes then leads down
    // to T's own fields.
    ListFields<proto::TravelsAs<T>>(value, place);
  } else if constexpr (Holder<T>) {
    // An empty holder writes nothing. In a list its index is skipped, so [0] may be followed by
    // [2].
    if (value) ListValues(*value, place);
  } else if constexpr (Map<T>) {
    size_t index = 0;
    // Each pair is wrapped as an entry record, so an element has a "present" line and then its
    // fields, as in the schema.
    for (const auto& [key, mapped] : value) ListFields(MapEntry<T>{key, mapped}, place.Element(index++));
  } else if constexpr (List<T>) {
    for (size_t index = 0; index < value.size(); ++index) ListValues(value[index], place.Element(index));
  } else {
    // The unary plus in Show makes int of bool and char16_t, so true reads 1 and a character its
    // number.
    place.Holds(Show(value));
  }
}

// An enumeration or a map on its own travels as the only field of a message.
template <class T> constexpr std::string_view OnlyField = Map<T> ? "entries" : "value";

template <class T> std::string ListMessage(const T& value) {
  std::string lines;
  const Place top(lines);
  if constexpr (Record<T>) {
    ListFields(value, top);
  } else {
    // The wrapping message is listed as if it were a record: an enumeration of value 3 gives " =
    // present" and ".value = 3".
    top.Holds(Description::Present);
    ListValues(value, top.Field(OnlyField<T>));
  }
  return lines;
}

template <class T> std::string ListAny(const proto::AnyRecord& any) {
  const std::shared_ptr<T> value = any.As<T>();
  return value ? ListMessage(*value) : "no " + MessageName<T>();
}

// --- Descriptions ---

template <class T> std::string ShowStart(const T& value) {
  if constexpr (List<T>) {
    return value.begin() == value.end() ? Description::Empty : "filled";
  } else if constexpr (Holder<T>) {
    return value ? ShowStart(*value) : Description::Absent;
  } else if constexpr (Record<T>) {
    // Compares the texts of two records, so "changed" means that the enclosing type starts this
    // field with something else than a plain T{}.
    return ListMessage(value) == ListMessage(T{}) ? Description::Present : "changed";
  } else {
    return Show(value);
  }
}

template <class T>
void DescribeField(int number, std::string_view name, bool isRequired, const T& start, Description& out) {
  out.AddField({number, name, isRequired, FieldType<T>(), ShowStart(start)});
}

template <Record T> void Describe(Description& out) {
  // The start values are read from this default object, not from the declaration.
  const T fresh{};
  if constexpr (Event<T> && !std::same_as<T, ACTEventBase>)
    out.AddEventKind(static_cast<int32_t>(fresh.EventFXType));
  if constexpr (proto::Message<T>) out.AddKeepsUnknownFields();
  proto::ForEachField<T>([&](auto field) {
    DescribeField(field.number, field.name, field.isRequired, fresh.*field.member, out);
  });
  // The lambda returns false for each row, so Any serves as a loop over all of them.
  proto::SubtypesOf<T>::Any([&]<class Row>(Row) {
    out.AddSubtype(Row::tag, ClassName<typename Row::Type>());
    return false;
  });
}

// For string values the line is "1: list of TextEntry entries, at first empty".
template <Map T> void Describe(Description& out) { DescribeField(1, OnlyField<T>, false, T(), out); }

template <class T>
requires std::is_enum_v<T>
void Describe(Description& out) {
  for (const auto& [name, value] : proto::MembersOf<T>) out.AddMember(name, value);
}

template <class T> void AddType(std::vector<OurType>& types, int key) {
  Description description;
  if (key != DataSerializer::NoKey) description.AddKey(key);
  Describe<T>(description);
  types.push_back({MessageName<T>(), &typeid(T), key, proto::HasTag<T>, description.GetText(), ListAny<T>});
  // The schema's map messages have no key, so each is added right behind its entry. The recursion
  // ends there, as a map is no MapEntry.
  if constexpr (IsA<T, MapEntry>) AddType<typename T::Map>(types, DataSerializer::NoKey);
}

// The fold over the comma runs from left to right and so keeps the order of the type list.
template <class... Types> std::vector<OurType> ListTypes(proto::TypeList<Types...>) {
  std::vector<OurType> types;
  (AddType<Types>(types, proto::KeyOf<Types>), ...);
  return types;
}
}  // namespace

std::vector<OurType> OurTypes() { return ListTypes(proto::KnownTypes()); }
}  // namespace test
