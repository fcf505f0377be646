// The player fights a wolf and a drake. The server decides each blow by the places that the client tells, and
// then the client decides by itself, until one of the two falls.

#include <fmt/format.h>

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/target/player_lock_target_manager.h"
#include "demo/chapters.h"
#include "demo/fight_watch.h"
#include "demo/hero.h"
#include "demo/sample.h"
#include "lua/driver/lua_driver.h"
#include "platform/math/level.h"
#include "platform/scene/scene.h"
#include "platform/ui/image.h"
#include "view/camera/camera_manager.h"

namespace demo {
namespace {
using namespace platform;

// ---- What her hands do ----

// Where the ground turns red, she steps aside, towards the middle of the ring. Else she stands.
void WaitWarily(FightWatch& watch, const EntityCreature& foe, std::string_view what,
                const std::function<bool()>& isSo) {
  constexpr Vector3 Middle{70, 0, 50};
  watch.Until(what, [&] {
    // `way` points from the foe to her, and `side` is that direction turned by a quarter. With the
    // foe at (60, 0, 50) and her at (60, 0, 45), `way` is (0, 0, -1) and `side` is (1, 0, 0). Both
    // are worked out afresh at each poll, so her path bends around the foe as either of them
    // moves.
    const Vector3 place = Player().position, way = Unit(Level(place - foe.position)), side{-way.z, 0, way.x};
    // In the same example `Middle - place` is (10, 0, 5), so the product is 10 and she steps along
    // `side`. A negative product or zero sends her the other way.
    const bool isThere = Dot(side, Middle - place) > 0;
    const Vector2 push =
        watch.IsPlayerInDanger() ? OnStick(isThere ? place + side : place - side) : Vector2();
    CallScript("PushStick", push.x, push.y);
    return isSo();
  });
  // `isSo` is asked after the push, so the wait can end with the stick still pushed. Without this
  // line she would walk on into the next step.
  CallScript("PushStick", 0, 0);
}

// The stick follows whom she aims at, until she lets the button go.
void AimAt(FightWatch& watch, const EntityCreature& target, std::string_view picture) {
  constexpr float Reach = 5.5f;  // metres, with the stick pushed all the way
  Press(Earthshaker);
  // `After(0.4)` is called once, when the lambda is made, and its result is asked at each poll.
  // The target's place, however, is read anew each time, so the aim keeps up with a foe who moves.
  watch.Until("some time", [&, isOver = After(0.4)] {
    const Vector2 way = OnStick(target.position);
    // A target 2.2 m away gives a push of 0.4. Beyond 5.5 m the push stays at 1.
    CallScript("AimSkill", way.x, way.y, std::min(DistanceTo(target.position) / Reach, 1.0f));
    return isOver();
  });
  // The picture has to come before the button is let go, while the aim is still held.
  watch.game.tour.TakePicture(picture);
  LetGo(Earthshaker);
}

// ---- By the server's rules ----

// What the wolf has just lost is a trail on the bar below its name.
bool HasTrail() {
  const Ref<SceneObject> bar = Scenes::Find(
      fmt::format("UIRoot/LayerUIBillboard/Panel_Billboard(Clone)/Container_Billboard/Plate of {}/Bar_Health",
                  Find("Wolf").id));
  // This follows `bar` without a test, so it may only run once `bar` is known to exist. The order
  // of the `&&` in the return below sees to that.
  const auto fill = [&](std::string_view image) {
    return bar->FindChild(image)->Require<Image>().GetFillAmount();
  };
  return bar && fill("Image_fast") < fill("Image_slow");
}

void StrikeTheWolf(FightWatch& watch) {
  const EntityCreature& wolf = Find("Wolf");
  watch.game.tour.Tell("Ann touches the wolf, runs up to it and strikes.");
  Player().lockTargetManager->OnTouchEntity(wolf.id);
  RunTo(watch, wolf.position, 2.5f);
  // Both values are read before the blow, as marks to compare with. The wolf's answer therefore
  // counts even if it lands while the number and the bar are being checked.
  const int64_t hp = Player().cur_hp(), hpOfWolf = wolf.cur_hp();
  Press(Slash);
  watch.Until("the blow", [&] { return wolf.cur_hp() < hpOfWolf; });
  watch.For(0.1);
  Tour::Expect("a number over the wolf", IsNumberShown());
  Tour::Expect("a trail on the wolf's bar", HasTrail());
  watch.game.tour.TakePicture("blow");
  watch.Until("the wolf's answer", [hp] { return Player().cur_hp() < hp; });
}

void MeetTheFire(FightWatch& watch) {
  Tour& tour = watch.game.tour;
  const EntityCreature& drake = Find("Drake");
  const auto isInDanger = [&] { return watch.IsPlayerInDanger(); };
  tour.Tell("She turns to the drake.");
  // The run ends as soon as she is in danger, not at a certain distance from the drake.
  RunTo(watch, "its fire", drake.position, isInDanger);
  const int64_t hp = Player().cur_hp();
  watch.For(0.2);
  tour.TakePicture("fire");
  WaitWarily(watch, drake, "safe ground", [&] { return !isInDanger(); });
  tour.TakePicture("escape");
  // She may be out of danger while the ground is still red elsewhere. Only when all of it has
  // cleared, and a little later, are her hit points compared, so that a late hit would still show.
  watch.Until("the end of the fire", [&] { return !watch.IsGroundRed(); });
  watch.For(0.3);
  Tour::Expect("a player who wasn't hit", Player().cur_hp() == hp);

  tour.Tell("The next time she stays.");
  watch.Until("its fire", isInDanger);
  // The `hp` from before the first fire still serves as the mark, since the check above wants it
  // unchanged.
  watch.Until("her wound", [hp] { return Player().cur_hp() < hp; });
  watch.For(0.1);
  tour.TakePicture("wound");
}

void StrikeFromAfar(FightWatch& watch) {
  const EntityCreature& wolf = Find("Wolf");
  watch.game.tour.Tell("She goes back to the wolf, and aims at it from afar.");
  // She stops within the 5.5 m that `AimAt` counts as full reach. At exactly 5 m the stick is
  // pushed to about 0.91, so the aim can still end on the wolf and not short of it.
  RunTo(watch, wolf.position, 5);
  const int64_t hp = wolf.cur_hp();
  AimAt(watch, wolf, "aim");
  watch.Until("the shock", [&] { return wolf.cur_hp() < hp; });
}

void KillTheWolf(FightWatch& watch) {
  Tour& tour = watch.game.tour;
  const EntityCreature& wolf = Find("Wolf");
  tour.Tell("She runs up to it, and strikes again.");
  RunTo(watch, wolf.position, 2.5f);
  // The place is kept before the blow, because the flight and the sinking are both measured from
  // it.
  const Vector3 place = wolf.actor->GetPosition();
  Press(Slash);
  watch.Until("its death", [&] { return !wolf.isAlive(); });
  watch.For(0.1);
  tour.TakePicture("flight");
  float way = 0, depth = 0;
  watch.Until("no body any more", [&] {
    // The actor goes away while the entity can still be asked, so each poll tests it before
    // reading its position. `way` and `depth` keep their greatest values because nothing is left
    // to measure when the wait ends.
    if (!wolf.actor) return true;
    way = std::max(way, Length(Level(wolf.actor->GetPosition() - place)));
    depth = std::max(depth, place.y - wolf.actor->GetPosition().y);
    return false;
  });
  tour.Tell("Its body has flown {:.1f} m, has sunk by {:.1f} m, and is gone.", way, depth);
  Tour::Expect("a last flight", way > 1);
}

// ---- By the client's rules ----

void ThrowShard(FightWatch& watch, std::string_view picture) {
  Press(IceShard);
  // The shard must first be seen in the air. Without this wait, the one for the end of its flight
  // could be over before the flight began.
  watch.Until("a shard", [&] { return watch.IsAnythingFlying(); });
  watch.For(0.1);
  watch.game.tour.TakePicture(picture);
  watch.Until("the end of its flight", [&] { return !watch.IsAnythingFlying(); });
}

void TryTheFrost(FightWatch& watch) {
  Tour& tour = watch.game.tour;
  tour.Tell("A script takes the fights from the server, which looks on. Ann has found a scroll of frost.");
  watch.game.servers.Run("looks_on = true");
  CallScript("FightAlone", true);
  CallScript("LearnFrost");
  LuaDriver::Instance()->DoString("require('hud').Open()");
  // The client must have taken over before she uses a skill, or the first shard would still go by
  // the server's rules.
  watch.Until("her own fights", [] { return !Player().skillManager->inServerMode(); });
  tour.Tell("She turns to a stone, and throws a shard at it.");
  RunTo(watch, {77, 0, 50});
  // The second leg runs along the x axis, so she ends up heading towards greater x, whichever way
  // she came to the first point.
  RunTo(watch, {78, 0, 50});
  ThrowShard(watch, "shard");
}

void CatchTheDrake(FightWatch& watch) {
  Tour& tour = watch.game.tour;
  const EntityCreature& drake = Find("Drake");
  tour.Tell("The drake comes. She lays a snare, and steps back behind it.");
  CallScript("LetHunt", drake.id);
  Press(FrostSnare);
  watch.For(0.6);
  // The snare was laid where she stood, near x = 78. Moving on to 81 puts it behind her, and the
  // drake is then awaited there.
  RunTo(watch, {81, 0, 51});
  WaitWarily(watch, drake, "the drake before her", [&] { return DistanceTo(drake.position) < 9; });
  const Ref<SceneObject> banner =
      Scenes::Find("UIRoot/LayerUIMain/BelowWindows/Panel_Boss(Clone)/Banner_Boss");
  Tour::Expect("his banner", banner && banner->IsActiveInTree());
  tour.TakePicture("banner");
  // His speed is read before the snare chills him, to be told beside the slower one.
  const float speed = drake.moveManager->curMoveSpeed();
  WaitWarily(watch, drake, "a drake in the snare",
             [&] { return drake.bufferManager->ContainsBuffer(Chilled); });
  tour.Tell("He walks at {:.1f} m/s now, and not at {:.1f}.", drake.moveManager->curMoveSpeed(), speed);
  tour.TakePicture("snare");
  tour.Tell("She throws the next shard at him.");
  ThrowShard(watch, "shard_again");
}

void ShakeTheEarth(FightWatch& watch) {
  const EntityCreature& drake = Find("Drake");
  watch.game.tour.Tell(
      "She lets the earth shake below him, and shake again. While he is stunned, she gathers strength.");
  AimAt(watch, drake, "quake");
  WaitWarily(watch, drake, "the first shock", [&] { return !drake.CanAttack(); });
  Press(MightyBlow);
  // Read only after the first shock has stunned him, so that the loss awaited next can't be the
  // one from that shock.
  const int64_t hp = drake.cur_hp();
  watch.Until("the second shock", [&] { return drake.cur_hp() < hp; });
  LetGo(MightyBlow);
  watch.Until("a drake in the air", [&] { return drake.IsOnAir(); });
  watch.For(0.3);
  watch.game.tour.TakePicture("throw");
}

void FightToTheEnd(FightWatch& watch) {
  Tour& tour = watch.game.tour;
  const EntityCreature &drake = Find("Drake"), &ann = Player();
  const auto isOver = [&] { return !drake.isAlive() || !ann.isAlive(); };
  tour.Tell("She strikes until one of them falls.");
  while (!isOver()) {
    // The end of the fight also ends the run, or she would go on chasing a place while nobody is
    // left to fight.
    RunTo(watch, "the drake", drake.position, [&] { return isOver() || DistanceTo(drake.position) < 2.5f; });
    Press(Slash);
    WaitWarily(watch, drake, "her breath", After(0.7));
  }
  // Ann alone decides who is who: while she lives she is the winner, else the drake is.
  const EntityCreature &winner = ann.isAlive() ? ann : drake, &loser = ann.isAlive() ? drake : ann;
  tour.Tell("{} falls. {} has {} hit points left.", loser.name, winner.name, winner.cur_hp());
  if (ann.isAlive()) {
    constexpr Vector3 BesideHim{73, 0, 45};
    const auto isThere = [&] { return DistanceTo(BesideHim) < 1 || !ann.isAlive(); };  // a last blow may land
    RunTo(watch, "a place from which she sees him", BesideHim, isThere);
    ann.actor->FaceTo(drake.position, false);
  }
  watch.For(0.4);
  tour.TakePicture("end");
  watch.For(1);
}
}  // namespace

void PlayFight(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  {
    // The inner block makes `watch` and then `game` go before the tour stops and the objects are
    // counted. `phone` lives on until the function returns.
    Game game(phone, "fight");
    game.Boot();
    game.WatchForOthers({"Monster", "Monster"});
    // The entities may be known before their models are. Later steps read `wolf.actor` and
    // `ann.actor`, so all three must be there first.
    game.WatchUntil("the models", [] { return Player().actor && Find("Wolf").actor && Find("Drake").actor; });
    CallScript("TakeUpSkills");
    FightWatch watch(game);
    StrikeTheWolf(watch);
    MeetTheFire(watch);
    StrikeFromAfar(watch);
    KillTheWolf(watch);
    // From here on the client decides the blows. The wolf has to be dead by now, since the steps
    // that follow deal with the drake alone.
    TryTheFrost(watch);
    CatchTheDrake(watch);
    ShakeTheEarth(watch);
    FightToTheEnd(watch);
  }
  tour.Stop();
  Tour::Expect("no object left", Object::Count() == 0);
}
}  // namespace demo
