// A player stands among others on a feast day. Music plays, and steps back for a voice. She goes through her
// settings (settings.lua), and sees more or less of the others and of the camp. Then she stands idle, a wolf
// bites her while she picks herbs, and she strikes it from the saddle. The scripts hear of all that, and the
// server of her touches.

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <string_view>

#include "act/actor/act_actor.h"
#include "act/equip/act_equip_controller.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hand.h"
#include "demo/hero.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "engine/core/entity/entity_mgr.h"
#include "loader/screens/progress_bar.h"
#include "platform/core/clock.h"
#include "platform/core/display.h"
#include "platform/media/audio_listener.h"
#include "platform/media/audio_source.h"
#include "platform/render/renderer.h"
#include "platform/scene/scene.h"
#include "view/input/player_operate_log.h"

namespace demo {
namespace {
using namespace platform;

// ---- What one hears ----

// Waits until that music plays at that volume, and gives the lowest one on the way.
float WaitForMusic(Game& game, std::string_view name, float volume) {
  const Ref<SceneObject> slot = Scenes::Find("Driver/BgMusicSlot");
  float lowest = 1;
  game.WatchUntil(name, [&] {
    const Ref<AudioSource> source = slot->Get<AudioSource>();
    if (!source || !source->IsPlaying()) return false;
    lowest = std::min(lowest, source->GetVolume());
    return source->clip->name == name && std::abs(source->GetVolume() - volume) < 0.005f;
  });
  game.tour.Tell("One hears {} at {:.0f} %.", name, volume * 100);
  return lowest;
}

void HearMusic(Game& game) {
  game.tour.Tell("A script plays the music of the camp.");
  RunScript("LuaFacade.PlayBgMusic(1, true, true)");
  WaitForMusic(game, "Campfire", 0.6f);
  game.tour.Tell("That of the marsh follows.");
  RunScript("LuaFacade.PlayBgMusic(2, true, true)");
  Tour::Expect("a moment of silence between the two", WaitForMusic(game, "Reeds", 0.5f) < 0.05f);
  game.tour.Tell("A voice says welcome.");
  RunScript("LuaFacade.PlaySound(20001)");
  WaitForMusic(game, "Reeds", 0.25f);
  WaitForMusic(game, "Reeds", 0.5f);
}

void TellEar(Tour& tour) {
  const SceneObject& ear = AudioListener::GetLive()->GetOwner();
  tour.Tell("One hears the world through {}, at {}.", ear.GetName(), ToText(ear.GetTransform().GetPosition()));
}

// ---- What one sees ----

bool IsSeen(const SceneObject& object) {
  const auto isSeen = [](const Ref<Renderer>& part) { return part->IsVisible(); };
  return std::ranges::any_of(object.GetAllInChildren<Renderer>(), isSeen);
}
bool IsSeen(const ACTEquipComponent& piece) {
  const auto isSeen = [](const Ref<SceneObject>& object) { return IsSeen(*object); };
  return std::ranges::any_of(piece.GetObjects(), isSeen);
}

// How many players, with what belongs to them.
struct Sight {
  bool operator==(const Sight&) const = default;
  std::string ToText() const {
    return fmt::format("{} players, {} pairs of wings, {} owlets and {} pets", players, wings, owlets, pets);
  }

  int players = 0, wings = 0, owlets = 0, pets = 0;
};

Sight Look() {
  Sight sight;
  for (const Ref<Entity>& entity : EntityMgr::Instance().GetEntitys().GetAll()) {
    const Ref<EntityCreature> creature = entity.As<EntityCreature>();
    if (!creature || !creature->actor) continue;
    const ACTActor& model = *creature->actor;
    if (creature->entityType == "Pet") sight.pets += IsSeen(model.GetOwner());
    if (!creature->IsAvatar()) continue;
    sight.players += IsSeen(model.boneController->GetHumanBody()->GetOwner());
    sight.wings += IsSeen(model.equipController->equipWing);
    sight.owlets += IsSeen(model.equipController->equipGuard);
  }
  return sight;
}

constexpr struct {
  const char* option;
  const char* value;
  Sight seen;
  const char* picture = nullptr;
} Choices[] = {
    {"wings", "false", {.players = 9, .owlets = 2, .pets = 4}},
    {"owlets", "false", {.players = 9, .pets = 4}},
    {"pets", "false", {.players = 9}, "plain"},
    {"others", "false", {.players = 1}, "alone"},
    {"others", "true", {.players = 9}},
    {"crowd", "3", {.players = 4}},
    {"crowd", "20", {.players = 9}},
    {"pets", "true", {.players = 9, .pets = 4}},
    {"owlets", "true", {.players = 9, .owlets = 2, .pets = 4}},
    {"wings", "true", {.players = 9, .wings = 9, .owlets = 2, .pets = 4}},
};

void Choose(std::string_view option, std::string_view value) {
  RunScript(fmt::format("ChangeSetting('{}', {})", option, value));
}

void ChooseWhomToSee(Tour& tour) {
  tour.Tell("She sees {}.", Look().ToText());
  for (const auto& [option, value, seen, picture] : Choices) {
    Choose(option, value);
    tour.Step(3);
    tour.Tell("  {} = {}: {}", option, value, Look().ToText());
    Tour::Expect(seen.ToText(), Look() == seen);
    if (picture) tour.TakePicture(picture);
  }
}
}  // namespace

void PlaySettings(Tour& tour) {
  tour.ShowOnly({"first package"});
  Phone phone(tour);
  phone.Start();
  {
    Game game(phone, "settings");
    game.Boot();
    TellEar(tour);
    game.WatchForPlayer("PlayerAvatar");
    game.WatchUntil("the models", [] { return bool(Player().actor); });
    RunScript("VornWorld.Player:SetCurWing(901, 1, 1, 0, 0, 0)");
    game.WatchUntil("others", After(4));
    TellEar(tour);
    Player().actor->TurnTo({0, 180, 0});
    LookFrom(tour, {18, 0, 0}, 11);
    tour.TakePicture("crowd");
    HearMusic(game);
    ChooseWhomToSee(tour);
  }
  tour.Stop();
  Tour::Expect("no object left", Object::Count() == 0);
}
}  // namespace demo
