// A phone starts the action system. Before the main camera one character tries each kind of effect on the
// other: at a place, on a bone, on the body that is struck, in flight, and as a beam between the two. A crowd
// of small effects finds no room at low quality, and a bullet takes its time while the game's time is slowed.

#include <fmt/ranges.h>

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "act/system/act_time_scale_manager.h"
#include "audio/game_object_sound_manager.h"
#include "demo/chapters.h"
#include "demo/phone.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "platform/core/clock.h"
#include "platform/media/audio_source.h"
#include "platform/render/line_renderer.h"
#include "platform/render/scene_look.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/object_pool.h"

namespace demo {
namespace {
using namespace platform;

// The skill whose events supply the sound and the effects of the body, the tracer, the bullet and
// the laser.
constexpr int32_t SlashSkill = 1001;

ACTVisualFXManager& Effects() { return ACTVisualFXManager::GetInstance(); }

// Callers dereference the result at once, so index and type must belong together: 6 is a sound, 9
// a hit on a body, 13 a tracer, 14 a bullet and 15 a laser.
template <class Event> std::shared_ptr<const Event> EventOfSlash(int32_t index) {
  return ACTRunTimeData::GetEventBySkillIDAndEventIdx(SlashSkill, index)->As<const Event>();
}

// The two on the stage, and what the effects call back.
class Players final : public Object {
 public:
  // They stand 4 m apart on the x axis and face each other, the guard by a yaw of 90 and the mage
  // by 270. Make is static and gets all it needs as arguments, so it can run here before the other
  // members are set.
  Players(Tour& tour, Stage& stage)
      : guard(Make(stage, GuardRecord, "Equipment/Weapon/Sword.prefab", {-2, 0, 0}, 90)),
        mage(Make(stage, MageRecord, "Equipment/Weapon/Staff.prefab", {2, 0, 0}, 270)),
        tour(tour) {}

  // The action is bound to this object, so the players must outlive each effect that may still
  // call back. ClearTheStage releases the effects while they are alive.
  Action<> Hit() { return Action<>::Of<&Players::OnHit>(this); }
  Action<Vector3> Landing() { return Action<Vector3>::Of<&Players::OnLanded>(this); }

  const Ref<ACTActor> guard, mage;
  // Grows with both kinds of callback and is not set back. Show and TimeFlight compare it with the
  // value they noted before.
  int callbacks = 0;
  std::vector<std::string> way;  // places by which the effect has flown so far

 private:
  // One record chooses both the model's path and the actor made from it. The weapon is hung into
  // its slot before loading, so the object comes to CreateActor already armed.
  static Ref<ACTActor> Make(Stage& stage, int32_t record, const char* weapon, Vector3 place, float yaw) {
    const Thing actor{
        .path = ACTSystemAdapter::GetActorModelPath(record), .state = "ready", .place = place, .yaw = yaw};
    const Thing armed = actor.Holding({weapon}, "slot_weapon_right");
    return ACTSystemDriver::actorManager().CreateActor(*stage.Load(armed), record);
  }

  void OnHit() { CallBack("it has reached the mage"); }
  void OnLanded(Vector3 place) { CallBack(fmt::format("it has landed at {}", ToText(place))); }
  void CallBack(std::string_view news) {
    ++callbacks;
    // Show fills the way frame by frame and empties it at the end. In TimeFlight it is therefore
    // empty, and the news comes without a list of places.
    if (!way.empty()) tour.Tell("  It flies by {}.", fmt::join(way, " "));
    tour.Tell("  It calls back: {}.", news);
  }

