// The people, beasts and things of the sample world. A warrior shows how an animator goes from state to
// state. With pictures, all stand before the main camera, and the last ones show the camp full of life.

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <ranges>
#include <set>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "demo/stage.h"
#include "engine/core/constants/physics_layer_define.h"
#include "platform/animation/animator.h"
#include "platform/picture/pictures.h"
#include "platform/render/camera.h"
#include "platform/render/particle_renderer.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/render/trail_renderer.h"
#include "platform/script/binding.h"
#include "resource/pool/asset_manifest.h"

namespace demo {
namespace {
using namespace platform;

constexpr const char* GuardPath = "Characters/Avatar/101/101.prefab";
constexpr const char* CallerPath = "Characters/Avatar/102/102.prefab";
constexpr const char* Lawn = "Scenery/Lawn.prefab";

constexpr const char* RightHand = "slot_weapon_right";
constexpr const char* LeftHand = "slot_weapon_left";
constexpr const char* Wings = "slot_wing";
constexpr const char* Saddle = "bip_ride";

// `share` is how much of the state has passed.
Thing Guard(const char* state = "", float share = 0) { return {GuardPath, state, share}; }
Thing Caller(const char* state = "", float share = 0) { return {CallerPath, state, share}; }
Thing Monster(std::string_view name, const char* state = "", float share = 0) {
  return {fmt::format("Characters/Monster/{}.prefab", name), state, share};
}
// The horse is the thing that is returned, and the rider hangs on its saddle. So `state` and
// `share` are those of the horse, and `NameOf` calls the pair "Horse (walk)".
Thing Rider(const Thing& who, const char* gait, float share) {
  const Thing horse{"Characters/Mount/Horse.prefab", gait, share};
  return horse.Wearing(who, Saddle);
}
Thing Weapon(std::string_view name) { return {fmt::format("Equipment/Weapon/{}.prefab", name)}; }
Thing Wing(std::string_view name) { return {fmt::format("Equipment/Wing/{}.prefab", name)}; }

struct Group {
  // Serves as the label of the check and as the name of the picture too, so no two groups should
  // share one.
  std::string name;
  std::vector<Thing> things;  // from the left
};

// The thing stands, walks, strikes with what it holds, and lies dead.
std::vector<Thing> Poses(const Thing& thing, float strike = 0.5f) {
  // `strike` is the moment at which the blow looks best, which differs from model to model: 0.45
  // for the guard, 0.25 for the stone warden. The share of 1 shows the end of the fall, with the
  // body on the ground.
  const std::pair<const char*, float> states[] = {{"idle", 0}, {"walk", 0.4f}, {"Slash", strike}, {"die", 1}};
  std::vector<Thing> poses;
  for (const auto& [state, share] : states) {
    // A copy, so the thing passed in keeps what it holds for the pose in which it strikes.
    Thing pose = thing.Facing(145);
    pose.state = state;
    pose.share = share;
    if (pose.state != "Slash") pose.held.clear();
    poses.push_back(pose);
  }
  return poses;
}

std::vector<Thing> PosesOfSkills(const Thing& sword) {
  std::vector<Thing> poses;
  // Only the first pair names its type. The type of the whole list follows from it, and the other
  // braces are turned into the same pair.
  for (const auto& [state, share] :
       {std::pair{"Whirl", 0.2f}, {"Whirl", 0.7f}, {"Gather", 0.5f}, {"Strike", 0.1f}, {"Strike", 0.4f}})
    poses.push_back(Guard(state, share).Holding(sword, RightHand).Facing(145));
  return poses;
}

std::vector<Group> CharacterGroups() {
  const Thing sword = Weapon("Sword"), staff = Weapon("Staff");
  const Thing fireflies{"Equipment/Effect/Fireflies.prefab"};
  return {
      {"guards", Poses(Guard().Holding(sword, RightHand), 0.45f)},
      {"skills", PosesOfSkills(sword)},
      {"callers", Poses(Caller().Holding(staff, RightHand), 0.45f)},
      {"archers", Poses(Monster("BanditArcher"))},
      {"wolves", Poses(Monster("GreyWolf"))},
      {"toads", Poses(Monster("MarshToad"))},
      {"wardens", Poses(Monster("StoneWarden"), 0.25f)},
      {"drakes", Poses(Monster("EmberDrake"))},
      {"horses", Poses({"Characters/Mount/Horse.prefab"})},
      {"dummies",
       {Monster("StrawDummy"), Monster("StrawDummy", "hurt", 0.25f), Monster("StrawDummy", "die", 1)}},
      {"riders",
       {Rider(Guard("ride_idle").Holding(sword, "slot_weapon_right_back"), "walk", 0.2f).Facing(120),
        Rider(Caller("ride_idle").Holding(staff, "slot_staff_back"), "run", 0).Facing(250)}},
      {"wings",
       {Guard("idle").Wearing(Wing("FeatherWing"), Wings).Holding(sword, RightHand),
        Caller("fly_idle").Wearing(Wing("IceWing"), Wings).Wearing(fireflies, "slot_effect"),
        Guard("ready")
            .Wearing(Wing("BatWing"), Wings)
            .Holding(Weapon("EmberDagger"), RightHand)
            .Holding(Weapon("FrostDagger"), LeftHand)}},
      {"frost",
       {Guard("ready").Holding({"Fx/Caller/FrostSkin.prefab"}, "body"),
        Caller("walk", 0.4f).Holding({"Fx/Caller/FrostSkinMid.prefab"}, "body")}},
      {"missiles", {Monster("IceShard").Facing(120), Monster("FrostOrb"), Monster("ArcherBow").Facing(200)}},
  };
}

// The people and beasts in the camp.
std::vector<Thing> Inhabitants() {
  const Thing sword = Weapon("Sword"), staff = Weapon("Staff");
  return {
      Guard("ready", 0.2f).Holding(sword, RightHand).At(-1.9f, -0.6f).Facing(150),
      Caller("ready", 0.5f)
          .Holding(staff, RightHand)
          .Wearing(Wing("FeatherWing"), Wings)
          .At(1.9f, 0)
          .Facing(215),
      Monster("BanditArcher", "walk", 0.2f).At(0.6f, -4.6f).Facing(165),
      Rider(Guard("ride_idle", 0.25f), "walk", 0.2f).At(-4.6f, -2.2f).Facing(115),
      Monster("StrawDummy").At(5.2f, 1.4f).Facing(150),
      Guard("Slash", 0.4f).Holding(sword, RightHand).At(6.5f, 0.9f).Facing(285),
      Monster("GreyWolf", "walk", 0.3f).At(8.4f, -3.4f).Facing(250),
      Monster("GreyWolf", "walk", 0.7f).At(9.8f, -2).Facing(240),
      Monster("MarshToad", "idle").At(-13.6f, -1.4f).Facing(140),
      Monster("StoneWarden", "idle").At(-11.5f, -7).Facing(130),
      Monster("EmberDrake", "ready", 0.3f).At(12.5f, -9).Facing(230),
  };
}

// A place to look at the camp from.
struct View {
  // The order of the members matters: `Views` fills them by position, and `ShowCamp` unpacks them
  // by position.
  const char* name;
  Vector3 point;
  float yaw;
  float distance = 12;
  float pitch = 30;
};
// The first four views keep the usual distance of 12 and pitch of 30. The last one goes back to 16
// and looks from a pitch of only 9, to take in more of the land.
constexpr View Views[] = {{"camp", {0, 0.9f, 0}, 0},
                          {"practice", {5.5f, 0.9f, 0}, -25},
                          {"pond", {-11.5f, 0.9f, -3}, -50},
                          {"drake", {11, 1.2f, -7}, 35},
                          {"land", {-1, 1.6f, 2}, -14, 16, 9}};

// Hears what the clips of its object send.
class ClipListener final : public Component {
 public:
  void OnFoot(int32_t foot) { heard.push_back(fmt::format("OnFoot {}", foot)); }
  void OnEvent(std::string_view text) { heard.push_back(fmt::format("OnEvent {}", text)); }
  void OnRider(int32_t number) { heard.push_back(fmt::format("OnRider {}", number)); }

