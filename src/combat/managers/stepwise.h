#pragma once

#include <initializer_list>
#include <string>
#include <type_traits>

#include "platform/core/engine_log.h"
#include "platform/core/object.h"

class EntityCreature;

// What runs for a creature step by step, such as a cast. A step that fails costs one log line, and the others
// go on. Any step may end the run: then it has no owner, and nothing more is done.
class Stepwise {
 public:
  Stepwise(const Stepwise&) = delete;
  Stepwise& operator=(const Stepwise&) = delete;
  virtual ~Stepwise() = default;

 protected:
  Stepwise() = default;

  template <class Call> void Do(const Call& call) const {
    if (owner) platform::RunLogged([this] { return Describe(); }, call);
  }
  template <class Run> using Steps = std::initializer_list<void (Run::*)()>;
  template <class Run> void DoAll(Run& run, Steps<std::type_identity_t<Run>> steps) const {
    for (const auto step : steps) Do([&] { (run.*step)(); });
  }

  platform::Ref<EntityCreature> owner;

 private:
  virtual std::string Describe() const = 0;  // for the log
};
