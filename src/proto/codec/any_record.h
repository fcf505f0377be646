#pragma once

#include <memory>
#include <type_traits>
#include <typeinfo>

struct ACTEventBase;

namespace proto {
// A value of a type that is known only at run time: a record, a member of an enumeration, an entry or a map.
// Copies share it. The default is none.
class AnyRecord {
 public:
  AnyRecord() = default;
  template <class T> AnyRecord(std::shared_ptr<T> value) {
    if (!value) return;
    type = &typeid(*value);
    if constexpr (std::is_polymorphic_v<T>) {
      event = std::move(value);
    } else {
      plain = std::move(value);
    }
  }
  template <class T> static AnyRecord Of(T value) { return std::make_shared<T>(std::move(value)); }

  explicit operator bool() const { return type != nullptr; }
  // The type of the record; that of `void` without one.
  const std::type_info& GetType() const { return type ? *type : typeid(void); }
  // Null unless it is a `T`, or an event of a class derived from it.
  template <class T> std::shared_ptr<T> As() const {
    if constexpr (std::is_polymorphic_v<T>) {
      return std::dynamic_pointer_cast<T>(event);
    } else {
      return GetType() == typeid(T) ? std::static_pointer_cast<T>(plain) : nullptr;
    }
  }

 private:
  const std::type_info* type = nullptr;
  std::shared_ptr<void> plain;
  std::shared_ptr<ACTEventBase> event;
};
}  // namespace proto
