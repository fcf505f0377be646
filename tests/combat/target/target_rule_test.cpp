/*
 * Checks whom the lock manager accepts as a target for the player. The fixture supplies a player
 * of side 1 and his lock manager; each test puts one creature near him, changes fields of either,
 * and asks CanBeTarget after each change. First come kind and side, then the rules between
 * players, then obstacles that can come and go during a fight.
 */
#include <functional>

#include "act/actor/act_actor.h"
#include "combat/state/state_manager.h"
#include "combat/target/targets_test.h"
#include "support/ground.h"

namespace combat {
namespace {
using namespace platform;

class TargetRule : public TargetsTest {};

TEST_F(TargetRule, AsksForKindAndSide) {
  // The flags are the expected answers for side 2 and for the player's own side 1. A Monster of
  // his side is refused, while an Avatar of his side can still be fought because of pk_mode.
  const std::tuple<const char*, bool, bool> cases[] = {
      {"Monster", true, false}, {"Dummy", true, false},  {"Avatar", true, true}, {"FakePeople", true, true},
      {"NPC", false, false},    {"Fabao", false, false}, {"Pet", false, false},  {"Peri", false, false},
  };
  // The fixture starts in Camp, where even this mode gives no target among players of his side, so
  // the rows that expect true there need another map.
  player->SetMapId(Marsh);
  player->pk_mode = 2;  // players of his side, too
  const Ref<EntityCreature> other = Meet("Avatar", 5);
  for (const auto& [type, isEnemy, isRival] : cases) {
    other->entityType = type;
    other->faction_id = 2;
    EXPECT_EQ(lock->CanBeTarget(*other, true), isEnemy) << type;
    other->faction_id = 1;
    EXPECT_EQ(lock->CanBeTarget(*other, true), isRival) << type << " of his side";
  }
  other->entityType = "Avatar";
}

TEST_F(TargetRule, AsksForThePlayersChoiceOnHisSide) {
  enum PkMode : uint8_t { Nobody, Strangers, Everybody, OtherServers };
  // The defaults describe a comrade who is no target, so a case names just what differs from him.
  struct Rival {
    Map map = Marsh;
    PkMode mode = Nobody;
    uint16_t pkValue = 0;
    uint32_t server = 1;
    // Counted from level 50: 100 above is level 150 and still a target, 101 is level 151 and
    // refused unless the map or the mode ignores levels.
    int levelsAbove = 0;
    std::pair<uint32_t, uint32_t> teams = {};  // his, and that of the player
    std::pair<std::string, std::string> guilds = {};
  };
  // Two players without a team both have team 0, and that doesn't make them comrades. A guild name
  // counts together with the server, so the Owls of server 2 are strangers to the Owls of server
  // 1.
  const std::tuple<const char*, bool, Rival> cases[] = {
      {"a comrade", false, {}},
      {"a red name", true, {.pkValue = 1}},
      {"a red name where nobody minds", false, {.map = Arena, .pkValue = 1}},
      {"everybody where nobody may fight", false, {.map = Camp, .mode = Everybody}},
      {"everybody near enough", true, {.mode = Everybody, .levelsAbove = 100}},
      {"everybody too far above", false, {.mode = Everybody, .levelsAbove = 101}},
      {"everybody where levels don't matter", true, {.map = Arena, .mode = Everybody, .levelsAbove = 101}},
      {"a stranger without team and guild", true, {.mode = Strangers}},
      {"a stranger in others", true, {.mode = Strangers, .teams = {6, 5}, .guilds = {"Crows", "Owls"}}},
      {"one of his team", false, {.mode = Strangers, .teams = {5, 5}}},
      {"one of his guild", false, {.mode = Strangers, .guilds = {"Owls", "Owls"}}},
      {"one of a namesake", true, {.mode = Strangers, .server = 2, .guilds = {"Owls", "Owls"}}},
      {"a stranger too far above", false, {.mode = Strangers, .server = 2, .levelsAbove = 101}},
      {"one of another server", true, {.mode = OtherServers, .server = 2, .levelsAbove = 101}},
      {"one of his server", false, {.mode = OtherServers}},
  };
  player->server_id = 1;
  player->SetLevel(50);
  const Ref<EntityCreature> other = Meet("Avatar", 5);
  other->faction_id = 1;
  // Every field of Rival is applied on each pass, so no case inherits anything from the one
  // before.
  for (const auto& [name, isTarget, rival] : cases) {
    player->SetMapId(rival.map);
    player->pk_mode = rival.mode;
    player->team_id = rival.teams.second;
    player->guild_name = rival.guilds.second;
    other->pk_value = rival.pkValue;
    other->server_id = rival.server;
    other->SetLevel(static_cast<uint16_t>(50 + rival.levelsAbove));
    other->team_id = rival.teams.first;
    other->guild_name = rival.guilds.first;
    EXPECT_EQ(lock->CanBeTarget(*other, true), isTarget) << name;
  }
}

TEST_F(TargetRule, LeavesOutWhoCannotBeFoughtNow) {
  // The marked cell is at x = 6, right behind the boss at x = 5, so one step takes him into the
  // safe area.
  test::DrawGround("origin 0 0\n......+");
  const Ref<EntityCreature> boss = Meet("Monster", 5);
  boss->monsterType = 3;
  const Ref<ACTActor> model = boss->actor;
  const std::pair<const char*, std::function<void(bool isOn)>> obstacles[] = {
      {"without a model", [&](bool isOn) { boss->actor = isOn ? nullptr : model; }},
      {"dead", [&](bool isOn) { boss->SetCurHp(isOn ? 0 : 50); }},
      {"a ghost", [&](bool isOn) { boss->stateManager->SetState(CreatureStateId::Ghost, isOn); }},
      {"in a safe area", [&](bool isOn) { boss->position.x = isOn ? 6 : 5; }},
      {"a boss, and the player is tired", [&](bool isOn) { lock->SetIsInBossTire(isOn); }},
  };
  // The second check shows that the obstacle alone caused the refusal, and that the next one
  // starts from a boss who can be fought.
  for (const auto& [name, set] : obstacles) {
    set(true);
    EXPECT_FALSE(lock->CanBeTarget(*boss, true)) << name;
    set(false);
    EXPECT_TRUE(lock->CanBeTarget(*boss, true)) << "no longer " << name;
  }
  player->SetTargetId(boss->id);
  // The flag decides whether the current target is refused, which lets a caller ask if he is still
  // valid.
  EXPECT_FALSE(lock->CanBeTarget(*boss, true)) << "he is it already";
  EXPECT_TRUE(lock->CanBeTarget(*boss, false));
  player->faction_id = 2;
  // Being on side 2, like those whom Meet brings, doesn't make the player a target for himself.
  EXPECT_FALSE(lock->CanBeTarget(*player, false));
}
}  // namespace
}  // namespace combat