  Tour& tour;
};

// One effect to show, and the object that one sees of it.
struct Number {
  // Names the wait for the object and the picture as well.
  const char* name;
  const char* where;
  const char* object;
  // Counted from the frame in which the object was found. It must be less than the life of the
  // effect, or the loop in Show ends before the picture is taken.
  int pictureAfter;  // frames
  int callbacks;
  // A plain function pointer, so the lambdas in the table can capture nothing and get the players
  // as an argument.
  void (*play)(Players& players);
};
// BladeBeam and BladeWave each serve two entries. Show runs until no effect is live, so the next
// entry doesn't find the object of an earlier one.
constexpr Number Numbers[] = {
    {"bone", "On a bone of the guard", "BladeBeam", 8, 0,
     [](Players& players) { Effects().PlayACTVisualFX(2, players.guard, 0.8f); }},
    {"skin", "On his skin", "FrostSkin", 30, 0,
     [](Players& players) { Effects().PlayACTVisualFX(12, players.guard, 1.5f); }},
    {"feet", "At his feet", "EmberStep", 8, 0,
     [](Players& players) {
       for (const int foot : {0, 1}) Effects().PlayFootVisualFX(10, players.guard, foot);
     }},
    {"place", "At a place", "IceBurst", 8, 0,
     [](Players&) {
       Effects().PlayACTVisualFX(3, Vector3{0, 0, 1});
     }},
    {"body", "On the mage, who is struck", "Sparks", 3, 0,
     [](Players& players) {
       Effects().PlayACTEventVisualFX(*EventOfSlash<ACTEventBeHitVisualFX>(9), players.mage, {}, 0,
                                      VisualFXPriority::H, players.guard);
     }},
    {"tracer", "A tracer after the mage", "BladeWave", 4, 1,
     [](Players& players) {
       Effects().PlayACTTracer(*EventOfSlash<ACTEventTracerVisualFX>(13), players.guard, players.mage,
                               players.Hit());
     }},
    {"bullet", "A bullet to where the mage stands", "BladeWave", 5, 1,
     [](Players& players) {
       // The mage's place is read at the moment of the shot and passed as a point, while the
       // tracer above is given the mage himself.
       Effects().PlayACTBullet(*EventOfSlash<ACTEventBulletVisualFX>(14), players.guard,
                               players.mage->GetPosition(), players.Landing());
     }},
    {"laser", "A laser from the guard to the mage", "BladeBeam", 3, 0,
     [](Players& players) {
       Effects().PlayACTLaser(*EventOfSlash<ACTEventLaserVisualFX>(15), players.guard, players.mage, {});
     }},
};

// In the dark one sees what glows.
void LetNightFall(Stage& stage) {
  stage.ShowSky("Sky/Dusk.mat");
  SceneLook& look = SceneLook::Instance();
  look.ambientLight = {0.26f, 0.28f, 0.4f};
  look.sunlight = {0.3f, 0.32f, 0.4f};
}

// Instances carry "(Clone)" after the name of their prefab, so "Sparks" is sought as
// "Sparks(Clone)". The result is null while there is none.
Ref<SceneObject> FindObject(std::string_view name) { return Scenes::Find(fmt::format("{}(Clone)", name)); }

// Shows one effect to its end.
void Show(Tour& tour, Players& players, const Number& number) {
  // Count and time are noted before the effect starts, so that nothing it does in its first frames
  // is missed.
  const int callbacksBefore = players.callbacks;
  const double start = Clock::GameTime();
  number.play(players);
  // The object may come some frames after the call. The line below dereferences it and relies on
  // this wait.
  tour.StepUntil(number.name, [&] { return bool(FindObject(number.object)); });
  tour.Tell("{}: {} begins at {}.", number.where, number.object,
            ToText(FindObject(number.object)->GetTransform().GetPosition()));

  players.way.clear();
  for (int frame = 0; Effects().CountLive() > 0; ++frame) {
    // An effect can still count as live while its object can't be found, so the object is sought
    // in each frame and may be null.
    if (const Ref<SceneObject> object = FindObject(number.object)) {
      players.way.push_back(ToText(object->GetTransform().GetPosition()));
      const Ref<LineRenderer> line = object->Get<LineRenderer>();
      // A line whose ends coincide has no length to tell of. For effects without a LineRenderer
      // the check fails on the null reference.
      if (frame == number.pictureAfter && line && line->start != line->end)
        tour.Tell("  It stretches from {} to {}.", ToText(line->start), ToText(line->end));
    }
    // Stands outside the search for the object, so the picture is taken in this frame whether or
    // not the object is there.
    if (frame == number.pictureAfter) tour.TakePicture(number.name);
    tour.Step();
  }
  players.way.clear();
  tour.Tell("  It is gone after {:.1f} s.", Clock::GameTime() - start);
  // The number must match exactly: a tracer that calls back twice fails as much as one that
  // doesn't, and the laser must not count at all.
  Tour::Expect("the callbacks", players.callbacks - callbacksBefore == number.callbacks);
}

void PlaySound(Tour& tour, const Players& players) {
  const ACTHitSound& sound = EventOfSlash<ACTEventSoundFX>(6)->HitSoundList.front();
  const Ref<AudioSource> source = players.guard->GetOwner().Add<AudioSource>();
  ACTSystemDriver::GetInstance()->SoundPlayer->Play(*source, sound.Clip_Name, 1, false);
  // The start is awaited first. If the source weren't playing yet, the wait for the end would be
  // over at once and the time would be near zero.
  tour.StepUntil("the sound", [&] { return source->IsPlaying(); });
  const double start = Clock::RealTime();
  tour.StepUntil("its end", [&] { return !source->IsPlaying(); });
  tour.Tell("A sound at the guard: {} plays for {:.1f} s.", std::string_view(sound.Clip_Name),
            Clock::RealTime() - start);
}

void CrowdTheStage(Tour& tour) {
  constexpr int Asked = 16;
  ACTSystemDriver::GetInstance()->CurVisualQuality = 0;
  int playing = 0;
  for (int i = 0; i < Asked; ++i) {
    // Two rows of eight, 1 m apart in a row and 2 m between rows: number 0 stands at x -3.5, z 2,
    // number 7 at x 3.5, and number 8 begins the next row at z 4.
    const Vector3 place{-3.5f + i % 8, 0, 2.0f + 2 * (i / 8)};
    // An effect that finds no room gives 0, so the sum counts those that play.
    playing += Effects().PlayACTVisualFX(3, place, 1, 0, VisualFXPriority::L) != 0;
  }
  tour.Tell("At low quality {} of {} effects of low priority find room.", playing, Asked);
  // Holds as long as the limit is not above the 16 asked for and no other effect is live. Show has
  // waited for that.
  Tour::Expect("the limit", playing == ACTVisualFXManager::qualityVisualFXLimits[0]);
  tour.Step(10);
  tour.TakePicture("crowd");
  ACTSystemDriver::GetInstance()->CurVisualQuality = 2;
  tour.StepUntil("their end", [] { return Effects().CountLive() == 0; });
}

// The flight of a bullet, in real seconds.
double TimeFlight(Tour& tour, Players& players) {
  const int before = players.callbacks;
  // Real time, because the clock of the game is slowed along with the bullet and would hide the
  // delay.
  const double start = Clock::RealTime();
  Effects().PlayACTBullet(*EventOfSlash<ACTEventBulletVisualFX>(14), players.guard,
                          players.mage->GetPosition(), players.Landing());
  tour.StepUntil("the landing", [&] { return players.callbacks > before; });
  return Clock::RealTime() - start;
}

void SlowTheTime(Tour& tour, Players& players) {
  tour.Tell("The same bullet twice. The second time all runs at a fifth of its speed, for a second.");
  const double usual = TimeFlight(tour, players);
  ACTTimeScaleManager::GetInstance().KeepTimeScale(0.2f, 1);
  const double slowed = TimeFlight(tour, players);
  tour.Tell("The first needs {:.2f} s, and the second {:.2f} s more.", usual, slowed - usual);
  // At a fifth of the speed, one real second moves the game by 0.2 s and costs a longer flight 0.8
  // s. Half a second leaves room for the length of the frames.
  Tour::Expect("a late landing", slowed > usual + 0.5);
  tour.StepUntil("the usual time", [] { return Clock::TimeScale() == 1; });
}

// Counts the entries of the table, that is the assets with a count, and not the sum of their
// references.
size_t CountReferences() { return AssetStatus::GetAssetReferenceCountDict().size(); }

// `others` are the counted references that there were at first.
void ClearTheStage(Tour& tour, const Players& players, size_t others) {
  for (const Ref<ACTActor>& actor : {players.guard, players.mage}) Destroy(Ref(actor->GetOwner()));
  Effects().ReleaseACTVisualFx();
  ACTSystemDriver& driver = *ACTSystemDriver::GetInstance();
  driver.ObjectPool->ClearPool();
  GameObjectSoundManager::ClearPool();
  // The step lets the destruction and the emptied pools take effect before anything is counted.
  tour.Step();
  const int pooled = driver.GetOwner().FindChild("ACTObjectPool")->GetChildCount();
  // Both numbers are unsigned. Were there fewer than at first, the difference would wrap to a huge
  // number, and the check below would fail too.
  const size_t references = CountReferences() - others;
  tour.Tell("All is released: {} live effects, {} pooled objects, {} counted references.",
            Effects().CountLive(), pooled, references);
  Tour::Expect("nothing left", Effects().CountLive() == 0 && pooled == 0 && references == 0);
}
}  // namespace

void PlayEffects(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.StartPastTheBar();
  const ACTSystemData& data = ACTSystemDriver::GetInstance()->SystemData;
  tour.Tell("The action system's records: actors {}, skills {}, effects {}, equipment {}.",
            data.ActorList.GetDict().Count(), data.SkillList.GetDict().Count(),
            data.VisualFXList.GetDict().Count(), data.EquipmentList.GetDict().Count());

  Stage stage(tour);
  stage.LoadCamp({0, 0, 5});
  LetNightFall(stage);
  // Taken after the camp and before the players. Earlier, the camp would look like something left
  // behind; later, what the players hold would be missing from the result.
  const size_t ofCamp = CountReferences();
  Players players(tour, stage);
  stage.LookAt({0, 1, 0}, 0, 6.5f, 14);
  tour.Tell("A guard stands at {}. He faces a mage at {}.", ToText(players.guard->GetPosition()),
            ToText(players.mage->GetPosition()));
  for (const Number& number : Numbers) Show(tour, players, number);
  PlaySound(tour, players);
  CrowdTheStage(tour);
  SlowTheTime(tour, players);
  ClearTheStage(tour, players, ofCamp);
}
}  // namespace demo
