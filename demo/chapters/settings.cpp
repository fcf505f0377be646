// A player stands among others on a feast day. Music plays, and steps back for a voice. She goes through her
// settings (settings.lua), and sees and hears more or less. Then she stands idle, a wolf bites her while she
// picks herbs, and she strikes it from the saddle. The scripts hear of all that, and the server of her
// touches.

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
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
#include "engine/core/entity/entity_mgr.h"
#include "graphics/quality/shadow_manager.h"
#include "platform/core/clock.h"
#include "platform/core/display.h"
#include "platform/media/audio_listener.h"
#include "platform/media/audio_source.h"
#include "platform/render/renderer.h"
#include "platform/scene/scene.h"

namespace demo {
namespace {
using namespace platform;

// The value is pasted into the script as Lua source, so a text needs its own quotes, as in
// "'high'", while numbers and booleans go in bare.
void Choose(std::string_view option, std::string_view value) {
  RunScript(fmt::format("ChangeSetting('{}', {})", option, value));
}

// ---- What one hears ----

// `owner` begins the name of the object that has the ear.
void TellEar(Tour& tour, std::string_view owner) {
  const Ref<AudioListener> ear = AudioListener::GetLive();
  // Compares only the beginning, since the name of an object may go on after that. It also raises
  // when there is no ear, before the next line uses it.
  Tour::Expect("an ear", ear && ear->GetOwner().GetName().starts_with(owner));
  tour.Tell("One hears the world through the object \"{}\".", ear->GetOwner().GetName());
}

// Waits until that clip plays at that volume, and gives the lowest one on the way.
float WaitToHear(Game& game, std::string_view name, float volume) {
  float lowest = 1;
  game.WatchUntil(name, [&] {
    for (const Ref<AudioSource>& source : Scenes::FindAll<AudioSource>()) {
      // Sources that are silent, have no clip or play another one are passed over. The first that
      // plays the wanted clip decides for this frame.
      if (!source->IsPlaying() || !source->clip || source->clip->name != name) continue;
      lowest = std::min(lowest, source->GetVolume());
      // Volumes fade in steps, so anything within half a percent counts as reached.
      return std::abs(source->GetVolume() - volume) < 0.005f;
    }
    return false;
  });
  game.tour.Tell("  One hears \"{}\" at {:.0f} %.", name, volume * 100);
  return lowest;
}

void HearMusic(Game& game) {
  Tour& tour = game.tour;
  tour.Tell("The music of the camp begins, and fades into that of the marsh.");
  RunScript("LuaFacade.PlayBgMusic(1, true, true)");
  WaitToHear(game, "Campfire", 0.6f);
  RunScript("LuaFacade.PlayBgMusic(2, true, true)");
  // 0.3 is half of the music's 0.6, so this waits for the middle of its way down.
  WaitToHear(game, "Campfire", 0.3f);
  // The lowest volume is measured from here on, after the old music has sunk to 0.3. The new one
  // must still be heard below 5 % then, so it can't have begun at its full 0.5.
  Tour::Expect("a soft beginning", WaitToHear(game, "Reeds", 0.5f) < 0.05f);
  tour.Tell("The music steps back for a voice, and returns.");
  RunScript("LuaFacade.PlaySound(20001)");
  WaitToHear(game, "Reeds", 0.25f);
  // Needed before the music is turned down: the voice had lowered it to 0.25, the very volume that
  // the next check waits for.
  WaitToHear(game, "Reeds", 0.5f);
  tour.Tell("She turns down the music, and sounds such as the fanfare.");
  Choose("music", "0.5");
  // Half of the 0.5 that it had.
  WaitToHear(game, "Reeds", 0.25f);
  Choose("sounds", "0.3");
  RunScript("LuaFacade.PlaySound(-1)");
  WaitToHear(game, "Fanfare", 0.3f);
}

// ---- What one sees ----

bool IsSeen(const SceneObject& object) {
  // One visible renderer is enough, so a model of many parts counts as seen until the last of them
  // is hidden.
  return std::ranges::any_of(object.GetAllInChildren<Renderer>(), &Renderer::IsVisible, &Ref<Renderer>::Get);
}
bool IsSeen(const ACTEquipComponent& piece) {
  return std::ranges::any_of(piece.GetObjects(), [](const auto& object) { return IsSeen(*object); });
}

// How many of each kind.
struct Sight {
  // Compares all four counts, so WaitToSee ends only when nothing is missing and nothing is too
  // much.
  bool operator==(const Sight&) const = default;
  std::string ToText() const {
    return fmt::format("players {}, wings {}, owlets {}, pets {}", players, wings, owlets, pets);
  }

