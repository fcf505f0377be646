// An author of skills tries them out. Without a server a guard stands on a meadow before a wolf and a straw
// dummy, and keys play his skills, one by one and in a chain.

#include <fmt/ranges.h>

#include <algorithm>
#include <functional>
#include <memory>
#include <span>
#include <utility>
#include <vector>

#include "act/preview/act_edit_conti_attack.h"
#include "act/preview/act_edit_ctrl_role_transform.h"
#include "act/preview/act_edit_driver.h"
#include "act/system/act_runtime_data.h"
#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/ear.h"
#include "demo/phone.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "graphics/post/screen_white.h"
#include "platform/core/clock.h"
#include "platform/scene/scene.h"
#include "view/camera/vorn_main_camera.h"

namespace demo {
namespace {
using namespace platform;

// Sets up a small fight without a server, plays skills by key presses and tells each change that
// can be seen or heard. Preview owns the fighters and the editing components, and its Look
// compares the present state with the last one at each step of a wait. Press starts a new account,
// the Until methods let time pass and fill it, and HasSeen searches it. The functions after the
// class each play one act and check its account. They run in a fixed order, because each finds the
// fighters and the skill data as the one before left them.
constexpr int32_t TriedSlash = 1001, TriedLunge = 1006, DummyRecord = 1006, SwordRecord = 103;
constexpr Key SlashKey = Key::Q, LungeKey = Key::W, ChainKey = Key::J;

// As "held, thrown back and raised".
std::string Join(const std::vector<std::string_view>& words) {
  // Needs at least one word, since the size less one would wrap around for an empty list. Both
  // callers test for that first.
  const std::span most(words.data(), words.size() - 1);
  return most.empty() ? std::string(words.back())
                      : fmt::format("{} and {}", fmt::join(most, ", "), words.back());
}

// What a blow does to somebody.
std::string FateOf(const ACTActor& who) {
  const ACTActorController& moves = *who.actorController;
  std::vector<std::string_view> fate;
  // An animator with speed 0 counts as held. The words are always added in the order held, thrown
  // back, raised or falling, and the checks further down rely on that order.
  if (who.animationController->GetAnimator()->speed == 0) fate.emplace_back("held");
  if (moves.GetHorizontalSpeed() != Vector3::Zero) fate.emplace_back("thrown back");
  if (!who.actorState->GetOnGround()) fate.emplace_back(moves.GetMovement().y < 0 ? "falling" : "raised");
  // UntilAllIsOver compares with this very text, so both must change together.
  return fate.empty() ? "free again" : Join(fate);
}

// Nobody obeys this. A preview can only show what the skill asks for.
std::string FreedomOf(const ACTDataState& state) {
  // SpeedMlp is a factor, so 0.5 is told as 50 %.
  return fmt::format("at {:.0f} % of his speed, {} to turn, {} to move", state.SpeedMlp * 100,
                     state.CanTurn ? "free" : "not free", state.CanMove ? "free" : "not free");
}

std::string EffectsInSight() {
  std::vector<std::string_view> effects;
  for (const std::string_view name : {"Dust", "SlashArc", "BladeWave", "BladeBeam", "Sparks"}) {
    // Effects are listed in the order of this table and not in that of their appearance, so the
    // text changes only when an effect comes or goes.
    if (Scenes::Find(fmt::format("{}(Clone)", name))) effects.push_back(name);
  }
  if (Camera::Main()->GetOwner().Get<ScreenWhite>()->overlay.Alpha > 0) effects.emplace_back("a flash");
  return effects.empty() ? "nothing more" : Join(effects);
}

// Climbs from the camera to its topmost ancestor. If the camera has no parent, nobody carries it.
std::string CarrierOfCamera() {
  Ref<SceneObject> carrier = Camera::Main()->GetOwner();
  while (const Ref<SceneObject> above = carrier->GetParent()) carrier = above;
  if (carrier == Camera::Main()->GetOwner()) return "nobody";
  const std::string_view name = carrier->GetName();
  // Cuts the name at the first bracket, so LungeChase(Clone) becomes LungeChase. A name without
  // one stays whole.
  return std::string(name.substr(0, name.find('(')));
}

// The scene in which skills are tried. It tells what one sees and hears, whenever that changes.
class Preview {
 public:
  explicit Preview(Tour& tour);

