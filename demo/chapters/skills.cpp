// The player casts her skills, first with the server and then without, and sees another one cast his.

#include <fmt/ranges.h>

#include <algorithm>
#include <map>
#include <utility>

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "combat/buff/buffer_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/target/player_lock_target_manager.h"
#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/ear.h"
#include "demo/game.h"
#include "demo/hero.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/scene/scene.h"
#include "view/camera/camera_manager.h"
#include "world/player/player_setting_manager.h"

namespace demo {
namespace {
using namespace platform;

// Tells what one sees and hears of casts, and when.
class CastWatch {
 public:
  // The callback keeps a pointer to this watch, so a copy of the watch would still report through
  // the first one.
  explicit CastWatch(Game& game)
      : game(game), ear([this](std::string_view sound) { Tell("one hears {}", sound); }) {}

  // Times are told from this moment on.
  void Begin() {
    // The clock is set before the look, so whatever that look finds changed is told with a time of
    // about 0.
    start = Clock::GameTime();
    Look();
  }
  // Each check looks first and asks afterwards, so a change in the very frame that ends the wait
  // is still told.
  void Until(std::string_view what, const std::function<bool()>& isSo) {
    game.WatchUntil(what, [&] {
      Look();
      return isSo();
    });
  }
  void For(double seconds) { Until("some time", After(seconds)); }
  // A caster with no running skill counts as done, so this returns at once if the cast has not
  // begun yet. Where a cast waits for the server, wait for its answer first.
  void UntilOver(const EntityCreature& caster) {
    Until("the end of the cast", [&] { return caster.skillManager->GetCurSkillSubjects().empty(); });
  }

  // Takes the picture after so many seconds, and waits for the end of the cast.
  void TakePicture(std::string_view name, double seconds, const EntityCreature& caster) {
    For(seconds);
    game.tour.TakePicture(name);
    UntilOver(caster);
  }

  Game& game;
  // Only grows and is not set back by Begin(), so it covers all casts since the watch was made.
  size_t mostAfterimages = 0;  // at a time

 private:
  // The inner text is formatted first and handed on as an argument, so braces in it are not read
  // as a format again.
  template <class... Args> void Tell(fmt::format_string<Args...> format, Args&&... arguments) {
    game.tour.Tell("  {:.2f} s: {}", Clock::GameTime() - start,
                   fmt::format(format, std::forward<Args>(arguments)...));
  }

  void Look() {
    for (const char* const effect :
         {"SlashArc", "WhirlRing", "Strength", "BladeWave", "FlameArc", "FrostStar"}) {
      const bool isThere = bool(Scenes::Find(fmt::format("{}(Clone)", effect)));
      // The exchange stores the new state and gives the old one. An effect not seen before counts
      // as absent, so a first look tells only of those that are there.
      if (std::exchange(effects[effect], isThere) != isThere)
        Tell("{} {}", effect, isThere ? "shines" : "fades");
    }
    for (const char* const name : {"Ann", "Ben"}) {
      const EntityCreature& who = Find(name);
      const std::string pose(who.actor->GetOwner().GetInChildren<Animator>()->GetStateName(0));
      const std::string before = std::exchange(poses[name], pose);
      // The first pose has nothing before it and is only remembered. Without the test for empty,
      // each watch would begin by telling how everyone stands.
      if (before != pose && !before.empty()) Tell("{} plays {}", name, pose);
      // The running skills become one text, which makes a change easy to find. An empty text means
      // that none runs, and an idle caster is not told at the first look, since the stored text
      // starts empty too.
      std::string casts = fmt::format("{}", fmt::join(who.skillManager->GetCurSkillSubjects(), ", "));
      if (std::exchange(running[name], casts) != casts)
        Tell("{} casts {}", name, casts.empty() ? "nothing more" : casts);
    }
    // Only a rise is told: for 0, 1, 3, 2 the lines say 1 and 3. The fall is stored all the same,
    // so that the next rise is noticed.
    const size_t before = std::exchange(afterimages, CountAfterimages());
    if (afterimages > before) Tell("afterimages: {}", afterimages);
    mostAfterimages = std::max(mostAfterimages, afterimages);
  }

