#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/data/ordered_map.h"

namespace platform {
enum class ParameterKind { Float, Int, Bool, Trigger };

struct AnimatorParameter {
  std::string name;
  ParameterKind kind;
};

// A layer as descriptions write it. It begins with its first state.
//
//   {"states": ["idle", "walk", "limp plays walk at 0.5"],
//    "transitions": ["idle to walk if Speed above 0.1 over 0.2", "walk limp to idle if Speed below 0.1",
//                    "any to fall if Action is 92 over 0.1", "fall to idle if Ready and not Hurt after 1"]}
//
// A state plays the clip of its name, or the one that "plays" tells, "at" a speed. A transition leads from
// some states, from "any", or from "any but" some, to one. It begins when all that it asks for is so: "if"
// conditions hold, and "after" so much of the clip, where 1 is once through. One state fades into the other
// "over" so many seconds.
//
// A condition names a flag or a trigger, or "not" and a flag, or compares a number: "above", "below" or, if
// it is a whole one, "is".
struct AnimatorLayerDescription {
  std::vector<std::string> states;
  std::vector<std::string> transitions;
};

// The states of a controller, and how they follow each other.
struct AnimatorStates {
  struct State {
    std::string name;
    size_t clip;  // among the controller's
    float speed = 1;
  };
  struct Condition {
    enum class Test { On, Off, Is, Above, Below };

    size_t parameter;
    Test test;
    double value = 0;
  };
  struct Transition {
    std::optional<size_t> from;  // none for any state but its own goal and the exceptions
    size_t to;
    std::vector<size_t> exceptions = {};
    std::vector<Condition> conditions = {};
    double after = 0;  // in lengths of the clip
    float over = 0;    // seconds
  };
  struct Layer {
    std::vector<State> states;
    std::vector<Transition> transitions;  // transitions from any state come first
  };

  // Raises for a line that it can't read, and for names that nobody has. Without layers there is one, with a
  // state for each clip.
  AnimatorStates(const std::vector<std::string>& clips,
                 const OrderedMap<std::string, ParameterKind>& parameters,
                 const std::vector<AnimatorLayerDescription>& layers);

  std::vector<AnimatorParameter> parameters;
  std::vector<Layer> layers;
};
}  // namespace platform
