/*
 * Gives the platform's types, their members and enum values the names by which a registry knows
 * them. `RegisterTypes` runs it all: `Object` first, then the groups of this file, then the
 * registrars of the other modules, each adding to the same registry. A type that has a base names
 * it as the second template argument, and in the rows here the base comes before the types built
 * on it.
 */
#include "platform/register_types.h"

#include "platform/animation/register_types.h"
#include "platform/controls/register_types.h"
#include "platform/core/application.h"
#include "platform/core/clock.h"
#include "platform/data/lua_table.h"
#include "platform/input/keyboard.h"
#include "platform/math/box.h"
#include "platform/math/color.h"
#include "platform/math/curve.h"
#include "platform/math/ray.h"
#include "platform/math/rect.h"
#include "platform/media/register_types.h"
#include "platform/physics/register_types.h"
#include "platform/render/register_types.h"
#include "platform/scene/built_in.h"
#include "platform/scene/layers.h"
#include "platform/scene/scene.h"
#include "platform/script/binding.h"
#include "platform/script/lua_state.h"
#include "platform/script/script_loop.h"
#include "platform/text/register_types.h"
#include "platform/tween/register_types.h"
#include "platform/ui/register_types.h"

namespace platform {
namespace {
// Plain values without a base. Their fields are bound by member pointers, so renaming a C++ member
// stops the build here, while changing the quoted name changes what scripts and descriptions have
// to write.
void RegisterMath(TypeRegistry& types) {
  // The vectors and the quaternion are marked with `NeedsAllFields`; the matrix, colour, box, ray,
  // rect and curve types are not. A new type here needs the same choice.
  types.Add<Vector2>("Vector2").NeedsAllFields().Field("x", &Vector2::x).Field("y", &Vector2::y);
  types.Add<Vector3>("Vector3")
      .NeedsAllFields()
      .Field("x", &Vector3::x)
      .Field("y", &Vector3::y)
      .Field("z", &Vector3::z);
  types.Add<Vector4>("Vector4")
      .NeedsAllFields()
      .Field("x", &Vector4::x)
      .Field("y", &Vector4::y)
      .Field("z", &Vector4::z)
      .Field("w", &Vector4::w);
  types.Add<Quaternion>("Quaternion")
      .NeedsAllFields()
      .Field("x", &Quaternion::x)
      .Field("y", &Quaternion::y)
      .Field("z", &Quaternion::z)
      .Field("w", &Quaternion::w);
  // Has a getter but no setter. Each read builds a new list of the four columns, so changing that
  // list leaves the matrix as it was.
  types.Add<Matrix>("Matrix").Property("columns", [](const Matrix& matrix) {
    return std::vector<Vector4>(matrix.columns.begin(), matrix.columns.end());
  });
  types.Add<Color>("Color")
      .Field("r", &Color::r)
      .Field("g", &Color::g)
      .Field("b", &Color::b)
      .Field("a", &Color::a);
  types.Add<Box>("Box").Field("center", &Box::center).Field("extents", &Box::extents);
  types.Add<Ray>("Ray").Field("origin", &Ray::origin).Field("direction", &Ray::direction);
  types.Add<Rect>("Rect")
      .Field("x", &Rect::x)
      .Field("y", &Rect::y)
      .Field("width", &Rect::width)
      .Field("height", &Rect::height);
  types.Add<Keyframe>("Keyframe")
      .Field("time", &Keyframe::time)
      .Field("value", &Keyframe::value)
      .Field("inTangent", &Keyframe::inTangent)
      .Field("outTangent", &Keyframe::outTangent);
  // Each name is paired with its value by hand. A value added to the enum has no name here until
  // it gets a pair, and nothing in the build would tell.
  types.AddEnum<CurveWrap>(
      "CurveWrap", {{"Hold", CurveWrap::Hold}, {"Loop", CurveWrap::Loop}, {"PingPong", CurveWrap::PingPong}});
  // Both data and a method are offered: the keys and the two wraps are plain fields, and
  // `Evaluate` is the curve's own function.
  types.Add<Curve>("Curve")
      .Field("keys", &Curve::keys)
      .Field("before", &Curve::before)
      .Field("after", &Curve::after)
      .Method("Evaluate", &Curve::Evaluate);
}

// `Component` comes first, as `Transform` names it as its base. The rows that components share
// stand only there, and `Transform` does not repeat them.
void RegisterComponents(TypeRegistry& types) {
  // Of these rows, only `enabled` is `Saved` rather than a plain property. It goes through
  // `SetEnabled`, not to a field, so whatever the setter does happens for scripts as well. `owner`
  // and `transform` have no setter. The two ways to destroy are free functions, hence the lambdas.
  types.Add<Component, Object>("Component")
      .Saved("enabled", &Component::IsEnabled, &Component::SetEnabled)
      .Property("owner", &Component::GetOwner)
      .Property("transform", &Component::GetTransform)
      .Method("Destroy", [](Component& component) { Destroy(component); })
      .Method("DestroyNow", [](Component& component) { DestroyNow(component); });

  // `Move` and `Rotate` below take one of these. A member pointer carries no default arguments, so
  // their rows name `Space::Own` again for the last parameter.
  types.AddEnum<Space>("Space", {{"Own", Space::Own}, {"World", Space::World}});
  // All of these go through getters and setters, none to a field. `worldScale` alone among the
  // properties can't be set; a script that wants another size has to set `localScale`.
  types.Add<Transform, Component>("Transform")
      .Property("localPosition", &Transform::GetLocalPosition, &Transform::SetLocalPosition)
      .Property("localRotation", &Transform::GetLocalRotation, &Transform::SetLocalRotation)
      .Property("localEulerAngles", &Transform::GetLocalEulerAngles, &Transform::SetLocalEulerAngles)
      .Property("localScale", &Transform::GetLocalScale, &Transform::SetLocalScale)
      .Property("position", &Transform::GetPosition, &Transform::SetPosition)
      .Property("rotation", &Transform::GetRotation, &Transform::SetRotation)
      .Property("eulerAngles", &Transform::GetEulerAngles, &Transform::SetEulerAngles)
      .Property("worldScale", &Transform::GetWorldScale)
      .Property("right", &Transform::GetRight, &Transform::SetRight)
      .Property("up", &Transform::GetUp, &Transform::SetUp)
      .Property("forward", &Transform::GetForward, &Transform::SetForward)
      .Method("LookAt", &Transform::LookAt)
      .Method("Move", &Transform::Move, Space::Own)
      .Method("Rotate", &Transform::Rotate, Space::Own)
      .Method("RotateAround", &Transform::RotateAround)
      .Method("PointToWorld", &Transform::PointToWorld)
      .Method("PointToLocal", &Transform::PointToLocal);
}

// Most rows bind a member directly. Lambdas stand where a call needs a fixed signature, as for
// `Add` and `Get`, which take the name of a type as text, or where a free function does the work,
// as for `Destroy`.
void RegisterSceneObject(TypeRegistry& types) {
  using Self = SceneObject;
  using Text = std::string_view;
  // The two rows that use it differ: `Copy` gets `Keep::Local`, `SetParent` gets `Keep::World`.
  // Swapping them would change where objects end up for callers that rely on it.
  types.AddEnum<Keep>("Keep", {{"World", Keep::World}, {"Local", Keep::Local}});
  // `Find` belongs to `Scenes`, but is offered under this type. `layer` and `SetLayer` are two
  // ways to one function: the property calls it with the layer alone and leaves the rest to its
  // C++ default, while the method also takes the second argument, for which the row gives `false`.
  // `active` can be set, but `activeInTree` only read. `Call` takes its arguments as a `Tail` and
  // hands them on as they are.
  types.Add<SceneObject, Object>("SceneObject")
      .Method("Create", &Self::Create, nullptr)
      .Method("Copy", &Self::Copy, nullptr, Keep::Local)
      .Method("Find", &Scenes::Find)
      .Property("name", &Self::GetName, &Self::SetName)
      .Field("tag", &Self::tag)
      .Property("layer", &Self::GetLayer, [](Self& self, int layer) { self.SetLayer(layer); })
      .Property("instanceId", &Self::GetInstanceId)
      .Property("active", &Self::IsActive, &Self::SetActive)
      .Property("activeInTree", &Self::IsActiveInTree)
      .Property("transform", &Self::GetTransform)
      .Property("parent", &Self::GetParent)
      .Property("childCount", &Self::GetChildCount)
      .Method("SetLayer", &Self::SetLayer, false)
      .Method("SetParent", &Self::SetParent, Keep::World)
      .Method("Persist", &Self::Persist)
      .Method("GetChild", &Self::GetChild)
      .Method("GetChildren", &Self::GetChildren)
      .Method("FindChild", &Self::FindChild)
      .Method("Add", [](Self& self, Text type) { return self.Add(type); })
      .Method("Get", [](Self& self, Text type) { return self.Get(type); })
      .Method(
          "GetInChildren", [](Self& self, Text type, bool all) { return self.GetInChildren(type, all); },
          false)
      .Method(
          "GetAllInChildren",
          [](Self& self, Text type, bool all) { return self.GetAllInChildren(type, all); }, false)
      .Method("GetInParents", [](Self& self, Text type) { return self.GetInParents(type); })
      .Method("Call", [](Self& self, Text method, const Tail& arguments) { self.Call(method, arguments); })
      .Method("CallLater", &Self::CallLater)
      .Method("Destroy", [](Self& self) { Destroy(self); })
      .Method("DestroyNow", [](Self& self) { DestroyNow(self); });
}

// Types that offer functions of the platform rather than data; none of them names a base.
void RegisterServices(TypeRegistry& types) {
  // The times and the frame count can only be read. `timeScale` alone has a setter.
  types.Add<Clock>("Clock")
      .Property("delta", &Clock::Delta)
      .Property("gameTime", &Clock::GameTime)
      .Property("realDelta", &Clock::RealDelta)
      .Property("realTime", &Clock::RealTime)
      .Property("frameCount", &Clock::FrameCount)
      .Property("timeScale", &Clock::TimeScale, &Clock::SetTimeScale);
  types.Add<Application>("Application")
      .Method("Quit", &Application::Quit)
      .Method("OpenUrl", &Application::OpenUrl);
  // Only the keys listed here have a name. There is `Digit4` but no `Digit5`, so a script that
  // needs another key needs a new pair here first.
  types.AddEnum<Key>("Key", {{"Escape", Key::Escape},
                             {"Digit1", Key::Digit1},
                             {"Digit2", Key::Digit2},
                             {"Digit3", Key::Digit3},
                             {"Digit4", Key::Digit4},
                             {"Q", Key::Q},
                             {"W", Key::W},
                             {"E", Key::E},
                             {"R", Key::R},
                             {"A", Key::A},
                             {"S", Key::S},
                             {"D", Key::D},
                             {"Up", Key::Up},
                             {"Down", Key::Down},
                             {"Left", Key::Left},
                             {"Right", Key::Right},
                             {"Equals", Key::Equals},
                             {"Minus", Key::Minus},
                             {"KeypadPlus", Key::KeypadPlus},
                             {"KeypadMinus", Key::KeypadMinus},
                             {"Space", Key::Space},
                             {"J", Key::J}});
  types.Add<BuiltIn>("BuiltIn").Method("Text", &BuiltIn::Text).Method("Template", &BuiltIn::Template);
  types.Add<Layers>("Layers").Method("NumberOf", &Layers::NumberOf).Method("NameOf", &Layers::NameOf);
}

// What scripts use of the script layer itself. `ScriptLoop` builds on `Component`, the other two
// directly on `Object`, so both bases have to be registered by then.
void RegisterScriptTypes(TypeRegistry& types) {
  using Listener = FrameEvent::Listener;
  // Adds no members, but the row still makes the type's name and its base known.
  types.Add<ScriptLoop, Component>("ScriptLoop");
  // The lambdas fix the parameter to a `Listener` and give nothing back, whatever `Add` and
  // `Remove` return.
  types.Add<FrameEvent, Object>("FrameEvent")
      .Method("Add", [](FrameEvent& event, Listener listener) { event.Add(listener); })
      .Method("Remove", [](FrameEvent& event, Listener listener) { event.Remove(listener); });
  types.Add<LuaTable, Object>("LuaTable")
      .Property("Count", &LuaTable::Count)
      .Method("ContainsKey", &LuaTable::ContainsKey)
      .Method("TryGetValue",
              [](const LuaTable& table, std::string_view key) {
                // A missing key gives an empty `Value`, and the table is indexed only for keys
                // that it contains. There is no separate flag for success, so the caller has to
                // look at the value.
                return table.ContainsKey(key) ? table[key] : Value();
              })
      .Method("GetLuaString", &LuaTable::GetLuaString);
}
}  // namespace

void RegisterTypes(TypeRegistry& types) {
  // The root comes first, as the rows of components, scene objects and script types name it as
  // their base.
  types.Add<Object>("Object");
  RegisterMath(types);
  RegisterComponents(types);
  RegisterSceneObject(types);
  RegisterServices(types);
  RegisterScriptTypes(types);
  // The other modules follow once `Object` and `Component` are there. A new module's registrar
  // belongs below these two as well if its types build on them.
  RegisterRenderTypes(types);
  RegisterAnimationTypes(types);
  RegisterMediaTypes(types);
  RegisterPhysicsTypes(types);
  RegisterUiTypes(types);
  RegisterTextTypes(types);
  RegisterControlTypes(types);
  RegisterTweenTypes(types);
}
}  // namespace platform
