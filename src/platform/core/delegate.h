#pragma once

#include <memory>
#include <source_location>
#include <string>
#include <utility>

#include "platform/core/object.h"

namespace platform {
namespace detail {
// What a delegate calls.
struct Callee {
  std::source_location origin;  // none for a script's function
  const void* identity;

  std::string Name() const;
};

template <class Function> struct Closure : Callee {
  Closure(Function function, const void* identity, std::source_location origin)
      : Callee{origin, identity ? identity : this}, function(std::move(function)) {}
  Function function;
};

template <auto Named> constexpr std::source_location OriginOf() { return std::source_location::current(); }

// One `Callee` for each method or function. The addresses of functions would not do: the linker may merge
// equal ones.
template <auto Named> constinit Callee calleeOf{OriginOf<Named>(), &calleeOf<Named>};
}  // namespace detail

template <class Signature> class Delegate;

// A callback with identity: two are equal when they call the same method of the same object. It does not
// keep its target alive. Once the target is gone it reads as null, and calling it gives the default result.
// Any thread may make and copy one; only the main thread may call one that has a target.
template <class Result, class... Args> class Delegate<Result(Args...)> {
 public:
  Delegate() = default;
  Delegate(std::nullptr_t) {}
  Delegate(const Delegate&) = default;
  Delegate(Delegate&& other) noexcept
      : target(std::exchange(other.target, {})),
        call(std::exchange(other.call, nullptr)),
        callee(std::move(other.callee)) {}
  Delegate& operator=(Delegate other) noexcept {
    target = other.target;
    call = other.call;
    callee.swap(other.callee);
    return *this;
  }

  // `Of<&Bar::OnHp>(this)`. It allocates nothing.
  template <auto Method, class T> static Delegate Of(T* target) { return Of<Method>(Ref<T>(target)); }
  template <auto Method, class T> static Delegate Of(const Ref<T>& target) {
    const auto call = [](const Delegate&, Object* object, Args... args) -> Result {
      return (static_cast<T*>(object)->*Method)(std::forward<Args>(args)...);
    };
    return target.GetHandle() == Handle() ? Delegate() : Delegate(target.GetHandle(), call, Named<Method>());
  }

  // A free function needs no target.
  template <auto Function> static Delegate Of() {
    const auto call = [](const Delegate&, Object*, Args... args) -> Result {
      return Function(std::forward<Args>(args)...);
    };
    return Delegate(Handle(), call, Named<Function>());
  }

  // A lambda that may run only while `owner` lives. It equals its copies, and others of the same `identity`.
  template <class Function>
  static Delegate Of(Ref<const Object> owner, Function function, const void* identity = nullptr,
                     std::source_location origin = std::source_location::current()) {
    if (owner.GetHandle() == Handle()) return {};
    return OfClosure(owner.GetHandle(), std::move(function), identity, origin);
  }

  // A lambda that may run at any time, because it owns all that it captures.
  template <class Function>
  static Delegate Unowned(Function function, std::source_location origin = std::source_location::current()) {
    return OfClosure(Handle(), std::move(function), nullptr, origin);
  }

  Result operator()(Args... args) const {
    Object* object = HasTarget() ? Object::Find(target) : nullptr;
    if (HasTarget() ? !object : !call) return Result();
    return call(*this, object, std::forward<Args>(args)...);
  }

  explicit operator bool() const { return HasTarget() ? Object::Find(target) != nullptr : call != nullptr; }
  bool operator==(const Delegate& other) const {
    return target == other.target && Identity() == other.Identity();
  }

  bool HasTarget() const { return target.generation != 0; }
  // For log lines: "Bar::OnHp", or "lambda in Bar::Show".
  std::string Name() const { return callee ? callee->Name() : "nothing"; }

 private:
  using Call = Result (*)(const Delegate&, Object*, Args...);
  using SharedCallee = std::shared_ptr<detail::Callee>;

  Delegate(Handle target, Call call, SharedCallee callee)
      : target(target), call(call), callee(std::move(callee)) {}

  template <auto Function> static SharedCallee Named() {
    return SharedCallee(SharedCallee(), &detail::calleeOf<Function>);  // points at it and owns nothing
  }

  template <class Function>
  static Delegate OfClosure(Handle owner, Function function, const void* identity,
                            std::source_location origin) {
    using Closure = detail::Closure<Function>;
    const auto call = [](const Delegate& self, Object*, Args... args) -> Result {
      const SharedCallee held = self.callee;  // the lambda may drop its own delegate
      return static_cast<Closure&>(*held).function(std::forward<Args>(args)...);
    };
    return Delegate(owner, call, std::make_shared<Closure>(std::move(function), identity, origin));
  }

  const void* Identity() const { return callee ? callee->identity : nullptr; }

  Handle target;
  Call call = nullptr;
  SharedCallee callee;
};

template <class... Args> using Action = Delegate<void(Args...)>;
}  // namespace platform