  // The zeros let a Sight name only what is seen; whatever is left out must not be there.
  int players = 0, wings = 0, owlets = 0, pets = 0;
};
// She counts herself among the nine, and each of them wears wings.
constexpr Sight Everybody{.players = 9, .wings = 9, .owlets = 2, .pets = 4};

Sight Look() {
  Sight sight;
  for (const Ref<Entity>& entity : EntityMgr::Instance().GetEntitys().GetAll()) {
    const Ref<EntityCreature> creature = entity.As<EntityCreature>();
    // Creatures whose model hasn't come yet count as not seen, so a wait goes on until they are
    // there.
    if (!creature || !creature->actor) continue;
    const ACTActor& model = *creature->actor;
    // Comes before the test for avatars, which would skip the pets. The result of IsSeen is added
    // as 0 or 1.
    if (creature->entityType == "Pet") sight.pets += IsSeen(model.GetOwner());
    if (!creature->IsAvatar()) continue;
    // A player is judged by the body alone, not by everything on the model, since wings and owlets
    // are counted on their own.
    sight.players += IsSeen(model.boneController->GetHumanBody()->GetOwner());
    sight.wings += IsSeen(model.equipController->equipWing);
    sight.owlets += IsSeen(model.equipController->equipGuard);
  }
  return sight;
}

void WaitToSee(Game& game, const Sight& sight) {
  // Settings and models take effect over some frames, so the count is repeated until it fits.
  game.WatchUntil(sight.ToText(), [&] { return Look() == sight; });
}

// She faces the camera. On a narrow screen that is farther away, so that all are in view.
void LookFrom(Tour& tour, float yaw) {
  constexpr float Nearest = 11, Broad = 16.0f / 9;
  const Display& screen = Display::Instance();
  const float breadth = static_cast<float>(screen.width) / static_cast<float>(screen.height);
  Player().actor->TurnTo({0, yaw + 180, 0});
  // At 16:9 the factor is 1 and the distance 11. At 4:3 it is 1.78 / 1.33 = 1.33, which gives
  // about 14.7. Broader screens stay at 11, because the factor never falls below 1. This calls the
  // other LookFrom, which takes angles and a distance.
  LookFrom(tour, {18, yaw, 0}, Nearest * std::max(1.0f, Broad / breadth));
}

void MeetEverybody(Game& game) {
  game.WatchForPlayer("PlayerAvatar");
  game.WatchUntil("her model", [] { return bool(Player().actor); });
  // She gets her wings from a script, and without them the count of nine would not be reached.
  RunScript("VornWorld.Player:SetCurWing(901, 1, 1, 0, 0, 0)");
  Choose("quality", "'high'");
  WaitToSee(game, Everybody);
  LookFrom(game.tour, 0);
  game.tour.Tell("She sees all who are there: {}", Everybody.ToText());
  game.tour.TakePicture("crowd");
}

// The choices add up, since none is taken back unless a later row does it. With crowd = 3 one sees
// four players, herself and three others, and a single pet; without the others, only her. The
// order of the rows therefore matters, and so does what they leave behind for ChangeTheQuality and
// ShowThem.
void HideThem(Game& game) {
  constexpr struct {
    const char* option;
    const char* value;
    Sight seen;
    const char* picture = nullptr;
  } Choices[] = {
      {"wings", "false", {.players = 9, .owlets = 2, .pets = 4}},
      {"owlets", "false", {.players = 9, .pets = 4}},
      {"pets", "false", {.players = 9}, "plain"},
      {"pets", "true", {.players = 9, .pets = 4}},
      {"crowd", "3", {.players = 4, .pets = 1}},
      {"others", "false", {.players = 1}, "alone"},
  };
  game.tour.Tell("She goes through her settings.");
  for (const auto& [option, value, seen, picture] : Choices) {
    Choose(option, value);
    WaitToSee(game, seen);
    game.tour.Tell("  {} = {}: {}", option, value, seen.ToText());
    // Rows without a picture leave the pointer null.
    if (picture) game.tour.TakePicture(picture);
  }
}

struct Effort {
  ptrdiff_t things;  // in sight
  int frameRate;
};

Effort LookAtThePlace(Game& game, std::string_view quality, bool hasShadows) {
  Choose("quality", fmt::format("'{}'", quality));
  Choose("shadows", fmt::format("{}", hasShadows));
  // Gives the new quality time to take effect before anything is counted.
  game.WatchUntil("the place", After(1));
  // Shadows are off exactly when the manager is at its low level, so both directions are checked.
  Tour::Expect("the shadows", (ShadowManager::QualityLevel() != ShadowManager::Quality::Low) == hasShadows);
  const Effort effort = {
      std::ranges::count_if(Scenes::FindAll<Renderer>(), &Renderer::IsVisible, &Ref<Renderer>::Get),
      Display::Instance().targetFrameRate};
  game.tour.Tell("  quality = {}, shadows = {}: {} things in sight, at most {} frames a second", quality,
                 hasShadows, effort.things, effort.frameRate);
  game.tour.TakePicture(quality);
  return effort;
}

void ChangeTheQuality(Game& game) {
  LookFrom(game.tour, -40);
  // The two are worked out from left to right, so high comes first. The other players are still
  // hidden from HideThem, which leaves the count to the place itself and to her.
  const Effort high = LookAtThePlace(game, "high", true), low = LookAtThePlace(game, "low", false);
  Tour::Expect("less at low quality", low.things < high.things && low.frameRate < high.frameRate);
  // Puts back what the crowd was first counted with, so that ShowThem can expect the same numbers.
  Choose("quality", "'high'");
  Choose("shadows", "true");
}

void ShowThem(Game& game) {
  LookFrom(game.tour, 0);
  Choose("crowd", "20");
  // Pets are not in the list, because HideThem has already turned them on again.
  for (const char* option : {"others", "owlets", "wings"}) Choose(option, "true");
  WaitToSee(game, Everybody);
  game.tour.Tell("  All as before: {}", Everybody.ToText());
}

// ---- What she does ----

// Waits until the scripts say so.
void WaitToRead(Game& game, std::string_view words) {
  // Looks for the line in each frame and then takes it, so that the same words can be waited for
  // anew.
  game.WatchUntil(words, [&] { return game.tour.HasLine(words); });
  game.tour.ExpectLine(words);
}

void StandIdle(Game& game) {
  game.tour.Tell("A script wants to hear when she stands idle.");
  RunScript("VornWorld.Player.isOpenAutoFightCheck = true");
  WaitToRead(game, "You have stood there for long.");
}

void PickHerbs(Game& game) {
  game.tour.Tell("She picks herbs, and a wolf comes.");
  // She must be busy with the herbs before the wolf arrives, or there would be nothing to drop.
  CallScript("PickHerbs");
  CallScript("FightAlone", true);
  game.servers.Run("send_wolf()");
  WaitToRead(game, "Wolf comes out of the wood.");
  // The line about the wolf can come before its model does, so the hunt waits for the model too.
  game.WatchUntil("the wolf", [] { return bool(Find("Wolf").actor); });
  CallScript("LetHunt", Find("Wolf").id);
  WaitToRead(game, "You drop the herbs.");
  WaitToRead(game, "You are struck while you stand there.");
}

void StrikeFromTheSaddle(Game& game) {
  game.tour.Tell("She mounts, and strikes.");
  CallScript("Mount");
  game.WatchUntil("the horse", [] { return Player().IsRidingValid(); });
  // Mounting is valid before she sits, so some time passes before the picture and the blow.
  game.WatchUntil("her seat", After(1));
  game.tour.TakePicture("saddle");
  CallScript("TakeUpSkills");
  Press(Slash);
  // The blow from the saddle is aimed at the wolf of PickHerbs, so that step must have run and
  // left it alive.
  WaitToRead(game, "Nobody fights from the saddle.");
  WaitToRead(game, "Wolf is dead.");
  WaitToRead(game, "The fight is over.");
}

void TouchTheGround(Game& game) {
  game.tour.Tell("She taps on the ground, and the server reads of that.");
  Choose("touches", "true");
  // Drops what the servers have read so far, so that only a log written after the tap can match.
  game.read.clear();
  Hand(game.tour).Tap(0, {500, 500});
  game.WatchUntil("the log of her touches", [&] {
    return std::ranges::any_of(game.read, [](const std::string& call) {
      // One log holds the whole tap in order: the finger comes down, goes up, and only then is it
      // a click, all at the same point.
      return call.starts_with("write_client_log_req(\"DOWN1:500,500") &&
             call.find("@UP1:500,500") < call.find("@CLICK:500,500");
    });
  });
}

void LeaveTheWorld(Game& game) {
  game.tour.Tell("She leaves the world, and may begin with a new character.");
  // The new account has no avatars, so the client is back where a character is made. With the
  // avatar the ear on it is gone as well, and the Driver has it again.
  game.servers.Run("player = attach('PlayerAccount', {name = 'ann', avatars = {}})");
  game.WatchForPlayer("PlayerAccount");
  TellEar(game.tour, "Driver");
}
}  // namespace

void PlaySettings(Tour& tour) {
  using namespace std::chrono;
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start([] { WallClock::Set(sys_days(2030y / January / 1) + 8h, {}); });  // the log tells the time
  {
    // The inner block ends the game before the run is stopped and the objects are counted.
    Game game(phone, "settings");
    game.tellsPlaces = false;
    game.Boot();
    TellEar(tour, "Driver");
    MeetEverybody(game);
    // The ear moves from the Driver to her avatar once she is in the world.
    TellEar(tour, "PlayerAvatar");
    HearMusic(game);
    HideThem(game);
    ChangeTheQuality(game);
    ShowThem(game);
    StandIdle(game);
    PickHerbs(game);
    StrikeFromTheSaddle(game);
    TouchTheGround(game);
    LeaveTheWorld(game);
  }
  tour.Stop();
  // After the stop each object must be freed, so one that is still held somewhere, by a reference
  // in a static for example, makes the chapter fail.
  Tour::Expect("no object left", Object::Count() == 0);
}
}  // namespace demo
