// The server gives buffs and takes them, a script strikes a wolf with lightning, a landing gives light feet,
// and who is wet freezes. Then the player chooses whom to fight.

#include <fmt/ranges.h>

#include <map>

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/move/move_manager.h"
#include "combat/target/player_lock_target_manager.h"
#include "config/tables/xml_manager.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "view/camera/camera_manager.h"

namespace demo {
namespace {
using namespace platform;

// Tells whatever buffs change on somebody, while it waits.
class BuffWatch {
 public:
  explicit BuffWatch(Game& game) : game(game) {}

  void Tell(const EntityCreature& who) {
    const std::string state = StateOf(who);
    if (std::exchange(told[who.id], state) != state) game.tour.Tell("  {}: {}", who.name, state);
  }
  void Until(const EntityCreature& who, std::string_view what, const std::function<bool()>& isSo) {
    game.WatchUntil(what, [&] {
      Tell(who);
      return isSo();
    });
  }

  Game& game;

 private:
  static std::string StateOf(const EntityCreature& who) {
    std::vector<std::string> buffs;
    for (const int32_t id : who.bufferManager->GetCurBufferIDList()) buffs.push_back(NameOf(id));
    return fmt::format("{} hit points, buffs [{}]{}{}", who.cur_hp(), fmt::join(buffs, ", "),
                       who.CanActiveMove() ? "" : ", can't walk", who.CanAttack() ? "" : ", can't fight");
  }
  static std::string NameOf(int32_t buff) {
    const auto name = XMLManager::chinese()[XMLManager::buff()[buff]->__name];
    return name ? std::string(name->__content) : std::to_string(buff);
  }

  std::map<uint32_t, std::string> told;
};

bool Has(const EntityCreature& who, int32_t buff) { return who.bufferManager->ContainsBuffer(buff); }

void HearTheServer(BuffWatch& watch) {
  Game& game = watch.game;
  game.tour.Tell("The server chills the player.");
  game.servers.Run(fmt::format("tell_buff(player, {}, 9000)", Chilled));
  watch.Until(Player(), "the cold", [] { return Has(Player(), Chilled); });
  game.tour.Tell("It takes the cold away again.");
  game.servers.Run(fmt::format("tell_buff(player, {})", Chilled));
  watch.Until(Player(), "its end", [] { return !Has(Player(), Chilled); });
}

void StrikeTheWolf(BuffWatch& watch) {
  Game& game = watch.game;
  EntityCreature& wolf = Find("Wolf");
  game.tour.Tell(
      "A script lets lightning strike the wolf. It stuns, hurts twice a second, and once more at last.");
  LookFrom(game.tour, {30, 120, 0}, 5, wolf.actor->GetBody());
  CallScript("GiveBuff", wolf.id, Lightning);
  watch.Tell(wolf);
  Tour::Expect("a stunned wolf", !wolf.CanAttack());
  watch.Until(wolf, "the first pain", [&] { return wolf.cur_hp() < 80; });
  game.tour.Step(7);
  game.tour.TakePicture("stunned");
  watch.Until(wolf, "the end of the buff", [&] { return !Has(wolf, Lightning); });
  Tour::Expect("a wolf that is hurt and free", wolf.cur_hp() < 80 && wolf.CanAttack());
  CameraManager::GetInstance().ResetCameraInfo();
}

void Jump(BuffWatch& watch) {
  Game& game = watch.game;
  game.tour.Tell("Ann gets light feet, with which each landing makes her swift, and jumps.");
  CallScript("GiveBuff", Player().id, LightFeet);
  Player().moveManager->Jump(500);
  watch.Until(Player(), "what the landing gives", [] { return Has(Player(), Swift); });
  watch.Until(Player(), "its end", [] { return !Has(Player(), Swift); });
}

void FreezeTheWolf(BuffWatch& watch) {
  Game& game = watch.game;
  const EntityCreature& wolf = Find("Wolf");
  game.tour.Tell("The wolf gets wet, and then cold. Together that makes ice.");
  CallScript("GiveBuff", wolf.id, Wet);
  watch.Tell(wolf);
  CallScript("GiveBuff", wolf.id, Cold);
  watch.Until(wolf, "a frozen wolf", [&] { return Has(wolf, Frozen); });
  Tour::Expect("neither wet nor cold any more", !Has(wolf, Wet) && !Has(wolf, Cold));
}

bool IsTarget(std::string_view name) { return Player().target_id() == Find(name).id; }

void ChooseTargets(Game& game) {
  game.tour.Tell("While she walks by the stick, she finds somebody to fight.");
  CallScript("PushStick", 0, 1);
  game.WatchUntil("a target", [] { return Player().target_id() != 0; });
  CallScript("PushStick", 0, 0);
  game.WatchUntil("the boss on the board", [&] { return game.tour.HasLine("The board shows Warden."); });
  game.tour.Step(15);  // until he has been introduced
  game.tour.TakePicture("target");
  game.tour.Tell("She presses the button for the next one.");
  CallScript("NextTarget");
  game.WatchUntil("an empty board", [&] { return game.tour.HasLine("The board goes."); });
  Tour::Expect("another target", IsTarget("Wolf"));

  game.tour.Tell("The server puts the wolf far away.");
  game.servers.Run("wolf:move{x = 70, z = 75}");
  game.WatchUntil("no target", [] { return Player().target_id() == 0; });
}

void MeetEnemies(Game& game) {
  game.tour.Tell("Two players of another side come, and the second one strikes her.");
  game.servers.Run("let_enemies_come()");
  game.WatchUntil("both of them", [&] { return game.tour.HasLine("Enemies around: Rick, Eve."); });
  Player().lockTargetManager->RefreshEnemyAvatarAttackState(Find("Eve").id);  // as a blow will
  game.WatchUntil("the one who attacks",
                  [&] { return game.tour.HasLine("Enemies around: Eve (attacks), Rick."); });

  game.tour.Tell("She touches Rick, and then takes to her heels.");
  Player().lockTargetManager->OnTouchEntity(Find("Rick").id);
  Tour::Expect("a target", IsTarget("Rick"));
  CallScript("TravelTo", Vector3{70, 0, 26});
  game.WatchUntil("safety", [&] { return game.tour.HasLine("It is safe here"); });
  Tour::Expect("no target", Player().target_id() == 0);
}
}  // namespace

void PlayBuffs(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  Game game(phone, "buffs");
  game.Boot();
  game.WatchForOthers({"Monster", "Monster"});
  game.WatchUntil("the models", [] { return Player().actor && Find("Wolf").actor && Find("Warden").actor; });
  BuffWatch watch(game);
  HearTheServer(watch);
  StrikeTheWolf(watch);
  Jump(watch);
  FreezeTheWolf(watch);
  ChooseTargets(game);
  MeetEnemies(game);
}
}  // namespace demo
