#include "loader/update/unpacking.h"

#include <atomic>
#include <utility>

#include "platform/core/pool_job.h"

using namespace platform;

namespace loader {
namespace {
struct Stopped {};

class Turn {
 public:
  explicit Turn(std::atomic<bool>& isWriting) : isWriting(isWriting) { isWriting = true; }
  ~Turn() {
    isWriting = false;
    isWriting.notify_all();
  }

 private:
  std::atomic<bool>& isWriting;
};
}  // namespace

// Each side raises its own flag before it looks at the other's, so they cannot both miss it.
struct Unpacking::State {
  void Do(const Work& work) {
    const Turn turn(isWriting);
    const auto checkStop = [this](int64_t) {
      if (isStopped) throw Stopped();
    };
    try {
      checkStop(0);
      work(PkgFileUtils::Progress::Unowned(checkStop));
    } catch (const Stopped&) {
    }
  }

  std::atomic<bool> isStopped = false;
  std::atomic<bool> isWriting = false;
};

Unpacking::Unpacking() : state(std::make_shared<State>()) {}

Routine<> Unpacking::Run(Work work) {
  const PoolJob job([state = state, work = std::move(work)] { state->Do(work); });
  co_await job;
}

void Unpacking::Stop() {
  state->isStopped = true;
  state->isWriting.wait(true);
}
}  // namespace loader
