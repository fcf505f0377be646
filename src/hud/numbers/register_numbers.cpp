#include "hud/numbers/x_damage_handler.h"
#include "hud/register_types.h"
#include "platform/script/binding.h"

using namespace platform;

void hud::RegisterNumbers(TypeRegistry& types) {
  const auto startFloat = [](XImageFloat& image, Vector3 position, bool isLeft, AttackType type,
                             bool isPlayer, LuaFunctionRef onEnd) {
    image.StartFloat(position, hud::GetFloatPath(hud::FindAttackLook(type).mode, isLeft, isPlayer), onEnd);
  };
  types.Add<XImageFloat, Component>("XImageFloat")
      .Field("isFloat", &XImageFloat::isFloat)
      .Method("StartFloat", startFloat)
      .Method("StartFloatLua", startFloat)
      .Method("Stop", &XImageFloat::Stop)
      .Method("SetAlpha", &XImageFloat::SetAlpha);

  types.Add<XDamageItem, Component>("XDamageItem");
  types.Add<XDamageGrid, Component>("XDamageGrid");
  types.Add<XDamageHandler, XContainer>("XDamageHandler")
      .Field("instance", &XDamageHandler::State::instance, XDamageHandler::Shared)
      .Field("HIDE_POSITION", &XDamageHandler::State::HIDE_POSITION, XDamageHandler::Shared)
      .Method(
          "CreateDamageNumber",
          [](XDamageHandler& handler, Vector3 targetPosition, Vector3 sourcePosition, int64_t damage,
             AttackType mainType, AttackType subType, bool isPlayer) {
            handler.CreateDamageNumber({targetPosition, sourcePosition, damage, mainType, subType, isPlayer});
          })
      .Method("RemoveDamageGrid", &XDamageHandler::RemoveDamageGrid)
      .Method("RemoveItemFormList", &XDamageHandler::RemoveItemFormList)
      .Method("CancelShowGridList", [](XDamageHandler&, Ref<XDamageGrid>) {});  // rows need no list of slots
}
