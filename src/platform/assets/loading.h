#pragma once

#include <exception>
#include <functional>
#include <memory>

#include "platform/core/object.h"
#include "platform/core/request.h"

namespace platform {
// A bundle, one of its objects, or a scene on its way. It is done in a later frame. When its last owner lets
// go of it before that, it is cancelled and nothing is made.
//
//   const auto loading = Bundle::RequestFromFile(path);
//   if (co_await Done(loading)) Use(loading->GetResult());
template <class T> class Loading : public std::enable_shared_from_this<Loading<T>> {
 public:
  ~Loading() { Cancel(); }
  Loading(const Loading&) = delete;
  Loading& operator=(const Loading&) = delete;

  void Cancel() { request->Cancel(); }
  bool IsCancelled() const { return request->IsCancelled(); }
  bool IsDone() const { return isDone; }

  // Null until it is done. Then it gives, or raises, what the immediate form would have.
  Ref<T> GetResult() const {
    if (failure) std::rethrow_exception(failure);
    return result;
  }

 private:
  friend class Bundle;
  friend class Scenes;

  Loading() = default;

  // For what needs no worker.
  static std::shared_ptr<Loading> Soon(std::function<Ref<T>()> make,
                                       Mailbox::Kind kind = Mailbox::Kind::Answer) {
    const std::shared_ptr<Loading> loading(new Loading);
    loading->request->HandIn(loading->AnswerBy(std::move(make)), kind);
    return loading;
  }

  // The answer to hand in. It cannot run after the end of this object, which cancels it.
  std::function<void()> AnswerBy(std::function<Ref<T>()> make) {
    return [this, make = std::move(make)] {
      const auto self = this->shared_from_this();  // the hooks of a new scene may let go of it
      try {
        result = make();
      } catch (...) {
        failure = std::current_exception();
      }
      isDone = true;
    };
  }

  const std::shared_ptr<Request> request = Request::Open();
  Ref<T> result;
  std::exception_ptr failure;
  bool isDone = false;
};
}  // namespace platform
