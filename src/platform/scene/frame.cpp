/*
 * Runs the program's frame as one fixed sequence and takes the whole world down at the end. Step
 * alternates between calls to the scene's own services and events on which other services listen.
 * Step and ShutDown each hold a Busy, so neither can start inside the other or inside itself.
 */
#include "platform/scene/frame.h"

#include <array>
#include <utility>

#include "platform/core/clock.h"
#include "platform/core/mailbox.h"
#include "platform/core/pool.h"
#include "platform/core/request.h"
#include "platform/core/singleton.h"
#include "platform/core/worker.h"
#include "platform/scene/graveyard.h"
#include "platform/scene/messages.h"
#include "platform/scene/scene.h"
#include "platform/scene/turns.h"

namespace platform {
namespace {
struct FrameState {
  // One event for each step, indexed by the enum's value. The size is taken from Rendering, so
  // that must stay the last enumerator.
  std::array<Event<>, static_cast<size_t>(FrameStep::Rendering) + 1> joined;
  bool isBusy = false;
};

// Both a frame and the shut-down free memory, which nobody may do under a running hook.
class Busy {
 public:
  Busy() {
    // When this raises, the constructor has not finished and the destructor does not run, so the
    // flag stays set for the frame that owns it.
    if (std::exchange(isBusy, true)) throw Error("a frame is under way");
  }
  ~Busy() { isBusy = false; }

 private:
  bool& isBusy = Singleton<FrameState>().isBusy;
};
}  // namespace

void Frame::Step(double realSeconds) {
  const Busy busy;
  Turns& turns = Turns::Instance();
  RoutineScheduler& routines = RoutineScheduler::Instance();
  Mailbox& mailbox = Mailbox::Instance();

  Clock::Advance(realSeconds);  // 1
  turns.Admit();
  mailbox.Collect();
  At(FrameStep::Input).Raise();
  mailbox.Deliver(Mailbox::Kind::FollowUp);  // 2
  At(FrameStep::Triggers).Raise();           // 3
  At(FrameStep::Pointers).Raise();           // 4
  turns.CallFirstFrames();                   // 5
  turns.CallFrames();                        // 6
  routines.StepAll();                        // 7
  RunDelayedCalls();
  At(FrameStep::Animation).Raise();  // 8
  turns.CallLateFrames();            // 9
  // What is destroyed for the end of the frame after this point, as in rendering or the
  // end-of-frame routines, waits for the next Clear.
  Graveyard::Instance().Clear();     // 10
  mailbox.Deliver(Mailbox::Kind::NewScene);
  At(FrameStep::Rendering).Raise();  // 11
  routines.StepAtEndOfFrame();       // 12
}

Event<>& Frame::At(FrameStep step) { return Singleton<FrameState>().joined[static_cast<size_t>(step)]; }

void Frame::TellPause(bool paused) { TellAll(&Component::OnPause, paused); }

void Frame::ShutDown() {
  {
    // The inner scope ends this before DestroySingletons, since its destructor writes to a flag
    // that lives in a singleton.
    const Busy busy;
    TellAll(&Component::OnQuit);
    Request::CancelAll();
    do {
      DestroyAllObjects();
      Worker::StopAll();
      Pool::Drain();
      Graveyard::Instance().Clear();
    } while (Scenes::Instance().YoungestRoot());  // a destructor has made one
  }
  DestroySingletons();
}

template <class Method, class... Args> void Frame::TellAll(Method hook, Args... arguments) {
  for (Component* component : Scenes::FindAll(IsOfClass<Component>, true)) {
    // An earlier hook may have destroyed a component further along in the list, so each is checked
    // just before its call.
    if (!component->destroyed && component->stage != Component::Stage::New)
      component->Call(hook, arguments...);
  }
}

// The last calls may make more objects, which are then the youngest.
void Frame::DestroyAllObjects() {
  Graveyard::Instance().MakeLastCalls();
  while (SceneObject* root = Scenes::Instance().YoungestRoot()) {
    DestroyNow(root);
    Graveyard::Instance().MakeLastCalls();
  }
}
}  // namespace platform