  const Ear ear;
  double start = 0;
  size_t afterimages = 0;
  // The keys are views of the string literals in Look(), which live as long as the program.
  std::map<std::string_view, bool> effects;
  std::map<std::string_view, std::string> poses, running;
};

void LookAtPlayer(Tour& tour) { LookFrom(tour, {25, 130, 0}, 6, Player().actor->GetBody()); }

// The watch begins before the button goes down, so its first look records the state before the
// cast and times count from the press. The inner call is the one that takes only a skill.
void Press(CastWatch& watch, Skill skill) {
  watch.Begin();
  Press(skill);
}

// 0 means that she looks straight at the target. The offset is not flattened, so a difference in
// height adds to the angle.
float AngleTo(const EntityCreature& target) {
  const ACTActor& own = *Player().actor;
  return Angle(own.GetForward(), target.actor->GetPosition() - own.GetPosition());
}

void TellFace(Game& game) {
  game.tour.Tell("She looks {:.0f} degrees past the wolf.", AngleTo(Find("Wolf")));
}

// The angle is told before and after the press, to show what the press does to her facing. The
// second press is tried only after the server's answer.
void CastWithTheServer(CastWatch& watch) {
  Game& game = watch.game;
  game.tour.Tell("She touches the wolf, and presses the first button.");
  Player().lockTargetManager->OnTouchEntity(Find("Wolf").id);
  TellFace(game);
  Press(watch, Slash);
  TellFace(game);
  watch.Until("the server's answer", [&] { return game.tour.HasLine("button 1 waits 0.6 s"); });
  // CanDo() gives 0 for a skill that may be cast, as the loop in UseUpCharges() uses it, and
  // otherwise the reason for the refusal.
  const int32_t refusal = Player().skillManager->CanDo(1001);
  game.tour.Tell("A second press is refused, with {}.", refusal);
  Tour::Expect("the refusal of a skill that cools down", refusal == 112);
  watch.TakePicture("slash", 0.1, Player());

  Press(watch, Whirlwind);
  watch.TakePicture("whirlwind", 0.5, Player());
}

// The press and the release are two steps here, and the blow is a skill of its own, 1004. The
// watch does not begin anew for it, so its times still count from the press, while the 0.35 s of
// the picture count from the line that tells of the blow.
void ChargeABlow(CastWatch& watch) {
  Game& game = watch.game;
  game.tour.Tell("She holds the third button for a second, and lets it go.");
  Press(watch, MightyBlow);
  watch.For(1);
  game.tour.TakePicture("strength");
  LetGo(MightyBlow);
  watch.Until("the blow that follows", [&] { return game.tour.HasLine("she casts 1004"); });
  watch.TakePicture("blow", 0.35, Player());
}

void AimAtTheGround(CastWatch& watch) {
  Game& game = watch.game;
  game.tour.Tell("She holds the fourth button, and leads the mark on the ground half to its edge.");
  LookFrom(game.tour, {40, 130, 0}, 20, Player().actor->GetBody());
  Press(watch, Earthshaker);
  CallScript("AimSkill", 1, 1, 0.5);
  watch.For(0.5);
  game.tour.TakePicture("aimed");
  // The aim is given back before the button is let go, while the position told below is read from
  // the player after the cast.
  CallScript("AimSkill", 0, 0, 0);
  LetGo(Earthshaker);
  watch.UntilOver(Player());
  game.tour.Tell("It shall strike at {}.", ToText(Player().pickUpSkillPosition));
  // Only the start of the request is compared, since the rest of its arguments may differ from run
  // to run.
  const auto isItsPart = [](const std::string& read) { return read.starts_with("mark_origin_req(1005"); };
  game.WatchUntil("the server's part", [&] { return std::ranges::any_of(game.read, isItsPart); });
  LookAtPlayer(game.tour);
}

void SeeAnotherOne(CastWatch& watch) {
  Game& game = watch.game;
  game.tour.Tell("The server tells that Ben casts at the wolf.");
  CallScript("WatchCasts", Find("Ben").id);
  LookFrom(game.tour, {18, 100, 0}, 7, Find("Ben").actor->GetBody());
  // No button is pressed for Ben, so the watch must be begun by hand, and before the server's
  // script runs.
  watch.Begin();
  game.servers.Run("let_ben_cast(2001, wolf)");
  watch.Until("his cast", [&] { return game.tour.HasLine("Ben casts 2001."); });
  watch.TakePicture("friend", 0.3, Find("Ben"));
  LookAtPlayer(game.tour);
}

// Without a target and turned away, she can only end up facing the wolf if the skill itself finds
// it. An angle below 1 degree is the proof. Nothing here gives the fights back to the server, so
// what follows in the chapter runs without it, too.
void CastAlone(CastWatch& watch) {
  Game& game = watch.game;
  game.tour.Tell("A script takes the fights from the server. She has no target, and turns away.");
  CallScript("FightAlone", true);
  Player().lockTargetManager->ClearTarget();
  watch.Until("her own fights", [] { return !Player().skillManager->inServerMode(); });
  Player().actor->TurnTo({0, 180, 0});
  // Taken after the mode has changed, so that messages from before do not count. An equal size
  // after the cast means that the server has read nothing new.
  const size_t read = game.read.size();
  TellFace(game);
  Press(watch, Slash);
  TellFace(game);
  Tour::Expect("the wolf as its target", AngleTo(Find("Wolf")) < 1);
  watch.UntilOver(Player());
  Tour::Expect("nothing for the server", game.read.size() == read);

  game.tour.Tell("Her blade burns: another skill is on the button.");
  CallScript("GiveBuff", Player().id, BurningBlade);
  watch.For(0.5);
  Press(watch, Slash);
  watch.TakePicture("burning", 0.25, Player());
  watch.For(1);
  game.tour.Tell("A quick hand makes that one shorter, and ready sooner.");
  CallScript("GiveBuff", Player().id, QuickHand);
  Press(watch, Slash);
  watch.UntilOver(Player());
}

// The loop ends at the first refusal: CanDo() gives 0 before the lunges 0, 1 and 2, and something
// else before a fourth, which leaves the count at 3.
void UseUpCharges(CastWatch& watch) {
  watch.game.tour.Tell("She lunges until that has no charges left, and leaves afterimages.");
  LookFrom(watch.game.tour, {15, 323, 0}, 8, Player().actor->GetBody());
  int lunges = 0;
  for (; Player().skillManager->CanDo(1006) == 0; ++lunges) {
    Press(watch, Lunge);
    // Only the first lunge gets a picture. TakePicture() already waits for the end of the cast, so
    // the wait below then returns at once.
    if (lunges == 0) watch.TakePicture("lunge", 0.25, Player());
    watch.UntilOver(Player());
  }
  Tour::Expect("three lunges", lunges == 3);
  Tour::Expect("a row of afterimages", watch.mostAfterimages >= 4);
}
}  // namespace

void PlaySkills(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  Game game(phone, "skills");
  game.Boot();
  game.WatchForOthers({"Monster", "Avatar"});
  // Look() reads the actors of Ann and Ben without a test, so no watch may begin before these
  // models are there.
  game.WatchUntil("the models", [] { return Player().actor && Find("Wolf").actor && Find("Ben").actor; });
  // The two scales run in opposite directions: 2 is the best here, 0 in the next line.
  ACTSystemDriver::GetInstance()->CurVisualQuality = 2;   // the highest
  PlayerSettingManager::GetInstance().SetGameQuality(0);  // likewise
  CallScript("TakeUpSkills");
  LookAtPlayer(tour);

  // One watch serves all parts, since the last one checks the most afterimages it has seen.
  CastWatch watch(game);
  CastWithTheServer(watch);
  ChargeABlow(watch);
  AimAtTheGround(watch);
  SeeAnotherOne(watch);
  CastAlone(watch);
  UseUpCharges(watch);
}
}  // namespace demo
