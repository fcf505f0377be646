#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/engine_log.h"
#include "platform/core/object.h"
#include "platform/core/routine_scheduler.h"

namespace platform {
class Collider;
class Component;
class RenderTexture;
class SceneObject;
class Transform;

// The calls that components get frame by frame.
enum class Turn { FirstFrame, Frame, LateFrame };
inline constexpr size_t TurnCount = 3;

// What the frame knows of a class of components, worked out from the class itself.
struct ComponentClass {
  std::unique_ptr<Component> (*make)();
  std::array<bool, TurnCount> takes;  // only the turns whose calls it overrides
  std::array<int, TurnCount> order;
  bool isAlwaysDestroyed;
  bool hearsMoves;
  bool hearsSight;
  bool hearsTriggers;
  bool changesImages;
};

// A piece of behaviour of a scene object. It runs while it is enabled and its object is active in a scene.
class Component : public Object {
 public:
  // A class declares its own of these where it differs. Smaller orders have their turn earlier, equal ones in
  // the order of creation.
  static constexpr int kFrameOrder = 0;
  static constexpr int kLateOrder = 0;
  // True for a class whose components get `OnDestroyed` even if they were never active. Whatever releases an
  // asset must.
  static constexpr bool kAlwaysDestroyed = false;

  // Not yet set in the constructor.
  SceneObject& GetOwner() const { return *owner; }
  Transform& GetTransform() const;
  int32_t GetInstanceId() const { return instanceId; }
  // For log lines: `Door of "gate"`.
  std::string Describe() const;

  bool IsEnabled() const { return enabled; }
  void SetEnabled(bool on);
  bool IsRunning() const { return running && !destroyed; }

  // Runs the routine to its first wait. It ends silently when the object is deactivated, and with the
  // component; disabling does not end it. On an inactive object it is not started, with an error line.
  RoutineHandle Start(Routine<> routine);
  void StopAllRoutines();

  template <class T> static const ComponentClass& ClassOf();

 protected:
  Component() = default;

  // The calls of a life, in their order. An exception is logged and ends only the call that it leaves.
  virtual void OnCreated() {}     // once, when its object is active for the first time; maybe inside `Add`
  virtual void OnEnabled() {}     // whenever it begins to run
  virtual void OnFirstFrame() {}  // once, in the next frame in which it runs
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}  // after all `OnFrame` calls, the routines and the animation
  virtual void OnPause(bool /*paused*/) {}
  virtual void OnQuit() {}
  virtual void OnDisabled() {}   // whenever it stops to run
  virtual void OnDestroyed() {}  // once, if it was created

  // These hooks reach all components that were created, whether they run or not, inside the call that causes
  // them.
  virtual void OnParentChanging() {}  // the object, or one above it, is about to get another parent
  virtual void OnParentChanged() {}
  virtual void OnResized() {}  // the rectangle of its object has another size
  // A canvas on its object or above has come, gone or changed its override flag.
  virtual void OnCanvasChanged() {}

  // A renderer of its object has come into the view of a camera, or left that of the last one.
  virtual void OnBecameVisible() {}
  virtual void OnBecameInvisible() {}
  // In each frame in which a camera sees a renderer of its object, late enough to know all places and before
  // pictures are taken. Reaches those that run.
  virtual void OnSeen() {}

  // A collider has begun, or ceased, to touch one of its object, and at least one of the two is a trigger.
  // Who is switched off or destroyed has left, too. Then the reference may be null, but its `Id` still tells
  // who it was.
  virtual void OnTriggerEnter(Collider& /*other*/) {}
  virtual void OnTriggerExit(Ref<Collider> /*other*/) {}

  // While a camera of its object draws, which happens only for pictures: before it begins, after it has
  // drawn, and then to make another image of that. The target is clear, and the next step takes it from
  // there. All reach those that run.
  virtual void OnDrawing() {}
  virtual void OnDrawn() {}
  virtual void OnImage(RenderTexture& /*source*/, RenderTexture& /*target*/) {}

  // For what saved fields cannot carry over. The whole copy has those by now, and no hook has run on it.
  // `source` is of the same class.
  virtual void FinishCopy(const Component& /*source*/) {}

  // For services that keep a copy of places: the object has another place, angle or size than when somebody
  // last asked for it, or another layer. It comes in the midst of the change, to templates, too, so this may
  // only take note.
  virtual void OnMoved() {}

 private:
  friend class Canvas;
  friend class Frame;
  friend class Graveyard;
  friend class Placer;
  friend class SceneObject;
  friend class Scenes;
  friend class Shot;
  friend class Sight;
  friend class Transform;
  friend class TriggerWatch;
  friend class Turns;

  using LifeCall = void (Component::*)();
  enum class Stage : uint8_t { New, BeingCreated, Created };

  bool IsInPlay() const;
  template <class Method, class... Args> void Call(Method hook, Args&&... arguments) {
    RunLogged([this] { return Describe(); }, [&] { (this->*hook)(arguments...); });
  }

  void Refresh();
  void Doom();
  void CallLastDisabled();
  void CallDestroyed();

  // What a turn reads comes first, so that it shares a cache line with the table of virtual calls.
  bool running = false;    // between `OnEnabled` and `OnDisabled`
  bool destroyed = false;  // from then on only the graveyard calls it
  bool awaitsFirstFrame = false;
  bool enabled = true;
  Stage stage = Stage::New;
  std::array<bool, TurnCount> listed{};  // in the lists of `Turns`
  int32_t instanceId = 0;
  SceneObject* owner = nullptr;
  const ComponentClass* componentClass = nullptr;
  std::vector<RoutineHandle> routines;
};

// Gone at once for everybody else; the last calls and the memory follow at the end of the frame.
void Destroy(Ref<Component> component);
// Destroys the component at once: its last hooks run inside this call.
void DestroyNow(Ref<Component> component);

// clang-format off
template <class T> const ComponentClass& Component::ClassOf() {
  // An override has another type, or cannot even be named here.
  constexpr bool FirstFrame = !requires { { &T::OnFirstFrame } -> std::same_as<LifeCall>; };
  constexpr bool Frame = !requires { { &T::OnFrame } -> std::same_as<LifeCall>; };
  constexpr bool LateFrame = !requires { { &T::OnLateFrame } -> std::same_as<LifeCall>; };
  constexpr bool Moved = !requires { { &T::OnMoved } -> std::same_as<LifeCall>; };
  constexpr bool Seen = !requires { { &T::OnSeen } -> std::same_as<LifeCall>; };
  constexpr bool Enter = !requires { { &T::OnTriggerEnter } -> std::same_as<void (Component::*)(Collider&)>; };
  constexpr bool Exit = !requires { { &T::OnTriggerExit } -> std::same_as<void (Component::*)(Ref<Collider>)>; };
  constexpr bool Image = !requires { { &T::OnImage } -> std::same_as<void (Component::*)(RenderTexture&, RenderTexture&)>; };
  static constexpr ComponentClass Class = {
      .make = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); },
      .takes = {FirstFrame, Frame, LateFrame},
      .order = {T::kFrameOrder, T::kFrameOrder, T::kLateOrder},
      .isAlwaysDestroyed = T::kAlwaysDestroyed,
      .hearsMoves = Moved,
      .hearsSight = Seen,
      .hearsTriggers = Enter || Exit,
      .changesImages = Image,
  };
  return Class;
}
// clang-format on
}  // namespace platform