  // `TellStates` empties this after each transition, so each line tells only what was heard during
  // its own.
  std::vector<std::string> heard;
};

// Clips send their events by name, and this ties the names to the methods. It is handed to the
// phone's start, which comes before `TellStates` adds the first listener.
void RegisterClipListener() {
  TypeRegistry::Instance()
      .Add<ClipListener, Component>("ClipListener")
      .Handler("OnFoot", &ClipListener::OnFoot)
      .Handler("OnEvent", &ClipListener::OnEvent)
      .Handler("OnRider", &ClipListener::OnRider);
}

// A parameter of the animator, and the state to which that value leads.
struct Transition {
  const char* parameter;
  float value;
  const char* state;
};
// The order is a path, as one animator goes through them all: each entry starts in the state where
// the one before it ended. A speed of 2 leads from standing to "walk", 5 from there to "run", and
// 0 back to "idle".
constexpr Transition Transitions[] = {
    {"Speed", 2, "walk"},      {"Speed", 5, "run"},   {"Speed", 0, "idle"},    {"Ready", 1, "ready"},
    {"CrashWall", 1, "ready"}, {"Action", 92, "die"}, {"Action", 43, "ready"}, {"Action", 103, "ride_idle"}};

void Write(Animator& animator, std::string_view parameter, float value) {
  const auto& known = animator.GetParameters();
  // The parameter must be one that the animator has, because the entry found is read at once. A
  // new row in `Transitions` needs a name that the guard's animator knows.
  const ParameterKind kind = std::ranges::find(known, parameter, &AnimatorParameter::name)->kind;
  if (kind == ParameterKind::Float) animator.SetFloat(parameter, value);
  // The table keeps all values as floats, so the action 92 is turned into a whole number here. A
  // trigger, further down, takes no value and is just set.
  if (kind == ParameterKind::Int) animator.SetInteger(parameter, ToInt(value));
  if (kind == ParameterKind::Bool) animator.SetBool(parameter, value != 0);
  if (kind == ParameterKind::Trigger) animator.SetTrigger(parameter);
}

// As in the game, the number of an action stays in its parameter for one frame.
void TellStates(Tour& tour, Stage& stage) {
  // The time each transition gets to settle. The goal is compared only with the last state, so
  // other states may be passed on the way.
  constexpr int Frames = 60;
  const Ref<SceneObject> guard = stage.Load({GuardPath});
  Animator& animator = *guard->Get<Animator>();
  const Ref<ClipListener> listener = guard->Add<ClipListener>();
  for (const auto& [parameter, value, goal] : Transitions) {
    std::vector<std::string> states;
    Write(animator, parameter, value);
    for (int frame = 0; frame < Frames; ++frame) {
      tour.Step();
      // `parameter` is a plain pointer to characters. Through the string_view the texts are
      // compared, where `==` on two pointers would compare addresses.
      if (parameter == std::string_view("Action")) animator.SetInteger(parameter, 0);
      const std::string state(animator.GetStateName(0));
      // Only a change is written down: frames in idle, idle, walk, walk become "idle, walk".
      if (states.empty() || states.back() != state) states.push_back(state);
    }
    tour.Tell("{} {}: {}. It heard {}.", parameter, value, fmt::join(states, ", "),
              listener->heard.empty() ? "nothing" : fmt::format("{}", fmt::join(listener->heard, ", ")));
    Tour::Expect(goal, states.back() == goal);
    listener->heard.clear();
  }
  Destroy(guard);
}

std::string NameOf(const Thing& thing) {
  // "Characters/Monster/GreyWolf.prefab" becomes "GreyWolf.prefab", then "GreyWolf", and with the
  // state "walk" it is "GreyWolf (walk)". The guard and the caller have numbers for file names, so
  // their names are set by hand.
  const std::string file = thing.path.substr(thing.path.rfind('/') + 1);
  std::string name = file.substr(0, file.find('.'));
  if (thing.path == GuardPath) name = "Guard";
  if (thing.path == CallerPath) name = "Caller";
  return thing.state.empty() ? name : fmt::format("{} ({})", name, thing.state);
}

// The names of those whom the camera sees, from the left.
std::string ListSeen(const std::vector<Thing>& things) {
  // The key is the place across the picture, so the map itself puts the names in order from left
  // to right.
  std::map<float, std::string> seen;
  for (const Thing& thing : things) {
    // A point above the feet is tested, so someone counts as seen by the body and not by the
    // ground under it.
    const Vector3 place = Camera::Main()->WorldToViewport(thing.place + Vector3::Up);
    // In the viewport the picture reaches from 0 to 1 both ways: 0.9 is 0.4 from the middle and
    // inside, 1.1 is 0.6 from it and outside. What lies behind the camera can fall into that range
    // too, which is why the depth must be above 0.
    const bool isSeen = place.z > 0 && std::abs(place.x - 0.5f) < 0.5f && std::abs(place.y - 0.5f) < 0.5f;
    if (isSeen) seen[place.x] = NameOf(thing);
  }
  return fmt::format("{}", fmt::join(std::views::values(seen), ", "));
}

// However long ago they were loaded, one sees all particles in the best moment of their lives, and no trail
// of the way to their place.
void PlayParticles(const SceneObject& object) {
  for (const Ref<TrailRenderer>& trail : object.GetAllInChildren<TrailRenderer>()) {
    trail->SetEnabled(false);
    trail->SetEnabled(true);
  }
  for (const Ref<ParticleRenderer>& particles : object.GetAllInChildren<ParticleRenderer>()) {
    // Particles that rise from a skinned mesh need to know which one, and must know it before they
    // start anew below.
    if (particles->shape == EmissionShape::SkinnedMesh)
      particles->source = object.GetInChildren<SkinnedMeshRenderer>();
    particles->SetEnabled(false);
    particles->SetEnabled(true);
    // An effect that loops needs a while to fill up, but a single burst has to be caught early,
    // before it is over.
    particles->Advance(particles->loops ? 3 : 0.25f);
  }
}

// As characters do in the game.
void CastShadow(const SceneObject& object) {
  for (const Ref<Renderer>& renderer : object.GetAllInChildren<Renderer>()) {
    // Particles keep the layer they have. All other renderers move to the layer of the actors.
    if (!renderer.As<ParticleRenderer>())
      renderer->GetOwner().SetLayer(PhysicsLayerDefine::Instance().LAYER_ACTOR);
  }
}

void Show(Tour& tour, Stage& stage, const Group& group) {
  std::vector<Ref<SceneObject>> row;
  std::vector<std::string> names;
  for (const Thing& thing : group.things) {
    row.push_back(stage.Load(thing));
    if (!thing.path.starts_with("Fx/")) CastShadow(*row.back());
    names.push_back(NameOf(thing));
  }
  tour.Step();
  // Played once before `LineUp`, so that the row is arranged with its effects already there.
  for (const Ref<SceneObject>& object : row) PlayParticles(*object);
  Tour::Expect(group.name, stage.LineUp(row));
  tour.Step();  // the shadows follow
  // `LineUp` may have moved the things, so trails and particles start again from where they now
  // stand.
  for (const Ref<SceneObject>& object : row) PlayParticles(*object);
  tour.Tell("{}, from the left: {}", group.name, fmt::join(names, ", "));
  tour.TakePicture(group.name);
  // The row goes before the next group is loaded, so a picture shows one group at a time.
  for (const Ref<SceneObject>& object : row) Destroy(object);
  tour.Step();
}

// All other templates that the main camera can see, by folders, the small ones first. Panels and marks on the
// ground have chapters of their own, and the effects of panels lie on a layer that only the camera of the
// interface sees.
std::vector<Group> OtherGroups(Tour& tour, Stage& stage, std::set<std::string> shown) {
  constexpr const char* Elsewhere[] = {"Scenes/", "GUI/", "Fx/Warning/", "Fx/Range/", "Characters/Shadow/"};
  constexpr size_t Few = 7;
  constexpr float Dwarfing = 8;  // times the smallest, which one would not see beside anything larger
  std::map<std::string, std::vector<std::pair<float, std::string>>> folders;
  for (const std::string& path : AssetManifest::Instance().GetAssetPaths()) {
    const bool isElsewhere =
        std::ranges::any_of(Elsewhere, [&](const char* folder) { return path.starts_with(folder); });
    // `insert` both asks and marks: it gives false for a path that was shown before. It stands
    // last, so that only paths which pass the other two tests are marked. `shown` is a copy, and
    // the caller's set stays as it was.
    if (!path.ends_with(".prefab") || isElsewhere || !shown.insert(path).second) continue;
    const Ref<SceneObject> object = stage.Load({path});
    tour.Step();
    // The effects have to be playing before the object is measured, or one made of nothing but
    // particles could seem to have no size.
    PlayParticles(*object);
    const float size = Length(Stage::BoundsOf(*object).extents);
    const bool isSeen = Layers::Bit(object->GetLayer()) & Camera::Main()->layers;
    // The key is the first folder: "Equipment/Wing/IceWing.prefab" goes to "Equipment". A size of
    // 0 means that there is nothing to see.
    if (size > 0 && isSeen) folders[path.substr(0, path.find('/'))].push_back({size, path});
    Destroy(object);
  }
  std::vector<Group> groups;
  for (auto& [folder, things] : folders) {
    // Sorts by size, and by path where sizes are equal, so the groups come out the same each time.
    std::ranges::sort(things);
    int number = 0;
    float smallest = 0;
    for (const auto& [size, path] : things) {
      // Sizes of 0.1, 0.5, 0.9 and 2 make two groups: 0.5 is below 8 * 0.1, 0.9 is above it and
      // opens the second, and 2 is below 8 * 0.9. An eighth thing opens a new group as well.
      // `number == 0` must be asked first, since `groups` may still be empty, or its last group
      // may belong to the folder before.
      if (number == 0 || groups.back().things.size() == Few || size > Dwarfing * smallest) {
        groups.push_back({fmt::format("{}-{}", folder, ++number), {}});
        smallest = size;
      }
      groups.back().things.push_back({path});
    }
  }
  return groups;
}

void ShowAll(Tour& tour, Stage& stage) {
  const Ref<SceneObject> lawn = stage.Load({Lawn});

  std::set<std::string> shown{Lawn, "Characters/People.prefab"};  // the latter has only what all people have
  for (const Group& group : CharacterGroups()) {
    Show(tour, stage, group);
    // Only the path of the thing itself is marked, not what it holds or wears. Swords, staffs and
    // wings therefore appear once more by themselves among the other groups.
    for (const Thing& thing : group.things) shown.insert(thing.path);
  }
  // The whole list is made before the first of these groups is shown, so each template has been
  // loaded, measured and destroyed once by then.
  for (const Group& group : OtherGroups(tour, stage, shown)) Show(tour, stage, group);
  Destroy(lawn);
  tour.Step();
}

void ShowCamp(Tour& tour, Stage& stage) {
  stage.LoadCamp();
  const std::vector<Thing> inhabitants = Inhabitants();
  for (const Thing& thing : inhabitants) stage.Load(thing);
  tour.Step(2);
  for (const auto& [name, point, yaw, distance, pitch] : Views) {
    // The camera has to be in place before `ListSeen`, which asks the main camera where each
    // inhabitant appears.
    stage.LookAt(point, yaw, distance, pitch);
    tour.Step();  // the shadows follow
    tour.Tell("{}, from the left: {}", name, ListSeen(inhabitants));
    tour.TakePicture(name);
  }
}
}  // namespace

void PlayGallery(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  tour.Hush("RenderTexture is null!");  // what the gate's air shows comes with a scene
  Phone phone(tour);
  phone.StartPastTheBar(RegisterClipListener);
  Stage stage(tour);
  TellStates(tour, stage);
  // Without pictures the chapter ends after the states, which are told in words alone.
  if (!Pictures::Instance().areWanted) return;
  // The rows come before the camp, because `ShowCamp` leaves the camp and its people standing, and
  // they would be in the way.
  ShowAll(tour, stage);
  ShowCamp(tour, stage);
}
}  // namespace demo
