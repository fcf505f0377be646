#pragma once

#include <memory>
#include <optional>
#include <utility>

namespace engine {
// What an operation gives to its callback, for the routine that awaits it with `Done`.
template <class T> class Answer {
 public:
  static std::shared_ptr<Answer> Make() { return std::make_shared<Answer>(); }

  void Give(T newValue) { value = std::move(newValue); }
  T Take() { return *std::exchange(value, std::nullopt); }

  bool IsDone() const { return value.has_value(); }
  bool IsCancelled() const { return false; }

 private:
  std::optional<T> value;
};
}  // namespace engine
