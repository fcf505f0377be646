#include "act/actor/pooled_characters_test.h"
#include "combat/equipment/equip_manager.h"
#include "combat/state/state_manager.h"
#include "engine/core/entity/entity_mgr.h"
#include "engine/core/update/update_register.h"
#include "net/proxy/server_proxy.h"
#include "platform/script/binding.h"
#include "standin/game/game_servers.h"
#include "support/sample_definitions.h"
#include "world/entity/entity_player.h"
#include "world/player/player_setting_manager.h"

namespace combat {
namespace {
using namespace platform;
using enum ACTEquipmentType;
using testing::ElementsAre, testing::IsEmpty;

constexpr std::string_view NoManteau = "61:0,0,0,0,0,0";

// The text of a Blade Guard with this manteau and wing.
std::string Look(std::string_view manteau, std::string_view wing) {
  return fmt::format("1:101,0,0,0,0,0;{};81:0,0,0,0,0,0;11:103,0,0,0,0,0;{};71:0,0,0,0,0,0;31:102,0,0,0,0,0",
                     manteau, wing);
}
std::string CallWith(std::string_view look) { return fmt::format("set_facade_req(\"{}\")", look); }

// The player has a model, and the server has told him how he looks.
class PlayersLook : public act::PooledCharactersTest {
 protected:
  PlayersLook() {
    test::LoadSampleDefinitions();
    const TypeRegistry& types = TypeRegistry::Instance();
    EntityMgr::Instance().RegisterEntityType("PlayerAvatar", types.Get("EntityPlayer"));
    EntityMgr::Instance().RegisterEntityType("SkillShowAvatar", types.Get("EntityCreature"));
    UpdateRegister::GetInstance().RegisterUpdate("Connection", Action<>::Unowned([] {
                                                   ServerProxy::Instance().Process();
                                                   ServerProxy::Instance().Update();
                                                 }));
    servers.Run(fmt::format("wait_for('entry') attach('Avatar', {{vocation = 1, facade = '{}'}})",
                            Look(NoManteau, "21:901,0,0,0,0,0")));
    ServerProxy::Instance().Connect("127.0.0.1", servers.LoginPort(), nullptr);
    Play(0.3);
    ServerProxy::Instance().Login("ann", "swordfish", "");
    Play(0.6);
    hero = EntityPlayer::Shared().Player;
    hero->actor = MakeFresh(Guard);
    manager().OnActorLoaded();
    servers.TakeReceived();
    TakeLog();  // what the player still lacks
  }

  void Play(double seconds) {
    for (double time = 0; time < seconds; time += FrameSeconds) {
      Settle();
      Step();
      servers.Exchange();
    }
  }
  // The looks that the server hears of in that time.
  std::vector<std::string> Hear(double seconds) {
    Play(seconds);
    std::vector<std::string> calls;
    for (const standin::ClientMessage& message : servers.TakeReceived()) calls.push_back(message.ToString());
    return calls;
  }

  standin::GameServers servers{client.ContentFolder()};
  EquipManager& manager() const { return *hero->equipManager; }
  Ref<EntityPlayer> hero;
};

TEST_F(PlayersLook, ReachesTheServerOnceItHasStayedTheSame) {
  EXPECT_THAT(Hear(5), IsEmpty());  // as it was told

  manager().SetCurEquip(Wing, {.equipID = 902});
  EXPECT_THAT(Hear(1), IsEmpty());
  manager().SetCurEquip(Manteau, {130, 0, 0, 1, 2, 3});
  EXPECT_THAT(Hear(2.8), IsEmpty());
  EXPECT_THAT(Hear(0.4), ElementsAre(CallWith(Look("61:130,0,0,1,2,3", "21:902,0,0,0,0,0"))));

  manager().SetCurEquip(Wing, {.equipID = 902});
  manager().ResetDefaultEquip(Cloth);
  EXPECT_THAT(Hear(5), IsEmpty());  // he wears both
}

TEST_F(PlayersLook, HidesWhatOthersAreNotToSee) {
  PlayerSettingManager::GetInstance().hideMyWing = true;
  manager().HideDataSynInfoToServer();
  EXPECT_THAT(Hear(5), ElementsAre(CallWith(Look(NoManteau, "21:0,0,0,0,0,0"))));
  EXPECT_EQ(hero->actor->equipController->equipWing.GetChoice().equipID, 901);
}

TEST_F(PlayersLook, IsToldAtTheEndOfATransformation) {
  const auto worn = [this] { return hero->actor->equipController->equipWing.GetChoice().equipID; };
  Play(5);
  hero->stateManager->SetState(CreatureStateId::Transform, true);
  manager().SetCurEquip(Wing, {.equipID = 902});
  EXPECT_EQ(worn(), 902) << "the other shape wears what his scripts wish";
  EXPECT_THAT(Hear(5), IsEmpty());

  hero->actor = MakeFresh(Guard);  // his own model is back before the state ends
  hero->stateManager->SetState(CreatureStateId::Transform, false);
  EXPECT_EQ(worn(), 902);
  EXPECT_THAT(Hear(5), ElementsAre(CallWith(Look(NoManteau, "21:902,0,0,0,0,0"))));
}

TEST_F(PlayersLook, IsNobodysOnceHeHasLeft) {
  manager().SetCurEquip(Wing, {.equipID = 902});
  manager().Release();
  EXPECT_THAT(Hear(5), IsEmpty());

  manager().SetOwner(*hero);
  manager().SetCurEquip(Wing, {.equipID = 902});
  EntityMgr::Instance().DestroyEntity(hero->id);
  TakeLog();
  EXPECT_THAT(Hear(5), IsEmpty());
}
}  // namespace
}  // namespace combat
