#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/core/event.h"
#include "platform/scene/component.h"
#include "platform/script/bound_members.h"
#include "platform/types/live_list.h"
#include "platform/types/type_registry.h"

// A class has one registration, which serves scripts, descriptions, copies and messages. It lies in a source
// file, since these templates are heavy, and reads like a table:
//
//   types.Add<Door, Component>("Door")
//       .Saved("speed", &Door::speed)
//       .Property("isOpen", &Door::IsOpen)
//       .Method("Open", &Door::Open, 90.0f)
//       .Handler("OnKnock", &Door::OnKnock)
//       .Event("Opened", &Door::opened);
//
// Wherever a method may stand, so may a function or a lambda that takes the object first. One that does not
// take it is class-wide.
namespace platform {
template <class T, class Find> class PartRows;

template <class T> class Rows {
 public:
  explicit Rows(Type& type) : type(type) {}

  // For a class that scripts know under another name than descriptions do.
  Rows& ScriptName(std::string_view name) {
    type.scriptName = name;
    return *this;
  }

  // For a record whose defaults would only hide a mistake.
  Rows& NeedsAllFields() {
    type.needsAllFields = true;
    return *this;
  }

  // Scripts may make one with `Class.New(arguments)`, and own it.
  template <class... Args> Rows& Constructor() {
    static_assert(!std::derived_from<T, Component>, "a component is added to an object");
    if constexpr (std::derived_from<T, Object>) {
      return Method("New", [](Args... arguments) { return std::make_shared<T>(std::move(arguments)...); });
    } else {
      return Method("New", [](Args... arguments) { return T{std::move(arguments)...}; });
    }
  }

  // Without a setter the property can only be read; with `nullptr` for the getter, only written.
  template <class Getter, class Setter = std::nullptr_t>
  Rows& Property(std::string_view name, Getter get, Setter set = nullptr) {
    type.Add(name, std::make_unique<detail::BoundProperty<T, Getter, Setter>>(get, set));
    return *this;
  }

  // An object, a view or a constant can only be read, a delegate only written.
  template <class Member, class Owner> Rows& Field(std::string_view name, Member Owner::*field) {
    const auto place = [field](auto& owner) -> auto& { return owner.*field; };
    return AddField<Member, T>(name, place);
  }
  // A switch of the whole class, which lies in the object that `find` gives.
  //   .Field("isOpen", &Shop::isOpen, Shop::Instance)
  template <class Member, class Owner, class Find>
  Rows& Field(std::string_view name, Member Owner::*field, Find find) {
    const auto place = [=]() -> auto& { return std::invoke(field, find()); };
    return AddField<Member>(name, place);
  }

  // A field, or a getter and a setter, that descriptions set and copies take along.
  template <class Member, class Owner> Rows& Saved(std::string_view name, Member Owner::*field) {
    return Field(name, field).SaveLast();
  }
  template <class Getter, class Setter> Rows& Saved(std::string_view name, Getter get, Setter set) {
    return Property(name, get, set).SaveLast();
  }

  // A property that is true once the object is destroyed, when scripts can read no other.
  Rows& EndFlag(std::string_view name) {
    Property(name, [](const T&) { return false; });
    type.properties.back()->tellsOfEnd = true;
    return *this;
  }

  // `defaults` are those of the last parameters. Rows of one name are overloads; of those that fit equally
  // well the first is called. The methods "GetItem" and "SetItem" also serve `object[number]`.
  template <class Callable, class... Defaults>
  Rows& Method(std::string_view name, Callable callable, Defaults... defaults) {
    return AddOverload<false>(name, callable, defaults...);
  }
  // A method that messages may call, too.
  template <class Callable, class... Defaults>
  Rows& Handler(std::string_view name, Callable callable, Defaults... defaults) {
    return AddOverload<true>(name, callable, defaults...);
  }

  // Methods that are those of a part. `find` is the member that holds it, or a function that gives it. If
  // that gives a null pointer, nothing happens, and the result is 0, false or nil.
  //   rows.Part(&Door::lock).Method("Turn", &Lock::Turn)
  template <class Find> PartRows<T, Find> Part(Find find) { return PartRows<T, Find>(*this, find); }

  // The methods "Add" + name and "Remove" + name.
  template <class Owner, class... Args>
  Rows& Event(std::string_view name, platform::Event<Args...> Owner::*event) {
    using Listener = Delegate<void(Args...)>;
    Method(fmt::format("Add{}", name),
           [event](T& owner, Listener listener) { (owner.*event).Add(listener); });
    return Method(fmt::format("Remove{}", name),
                  [event](T& owner, Listener listener) { (owner.*event).Remove(listener); });
  }

  template <class Given> Rows& Constant(std::string_view name, const Given& constant) {
    type.constants.Set(name, ToValue(constant));
    return *this;
  }

 private:
  // `place` finds the member. It takes the object, or nothing if the member is class-wide.
  template <class Member, class... Owner, class Place> Rows& AddField(std::string_view name, Place place) {
    const auto get = [place](const Owner&... owner) -> const Member& { return place(owner...); };
    if constexpr (std::is_const_v<Member> || std::derived_from<Member, Object> ||
                  std::same_as<Member, std::string_view>) {
      return Property(name, get);
    } else {
      const auto set = [place](Owner&... owner, Member value) { place(owner...) = std::move(value); };
      if constexpr (Conversion<Member>::shape.kind == Shape::Kind::ScriptFunction &&
                    !std::same_as<Member, LuaFunctionRef>) {
        return Property(name, nullptr, set);
      } else {
        return Property(name, get, set);
      }
    }
  }

  template <bool IsHandler, class Callable, class... Defaults>
  Rows& AddOverload(std::string_view name, Callable callable, Defaults... defaults) {
    using Bound = detail::BoundOverload<T, Callable, IsHandler, std::tuple<Defaults...>>;
    type.Add(name, std::make_unique<Bound>(callable, defaults...));
    return *this;
  }

  Rows& SaveLast() {
    platform::Property& last = *type.properties.back();
    if (!last.isReadable || !last.isWritable || last.isClassWide)
      throw Error("{} cannot be saved", last.name);
    last.isSaved = true;
    return *this;
  }

  Type& type;
};

template <class T, class Find> class PartRows {
 public:
  PartRows(Rows<T>& rows, Find find) : rows(rows), find(find) {}

  template <class Callable, class... Defaults>
  PartRows& Method(std::string_view name, Callable callable, Defaults... defaults) {
    using Parameters = typename detail::Signature<Held, Callable>::Parameters;
    rows.Method(name, HandOn(callable, Parameters()), defaults...);
    return *this;
  }

 private:
  template <class Found> static auto* Locate(Found&& found) {
    if constexpr (std::is_pointer_v<std::remove_reference_t<Found>>) {
      return found;
    } else {
      return &found;
    }
  }
  using Held = std::remove_pointer_t<decltype(Locate(std::declval<std::invoke_result_t<Find, T&>>()))>;

  template <class Callable, class Part, class... P>
  auto HandOn(Callable callable, detail::TypeList<Part, P...>) const {
    using Result = typename detail::Signature<Held, Callable>::Result;
    return [find = find, callable](T& owner, P... arguments) -> Result {
      Held* const part = Locate(std::invoke(find, owner));
      if (!part) return Result();
      return std::invoke(callable, *part, std::forward<P>(arguments)...);
    };
  }

  Rows<T>& rows;
  Find find;
};

template <class T, class Base> Rows<T> TypeRegistry::Add(std::string_view name) {
  if constexpr (std::derived_from<T, Object>) {
    static_assert(std::same_as<T, Object> || std::derived_from<T, Base>, "name the nearest registered base");
    const Type* base = std::is_void_v<Base> ? nullptr : &Get(typeid(Base));
    Type& type = Insert(name, typeid(T), Type::Kind::Class);
    type.base = base;
    type.isOfClass = IsOfClass<T>;
    if constexpr (std::default_initializable<T> && std::derived_from<T, Component>) {
      type.componentClass = &Component::ClassOf<T>();
    } else if constexpr (std::default_initializable<T>) {
      type.make = []() -> std::unique_ptr<Object> { return std::make_unique<T>(); };
    }
    return Rows<T>(type);
  } else {
    static_assert(std::is_void_v<Base>, "a record lists the fields of its bases itself");
    return Rows<T>(Insert(name, typeid(T), Type::Kind::Record));
  }
}

template <class T> Rows<T> TypeRegistry::Extend() { return Rows<T>(Edit(typeid(T))); }

template <class T, class Base> Rows<T> TypeRegistry::Replace(std::string_view name) {
  byName.erase(std::string(name));
  return Add<T, Base>(name);
}

template <class E>
void TypeRegistry::AddEnum(std::string_view name,
                           std::initializer_list<std::pair<std::string_view, E>> members) {
  Type& type = Insert(name, typeid(E), Type::Kind::Enum);
  for (const auto& [member, value] : members) type.constants.Set(member, ToValue(value));
}

template <class T> void TypeRegistry::AddLiveList(std::string_view name) {
  using Live = LiveList<T>;
  const auto indexOf = [](const Live& list, const T& item) {
    const auto found = std::ranges::find(list.items, item);
    return found == list.items.end() ? -1 : static_cast<int32_t>(found - list.items.begin());
  };
  Add<Live, Object>(name)
      .template Constructor<>()
      .Property("Count", [](const Live& list) { return static_cast<int32_t>(list.items.size()); })
      .Method("GetItem", [](Live& list, int32_t index) -> T { return *list.At(index); })
      .Method("SetItem", [](Live& list, int32_t index, T item) { *list.At(index) = std::move(item); })
      .Method("IndexOf", indexOf)
      .Method("Add", [](Live& list, T item) { list.items.push_back(std::move(item)); })
      .Method("RemoveAt", [](Live& list, int32_t index) { list.items.erase(list.At(index)); })
      .Method("Clear", [](Live& list) { list.items.clear(); })
      .Method("ToTable", [](const Live& list) { return list.items; });
}
}  // namespace platform
