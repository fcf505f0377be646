#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "platform/animation/animator_controller.h"
#include "platform/animation/animator_layer.h"
#include "platform/animation/avatar.h"
#include "platform/animation/name_hash.h"
#include "platform/animation/skeleton.h"
#include "platform/scene/component.h"

namespace platform {
// What plays on a layer of an animator.
struct AnimatorState {
  int32_t nameHash = 0;  // 0 without a state
  double time = 0;       // in lengths of its clip: 1.5 is in the middle of the second time
  bool loops = false;

  bool IsNamed(std::string_view name) const { return nameHash == HashOfName(name); }
};

// Turns and moves the bones below its object, in game time and whether somebody sees it or not. Its
// controller's states follow each other as its parameters tell.
class Animator final : public Component {
 public:
  static constexpr int AnyLayer = -1;  // the first that has the state

  Ref<AnimatorController> GetController() const { return controller; }
  // The new states begin anew; parameters keep their values by name. If both override the same controller,
  // all goes on.
  void SetController(Ref<AnimatorController> newController);
  // Enabled, and with something to play. All below needs that only to move.
  bool IsInitialised() const { return IsEnabled() && controller && states; }

  const std::vector<AnimatorParameter>& GetParameters() const;
  bool HasParameter(std::string_view name) const;
  // Without a parameter of that name these log a line, set nothing and give 0. A parameter of another kind
  // can be read, but not set.
  float GetFloat(std::string_view name) const;
  int32_t GetInteger(std::string_view name) const;
  bool GetBool(std::string_view name) const;  // of a trigger, too
  void SetFloat(std::string_view name, float value) { Set(name, ParameterKind::Float, value); }
  void SetInteger(std::string_view name, int32_t value) { Set(name, ParameterKind::Int, value); }
  void SetBool(std::string_view name, bool value) { Set(name, ParameterKind::Bool, value); }
  void SetTrigger(std::string_view name) { Set(name, ParameterKind::Trigger, 1); }

  // At once, from a share of its clip. An unknown state logs a line.
  void Play(std::string_view state, int layer = AnyLayer, float from = 0);
  // Fades, in that share of the clip that plays now.
  void CrossFade(std::string_view state, float share, int layer = AnyLayer);

  int GetLayerCount() const { return static_cast<int>(layers.size()); }
  AnimatorState GetCurrentState(int layer) const;
  bool IsInTransition(int layer) const;
  // Empty without a state.
  std::string_view GetStateName(int layer) const;
  // The names under which the controller plays clips there: two in a transition. One may be empty.
  std::array<std::string_view, 2> GetPlayingClips(int layer) const;

  Ref<Avatar> avatar;
  float speed = 1;                 // 0 pauses; transitions still begin
  bool appliesRootMotion = false;  // stored only
  int32_t cullingMode = 0;         // likewise

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void FinishCopy(const Component& source) override;

  void Advance();
  void Set(std::string_view name, ParameterKind kind, double value);
  double Get(std::string_view name) const;
  const AnimatorLayer* FindLayer(int layer) const;
  // The clip of the current state there; it may be null.
  Ref<AnimationClip> GetClip(const AnimatorLayer& playing) const;
  // The layer and the state's place in it; logs if there is none.
  template <class Use> void WithState(std::string_view state, int layer, const Use& use);

  Ref<AnimatorController> controller;
  std::shared_ptr<const AnimatorStates> states;
  std::vector<double> values;  // of the parameters
  std::vector<AnimatorLayer> layers;
  Skeleton skeleton;
  // Lists for one frame, which are kept for their memory.
  std::vector<const AnimationClip*> begun;
  std::vector<const ClipEvent*> passed;
};
}  // namespace platform
