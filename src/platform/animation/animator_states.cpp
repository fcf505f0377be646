#include "platform/animation/animator_states.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <functional>
#include <string_view>

#include "platform/core/error.h"

namespace platform {
namespace {
using Condition = AnimatorStates::Condition;
using State = AnimatorStates::State;
using Transition = AnimatorStates::Transition;

// The words of a line, one after the other.
class Words {
 public:
  explicit Words(std::string_view line) : rest(line) { SkipBlanks(); }

  bool AreOver() const { return rest.empty(); }

  std::string_view Next() {
    if (AreOver()) throw Error("it ends too soon");
    const std::string_view word = rest.substr(0, rest.find(' '));
    rest.remove_prefix(word.size());
    SkipBlanks();
    return word;
  }

  double NextNumber() {
    const std::string_view word = Next();
    double number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(number))
      throw Error("{:?} is no number", word);
    return number;
  }
  // A speed, or a time.
  double NextAmount() {
    const double amount = NextNumber();
    if (amount < 0) throw Error("{} is less than nothing", amount);
    return amount;
  }

  // Takes the word if it comes next.
  bool Take(std::string_view word) {
    if (rest.substr(0, rest.find(' ')) != word) return false;
    Next();
    return true;
  }

 private:
  void SkipBlanks() { rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size())); }

  std::string_view rest;
};

template <class Named, class NameOf = std::identity>
size_t Find(const std::vector<Named>& all, std::string_view name, std::string_view what, NameOf nameOf = {}) {
  const auto found = std::ranges::find(all, name, nameOf);
  if (found == all.end()) throw Error("there is no {} {:?}", what, name);
  return found - all.begin();
}

State ReadState(Words words, const std::vector<std::string>& clips) {
  const std::string_view name = words.Next();
  const std::string_view clip = words.Take("plays") ? words.Next() : name;
  const double speed = words.Take("at") ? words.NextAmount() : 1;
  if (!words.AreOver()) throw Error("{:?} is no word of a state", words.Next());
  return {std::string(name), Find(clips, clip, "clip"), static_cast<float>(speed)};
}

Condition ReadCondition(Words& words, const std::vector<AnimatorParameter>& parameters) {
  using enum Condition::Test;
  const bool isOff = words.Take("not");
  const size_t parameter = Find(parameters, words.Next(), "parameter", &AnimatorParameter::name);
  const ParameterKind kind = parameters[parameter].kind;
  if (kind == ParameterKind::Bool || kind == ParameterKind::Trigger) return {parameter, isOff ? Off : On};
  const bool isWhole = kind == ParameterKind::Int;
  // Read as a `float`, like the parameter, so that 0.1 is not above 0.1.
  const auto nextValue = [&] {
    const double value = words.NextNumber();
    return isWhole ? value : static_cast<float>(value);
  };
  if (!isOff && isWhole && words.Take("is")) return {parameter, Is, nextValue()};
  if (!isOff && words.Take("above")) return {parameter, Above, nextValue()};
  if (!isOff && words.Take("below")) return {parameter, Below, nextValue()};
  throw Error("{} is a number, and needs one to be compared with", parameters[parameter].name);
}

// Reads a line of transitions: one for each state from which it starts.
std::vector<Transition> ReadTransitions(Words words, const std::vector<State>& states,
                                        const std::vector<AnimatorParameter>& parameters) {
  const bool isFromAny = words.Take("any"), hasExceptions = isFromAny && words.Take("but");
  std::vector<size_t> named;
  while (!words.Take("to")) {
    if (isFromAny && !hasExceptions) throw Error("{:?} stands after \"any\"", words.Next());
    named.push_back(Find(states, words.Next(), "state", &State::name));
  }
  if (!isFromAny && named.empty()) throw Error("it starts from no state");
  Transition transition{std::nullopt, Find(states, words.Next(), "state", &State::name)};
  if (words.Take("if")) {
    do transition.conditions.push_back(ReadCondition(words, parameters));
    while (words.Take("and"));
  }
  if (words.Take("after")) transition.after = words.NextAmount();
  if (words.Take("over")) transition.over = static_cast<float>(words.NextAmount());
  if (!words.AreOver()) throw Error("{:?} is no word of a transition", words.Next());

  if (isFromAny) {
    transition.exceptions = std::move(named);
    return {transition};
  }
  std::vector<Transition> transitions(named.size(), transition);
  for (size_t i = 0; i < named.size(); ++i) transitions[i].from = named[i];
  return transitions;
}

template <class Read> auto ReadLine(const std::string& line, const Read& read) try {
  return read(Words(line));
} catch (const Error& error) {
  throw Error("\"{}\": {}", line, error.what());
}
}  // namespace

AnimatorStates::AnimatorStates(const std::vector<std::string>& clips,
                               const OrderedMap<std::string, ParameterKind>& kinds,
                               const std::vector<AnimatorLayerDescription>& descriptions) {
  for (const auto& [name, kind] : kinds) parameters.push_back({name, kind});
  for (const auto& [states, transitions] : descriptions) {
    Layer& layer = layers.emplace_back();
    if (states.empty()) throw Error("a layer has no states");
    for (const std::string& line : states) {
      layer.states.push_back(ReadLine(line, [&](Words words) {
        State state = ReadState(words, clips);
        if (std::ranges::count(layer.states, state.name, &State::name)) throw Error("it is there already");
        return state;
      }));
    }
    for (const std::string& line : transitions) {
      for (const Transition& transition :
           ReadLine(line, [&](Words words) { return ReadTransitions(words, layer.states, parameters); }))
        layer.transitions.push_back(transition);
    }
    std::ranges::stable_partition(layer.transitions, [](const Transition& one) { return !one.from; });
  }
  if (!layers.empty() || clips.empty()) return;
  Layer& layer = layers.emplace_back();
  for (size_t clip = 0; clip < clips.size(); ++clip) layer.states.push_back({clips[clip], clip});
}
}  // namespace platform
