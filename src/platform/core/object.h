#pragma once

#include <cassert>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

#include "platform/core/error.h"
#include "platform/core/main_thread.h"

namespace platform {
// Names one object for all time, without owning it. The default names none.
struct Handle {
  uint32_t index = 0;
  uint32_t generation = 0;
  bool operator==(const Handle&) const = default;
};

// The base of everything that a callback, a script or another object may outlive. Main thread only.
class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  Handle GetHandle() const { return handle; }
  // False from the moment it is destroyed or retired, although its memory may still be there.
  bool IsAlive() const { return Find(handle) == this; }

  // Null once the object is gone.
  static Object* Find(Handle handle) {
    assert(IsMainThread());
    if (handle.index >= slots.size()) return nullptr;
    const Slot& slot = slots[handle.index];
    return slot.generation == handle.generation ? slot.object : nullptr;
  }
  // How many objects have been made and not freed.
  static size_t Count() { return slots.size() - freeSlots.size(); }

 protected:
  void SetAlive(bool alive) { slots[handle.index].object = alive ? this : nullptr; }

 private:
  friend void Retire(std::unique_ptr<Object> object);

  struct Slot {
    Object* object = nullptr;
    uint32_t generation = 1;
  };
  // No singleton: a handle from before a tear-down must not name an object made after it.
  static constinit std::vector<Slot> slots;
  static constinit std::vector<uint32_t> freeSlots;

  Handle handle;
};

// The object is gone at once for everybody else. Its memory waits for the end of the frame, so that it may
// retire itself from inside one of its own calls.
void Retire(std::unique_ptr<Object> object);
// The frame calls this, when no call of a retired object can be under way.
void FreeRetired();

class NullRef : public Error {
 public:
  NullRef() : Error("null reference") {}
  [[noreturn]] static void Raise();
};

// A pointer that does not own its object and reads as null once the object is gone. Following a null one
// raises `NullRef`. All dead references equal each other, so as a key use `Id`.
template <class T> class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T& object) : handle(object.GetHandle()) {}
  Ref(T* object) : handle(object ? object->GetHandle() : Handle()) {}
  template <std::derived_from<T> Derived> Ref(const Ref<Derived>& other) : handle(other.GetHandle()) {}

  T* Get() const { return static_cast<T*>(Object::Find(handle)); }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* object = Get();
    if (!object) NullRef::Raise();
    return *object;
  }
  // Null if the object is of another class.
  template <class Derived> Ref<Derived> As() const { return dynamic_cast<Derived*>(Get()); }

  explicit operator bool() const { return Object::Find(handle) != nullptr; }
  // Whether there was an object, which is gone by now.
  bool HasLost() const { return Id() != 0 && !*this; }
  bool operator==(const Ref& other) const { return Object::Find(handle) == Object::Find(other.handle); }

  Handle GetHandle() const { return handle; }
  // An id that is the same before and after the object's end, and never that of another object.
  uint64_t Id() const { return uint64_t{handle.generation} << 32 | handle.index; }

 private:
  Handle handle;
};
}  // namespace platform
