/*
 * Plays five steps in a fixed order on one Tour, from making the first scene to shutting the
 * client down. Each step acts through the platform, a script or the host, lets frames pass, and
 * then looks for the lines that this should have brought. HearTheHost finds the Bell that a script
 * has put on the lantern, and PlayKernel hands it to the two steps after it. DestroyWhileHeld
 * destroys the lantern and Quit ends the client, so steps that need either must come before.
 */
#include <fmt/ranges.h>

#include "demo/chapters.h"
#include "engine/start/script_runner.h"
#include "platform/core/application.h"
#include "platform/core/clock.h"
#include "platform/core/waits.h"
#include "platform/host/host.h"
#include "platform/scene/scene.h"
#include "platform/script/binding.h"
#include "platform/script/lua_state.h"

namespace demo {
namespace {
using namespace platform;

// Tells its listeners what it was rung with.
class Bell : public Component {
 public:
  void Ring(std::string_view text) { rung.Raise(text); }

  // The text is taken by value because the routine outlives the call: a view could dangle by the
  // time the wait ends.
  Routine<> RingLater(float seconds, std::string text) {
    co_await Seconds(seconds);
    Ring(text);
  }

  Event<std::string_view> rung;
};

void RegisterBell() {
  TypeRegistry::Instance()
      .Add<Bell, Component>("Bell")
      .Handler("Ring", &Bell::Ring)
      .Event("Rung", &Bell::rung);
}

LuaState& Scripts() { return *Scenes::Find("Driver")->Get<engine::ScriptRunner>()->GetState(); }

void TellRoot(Tour& tour, const SceneObject& root) {
  const Vector3 place = root.GetTransform().GetPosition();
  std::vector<std::string_view> children;
  for (const Ref<SceneObject>& child : root.GetChildren()) children.push_back(child->GetName());
  // A root without children ends after its place; otherwise the names follow, as in ", with Gate,
  // Fire".
  tour.Tell("  {} at ({:.0f}, {:.0f}, {:.0f}){}{}", root.GetName(), place.x, place.y, place.z,
            children.empty() ? "" : ", with ", fmt::join(children, ", "));
}

void MakeTheFirstScene(Tour& tour) {
  tour.Start("camp", RegisterBell);
  tour.Tell("The scene \"{}\" is made from its description:", Scenes::Active().GetName());
  for (const Ref<SceneObject>& root : Scenes::Active().GetRoots()) TellRoot(tour, *root);

  tour.Tell("In the first frame the camp's script finds the gate and copies a template.");
  tour.Step();
  tour.ExpectLine("hangs over the Gate");
  Tour::Expect("the copy", Scenes::Find("Camp/Gate/Lantern(Clone)/Flame") != nullptr);
  tour.TakePicture("lantern");
}

Ref<Bell> HearTheHost(Tour& tour) {
  tour.Tell("Another script puts a bell on the lantern and listens to it. The host sends it a message.");
  Scripts().RunFile("tour/kernel");
  Host::SendMessage("Lantern(Clone)", "Ring", "a message of the host");
  // Looked for before the next Step, to prove that SendMessage doesn't ring the bell within the
  // call.
  Tour::Expect("the message wait for the next frame", !tour.HasLine("I hear the bell"));
  tour.Step();
  tour.ExpectLine("I hear the bell: a message of the host");
  return Scenes::Find("Lantern(Clone)")->Get<Bell>();
}

void WaitAtHalfSpeed(Tour& tour, Ref<Bell> bell) {
  tour.Tell("At half speed, a routine waits a second of game time.");
  Clock::SetTimeScale(0.5f);
  const double realStart = Clock::RealTime();
  const RoutineHandle routine = bell->Start(bell->RingLater(1, "the second is over"));
  tour.StepUntil("the routine end", [&] { return routine.IsDone(); });
  // The scale is global, so it goes back to 1 before the next step counts on its 0.1 s wait.
  Clock::SetTimeScale(1);
  tour.ExpectLine("I hear the bell: the second is over");

  const double took = Clock::RealTime() - realStart;
  tour.Tell("That took {:.2f} s of real time. The script has turned the lantern by {:.0f} degrees.", took,
            bell->GetTransform().GetLocalEulerAngles().y);
  // One second of game time at scale 0.5 is 1 / 0.5 = 2 s of real time; 1.99 leaves a little room
  // for rounding.
  Tour::Expect("it take twice as long", took > 1.99);
}

void DestroyWhileHeld(Tour& tour, Ref<Bell> bell) {
  Event<std::string_view> wind;
  wind.Add<&Bell::Ring>(bell.Get());
  tour.Tell("The bell itself listens to the wind.");
  // This gust must be heard first. Otherwise the silence after the lantern's end would prove
  // nothing about the wind.
  wind.Raise("a gust");
  tour.ExpectLine("I hear the bell: a gust");

  tour.Tell("The lantern is destroyed, while two scripts, the wind and a routine still hold it.");
  // Started before Destroy, so that the routine is still waiting when its bell goes.
  bell->Start(bell->RingLater(0.1f, "too late"));
  Destroy(bell->GetOwner());
  wind.Raise("another gust");
  Host::SendMessage("Lantern(Clone)", "Ring", "one more message");
  RunLogged("tour", [] { Scripts().Call("RingOnceMore"); });
  tour.Step(10);

  tour.ExpectLine("Is the bell alive? false");
  tour.ExpectLine("got (destroyed Bell, string)");
  tour.ExpectLine("no object \"Lantern(Clone)\"");
  tour.ExpectLine("The lantern is gone");
  // The Ref is still held here, yet it tests as false once its object is destroyed.
  Tour::Expect("silence", !bell && !tour.HasLine("I hear the bell"));
  tour.Tell("Nothing has reached it, and the frames go on.");
  tour.TakePicture("no_lantern");
}

void Quit(Tour& tour) {
  Host::Quit();
  // Host::Quit only asks. The shutdown is left to this step, once the request has reached the
  // application.
  tour.StepUntil("the client quit", [] { return Application::Asked().quit; });
  tour.Tell("The host asks to quit, after {} frames and with {} objects.", Clock::FrameCount(),
            Object::Count());
  tour.ShutDown();
  tour.ExpectLine("Good night");
  tour.Tell("The client has shut down; {} objects are left.", Object::Count());
  // PlayKernel still has its Ref to the bell at this point, so a held Ref must not keep an object
  // in the count.
  Tour::Expect("all objects go", Object::Count() == 0);
}
}  // namespace

void PlayKernel(Tour& tour) {
  MakeTheFirstScene(tour);
  const Ref<Bell> bell = HearTheHost(tour);
  WaitAtHalfSpeed(tour, bell);
  DestroyWhileHeld(tour, bell);
  Quit(tour);
}
}  // namespace demo
