#pragma once

#include <span>
#include <type_traits>

#include "lua/api/script_callback.h"
#include "platform/core/instance_of.h"
#include "platform/types/type_registry.h"

namespace lua_api {
// The table "LuaFacade" by which scripts reach the client. Nothing outside this folder includes this header:
// each file of the folder adds the rows of one subject, and keeps what state they need. A new subject is a
// line in subjects.def.
struct LuaFacade {};
using FacadeRows = platform::Rows<LuaFacade>;
using Subject = void (*)(FacadeRows& rows);

// Raises if two subjects claim one name.
void AddLuaFacade(platform::TypeRegistry& types, std::span<const Subject> subjects);
void AddLuaFacade(platform::TypeRegistry& types);

namespace detail {
template <class P>
concept IsAction = requires(P action) {
  []<class... Args>(platform::Action<Args...>) {}(action);
};

// What a script gives where a service takes a `P`.
template <class P> using Given = std::conditional_t<IsAction<P>, const ScriptCallback&, P>;

template <class Method> struct Forwarding;
template <class Service, class R, class... P> struct Forwarding<R (Service::*)(P...)> {
  template <auto Method> static R Call(Given<P>... arguments) {
    return (platform::InstanceOf<Service>().*Method)(arguments...);
  }
};
template <class Service, class R, class... P>
struct Forwarding<R (Service::*)(P...) const> : Forwarding<R (Service::*)(P...)> {};
}  // namespace detail

// A row that only forwards to a service's one object. Where that takes an action, the script gives a
// function.
//   rows.Method("SetLoadAsync", ToService<&ObjectPool::SetIsAsync>)
template <auto Method>
constexpr auto ToService = &detail::Forwarding<decltype(Method)>::template Call<Method>;
}  // namespace lua_api
