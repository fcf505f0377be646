/*
 * Gives each object a slot in a shared table and raises the slot's generation when the object is
 * destroyed, so that old handles stop matching. Retire empties the slot at once but keeps the
 * object in a list, until FreeRetired destroys it and its slot can be used again.
 */
#include "platform/core/object.h"

#include <utility>

#include "platform/core/singleton.h"

namespace platform {
namespace {
struct Retired {
  std::vector<std::unique_ptr<Object>> objects;
};
}  // namespace

constinit std::vector<Object::Slot> Object::slots;
constinit std::vector<uint32_t> Object::freeSlots;

Object::Object() {
  assert(IsMainThread());
  if (freeSlots.empty()) {
    freeSlots.push_back(static_cast<uint32_t>(slots.size()));
    slots.emplace_back();
  }
  handle = {freeSlots.back(), slots[freeSlots.back()].generation};
  freeSlots.pop_back();
  SetAlive(true);
}

Object::~Object() {
  assert(IsMainThread());
  // After an object with index 3 and generation 7, the slot has generation 8, so the handle {3, 7}
  // finds null even when the slot is taken again.
  const uint32_t next = handle.generation + 1;
  slots[handle.index] = {nullptr, next == 0 ? 1 : next};  // 0 is the generation of null handles
  freeSlots.push_back(handle.index);
}

void Retire(std::unique_ptr<Object> object) {
  if (!object) return;
  object->SetAlive(false);
  Singleton<Retired>().objects.push_back(std::move(object));
}

void FreeRetired() {
  auto& objects = Singleton<Retired>().objects;
  // The size is read anew and the access goes by index, since a push may move the storage.
  for (size_t i = 0; i < objects.size(); ++i) objects[i].reset();  // a destructor may retire more
  objects.clear();
}

void NullRef::Raise() { throw NullRef(); }
}  // namespace platform