  // Times are told from here on.
  void Press(Key key);
  // Goes on until so many seconds after the key.
  void Until(double seconds);
  void UntilAllIsOver();
  // Whether that was told since the last key.
  bool HasSeen(std::string_view words) const;
  void PutFightersBack() { scene->Get<ACTEditCtrlRoleTransform>()->ReadTransformInfo(); }

  Tour& tour;
  const Ref<ACTActor> guard, wolf, dummy;
  size_t mostAfterimages = 0;  // since the last key
  int skills = 0;              // likewise

 private:
  // One thing to watch: look describes it as it is now, and last holds the text from the previous
  // look. Only a difference between them is told.
  struct Sight {
    std::string_view subject;
    std::function<std::string()> look;
    std::string last = {};
  };

  void Look();
  template <class... Args> void Tell(fmt::format_string<Args...> format, Args&&... arguments) {
    told.push_back(fmt::format(format, std::forward<Args>(arguments)...));
    tour.Tell("  {:.2f} s: {}", Clock::GameTime() - start, told.back());
  }

  const Ref<SceneObject> scene = SceneObject::Create("Preview");
  std::vector<Sight> sights;
  std::shared_ptr<ACTDoSkill> skill;
  size_t afterimages = 0;
  double start = 0;
  std::vector<std::string> told;
  // Declared last, because its callback uses start and told. Members are built in the order of
  // declaration and destroyed in reverse, so both exist as long as the ear does.
  const Ear ear;
};

Preview::Preview(Tour& tour)
    : tour(tour),
      guard(Take(tour, GuardRecord, {-13, 0, -8}, 90)),
      wolf(Take(tour, WolfRecord, {-6.6f, 0, -8}, 270)),
      dummy(Take(tour, DummyRecord, {-4.9f, 0, -7.8f}, 270)),
      ear([this](std::string_view sound) { Tell("one hears {}", sound); }) {
  // These functions hold this, so a Preview must stay where it was built.
  sights = {{"the guard plays", [this] { return std::string(StateOf(*guard)); }},
            {"the guard is", [this] { return FreedomOf(*guard->actorState); }},
            {"the camera is carried by", CarrierOfCamera},
            {"one sees", EffectsInSight},
            {"the wolf is", [this] { return FateOf(*wolf); }},
            {"the dummy is", [this] { return FateOf(*dummy); }}};

  Camera::Main()->GetOwner().Add<VornMainCamera>();
  guard->equipController->equipWeapon.PutOn({.equipID = SwordRecord});
  guard->equipController->PackUpWeapon(false);

  scene->Add<ACTEditDriver>()->CustomSetting = {guard, {{SlashKey, TriedSlash}, {LungeKey, TriedLunge}}};
  // The chain names a lunge and two slashes, which are the three skills that PlayTheChain counts.
  scene->Add<ACTEditContiAttack>()->CustomSettingContiAttack = {
      guard, {{true, TriedLunge, 900}, {true, TriedSlash, 500}, {true, TriedSlash, 0}}};
  const Ref<ACTEditCtrlRoleTransform> places = scene->Add<ACTEditCtrlRoleTransform>();
  places->theAttacker.role = guard->GetTransform();
  places->theVictime.role = wolf->GetTransform();
  // Keeps the starting places for PutFightersBack, so the roles must be set before. The dummy has
  // no role here and is not put back.
  places->SaveTransformInfo();
}

void Preview::Press(Key key) {
  // Takes in the present state without telling it, so that the account holds only what changes
  // after the key.
  for (Sight& sight : sights) sight.last = sight.look();
  told.clear();
  // The skill and afterimages that Look compares with are not reset. The acts press a key only
  // after UntilAllIsOver, when the guard has no action and no afterimage is left.
  mostAfterimages = skills = 0;
  start = Clock::GameTime();
  Keyboard::Instance().Press(key);
  Keyboard::Instance().Release(key);
}

// Counts from the key and not from this call: after a wait until 0.33, a wait until 0.75 takes
// only the remaining 0.42 seconds.
void Preview::Until(double seconds) {
  tour.StepUntil("a moment of the skill", [&] {
    Look();
    return Clock::GameTime() - start >= seconds;
  });
}

void Preview::UntilAllIsOver() {
  tour.StepUntil("the end of the fight", [&] {
    Look();
    // Without the count of skills this could be true at once, before the key has had its effect.
    // The dummy is not waited for.
    return skills > 0 && !guard->action && FateOf(*wolf) == "free again" && afterimages == 0;
  });
}

void Preview::Look() {
  // Compares the skill objects themselves, so a skill that directly follows another is counted and
  // told as a new beginning, with no end told in between.
  if (const auto before = std::exchange(skill, guard->action); skill != before) {
    Tell("{}", skill ? "a skill begins" : "the skill is over");
    if (skill) ++skills;
  }
  for (auto& [subject, look, last] : sights) {
    const std::string now = look();
    // The exchange stores the new text and returns the old one, so a state is told once and not at
    // every step.
    if (std::exchange(last, now) != now) Tell("{} {}", subject, now);
  }
  const size_t before = std::exchange(afterimages, CountAfterimages());
  // Growth is told at once, but fading only when none is left. A count that goes 0, 2, 3, 1, 0
  // gives the lines for 2 and 3 and then the last one.
  if (afterimages > before) Tell("afterimages behind him: {}", afterimages);
  if (before > 0 && afterimages == 0) Tell("the last afterimage has faded");
  mostAfterimages = std::max(mostAfterimages, afterimages);
}

// Looks for a part of a line, so the words must stand in it just as Look joined them.
bool Preview::HasSeen(std::string_view words) const {
  return std::ranges::any_of(told, [&](const std::string& line) { return line.find(words) != line.npos; });
}

// Takes a picture so many seconds after the key.
void TakePictureAt(Preview& preview, double seconds, std::string_view name) {
  preview.Until(seconds);
  preview.tour.TakePicture(name);
}

void LungeFromAfar(Preview& preview, Stage& stage) {
  stage.LookAt({-8.9f, 1.1f, -8}, 0, 7, 8);
  preview.tour.Tell(
      "W: he lunges at the wolf. The author has taken the ride of the camera out of the skill.");
  const auto& ride = ACTRunTimeData::GetSkillData(TriedLunge)->CameraAnimationList.front();
  // This changes the skill's own data, not a copy for this act. It must happen before the key and
  // be undone afterwards, since the next act expects the ride.
  ride->IsUsed = false;
  preview.Press(LungeKey);
  TakePictureAt(preview, 0.33, "dash");
  stage.LookAt({-6.8f, 1.3f, -8}, 0, 4.5f, 6);
  TakePictureAt(preview, 0.75, "thrown");
  preview.UntilAllIsOver();
  ride->IsUsed = true;
  Tour::Expect("a row of afterimages", preview.mostAfterimages >= 4);
  // All three words must have been true in one and the same look, because each look makes one
  // line.
  Tour::Expect("a wolf in the air", preview.HasSeen("the wolf is held, thrown back and raised"));
  Tour::Expect("a dummy that stands firm",
               preview.HasSeen("the dummy is held") && !preview.HasSeen("the dummy is thrown"));
}

void LungeFromTheRide(Preview& preview) {
  preview.PutFightersBack();
  preview.tour.Tell("W: he lunges again, and the camera goes along.");
  preview.Press(LungeKey);
  TakePictureAt(preview, 0.78, "ride");
  preview.UntilAllIsOver();
  // Press takes in the first carrier silently, so the line with nobody appears only if the camera
  // was carried and then let go.
  Tour::Expect("a ride", preview.HasSeen("carried by LungeChase") && preview.HasSeen("carried by nobody"));
}

// The fighters are not put back here, so he slashes from where the second lunge has left them.
void SlashAtBoth(Preview& preview) {
  preview.tour.Tell("Q: he slashes at both.");
  preview.Press(SlashKey);
  TakePictureAt(preview, 0.33, "slash");
  preview.UntilAllIsOver();
}

void PlayTheChain(Preview& preview) {
  // Two acts have moved the fighters by now, and the lunge that opens the chain needs its distance
  // again.
  preview.PutFightersBack();
  preview.tour.Tell("J: a lunge and two slashes, each as soon as the one before lets it begin.");
  preview.Press(ChainKey);
  preview.UntilAllIsOver();
  Tour::Expect("three skills", preview.skills == 3);
}
}  // namespace

void PlayPreview(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.StartPastTheBar();
  Stage stage(tour);
  stage.LoadCamp();
  Preview preview(tour);
  tour.Step(30);
  tour.Tell("A guard stands at {}. A wolf is {:.1f} m before him, and a straw dummy behind it.",
            ToText(preview.guard->GetPosition()),
            Length(preview.wolf->GetPosition() - preview.guard->GetPosition()));
  LungeFromAfar(preview, stage);
  LungeFromTheRide(preview);
  SlashAtBoth(preview);
  PlayTheChain(preview);
}
}  // namespace demo
