#pragma once

#include "foundation/system/engine_prop_utils.h"
#include "lua/driver/call_lua_function.h"
#include "platform/scene/component.h"
#include "ui/tween/pass.h"

namespace ui {
// The base of what leads a value of its object from a start to an end, in game time. It rests until a start,
// and while it is disabled.
template <class T> class Tween : public platform::Component {
 public:
  using Value = T;
  using LuaFunctionRef = platform::LuaFunctionRef;

  // Shows `from` at once. `luafunc` is called once, at the first end; another start drops it.
  void Start(Value from, Value to, float duration, WrapMode wrapMode, const LuaFunctionRef& luafunc = {}) {
    if (rules.needsDuration && !(duration > 0)) return;
    SetValue(from);
    pass.Start(from, to, duration, wrapMode);
    const bool isHeard = rules.tellsOfTurns || wrapMode != WrapMode::PingPong;
    completion = isHeard ? luafunc : LuaFunctionRef();
    wasStarted = true;
  }
  // Holds back the next start, and any after that, until that time has passed once.
  void SetDelay(float seconds) {
    delay = seconds;
    waited = 0;
  }

  bool IsTweening() const { return pass.isRunning; }
  // Stops where it stands, or goes on. After a frame of rest an eased value begins anew.
  void SetTweening(bool on) { pass.isRunning = on && wasStarted; }
  // Goes on from another value.
  void Reset(Value value) {
    pass.current = value;
    SetValue(value);
  }

  // That of the object.
  virtual Value GetValue() const = 0;
  virtual void SetValue(Value value) = 0;

 protected:
  struct Rules {
    int stepsPerFrame = 1;           // of a constant speed
    bool needsDuration = false;      // a start without one does nothing
    bool tellsBeforeTheEnd = false;  // the completion function still finds the value of the last frame
    bool tellsOfTurns = true;        // without this, a ping-pong never calls its completion function
  };

  explicit Tween(Rules rules) : rules(rules) {}

  const Rules rules;
  Pass<Value> pass;

 private:
  // Gives whether the end was reached.
  virtual bool Advance(float seconds) = 0;

  void OnFrame() final {
    if (!pass.isRunning) {
      pass.time = 0;
      return;
    }
    const float seconds = EnginePropUtils::Instance().deltaTime;
    if (waited < delay) waited += seconds;
    if (waited < delay) return;

    const bool hasArrived = Advance(seconds);
    if (hasArrived && rules.tellsBeforeTheEnd) CallLuaFunctionOnce(*this, completion);
    if (!IsAlive()) return;
    SetValue(pass.current);
    if (hasArrived && !rules.tellsBeforeTheEnd) CallLuaFunctionOnce(*this, completion);
  }

  bool wasStarted = false;
  float delay = 0, waited = 0;  // seconds
  LuaFunctionRef completion;
};

// Adds an equal step in each frame.
template <class T> class SteadyTween : public Tween<T> {
 protected:
  explicit SteadyTween(Tween<T>::Rules rules = {}) : Tween<T>(rules) {}

 private:
  bool Advance(float seconds) final { return this->pass.AdvanceSteadily(seconds, this->rules.stepsPerFrame); }
};

// Works out the value from the time that has passed.
template <class T> class EasedTween : public Tween<T> {
 public:
  TweenMode tweenMode = TweenMode::Linear;  // also of later starts

 protected:
  explicit EasedTween(Tween<T>::Rules rules = {}) : Tween<T>(rules) {}

 private:
  bool Advance(float seconds) final { return this->pass.AdvanceEased(seconds, tweenMode); }
};
}  // namespace ui
