#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "platform/data/wire.h"
#include "proto/codec/any_record.h"
#include "proto/codec/error.h"

// Writes and reads the types of known_types.h, and bare maps of their entries: messages with a field 1 for
// each entry. Every failure is a `proto::Error`; what was written or read until then stays, and a sub-record
// at fault half made. Any thread may call it.
class DataSerializer final {
 public:
  static constexpr int NoKey = -1;

  template <class T> static void Write(const T& value, platform::wire::Writer& out) {
    static_assert(!IsHolder<T>, "write the record, not the pointer or optional that holds it");
    WriteAny(Borrow(const_cast<T&>(value)), out);
  }
  template <class T> static std::string Write(const T& value) {
    platform::wire::Writer out;
    Write(value, out);
    return std::string(out.GetBytes());
  }

  // Gives a `T`; of an event a `std::shared_ptr<T>`, since the bytes may tell of a class derived from it.
  template <class T> static auto Read(std::string_view bytes) {
    if constexpr (std::is_polymorphic_v<T>) {
      return ReadAny(bytes, typeid(T)).As<T>();
    } else {
      T value{};
      ReadInto(bytes, value);
      return value;
    }
  }
  // Numbers and texts are replaced, lists, maps and bytes grow, and sub-records are read into.
  template <class T>
  requires(!std::is_polymorphic_v<T>) static void ReadInto(std::string_view bytes, T& value) {
    ReadAny(bytes, typeid(T), Borrow(value));
  }

  // Write and read a type that is known only at run time. The result is the given value, unless there is none
  // or the bytes make an event of a class further down of it.
  static void WriteAny(const proto::AnyRecord& value, platform::wire::Writer& out);
  static proto::AnyRecord ReadAny(std::string_view bytes, const std::type_info& type,
                                  proto::AnyRecord given = {});

  // An event that travels inside an `ACTEventBase` has the key of that.
  static int GetKeyImpl(const std::type_info& type);
  // Write and read by key. The keys of such events stand for the part that the class declares. Both do
  // nothing for a key of no type. For an enumeration the caller has read the header of the field.
  static void Serialize(int key, const proto::AnyRecord& value, platform::wire::Writer& out);
  static proto::AnyRecord Deserialize(int key, proto::AnyRecord given, platform::wire::Reader& in);

 private:
  template <class T> static constexpr bool IsHolder = requires(T holder) { *holder; };

  // Owns nothing, and so allocates nothing.
  template <class T> static proto::AnyRecord Borrow(T& value) {
    return std::shared_ptr<T>(std::shared_ptr<T>(), &value);
  }
};
